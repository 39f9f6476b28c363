// A result with a panel before and one after:
//
//     class UILaboStrengthenSpResult : public UILaboPair<UILaboStrengthenSpParam> { ... };
//     DESCRIBE(UILaboStrengthenSpResult) {
//         FIELD(ref_Title);
//         FIELD(BEFOR);
//         FIELD(AFTER);
//     }
#pragma once
#include "labo/parts/UILaboResultParam.h"

namespace OutGame {

template <class Panel>
class UILaboPair : public UILaboResultParam {
public:
    void SetTitle(const std::string& title) { Write(ref_Title, title); }

    engine::Ref<UICommon::UITextCtrl> ref_Title;
    engine::Ref<Panel> BEFOR, AFTER;
};

}  // namespace OutGame
