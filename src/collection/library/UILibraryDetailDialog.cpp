#include "collection/library/UILibraryDetailDialog.h"

#include "collection/library/LibraryDetail.h"
#include "collection/preview/UIKaijuProjection.h"
#include "core/SoundMgr.h"
#include "core/SystemSE.h"
#include "engine/TextUtil.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBDictionary.h"

using Sound::SoundMgr;

namespace OutGame {

static constexpr float s_ModelX = 100;  // aside of everything else that cameras see

DESCRIBE(UILibraryDetailDialog) {
    FIELD(ref_TextAry).Entries<TEXT_KIND>();
    FIELD(ref_CharaProj);
    FIELD(ref_Lock);
    FIELD(ref_SpPreview).Hidden();
    FIELD(ref_BtnList).Entries<BTN_KIND>();
    d.Blocker();
}

engine::Routine ShowEntry(std::shared_ptr<SimpleComponent<UILibraryDetailDialog>> dialog, Shared<CharaCellData> entry) {
    struct Closing {
        std::shared_ptr<SimpleComponent<UILibraryDetailDialog>> m_Dialog;
        ~Closing() { m_Dialog->SetActive(false); }
    } closing{dialog};
    if (!dialog->Ctrl()) co_return;
    dialog->SetActive(true);
    co_await dialog->Ctrl()->ShowEntry(entry);
}

engine::Routine UILibraryDetailDialog::ShowEntry(Shared<CharaCellData> entry) {
    m_Entry = entry;
    ChangeDispMode(entry->m_Status == LibraryStatus::Got);
    SetUpText();
    m_Camera->SetActive(true);
    if (!m_Camera->IsLoaded()) StartRoutine(LoadCamera());
    ref_CharaProj->SetPosition(s_ModelX, 0, 0);
    ref_CharaProj->Init(entry->m_CharaParam->GetDispCharaParam());
    while (true) {
        co_await engine::NextFrame();
        switch (ClickBtn<BTN_KIND>()) {
            case BTN_KIND::CLOSE: co_return;
            case BTN_KIND::VOICE: ref_CharaProj->PlaySE(); break;
            case BTN_KIND::VOICE_ATTACK: ref_CharaProj->PlayAttackSE(); break;
            case BTN_KIND::VOICE_DAMAGE: ref_CharaProj->PlayDamageSE(); break;
            case BTN_KIND::SP_VIEW: co_await Preview(PlayType::Sp); break;
            case BTN_KIND::SP_LONG_VIEW: co_await Preview(PlayType::SpLong); break;
            case BTN_KIND::ATTACK_VIEW: co_await Preview(PlayType::Attack); break;
            case BTN_KIND::APPEAL_VIEW: co_await Preview(PlayType::Appeal); break;
            default: break;
        }
    }
}

// What the player learns only with a kaiju of his own.
void UILibraryDetailDialog::ChangeDispMode(bool isKnown) {
    for (auto button : {BTN_KIND::SP_VIEW, BTN_KIND::ATTACK_VIEW, BTN_KIND::APPEAL_VIEW}) SetBtnActive(Idx(button), isKnown);
    SetBtnActive(Idx(BTN_KIND::SP_LONG_VIEW), m_Entry->m_CharaParam->m_SpAttackKind == SpAttackKind::GeldaSp);
    Show(ref_Lock, !isKnown);
}
void UILibraryDetailDialog::SetUpText() {
    auto& about = *m_Entry->m_Dictionary;
    std::array<std::string, static_cast<size_t>(TEXT_KIND::NUM)> texts{about.m_Name};
    if (m_Entry->m_Status == LibraryStatus::Got)
        texts = {about.m_Name,       about.m_AnotherName,     about.m_Height,     about.m_Weight,
                 about.m_Birthplace, about.m_FirstAppearance, about.m_FlavorText, m_Entry->m_CharaParam->m_SpAttackName};
    for (size_t i = 0; i < texts.size() && i < ref_TextAry.size(); ++i) {
        Show(ref_TextAry[i], !texts[i].empty());
        Write(ref_TextAry[i], engine::ReplaceAll(texts[i], "[LF]", "\n"));
    }
}

engine::Routine UILibraryDetailDialog::LoadCamera() {
    co_await m_Camera->LoadAsyncWait("UI/Common/KaijuProjection/pfb_ui_KaijuProjectionCamera");
    if (auto camera = m_Camera->Inst()) {
        auto position = camera->Place().LocalPosition();
        camera->Place().SetLocalPosition({s_ModelX, position.y, position.z});
    }
    m_Camera->SetActive(true);
}
engine::Routine UILibraryDetailDialog::Preview(PlayType type) {
    constexpr float Fade = 0.2f;
    ref_CharaProj->StopSE();
    SoundMgr::I()->SetVolumeBGM(0.5f, Fade);
    Show(ref_SpPreview, true);
    ref_SpPreview->Play(m_Entry->m_CharaParam->GetDispCharaParam(), {}, type);
    do co_await engine::NextFrame();
    while (ClickBtn<BTN_KIND>() != BTN_KIND::CLOSE);
    SoundMgr::I()->SetVolumeBGM(1, Fade);
    ref_SpPreview->DestroyCutScene();
    Show(ref_SpPreview, false);
}

void UILibraryDetailDialog::OnDisable() {
    UIWindowBase::OnDisable();
    if (ref_CharaProj) ref_CharaProj->Delete();
    Show(ref_SpPreview, false);
    m_Camera->SetActive(false);
}
void UILibraryDetailDialog::OnDestroy() { m_Camera->Dispose(); }

}  // namespace OutGame
