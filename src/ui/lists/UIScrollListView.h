// A scroll list: shows records on a few cells, whatever their number, and tells its screen once a frame what was pressed.
//
//     class UIPresentBoxScrollListView : public UICommon::UIScrollListView<PresentCellData> {
//         COMPONENT(UIPresentBoxScrollListView, UICommon::UIScrollListView<PresentCellData>)
//     };
//     DESCRIBE(UIPresentBoxScrollListView) { FIELD(temp_CellPrefabList).Each<UIPresentCell>(); }
//
//     list->MakeItemDataList(records);   // each with its Index
//     if (list->IsSelectedItem()) use(records[list->GetSelectItemIndex()], list->GetSelectCellBtnIndex());
//
// A click lives until the end of its frame, a hold one frame longer.
#pragma once
#include "ui/lists/RecyclableItemsScrollContent.h"
#include "ui/lists/UIScrollListCellBase.h"

namespace UICommon {

// What all lists have in common, whatever their records.
class UIScrollListViewBase : public engine::Component, public IRecyclableItemsScrollContentDataProvider {
    COMPONENT(UIScrollListViewBase, engine::Component)
    MEMBER_ENUM(CELL_TYPE, NONE = -1, CELL_A, CELL_B, NUM)
    using STATUS = UIOutGameBtnBase::STATUS;
    using ObjRef = engine::Ref<engine::SceneObject>;
    using Padding = RecyclableItemsScrollContent::Padding;

    // ---- What was pressed
    virtual bool IsSelectedItem() { return m_SelectIndex >= 0; }
    virtual int GetSelectItemIndex() { return m_SelectIndex; }  // the record's Index; -1: none
    virtual int GetSelectCellBtnIndex();                        // the button inside the cell; -1: none
    virtual STATUS GetSelectBtnStatus() { return m_BtnStatus; }
    virtual void SetSelectItemIndex(int index) { m_SelectIndex = index; }  // by cells
    virtual void SetBtnStatus(STATUS status) { m_BtnStatus = status; }
    virtual void SetSelectNumMax(int num) { m_SelectNum = std::max(num, 1); }  // for lists where several can be chosen

    // ---- Scrolling
    virtual void SetForceFocus(int index);            // the item's row comes first
    virtual void SetForceFocus(float normalizedPos);  // as GetNormalizedPos tells it
    virtual void SetForceFocusBar(float position);    // of the scroll bar, 0 to 1
    float GetNormalizedPos() const;
    float GetNormalizedPosBar();
    virtual void ScrollEnable(bool is_enable);
    bool HasScrollRectIfNeededGet();

    // ---- The cells at hand
    virtual std::vector<ObjRef> ScrollContentItems() const;
    ObjRef GetScrollContentItem(int idx) const;  // the one that shows the record with that Index, or none
    Padding ScrollContentPadding() const;
    void ScrollContentPadding(const Padding& padding);
    virtual void SetStencil(int index);  // of the mask that its cells are drawn through
    virtual void Update_Disp() {}

    void OnCreate() override;
    void OnLateFrame() override;
    void OnDisable() override;
    engine::Vector2 GetItemScale(int index) override;
    ObjRef GetItem(int index, const ObjRef& recyclableItem) override;

    engine::Ref<RecyclableItemsScrollContent> ref_ScrollContent;
    ObjRef ref_NoneContentsObj;        // shown while the list is empty, and says so
    List<ObjRef> temp_CellPrefabList;  // by CELL_TYPE

protected:
    void SayIfEmpty(const std::string& text) const;  // in place of the template's words
    // Shows m_DataList; for lists that fill it themselves.
    virtual void ShowDataList();
    // Called when a cell has got its record.
    virtual void SetupCell([[maybe_unused]] int index, [[maybe_unused]] const ObjRef& recyclableItem) {}

    engine::Ref<engine::ScrollView> m_ref_ScrollRect;
    engine::Ref<engine::Image> m_ViewImage;  // the one that masks; by default the viewport's
    int m_SelectIndex = -1, m_SelectNum = 1;
    STATUS m_BtnStatus = STATUS::NONE;

private:
    virtual int CellType(int index) const = 0;
    virtual CellDataBase* Record(int index) const = 0;
    virtual CellDataBase* ShownRecord(const engine::SceneObject& item) const = 0;
    virtual void SetUpItem(int index, const engine::SceneObject& item) = 0;
    bool m_IsHoldInit = false;  // the held selection has survived a frame
};

template <class T>
class UIScrollListView : public UIScrollListViewBase {
public:
    virtual void MakeItemDataList(const List<Shared<T>>& item_data_list) {
        m_DataList.clear();
        m_DataList.reserve(item_data_list.size());
        for (auto& item : item_data_list) m_DataList.push_back({0, item});
        ShowDataList();
    }
    // The same list after something was done with it: it stays where the player has scrolled it to. Another one begins at its top.
    void RefillItemDataList(const List<Shared<T>>& item_data_list, bool isSame = true) {
        float position = ref_ScrollContent->AnchoredPosition();
        MakeItemDataList(item_data_list);
        if (isSame) ref_ScrollContent->StayAt(position);
    }
    int DataCount() const override { return static_cast<int>(m_DataList.size()); }
    Shared<T> GetSelectItem() {  // the record whose cell was pressed, or none
        auto index = static_cast<size_t>(GetSelectItemIndex());
        return IsSelectedItem() && index < m_DataList.size() ? m_DataList[index].m_Data : Shared<T>();
    }

protected:
    struct CellData {
        int m_TypeIndex = 0;  // CELL_TYPE
        Shared<T> m_Data;
    };
    List<CellData> m_DataList;

private:
    using Cell = UIScrollListCellBase<T>;
    const CellData& At(int index) const { return m_DataList[static_cast<size_t>(index)]; }
    int CellType(int index) const override { return At(index).m_TypeIndex; }
    CellDataBase* Record(int index) const override { return At(index).m_Data.get(); }
    CellDataBase* ShownRecord(const engine::SceneObject& item) const override {
        auto cell = item.Get<Cell>();
        return cell ? cell->CellData().get() : nullptr;
    }
    void SetUpItem(int index, const engine::SceneObject& item) override {
        if (auto cell = item.Get<Cell>()) cell->SetUpCell(At(index).m_Data, &Owner());
    }
};

}  // namespace UICommon
