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
#include "engine/WebView.h"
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
    auto trigger = o.Get<EventTrigger>();
    if (!o.Get<Control>() && !(trigger && trigger->Enabled())) return {};
    auto alt = o.Get<AltText>();
    return {"button", alt ? alt->State : ""};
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
    if (!kind.empty() && !IsScrolledOut(o, view)) {
        auto control = o.Get<Control>();
        bool reached = (!control || control->IsUsable()) && Canvas::FindTouchPoint(o);
        items.push_back({Driver::LabelOf(o), kind, state, reached ? const_cast<SceneObject*>(&o) : nullptr});
        for (auto& c : o.Children())  // widgets inside it, without the texts that are its label
            if (std::ranges::any_of(c->GetAllBelow<Control>(), TakesInput)) Collect(*c, view, items);
        return;
    }
    if (std::string text = TextOf(o); !text.empty() && !IsScrolledOut(o, view))
        items.push_back({std::move(text), "text", IsRed(o) ? "red" : "", nullptr});
    for (auto& c : o.Children()) Collect(*c, view, items);
}

// ---- Rows

std::string WithoutNumber(std::string_view name) { return std::string(name.substr(0, name.find_first_of("0123456789("))); }
bool Says(const SceneObject& o, std::string_view text, bool wholly) {
    if (!o.Active()) return false;
    std::string own = TextOf(o);
    return (wholly ? own == text : Contains(own, text)) ||
           std::ranges::any_of(o.Children(), [&](auto& c) { return Says(*c, text, wholly); });
}
// Whether the text stands in the widget's row. That reaches as far up as no other widget of the same label comes in, and
// never from one copy of a template into the next.
bool IsInRow(const SceneObject& widget, std::string_view text, bool wholly, const std::vector<Ref<SceneObject>>& alike) {
    if (Says(widget, text, wholly)) return true;
    const SceneObject* from = &widget;
    for (auto o = widget.Parent(); o; from = o.Get(), o = o->Parent()) {
        if (std::ranges::any_of(alike, [&](auto& w) { return w != &widget && w->IsBelow(*o); })) return false;
        for (auto& c : o->Children())
            if (c.get() != from && Says(*c, text, wholly)) return from == &widget || WithoutNumber(c->Name) != WithoutNumber(from->Name);
    }
    return false;
}

const ResetHook s_Reset([] {
    Driver::Extras().clear();
    Driver::Commands().clear();
});

constexpr float TouchFrame = 1 / 60.0f;

}  // namespace

std::map<std::string, Driver::Extra>& Driver::Extras() {
    static std::map<std::string, Extra> extras;
    return extras;
}
std::map<std::string, Driver::Command>& Driver::Commands() {
    static std::map<std::string, Command> commands;
    return commands;
}
std::function<void(float)>& Driver::Frame() {
    static std::function<void(float)> frame = [](float longest) { World::I().Frame(std::min(longest, 1 / 60.0f)); };
    return frame;
}
bool Driver::Busy() {
    return std::ranges::any_of(Extras(), [](auto& e) {
        bool isBusy = false;
        if (e.second.isBusy) World::Guard(e.first, [&] { isBusy = e.second.isBusy(); });
        return isBusy;
    });
}

std::string Driver::LabelOf(const SceneObject& widget) {
    std::vector<std::string> labels;
    CollectLabels(widget, true, labels);
    std::string text;
    for (auto& l : labels) text += (text.empty() ? "" : " / ") + l;
    return text.empty() ? widget.Name : text;
}

