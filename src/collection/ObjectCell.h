// A list cell that its template gives a fixed set of objects: texts, marks, and an overlay for each status but the
// normal one.
#pragma once
#include "collection/CellStatus.h"
#include "core/CompatibilityName.h"
#include "engine/AltText.h"
#include "engine/Graphics.h"
#include "ui/lists/UIScrollListView.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {

inline const char* CountLabel(CellCountType type) { return type == CellCountType::ACQUISITION ? "x" : "所持"; }

// Kind names the objects; the overlays follow one another from its DISABLE on, as the statuses do.
template <class Record, class Kind>
class ObjectCell : public UICommon::UIScrollListCellBase<Record> {
public:
    using OBJECT_KIND = Kind;
    List<engine::Ref<engine::SceneObject>> ref_ObjList;  // by Kind. With another number of objects none of them is used.

    void SetDispLabel(bool is_disp) {  // the count
        Show(Kind::COUNT, is_disp);
        Show(Kind::TEXT, is_disp);
    }

protected:
    engine::Ref<engine::SceneObject> ObjectOf(Kind kind) const {
        if (ref_ObjList.size() != static_cast<size_t>(Kind::NUM)) return {};
        return ref_ObjList[static_cast<size_t>(kind)];
    }
    template <class C>
    engine::Ref<C> Part(Kind kind) const {
        auto object = ObjectOf(kind);
        return object ? object->template Get<C>() : engine::Ref<C>();
    }
    void Show(Kind kind, bool isShown) const {
        if (auto object = ObjectOf(kind)) object->SetActive(isShown);
    }
    void SetText(Kind kind, const std::string& text) const {
        if (auto label = Part<UICommon::UITextCtrl>(kind)) label->SetText(text);
    }
    void SetSprite(Kind kind, const std::shared_ptr<engine::Sprite>& sprite, const std::string& inWords = {}) const {
        auto image = Part<engine::Image>(kind);
        if (image && sprite) image->Sprite = sprite;
        if (image) engine::AltText::Set(image->Owner(), inWords);
    }
    void TellChosen(bool isChosen) const {  // to whoever plays without a picture
        if (!this->ref_BtnList.empty() && this->ref_BtnList[0]) engine::AltText::SetState(*this->ref_BtnList[0], isChosen ? "on" : "");
    }
    void DispPointer(CellStatus status) const {
        auto overlay = [](CellStatus s) { return static_cast<Kind>(Idx(Kind::DISABLE) + Idx(s) - Idx(CellStatus::DISABLE)); };
        for (int s = Idx(CellStatus::DISABLE); s < Idx(CellStatus::NUM); ++s) {
            auto each = static_cast<CellStatus>(s);
            Show(overlay(each), each == status || (each == CellStatus::SELECT && status == CellStatus::SELECT_BADGE));
        }
        TellChosen(status == CellStatus::SELECT || status == CellStatus::SELECT_BADGE);
    }
};

}  // namespace OutGame
