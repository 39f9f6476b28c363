// A cell of a scroll list: a screen part that draws one record and tells its list which of its buttons was pressed.
//
//     class UIPresentCell : public UICommon::UIScrollListCellBase<PresentCellData> {
//         COMPONENT(UIPresentCell, UICommon::UIScrollListCellBase<PresentCellData>)
//         MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, RECEIVE, NUM)
//         void SetUpCell(const Shared<PresentCellData>& data) override;  // calls Base::SetUpCell(data), then draws
//         void Update_Disp() override;                                   // draws anew, and clears CellData()->DispUpdate
//         engine::Ref<UICommon::UITextCtrl> m_RewardName;
//     };
//     DESCRIBE(UIPresentCell) {
//         FIELD(ref_BtnList).Entries<CELL_BTN_KIND>();
//         FIELD(m_RewardName);
//     }
//
// A cell also serves as an icon without a list: its owner then asks GetBtnStatus once a frame.
#pragma once
#include "engine/RecordRow.h"
#include "ui/base/UIOutGameBase.h"
#include "ui/lists/CellDataBase.h"

namespace UICommon {

class UITextCtrl;

// What all cells have in common, whatever their record.
class UIScrollListCell : public UIOutGameBase, public engine::RecordRow {
    COMPONENT(UIScrollListCell, UIOutGameBase)
    using STATUS = UIOutGameBtnBase::STATUS;
    using ObjRef = engine::Ref<engine::SceneObject>;

    virtual void Init() {}
    virtual void Update_Disp() {}                                          // in each frame while the record asks for it
    virtual void SetEnable(bool is_enable);                                // the input of its buttons
    virtual void ChangeStencil(int index, bool is_search_active = false);  // of the mask that its images are drawn through
    virtual void SetRectRayCastEnable(bool is_enable);                     // its invisible catchers of touches
    STATUS GetBtnStatus(int index);                                        // taking a hold ends it
    void ForceInput(int item_index, STATUS status);                        // selects an item of the list without a press

    std::string ShownRecord() const override;
    void SetClickBtn(int index) override;
    void SetHoldBtn(int index) override;
    void OnFrame() override;
    void OnLateFrame() override;

protected:
    static engine::Ref<UITextCtrl> GetTextCtrl(const ObjRef& obj);
    template <class C>
    static engine::Ref<C> GetObjectComprnent(const ObjRef& obj) {
        return obj ? obj->Get<C>() : engine::Ref<C>();
    }
    static void DispChange(const ObjRef& obj, bool flag);
    virtual CellDataBase* Record() const = 0;
    ObjRef m_Ref_ListView;  // none for an icon

private:
    void Press(int index);
};

template <class T>
class UIScrollListCellBase : public UIScrollListCell {
public:
    const Shared<T>& CellData() const { return m_CellData; }

    // Shows a record; none keeps the one before.
    virtual void SetUpCell(const Shared<T>& data) {
        SetupButton();
        for (size_t i = 0; i < ref_BtnList.size(); ++i) {
            auto& obj = ref_BtnList[i];
            if (!obj || obj->template Get<UIOutGameBtnBase>()) continue;
            auto nested = obj->template Get<UIScrollListCellBase>();
            if (nested && nested->m_CellData) nested->m_CellData->Index(static_cast<int>(i));
        }
        if (data) m_CellData = data;
    }
    void SetUpCell(const Shared<T>& data, const ObjRef& listView) {
        if (listView) m_Ref_ListView = listView;
        SetUpCell(data);
    }

protected:
    CellDataBase* Record() const override { return m_CellData.get(); }
    Shared<T> m_CellData;
};

// A cell that draws in Update_Disp alone.
template <class T>
class UIDrawnListCell : public UIScrollListCellBase<T> {
public:
    using UIScrollListCellBase<T>::SetUpCell;
    void SetUpCell(const Shared<T>& data) override {
        UIScrollListCellBase<T>::SetUpCell(data);
        if (!this->m_CellData) return;
        this->m_CellData->DispUpdate(true);
        this->Update_Disp();
    }
};

}  // namespace UICommon
