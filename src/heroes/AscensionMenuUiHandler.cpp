#include "heroes/AscensionMenuUiHandler.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/widgets/Arranger.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/TellOpened.h"
#include "foundation/WhileShown.h"
#include "heroes/AscensionMaterialSelectUiHandler.h"
#include "heroes/AscensionPopups.h"
#include "heroes/AscensionSignals.h"
#include "heroes/AscensionViews.h"
#include "heroes/CompendiumUiHandler.h"
#include "heroes/HeroFeatures.h"
#include "views/IconManager.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(AscensionMenuUiHandler,
    FIELDS(_filters, _ziviViewParent, _cards, _ziviViewScrollRect, _nobody, _header, _ziviNameText, _ziviElementImage,
        _ziviTypeImage, _ascensionMaterialSlots, _ascensionMaterialSlider, _ascensionFuseButton, _backButton,
        _ascensionInformationButton, _viewButton),
    EVENTS(AnimEventShowFuseResult))

namespace {

constexpr std::string_view LessonId = "ftue15_zivisynth", LessonHero = "083";

}  // namespace

// ---- Opening and closing

void AscensionMenuUiHandler::Initialize() { _features->Add(HubFeature::Ascension, this); }

void AscensionMenuUiHandler::GetNotification(Callback<int> answer) {
    auto isReady = [this](const auto& recipe) { return _altar->IsPlayerHasEnoughMaterial(*recipe); };
    answer(std::ranges::any_of(_altar->FusionRecipeList(), isReady) ? 1 : 0);
}

void AscensionMenuUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    for (const ToggleFilter& filter : _filters)
        filter.Toggle->Changed.Add(On([this, &filter](bool isOn) {
            if (!isOn) return;
            if (_audioManager) _audioManager->PlaySfx("SFX_ZiviFactionFilter");
            ShowFilter(filter);
        }));
    _backButton->Clicked.Add(On(&AscensionMenuUiHandler::Close));
    _ascensionFuseButton->Clicked.Add(On([this] {
        if (!_isAllowingInput) return;
        if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
        _confirmation->ShowConfirmationPopup();
    }));
    _ascensionInformationButton->Clicked.Add(
        On([this] { _signalManager->Fire(ShowInformationSignal(InformationType::Zivi_Synth)); }));
    _viewButton->Clicked.Add(On([this] {
        if (!_isAllowingInput) return;
        std::string heroId = _altar->CurrentFusionGoal()->HeroId;
        CloseScreen(On([this, heroId] { _compendium->Display(heroId, SubMenu::Ascension); }));
    }));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, &AscensionMenuUiHandler::TakeChangedHeroes);
    WhileShown<HeroLendingUpdatedSignal>(*_signalManager, this, &AscensionMenuUiHandler::TakeChangedHeroes);
    _signalManager->Subscribe<InteractiveTutorialFinishSignal>(
        this, [this](const InteractiveTutorialFinishSignal& signal) {
            if (signal.TutorialID == LessonId && IsActiveAndEnabled()) DisplayAvailableRecipes();
        });
}

void AscensionMenuUiHandler::Open(const std::string& heroId) {
    _altar->ResetFusionData();  // there are no places to be put away yet
    Show();
    _isAllowingInput = true;
    SetGoal(nullptr);
    DisplayAvailableRecipes();
    ShowRecipe(heroId);
}

void AscensionMenuUiHandler::ShowRecipe(const std::string& heroId) {
    auto wanted = std::ranges::find(_recipes, heroId, [](const RecipeCard& card) { return card.Recipe->HeroId; });
    if (wanted != _recipes.end()) Choose(wanted->Recipe);
}

void AscensionMenuUiHandler::OnEnable() { StartRoutine(TellOpened(_signalManager.get(), "zivi_synth_screen")); }

// The back key first gives up the recipe.
void AscensionMenuUiHandler::OnBackButtonPressed() {
    if (_isAllowingInput && _altar->CurrentFusionGoal())
        SetGoal(nullptr);
    else
        Close();
}

void AscensionMenuUiHandler::Close() {
    if (_isAllowingInput) CloseScreen();
}

// ---- The recipes

