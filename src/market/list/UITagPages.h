// The market's lists on snapping pages, a row of tags on each. A template that names one in place of the plain list gets it;
// the screens notice nothing.
#pragma once
#include "market/guide/UIKaijuMarketReserve.h"
#include "market/list/UIGoodsTag.h"

namespace UIKaijuMarket {

class UITagSet : public engine::Component {
    COMPONENT(UITagSet, engine::Component)
    List<engine::Ref<engine::SceneObject>> m_AttachObj;  // the places of its tags
};
class UIGoodsTagSet : public UITagSet {
    COMPONENT(UIGoodsTagSet, UITagSet)
};
class UIKaijuMarketReserveTagSet : public UITagSet {
    COMPONENT(UIKaijuMarketReserveTagSet, UITagSet)
};

class UITagPages {
public:
    using Tags = std::vector<engine::Ref<engine::SceneObject>>;
    void Show(UICommon::UIScrollListViewBase& list, const engine::Ref<UITagSet>& rowBase);
    const Tags& All() const { return m_Tags; }

private:
    std::vector<engine::Ref<UITagSet>> m_Rows;
    Tags m_Tags;
};

class UIKaijuMarketTagList : public UIGoodsTagScrollListView {
    COMPONENT(UIKaijuMarketTagList, UIGoodsTagScrollListView)
    std::vector<ObjRef> ScrollContentItems() const override { return m_Pages.All(); }
    engine::Ref<UIGoodsTagSet> m_TagSetBase;

private:
    void ShowDataList() override { m_Pages.Show(*this, m_TagSetBase); }
    UITagPages m_Pages;
};

class UIKaijuMarketReservePages : public UIKaijuMarketReserve {
    COMPONENT(UIKaijuMarketReservePages, UIKaijuMarketReserve)
    std::vector<ObjRef> ScrollContentItems() const override { return m_Pages.All(); }
    engine::Ref<UIKaijuMarketReserveTagSet> m_TagSetBase;

private:
    void ShowDataList() override { m_Pages.Show(*this, m_TagSetBase); }
    UITagPages m_Pages;
};

}  // namespace UIKaijuMarket
