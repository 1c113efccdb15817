#pragma once

#include "battle/view/BattleViewTypes.h"
#include "engine/Component.h"
#include "engine/Pictures.h"
#include "foundation/BaseUiHandler.h"
#include "simulation/HeroSpeed.h"

namespace Engine {
class Animator;
class Image;
class Layouts;
class Text;
class Tweens;
}  // namespace Engine

namespace ZVK {
class HeroSpriteManager;
struct IHeroFrontLibrary;
class PlayerHeroes;
}  // namespace ZVK

namespace ZVK::Battle {

using namespace Engine;

class BattleViewHeroState;
class FrontBattleInfo;
struct BattleViewSettings;
struct IBattleDataManager;

// A hero's face in a rim of its side's colour: in the order of turns, and beside the names of skills.
class TurnBoxHandler : public Component {
    COMPONENT(TurnBoxHandler, Component)
public:
    void Setup(int avatarIndex, Sprite icon, Color rimColor, bool applyTeamColorToRim);
    void Setup(int roundNumber);
    void ShowIcon(Sprite icon);
    void SetVisibility(bool isVisible);
    int AvatarIndex() const { return _avatarIndex; }

    void AnimSetTriggerDefault();
    void AnimSetTriggerActiveTurn(int index, bool turnIsSkill);
    void AnimSetTriggerEnergy(int index, bool energyFull);

private:
    void Reset(bool isRound);
    void Trigger(const char* name);
    void ShowFaction(int slot);

    bool _isActiveTurnBox = false;  // the large one of whoever acts now
    Optional<Image> _ornament, _rimImage;
    Ref<Image> _iconImage;
    Optional<Image> _groundImage;
    std::vector<Sprite> _factionGrounds;  // by faction, first for heroes without one
    Optional<Text> _roundText;
    std::vector<Ref<SceneObject>> _activeByDefault, _activeIfRoundNumber;
    Optional<Animator> _animator;
    int _avatarIndex = -1;
    bool _isCurrentlyVisible = true;
    Inject<Tweens> _tweens;
    Inject<IBattleDataManager> _battleManager;
    Inject<IHeroFrontLibrary> _heroes;
    Inject<const BattleViewSettings> _settings;
};

// Who acts now, and who comes next.
class TurnDisplayHandler : public Component {
    COMPONENT(TurnDisplayHandler, Component)
public:
    void Init(const FrontBattleInfo& battleInfo, BattleViewHeroState& heroState);
    void ShowNextTurn(int curActorIdx, std::span<const HeroSpeed> curSpeedList);
    void EndRound();
    void SetupBox(TurnBoxHandler& box, int number, bool isRoundHandler);
    const std::map<int, Sprite>& HeroTurnIconDictionary() const { return _battleCharIconsDict; }

private:
    bool IsSkillReady(int slot) const;
    TurnBoxHandler& TakeBox();

    Ref<BaseUiHandler> _tray;  // comes with the first turn
    Ref<TurnBoxHandler> _activeTurnBox, _template;
    Ref<SceneObject> _queueParent, _poolParent;
    std::map<int, Sprite> _battleCharIconsDict;  // by slot, as they arrive
    std::vector<Ref<TurnBoxHandler>> _pooledBoxes;
    std::map<int, Ref<TurnBoxHandler>> _boxDict;  // by slot
    BattleViewHeroState* _battleViewHeroState = nullptr;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<IBattleDataManager> _battleManager;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
    Inject<const BattleViewSettings> _battleViewSettings;
    Inject<HeroSpriteManager> _heroSpriteManager;
    Inject<Layouts> _layouts;
    Inject<Tweens> _tweens;
};

}  // namespace ZVK::Battle
