#include "masterdata/Table.h"

#include <gtest/gtest.h>

namespace {

struct Entry {
    u64 id = 0;
    std::string name;
};
using Names = std::vector<std::string>;
template <class Rows>
Names NamesOf(const Rows& rows) {
    Names names;
    for (Row<Entry> row : rows) names.push_back(row->name);
    return names;
}

}  // namespace

TEST(Table, FindsMatchesInTableOrder) {
    Table<Entry> table{{7, "a"}, {1ull << 63, "b"}, {7, "c"}, {5, "d"}, {7, "e"}};
    EXPECT_EQ(table.First<&Entry::id>(7)->name, "a");
    EXPECT_EQ(table.First<&Entry::id>(1ull << 63)->name, "b");
    EXPECT_EQ(table.First<&Entry::name>("d")->id, 5u);
    EXPECT_FALSE(table.First<&Entry::id>(6));
    EXPECT_EQ(table.Position<&Entry::id>(5), 3);
    EXPECT_EQ(table.Position<&Entry::id>(6), -1);
    EXPECT_EQ(NamesOf(table.All<&Entry::id>(7)), (Names{"a", "c", "e"}));
    EXPECT_EQ(NamesOf(table), (Names{"a", "b", "c", "d", "e"}));
}

TEST(Table, HasNoRowOutsideItsBounds) {
    Table<Entry> table{{1, "a"}, {2, "b"}};
    EXPECT_EQ(table.At(1)->name, "b");
    EXPECT_FALSE(table.At(-1));
    EXPECT_FALSE(table.At(2));
}

TEST(Table, ReadsAsEmptyUntilLoaded) {
    Table<Entry> table;
    EXPECT_TRUE(table.IsNone());
    EXPECT_TRUE(table.empty());
    EXPECT_EQ(NamesOf(table), Names{});
    EXPECT_FALSE(table.At(0));
    EXPECT_FALSE(table.First<&Entry::id>(0));
    auto none = table.All<&Entry::id>(0);
    EXPECT_TRUE(none.empty() && !none.IsNone());
}

TEST(Table, KeepsItsOldRowsReadableWhenLoadedAnew) {
    Table<Entry> table{{1, "old"}};
    auto old = table.First<&Entry::id>(1);
    table = {{2, "other"}, {1, "new"}};
    EXPECT_EQ(old->name, "old");
    EXPECT_EQ(table.First<&Entry::id>(1)->name, "new");
}
