#pragma once

#include "battle/view/BattleViewTypes.h"
#include "engine/Component.h"
#include "engine/Pictures.h"

namespace Engine {
class Animator;
class Image;
class Layouts;
class Text;
class Tweens;
}  // namespace Engine

namespace ZVK {
class PlayerProgress;
class SignalManager;
struct ITutorialState;
}  // namespace ZVK

namespace ZVK::Battle {

using namespace Engine;

struct BattleViewSettings;
class TurnBoxHandler;
class TurnDisplayHandler;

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
    Inject<Tweens> _tweens;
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

// Announces skills.
class SkillDisplayManager : public Component {
    COMPONENT(SkillDisplayManager, Component)
public:
    void ShowZoomInSkillName(const SkillFrontData& skill);
    void EndZoomInSkillName();
    bool IsPlayingAnimation() const { return _isPlayingAnimation; }  // the great name is shown
    // That of an active skill stays until it is hidden, that of a passive one goes by itself.
    void DisplayActiveSkillNotification(const std::string& skillName, int ownerSlot);
    void DisplayPassiveSkillNotification(const std::string& skillName, int ownerSlot);
    void HideActiveSkillNotification(int ownerSlot);
    void ChangeSkillBgEffect(bool isOn) { _skillBgFxHandler->ChangeSkillBgEffect(isOn); }

protected:
    void OnCreate() override;

private:
    using Pool = std::vector<Ref<BattleSkillNotificationHandler>>;
    BattleSkillNotificationHandler& GetSkillNotificationHandler(Pool& pool, BattleSkillNotificationHandler& original);
    void DisplaySkillNotification(const std::string& skillName, int ownerSlot, BattleSkillNotificationHandler& notice,
        bool colorsRim, bool hidesItself);
    bool WaitsForLesson(const std::string& skillName) const;

    Ref<Animator> _animatorDynamicUi;
    Ref<SceneObject> _shoutBig;
    Ref<Text> _shoutText;
    Ref<Image> _activeSkillIconImage;
    Ref<BattleSkillNotificationHandler> _activeNotice, _passiveNotice;  // the templates
    Ref<SceneObject> _allyPassiveNotificationParent, _enemyPassiveNotificationParent;
    Ref<SkillBackEffectHandler> _skillBgFxHandler;
    Pool _activeSkillNotificationPool, _passiveSkillNotificationPool;
    std::map<int, Ref<BattleSkillNotificationHandler>> _staying;  // by slot
    bool _isPlayingAnimation = false, _isLessonGiven = false;

    Inject<SignalManager> _signalManager;
    Inject<Tweens> _tweens;
    Inject<TurnDisplayHandler> _turnDisplay;
    Inject<const BattleViewSettings> _viewSettings;
    Inject<PlayerProgress> _playerProgress;
    Inject<ITutorialState, Maybe> _tutorial;
    Inject<Layouts> _layouts;
    Inject<Pictures> _pictures;
};

}  // namespace ZVK::Battle
