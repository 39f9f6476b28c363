#include "engine/Driver.h"

#include "engine/AltText.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Graphics.h"
#include "engine/Input.h"
#include "engine/Scene3D.h"
#include "engine/ScrollView.h"
#include "engine/Sort.h"
#include "engine/Str.h"
#include "engine/TextUtil.h"
#include "engine/Widgets.h"
#include "engine/World.h"

namespace engine {
namespace {

std::string Clean(std::string_view text) { return Trim(ReplaceAll(StripControl(StripMarkup(text)), "\n", " ")); }

bool IsShown(const Ref<Graphic>& g) { return g->IsActiveAndEnabled() && g->Alpha > 0 && g->Color.a > 0; }

// What an object itself says: a shown text, or what its picture shows.
std::string TextOf(const SceneObject& o) {
    if (auto label = o.Get<Label>()) return IsShown(label) ? Clean(label->ShownText()) : "";
    auto alt = o.Get<AltText>();
    auto image = alt ? o.Get<Image>() : Ref<Image>();
    return image && IsShown(image) ? Clean(alt->Text) : "";
}

// A price that the player cannot pay shows that by its colour alone.
bool IsRed(const SceneObject& o) {
    auto label = o.Get<Label>();
    return label && label->Color.r > 0.7f && label->Color.g < 0.4f && label->Color.b < 0.4f;
}

bool TakesInput(const Ref<Control>& c) { return c && c->Enabled(); }

// All texts on the widget, up to the next widget inside it.
void CollectLabels(const SceneObject& o, bool isTop, std::vector<std::string>& labels) {
    if (!o.Active() || (!isTop && TakesInput(o.Get<Control>()))) return;
    if (std::string text = TextOf(o); !text.empty()) labels.push_back(std::move(text));
    for (auto& c : o.Children()) CollectLabels(*c, false, labels);
}

std::string LabelOf(const SceneObject& o) {
    std::vector<std::string> labels;
    CollectLabels(o, true, labels);
    std::string text;
    for (auto& l : labels) text += (text.empty() ? "" : " / ") + l;
    if (text.empty()) text = o.Name;
    return text;
}

struct KindAndState {
    std::string kind, state;
};
KindAndState Describe(const SceneObject& o) {
    if (auto t = o.Get<Toggle>()) return {"toggle", t->IsOn() ? "on" : "off"};
    if (auto s = o.Get<Slider>()) return {"slider", Str(s->Value())};
    if (auto i = o.Get<InputField>()) return {"input", Clean(i->Text)};
    if (auto d = o.Get<Dropdown>()) {
        bool known = d->Value() >= 0 && static_cast<size_t>(d->Value()) < d->Options.size();
        return {"list", known ? Clean(d->Options[static_cast<size_t>(d->Value())]) : ""};
    }
    if (auto c = o.Get<Control>()) return {"button", ""};
    if (auto t = o.Get<EventTrigger>(); t && t->Enabled()) return {"button", ""};
    return {};
}

Rect WorldRect(const SceneObject& o) {
    Rect r = o.Place().LocalRect();
    Vector3 from = o.Place().ToWorld({r.x, r.y, 0}), to = o.Place().ToWorld({r.x + r.width, r.y + r.height, 0});
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}
bool IsScrolledOut(const SceneObject& o, const SceneObject* view) {
    if (!view) return false;
    Rect a = WorldRect(o), b = WorldRect(*view);
    return a.x >= b.x + b.width || b.x >= a.x + a.width || a.y >= b.y + b.height || b.y >= a.y + a.height;
}

void Collect(const SceneObject& o, const SceneObject* view, std::vector<Driver::Item>& items) {
    if (!o.Active()) return;
    if (o.Get<RectMask>()) view = &o;
    if (auto group = o.Get<CanvasGroup>(); group && group->Alpha <= 0) return;
    auto [kind, state] = Describe(o);
    Vector2 point;
    if (!kind.empty() && !IsScrolledOut(o, view)) {
        auto control = o.Get<Control>();
        bool reached = (!control || control->IsUsable()) && Canvas::FindTouchPoint(o, point);
        items.push_back({LabelOf(o), kind, state, reached ? const_cast<SceneObject*>(&o) : nullptr});
        for (auto& c : o.Children())  // widgets inside it, without the texts that are its label
            if (std::ranges::any_of(c->GetAllBelow<Control>(), TakesInput)) Collect(*c, view, items);
        return;
    }
    if (std::string text = TextOf(o); !text.empty() && !IsScrolledOut(o, view))
        items.push_back({std::move(text), "text", IsRed(o) ? "red" : "", nullptr});
    for (auto& c : o.Children()) Collect(*c, view, items);
}

}  // namespace

std::vector<std::function<std::vector<std::string>()>>& Driver::Extras() {
    static std::vector<std::function<std::vector<std::string>()>> extras;
    return extras;
}
std::map<std::string, std::function<bool(const std::string&)>>& Driver::Commands() {
    static std::map<std::string, std::function<bool(const std::string&)>> commands;
    return commands;
}
std::function<void()>& Driver::Frame() {
    static std::function<void()> frame = [] { World::I().Frame(); };
    return frame;
}

std::vector<Driver::Item> Driver::Look() {
    std::vector<Ref<Canvas>> canvases;
    for (auto& c : SceneTop().GetAllBelow<Canvas>())
        if (!c->Owner().Parent() || !c->Owner().Parent()->GetAbove<Canvas>()) canvases.push_back(c);
    StableSort(canvases, [](auto& a, auto& b) { return a->SortOrder < b->SortOrder; });
    std::vector<Item> items;
    for (auto& c : canvases) Collect(c->Owner(), nullptr, items);
    return items;
}
std::vector<Driver::Item> Driver::Widgets() {
    auto items = Look();
    std::erase_if(items, [](auto& i) { return !i.IsWidget(); });
    return items;
}
bool Driver::Sees(std::string_view text) {
    for (auto& i : Look())
        if (Contains(i.text, text) || Contains(i.state, text)) return true;
    return false;
}

Ref<SceneObject> Driver::Find(std::string_view label) {
    auto widgets = Widgets();
    for (auto& w : widgets)
        if (w.text == label) return w.object;
    for (auto& w : widgets)
        if (w.object->Name == label) return w.object;
    for (auto& w : widgets)
        if (Contains(w.text, label)) return w.object;
    return {};
}

// ---- Touching ----------------------------------------------------------------------------------

bool Driver::Tap(const Ref<SceneObject>& widget, float seconds) {
    Vector2 point;
    if (!widget || !Canvas::FindTouchPoint(*widget, point)) return false;
    Input::Press(point);
    Frame()();
    Wait(seconds);
    Input::Release();
    Frame()();
    Frame()();
    return true;
}

bool Driver::Drag(const Ref<SceneObject>& o, const Vector2& way, int frames) {
    Vector2 point;
    if (!o || !Canvas::FindTouchPoint(*o, point)) return false;
    Input::Press(point);
    Frame()();
    for (int i = 1; i <= frames; ++i) {
        Input::Move(point + way * (static_cast<float>(i) / static_cast<float>(frames)));
        Frame()();
    }
    Input::Release();
    Frame()();
    Frame()();
    return true;
}

bool Driver::Type(const Ref<SceneObject>& widget, std::string_view text) {
    auto field = widget ? widget->Get<InputField>() : Ref<InputField>();
    if (!field || !Tap(widget)) return false;
    if (field) field->Enter(text);
    Frame()();
    return true;
}
bool Driver::Slide(const Ref<SceneObject>& widget, float value) {
    auto slider = widget ? widget->Get<Slider>() : Ref<Slider>();
    Vector2 point;
    if (!slider || !slider->IsUsable() || !Canvas::FindTouchPoint(*widget, point)) return false;
    slider->Value(slider->MinValue + (slider->MaxValue - slider->MinValue) * std::clamp(value, 0.0f, 1.0f));
    Frame()();
    return true;
}

bool Driver::Scroll(std::string_view list, float pages) {
    for (auto& view : SceneTop().GetAllBelow<ScrollView>()) {
        if (!view->IsActiveAndEnabled() || (!list.empty() && view->Owner().Name != list)) continue;
        Vector2 point, size = view->Viewport ? view->Viewport->Place().Size() : view->Place().Size();
        if (!Canvas::FindTouchPoint(view->Owner(), point)) continue;
        Vector2 way = view->Vertical ? Vector2(0, size.y * pages) : Vector2(-size.x * pages, 0);
        if (Drag(&view->Owner(), way)) return true;
    }
    return false;
}

void Driver::TapScreen(const Vector2& pixel, float seconds) {
    Input::TouchDown(pixel);
    Frame()();
    Wait(seconds);
    Input::Release();
    Frame()();
    Frame()();
}
void Driver::TapScreen() { TapScreen(Device::ScreenSize() / 2); }
void Driver::DragScreen(const std::vector<std::pair<Vector2, Vector2>>& fingers, int frames) {
    auto count = static_cast<int>(fingers.size());
    for (int id = 0; id < count; ++id) Input::TouchDown(fingers[static_cast<size_t>(id)].first, id);
    Frame()();
    for (int i = 1; i <= frames; ++i) {
        for (int id = 0; id < count; ++id) {
            auto& [from, to] = fingers[static_cast<size_t>(id)];
            Input::Move(Vector2::Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)), id);
        }
        Frame()();
    }
    for (int id = 0; id < count; ++id) Input::Release(id);
    Frame()();
    Frame()();
}
bool Driver::TapScene(const Bounds& box, const std::function<bool(const RaycastHit&)>& isWanted, float seconds) {
    auto camera = Camera::Main();
    if (!camera) return false;
    Vector2 size = Device::ScreenSize();
    static constexpr float Parts[] = {0, -0.3f, 0.3f, -0.45f, 0.45f};  // of the box: its middle first
    for (float y : Parts) {
        for (float z : Parts) {
            for (float x : Parts) {
                Vector3 at = camera->WorldToScreenPoint(box.center + Vector3::Scale(box.size, {x, y, z}));
                Vector2 pixel(at.x, at.y);
                RaycastHit hit;
                if (at.z <= 0 || !Rect(0, 0, size.x, size.y).Contains(pixel)) continue;
                if (!Physics::Raycast(camera->ScreenPointToRay(pixel), hit) || !isWanted(hit)) continue;
                TapScreen(pixel, seconds);
                return true;
            }
        }
    }
    return false;
}
void Driver::Back() {
    Input::PressBack();
    Frame()();
    Frame()();
}

void Driver::Wait(float seconds) {
    for (double end = Time::UnscaledNow() + static_cast<double>(seconds); Time::UnscaledNow() < end;) Frame()();
}
bool Driver::WaitUntil(const std::function<bool()>& condition, float atMost) {
    double end = Time::UnscaledNow() + static_cast<double>(atMost);
    while (!condition()) {
        if (Time::UnscaledNow() >= end) return false;
        Frame()();
    }
    return true;
}
bool Driver::WaitFor(std::string_view text, float atMost) {
    return WaitUntil([&] { return Sees(text); }, atMost);
}

}  // namespace engine
