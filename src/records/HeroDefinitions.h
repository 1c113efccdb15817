#pragma once

#include "records/Bases.h"
#include "records/Stats.h"

// The heroes of the game and their skins, as the battle and the screens read them. They are written by hand, under
// assets/presets/. Effects are ids of layouts.

namespace ZVK::Hero {

// What a hero's rules need.
struct HeroData {
    std::string HeroId, Name;
    int32_t Star = 1;  // rarity, 1 to 10
    FactionType Faction = FactionType::None;
    HeroClassType Class = HeroClassType::None;
    GrowthCurve Growth = GrowthCurve::Linear;
    Hero::PrimaryStatus PrimaryStatus;  // of a fully grown hero
    std::vector<std::string> Skills;    // ids; the place in the list decides at which rank one is unlocked
    RECORD(HeroData, HeroId, Name, Star, Faction, Class, Growth, PrimaryStatus, Skills)
};

struct HeroFrontData {
    Hero::HeroData HeroData;
    bool IsIncluded = true;        // in the compendium, in summons and in shards
    bool IsAssetsIncluded = true;  // nobody asks: all art is packed
    std::string IconId;
    std::string AvatarName;
    std::string DefaultSkinAssetId;
    // Its basic attack in the battle. The offsets are relative to the avatars of the hero and of its target.
    HeroAttackType AttackType = HeroAttackType::Melee;
    Engine::Vector3 ProjectileSpawnPosOffset{1.6f, 4.2f, 0}, ProjectileHitPosOffset{0, 3, 0};
    std::string AuraVFX, AttackVFX, AttackHitVFX, ProjectileVFX;
    std::string DeathVFX;  // nothing: the same as of most
    RECORD(HeroFrontData, HeroData, IsIncluded, IsAssetsIncluded, IconId, AvatarName, DefaultSkinAssetId, AttackType,
        ProjectileSpawnPosOffset, ProjectileHitPosOffset, AuraVFX, AttackVFX, AttackHitVFX, ProjectileVFX, DeathVFX)
};

}  // namespace ZVK::Hero

namespace ZVK {

struct AllHeroesPreset {
    std::vector<std::shared_ptr<const Hero::HeroFrontData>> HeroList;
    RECORD(AllHeroesPreset, HeroList)
};

// Effects of the detail screen, where a hero can be made to strike.
struct InteractiveZiviInfo {
    std::string IdleVFX, AttackVFX, TransitionToIdleVFX, TransitionToAttackVFX;
    RECORD(InteractiveZiviInfo, IdleVFX, AttackVFX, TransitionToIdleVFX, TransitionToAttackVFX)
};

// Where a skin's art stands on each screen.
struct AppearanceInfo {
    bool HasIllustration = false;
    bool isGrounded = true;
    Engine::Vector2 DetailOffset{0, -2}, DetailOffsetIdle{0, -2}, DetailOffsetAttack{0, -2};
    Engine::Vector3 DetailScaling{1, 1, 1};
    Engine::Vector2 DetailZoomOffset;
    ZVK::InteractiveZiviInfo InteractiveZiviInfo;
    Engine::Vector2 DetailIllustrationOffset;
    Engine::Vector3 DetailIllustrationScaling{1, 1, 1};
    Engine::Vector2 SummonDetailSmallOffset;
    Engine::Vector3 SummonDetailSmallScaling{1, 1, 1};
    Engine::Vector2 SummonDetailBigOffset;
    Engine::Vector3 SummonDetailBigScaling{1, 1, 1};
    Engine::Vector2 SynthResultPositionOffset;
    Engine::Vector3 SynthResultScale{1, 1, 1};
    Engine::Vector2 SkinDetailPositionOffset;
    Engine::Vector3 SkinDetailScale{1, 1, 1};
    RECORD(AppearanceInfo, HasIllustration, isGrounded, DetailOffset, DetailOffsetIdle, DetailOffsetAttack,
        DetailScaling, DetailZoomOffset, InteractiveZiviInfo, DetailIllustrationOffset, DetailIllustrationScaling,
        SummonDetailSmallOffset, SummonDetailSmallScaling, SummonDetailBigOffset, SummonDetailBigScaling,
        SynthResultPositionOffset, SynthResultScale, SkinDetailPositionOffset, SkinDetailScale)
};

struct MiscellaneousInfo {
    std::string Lore, Illustrator;
    RECORD(MiscellaneousInfo, Lore, Illustrator)
};

struct HeroSkinPreset {
    bool IsDefaultSkin = false;
    std::string AssetId;
    AppearanceInfo Appearance;
    MiscellaneousInfo Miscellaneous;
    RECORD(HeroSkinPreset, IsDefaultSkin, AssetId, Appearance, Miscellaneous)
};

struct AllHeroSkinsPreset {
    std::vector<std::shared_ptr<const HeroSkinPreset>> AllHeroSkinPreset;
    RECORD(AllHeroSkinsPreset, AllHeroSkinPreset)
};

}  // namespace ZVK
