#pragma once

#include "battle/view/BattleAvatar.h"
#include "battle/view/PositionMarker.h"

#include <deque>

namespace ZVK {
struct SkillSequenceSettingPreset;
}

namespace ZVK::Battle {

class BattleCameraHandler;
class BattleViewTimescaleManager;
class SkillDataLibrary;
class SkillDisplayManager;

// Stages an active skill: an intro that announces it and brings the caster to its place, the skill itself, and an outro
// that leads everybody home and shows what the hits didn't. One skill at a time: the next one waits.
class SkillSequenceManager : public Component {
    COMPONENT(SkillSequenceManager, Component)
public:
    enum class SkillSequence { None, Intro, MainSkillAnimation, Outro };

    void Init(const PositionMarker::BattleAvatars& avatars);
    // Tells the command its end, and nobody else.
    void StartSkillSequence(const BattleActionLog& actionLog, Command command);
    void EndSkillSequence();
    bool IsInIntro() const { return _current == SkillSequence::Intro; }

private:
    void PlaySequence(SkillSequence next);
    void PlayNextSequence() { PlaySequence(static_cast<SkillSequence>(static_cast<int>(_current) + 1)); }
    Routine PlayIntro();
    Routine PlayOutro();
    Routine ShowCasting();
    Routine MoveToCastPosition();
    Routine WaitForAll();
    void MoveAllies(OnAllySkillTransitionType transition, bool isAwaited = true);
    void SetBattleAvatarActiveState(int slot, OnAllySkillTransitionType transition);
    bool SkipsZoom() const;

    Inject<SkillDataLibrary> _skills;
    Inject<SkillDisplayManager> _skillDisplay;
    Inject<BattleCameraHandler> _camera;
    Inject<BattleBarManager> _bars;
    Inject<PositionMarker> _positionMarker;
    Inject<BattleUiHandler, Maybe> _battleUi;
    Inject<ActorLight, Maybe> _light;
    Inject<BattleViewTimescaleManager> _timescale;
    Inject<IBattleDataManager> _battleManager;
    Inject<const SkillSequenceSettingPreset, Maybe> _settings;

    PositionMarker::BattleAvatars _battleAvatars;
    SkillSequence _current = SkillSequence::None;
    const BattleActionLog* _actionLog = nullptr;
    const SkillFrontData* _skill = nullptr;
    Command _command;
    Ref<BattleAvatar> _caster;
    int _waits = 0;  // for figures and the camera, in the step that runs
    bool _areAlliesHidden = false;
    struct Waiting {
        const BattleActionLog* ActionLog;
        Command Done;
    };
    std::deque<Waiting> _next;
};

}  // namespace ZVK::Battle
