#pragma once

#include "battle/view/IncidentViewers.h"
#include "engine/Routine.h"

namespace ZVK {
class SignalManager;
struct IHeroFrontLibrary;
}  // namespace ZVK
namespace ZVK::Hero {
struct HeroFrontData;
}

namespace ZVK::Battle {

class BattleIncidentsManager;
class BattlePlayerTimer;

// Shows the record of a battle: attacks, skills, and the lists of incidents around them. It decides what comes after
// what; the viewers of `BattleIncidentsManager` show the single incidents, and the stage moves the figures.
//
// The routines read the record while they run, so whoever starts them keeps the chronicle.
class BattlePlayer : public Service {
public:
    void Setup(const FrontBattleInfo& battleInfo);
    bool IsReady() const;  // the figures are there

    Routine PlayBattleStart(const BattleChronicle* chronicle) { return PlayList(&chronicle->PreBattles); }
    Routine PlayBattleEnd(const BattleChronicle* chronicle) { return PlayList(&chronicle->PostBattles); }
    Routine PlayRoundStart(const BattleRound* round) { return PlayList(&round->PreRounds); }
    Routine PlayRoundEnd(const BattleRound* round) { return PlayList(&round->PostRounds); }

    // Ends when the lists before and after the action have been shown. The action tells its own end, once, which may
    // come before or after that.
    Routine PlayTurn(const BattleTurn* turn, Callback<> onActionDone);
    // Cuts short what is being shown, without a word to whoever waits for it.
    void Stop();

    // ---- For the incidents of a skill, which its caster shows
    void ResetBattleAvatarBuffInflictedOnHit();
    // Names the passives among the sources that an incident triggered.
    void DisplayPassiveNotification(Playback& playback, const std::vector<Id>& passiveTriggers, int ownerIdx);
    // The effect of a passive that was announced, on whom it reaches.
    void SpawnChainableVFX(const Playback& playback, const ShownLink& shown);
    // Null for an empty slot.
    const Hero::HeroFrontData* BattleParticipantsHeroData(int slot) const;
    // Where missiles leave a figure, and where they hit it, from its place.
    Vector3 GetProjectileVFXSpawnPosOffset(int slot) const;
    Vector3 GetHitVFXSpawnPosOffset(int slot) const;

private:
    struct Action;
    using HitHandler = void (BattlePlayer::*)(Action& action, const HitStyle& style);

    Routine PlayList(const Incidents* incidents);
    void PrePlayIncidents(const Incidents& incidents, std::vector<ShownLink>& damage);
    Routine PlayIncidents(const Incidents* incidents, const BattleIncident* reactionSource);

    void PlayAction(const BattleActionLog& actionLog, Callback<> onDone);
    void PlayAttack(const std::shared_ptr<Action>& action);
    void PlaySkill(const std::shared_ptr<Action>& action);
    void CheckAvatarState(int actorIdx);
    std::shared_ptr<const IAnimationCommand> MakeCommand(const std::shared_ptr<Action>& action);
    void EndAction(Action& action);

    void OnAttackHit(Action& action, const HitStyle& style);
    void OnSkillHit(Action& action, const HitStyle& style);
    void CountDead(Action& action) const;
    Slots FindFalling(const Action& action) const;
    void ShowNumbers(Action& action, const HitStyle& style);
    void PlayAttackIncidentReaction(Action& action, const BattleIncident& source, const Playback& before);

    void ShowIncident(Playback& playback, const BattleIncident& incident, const HitStyle& style,
        const BattleIncident* reactionSource, int previousReceiver);
    Ref<IAnimating> ShowLink(Playback& playback, const ShownLink& shown, const HitStyle& style,
        const BattleIncident* reactionSource, int previousReceiver);
    bool IsDead(int slot) const;
    bool GetDamageEffectiveness(int attackerIndex, int defenderIndex) const;

    Inject<IBattleStage> _stage;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
    Inject<SkillDataLibrary> _skillLibrary;
    Inject<BattleNumberManager> _numberManager;
    Inject<BattleViewHeroState> _battleViewHeroState;
    Inject<BattleIncidentsManager> _battleIncidentsManager;
    Inject<BattlePlayerTimer> _timer;
    Inject<SignalManager> _signalManager;
    Inject<RoutineRunner> _routines;
    std::array<const Hero::HeroFrontData*, SlotCount> _battleParticipantsHeroData{};
    std::weak_ptr<Action> _action;  // the last one that began
};

}  // namespace ZVK::Battle
