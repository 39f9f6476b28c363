// The parts that the player owns. In the editor a tap chooses the part to be placed, and a long press shows it large; elsewhere a
// tap shows it.
#pragma once
#include "diorama/UIDioramaItemCell.h"
#include "diorama/parts/DioramaPartsUnit.h"
#include "player/UserDiorama.h"

namespace OutGame {

class DioramaListUnit : public DioramaPartsUnit {
    COMPONENT(DioramaListUnit, DioramaPartsUnit)
    engine::Routine InitDioramaEdit(engine::Ref<engine::SceneObject> attachObj);
    engine::Routine InitOutgame(std::shared_ptr<UIOutGameUnitCtrl> uiOutGameUnitCtrl);
    void OpenList();

    // ---- The editor gives what is placed, and waits until a part is chosen.
    Prop<Shared<User::UserDioramaData>> UserDioramaData;
    Prop<bool> IsClose;
    Row<DB::DBDioramaItem> SelectDioramaItem() const { return m_SelectItem; }  // none: the player went back

    void OnDestroy() override;

private:
    SearchOfList SearchOf(DioramaItemType type) const override;
    void ShowParts(const Search::SearchMgr::SaveData& setting) override;
    void HideParts() override { m_UIList->SetActive(false); }
    void TapParts() override;
    void Return() override;
    void End(Row<DB::DBDioramaItem> item);
    engine::Routine LoadList();
    engine::Routine ShowDetail(Shared<DioramaItemCellData> cell);

    Holder<UIDioramaItemScrollListView> m_UIList = SimpleComponent<UIDioramaItemScrollListView>::Make();
    Row<DB::DBDioramaItem> m_SelectItem;
    DioramaItemType m_EditSelectType = DioramaItemType::Character;  // where the last part was chosen
    float m_EditSelectPos = 0;
};

}  // namespace OutGame
