// The cell of a kaiju in the shared kaiju list, and as an icon.
#pragma once
#include "collection/KaijuCellData.h"
#include "collection/ObjectCell.h"
#include "masterdata/enums/Chara.h"
#include "ui/widgets/SpriteSet.h"

namespace Skill {
enum class UniqueSkillStep : int;
}

namespace OutGame {

ENUM(KaijuCellObject, NONE = -1, ICON, RARITY_STAR, RARITY_FRAME, COMPATIBLE, TEXT, SUB_TEXT, KEY, SUPPORT, PERTNER, NEW_MARK, DISABLE, USE,
     TARGET, SELECT, SELECT_BADGE, REMOVE, AWAKENING_MARK, SPECIAL_MARK, SERIES_BONUS, POINT_BONUS, NUM)

class UIKaijuListCell : public ObjectCell<KaijuCellData, KaijuCellObject> {
    using Cell = ObjectCell<OutGame::KaijuCellData, KaijuCellObject>;
    COMPONENT(UIKaijuListCell, Cell)
    using KaijuCellData = OutGame::KaijuCellData;
    using STATUS = KaijuCellStatus;
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, SELECT_BADGE, DETAIL, NUM)

    UIKaijuListCell();
    void SetUpCell(const Shared<KaijuCellData>& data) override;
    void Update_Disp() override;
    void SetLevelText(int level);
    void SetLevelText();
    void DispPointer(STATUS status);
    void OnCreate() override;
    void OnEnable() override;

    engine::Ref<engine::Image> ref_AwakeningMark;
    engine::Ref<UICommon::UITextCtrl> ref_PointRate;  // of a kaiju that the arena favours
    List<engine::Ref<engine::AltText>> ref_InTurn;    // in words: all that the picture shows there one after the other

private:
    void SetUpCellDispData(const CharaData& kaiju);
    void HideOverlays() const;
    void ShowLevelSlot(KaijuCellObject kind) const;   // the level, or a mark in its place
    void TellInTurn(std::vector<std::string> marks);  // none: only the level
    engine::Routine DispFactor();                     // the level and the strengthening factor in turn
    void UpdateArenaBonus(const CharaData& kaiju);
    engine::Routine DispArenaBonus(std::vector<KaijuCellObject> marks, std::string rate);  // ... and the arena's marks
    engine::RoutineHandle m_IEnumerator_Factor, m_ArenaBonus;
    UICommon::SpriteSet<Rarity> m_Rarity_Star, m_Rarity_Frame;
    UICommon::SpriteSet<CompatibilityType> m_CompatiSpr;
    UICommon::SpriteSet<SpecialType> m_SpecialIconSpr;
    UICommon::SpriteSet<Skill::UniqueSkillStep> m_SkillRanks;
};

// The icon of a kaiju in a row of another list: made below its place once, then shown anew.
//
//     ShowKaijuIcon(m_Icon, tmpl_CharaIcon, ObjectOf(OBJECT_KIND::ICON_POS), m_CellData->m_UserCharaData);
void ShowKaijuIcon(engine::Ref<UIKaijuListCell>& icon, const engine::Ref<UIKaijuListCell>& tmpl,
                   const engine::Ref<engine::SceneObject>& place, const Shared<CharaData>& kaiju, PlayerSide side = PlayerSide::Player);

}  // namespace OutGame
