// An entry of the picture book: the kaiju's model, voices and scenes, and what is written about it. One that the player
// has only met keeps its secrets.
#pragma once
#include "assets/SimpleComponent.h"
#include "collection/library/LibraryCellData.h"
#include "collection/preview/UICharaAllPreview.h"
#include "collection/preview/UICharaProjectionCamera.h"
#include "ui/base/UIWindowBase.h"

namespace UICommon {
class UIKaijuProjection;
}

namespace OutGame {

class UILibraryDetailDialog : public UICommon::UIWindowBase {
    COMPONENT(UILibraryDetailDialog, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, CLOSE, VOICE, VOICE_ATTACK, VOICE_DAMAGE, SP_VIEW, ATTACK_VIEW, APPEAL_VIEW, SP_LONG_VIEW, NUM)
    MEMBER_ENUM(TEXT_KIND, NONE = -1, CHARA_NAME, ANOTHER_NAME, HEIGHT, WEIGHT, HABITAT, FIRST, OVER_VIEW, SP_NAME, NUM)
    engine::Routine ShowEntry(Shared<CharaCellData> entry);  // until it is closed
    void OnDisable() override;
    void OnDestroy() override;

    List<engine::Ref<engine::Label>> ref_TextAry;  // by TEXT_KIND
    engine::Ref<UICommon::UIKaijuProjection> ref_CharaProj;
    engine::Ref<engine::SceneObject> ref_Lock;
    engine::Ref<UICommon::UICharaAllPreview> ref_SpPreview;

private:
    using PlayType = UICommon::UICharaAllPreview::PlayType;
    void ChangeDispMode(bool isKnown);
    void SetUpText();
    engine::Routine LoadCamera();
    engine::Routine Preview(PlayType type);
    Shared<CharaCellData> m_Entry;
    std::shared_ptr<SimpleComponent<UICommon::UICharaProjectionCamera>> m_Camera =
        SimpleComponent<UICommon::UICharaProjectionCamera>::Make();
};

}  // namespace OutGame
