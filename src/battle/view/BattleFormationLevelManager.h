#pragma once

#include "engine/Component.h"
#include "engine/Pictures.h"

namespace Engine {
class Image;
class Layouts;
class Text;
}  // namespace Engine
namespace ZVK {
class IconManager;
class PlayerHeroes;
}  // namespace ZVK
namespace ZVK::Hero {
enum class FactionType;
}

namespace ZVK::Battle {

using namespace Engine;

class BattleAvatar;
class BattleFormationData;
class BattleFormationManager;
struct IBattleDataManager;

// The tag over a hero of the formation: its power, its faction, and a lock for whoever can't be moved.
class BattleFormationLevelHandler : public Component {
    COMPONENT(BattleFormationLevelHandler, Component)
public:
    void InitBattleFormationLevel(int battleIndex, int combatPower, Sprite faction, Vector3 position,
        Hero::FactionType factionType, bool isLocked);
    void ResetBattleFormationLevel();

    int BattleIndex = -1;  // -1 while it is free
    bool IsLocked = false;

private:
    Ref<Text> _combatPowerText;
    Ref<Image> _factionImage;
    std::vector<Ref<Image>> _outlineImages;
    Ref<SceneObject> _lockIndicator;
    Color _fireElementColor, _waterElementColor, _windElementColor, _earthElementColor, _sunElementColor,
        _moonElementColor;
};

// Keeps such a tag over every hero whose figure is there.
class BattleFormationLevelManager : public Component {
    COMPONENT(BattleFormationLevelManager, Component)
public:
    void Init();
    void SetupFormationPowerTag(int battleSlot, BattleAvatar* avatar);
    void RevalidateAllFormationPowerTag();
    void ResetAndDisableAllFormationPowerTag();
    void SetFormationPowerTagHandlerActiveState(int battleSlot, bool isActive);

private:
    using Pool = std::vector<Ref<BattleFormationLevelHandler>>;
    void OnZiviFormationChanged();
    BattleFormationLevelHandler& GetFormationPowerTagHandler(int battleSlot);

    Ref<BattleFormationLevelHandler> _template;
    Ref<SceneObject> _tagContainer;
    Pool _leftSideTags, _rightSideTags;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<IBattleDataManager> _battleManager;
    Inject<BattleFormationManager> _formation;
    Inject<BattleFormationData> _formationData;
    Inject<IconManager> _icons;
    Inject<Layouts> _layouts;
};

}  // namespace ZVK::Battle
