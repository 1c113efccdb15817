#pragma once

#include "engine/Component.h"
#include "heroes/summoning/SummoningExtensions.h"

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

class Countdown;
class GachaMenuUiHandler;
class GameClock;
class HubFeatures;
class IconManager;
class InteractiveTutorialTarget;
class PlayerDataManager;
class SignalManager;
struct IItemCatalogue;
struct ISpriteLoader;

// A banner as large as the screen allows: its art, when it ends, and the buttons that draw from it. One that is paid
// with spirit points has a candle in their place.
class BigBannerView : public Component {
    COMPONENT(BigBannerView, Component)
public:
    void SetSummonData(std::shared_ptr<const Shared::SummonDataModel> summon);
    void Invalidate() { _isInvalid = true; }  // what the player can pay may have changed
    const std::string& SummonId() const { return _summonData->SummonId; }
    bool IsSpiritBanner() const;

    Ref<SceneObject> ChildFitter;  // its content, which is only there near the middle of the screen

protected:
    void OnCreate() override;
    void Update() override;

private:
    struct DrawButton {
        Ref<SceneObject> Root;
        Ref<Engine::Button> Button;
        Ref<Image> Icon;
        Ref<Text> Cost;
        Ref<SceneObject> Glow, Bonus;
        Ref<Text> BonusText;
        RECORD(DrawButton, Root, Button, Icon, Cost, Glow, Bonus, BonusText)
    };

    SummonCostData CostOf(Shared::SummonDrawType drawType) const;
    void Redraw();
    void ShowDrawButton(const DrawButton& button, Shared::SummonDrawType drawType);
    void ShowOwnedTickets();
    void ShowEndTime();
    void Draw(Shared::SummonDrawType drawType);
    Routine TellOpened();

    Ref<Image> _illustration;
    Ref<Text> _name, _description;
    Ref<SceneObject> _endContainer;
    Ref<Countdown> _availability;
    Ref<SceneObject> _highlightRoot;
    Ref<Text> _highlightText;
    Ref<Button> _openGachaRatePopup;

    Ref<SceneObject> _buttonContainer, _buttonCandleContainer;
    DrawButton _single, _tenfold;
    Ref<Button> _rollSpiritSummon;
    Ref<Text> _spiritGachaCost;
    Ref<Button> _playerResource;
    Ref<Image> _playerResourceIcon;
    Ref<Text> _playerResourceAmount;
    Ref<InteractiveTutorialTarget> _target, _targetMultiple;

    Inject<GachaMenuUiHandler> _menu;
    Inject<HubFeatures> _features;
    Inject<PlayerDataManager> _player;
    Inject<SignalManager> _signalManager;
    Inject<IItemCatalogue> _itemLibrary;
    Inject<IconManager> _iconManager;
    Inject<ISpriteLoader> _sprites;
    Inject<GameClock> _clock;

    std::shared_ptr<const Shared::SummonDataModel> _summonData;
    bool _isInvalid = false;
};

}  // namespace ZVK
