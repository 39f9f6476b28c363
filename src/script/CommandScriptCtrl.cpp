#include "script/CommandScriptCtrl.h"

#include <algorithm>

#include "core/ParallelCoroutine.h"
#include "engine/Clock.h"
#include "engine/Template.h"
#include "engine/World.h"
#include "script/CommandScriptModelObj.h"
#include "script/ScriptText.h"

using engine::NextFrame;
using engine::Routine;
using engine::World;

namespace CommandScript {

DESCRIBE(CommandScriptCtrl) {
    FIELD(m_ScriptFile);
    FIELD(m_EndFrame);
    FIELD(m_CameraAnim1P);
    FIELD(m_CameraAnim2P);
    FIELD(m_PlayerAnim);
    FIELD(m_TextList);
}

CommandScriptCtrl::~CommandScriptCtrl() = default;

// ---- Loading ---------------------------------------------------------------------------------------

bool CommandScriptCtrl::LoadScript() {
    if (!m_ScriptFile || m_ScriptFile->Bytes.empty()) {
        Log::Info(Owner().Name, ".bin\nfailed to load");
        return false;
    }
    std::string bytes = m_ScriptFile->Bytes;
    if (IsScriptText(bytes)) {
        std::vector<std::string> errors;
        auto written = ReadScriptText(bytes, m_ScriptFile->Path, errors);
        for (auto& error : errors) Log::Error(error);
        bytes = std::move(written.bytes);
        if (!written.pages.empty()) m_TextList = DB::DBTextList(std::move(written.pages));
        if (written.endFrame) m_EndFrame = *written.endFrame;
        else m_EndsWithFunctions = m_EndFrame < 0;
    }
    m_File.emplace(std::move(bytes), Owner().Name);
    return true;
}
void CommandScriptCtrl::PreloadStart() {
    if (m_File) return void(m_Phase = Phase::Ready);
    if (!LoadScript()) return;
    BuildRig();
    ParseResource();
    m_Phase = Phase::Preloading;
    m_Loader = ParallelCoroutine::CallStartCoroutine(StepLoads());
}
Routine CommandScriptCtrl::PreloadAsync() {
    PreloadStart();
    while (m_Phase == Phase::Preloading) co_await NextFrame();
    m_Phase = Phase::Ready;
}

// ---- Playing ---------------------------------------------------------------------------------------

void CommandScriptCtrl::Play(const std::string& funcName, bool stopOtherFunc) {
    if (m_IsStepping) return Log::Warning("the script [", Owner().Name, "] can't play ", funcName, " from within itself");
    m_Time = 0;
    m_Frame = 0;
    m_IsWaitCommand = false;
    if (stopOtherFunc) m_ExecFunctions.clear();
    if (!m_File || !m_File->Find(funcName)) return Log::Warning("関数がありません:[", funcName, "]@", Owner().Name);
    if (std::ranges::find(m_ExecFunctions, funcName) == m_ExecFunctions.end()) m_ExecFunctions.push_back(funcName);
    Begin();
}
void CommandScriptCtrl::Begin() {
    m_Phase = Phase::Playing;
    for (auto& [id, resource] : m_ResObjectAll) World::Guard(*this, "OnStart", [&] { resource.m_Content->OnStart(); });
    PointCameras();
    if (m_CameraBase) m_CameraBase->SetActive(true);
    m_Running.clear();
    for (auto& function : m_File->Functions())
        if (std::ranges::find(m_ExecFunctions, function.name) != m_ExecFunctions.end()) m_Running.push_back({&function});
    OrderCanvas();
    SkipRequest(false);
    Step(0);
}
void CommandScriptCtrl::Stop() {
    for (auto& object : m_ResLoadObjList)
        if (object) object->SetActive(false);
    if (m_CameraBase) m_CameraBase->SetActive(false);
    m_Phase = Phase::Ready;
}

void CommandScriptCtrl::OnFrame() {
    if (m_Phase == Phase::Playing) Step(engine::Time::DeltaTime());
}
void CommandScriptCtrl::Step(float seconds) {
    m_IsStepping = true;
    m_Frame = ToInt(m_Time * Frames::PerSecond);
    for (auto& [id, resource] : m_ResObjectAll) World::Guard(*this, "OnUpdate", [&] { resource.m_Content->OnUpdate(); });
    for (auto& running : m_Running) Run(running);
    ForwardShake();
    m_IsStepping = false;
    if (!m_IsWaitCommand) m_Time += seconds;
    if (m_Phase == Phase::Playing && CheckEnd()) m_Phase = Phase::End;
}
// All that is due, in its order, until one waits. What fails is passed over: it would fail again in each frame.
void CommandScriptCtrl::Run(Running& running) {
    while (!running.IsOver()) {
        auto& command = running.function->commands[running.next];
        if (m_Frame < command.frame) return;
        m_IsWaitCommand = false;
        if (auto* object = FindObject({command.object})) {
            try {
                m_IsWaitCommand = object->Execute(*m_File, command);
            } catch (const std::exception& e) { Log::Failure(Str(Owner().Name, ": ", m_File->Describe(command)), e.what()); }
        }
        if (m_IsWaitCommand) return;
        ++running.next;
    }
}
bool CommandScriptCtrl::CheckEnd() const {
    if (SkipRequest()) return true;
    for (auto& [id, resource] : m_ResObjectAll)
        if (resource.m_Content->HoldsEnd()) return false;
    if (m_EndsWithFunctions) return std::ranges::all_of(m_Running, &Running::IsOver);
    return m_EndFrame >= 0 && m_Frame >= m_EndFrame;
}
int CommandScriptCtrl::GetCommandFrame(CommandType type) const {
    if (m_File)
        for (auto& function : m_File->Functions())
            for (auto& command : function.commands)
                if (command.type == Idx(type)) return command.frame;
    return -1;
}

// ---- What it plays with ----------------------------------------------------------------------------

ICommandScriptObjBase* CommandScriptCtrl::FindObject(ObjectId id) const {
    auto* resource = m_ResObjectAll.Find(id.Value);
    return resource ? resource->m_Content.get() : nullptr;
}
bool CommandScriptCtrl::IsToCome(CommandType type, const ICommandScriptObjBase& object) const {
    for (auto& running : m_Running)
        for (size_t i = running.next; i < running.function->commands.size(); ++i)
            if (auto& command = running.function->commands[i]; command.type == Idx(type) && FindObject({command.object}) == &object)
                return true;
    return false;
}
CommandScriptCtrl::SceneRef CommandScriptCtrl::FindGameObject(ObjectId id) const {
    auto* resource = m_ResObjectAll.Find(id.Value);
    return resource ? resource->m_GameObject : SceneRef();
}
void CommandScriptCtrl::SetActor(const SceneRef& player, const SceneRef& enemy, const SceneRef& stage) {
    SetActorInfo(ActorType::PLAYER_1, player);
    SetActorInfo(ActorType::ENEMY_1, enemy);
    SetActorInfo(ActorType::STAGE, stage);
}
void CommandScriptCtrl::SetActorInfo(ActorType actorType, const SceneRef& go) {
    auto& slot = m_ActorModelInfo.at(static_cast<size_t>(actorType));
    slot.m_GameObject = go;
    auto* resource = m_ResObjectAll.Find(slot.m_ResIdx);
    if (!resource) return;
    resource->m_GameObject = go;
    if (slot.m_Actor) slot.m_Actor->Setup(*this, go);
    if (!slot.m_Copy) return;
    slot.m_Copy->OnDestroy();  // of the actor before
    resource->m_GameObject = go ? engine::Instantiate(go) : SceneRef();
    slot.m_Copy->Setup(*this, resource->m_GameObject);
}

// ---- Its life --------------------------------------------------------------------------------------

void CommandScriptCtrl::OnEnable() {
    if (m_CameraBase && m_Phase == Phase::Playing) m_CameraBase->SetActive(true);
}
void CommandScriptCtrl::OnDisable() {
    if (m_CameraBase) m_CameraBase->SetActive(false);
}
void CommandScriptCtrl::OnDestroy() {
    if (m_Loader) m_Loader->Destroy();
    m_AsyncLoadList.Clear();
    m_Phase = Phase::Ready;  // whoever awaits its loads goes on
    for (auto& [id, resource] : m_ResObjectAll) World::Guard(*this, "OnDestroy", [&] { resource.m_Content->OnDestroy(); });
    for (auto& object : m_ResLoadObjList)
        if (object) object->Destroy();
    if (m_CameraBase) m_CameraBase->Destroy();
}

}  // namespace CommandScript
