// Plays a function of any command script, with chosen kaiju, stage and light.
#include "assets/PrefabLoader.h"
#include "battle/flow/BattleCutScene.h"
#include "debug/Screen.h"
#include "engine/Animator.h"
#include "engine/Template.h"
#include "engine/TextUtil.h"
#include "script/CommandScriptCtrl.h"
#include "script/ScriptText.h"
#include "units/KaijuModel.h"

using CommandScript::CommandScriptCtrl;
using engine::Ref;
using engine::SceneObject;

namespace Test {

class TestCommandScirptViewer : public Screen {
    COMPONENT(TestCommandScirptViewer, Screen)
    void OnCreate() override {
        auto first = [](const Lines& paths) { return paths.empty() ? std::string() : paths.front(); };
        auto models = TemplatePaths({"pfb_chr_KAIJ", "pfb_chr_RYUU"});
        m_Player.path = first(models);
        m_Enemy.path = models.empty() ? "" : models.back();
        m_Stage.path = first(TemplatePaths({"pfb_stg_ATT_"}));
        m_Light.path = first(TemplatePaths({"pfb_lgt_"}));
        StartRoutine(Prepare());
    }
    void OnFrame() override {
        Screen::OnFrame();
        if (!m_IsLoading) m_CutSceneCtrl.UpdateScene(BattleCutScene::UpdateMode::Viewer);
    }
    void OnDestroy() override { EndScript(); }

private:
    struct Actor {
        std::string path, loaded;  // loaded: what the object was made from
        Ref<SceneObject> object;
    };

    engine::Routine Prepare() {
        m_CutSceneCtrl.Init({}, Owner().Parent(), {});
        co_await m_CutSceneCtrl.LoadCommon();
        m_IsLoading = false;
        Show();
    }
    static engine::Wait<bool> Load(Actor& actor) {  // false: it stands there already, or can't be had
        if (actor.path == actor.loaded) co_return false;
        if (actor.object) actor.object->DestroyNow();
        PrefabLoader loader;
        loader.LoadAsync(actor.loaded = actor.path);
        co_await loader.WaitAsync();
        auto prefab = loader.GetPrefabObject();
        actor.object = prefab ? engine::Instantiate(prefab->Root) : nullptr;
        co_return bool(actor.object);
    }
    static engine::Routine LoadModel(Actor& actor, PlayerSide side) {
        if (!co_await Load(actor)) co_return;
        auto unit = actor.object->Add<KaijuModel>();
        unit->prop_PlayerSide(side);
        co_await unit->SetupAsync({}, false, false);
    }
    static Ref<KaijuModel> UnitOf(const Actor& actor) { return actor.object ? actor.object->Get<KaijuModel>() : nullptr; }

    engine::Routine LoadScript() {
        if (std::exchange(m_IsLoading, true)) co_return;
        EndScript();
        std::string path = m_ScriptPath;
        PrefabLoader loader;
        loader.LoadAsync(path);
        co_await loader.WaitAsync();
        auto prefab = loader.GetPrefabObject();
        auto script = prefab ? prefab->Root->Get<CommandScriptCtrl>() : nullptr;
        m_Functions = script && script->m_ScriptFile ? FunctionsOf(*script->m_ScriptFile) : Lines();
        if (std::ranges::find(m_Functions, m_FuncName) == m_Functions.end())
            m_FuncName = m_Functions.empty() ? "Main" : m_Functions.front();
        if (!m_Functions.empty()) co_await LoadModels();
        m_IsLoading = false;
        if (m_Functions.empty()) Fail("no script: " + path);
        else m_CutSceneCtrl.StartStoryDemo(path, m_FuncName, true, false);
        Show();
    }
    static Lines FunctionsOf(const engine::BinaryAsset& file) {
        std::vector<std::string> errors, names;
        bool isText = CommandScript::IsScriptText(file.Bytes);
        CommandScript::ScriptFile script(isText ? CommandScript::ReadScriptText(file.Bytes, file.Path, errors).bytes : file.Bytes,
                                         file.Path);
        for (auto& function : script.Functions()) names.push_back(function.name);
        return names;
    }
    engine::Routine LoadModels() {
        co_await LoadModel(m_Player, PlayerSide::Player);
        co_await LoadModel(m_Enemy, PlayerSide::Enemy);
        static_cast<void>(co_await Load(m_Stage));
        if (co_await Load(m_Light)) m_CutSceneCtrl.Init({}, Owner().Parent(), m_Light.object);
        m_CutSceneCtrl.SetActor(UnitOf(m_Player), UnitOf(m_Enemy));
        m_CutSceneCtrl.SetStage(m_Stage.object);
    }
    void EndScript() {
        m_CutSceneCtrl.Stop();
        m_CutSceneCtrl.DestroyMainScene();
        for (auto* actor : {&m_Player, &m_Enemy})
            if (auto unit = UnitOf(*actor)) {
                unit->ExitCutScene();
                unit->SetVisible(false);
            }
    }

