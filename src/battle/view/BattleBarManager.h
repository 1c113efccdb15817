#pragma once

#include "battle/view/BattleViewTypes.h"
#include "battle/view/PositionMarker.h"
#include "engine/Pictures.h"

namespace Engine {
class Image;
class Layouts;
class ProgressBar;
class Time;
}  // namespace Engine

namespace ZVK::Battle {

class BattleBuffManager;
class BattleViewHeroState;
class SkillDisplayManager;

// The icons of one buff, one for each stack; more than four end in a mark.
class BuffStatusContainer : public Component {
    COMPONENT(BuffStatusContainer, Component)
public:
    void Show(const std::vector<Sprite>& icons, const Sprite& ground);  // nothing hides all

private:
    std::vector<Ref<Image>> _grounds, _icons;
    Ref<SceneObject> _overflow;
};

// What floats under a hero: health, with the health just lost lingering behind it, energy, and its buffs, three kinds
// at a time.
class BattleBarHandler : public Component {
    COMPONENT(BattleBarHandler, Component)
public:
    void Init(BattleAvatar& avatar);
    int AvatarIndex() const { return _avatarIndex; }
    float HealthRatio() const;
    float EnergyRatio() const;

    void InitValue(float healthRatio, float energyRatio);
    void SetPoints(float healthRatio, float energyRatio);
    void SetActive(bool isActive) { SetBarActive(isActive), SetBuffActive(isActive); }
    void SetBarActive(bool isActive);
    void SetBuffActive(bool isActive);

    void AddBuffStatus(BuffEffectType buff);
    void RemoveBuffStatus(BuffEffectType buff, int amount);
    void ShowOtherBuffs(const std::vector<const BuffFrontData*>& buffs);  // all those of no kind
    void OnDead();

protected:
    void Update() override;

private:
    void ShowNextBuffs();
    void ShowBuffs();

    Ref<SceneObject> _barContainer, _buffContainer;
    Ref<ProgressBar> _damageSlider, _healthSlider, _energySlider;
    std::vector<Ref<SceneObject>> _allyBackgrounds, _enemyBackgrounds, _bossBackgrounds;
    std::vector<Ref<BuffStatusContainer>> _buffStatusContainer;
    float _timeBuffSwitchedAllowed = 1.5f;  // how long each page of buffs is shown

    int _avatarIndex = -1;
    Ref<BattleAvatar> _targetAvatar;
    float _targetEnergy = 0;
    double _lastSetTime = 0, _buffsShownSince = 0;
    float _secondsLeft = 0;  // until the bars hide, whatever the battle's speed; 0: not at all
    struct ActiveBuff {
        BuffEffectType Type;
        std::vector<Sprite> Icons;  // one for each stack
        const BuffFrontData* Other = nullptr;
    };
    std::vector<ActiveBuff> _buffs;  // in the order in which they were first seen
    std::vector<size_t> _shownBuffs;
    Inject<SkillDisplayManager, Maybe> _skillDisplayManager;
    Inject<BattleBuffManager> _battleBuffManager;
    Inject<Time> _time;
};

class BattleBarManager : public Component {
    COMPONENT(BattleBarManager, Component)
public:
    void Init(BattleViewHeroState& heroState, const PositionMarker::BattleAvatars& avatars);
    void AddBuffStatus(int slot, BuffEffectType buff);
    void HideBars();
    void ShowBuffs();

private:
    BattleBarHandler* Find(int slot) const;

    Ref<BattleBarHandler> _template;
    Ref<SceneObject> _battleBarParent;
    std::vector<Ref<BattleBarHandler>> _battleBarHandlerList;
    Inject<Layouts> _layouts;
};

}  // namespace ZVK::Battle
