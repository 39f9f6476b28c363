// Makes templates and scenes: builds their parts from the described classes, then applies the lines of the index.
#include "engine/Canvas.h"
#include "engine/Content.h"
#include "engine/Convert.h"
#include "engine/Describe.h"
#include "engine/Graphics.h"
#include "engine/Resources.h"
#include "engine/Scene3D.h"
#include "engine/Template.h"
#include "engine/TextUtil.h"
#include "engine/World.h"

namespace engine {

// A name that cannot be used is reported and skipped; the others still come back, in the order
// written.
std::vector<const ClassInfo*> Content::FindClasses(const Entry& e, int line, std::string_view names) {
    std::vector<const ClassInfo*> classes;
    for (auto& name : Words(names)) {
        auto* type = ClassInfo::Find(name);
        if (type && !type->IsAbstract()) classes.push_back(type);
        else Report(e, line, (type ? "a class without instances: " : "no such class: ") + name);
    }
    return classes;
}

// The value of the entry names the classes of the root, and its body then changes what they built.
// If no root came about, the result is empty.
Content::Assets Content::MakeTemplate(const Entry& e) const {
    auto classes = FindClasses(e, e.line, e.value);
    auto asset = std::make_shared<ObjectTemplate>();
    World::Guard(e.path, [&] {
        asset->Root = BuildTemplate(LastName(e.path), classes);
        Apply(e, *asset->Root);
    });
    return asset->Root ? Assets{asset} : Assets();
}

namespace {

// The part at a path such as "A/B"; the root for the empty one. What a field holds as a template counts as a part.
SceneObject* FindPart(SceneObject& root, std::string_view path) {
    // Searches depth first and keeps the first hit. Each step takes one name off the path: A/B/C
    // looks for A and then for B/C below it. If the first A has no B, hit stays null and the next
    // part named A is tried, so equal names beside each other do not block the search.
    if (path.empty()) return &root;
    auto slash = path.find('/');
    std::string_view name = path.substr(0, slash), rest = slash == path.npos ? "" : path.substr(slash + 1);
    SceneObject* hit = nullptr;
    auto look = [&](SceneObject& o) {
        if (!hit && o.Name == name) hit = FindPart(o, rest);
    };
    for (auto& o : root.Children()) look(*o);
    for (auto& c : root.Components())
        for (auto& f : c->Class().Fields())
            if (f.kind == FieldInfo::Template) EachPart(*c, f, look);
    return hit;
}

// What every object has. None when the field is no such thing, false when the value does not fit.
std::optional<bool> SetOnObject(SceneObject& o, std::string_view field, std::string_view value) {
    if (field == "active") {
        o.SetActive(value == "true");
        return value == "true" || value == "false";
    }
    if (field == "layer") {
        // A number counts as the layer itself; other text is looked up as a layer's name. The
        // range check below covers both.
        int layer = ParseNumber<int>(value).value_or(LayerIndex(value));
        if (layer < 0 || layer > 31) return false;
        o.Layer = layer;
        return true;
    }
    static constexpr std::string_view Vectors[] = {"size", "position", "rotation", "scale"};
    // The empty result tells SetValue to look for the field in the components instead.
    if (std::ranges::find(Vectors, field) == std::end(Vectors)) return {};
    std::vector<float> numbers;
    for (auto& word : Content::Words(value)) {
        auto n = ParseNumber<float>(word);
        if (!n) return false;
        numbers.push_back(*n);
    }
    // A size has two numbers, the others three. The zero that resize adds to a size only fills the
    // vector: "100 50" becomes 100, 50, 0, of which x and y are used. Nothing is changed before
    // all words have proved to be numbers.
    if (numbers.size() != (field == "size" ? 2 : 3)) return false;
    numbers.resize(3);
    Vector3 v(numbers[0], numbers[1], numbers[2]);
    if (field == "size") o.Place().SetSize({v.x, v.y});
    else if (field == "position") o.Place().SetLocalPosition(v);
    else if (field == "rotation") o.Place().SetLocalEulerAngles(v);
    else o.Place().SetLocalScale(v);
    return true;
}

// The root of the template at a path; null when there is none. What isn't built in can be unloaded before its user, who
// therefore has a copy.
SceneObject* FindTemplate(SceneObject& user, std::string_view path) {
    // Assets of other kinds at the same path are passed over; the first template decides.
    for (auto& asset : Content::Find(path)) {
        auto* made = dynamic_cast<ObjectTemplate*>(asset.get());
        if (!made) continue;
        if (Resources::All().Has(path)) return made->Root.Get();
        auto copy = Instantiate(made->Root, &World::I().Templates());
        // FindPart compares names also for what a field holds as a template, so the copy has to
        // answer to the name of its original.
        copy->Name = made->Root->Name;
        user.Hold(copy);
        return copy.Get();
    }
    return nullptr;
}

// References written as "@part", as another template's path or as "none", in the order of the field's entries.
bool SetReferences(SceneObject& root, const FieldInfo& f, Component& c, std::string_view value) {
    auto words = Content::Words(value);
    // A list gets one entry for each word. A field that cannot be resized keeps its own number of
    // references.
    if (f.refs->resize) f.refs->resize(f.at(c), words.size());
    size_t i = 0;
    bool ok = true;
    f.refs->walk(
        f.at(c),
        [&](void* ref, const RefKind& kind, const std::string&) {
            // References beyond the last word stay as they are. Words beyond the last reference
            // are noticed at the end: two words for a single reference leave i at 1 of 2, and the
            // result is false.
            if (i >= words.size()) return;
            const std::string& word = words[i++];
            if (word == "none") {
                kind.write(ref, nullptr, nullptr);
                return;
            }
            // A lone "@" leaves an empty path and so means the root.
            SceneObject* o = word.starts_with('@') ? FindPart(root, std::string_view(word).substr(1)) : FindTemplate(c.Owner(), word);
            // A kind without a type is offered the object itself. Otherwise its components are
            // offered in turn until write accepts one.
            bool bound = o && !kind.type() && kind.write(ref, o, nullptr);
            if (o && !bound)
                for (auto& part : o->Components())
                    if ((bound = kind.write(ref, o, part.get()))) break;
            // A failure is remembered but does not stop the walk, so the references after it are
            // still set.
            ok &= bound;
        },
        "");
    return ok && i == words.size();
}

}  // namespace

// The rows of one key, without the first column. All others stay as empty lines, so that errors name the right one.
static std::string RowsOf(std::string_view table, std::string_view key) {
    std::string rows;
    // The head is the first line that has a tab and is no comment; it is kept whatever its first
    // column says. For the key 2, the lines "id, name", "1, A" and "2, B", with tabs for the
    // commas, become "name", an empty line and "B".
    bool isHead = true;
    for (size_t start = 0; start < table.size();) {
        // The last line may lack its line end: find then gives npos, and min cuts it to the end of
        // the table. The step below goes one past the end, which ends the loop.
        auto line = table.substr(start, std::min(table.find('\n', start), table.size()) - start);
        start += line.size() + 1;
        size_t tab = std::min(line.find('\t'), line.size());
        if (!line.starts_with('#') && tab < line.size() && (isHead || line.substr(0, tab) == key)) {
            rows += line.substr(tab + 1);
            isHead = false;
        }
        rows += '\n';
    }
    return rows;
}

// The source is a file of this content, or a file, "#" and the key of the wanted rows. Errors
// within the rows are reported here one by one and still give true, so that SetValue does not
// complain about the whole value as well.
bool Content::SetTable(const FieldInfo& field, void* list, const std::string& source) const {
    auto mark = source.find('#');
    std::string file = source.substr(0, mark);
    const Entry* table = FindEntry(Key(file));
    if (!table || table->kind != "file") return false;
    std::vector<std::string> errors;
    if (mark == source.npos) field.readTable(list, table->value, file, errors);
    else field.readTable(list, RowsOf(table->value, std::string_view(source).substr(mark + 1)), file, errors);
    for (auto& error : errors) Report(error);
    return true;
}

// Of the lines that change a part that is there.
static bool IsMark(char c) { return c == '-' || c == '^' || c == '+'; }

// A line with "m_Stars_*/" for each of these parts.
std::vector<Content::Line> Content::ForEach(const Line& line, SceneObject& root) {
    auto star = line.text.find("_*/");
    if (star == line.text.npos) return {line};
    // Is 1 when a mark stands in front, since the mark is no part of the path.
    size_t first = IsMark(line.text[0]);
    std::vector<Line> lines;
    auto isThere = [&](int i) { return FindPart(root, line.text.substr(first, star + 1 - first) + Str(i)); };
    // Counting starts at 0 if there is such a part, else at 1, and ends at the first gap. With
    // m_Stars_1, m_Stars_2 and m_Stars_4, the line is repeated for 1 and 2.
    for (int i = isThere(0) ? 0 : 1; isThere(i); ++i)
        lines.push_back({Str(line.text.substr(0, star + 1), i, line.text.substr(star + 2)), line.number});
    // With no such part the line stays as written, and the search for its path then reports it.
    return lines.empty() ? std::vector{line} : lines;
}

void Content::Apply(const Entry& e, SceneObject& root) const {
    // Lines that make or change parts take effect at once, values wait until all parts stand. As
    // ForEach runs line by line, a star also finds the parts that lines above it have made.
    std::vector<Line> values;
    for (auto& several : e.body)
        for (auto& line : ForEach(several, root)) {
            auto equals = line.text.find('=');
            // The sign that comes first decides. "Title = Time: 5" is a value, although it has a
            // colon; a line with neither sign makes a bare part.
            if (!IsMark(line.text[0]) && equals != line.text.npos && equals < line.text.find(':')) values.push_back(line);
            else ChangeParts(e, line, root);
        }
    // All parts have their size before a value changes one.
    if (e.kind == "template" && values.size() < e.body.size()) SizeParts(root);
    // In a scene the objects directly below the root are sized one by one, and only those with a
    // canvas. For other kinds the list is empty.
    for (auto& o : e.kind == "scene" ? root.Children() : std::vector<std::shared_ptr<SceneObject>>())
        if (o->Get<Canvas>()) SizeParts(*o);
    for (auto& line : values) SetValue(e, line, root);
}

// In front of all beside it but the full-screen catchers of touches.
static void PutFirst(SceneObject& o) {
    // Two such areas under the same parent give the index 2. The parent must exist, which
    // ChangeParts has checked.
    int first = 0;
    for (auto& c : o.Parent()->Children()) {
        auto area = c->Get<TouchArea>();
        first += area && area->Everywhere;
    }
    o.SetSiblingIndex(first);
}

// The caption is a neighbour of the part, not its child: it gets the same parent, the same size
// and the index the part had. "+Icon New item" makes IconCaption with the text "New item".
static void AddCaption(SceneObject& o, const std::string& text) {
    auto caption = SceneObject::Make(o.Name + "Caption", o.Parent(), false);
    caption->Place().Parts();
    caption->Place().SetSize(o.Place().Size());
    caption->Add<Label>()->Text = text;
    caption->SetSiblingIndex(o.SiblingIndex());
    o.Add<Captioned>()->Caption = caption;
}

// "-Part", "^Part", "+Part caption", or "Part: classes".
void Content::ChangeParts(const Entry& e, const Line& line, SceneObject& root) const {
    if (char mark = line.text[0]; IsMark(mark)) {
        // After "+" the path ends at the first blank and the rest is the caption; for the other
        // marks the whole text is the path.
        std::string text = Trim(line.text.substr(1)), path = text.substr(0, mark == '+' ? text.find(' ') : text.npos);
        auto* o = FindPart(root, path);
        // A part without a parent is refused too, as both PutFirst and AddCaption work through the
        // parent.
        if (!o || !o->Parent()) return Report(e, line.number, "no such part: " + path);
        if (mark == '-') o->DestroyNow();
        if (mark == '^') PutFirst(*o);
        if (mark == '+') AddCaption(*o, Trim(text.substr(path.size())));
        return;
    }
    auto colon = line.text.find(':');
    std::string path = Trim(line.text.substr(0, colon));
    SceneObject* o = FindPart(root, path);
    // Only the last step of a path is made. A/B/C needs A/B to be there already, so a parent has
    // to be written above its children. A part that exists just gets the further classes.
    if (!o) {
        auto slash = path.rfind('/');
        SceneObject* parent = slash == path.npos ? &root : FindPart(root, path.substr(0, slash));
        if (!parent) return Report(e, line.number, "no such part: " + path.substr(0, slash));
        o = SceneObject::Make(LastName(path), parent).Get();
        o->Place().Parts();
    }
    try {
        // What AddWithParts throws as a logic error becomes a report for this line. The part
        // itself stays, and the lines after it are still applied.
        for (auto* type : FindClasses(e, line.number, colon == line.text.npos ? "" : line.text.substr(colon + 1))) AddWithParts(*o, *type);
    } catch (const std::logic_error& error) { Report(e, line.number, error.what()); }
}

// "Part.Field = value".
void Content::SetValue(const Entry& e, const Line& line, SceneObject& root) const {
    // The first "=" divides, so the value may contain more of them.
    auto equals = line.text.find('=');
    std::string target = Trim(line.text.substr(0, equals)), value = Trim(line.text.substr(equals + 1));
    // The last dot divides: A/B.size gives the part A/B and the field size. Without a dot the path
    // is empty, which means the root, and the whole target is the field.
    auto dot = target.rfind('.');
    std::string path = dot == target.npos ? "" : target.substr(0, dot), field = target.substr(dot == target.npos ? 0 : dot + 1);
    SceneObject* o = FindPart(root, path);
    if (!o) return Report(e, line.number, "no such part: " + path);
    // "YES = はい": what the part says.
    auto* part = dot == target.npos && !value.starts_with('@') && value != "none" ? FindPart(root, target) : nullptr;
    if (part) {
        // A name without a dot that belongs to a part comes before a field of the root. Its text
        // goes to a label found below the part, or to one on a new child named Text.
        auto label = part->GetBelow<Label>(true);
        if (!label) label = SceneObject::Make("Text", part)->Add<Label>();
        auto* text = label->Class().FindField("Text");
        if (!text->type->Parse(text->at(*label), value)) Report(e, line.number, "not a value for " + target + ": " + value);
        return;
    }
    if (field == "everywhere" || field == "covers") {  // of the touch area that any part may carry
        AddWithParts(*o, TouchArea::StaticClass());
        // Turns the word of the index into the name of the field: everywhere becomes Everywhere.
        field[0] = static_cast<char>(field[0] - 'a' + 'A');
    }
    // Three outcomes: empty means that the field is still unknown, false that a value did not fit,
    // true that it was set. Once the object itself has answered, the components are not asked.
    auto done = SetOnObject(*o, field, value);
    for (auto& c : done ? std::vector<std::shared_ptr<Component>>() : o->Components()) {
        auto* f = c->Class().FindField(field);
        if (!f || f->event || (!f->type && !f->refs && !f->readTable)) continue;
        bool ok = f->refs        ? SetReferences(root, *f, *c, value)
                  : f->readTable ? SetTable(*f, f->at(*c), value)
                                 : f->type->Parse(f->at(*c), value);
        // Each component with such a field gets the value, and one success is enough: if one takes
        // it and another does not, nothing is reported.
        done = done.value_or(false) || ok;
    }
    if (!done) Report(e, line.number, "no such field: " + target);
    else if (!*done) Report(e, line.number, "not a value for " + target + ": " + value);
}

// Builds the scene as a hidden tree, makes a copy of it and sets the copy's children free as top
// objects. False only means that there is no such scene; faulty lines are reported and the rest is
// built.
bool Content::BuildScene(std::string_view name) {
    const Entry* e = FindEntry("scene:" + Key(name));
    if (!e) return false;
    Making making(*this);
    auto root = SceneObject::Make(e->path, &World::I().Templates());
    Apply(*e, *root);
    // The copy is made from an inactive root, so its children are not active in it, while their
    // own flags stay readable.
    root->SetActive(false);
    auto scene = Instantiate(root);
    // Collected first, because SetParent takes children out of the list that would be walked. The
    // own flag is noted before it is overwritten.
    std::vector<std::pair<Ref<SceneObject>, bool>> parts;
    for (auto& o : scene->Children()) parts.emplace_back(o.get(), o->ActiveSelf());
    for (auto& [o, active] : parts) {  // all of the scene stands before its first hook runs
        // Switched off before it leaves the inactive root; otherwise it would become active on its
        // own while others are still waiting.
        o->SetActive(false);
        o->SetParent({}, false);
    }
    // A hook run by one object may destroy another that is still to come, hence the test of the
    // reference.
    for (auto& [o, active] : parts)
        if (o) o->SetActive(active);
    // Both the emptied root of the copy and the tree it was made from have served their purpose.
    scene->DestroyNow();
    root->DestroyNow();
    return true;
}

}  // namespace engine
