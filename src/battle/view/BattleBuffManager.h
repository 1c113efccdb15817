#pragma once

#include "battle/view/BattleViewTypes.h"
#include "engine/Component.h"
#include "engine/Pictures.h"

namespace Engine {
class Image;
class Layouts;
class Text;
}  // namespace Engine

namespace ZVK::Battle {

using namespace Engine;

class BattleNumberAnimHandler;
class BattleNumberManager;
class BuffDataLibrary;

// The small sign that rises over a hero when it gets a buff: an icon and a few words.
class BattleBuffHandler : public Component {
    COMPONENT(BattleBuffHandler, Component)
public:
    enum class Style { AttackJump, AttackScaled, AttackScaledSlight, AttackScaledLarge, Heal, Buff };

    void Set(const BuffFrontData& buff, Sprite icon, Vector3 position);
    void Show();                                  // from here on it runs by itself
    void GiveBack() { _hasPresetState = false; }  // instead of `Show`
    bool HasPresetState() const { return _hasPresetState; }
    BattleNumberAnimHandler* AnimHandler() const;

private:
    Style _animationStyle = Style::Buff;
    Ref<Text> _buffText;
    Ref<Image> _buffIcon;
    Vector3 _presetPosition;
    bool _hasPresetState = false;  // waits for `Show`
    Inject<BattleNumberManager> _numbers;
};
ENUM_NAMES(BattleBuffHandler::Style, AttackJump, AttackScaled, AttackScaledSlight, AttackScaledLarge, Heal, Buff)

class BattleBuffManager : public Component {
    COMPONENT(BattleBuffManager, Component)
public:
    bool IsBuffEffectExist(BuffEffectType buff) const;
    Sprite GetBuffIcon(BuffEffectType buff) const;    // null when it has none
    Sprite GetBuffGround(BuffEffectType buff) const;  // tells good from bad
    Sprite GetIcon(const BuffFrontData& buff) const;
    Sprite GetGround(const BuffFrontData& buff) const;

    // Whose end can be waited for; null when nothing is shown, as for buffs without words or icon.
    BattleNumberAnimHandler* DisplayBuff(const BuffFrontData& buff, Vector3 position);
    // Reserves a sign that is shown later.
    BattleBuffHandler* PresetBuff(BuffEffectType buff, Vector3 position);
    void ShowPresetBuffInfo(BattleBuffHandler* sign);

private:
    BattleBuffHandler* Preset(const BuffFrontData& buff, Vector3 position);

    Ref<BattleBuffHandler> _preset;
    Ref<SceneObject> _battleBuffParent;
    std::vector<Ref<BattleBuffHandler>> _battleBuffList;
    Inject<BuffDataLibrary> _buffLibrary;
    Inject<Pictures> _pictures;
    Inject<Layouts> _layouts;
};

}  // namespace ZVK::Battle