void AscensionMenuUiHandler::DisplayAvailableRecipes() {
    _recipes.clear();
    auto step = _tutorialManager->CurrentDialogue;
    bool isLesson = _tutorialManager->IsTutorialInProgress() && step && step->ID.starts_with(LessonId);
    for (const auto& recipe : _altar->FusionRecipeList()) {
        if (isLesson && recipe->HeroId != LessonHero) continue;
        if (auto hero = _heroes->TryGetHeroFrontData(recipe->HeroId))
            _recipes.push_back({recipe, hero, nullptr, _altar->IsPlayerHasEnoughMaterial(*recipe)});
        else
            Log::Error("HeroId {} Data Not Found", recipe->HeroId);
    }
    // First those that can be made: the rarest, and of equal ones the latest.
    auto isReady = [](const RecipeCard& card) { return card.IsReady; };
    auto rest = std::ranges::stable_partition(_recipes, isReady).begin();
    std::reverse(_recipes.begin(), rest);
    std::stable_sort(_recipes.begin(), rest,
        [](const RecipeCard& a, const RecipeCard& b) { return a.Hero->HeroData.Star > b.Hero->HeroData.Star; });

    _cards.Show(_recipes.size(), [this](ZiviListView& card, size_t place) {
        RecipeCard& recipe = _recipes[place];
        recipe.Card = &card;
        card.Init(*recipe.Hero, 0, On([this, chosen = recipe.Recipe] {
            // While one is chosen, the others rest.
            const auto& goal = _altar->CurrentFusionGoal();
            if (!_isAllowingInput) return;
            if (!goal || goal == chosen) Choose(goal ? nullptr : chosen);
        }));
        card.LevelRoot->SetActive(false);
        card.InitOnSpawned(ZiviViewSelectionType::Golden);
    });
    MarkCards();
    _filters.front().Toggle->SetOnQuietly(true);
    _nobody->SetActive(_recipes.empty());
    _ziviViewScrollRect->SetVerticalPosition(1);
}

void AscensionMenuUiHandler::MarkCards() {
    const auto& goal = _altar->CurrentFusionGoal();
    for (const RecipeCard& card : _recipes) {
        bool isGoal = card.Recipe == goal;
        card.Card->SetSelected(isGoal);
        card.Card->Notification->SetActive(card.IsReady && !isGoal);
        if (goal && !isGoal)
            card.Card->SetColorDark();
        else
            card.Card->SetColorNormal();
    }
}

void AscensionMenuUiHandler::ShowFilter(const ToggleFilter& filter) {
    bool isAny = false;
    for (const RecipeCard& recipe : _recipes) {
        const Hero::HeroData& hero = recipe.Hero->HeroData;
        bool isOfFaction = filter.Faction == Hero::FactionType::None || filter.Faction == hero.Faction;
        bool isMeant = isOfFaction && filter.MinRarity <= hero.Star && hero.Star <= filter.MaxRarity;
        recipe.Card->Object().SetActive(isMeant);
        isAny |= isMeant;
    }
    _nobody->SetActive(!isAny);
    _listBefore = 1;
    _ziviViewScrollRect->SetVerticalPosition(_listBefore);
}

void AscensionMenuUiHandler::Choose(const AltarDataManager::Recipe& recipe) {
    std::string heroId = (recipe ? recipe : _altar->CurrentFusionGoal())->HeroId;
    SetGoal(recipe);
    _signalManager->Fire(StartZiviSyncSignal(heroId));
}

