#pragma once

#include "data/player/PlayerBag.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "foundation/BaseUiHandler.h"
#include "heroes/mudra/MudraPopups.h"

namespace ZVK {

class ChronicleDataManager;
class HubFeatures;
class LevelCapView;
class MainMenuController;
class ZiviDetailUiHandler;

// The mudra of the hero on the hero's screen, with the one step that it can take next. After each step it closes, the
// screen celebrates, and it opens again.
class MudraDetailPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(MudraDetailPopupUiHandler, BasePopupUiHandler)
public:
    void ShowMudraDetail(const std::string& rosterId);
    // After a step: the screen shows it, then this opens again. Nothing happens when the player has left that hero.
    void Celebrate(const std::string& rosterId);
    void Cancel(Callback<> onHideAction) override { Close("SFX_ScreenBack", std::move(onHideAction)); }

protected:
    void OnCreate() override;

private:
    bool IsOnScreen(const std::string& rosterId) const;
    void ShowAgain(const std::string& rosterId);
    enum class ScreenType { Evolve, Rankup, Upgrade, Reroll };
    ScreenType NextStep() const;
    const Hero::HeroFrontDetail& Hero() const { return *_playerHeroes->HeroFrontDetails.Find(_rosterId)->get(); }

    void AskToEvolve();
    void Evolve(bool keepStats);
    void RankUp();
    void Upgrade();
    void AskToReroll();

    // Tells the player what he lacks, if anything.
    bool ResourcesSufficientCheck(const Shared::RewardDataModel* cost);
    // The end of a step: `tell` reports one that was taken.
    template <class Reply, class F>
    Answer<Reply> After(F tell);

    Ref<Text> _ziviNameText;
    Ref<InventoryItemView> _itemView;
    Ref<MudraStatsView> _stats;
    Ref<LocalizationObject> _mudraLvlText;  // with the tag "[level]"
    std::vector<Ref<LevelCapView>> _levelCapObjects;
    std::vector<Ref<Button>> _steps;  // by `ScreenType`
    Ref<Button> _backButton, _veil;

    Inject<MudraEvolvePopupUiHandler> _evolve;
    Inject<MudraRankupPopupUiHandler> _rankup;
    Inject<MudraRerollPopupUiHandler> _reroll;
    Inject<ZiviDetailUiHandler> _screen;
    Inject<Item::MudraLibrary> _mudraLibrary;
    Inject<Item::ItemDataLibrary> _items;
    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerBag> _playerBag;
    Inject<HubFeatures> _features;
    Inject<MainMenuController> _controller;
    Inject<ChronicleDataManager> _chronicles;
    std::string _rosterId;
    Mudra _mudra;
    bool _hasMovedOn = false;  // the player has opened something else since the last step
};

}  // namespace ZVK
