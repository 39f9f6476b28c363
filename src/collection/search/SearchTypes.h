// By what the lists of the game are sorted and filtered.
#pragma once
#include <array>
#include <string>

#include "engine/Enum.h"
#include "engine/Values.h"

// The lists that keep their settings.
ENUM(SortScene, Market = 0, CharaList, TeamEdit, LaboStrengthen_Base, LaboStrengthen_Material, LaboSkillInherit_Base,
     LaboSkillInherit_Material, LaboSkillStrengthen, LaboSpAttackStrengthen, LaboEvolution, LaboDnaExtraction, LaboDnaRestore_Dna,
     LaboDnaRestore_Piece, LaboBuy, LaboLevelLimitBreak, LaboParameterBoard, LaboParameterBoardElementRelease, DnaQuest, Friend, Support,
     DioramaItemList_Chara, DioramaItemList_Object, DioramaItemList_Base, DioramaItemList_Effect, DioramaItemList_PointLight,
     DioramaItemList_PostEffect, DioramaShopList_Chara, DioramaShopList_Object, DioramaShopList_Base, DioramaShopList_Effect, Num)

ENUM(SearchType, Sort = 0, Filter)

ENUM(SortType, None = -1, Order50, Rarity, Hp, Range, Move, Atk, SpAtk, DefShort, DefLong, Luck, HitRate, Avoid, Power, Lv, Compatibility,
     Get, Login, NewGoods, Watch, Time, Price, JoinNum, Id, Series, Stage, Num)
ENUM(SortOrder, Normal = 0, Reverse, Num)

struct SortTypeName {
    static std::string GetSortName(SortType sortType);  // as the player reads it
};

ENUM(FilterName, A = 0, Ka, Sa, Ta, Na, Ha, Ma, Ya, Ra, Wa, Alphabet, Kanji, Num)
ENUM(FilterRarity, Star_1 = 0, Star_2, Star_3, Star_4, Star_5, Star_6, Num)
ENUM(FilterAttackType, Short = 0, Long, Num)
ENUM(FilterCompatibility, Power = 0, Technique, Speed, Nothing, Num)
ENUM(FilterCategory, Character = 0, SkillEgg, Num)
ENUM(FilterAttackCategory, Fire = 0, Water, Wind, Earth, Light, Dark, Poison, Electric, Ice, Nothing, Num)
using FilterSpAttackCategory = FilterAttackCategory;
using FilterWeakAttackCategory = FilterAttackCategory;
ENUM(FilterOther, Series = 0, Race, Num)
ENUM(FilterSeries, None = 0, Series_01, Series_02, Series_03, Series_04, Series_05, Series_06, Series_07, Series_08, Series_09, Series_10,
     Series_11, Series_12, Series_13, Series_14, Series_15, Series_16, Series_17, Series_18, Series_19, Series_20, Series_21, Series_22,
     Series_23, Series_24, Series_25, Series_26, Series_27, Series_28, Series_29, Series_30, Series_31, Series_32, Num)
ENUM(FilterRace, None = 0, Monster, SuperBeast, Alien, Gelda, SkillInherit, Mecha, DarknessGiant, Num)
ENUM(FilterDioramaCategory, Wilderness = 0, City, Grassland, Snowfield, Volcano, Nightfall, Night, StageEffect, AttackEffect, HitEffect,
     Other, Space, Num)

// What a list shows: for each group the members that are on. A group with none on lets everything through.
struct FilterData {
    template <class E>
    using Flags = std::array<bool, static_cast<size_t>(E::Num)>;
    Flags<FilterName> m_IsName{};
    Flags<FilterRarity> m_IsRarity{};
    Flags<FilterAttackType> m_IsAttackType{};
    Flags<FilterCompatibility> m_IsCompatibility{};
    Flags<FilterCategory> m_IsCategory{};
    Flags<FilterAttackCategory> m_IsAttackCategory{};
    Flags<FilterSpAttackCategory> m_IsSpAttackCategory{};
    Flags<FilterWeakAttackCategory> m_IsWeakAttackCategory{};
    Flags<FilterOther> m_IsOther{};  // whether any series or race is on: only the filter window reads it
    Flags<FilterSeries> m_IsSeries{};
    Flags<FilterRace> m_IsRace{};
    Flags<FilterDioramaCategory> m_IsDiorama{};

    void Init() { *this = {}; }
    bool IsFilter() const { return *this != FilterData(); }
    bool operator==(const FilterData&) const = default;
};
