#pragma once

#include "engine/Geometry.h"
#include "records/Skills.h"

// The skills and buffs of the game, each with its rules and with what the battle shows of it. They are written by hand,
// under assets/presets/. Icons are ids of pictures, effects are ids of layouts.

namespace Engine {
class Content;
}

namespace ZVK::Skill {

enum class SkillCastPosition { InPlace, MidAllies, MidEnemies, MidArena };
ENUM_NAMES(SkillCastPosition, InPlace, MidAllies, MidEnemies, MidArena)

// How a cast is staged: an intro, the main animation, and an outro that leads the caster home.
struct SkillSequenceData {
    bool IntroHideAllies = true;
    SkillCastPosition IntroCastPosition = SkillCastPosition::InPlace;
    Engine::Vector3 IntroCastPositionOffset;  // its X is mirrored for casters on the right side
    bool IntroShowAllies = true;
    int32_t MainSkillAnimationSequenceCount = 0;
    float MeleeTargetDistance = 5;
    bool EndSkillSequenceAtCastPosition = false;
    bool OutroShowAllies = false;
    RECORD(SkillSequenceData, IntroHideAllies, IntroCastPosition, IntroCastPositionOffset, IntroShowAllies,
        MainSkillAnimationSequenceCount, MeleeTargetDistance, EndSkillSequenceAtCastPosition, OutroShowAllies)
};

enum class SkillVFXType { None, Buff, Target, Projectile, Caster };
ENUM_NAMES(SkillVFXType, None, Buff, Target, Projectile, Caster)

// Who makes the effect: the battle's script, or an event of the caster's animation.
enum class SkillVFXSpawnMethod { Script, AnimationEvent };
ENUM_NAMES(SkillVFXSpawnMethod, Script, AnimationEvent)

enum class SkillVFXSpawnPosition { CasterAvatar, TargetAvatar, MidArena };
ENUM_NAMES(SkillVFXSpawnPosition, CasterAvatar, TargetAvatar, MidArena)

// The effect that replaces the default one for casters in one skin.
struct VFXCustomPrefabData {
    std::string SkinVisualId, Prefab;
    RECORD(VFXCustomPrefabData, SkinVisualId, Prefab)
};

struct MainVFXSettings {
    std::string DefaultPrefab;
    std::vector<VFXCustomPrefabData> CustomPrefabs;
    SkillVFXType VFXType = SkillVFXType::None;
    SkillVFXSpawnMethod SpawnMethod = SkillVFXSpawnMethod::Script;
    SkillVFXSpawnPosition SpawnPosition = SkillVFXSpawnPosition::CasterAvatar;
    bool ParentedToCaster = false, ParentedToTarget = false;  // never both
    RECORD(MainVFXSettings, DefaultPrefab, CustomPrefabs, VFXType, SpawnMethod, SpawnPosition, ParentedToCaster,
        ParentedToTarget)

    void Validate();
};

struct AnimationVFXCustomSettings {
    bool WaitVFXDone = false;                   // the cast goes on when the effect has ended
    bool AdvAnimSequenceOnWaitVFXDone = false;  // and the caster's animation takes its next step then
    // Which animation state of the effect is played: this one, a random one below `MaxRandomValue`, or its own default.
    bool SpecificAnimationState = false;
    int32_t SpecificStateValue = -1;
    bool RandomAnimationState = false;
    int32_t MaxRandomValue = -1;
    RECORD(AnimationVFXCustomSettings, WaitVFXDone, AdvAnimSequenceOnWaitVFXDone, SpecificAnimationState,
        SpecificStateValue, RandomAnimationState, MaxRandomValue)

    void Validate();
};

// An effect with such settings is shown only on the receivers of these incidents.
struct IncidentCustomSettingData {
    Battle::Record::BattleIncidentType IncidentType = Battle::Record::BattleIncidentType::None;
    bool UseSpecificBuffTypes = false;
    std::vector<BuffEffectType> BuffTypes;
    RECORD(IncidentCustomSettingData, IncidentType, UseSpecificBuffTypes, BuffTypes)
};
struct IncidentVFXCustomSettings {
    std::vector<IncidentCustomSettingData> IncidentData;
    RECORD(IncidentVFXCustomSettings, IncidentData)

