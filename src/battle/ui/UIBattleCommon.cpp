/*
 * Hands out the templates and sprites that the battle's widgets share. LoadResources fills one
 * loader slot per template path; the GetPopup functions pick a slot by part or side and read it
 * through Get, so they give null until that slot has its prefab. The sprite functions don't depend
 * on this loading: each looks its value up in static sprite sets of its own, built at its first
 * call. UnloadResources clears the templates and leaves those sets alone.
 */
#include "battle/ui/UIBattleCommon.h"

#include "assets/PrefabLoader.h"
#include "ui/widgets/SpriteSet.h"

namespace UIBattle::UIBattleCommon {

using UICommon::SpriteSet;

// ---- Templates ---------------------------------------------------------------------------------------

namespace {

// Each value but Num is an index into both PartPaths and s_Parts, so a new part needs its path at
// the same position. The array sizes are written out as 7 and don't follow Num.
enum class Part : int { Status1P, Status2P, Pointer1P, Pointer2P, LabelAttack, LabelSp, LabelDamage, Num };
constexpr std::array<const char*, 7> PartPaths = {
    "UI/Battle/PopupStatus/pfb_ui_PopupStatus_1P", "UI/Battle/PopupStatus/pfb_ui_PopupStatus_2P",
    "UI/Battle/Marker/pfb_ui_Marker_PointerBLU",   "UI/Battle/Marker/pfb_ui_Marker_PointerRED",
    "UI/Battle/Marker/pfb_ui_Marker_TagAttack",    "UI/Battle/Marker/pfb_ui_Marker_TagSp",
    "UI/Battle/Damage/pfb_ui_Damage_Group"};
// Owns the loaders. A slot is null before LoadResources reaches it and again after
// UnloadResources.
std::array<std::unique_ptr<PrefabLoader>, 7> s_Parts;

SceneRef Get(Part part) {
    auto& loader = s_Parts[static_cast<size_t>(part)];
    // An empty slot and a loader without a prefab both end as null, so a caller has one case to
    // check.
    auto prefab = loader ? loader->GetPrefabObject() : nullptr;
    return prefab ? prefab->Root : nullptr;
}

}  // namespace

engine::Routine LoadResources() {
    // One after another: a load starts only when the wait for the one before is over, so early
    // parts can be there while later ones still give null.
    for (size_t i = 0; i < s_Parts.size(); ++i) {
        s_Parts[i] = std::make_unique<PrefabLoader>();
        co_await s_Parts[i]->LoadAsyncWait(PartPaths[i]);
    }
}
void UnloadResources() { s_Parts = {}; }

// Tests for Player only, so any other side gets the 2P template.
SceneRef GetPopupStatusResource(PlayerSide playerSide) { return Get(playerSide == PlayerSide::Player ? Part::Status1P : Part::Status2P); }
SceneRef GetPopupPointerResource(PlayerSide playerSide) {
    return Get(playerSide == PlayerSide::Player ? Part::Pointer1P : Part::Pointer2P);
}
SceneRef GetPopupLabelAttackResource() { return Get(Part::LabelAttack); }
SceneRef GetPopupLabelSpResource() { return Get(Part::LabelSp); }
SceneRef GetPopupLabelDamageResource() { return Get(Part::LabelDamage); }

// ---- Pictures ----------------------------------------------------------------------------------------

static constexpr const char* SimpleStatus = "UI/Battle/SimpleStatus/Materials/img_ui_SimpleStatus_00";
static constexpr const char* PopupStatus = "UI/Battle/PopupStatus/Materials/img_ui_PopupStatus_00";
static constexpr const char* TeamStatus = "UI/Battle/TeamStatus/Materials/img_ui_TeamStatus_00";
static constexpr const char* Aishou = "UI/Common/Icon/IconZokuseiA/Materials/img_ui_IconZokuzeiA_battle_00";

SpriteRef GetCompatiSpriteS(CompatibilityType type) {
    static SpriteSet<CompatibilityType> sprites(
        SimpleStatus, {"SimpleStatus_00_Btl_Aishou_0000", "SimpleStatus_00_Btl_Aishou_0101", "SimpleStatus_00_Btl_Aishou_0201",
                       "SimpleStatus_00_Btl_Aishou_0301", "SimpleStatus_00_Btl_Aishou_0401"});
    return sprites.Get(type);
}
SpriteRef GetCompatiSpriteM(CompatibilityType type) {
    static SpriteSet<CompatibilityType> sprites(
        PopupStatus, {"PopupStatus_00_Btl_Aishou_0000", "PopupStatus_00_Btl_Aishou_0101", "PopupStatus_00_Btl_Aishou_0201",
                      "PopupStatus_00_Btl_Aishou_0301", "PopupStatus_00_Btl_Aishou_0401"});
    return sprites.Get(type);
}
SpriteRef GetCompatiSpriteEvenWinLose(CompatibilityType type, int even_win_lose) {
    using Set = SpriteSet<CompatibilityType>;
    static Set even(Aishou, {"Btl_Aishou_0000", "Btl_Aishou_0101", "Btl_Aishou_0201", "Btl_Aishou_0301", "Btl_Aishou_0401"});
    static Set win(Aishou, {"Btl_Aishou_0000", "Btl_Aishou_0103", "Btl_Aishou_0203", "Btl_Aishou_0303", "Btl_Aishou_0403"});
    static Set lose(Aishou, {"Btl_Aishou_0000", "Btl_Aishou_0102", "Btl_Aishou_0202", "Btl_Aishou_0302", "Btl_Aishou_0402"});
    // 1 picks the win set, 2 the lose set, and any other number falls back to even. The third
    // entry, for example, is 0201 for even, 0203 for win and 0202 for lose; the first is 0000 in
    // the three sets, so there the outcome changes nothing.
    return (even_win_lose == 1 ? win : even_win_lose == 2 ? lose : even).Get(type);
}

// From four stars on a frame stays the same.
SpriteRef GetRarityFrameSpriteM(Rarity rarity) {
    // Value 0 shares the picture of 1, then 2 has _5, 3 has _6, and 4 to 6 have _7.
    static SpriteSet<Rarity> sprites(
        TeamStatus, {"img_ui_TeamStatus_00_4", "img_ui_TeamStatus_00_4", "img_ui_TeamStatus_00_5", "img_ui_TeamStatus_00_6",
                     "img_ui_TeamStatus_00_7", "img_ui_TeamStatus_00_7", "img_ui_TeamStatus_00_7"});
    return sprites.Get(rarity);
}
SpriteRef GetRarityFrameSpriteGsp(Rarity rarity) {
    // Grouped like GetRarityFrameSpriteM, on pictures 10 to 13 of the same sheet.
    static SpriteSet<Rarity> sprites(
        TeamStatus, {"img_ui_TeamStatus_00_10", "img_ui_TeamStatus_00_10", "img_ui_TeamStatus_00_11", "img_ui_TeamStatus_00_12",
                     "img_ui_TeamStatus_00_13", "img_ui_TeamStatus_00_13", "img_ui_TeamStatus_00_13"});
    return sprites.Get(rarity);
}
SpriteRef GetRarityFrameSpriteS(Rarity rarity) {
    static SpriteSet<Rarity> sprites(
        SimpleStatus, {"img_ui_SimpleStatus_00_6", "img_ui_SimpleStatus_00_6", "img_ui_SimpleStatus_00_8", "img_ui_SimpleStatus_00_10",
                       "img_ui_SimpleStatus_00_12", "img_ui_SimpleStatus_00_12", "img_ui_SimpleStatus_00_12"});
    return sprites.Get(rarity);
}
SpriteRef GetRarityBarSpriteS(Rarity rarity) {
    // A bar has the number of its frame plus one, such as frame 8 and bar 9 at value 2, so this
    // list changes together with the one in GetRarityFrameSpriteS.
    static SpriteSet<Rarity> sprites(
        SimpleStatus, {"img_ui_SimpleStatus_00_7", "img_ui_SimpleStatus_00_7", "img_ui_SimpleStatus_00_9", "img_ui_SimpleStatus_00_11",
                       "img_ui_SimpleStatus_00_13", "img_ui_SimpleStatus_00_13", "img_ui_SimpleStatus_00_13"});
    return sprites.Get(rarity);
}
SpriteRef GetRarityStarSpriteS(Rarity rarity) {
    // Unlike frame and bar, the stars go on to 06, so values 4, 5 and 6 still differ.
    static SpriteSet<Rarity> sprites(
        SimpleStatus, {"img_ui_SimpleStatus_00_RarStar01", "img_ui_SimpleStatus_00_RarStar01", "img_ui_SimpleStatus_00_RarStar02",
                       "img_ui_SimpleStatus_00_RarStar03", "img_ui_SimpleStatus_00_RarStar04", "img_ui_SimpleStatus_00_RarStar05",
                       "img_ui_SimpleStatus_00_RarStar06"});
    return sprites.Get(rarity);
}
SpriteRef GetAilmentSpriteM(StatusAilment ailment) {
    // Same order as Names in AilmentCtrl::SetDisp, where the position is cast to StatusAilment; a
    // new ailment goes into both lists at the same place.
    static SpriteSet<StatusAilment> sprites(
        PopupStatus, {"Popup_StatusIcon_Poison", "Popup_StatusIcon_Poison", "Popup_StatusIcon_Burn", "Popup_StatusIcon_Frozen",
                      "Popup_StatusIcon_Drakness", "Popup_StatusIcon_SlowDown", "Popup_StatusIcon_Faint", "Popup_StatusIcon_Confusion",
                      "Popup_StatusIcon_Stone", "Popup_StatusIcon_Obey", "Popup_StatusIcon_Paralysis"});
    return sprites.Get(ailment);
}

}  // namespace UIBattle::UIBattleCommon
