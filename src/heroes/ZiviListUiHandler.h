#pragma once

#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"
#include "views/ZiviListView.h"

namespace Engine {
class Text;
class Toggle;
}  // namespace Engine

namespace ZVK {

class AltarDataManager;
class AltarInfoPopupUiHandler;
class AnalyticDataManager;
class DisplayPlayerDataHandler;
class MainMenuController;
class NoticeTooltipUIHandler;
class ZiviDetailUiHandler;
struct ILentHeroes;

struct ExpandZiviCapacitySuccessSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_StorePurchaseIap"; }
};

// The heroes' tab of the main menu: all that the player owns, by faction. On its second page, the altar, a tap picks
// heroes to be retired in place of opening them. The third is the compendium, where all heroes of the game are.
class ZiviListUiHandler : public BaseUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(ZiviListUiHandler, BaseUiHandler)
public:
    void Initialize() override;

    void Open(const std::string& rosterId) override;  // a hero's screen, over the list as it was left
    void GetNotification(Callback<int> answer) override;

    void Show() override;
    void OnBackButtonPressed() override;
    // Hides once the screen has come in over it. Until then a quick second tap is still one on the card, not on
    // whatever has come up there.
    void HideBelow(BaseUiHandler& screen);
    // These leave the current tab for a page of this one.
    void OpenAltar() { OpenPage(_toggleAltar); }
    void OpenCompendium() { OpenPage(_toggleCompendium); }

    // For the altar's popup.
    const std::vector<std::string>& ZiviSoldIds() const { return _ziviSoldIds; }  // in the order of picking
    void RefreshZiviList();                                                       // after heroes have come or gone

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    struct ToggleFilter {
        Hero::FactionType Faction = Hero::FactionType::None;
        Ref<Engine::Toggle> Toggle;
        RECORD(ToggleFilter, Faction, Toggle)
    };

    void ShowFiltered();
    void ShowListFilter();  // and tells of it
    void UpdateZiviCapacityLabel();
    void TellPage();
    Routine HideWhenCovered(Ref<BaseUiHandler> screen);

    void OpenPage(const Ref<Toggle>& page);
    void ShowPage();
    void OnViewClick(int place);
    void Pick(const std::string& rosterId);
    void SetPicked(const std::string& rosterId, bool isPicked);
    void ClearPicked();

    void AskForCapacity();
    void BuyZiviCapacity(const Callback<>& done);

    Ref<Text> _textTotalZivi;
    Ref<Button> _openZiviCapacity;
    std::vector<ToggleFilter> _elementFilterList;  // the first one is for all
    Ref<ScrollPage_ZiviListView> _ziviListScroll;
    Ref<SceneObject> _notFoundTooltip;
    Ref<NoticeTooltipUIHandler> _noticeTooltip;
    Ref<Toggle> _toggleZiviList, _toggleAltar, _toggleCompendium;
    Ref<Button> _sellZivi, _buttonLockCompendium;
    Ref<SceneObject> _compendiumNotification;
    std::vector<Ref<SceneObject>> _ownedOnly, _altarOnly, _compendiumOnly;

    Inject<AltarInfoPopupUiHandler> _altar;
    Inject<AltarDataManager> _altarData;
    Inject<ZiviDetailUiHandler> _detail;
    Inject<MainMenuController> _controller;
    Inject<HubFeatures> _features;
    Inject<DisplayPlayerDataHandler> _playerPanel;
    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerProgress> _playerProgress;
    Inject<AnalyticDataManager> _analytics;
    Inject<ILentHeroes> _lent;
    Inject<SignalManager> _signalManager;
    Inject<IAudioManager, Maybe> _audioManager;

    std::vector<std::shared_ptr<const FilterZiviListView>> _filters;  // of the toggles
    size_t _currentFilter = 0;
    bool _keepsFilter = false;  // a hero was opened, from which the player comes back
    Ref<Toggle> _firstPage;     // when it is shown next; the list itself otherwise
    std::vector<std::shared_ptr<Shared::HeroRosterData>> _listed;  // the best first, or last at the altar
    std::vector<std::string> _ziviSoldIds;
};

}  // namespace ZVK