    bool IsActive() const { return !IncidentData.empty(); }
    bool HasCustomIncidentType(Battle::Record::BattleIncidentType type) const { return Find(type); }
    // Of several entries for an incident the first counts.
    bool IsValid(Battle::Record::BattleIncidentType type, BuffEffectType buff) const;
    void Validate();

private:
    const IncidentCustomSettingData* Find(Battle::Record::BattleIncidentType type) const;
};

struct SkillVFXSetData {
    MainVFXSettings MainSettings;
    AnimationVFXCustomSettings AnimationSettings;
    IncidentVFXCustomSettings IncidentSettings;
    RECORD(SkillVFXSetData, MainSettings, AnimationSettings, IncidentSettings)

    // The effect for a caster in this skin.
    const std::string& GetVFXPrefab(std::string_view skinVisualId) const;
    // Settles what contradicts itself in the file, and tells the log. Done once, at load.
    void Validate();
};

struct SkillVFXData {
    bool IsUsingNewVFXSystem = false;  // the sets drive this skill's effects
    std::vector<SkillVFXSetData> VFXSetData;
    RECORD(SkillVFXData, IsUsingNewVFXSystem, VFXSetData)
};

struct SkillFrontData {
    std::string SkillId;
    std::string DefaultName, DefaultDescription;  // shown where the text table has none
    SkillType Type = SkillType::Active;
    std::vector<SkillWaveData> SkillWaves;
    std::vector<StatModInfo> PermanentMods;
    int32_t TriggerChance = 100;  // in percent
    std::string BehaviourScript;  // the class of its behaviour
    std::optional<Skill::SkillSequenceData> SkillSequenceData;
    std::string SkillVFXCaster, SkillVFX, SkillVFXTarget;
    Skill::SkillVFXData SkillVFXData;
    bool VFXTargetAvatarDependent = false;
    bool HasSpesificAnimation = false;
    bool NeedToMoveOnSpesific = false;  // during that animation
    std::string SkillIcon;
    // A synergy is shown when a buff that lands on a hero sets off a passive skill which gives that hero more. These
    // are the buffs that do so; a skill that answers what happens to its owner lists kinds of incidents instead.
    std::vector<std::string> BuffSynergy;
    std::vector<Battle::Record::BattleIncidentType> IncidentSynergy;
    RECORD(SkillFrontData, SkillId, DefaultName, DefaultDescription, Type, SkillWaves, PermanentMods, TriggerChance,
        BehaviourScript, SkillSequenceData, SkillVFXCaster, SkillVFX, SkillVFXTarget, SkillVFXData,
        VFXTargetAvatarDependent, HasSpesificAnimation, NeedToMoveOnSpesific, SkillIcon, BuffSynergy, IncidentSynergy)
};

struct BuffFrontData {
    std::string BuffId, Name, Description;
    Skill::BuffType BuffType = Skill::BuffType::Buff;
    BuffStackType StackType = BuffStackType::Reset;
    int32_t Duration = 0;  // in rounds, for a buff that is refreshed; the skill that puts it gives the first one
    float Potency = 0, Astral = 0;  // battles read those of the skill that puts it
    Skill::BuffEffectType BuffEffectType = Skill::BuffEffectType::AttackUp;
    std::string BehaviourScript;
    std::string Icon;
    bool ShowInHandler = false;  // a sign rises when it is put
    std::string BuffInfoText;
    RECORD(BuffFrontData, BuffId, Name, Description, BuffType, StackType, Duration, Potency, Astral, BuffEffectType,
        BehaviourScript, Icon, ShowInHandler, BuffInfoText)
};

}  // namespace ZVK::Skill

namespace ZVK {

enum class OnAllySkillAnimationType { None, Jump, Fade };
ENUM_NAMES(OnAllySkillAnimationType, None, Jump, Fade)

// The same for all skills.
struct SkillSequenceSettingPreset {
    float PostZoomToSkillStartDelay = 0.3f;  // in seconds
    ZVK::OnAllySkillAnimationType OnAllySkillAnimationType = ZVK::OnAllySkillAnimationType::None;
    RECORD(SkillSequenceSettingPreset, PostZoomToSkillStartDelay, OnAllySkillAnimationType)
};

struct AllSkillsPreset {
    std::vector<std::shared_ptr<const Skill::SkillFrontData>> SkillList;
    RECORD(AllSkillsPreset, SkillList)

    // The skills of all files in a folder.
    static AllSkillsPreset LoadFolder(Engine::Content& content, std::string_view folder);
    // The list; active skills that nothing stages are told to the log.
    const std::vector<std::shared_ptr<const Skill::SkillFrontData>>& GetAllSkillData() const;
};

struct AllBuffsPreset {
    std::vector<std::shared_ptr<const Skill::BuffFrontData>> BuffList;
    RECORD(AllBuffsPreset, BuffList)
};

}  // namespace ZVK
