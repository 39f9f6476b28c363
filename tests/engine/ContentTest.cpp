// Sets of content: every form of the index, mistakes that are reported with their place, and damage that breaks nothing.
#include <filesystem>
#include <random>

#include "TestWorld.h"
#include "engine/Animator.h"
#include "engine/Canvas.h"
#include "engine/Content.h"
#include "engine/Fields.h"
#include "engine/File.h"
#include "engine/Graphics.h"
#include "engine/Template.h"
#include "engine/Widgets.h"

using engine::Component;
using engine::Content;
using engine::Ref;
using engine::SceneObject;

namespace {

// A row of a table: the names in FIELDS are the column heads of the .tsv files.
struct Guest {
    int id = 0;
    std::string name;
    FIELDS(id, name)
};

class InnRoom : public Component {
    COMPONENT(InnRoom, Component)
    Ref<engine::Label> m_Price;
};
DESCRIBE(InnRoom) { FIELD(m_Price); }

// Holds fields of many kinds that the index can set: numbers, enum names, lists, table rows,
// assets and references to parts. Its description also makes parts, which the index then changes,
// moves or removes by name.
class Inn : public Component {
    COMPONENT(Inn, Component)
    MEMBER_ENUM(MOOD, CALM, LOUD)
    Ref<InnRoom> tmpl_Room;
    int Rooms = 2;
    MOOD Mood = MOOD::CALM;
    List<std::string> Dishes;
    std::vector<Guest> Guests;
    std::shared_ptr<engine::BinaryAsset> Script;
    List<std::shared_ptr<engine::AudioClip>> Bells;
    Ref<engine::Label> ref_Sign;
    List<Ref<SceneObject>> ref_Doors;
    void OnKnock() {}
};
DESCRIBE(Inn) {
    FIELD(tmpl_Room);
    FIELD(Rooms);
    FIELD(Mood);
    FIELD(Dishes);
    FIELD(Guests);
    FIELD(Script);
    FIELD(Bells);
    FIELD(ref_Sign);
    // Makes the parts FRONT and BACK, each with a button.
    FIELD(ref_Doors).Entries({"FRONT", "BACK"}).Each<engine::Button>();
    // Makes a part Knock with a button, which is why a second button on Knock is a mistake in the
    // cases further down.
    METHOD(OnKnock).Button("Knock");
}

using Files = std::vector<std::pair<std::string, std::string>>;
// Goes through the pack format in memory, so the tests need no files on disk.
std::shared_ptr<Content> Open(const Files& files) { return Content::FromPack(Content::Pack(files), "test"); }

const Files s_All = {
    {"main.index", R"(# a remark
template UI/Inn: Inn
    ref_Sign.Text = まる: 一 = 1
    Rooms = 7
    Mood = LOUD
    Dishes = soup|rice
    Guests = DB/guests.tsv
    Script = script/A
    Bells = Sound/SE/ding|Sound/BGM/long|Sound/SE/ding
    Bell: engine::Button engine::CanvasGroup
    Bell/Tongue: engine::Image
    Bell/Plate: engine::Label
    Bell = 鈴 = りん\nりん
    Bell.active = false
    Bell.size = 30 40
    FRONT.position = 1 2 3
    FRONT.layer = 5
    tmpl_Room/m_Price = 5
    ref_Doors = @Bell/Tongue none @
    -Knock
    Bench_0:
    Bench_1:
    Bench_*/Seat: engine::Image
    ^BACK
    +BACK 裏口 = 非常口
scene Title
    Canvas: engine::Canvas
    Canvas/House: Inn
    Canvas/House.Rooms = 3
    +Canvas/House/FRONT 表口
    Dark: Inn
    Dark.active = false
sprites UI/num: num_0 num_1
sprites UI/Single
sprites Character/*/icon
clips Sound/SE/*: 0.75
clips Sound/BGM/long: 90
textures UI/Bg/*: 1280 720
material UI/gray: _Rate=0.5 _Color=1|0|0|0.5 _Weights=[0.25|0.75] _MainTex=UI/Bg/sky
animator UI/anm_*: idle=2loop die=1.5:anm_die_01 hit
    die 0 1 2 3 1
    die 1.5 1 4 3 45
    Player side: in=0.25 idle
)"},
    {"DB/guests.tsv", "id\tname\n1\tAnn\n2\tBo\n"},
    {"Script/a.bin", std::string("\0\xff", 2)},
};

// Gives the first asset at the path, or null when there is none or when it is of another kind than
// T.
template <class T>
std::shared_ptr<T> Get(Content& content, std::string_view path) {
    auto& all = content.Get(path);
    return all.empty() ? nullptr : std::dynamic_pointer_cast<T>(all[0]);
}

TEST(ContentTest, EveryFormOfTheIndex) {
    // The count runs on and is not cleared here, so the end of the test compares with this value.
    int errors = Content::ErrorCount();
    auto content = Open(s_All);
    auto root = Get<engine::ObjectTemplate>(*content, "ui/INN.prefab")->Root;
    auto inn = root->Get<Inn>();
    // The value holds a colon and an equals sign of its own, so only the first equals sign may
    // split the line.
    EXPECT_EQ(inn->ref_Sign->Text, "まる: 一 = 1");
    EXPECT_EQ(inn->Rooms, 7);
    EXPECT_EQ(inn->Mood, Inn::MOOD::LOUD);
    EXPECT_EQ(inn->tmpl_Room->m_Price->Text, "5");
    EXPECT_EQ(inn->Dishes, List<std::string>({"soup", "rice"}));
    ASSERT_EQ(inn->Guests.size(), 2u);
    EXPECT_EQ(inn->Guests[1].name, "Bo");
    EXPECT_EQ(inn->Script, content->Get("Script/a.bin")[0]);
    ASSERT_EQ(inn->Bells.size(), 3u);
    // The same path gives the same clip object both times, so the pointers can be compared.
    EXPECT_TRUE(inn->Bells[0] && inn->Bells[0] == inn->Bells[2] && inn->Bells[1]->Length == 90);
    auto bell = root->FindChild("Bell");
    EXPECT_TRUE(bell->Get<engine::Button>() && bell->Get<engine::CanvasGroup>());
    // The index sets the text on Bell, which has no label itself, so it lands in the label below
    // it. The written \n has become a line break.
    EXPECT_EQ(bell->FindChild("Plate")->Get<engine::Label>()->Text, "鈴 = りん\nりん");
    EXPECT_FALSE(bell->ActiveSelf());
    EXPECT_FLOAT_EQ(bell->Place().Size().y, 40);
    EXPECT_EQ(root->FindChild("FRONT")->Layer, 5);
    EXPECT_FLOAT_EQ(root->FindChild("FRONT")->Place().LocalPosition().y, 2);
    EXPECT_FALSE(root->FindChild("Knock"));
    EXPECT_TRUE(root->FindChild("Bench_0/Seat") && root->FindChild("Bench_1/Seat"));
    // BACK was moved to the front, and its caption is a sibling placed right before it.
    EXPECT_EQ(root->Children()[0]->Get<engine::Label>()->Text, "裏口 = 非常口");
    EXPECT_EQ(root->Children()[1]->Name, "BACK");
    ASSERT_EQ(inn->ref_Doors.size(), 3u);
    // A path after @ names a part, none leaves a null entry and a bare @ is the root.
    EXPECT_TRUE(inn->ref_Doors[0] == root->FindChild("Bell/Tongue") && !inn->ref_Doors[1] && inn->ref_Doors[2] == root);

    // The kind of slash, the letter case and a file extension make no difference to a path.
    ASSERT_EQ(content->Get("UI\\Num").size(), 2u);
    EXPECT_EQ(content->Get("UI/num")[1]->Name, "num_1");
    EXPECT_EQ(content->Get("UI/single.png")[0]->Name, "single");
    // The * covers 1/2 here, across the slash, but what follows it must fit to the end.
    EXPECT_TRUE(content->Has("Character/1/2/icon"));
    EXPECT_FALSE(content->Has("Character/1/2/icons"));
    EXPECT_FLOAT_EQ(Get<engine::AudioClip>(*content, "sound/se/any")->Length, 0.75f);
    EXPECT_FLOAT_EQ(Get<engine::AudioClip>(*content, "sound/bgm/long")->Length, 90);
    auto gray = Get<engine::Material>(*content, "ui/gray");
    EXPECT_EQ(gray->GetFloat("_Rate"), 0.5f);
    EXPECT_EQ(gray->GetColor("_Color"), engine::Color(1, 0, 0, 0.5f));
    EXPECT_EQ(gray->Arrays["_Weights"], std::vector<float>({0.25f, 0.75f}));
    EXPECT_EQ(gray->Textures["_MainTex"]->Height, 720);
    auto animator = Get<engine::AnimatorController>(*content, "UI/anm_x");
    ASSERT_EQ(animator->States.size(), 5u);
    EXPECT_EQ(animator->Layers, std::vector<std::string>({"Base Layer", "Player side"}));
    EXPECT_TRUE(animator->States[2].layer == 0 && animator->States[3].layer == 1 && animator->States[3].length == 0.25f);
    EXPECT_TRUE(animator->States[0].loop && animator->States[0].length == 2 && animator->States[1].length == 1.5f);
    EXPECT_EQ(animator->States[1].clip, "anm_die_01");
    // There are five states but four names, as idle occurs in both layers and is listed once.
    EXPECT_EQ(animator->Parameters(), std::vector<std::string>({"idle", "die", "hit", "in"}));
    ASSERT_EQ(animator->States[1].keys.size(), 2u);
    EXPECT_EQ(animator->States[1].keys[1].scaleZ, 45);
    // The bytes begin with a zero, which must not cut the content short.
    EXPECT_EQ(Get<engine::BinaryAsset>(*content, "Script/a.bin")->Bytes, s_All[2].second);
    EXPECT_TRUE(content->Get("no/such").empty());
    // Paths with a * are left out, even those that were asked for above.
    EXPECT_EQ(content->GetAll().size(), 8u);  // of the template, three sprites, a clip, a material and two files
    EXPECT_EQ(Content::ErrorCount(), errors);
}

// The text that * stands for picks the rows: in_012 gives 12, and g.tsv#* keeps the rows with the
// key 12, so Ann and Cid but not Bo. No row has the key 1, so in_01 does not exist.
TEST(ContentTest, ATemplateForEveryKeyOfATable) {
    auto content =
        Open({{"a.index", "template Inn/in_0*: Inn\n  Guests = g.tsv#*"}, {"g.tsv", "key\tid\tname\n12\t1\tAnn\n7\t2\tBo\n12\t3\tCid\n"}});
    auto inn = Get<engine::ObjectTemplate>(*content, "Inn/in_012")->Root->Get<Inn>();
    EXPECT_EQ(inn->Owner().Name, "in_012");
    ASSERT_EQ(inn->Guests.size(), 2u);
    EXPECT_EQ(inn->Guests[1].name, "Cid");
    EXPECT_TRUE(content->Has("Inn/in_07"));
    EXPECT_FALSE(content->Has("Inn/in_01"));  // it may be somewhere else
}

TEST(ContentTest, ASceneStandsAtTheTopAndItsPartsApart) {
    auto content = Open(s_All);
    EXPECT_EQ(content->Scenes(), std::vector<std::string>{"Title"});
    EXPECT_FALSE(content->BuildScene("Tit"));
    EXPECT_TRUE(content->BuildScene("title"));
    auto house = SceneObject::Find("House");
    ASSERT_TRUE(house && house->Active());
    // The scene names the class Inn, not the template UI/Inn, whose 7 would show here otherwise.
    EXPECT_EQ(house->Get<Inn>()->Rooms, 3);
    // Find passes over Dark because it is inactive, yet it still counts among the two children of
    // the top.
    EXPECT_FALSE(SceneObject::Find("Dark"));
    EXPECT_EQ(engine::SceneTop().ChildCount(), 2u);
    auto front = house->FindChild("FRONT"), sign = house->FindChild("FRONTCaption");
    EXPECT_TRUE(sign->Active());
    // The caption stands beside its part, not below it, so it has to follow the part's own switch.
    // Here the part is switched off while the house is hidden, and the caption must agree once the
    // house is shown again.
    house->SetActive(false);
    front->SetActive(false);
    house->SetActive(true);
    EXPECT_FALSE(sign->Active());
    front->SetActive(true);
    EXPECT_TRUE(sign->Active());
    // Each button needs a spot where a touch reaches it, so the parts must not cover one another.
    // Knock is there because only the template removes it.
    for (auto* door : {"FRONT", "BACK", "Knock"}) EXPECT_TRUE(engine::Canvas::FindTouchPoint(*house->FindChild(door))) << door;
}

TEST(ContentTest, AFolderReadsAsItsPack) {
    // The process number keeps runs at the same time out of each other's folder.
    std::string folder = std::filesystem::temp_directory_path() / ("content" + std::to_string(getpid()));
    for (auto& [name, bytes] : s_All) {
        std::filesystem::create_directories(std::filesystem::path(folder + "/" + name).parent_path());
        ASSERT_TRUE(engine::WriteFile(folder + "/" + name, bytes));
    }
    auto content = Content::FromFolder(folder);
    auto packed = Content::FromPack(Content::Pack(folder, {"DB/guests.tsv", "Script/a.bin", "main.index"}), "test");
    EXPECT_EQ(content->PathsBelow(""), packed->PathsBelow(""));
    EXPECT_EQ(content->PathsBelow("ui/").size(), 6u);
    EXPECT_THROW(Content::Pack(folder, {"none"}), std::runtime_error);
    std::filesystem::remove_all(folder);
    // A missing folder gives null, while packing a missing file throws.
    EXPECT_FALSE(Content::FromFolder(folder));
}

// Each case adds one mistake to an index with a good template and asks for three things: the
// message with its line, no second message, and a template that keeps its 9 rooms.
TEST(ContentTest, EachMistakeIsReportedWithItsPlaceAndTheRestStands) {
    const std::pair<const char*, const char*> cases[] = {
        {"    early = 1", "a line that belongs to nothing"},
        {"templates X: Inn", "not understood: templates"},
        {"template", "template without a path"},
        {"sprites UI/inn", "there is already something at UI/inn"},
        {"clips X: long", "not a number: long"},
        {"animator X: a=b", "not a number: b"},
        {"animator X: a\n  a 0 1 2 3", "not a key of a state: a 0 1 2 3"},
        {"material X: a", "not a property of a material: a"},
        {"material X: a=UI/inn", "not a property of a material: a=UI/inn"},
        {"textures X: 5", "not a width and a height: 5"},
        {"template X: Inn Inm", "no such class: Inm"},
        {"template X: engine::TextModifier", "a class without instances: engine::TextModifier"},
        {"template X: Inn\n  Extra: Inm", "no such class: Inm"},
        {"template X: Inn\n  A/B: Inn", "no such part: A"},
        {"template X: Inn\n  Knock: ButtonEx", "a second button on Knock: ButtonEx beside engine::Button"},
        {"template X: Inn\n  -Cellar", "no such part: Cellar"},
        {"template X: Inn\n  Cellar.Text = a", "no such part: Cellar"},
        {"template X: Inn\n  Room = 1", "no such field: Room"},
        {"template X: Inn\n  Rooms = many", "not a value for Rooms: many"},
        {"template X: Inn\n  Mood = ANGRY", "not a value for Mood: ANGRY"},
        {"template X: Inn\n  Guests = none.tsv", "not a value for Guests: none.tsv"},
        {"template X: Inn\n  Script = UI/inn", "not a value for Script: UI/inn"},  // no such kind of asset
        {"template X: Inn\n  ref_Sign = @FRONT", "not a value for ref_Sign: @FRONT"},
        {"template X: Inn\n  ref_Sign = @Sign", "not a value for ref_Sign: @Sign"},
        {"template X: Inn\n  Knock.OnClick = @FRONT", "no such field: Knock.OnClick"},  // its method belongs to another class
        {"template X: Inn\n  FRONT.size = 1", "not a value for FRONT.size: 1"},
        {"template X: Inn\n  FRONT.active = yes", "not a value for FRONT.active: yes"},
        {"template X: Inn\n  FRONT.layer = 1e20", "not a value for FRONT.layer: 1e20"},
    };
    for (auto& [text, what] : cases) {
        g_Lines.clear();
        // An indented line belongs to the entry above it, so the one that is to belong to nothing
        // must come first.
        bool isFirst = std::string_view(text).starts_with(' ');
        std::string rest = "template UI/Inn: Inn\n  Rooms = 9\n", index = isFirst ? std::string(text) + "\n" + rest : rest + text + "\n";
        auto content = Open({{"a.index", index}});
        // A mistake inside a template may show only when that is built, so X is asked for before
        // the messages are checked.
        content->Get("X");
        // The mistake is on the last line, so the number of line ends is its number: 2 + 1 = 3 for
        // a case of one line. The case that comes first has two lines after it, hence 3 - 2 = 1.
        auto line = std::count(index.begin(), index.end(), '\n') - (isFirst ? 2 : 0);
        EXPECT_TRUE(Logged("a.index:" + std::to_string(line) + ": " + what)) << text << "\n" << testing::PrintToString(g_Lines);
        EXPECT_EQ(g_Lines.size(), 1u) << text;
        EXPECT_EQ(Get<engine::ObjectTemplate>(*content, "UI/Inn")->Root->Get<Inn>()->Rooms, 9) << text;
    }
    g_Lines.clear();
    Open({{"a.index", "template X: Inn\n  Guests = g.tsv"}, {"g.tsv", "id\tname\n1\tAnn\nx\tBo\n"}})->Get("X");
    EXPECT_TRUE(Logged("g.tsv:3: id: not understood: x"));
}

TEST(ContentTest, DamageNeverCrashes) {
    g_ExpectFailures = true;  // a broken scene may hold hooks that miss something
    const std::string pack = Content::Pack(s_All);
    // The pack is cut at every seventh length, starting with nothing at all. Whether a piece opens
    // does not matter, only that reading it ends well.
    for (size_t n = 0; n < pack.size(); n += 7) Content::FromPack(std::string_view(pack).substr(0, n), "cut");
    // The seed is fixed so that a failing round comes back in the next run.
    std::mt19937 random(1);
    // A remainder by 0 is undefined, so n must be at least 1; the check for empty bytes below sees
    // to that.
    auto below = [&](size_t n) { return random() % n; };
    int readable = 0;
    for (int round = 0; round < 400; ++round) {
        // Odd rounds damage the index or the table before packing, so the pack itself stays whole
        // and the damage reaches the readers of those texts.
        bool inFiles = round % 2;  // else anywhere, lengths included
        Files files = s_All;
        std::string whole = pack;
        for (size_t i = 0, n = 1 + below(6); i < n; ++i) {
            std::string& bytes = inFiles ? files[below(2)].second : whole;
            if (bytes.empty()) continue;
            size_t at = below(bytes.size()), length = std::min(below(20), bytes.size() - at);
            switch (below(4)) {
                case 0: bytes[at] = static_cast<char>(random()); break;
                case 1: bytes.erase(at, length); break;
                case 2: bytes.insert(below(bytes.size()), bytes.substr(at, length)); break;
                // These nine signs have a meaning in the index, so they disturb its grammar more
                // often than random bytes would.
                case 3: bytes[at] = "\n :=/@.-*"[below(9)]; break;
            }
        }
        auto content = inFiles ? Open(files) : Content::FromPack(whole, "damaged");
        if (!content) continue;
        ++readable;
        content->GetAll();
        for (auto& scene : content->Scenes()) content->BuildScene(scene);
        Frames(1);
        // The content goes before the world, so the objects built from it must manage without it
        // for a moment.
        content = nullptr;
        engine::World::I().Reset();
    }
    // Only 200 rounds are odd, so at least one pack with damage anywhere must open too. Without
    // this check, rounds that open nothing would pass unnoticed.
    EXPECT_GT(readable, 200);
}

}  // namespace
