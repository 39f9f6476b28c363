#include "quest/tower/UITowerAreaCell.h"

#include "core/ByName.h"
#include "engine/AltText.h"
#include "masterdata/DBQuestHeadline.h"
#include "masterdata/GameDataMgr.h"
#include "ui/base/Show.h"
#include "ui/widgets/UIIcon.h"

namespace OutGame {

DESCRIBE(UITowerAreaCell) {
    FIELD(ref_BtnList).Entries<BTN_KIND>();
    FIELD(ref_Title).Inside("SELECT");
    FIELD(ref_EnemyIcon).Inside("SELECT");
    FIELD(ref_Anim).Inside("SELECT");
    FIELD(ref_SelectCursor).Inside("SELECT").Hidden();
}

void UITowerAreaCell::OnEnable() {
    Base::OnEnable();
    PlayStatus();
}

void UITowerAreaCell::PlayStatus() const {
    struct Look {
        const char *anim, *inWords;
    };
    static constexpr ByName<TowerAreaStatus, Look> Looks = {{TowerAreaStatus::NORMAL, {"Defalut", ""}},
                                                            {TowerAreaStatus::DISABLE, {"Lock", "未解放"}},
                                                            {TowerAreaStatus::CLEAR, {"Clear", "クリア"}}};
    if (!m_CellData || !ref_Anim) return;
    auto& look = Looks[m_CellData->m_Status];
    UIAnimatorCtrl(ref_Anim, 0).Play(look.anim);
    engine::AltText::Set(ref_Anim->Owner(), look.inWords);
}

void UITowerAreaCell::SetUpCell(const Shared<TowerAreaCellData>& data) {
    Base::SetUpCell(data);
    if (!m_CellData) return;
    auto headline = GameDataMgr::I()->GetDBQuestHeadlineList().GetHeadlineByQuestID(m_CellData->m_AreaId);
    if (ref_EnemyIcon) ref_EnemyIcon->Init(headline ? headline->m_LeaderCharaID : 0, UICommon::UIKaijuIcon::ICON_SIDE::LEFT);
    Write(ref_Title, m_CellData->m_Title);
    PlayStatus();
}

void UITowerAreaCell::SetSelectCell(bool isSelected) const {
    Show(ref_SelectCursor, isSelected);
    if (!ref_BtnList.empty() && ref_BtnList[0]) engine::AltText::SetState(*ref_BtnList[0], isSelected ? "on" : "");
}

}  // namespace OutGame
