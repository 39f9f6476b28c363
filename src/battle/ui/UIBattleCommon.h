// The pictures and templates that several of the battle's widgets share. The templates are there from LoadResources to
// UnloadResources; whoever asks for one that isn't there gets none.
#pragma once
#include "core/enums/StatusAilment.h"
#include "engine/Resources.h"
#include "engine/Routine.h"
#include "engine/SceneObject.h"
#include "masterdata/enums/Chara.h"
#include "masterdata/enums/PlayerSide.h"
#include "masterdata/enums/Rarity.h"

namespace UIBattle::UIBattleCommon {

using SpriteRef = std::shared_ptr<engine::Sprite>;
using SceneRef = engine::Ref<engine::SceneObject>;

engine::Routine LoadResources();
void UnloadResources();

// ---- Pictures, by size: in the status sheet (S), on icons and popups (M)
SpriteRef GetCompatiSpriteS(CompatibilityType type);
SpriteRef GetCompatiSpriteM(CompatibilityType type);
SpriteRef GetCompatiSpriteEvenWinLose(CompatibilityType type, int even_win_lose);  // 1: it wins, 2: it loses
SpriteRef GetRarityFrameSpriteM(Rarity rarity);
SpriteRef GetRarityFrameSpriteGsp(Rarity rarity);
SpriteRef GetRarityFrameSpriteS(Rarity rarity);
SpriteRef GetRarityBarSpriteS(Rarity rarity);
SpriteRef GetRarityStarSpriteS(Rarity rarity);
SpriteRef GetAilmentSpriteM(StatusAilment ailment);

// ---- Parts of a unit's popup
SceneRef GetPopupStatusResource(PlayerSide playerSide);  // Player, or anybody else
SceneRef GetPopupPointerResource(PlayerSide playerSide);
SceneRef GetPopupLabelAttackResource();
SceneRef GetPopupLabelSpResource();
SceneRef GetPopupLabelDamageResource();

}  // namespace UIBattle::UIBattleCommon