std::vector<Driver::Item> Driver::Look() {
    std::vector<Ref<Canvas>> canvases;
    for (auto& c : SceneTop().GetAllBelow<Canvas>())
        if (!c->Owner().Parent() || !c->Owner().Parent()->GetAbove<Canvas>()) canvases.push_back(c);
    StableSort(canvases, [](auto& a, auto& b) { return a->SortOrder < b->SortOrder; });
    std::vector<Item> items;
    for (auto& [name, extra] : Extras()) {
        std::vector<std::string> lines;
        if (extra.lines) World::Guard(name, [&] { lines = extra.lines(); });
        for (auto& line : lines) items.push_back({StripControl(line), "scene", "", nullptr});
    }
    for (auto& c : canvases) Collect(c->Owner(), nullptr, items);
    for (auto& page : WebView::Shown()) items.push_back({"web page: " + page->Url().substr(0, page->Url().find('?')), "text", "", nullptr});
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

Ref<SceneObject> Driver::Find(std::string_view label, std::string_view row) {
    auto widgets = Widgets();
    for (int how : {0, 1, 2}) {  // the label, the object's name, a part of the label
        std::vector<Ref<SceneObject>> alike;
        for (auto& w : widgets)
            if (how == 0 ? w.text == label : how == 1 ? w.object->Name == label : Contains(w.text, label)) alike.push_back(w.object);
        for (bool wholly : {true, false})
            for (auto& w : alike)
                if (row.empty() || IsInRow(*w, row, wholly, alike)) return w;
    }
    return {};
}

// ---- Touching ----------------------------------------------------------------------------------

// Holds the finger that went down for so long, lifts it, and leaves a frame behind the tap.
static void Touch(float seconds) {
    Driver::Step(TouchFrame);
    for (double end = Time::UnscaledNow() + static_cast<double>(seconds); Time::UnscaledNow() < end;) Driver::Step(TouchFrame);
    Input::Release();
    Driver::Step(TouchFrame);
    Driver::Step(TouchFrame);
}

bool Driver::Tap(const Ref<SceneObject>& widget, float seconds) {
    auto point = widget ? Canvas::FindTouchPoint(*widget) : TouchPoint();
    if (!point) return false;
    Input::Press(point);
    Touch(seconds);
    return true;
}

bool Driver::Drag(const Ref<SceneObject>& o, const Vector2& way, int frames) {
    auto point = o ? Canvas::FindTouchPoint(*o) : TouchPoint();
    if (!point) return false;
    Input::Press(point);
    Step(TouchFrame);
    for (int i = 1; i <= frames; ++i) {
        Input::Move(point.at + way * (static_cast<float>(i) / static_cast<float>(frames)));
        Step(TouchFrame);
    }
    Input::Release();
    Step(TouchFrame);
    Step(TouchFrame);
    return true;
}

bool Driver::Type(const Ref<SceneObject>& widget, std::string_view text) {
    auto field = widget ? widget->Get<InputField>() : Ref<InputField>();
    if (!field || !Tap(widget)) return false;
    if (field) field->Enter(text);
    Step(TouchFrame);
    return true;
}
bool Driver::Slide(const Ref<SceneObject>& widget, float value) {
    auto slider = widget ? widget->Get<Slider>() : Ref<Slider>();
    if (!slider || !slider->IsUsable() || !Canvas::FindTouchPoint(*widget)) return false;
    slider->Value(slider->MinValue + (slider->MaxValue - slider->MinValue) * std::clamp(value, 0.0f, 1.0f));
    Step(TouchFrame);
    return true;
}

bool Driver::Scroll(std::string_view list, float pages) {
    for (auto& view : SceneTop().GetAllBelow<ScrollView>()) {
        if (!view->IsActiveAndEnabled() || (!list.empty() && view->Owner().Name != list)) continue;
        Vector2 size = view->Viewport ? view->Viewport->Place().Size() : view->Place().Size();
        if (!Canvas::FindTouchPoint(view->Owner())) continue;
        Vector2 way = view->Vertical ? Vector2(0, size.y * pages) : Vector2(-size.x * pages, 0);
        if (Drag(&view->Owner(), way)) return true;
    }
    return false;
}

void Driver::TapScreen(const Vector2& pixel, float seconds) {
    Input::TouchDown(pixel);
    Touch(seconds);
}
void Driver::TapScreen() { TapScreen(Device::ScreenSize() / 2); }
void Driver::DragScreen(const std::vector<std::pair<Vector2, Vector2>>& fingers, int frames) {
    auto count = static_cast<int>(fingers.size());
    for (int id = 0; id < count; ++id) Input::TouchDown(fingers[static_cast<size_t>(id)].first, id);
    Step(TouchFrame);
    for (int i = 1; i <= frames; ++i) {
        for (int id = 0; id < count; ++id) {
            auto& [from, to] = fingers[static_cast<size_t>(id)];
            Input::Move(Vector2::Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)), id);
        }
        Step(TouchFrame);
    }
    for (int id = 0; id < count; ++id) Input::Release(id);
    Step(TouchFrame);
    Step(TouchFrame);
}
bool Driver::TapScene(const Bounds& box, const std::function<bool(const RaycastHit&)>& isWanted, float seconds) {
    auto camera = Camera::Main();
    if (!camera || Canvas::ScreenCover()) return false;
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
bool Driver::TapCell(int x, int y, float seconds) {
    return std::ranges::any_of(Extras(), [&](auto& e) {
        bool reached = false;
        if (e.second.tapCell) World::Guard(e.first, [&] { reached = e.second.tapCell(x, y, seconds); });
        return reached;
    });
}
void Driver::Back() {
    Input::PressBack();
    Step(TouchFrame);
    Step(TouchFrame);
}

void Driver::Wait(float seconds) {
    for (double end = Time::UnscaledNow() + static_cast<double>(seconds); Time::UnscaledNow() < end;) Step();
}
bool Driver::WaitUntil(const std::function<bool()>& condition, float atMost) {
    double end = Time::UnscaledNow() + static_cast<double>(atMost);
    while (!condition()) {
        if (Time::UnscaledNow() >= end) return false;
        Step();
    }
    return true;
}
bool Driver::WaitFor(std::string_view text, float atMost) {
    return WaitUntil([&] { return Sees(text); }, atMost);
}
bool Driver::WaitReady(float atMost) {
    return WaitUntil([] { return !Busy(); }, atMost);
}

}  // namespace engine