void AscensionMenuUiHandler::SetGoal(AltarDataManager::Recipe recipe) {
    bool wasShown = _altar->CurrentFusionGoal() != nullptr;
    _altar->SetFusionMaterialData(recipe);
    MarkCards();
    for (size_t i = 0; i < _ascensionMaterialSlots.size(); ++i) {
        AscensionSlotHandler& slot = *_ascensionMaterialSlots[i];
        bool isNeeded = recipe && i < recipe->Materials.size();
        slot.InitMaterialSlot(isNeeded ? recipe->Materials[i] : nullptr, On([this, &slot] { OpenMaterials(slot); }));
    }

    const Hero::HeroFrontData* hero = recipe ? _heroes->TryGetHeroFrontData(recipe->HeroId) : nullptr;
    _header->SetActive(hero != nullptr);
    _stage->ShowGoal(hero);
    if (hero) {
        _ziviNameText->SetValue(Hero::DisplayName(*hero));
        _ziviElementImage->Shown = _iconManager->GetFactionIcon(hero->HeroData.Faction);
        _ziviTypeImage->Shown = _iconManager->GetClassIcon(hero->HeroData.Class);
    }
    UpdateProgress();
    if (wasShown == (recipe != nullptr)) return;
    if (recipe) {
        _listBefore = _ziviViewScrollRect->Position().Y;
        ShowRowOf(recipe);
    } else {
        _ziviViewScrollRect->SetVerticalPosition(_listBefore);
    }
    Animator::Trigger(Object().Get<Animator>(), recipe ? "ShowSlot" : "HideSlot");
    _signalManager->Fire(FusionGoalDataChangeSignal());
}

// At the top, where it stays in sight beside the places.
void AscensionMenuUiHandler::ShowRowOf(const AltarDataManager::Recipe& recipe) {
    auto chosen = std::ranges::find(_recipes, recipe, &RecipeCard::Recipe);
    auto first = std::ranges::find_if(_recipes, [](const RecipeCard& card) { return card.Card->Object().IsActive(); });
    if (chosen == _recipes.end() || first == _recipes.end()) return;
    float way = _ziviViewParent->Size().Y - _ziviViewScrollRect->Object().Size().Y;
    float below = CornerOf(chosen->Card->Object()).Y - CornerOf(first->Card->Object()).Y;
    if (way > 0) _ziviViewScrollRect->SetVerticalPosition(1 - below / way);
}

// ---- The places

void AscensionMenuUiHandler::OpenMaterials(AscensionSlotHandler& slot) {
    if (!_isAllowingInput) return;
    _materials->ShowMaterialSelection(*slot.Material(), On([this, &slot] {
        slot.UpdateMaterialSlot();
        UpdateProgress();
    }));
}

// The server may have corrected who is there. While heroes are being joined, they may be gone.
void AscensionMenuUiHandler::TakeChangedHeroes() {
    if (!_isAllowingInput) return;
    _altar->DropLostHeroes();
    for (RecipeCard& card : _recipes) card.IsReady = _altar->IsPlayerHasEnoughMaterial(*card.Recipe);
    MarkCards();
    for (const auto& slot : _ascensionMaterialSlots)
        if (slot->Material()) slot->UpdateMaterialSlot();
    UpdateProgress();
    _materials->TakeChangedHeroes();
    if (!_ascensionFuseButton->Object().IsActive()) _confirmation->Withdraw();
}

void AscensionMenuUiHandler::UpdateProgress() {
    const auto& goal = _altar->CurrentFusionGoal();
    auto done = std::ranges::count_if(_ascensionMaterialSlots, [](const auto& slot) { return slot->IsDone(); });
    float progress = goal ? static_cast<float>(done) / static_cast<float>(goal->Materials.size()) : 0;
    _ascensionMaterialSlider->SetValue(progress);
    _ascensionMaterialSlider->Object().SetActive(goal && progress < 1);
    _ascensionFuseButton->Object().SetActive(goal && progress >= 1);
}

// ---- The fusion

void AscensionMenuUiHandler::StartFuseAnimation() {
    _isAllowingInput = false;
    Animator::Trigger(Object().Get<Animator>(), "FuseGlow");
}

void AscensionMenuUiHandler::AnimEventShowFuseResult() { StartRoutine(ShowResult()); }

// In the light that hides it the screen goes back to its beginning, which is what the result leaves behind.
Routine AscensionMenuUiHandler::ShowResult() {
    SetGoal(nullptr);
    DisplayAvailableRecipes();
    co_await NextFrame();  // the clip goes on
    co_await NextFrame();  // and has been drawn
    _confirmation->ShowFuseResults();
}

void AscensionMenuUiHandler::OnFuseZiviComplete() {
    _isAllowingInput = true;
    TakeChangedHeroes();
    Animator::Trigger(Object().Get<Animator>(), "Fade In");
    _signalManager->Fire(ButtonClickedSignal("fusion_success_continue_button"));
}

}  // namespace ZVK
