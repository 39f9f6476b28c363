// What belongs together on a screen, and what a thing is that the game draws anew: by the marks that its parts carry.
#include <set>
#include <unordered_map>

#include "engine/AltText.h"
#include "engine/Driver.h"
#include "engine/RecordRow.h"
#include "engine/ScrollView.h"
#include "engine/Str.h"

namespace engine {
namespace {

// What an object tells of all that lies below it.
struct Mark {
    bool isRow = false;    // of a list that scrolls, or one of several alike parts: what it tells belongs together
    bool isAlone = false;  // a row even of one thing: where copies of templates make up a list
    std::string record{};  // that it shows
    bool isPage = false;   // of several that take each other's place
};
// A window lists the copies that it shows, though they may be of several templates, as rewards are.
Mark MarkOf(const SceneObject& o, bool isInWindow) {
    auto on = o.Parent();
    if (!on) return {};
    auto view = on->GetAbove<ScrollView>();
    bool isInList = view && view->Content == on;
    if (isInList && view->HasPages) return {.isPage = true};
    bool isAmongLike = false, isAmongCopies = false;
    for (auto& other : on->Children()) {
        if (other.get() == &o) continue;
        bool isLike = other->Kind() == o.Kind();
        isAmongLike |= isLike;
        isAmongCopies |= other->IsCopy() && other->ActiveSelf() && (isLike || isInWindow);
    }
    auto row = o.Get<RecordRow>();
    return {isInList || isAmongLike, isInList || (o.IsCopy() && isAmongCopies), row ? row->ShownRecord() : ""};
}

}  // namespace

std::string Driver::WayOf(const SceneObject& part, const SceneObject& from) {
    std::string way;
    for (auto* o = &part; o != &from && o->Parent(); o = o->Parent().Get()) {
        int before = 0;
        for (auto& other : o->Parent()->Children()) {
            if (other.get() == o) break;
            before += other->Kind() == o->Kind();
        }
        way = Str('/', o->Kind(), ':', before, way);
    }
    return way;
}

// A thing stands in the smallest row that it shares with another, else in the row of a list that it fills alone, or beside rows
// of its like.
void Driver::FindRows(std::vector<Item>& items) {
    constexpr int Most = 8;  // with more buttons it is a page of its own
    std::unordered_map<const SceneObject*, Mark> marks;
    std::unordered_map<const SceneObject*, int> counts, buttons;
    auto isWindow = [](const Item& item, const SceneObject& o) {  // which is no row, though others stand beside it
        return item.window && (item.window == &o || item.window->Parent() == &o);
    };
    auto eachAbove = [&](const Item& item, auto&& visit) {
        for (Ref<SceneObject> o = item.kind == "scroll" || item.kind == "room" ? nullptr : item.from; o && !isWindow(item, *o);
             o = o->Parent()) {
            auto known = marks.find(o.Get());
            if (known == marks.end()) known = marks.emplace(o.Get(), MarkOf(*o, item.window != nullptr)).first;
            visit(*o, known->second);
        }
    };
    for (auto& item : items)
        eachAbove(item, [&](const SceneObject& o, const Mark& mark) {
            if (item.isTold || !(mark.isRow || mark.isAlone)) return;
            ++counts[&o];
            buttons[&o] += item.kind != "text";
        });
    for (auto& item : items) {
        auto alt = item.from ? item.from->Get<AltText>() : Ref<AltText>();
        auto what = alt && alt->LookOf ? alt->LookOf : item.from;
        item.key = {what};
        bool isShared = false;
        eachAbove(item, [&](SceneObject& o, const Mark& mark) {
            if (!mark.record.empty() || (mark.isPage && item.key.part.empty())) item.key = {o.Parent(), mark.record + WayOf(*what, o)};
            if (isShared || buttons[&o] > Most) return;
            isShared = mark.isRow && counts[&o] > 1;
            if (isShared || (mark.isAlone && counts[&o] == 1 && !item.row)) item.row = &o;
        });
    }
    std::set<std::pair<const SceneObject*, int>> places;
    auto placeOf = [](const SceneObject& row) { return std::pair<const SceneObject*, int>(row.Parent().Get(), row.Kind()); };
    for (auto& item : items)
        if (item.row) places.insert(placeOf(*item.row));
    for (auto& item : items) {
        if (item.row || item.isTold) continue;
        eachAbove(item, [&](SceneObject& o, const Mark& mark) {
            if (!item.row && mark.isRow && counts[&o] == 1 && places.contains(placeOf(o))) item.row = &o;
        });
    }
}

}  // namespace engine