    Lines Preview() override {
        const char* state = m_IsLoading ? "読み込み中" : m_CutSceneCtrl.IsScriptEnd() ? "終了" : m_CutSceneCtrl.IsPlaying() ? "再生中" : "";
        Lines lines = {m_ScriptPath + "  " + m_FuncName + "  " + state};
        for (auto* actor : {&m_Player, &m_Enemy}) {
            if (!actor->object || !actor->object->Active()) continue;
            auto animator = actor->object->Get<engine::Animator>();
            lines.push_back(Str(actor == &m_Player ? "1P  " : "2P  ", OneDecimal(actor->object->Place().Position()), "  ",
                                animator ? animator->PlayedName() : ""));
        }
        return lines;
    }
    Rows MainRows() override {
        if (m_IsLoading) return {};
        auto play = [this] { StartRoutine(LoadScript()); };
        Rows rows = {{m_IsOnlyStories ? "ストーリーとチュートリアルだけ  ON" : "ストーリーとチュートリアルだけ  OFF",
                      [this] { m_IsOnlyStories = !m_IsOnlyStories; }},
                     Choice(
                         "スクリプト", m_ScriptPath, [this] { return Scripts(); },
                         [this, play](auto& path) {
                             m_ScriptPath = path;
                             play();
                         })};
        if (!m_Functions.empty()) {
            rows.push_back(Choice(
                "関数", m_FuncName, [this] { return m_Functions; },
                [this, play](auto& name) {
                    m_FuncName = name;
                    play();
                }));
            rows.push_back({"もう一度", play});
        }
        rows.push_back(Template("1P", m_Player.path, "pfb_chr_"));
        rows.push_back(Template("2P", m_Enemy.path, "pfb_chr_"));
        rows.push_back(Template("ステージ", m_Stage.path, "pfb_stg_ATT_"));
        rows.push_back(Template("ライト", m_Light.path, "pfb_lgt_"));
        return rows;
    }
    Lines Scripts() const {
        auto paths = TemplatePaths({"pfb_scn_"});
        if (m_IsOnlyStories) std::erase_if(paths, [](auto& path) { return !IsIn(path, "Story") && !IsIn(path, "Tutorial"); });
        return paths;
    }
    // Here one keyword is enough: several scripts are looked for at a time.
    bool IsFound(const std::string& title, const Lines& keywords) const override {
        return std::ranges::all_of(keywords, &std::string::empty) ||
               std::ranges::any_of(keywords, [&](auto& word) { return !word.empty() && IsIn(title, word); });
    }

    BattleCutScene m_CutSceneCtrl;
    Actor m_Player, m_Enemy, m_Stage, m_Light;
    std::string m_ScriptPath, m_FuncName = "Main";
    Lines m_Functions;
    bool m_IsLoading = true, m_IsOnlyStories = false;
};
DESCRIBE(TestCommandScirptViewer) {}

}  // namespace Test
