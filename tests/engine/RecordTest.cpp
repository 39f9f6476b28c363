/*
 * Sends described records through both packed forms and through text tables, and checks that they
 * come back equal. Everything gathers the supported field types, Filled gives them awkward values
 * and ExpectSame compares the two ends. The remaining tests feed hand-written bytes and tables to
 * the readers: some unusual but valid, others damaged, oversized or wrong. Those pin down the
 * error texts, what a failed read leaves behind and which defaults fill the gaps.
 */
#include "engine/Record.h"

#include <gtest/gtest.h>

#include "engine/Fields.h"
#include "engine/TextTable.h"

using namespace engine;

namespace {

// The negative entry makes each form carry a signed enum value.
ENUM(Element, None = 0, Fire, Water, Last = -1);

struct Skill {
    u64 id = 0;
    s32 level = 1;
    FIELDS(id, level)
    bool operator==(const Skill&) const = default;
};
// Holds its own kind, so a body can nest records and an error can name a path through them.
struct Node {
    Text name;
    List<Shared<Node>> children;
    FIELDS(name, children)
};
struct Base {
    std::string name;
    // Unlike name, a Text can be null as well as empty, and both forms must keep the two apart.
    Text nickname;
    FIELDS(name, nickname)
};
struct Everything : Base {
    u8 tiny = 0;
    s16 small = 0;
    s64 large = 0;
    u64 id = 0;
    bool flag = false;
    float ratio = 0;
    double exact = 0;
    Element element = Element::None;
    std::vector<s32> numbers;
    List<Text> texts;
    // Defaults other than zero show which slots a table cell left alone.
    std::array<u32, 3> slots{7, 7, 7};
    Skill skill;
    Shared<Skill> best;
    List<Shared<Skill>> skills;
    std::optional<u64> owner;
    OrderedMap<s32, Shared<Skill>> team;
    FIELDS_AFTER(Base, tiny, small, large, id, flag, ratio, exact, element, numbers, texts, slots, skill, best, skills, owner, team)
};

// Leaves one member out of its field list on purpose; packing it must throw.
struct Forgetful : Base {
    u64 id = 0, forgotten = 0;
    FIELDS_AFTER(Base, id)
};

// Fills each field with a value that is easily lost: the limits of the integer types, a null
// beside an empty text, and one Skill shared by best, skills and team.
Everything Filled() {
    Everything e;
    // Holds the characters that a table uses itself: the list separator, the escape sign, tab,
    // line ends and the remark sign.
    e.name = "a|b\\c\t\r\n#";
    e.nickname = Text::Empty();
    e.tiny = 255, e.small = -32768, e.large = std::numeric_limits<s64>::min(), e.id = std::numeric_limits<u64>::max();
    e.flag = true, e.ratio = 0.1f, e.exact = 1e-300, e.element = Element::Last;
    e.numbers = {0, -1, 200, 70000};
    // The last entry is null, so a reader that drops empty endings would return three texts in
    // place of four.
    e.texts = {Text("x|y"), Text(), Text::Empty(), Text()};
    e.slots = {1, 2, 3};
    e.skill = {5, 6};
    e.best = Shared<Skill>::Make(Skill{8, -9});
    e.skills = {e.best, Shared<Skill>::Make()};
    // An owner of zero is not the same as no owner.
    e.owner = 0;
    e.team.Add(3, e.best);
    // A null value is allowed in a map, while a null entry in a list of records is refused on
    // unpacking. The key -1 comes after 3 to show that the order of adding is kept.
    e.team.Add(-1, nullptr);
    return e;
}

void ExpectSame(const Everything& a, const Everything& b) {
    // Shared skills come back as new objects, so they are compared by content, with null as a case
    // of its own.
    auto skill = [](const Shared<Skill>& s) { return s ? std::optional(*s) : std::nullopt; };
    EXPECT_EQ(a.name, b.name);
    EXPECT_EQ(a.nickname, b.nickname);
    EXPECT_EQ(std::tie(a.tiny, a.small, a.large, a.id, a.flag, a.ratio, a.exact, a.element, a.numbers, a.slots, a.skill, a.owner),
              std::tie(b.tiny, b.small, b.large, b.id, b.flag, b.ratio, b.exact, b.element, b.numbers, b.slots, b.skill, b.owner));
    EXPECT_EQ(a.texts, b.texts);
    EXPECT_EQ(skill(a.best), skill(b.best));
    // A list that is none must not come back as merely empty; the sizes alone would not tell.
    EXPECT_EQ(a.skills.IsNone(), b.skills.IsNone());
    // Stops the comparison here if the sizes differ, since the loop indexes both lists by the
    // first one's size.
    ASSERT_EQ(a.skills.size(), b.skills.size());
    for (size_t i = 0; i < a.skills.size(); ++i) EXPECT_EQ(skill(a.skills[i]), skill(b.skills[i]));
    ASSERT_EQ(a.team.Count(), b.team.Count());
    for (size_t i = 0; i < a.team.Count(); ++i) {
        EXPECT_EQ(a.team.EntryAt(i).first, b.team.EntryAt(i).first);
        EXPECT_EQ(skill(a.team.EntryAt(i).second), skill(b.team.EntryAt(i).second));
    }
}

// Builds a string from numbers, so zero bytes count too; a plain literal read as a C string would
// end at the first one.
std::string Bytes(std::initializer_list<int> bytes) { return {bytes.begin(), bytes.end()}; }

}  // namespace

