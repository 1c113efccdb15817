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

    // Ends when the lists before and after the action have been shown. The action tells its own end, which may come
    // before or after that.
    using TurnDoneCallback = Callback<const BattleTurn&>;
    Routine PlayTurn(const BattleTurn* turn, TurnDoneCallback onDone);

    // ---- For the incidents of a skill, which its caster shows
    void ResetBattleAvatarBuffInflictedOnHit();
    // Names the passives among the sources that an incident triggered.
    void DisplayPassiveNotification(Playback& playback, const std::vector<Id>& passiveTriggers, int ownerIdx);
    // The effect of a passive that was announced, on whom it reached.
    void SpawnChainableVFX(const Playback& playback, const ShownLink& shown);
    // Null for an empty slot.
    const Hero::HeroFrontData* BattleParticipantsHeroData(int slot) const;
    // Where missiles start from a figure, and where they hit it.
    Vector3 GetProjectileVFXSpawnPosOffset(int slot) const;
    Vector3 GetHitVFXSpawnPosOffset(int slot) const;

private:
    struct Action;
    using ActionDoneCallback = Callback<>;

    Routine PlayList(const Incidents* incidents);
    void PrePlayIncidents(const Incidents& incidents);
    Routine PlayIncidents(const Incidents* incidents, const BattleIncident* reactionSource);
    Ref<IAnimating> ShowInList(Playback& playback, const ShownLink& shown, const BattleIncident* reactionSource);

    std::shared_ptr<Action> Begin(const BattleActionLog& actionLog, ActionDoneCallback onDone);
    void End(Action& action);
    void PlayAttack(const BattleActionLog& actionLog, ActionDoneCallback onDone);
    void PlaySkill(const BattleActionLog& actionLog, ActionDoneCallback onDone);
    void CheckAvatarState(const BattleActionLog& actionLog, const ActionDoneCallback& onDone);
    void OnAttackHit(Action& action);
    void OnSkillHit(Action& action, float valuePercent, bool isFinalHit);
    void PlayAttackIncidentReaction(Action& action, const BattleIncident& source);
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
};

}  // namespace ZVK::Battle
