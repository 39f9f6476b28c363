// A scene of the battle played inside a window: with a kaiju, its opponent and a stage of their own, drawn into a picture.
//
//     co_await InitScene("CutSceneParent", BattleCutScene::PreviewType::Sp);
//     co_await LoadActor(PlayerSide::Player, kaiju);
//     if (!co_await LoadScenes({path})) co_return;
//     Begin();
//     while (!IsOver()) co_await engine::NextFrame();
#pragma once
#include <array>

#include "battle/flow/BattleCutScene.h"
#include "engine/Graphics.h"
#include "masterdata/enums/PlayerSide.h"

namespace DB {
struct DBCharaParam;
}

namespace UICommon {

class CutScenePreview : public engine::Component {
    COMPONENT(CutScenePreview, engine::Component)
    virtual void Stop();     // the models stay for the next play
    void DestroyCutScene();  // ... and these go too
    void OnDisable() override { Stop(); }
    void OnDestroy() override { DestroyALL(); }
    engine::Ref<engine::RawImage> m_Image;  // none: it draws on the screen

protected:
    static Row<DB::DBCharaParam> DefaultEnemy();
    engine::Routine InitScene(std::string name, BattleCutScene::PreviewType type);  // once
    engine::Routine LoadActor(PlayerSide side, Row<DB::DBCharaParam> charaParam);   // none: nobody on that side
    engine::Wait<bool> LoadScenes(std::vector<std::string> paths);                  // false: there is nothing to play
    void Begin();
    bool IsOver(bool isLibrary = false);  // once a frame
    bool IsFirstOver() const { return m_CutScene.IsPreview1stCutEnd(); }
    void Run(engine::Routine play) { m_Play = StartRoutine(std::move(play)); }
    void Tell(const std::string& inWords);  // what the picture shows, to whoever can't see it

private:
    struct Actor {
        std::string m_Path;
        engine::Ref<KaijuModel> m_Model;
        bool m_HasModel = false;  // when it was loaded: one that is gone since is loaded anew
    };
    static void Remove(Actor& actor);
    void DestroyALL();
    engine::Ref<engine::SceneObject> m_Parent;
    std::array<Actor, 2> m_Actors;  // by PlayerSide
    BattleCutScene m_CutScene;
    BattleCutScene::UpdateMode m_UpdateMode = BattleCutScene::UpdateMode::Normal;
    engine::RoutineHandle m_Play;
    bool m_IsInit = false, m_IsOver = true;
};

}  // namespace UICommon
