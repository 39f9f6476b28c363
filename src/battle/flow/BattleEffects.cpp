#include "battle/flow/BattleEffects.h"

#include "assets/PrefabLoader.h"
#include "core/SoundMgr.h"
#include "engine/Animator.h"
#include "engine/Template.h"
#include "units/KaijuModel.h"

// By EFF_RES.
static constexpr const char* Paths[] = {"Effect/_Prefabs/CMN/pfb_eff_CMN_SKL_in", "Effect/_Prefabs/CMN/pfb_eff_CMN_SKL_up",
                                        "Effect/_Prefabs/CMN/pfb_eff_CMN_SKL_down", "UI/Battle/PopupStatus/pfb_ui_PopupSkill",
                                        "Effect/_Prefabs/CMN/pfb_eff_CMN_DIE00"};

void PlayCommonSE(COMMON_SE se) {
    constexpr std::array Names = {"Decide",      "Cancel",   "Select",     "MovePoint",      "ChangeView",    "map_taiki",
                                  "skill_start", "skill_up", "skill_down", "map_obj_baku01", "map_obj_naguru"};
    if (auto i = static_cast<size_t>(se); i < Names.size()) Sound::SoundMgr::I()->PlaySE(Names[i], Sound::SoundMgr::SYSTEM);
}
void PlayMotion(const KaijuModel& kj, const char* state) {
    auto model = kj.GetModel();
    if (auto animator = model ? model->Get<engine::Animator>() : nullptr) animator->Play(state);
}

BattleEffects::~BattleEffects() {
    for (auto* lists : {&m_EffListActive, &m_EffListPool})
        for (auto& [kind, list] : *lists)
            for (auto& effect : list)
                if (effect) effect->Destroy();
}

engine::Routine BattleEffects::LoadAsync(int units) {
    static_assert(std::size(Paths) == static_cast<size_t>(EFF_RES::NUM));
    if (!m_CommonEffRoot) m_CommonEffRoot = engine::SceneObject::Make("CommonEffect");
    for (size_t i = 0; i < m_EffResources.size(); ++i) {
        m_EffResources[i] = std::make_shared<PrefabLoader>();
        m_EffResources[i]->LoadAsync(Paths[i]);
        co_await m_EffResources[i]->WaitAsync();
        m_EffListActive[static_cast<EFF_RES>(i)];
        m_EffListPool[static_cast<EFF_RES>(i)];
    }
    std::vector<SceneRef> explosions;
    for (int i = 0; i < units + 3; ++i) explosions.push_back(AddCommonEffect(EFF_RES::EXPLOSION, {}, false));
    for (auto& explosion : explosions) RemoveCommonEffect(explosion);
}

BattleEffects::SceneRef BattleEffects::AddCommonEffect(EFF_RES kind, const SceneRef& parent, bool addToTempList) {
    auto pool = m_EffListPool.find(kind);
    if (pool == m_EffListPool.end()) return {};
    auto& root = parent ? parent : m_CommonEffRoot;
    SceneRef effect;
    while (!effect && !pool->second.empty()) {
        effect = pool->second.back();
        pool->second.pop_back();
    }
    if (effect) {
        effect->SetParent(root, false);
        effect->Place().SetLocalPosition({});
        effect->Place().SetLocalRotation({});
        effect->Place().SetLocalScale({1, 1, 1});
    } else {
        auto prefab = m_EffResources[static_cast<size_t>(kind)]->GetPrefabObject();
        if (prefab) effect = engine::Instantiate(prefab->Root, root);
    }
    if (!effect) return {};
    m_EffListActive[kind].push_back(effect);
    effect->SetActive(true);
    if (addToTempList) m_TempEffList.push_back(effect);
    return effect;
}
void BattleEffects::RemoveCommonEffect(const SceneRef& effect) {
    if (!effect) return;
    effect->SetParent(m_CommonEffRoot);
    effect->SetActive(false);
    for (auto& [kind, list] : m_EffListActive)
        if (std::erase(list, effect)) return m_EffListPool[kind].push_back(effect);
}
void BattleEffects::RemoveCommonEffectTime(const SceneRef& effect, float waitTime) {
    bool waits = std::any_of(m_RemoveWaitEffList.begin(), m_RemoveWaitEffList.end(), [&](auto& wait) { return wait.effect == effect; });
    if (effect && !waits) m_RemoveWaitEffList.push_back({effect, waitTime});
}
void BattleEffects::ClearTempCommonEffect() {
    for (auto& effect : std::exchange(m_TempEffList, {})) RemoveCommonEffect(effect);
}
void BattleEffects::Update(float seconds) {
    std::vector<SceneRef> over;
    std::erase_if(m_RemoveWaitEffList, [&](auto& wait) {
        if ((wait.waitTime -= seconds) > 0) return false;
        over.push_back(wait.effect);
        return true;
    });
    for (auto& effect : over) RemoveCommonEffect(effect);
}
