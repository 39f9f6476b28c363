// Chooses which diorama parts a list shows. What can be chosen depends on the kind of part.
#pragma once
#include "masterdata/enums/Diorama.h"
#include "ui/search/SearchTypes.h"
#include "ui/search/UISearchBtn.h"
#include "ui/search/UISearchWindow.h"

namespace UICommon {

class UIDioramaFilterWindow : public UISearchWindow {
    COMPONENT(UIDioramaFilterWindow, UISearchWindow)
    void Init(const ::FilterData& data, DioramaItemType type);
    const ::FilterData& FilterData() const { return m_FilterData; }
    void OnClickFilter(int idx);
    std::array<engine::Ref<UISearchBtn>, 20> m_FilterBtn;

protected:
    bool IsClosedByBackKey() const override { return false; }  // the screens look at the key themselves

private:
    struct Choice {
        const char* m_Text;
        bool* m_Flag;
    };
    std::vector<Choice> Choices();  // by button
    void Refresh();
    ::FilterData m_FilterData;
    DioramaItemType m_SelectType = DioramaItemType::Character;
};

}  // namespace UICommon
