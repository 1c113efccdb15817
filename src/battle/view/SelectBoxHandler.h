#pragma once

#include "engine/widgets/Button.h"
#include "foundation/ActivitySignals.h"
#include "foundation/ScrollPageBase.h"
#include "records/Stats.h"

namespace Engine {
class DoubleTap;
class Image;
class ProgressBar;
}  // namespace Engine

namespace ZVK {
class HeroSpriteManager;
class IAudioManager;
class IconManager;
class InteractiveTutorialTarget;
class LocalizationObject;
class PlayerHeroes;
class SignalManager;
struct IHeroFrontLibrary;
struct ITutorialState;

struct SelectZiviToFormationSignal : ActivitySignal {
    explicit SelectZiviToFormationSignal(std::string id)
        : ActivitySignal(ActionType::SelectZivi, id), Id(std::move(id)) {}
    std::string Id;  // of the hero
};
struct DeselectZiviFromFormationSignal : ISignal {
    explicit DeselectZiviFromFormationSignal(std::string id) : Id(std::move(id)) {}
    std::string Id;
};
}  // namespace ZVK

namespace ZVK::Battle {

class BattleFormationManager;
class BattleRestrictionData;
class BattleSelection;
class EnemyDetailPopupInfoHandler;

struct SelectBoxInfo {
    std::string RosterId, HeroId;
    int Level = 0;
    bool ShowBar = false;
    float HealthRate = 1, EnergyRate = 1;
    bool Locked = false;       // a team given by the server holds the hero in its place
    bool IsTemporary = false;  // a guest
    Callback<const std::string&> HoldCompleteAction;

    static SelectBoxInfo Create(std::string rosterId, std::string heroId, int level,
        std::optional<float> healthRate = {}, std::optional<float> energyRate = {});
};

struct SelectBox_Model : GeneralItemModel {
    Hero::FactionType Faction{};
    SelectBoxInfo Info;
};

// A button that also answers when it is held.
class SelectBoxButtonHandler : public Button {
    COMPONENT(SelectBoxButtonHandler, Button)
public:
    Event<bool> OnHolding;  // the hold has begun, or ended
    Event<> OnHoldComplete;
    Event<> Refused;            // tapped while it doesn't answer
    bool IsHoldLocked = false;  // however long it is pressed, that is a tap

    void OnPress(const PointerEvent& event) override;
    void OnTap(const PointerEvent& event) override;
    void OnRelease() override;

protected:
    void Update() override;

private:
    static constexpr float InitialHoldDelay = 0.3f, HoldFinishDuration = 0.4f;
    enum class Hold { None, Begun, Confirmed, Complete } _hold = Hold::None;
    double _startHolding = 0;
    Inject<Time> _time;
};

// A hero that the player may take into battle. A tap puts it on the first free place, or takes it out again; held, it
// shows all about the hero. When it is made, it takes the place that the hero had last time.
class SelectBoxHandler : public Component {
    COMPONENT(SelectBoxHandler, Component)
public:
    void InitializeView(const SelectBox_Model& model, bool requireMajorChanges);
    void InvokeSelectHero() { _selectButton->Clicked(); }
    void PutOn(int slot);  // a free one
    void EnableOverlay();
    void DisableOverlay();

    const std::string& RosterId() const { return _info.RosterId; }
    bool IsInFormation() const;

protected:
    void OnCreate() override;

private:
    void SelectHero(std::optional<int> slot = {});
    void RestorePlace();
    void ShowRarity(int rarity);
    void ShowMarks();

    Ref<Image> _backgroundImage, _heroImage, _factionImage, _frameImage;
    Ref<SceneObject> _overlay, _selectedMark, _lockMark, _barContainer, _skinMark, _guestMark, _holdMark;
    Ref<SelectBoxButtonHandler> _selectButton;
    std::vector<Ref<Image>> _starImages;
    Ref<LocalizationObject> _levelText;  // with the tag "[level]"
    Ref<ProgressBar> _healthSlider, _energySlider;
    Optional<Image> _sigilImage;  // behind the faction's icon
    Optional<Image> _factionGround;
    Optional<InteractiveTutorialTarget> _tutorialTarget;

    SelectBoxInfo _info;
    double _selectedAt = -1;
    bool _isTapLocked = false;
    Inject<IAudioManager, Maybe> _audioManager;
    Inject<IHeroFrontLibrary> _heroLibrary;
    Inject<BattleSelection> _selection;
    Inject<BattleFormationManager> _formation;
    Inject<IconManager> _icons;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<SignalManager> _signalManager;
    Inject<BattleRestrictionData> _restrictions;
    Inject<HeroSpriteManager> _heroSprites;
    Inject<EnemyDetailPopupInfoHandler> _enemyPopup;
    Inject<ITutorialState, Maybe> _tutorial;
    Inject<DoubleTap> _doubleTap;
};

// Shows only the heroes of one faction; None shows all.
struct FactionFilter : IFiltererBase<SelectBox_Model> {
    explicit FactionFilter(Hero::FactionType faction) : Faction(faction) {}
    Hero::FactionType Faction;
    bool IsPassedFilter(const SelectBox_Model& model) const override {
        return Faction == Hero::FactionType::None || model.Faction == Faction;
    }
};

class SelectBoxList : public ScrollPageBase<SelectBoxHandler, SelectBox_Model> {
    COMPONENT(SelectBoxList, Component)
public:
    bool IsOverlayActive = false;  // the party is full: whoever isn't in it can't be chosen
    template <class F>
    void ForEachBox(F call) {
        for (const SelectBox_Model& model : ModelList())
            if (SelectBoxHandler* box = Find(model.UniqueKey)) call(*box);
    }

protected:
    void OnViewInstantiated(SelectBoxHandler& box) override;
};

}  // namespace ZVK::Battle