TEST(Record, AMemberThatIsNotDescribedIsFoundAtOnce) { EXPECT_THROW(PackRecord(Forgetful()), std::logic_error); }

TEST(Record, EveryTypeComesBackFromEachForm) {
    // The default record follows the filled one to cover nulls, missing values and empty lists.
    for (const auto& sent : {Filled(), Everything()}) {
        for (auto form : {PackForm::Map, PackForm::Array}) {
            Everything got;
            std::string error;
            ASSERT_TRUE(UnpackRecord(PackRecord(sent, form), got, form, &error)) << error;
            ExpectSame(sent, got);
        }
        std::vector<Everything> rows;
        std::vector<std::string> errors;
        // Two rows are written and the second is compared, so the end of the first row must be
        // found correctly as well.
        ASSERT_TRUE(ReadTable(WriteTable<Everything>({sent, sent}), "all", rows, errors)) << errors[0];
        ASSERT_EQ(rows.size(), 2u);
        ExpectSame(sent, rows[1]);
    }
}

TEST(Record, PackedBytes) {
    // 0x82 opens a map of two entries, 0xa4 a text of four bytes, and 0xc0 is null. The array form
    // below drops the names, so there the order in FIELDS decides what a value means.
    EXPECT_EQ(PackRecord(Base{"n", nullptr}), "\x82\xa4name\xa1n\xa8nickname\xc0");
    EXPECT_EQ(PackRecord(Base{"n", Text::Empty()}, PackForm::Array), "\x92\xa1n\xa0");
    // 200 needs the prefix 0xcc and one more byte, while -1 fits into the single byte 0xff.
    EXPECT_EQ(PackRecord(Skill{200, -1}, PackForm::Array), "\x92\xcc\xc8\xff");
}

