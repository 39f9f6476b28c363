// The shared kaiju list while somebody chooses from it: with header, tabs, order and filter, details, and what was chosen
// kept by id, whatever the list shows. A screen has one as a member and awaits the answer:
//
//     KaijuPicker m_Picker{this};
//     ...
//     auto chosen = co_await m_Picker.Choose({.m_Title = "素材選択", .m_Scene = SortScene::LaboEvolution, .m_Max = 10});
//     if (!chosen) co_return;  // the player went back
//     for (u64 userCharaId : chosen->m_Kaiju) ...
#pragma once
#include <map>
#include <optional>

#include "collection/OwnedKaiju.h"
#include "collection/UIItemCounter.h"
#include "collection/UIKaijuScrollListView.h"
#include "core/SystemSE.h"
#include "outgame/OutGameBase.h"
#include "outgame/UIMainUICtrl.h"

namespace OutGame {

struct Chosen {
    std::vector<u64> m_Kaiju;    // user chara ids, in the order of the taps
    std::map<u64, u32> m_Items;  // by item id
    int Count() const;
    bool Has(u64 userCharaId) const { return std::ranges::find(m_Kaiju, userCharaId) != m_Kaiju.end(); }
    u64 Kaiju() const { return m_Kaiju.empty() ? 0 : m_Kaiju.front(); }  // of a choice of one
    bool operator==(const Chosen&) const = default;
};

class KaijuPicker {
public:
    using DISP_MODE = UIMainUICtrl::DISP_MODE;
    struct Choice {
        std::string m_Title;
        SortScene m_Scene = SortScene::CharaList;
        RowRule m_Row = {};
        int m_Max = 0;             // 0: the first tap decides on one; else ticks, and the header's decide button
        Chosen m_Ticked = {};      // their details come without an owner's buttons; in a choice of one, who is chosen already
        bool m_KeepsTicks = true;  // when the player turns the list's order
        // The second tab: the heroes' special attacks, or items under the same maximum. Neither: no tabs.
        bool m_HasGeldaSp = false;
        List<Shared<ItemCounterCellData>> m_Items = {};
        int m_Tab = 0;                                                                    // that opens first
        bool m_IsTabFixed = false;                                                        // the other one can't be reached
        DISP_MODE m_DispMode = DISP_MODE::LABO_SORT, m_SecondDispMode = DISP_MODE::LABO;  // the header's, by tab
        std::function<bool(const Chosen&)> m_IsMoreAllowed = {};                          // below the maximum; asked after each change
        std::function<void(KaijuRows&)> m_OnFill = {};                                    // each time, after the rows are in order
        SYSTEM_SE m_DecideSE = SYSTEM_SE::SELECT;                                         // of the header's decide button
    };
    explicit KaijuPicker(OutGameBase* screen, bool hasItems = false);
    KaijuPicker(const KaijuPicker&) = delete;
    KaijuPicker& operator=(const KaijuPicker&) = delete;

    engine::Wait<std::optional<Chosen>> Choose(Choice choice);  // none: the player went back
    engine::Routine Browse(Choice choice);                      // a tap shows the details; until the player goes back

    // Whether the player changed order or filter, or looked at a kaiju, since it opened.
    bool HasSearched() const { return m_HasSearched; }
    bool HasLooked() const { return m_HasLooked; }
    int CurrentTab() const { return m_Choice.m_Tab; }
    const PartOf<UIKaijuScrollListView>& List() const { return m_List; }
    const PartOf<UIItemCounterScrollListView>& Items() const { return m_Items; }

private:
    class Open;  // while it lives, the list shows
    bool ShowsItems() const { return m_Choice.m_Tab == 1 && m_Items && !m_Choice.m_HasGeldaSp; }
    bool HasSecond() const { return m_Choice.m_HasGeldaSp || (m_Items && m_Choice.m_Max > 0); }
    Owned Which() const { return m_Choice.m_HasGeldaSp && m_Choice.m_Tab == 1 ? Owned::GeldaSp : Owned::Kaiju; }
    void TakeItems();
    Shared<ItemCounterCellData> HeldItem() const;
    Shared<KaijuCellData> Tapped(bool& isHeld) const;
    void Changed();
    void TellTicked() const;
    void ShowTab();
    void Refill(bool staysInPlace);
    void DropRefused();
    engine::Wait<bool> Search();
    engine::Routine ShowDetail(u64 userCharaId);

    OutGameBase* m_Screen;
    PartOf<UIKaijuScrollListView> m_List;
    PartOf<UIItemCounterScrollListView> m_Items;
    Choice m_Choice;
    KaijuRows m_Rows;
    bool m_IsMoreAllowed = true, m_HasSearched = false, m_HasLooked = false;
};

}  // namespace OutGame
