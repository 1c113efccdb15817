#pragma once

#include "battle/view/AnimationCommand.h"
#include "battle/view/PositionMarker.h"
#include "engine/Pictures.h"
#include "simulation/BattleRecord.h"

namespace Engine {
class Animator;
class Button;
class Image;
class Layouts;
class Text;
}  // namespace Engine

namespace ZVK {
class PlayerProgress;
class SignalManager;
struct ITutorialState;
}  // namespace ZVK

namespace ZVK::Battle {

struct BattleViewSettings;
struct IBattleDataManager;
class BattleVfxManager;
class BuffDataLibrary;
class SkillDataLibrary;
class TurnBoxHandler;
class TurnDisplayHandler;
class VFXAnimationHandler;

// The strip that names a skill at one side of the screen. It goes by itself, or stays until it is told to go.
class BattleSkillNotificationHandler : public Component {
    COMPONENT(BattleSkillNotificationHandler, Component)
public:
    // With the pause behaviour it holds until the tutorial clears it.
    void Init(bool usePauseBehaviour);
    void ShowSkillNotification(const std::string& skillName, int ownerSlot, Sprite heroIcon, Color sideColor,
        bool colorsRim, bool hidesItself);
    void HideSkillNotification();
    void Hide();  // called by its clip

private:
    Ref<Text> _skillText;
    Ref<TurnBoxHandler> _turnHandler;
    Optional<Image> _tooltipHeader;
    std::vector<Ref<Image>> _tooltipLine;
    std::vector<Sprite> _headers, _lines;  // for the left and the right side
    Inject<SignalManager, Maybe> _signalManager;
    bool _isListening = false;
};

// What covers the field behind a great skill's name.
class SkillBackEffectHandler : public Component {
    COMPONENT(SkillBackEffectHandler, Component)
public:
    void DisplayBackgroundEffect();
    void Hide();
    void ChangeSkillBgEffect(bool isOn) { _isBackgroundEffectActive = isOn; }

private:
    bool _isBackgroundEffectActive = true;
};

// Announces skills, and places their effects on the field.
class SkillDisplayManager : public Component {
    COMPONENT(SkillDisplayManager, Component)
public:
    void Init(const PositionMarker::BattleAvatars& avatars) { _battleAvatars = avatars; }

    // ---- Names (SkillDisplayManager.cpp)
    void ShowZoomInSkillName(const SkillFrontData& skill);
    void EndZoomInSkillName();
    bool IsPlayingAnimation() const { return _isPlayingAnimation; }  // the great name is shown
    // That of an active skill stays until it is hidden, that of a passive one goes by itself.
    void DisplayActiveSkillNotification(const std::string& skillName, int ownerSlot);
    void DisplayPassiveSkillNotification(const std::string& skillName, int ownerSlot);
    void HideActiveSkillNotification(int ownerSlot);
    void ChangeSkillBgEffect(bool isOn) { _skillBgFxHandler->ChangeSkillBgEffect(isOn); }

    // ---- Effects (SkillEffects.cpp)
    // Each calls back when the effect that counts has ended; at once when there is none.
    void DisplaySkillVFXCaster(Command command, BattleAvatar& caster, const std::string& effect, Callback<> onDone);
    void DisplaySkillVFXTarget(Command command, const SkillFrontData& skill, int casterSlot,
        const std::vector<int>& targets, const std::string& effect, bool isTiedToReceiver, Callback<> onDone);
    void DisplaySkillVFX2(Command command, int casterSlot, const std::string& effect, Callback<> onDone);
    // One effect set. Where nothing comes of it, whoever waits is answered at once.
    void Test_SpawnVFXSetData(const Skill::SkillVFXSetData& set, const BattleActionLog& actionLog, Command command,
        Callback<> onWaitedAnimationDone);

private:
    using Pool = std::vector<Ref<BattleSkillNotificationHandler>>;
    BattleSkillNotificationHandler& GetSkillNotificationHandler(Pool& pool, BattleSkillNotificationHandler& original);
    void DisplaySkillNotification(const std::string& skillName, int ownerSlot, BattleSkillNotificationHandler& notice,
        bool colorsRim, bool hidesItself);
    bool IsAtFirstSwiftCrit() const;

    SceneObject* Spawn(const std::string& effect, Vector3 position, float lifetime, bool isMirrored);
    void Setup(SceneObject& effect, const Skill::SkillVFXSetData* set, Command command, bool isCountedOnHit,
        Callback<> onDone);
    std::vector<int> GetSkillReceiverIndexes(const BattleActionLog& actionLog,
        const Skill::IncidentVFXCustomSettings& settings) const;

    Ref<Animator> _animatorDynamicUi;
    Ref<SceneObject> _shoutBig;
    Ref<Text> _shoutText;
    Ref<Image> _activeSkillIconImage;
    Ref<BattleSkillNotificationHandler> _activeNotice, _passiveNotice;  // the templates
    Ref<SceneObject> _allyPassiveNotificationParent, _enemyPassiveNotificationParent;
    Ref<SkillBackEffectHandler> _skillBgFxHandler;
    Pool _activeSkillNotificationPool, _passiveSkillNotificationPool;
    std::map<int, Ref<BattleSkillNotificationHandler>> _staying;  // by slot
    bool _isPlayingAnimation = false;
    PositionMarker::BattleAvatars _battleAvatars;

    Inject<TurnDisplayHandler> _turnDisplay;
    Inject<const BattleViewSettings> _viewSettings;
    Inject<PlayerProgress> _playerProgress;
    Inject<ITutorialState, Maybe> _tutorial;
    Inject<IBattleDataManager> _battleManager;
    Inject<SkillDataLibrary> _skills;
    Inject<BuffDataLibrary> _buffs;
    Inject<PositionMarker> _positionMarker;
    Inject<BattleVfxManager> _effects;
    Inject<Layouts> _layouts;
    Inject<Pictures> _pictures;
};

}  // namespace ZVK::Battle