TEST(Record, UnpacksWhatAServerMaySend) {
    Skill s;
    // Other order, an unknown list, an integer of more bytes than needed; what is missing gets its default.
    ASSERT_TRUE(UnpackRecord("\x83\xa5level\x05\xa3new\x92\x01\x81\x02\x03\xa2id\xcd\x01\x02", s));
    // The bytes 0xcd 01 02 are a two-byte integer, high byte first: 0x0102.
    EXPECT_EQ(s, (Skill{0x102, 5}));
    // A signed integer is accepted for an unsigned field as long as its value fits. The level of 5
    // from the call before must return to its default of 1.
    ASSERT_TRUE(UnpackRecord("\x81\xa2id\xd0\x07", s));
    EXPECT_EQ(s, (Skill{7, 1}));

    // The claimed lengths of four billion must fail against the bytes really there, and the
    // million nested lists must not use up the stack. The level 0x80000000 is 2147483648, one more
    // than an s32 holds.
    struct Case {
        const char* what;
        std::string body;
        const char* error;
    } cases[] = {
        {"nothing", "", "the body is damaged or cut short"},
        {"no record", Bytes({0xc0}), "does not fit: "},
        {"a list in place of a record", Bytes({0x92, 1, 2}), "does not fit: "},
        {"cut short", "\x82\xa2id\x07\xa5lev", "the body is damaged or cut short"},
        {"a list of four billion that is not there", Bytes({0xdd, 0xff, 0xff, 0xff, 0xff}), "the body is damaged or cut short"},
        {"a text of four billion bytes", Bytes({0xdb, 0xff, 0xff, 0xff, 0xff, 'a'}), "the body is damaged or cut short"},
        {"lists without end", std::string(1'000'000, '\x91') + "\x01", "the body is damaged or cut short"},
        {"an unused byte", Bytes({0xc1}), "the body is damaged or cut short"},
        {"a negative id", "\x81\xa2id\xff", "does not fit: id"},
        {"a level beyond its type", Bytes({0x81, 0xa5, 'l', 'e', 'v', 'e', 'l', 0xce, 0x80, 0, 0, 0}), "does not fit: level"},
        {"a text for a number", "\x81\xa2id\xa1x", "does not fit: id"},
    };
    for (auto& c : cases) {
        std::string error;
        EXPECT_FALSE(UnpackRecord(c.body, s, PackForm::Map, &error)) << c.what;
        EXPECT_EQ(error, c.error) << c.what;
        // A failed unpack leaves the target as it was, here still from the last success.
        EXPECT_EQ(s, (Skill{7, 1})) << c.what;
    }
    Node node;
    std::string error;
    // The literal is split after \xa8 because the c of "children" would otherwise be read as
    // another hex digit of the escape.
    EXPECT_FALSE(
        UnpackRecord("\x81\xa8"
                     "children\x91\x81\xa4name\x01",
                     node, PackForm::Map, &error));
    // The path joins field names with dots and leaves out the index in the list.
    EXPECT_EQ(error, "does not fit: children.name");
    EXPECT_FALSE(
        UnpackRecord("\x81\xa8"
                     "children\x91\xc0",
                     node, PackForm::Map, &error));
    EXPECT_EQ(error, "does not fit: children");  // whoever walks a list counts on its entries
    ASSERT_TRUE(UnpackRecord("\x90", s));        // a map without entries, as some write it
    EXPECT_EQ(s, Skill());
}

