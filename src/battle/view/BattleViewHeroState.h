#pragma once

#include "battle/view/Stage.h"
#include "engine/Container.h"
#include "simulation/BattleResult.h"

#include <array>
#include <map>
#include <optional>

namespace ZVK::Battle {

class BattleGeneratable;
class BattleState;
class BuffDataLibrary;
struct BattleSettings;

// Health, energy and buffs of a hero as the screen shows them.
struct HeroState {
    static constexpr int MaxEnergyPoint = 100;

    int Index = -1;
    int MaxHealthPoint = 0;
    int HealthLimit = 0;                   // as buffs have raised or lowered it before the present turn
    int HealthPoint = 0, EnergyPoint = 0;  // as of the last finished action
    int CurrentTempHealthPoint = 0, CurrentTempEnergyPoint = 0;  // while an action or a list of incidents is shown
    std::map<BuffEffectType, int> ActiveBuffs;                   // how many of each
    std::vector<const Skill::BuffFrontData*> OtherBuffs;         // of no kind, which the record doesn't tell apart
    int LentEnergy = 0;                                          // by Virtue, as long as it lasts
    bool IsAlive = true;

    bool IsSkillReady() const { return EnergyPoint >= MaxEnergyPoint; }
};

// What the screen knows of the heroes. The battle has long decided a turn when it is shown, so the record's values are
// counted up here as they appear; bars, portraits and the turn order follow these events, and figures flinch and fall.
// Who lives is the battle's to say: a figure falls only when its hero is dead there.
class BattleViewHeroState : public Service {
public:
    // For a new battle. Displays must have subscribed already: it tells them the first values.
    void Init(const FrontBattleInfo& battleInfo);
    // The battle that is shown. `TakeOver` brings every value and all buffs in line with it, when all that it recorded
    // has been shown.
    void Follow(const BattleGeneratable& battle);
    void TakeOver();

    // Null for an empty slot.
    const HeroState* GetHeroState(int index) const;

    bool CheckAliveAfterDamage(int index, int amount) const;

    void UpdateHeroStatesPoint();  // an action has ended
    void PutBuff(int index, BuffEffectType buff, const Skill::SkillFrontData* source);
    // One more of a kind that a hit has told of, if the battle knows of more than are shown.
    void PutFurtherBuff(int index, BuffEffectType buff);
    void RemoveBuff(int index, BuffEffectType buff, int amount);
    void ResetBattleHeroState();

    Event<int, int, int, float, float> OnAvatarPointsValueChanged;  // slot, health, energy, and both from 0 to 1
    Event<int, int, int, float, float> OnInitValue;                 // likewise, at the start
    Event<int, BuffEffectType, int> OnRemoveBuff;                   // slot, buff, how many
    Event<int, const std::vector<const Skill::BuffFrontData*>&> OnOtherBuffsChanged;  // slot, those of no kind
    Event<int> OnDead;                                                                // slot

private:
    using PointUpdated = Event<int, int, int, float, float>;

    HeroState* Find(int index);
    void Subscribe(IBattleAvatar& avatar);
    void SetTempHealthPoint(HeroState& hero, int healthPoint);
    void SetTempEnergyPoint(HeroState& hero, int energyPoint);
    bool IsAliveInBattle(const HeroState& hero) const;
    int GetHealthLimit(const HeroState& hero) const;
    void Fall(HeroState& hero);
    void Rise(HeroState& hero);
    void TakeOverBuffs(HeroState& hero);
    void LendEnergy(HeroState& hero);
    void Raise(const HeroState& hero, PointUpdated& event);

    Inject<const BattleSettings> _battleSettings;
    Inject<BuffDataLibrary> _buffLibrary;
    Inject<IBattleStage> _stage;
    std::array<std::optional<HeroState>, SlotCount> _heroStates;
    std::optional<BattleResult> _battle;
    const BattleState* _state = nullptr;  // of that battle, whose record keeps it
};

}  // namespace ZVK::Battle
