// A page of the help: a column of texts with links, and of pictures.
#pragma once
#include "assets/SimpleComponent.h"
#include "ui/base/UIWindowBase.h"
#include "ui/lists/UIObjResizeContent.h"

namespace OutGame {

class UIHelpWidnow : public UICommon::UIWindowBase {
    COMPONENT(UIHelpWidnow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, OK, NUM)
    struct DispData {
        std::string m_Title;
        std::string m_MainText;  // "text[pfb_ui_Picture]text": pictures by name; "@label="address"@": a link
    };
    void SetDispData(const DispData& data);
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    static void OpenURL(const std::string& url);

    struct LinkPart {
        std::string m_Text;        // as it shows
        std::string m_Key, m_Url;  // a link's label and its address; empty: none
    };
    static LinkPart GetExtractionString(const std::string& in_text);

    engine::Ref<engine::Label> m_TitleText;
    engine::Ref<UICommon::UIObjResizeContent> m_ResizeContent;
    engine::Ref<engine::SceneObject> m_Content;

private:
    using Block = std::shared_ptr<SimpleComponent<engine::SceneObject>>;
    engine::Routine ShowPage(std::string text);
    static void ShowText(const engine::Ref<engine::SceneObject>& object, const std::string& block);
    std::vector<Block> m_ContentObjList;
    engine::RoutineHandle m_PageRoutine;
};

}  // namespace OutGame