TEST(Record, ASmallBodyNeverTakesMuchMemory) {
    // Builds a Node whose children are count copies of one byte, behind the list prefix 0xdd and a
    // four-byte count, high byte first.
    auto children = [](u32 count, char each) {
        std::string body = Bytes({0x81, 0xa8}) + "children" + Bytes({0xdd});
        for (int shift : {24, 16, 8, 0}) body += static_cast<char>(count >> shift);
        return body + std::string(count, each);
    };
    Node node;
    std::string error;
    // Each 0x80 is an empty map, one byte in the body but a whole Node in memory, so the limit
    // must go by what the record becomes and not by the body's size.
    EXPECT_FALSE(UnpackRecord(children(1'500'000, '\x80'), node, PackForm::Map, &error));
    EXPECT_EQ(error, "becomes too large: children");
    // Five million plain numbers are refused for their count alone, before a field can be named.
    EXPECT_FALSE(UnpackRecord(children(5'000'000, '\x00'), node, PackForm::Map, &error));
    EXPECT_EQ(error, "the body holds too much");
    EXPECT_TRUE(UnpackRecord(children(100'000, '\x80'), node));  // many times a full collection
}

TEST(Record, DamagedBodiesNeverHarm) {
    std::string body = PackRecord(Filled());
    for (size_t i = 0; i < body.size(); ++i) {
        Everything e;
        // Each shortened body must fail, the empty one included. A flipped bit may still give a
        // valid record, so that result is not checked.
        EXPECT_FALSE(UnpackRecord(std::string_view(body).substr(0, i), e));
        for (int flip : {0x01, 0x10, 0x80, 0xff}) {
            std::string bad = body;
            bad[i] = static_cast<char>(bad[i] ^ flip);
            (void)UnpackRecord(bad, e);  // the sanitizers watch
        }
    }
}

TEST(TextTable, ReadsWhatPeopleWrite) {
    std::vector<Everything> rows;
    std::vector<std::string> errors;
    // A row of blank cells is skipped, and a short row or a blank cell keeps the defaults. "9||5"
    // therefore leaves the middle slot at 7, and "1|2|" ends without a third number. The last row
    // has two cells too many, accepted because they are blank.
    std::string_view table =
        "\xEF\xBB\xBF# remark\r\n"
        "element\tname\tnumbers\tslots\tflag\ttiny\r\n"
        "Water\t火\t1|2|\t9||5\tTRUE\t\r\n"
        "\t\t\t\t\t\r\n"
        "# another\n"
        "2\ta\\tb\r\n"
        "-1\t\\#x\t\t\t0\t 5\t\t";
    ASSERT_TRUE(ReadTable(table, "t", rows, errors)) << errors[0];
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(rows[0].element, Element::Water);
    EXPECT_EQ(rows[0].name, "火");
    EXPECT_EQ(rows[0].numbers, (std::vector<s32>{1, 2}));
    EXPECT_EQ(rows[0].slots, (std::array<u32, 3>{9, 7, 5}));
    EXPECT_TRUE(rows[0].flag);
    // The enum cell may hold the number in place of the name.
    EXPECT_EQ(rows[1].element, Element::Water);
    EXPECT_EQ(rows[1].name, "a\tb");
    EXPECT_EQ(rows[2].element, Element::Last);
    EXPECT_EQ(rows[2].name, "#x");
    EXPECT_EQ(rows[2].tiny, 5);
}

// A row with a mistake is left out whole, yet each of its mistakes is reported: the first data row
// gives two. The unknown column is reported once, at the header, and does not spoil the rows, so
// the row with id 4 is kept.
TEST(TextTable, ReportsEachMistakeAndKeepsTheRest) {
    std::vector<Everything> rows;
    std::vector<std::string> errors;
    EXPECT_FALSE(
        ReadTable("id\tcolour\ttiny\telement\tslots\tid\n"
                  "1\tred\t256\tWind\t1\n"
                  "2\tred\t2\tFire\t1|2|3|4\n"
                  "3\tred\t3\tFire\t1\t9\tmore\n"
                  "4\tred\t4\tFire\t1\n"
                  "x\n",
                  "items", rows, errors));
    EXPECT_EQ(errors,
              (std::vector<std::string>{"items:1: colour: no such field", "items:1: id: named twice", "items:2: tiny: not understood: 256",
                                        "items:2: element: not understood: Wind", "items:3: slots: not understood: 1|2|3|4 (at most 3)",
                                        "items:4: more cells than fields", "items:6: id: not understood: x"}));
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_EQ(rows[0].id, 4u);

    rows.clear();
    errors.clear();
    EXPECT_FALSE(ReadTable("# nothing\n", "empty", rows, errors));
    EXPECT_FALSE(ReadTable("colour\nred\n", "foreign", rows, errors));
    // Both messages stand in one vector, so ReadTable adds to the errors it is given and the
    // caller must clear them.
    EXPECT_EQ(errors, (std::vector<std::string>{"empty:1: no line names the fields", "foreign:1: colour: no such field"}));
    EXPECT_TRUE(rows.empty());
}
