// A popup of the editor that lets the player choose one of several parts: the pose of a figure, or what is placed.
#pragma once
#include "assets/SimpleComponent.h"
#include "diorama/parts/UIDioramaDetailItemList.h"

namespace OutGame {

class DioramaDetailItem {
public:
    MEMBER_ENUM(Type, Pose = 0, ObjCtrl)

    engine::Routine InitEditMode(engine::Ref<engine::SceneObject> attachObj, Type type);
    void Open(const List<Row<DB::DBDioramaItem>>& items, int select);  // -1: none, then the first is chosen
    void Close() { m_UIDetail->SetActive(false); }
    void Destroy() { m_UIDetail->Dispose(); }
    bool Update() { return IsOpne() && m_UIDetail->Ctrl()->LocalUpdate(); }  // once a frame: whether another one is chosen now

    bool IsOpne() const { return m_UIDetail->IsActive(); }
    bool IsApplyBtn() const { return IsBtn(UIDioramaDetailItemList::BTN_KIND::YES); }
    bool IsCloseBtn() const { return IsBtn(UIDioramaDetailItemList::BTN_KIND::CANCEL); }
    bool IsClickDicision() const { return IsApplyBtn() || IsCloseBtn(); }

    Row<DB::DBDioramaItem> GetSelectDioramaItem() const;
    int GetSelectOrgIndex() const;  // in the list given to Open; -1: none
    void SetSelectOrgIndex(int index);

private:
    bool IsBtn(UIDioramaDetailItemList::BTN_KIND kind) const;
    Type m_Type = Type::Pose;
    std::shared_ptr<SimpleComponent<UIDioramaDetailItemList>> m_UIDetail = SimpleComponent<UIDioramaDetailItemList>::Make();
};

}  // namespace OutGame
