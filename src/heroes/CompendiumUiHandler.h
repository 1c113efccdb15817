#pragma once

#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"
#include "hub/HubSignals.h"

namespace Engine {
class Button;
class Text;
class Toggle;
}  // namespace Engine

namespace ZVK {

class AscensionMenuUiHandler;
class ChronicleDataManager;
class ChronicleMarks;
class ChronicleMudraClaimUIHandler;
class ChronicleSegmentListUIHandler;
class CompendiumMaterialsView;
class HeroSpriteManager;
class HeroSummaryView;
class LocalSettingsUtility;
class MainMenuController;
class PlayerHeroes;
class PlayerProgress;
class SecondaryStatPopupView;
class ZiviDetailCharHandler;
class ZiviListUiHandler;
struct Landing;

namespace Hero {
class FrontDetailBuilder;
class HeroDataLibrary;
struct HeroFrontData;
}  // namespace Hero

// The page of one hero in the compendium, fully grown, whether the player has it or not. The arrows lead through all
// who can be collected; going back leads to where the page was opened. Heroes with a chronicle have a second page for
// it.
class CompendiumUiHandler : public BaseScreenUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(CompendiumUiHandler, BaseScreenUiHandler)
public:
    void Initialize() override;

    void Open(const std::string& heroId) override;        // his chronicle; without a hero, the list of all
    void GetNotification(Callback<int> answer) override;  // heroes whose chronicle the player hasn't seen

    void Display(const std::string& heroId, SubMenu origin);
    // Those who can be collected: the rarest first, then by number.
    const std::vector<std::string>& HeroIds();
    void OnBackButtonPressed() override;

protected:
    std::string_view OpenSound() const override { return "SFX_ZiviSelectList"; }
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Step(int by);
    void DisplayHero(const Hero::HeroFrontData& hero);
    void SetButtons(bool areInteractable);

    void ShowTabs();
    void ShowStory(bool isOn);
    void DisplayChronicle();

    Ref<HeroSummaryView> _summary;
    Ref<ZiviDetailCharHandler> _stage;
    Ref<Text> _ziviInfo;
    Ref<SceneObject> _unknown;  // the player has never had it
    // From the altar it is seen as the goal of a recipe.
    std::vector<Ref<SceneObject>> _mainUiGOList, _synthUiGOList;
    Ref<CompendiumMaterialsView> _materials;
    Ref<Button> _backButton, _prevButton, _nextButton, _openSecondaryStat, _touch;

    Ref<SceneObject> _tabs, _storyBadge;
    Ref<Toggle> _statToggle, _storyToggle;
    bool _isLedToStory = false;  // by the way here, which analytics knows
    Ref<Button> _storyLockButton;
    std::vector<Ref<SceneObject>> _statOnly;
    Ref<ChronicleSegmentListUIHandler> _chronicle;

    Inject<ZiviListUiHandler> _list;
    Inject<ChronicleMudraClaimUIHandler> _mudraClaim;
    Inject<ChronicleDataManager> _chronicles;
    Inject<ChronicleMarks> _marks;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<AscensionMenuUiHandler> _ascension;
    Inject<SecondaryStatPopupView> _stats;
    Inject<MainMenuController> _controller;
    Inject<HubFeatures> _features;
    Inject<PlayerProgress> _playerProgress;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<Hero::HeroDataLibrary> _heroes;
    Inject<Hero::FrontDetailBuilder> _builder;
    Inject<HeroSpriteManager> _sprites;
    Inject<Landing> _landing;

    std::vector<std::string> _ids;
    std::string _heroId;
    SubMenu _originMenu = SubMenu::Compendium;
    bool _isFromChronicles = false;  // from the list of them, which waits for the player
    bool _isFromAscension = false;   // the next one to be opened, since a battle lay between
};

}  // namespace ZVK
