// Explains one reward or possession: its icon with the count, its name and a caption. From a skill seed the player can
// open the list of his own seeds.
#pragma once
#include "assets/SimpleComponent.h"
#include "masterdata/enums/RewardType.h"
#include "ui/base/UIWindowBase.h"
#include "ui/widgets/RewardSlot.h"

namespace DB {
struct DBBlankEgg;
struct DBCharaParam;
struct DBDioramaItem;
struct DBDioramaProduct;
struct DBItem;
struct DBSkillSeed;
}  // namespace DB
namespace UICommon {
class UIIconPresetReward;
class UISkillSeedScrollWindow;
}  // namespace UICommon

namespace OutGame {

class UIItemDetail : public UICommon::UIWindowBase {
    COMPONENT(UIItemDetail, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, DONE, DETAIL, NUM)
    MEMBER_ENUM(OBJECT_KIND, NAME, CAPTION, ICON_POS)
    struct DispData {
        RewardType m_IconType = RewardType::None;
        // The record of that type.
        Row<DB::DBCharaParam> m_CharaParam;
        Row<DB::DBItem> m_Item;
        Row<DB::DBBlankEgg> m_BlankEggParam;
        Row<DB::DBSkillSeed> m_EggSeedParam;
        Row<DB::DBDioramaItem> m_DioramaItem;
        Row<DB::DBDioramaProduct> m_DioramaProduct;
        u64 m_Count = 0;
    };

    void SetDispData(const Shared<DispData>& data);
    void SetDispDetailBtn(bool is_disp) { SetBtnActive(Idx(BTN_KIND::DETAIL), is_disp); }
    void SetDispLabel(bool is_disp);  // the count
    BTN_KIND GatClickBtn() { return static_cast<BTN_KIND>(GetClickBtnIndex()); }
    bool IsClosedOnWindow() const { return !m_IsOpenSkillSeedList; }  // no window lies over this one
    void OnClickSkillSeedList();
    void OnCreate() override;
    void OnDisable() override;

    engine::Ref<UICommon::UIIconPresetReward> ref_IconPreset;
    List<engine::Ref<engine::SceneObject>> ref_ObjList;  // by OBJECT_KIND
    engine::Ref<engine::Image> ref_StclTarget;
    engine::Ref<engine::SceneObject> m_SkillSeedBtnObj;

private:
    struct Words;
    static std::optional<Words> WordsOf(const DispData& data);
    engine::Ref<engine::SceneObject> ObjectOf(OBJECT_KIND kind) const;
    engine::Routine OpenSkillSeedList();
    bool m_IsOpenSkillSeedList = false;
    std::shared_ptr<SimpleComponent<UICommon::UISkillSeedScrollWindow>> m_SkillSeedList;
    Shared<DispData> m_DispData;
    UICommon::RewardSlot m_Icon;
};

}  // namespace OutGame
