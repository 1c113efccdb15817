#include "heroes/summoning/GachaPopupUiHandler.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Animator.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/ActivitySignals.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/Scheduler.h"
#include "foundation/ShareSignals.h"
#include "heroes/summoning/GachaMenuUiHandler.h"
#include "heroes/summoning/GachaResultUiHandler.h"
#include "hub/MainMenuController.h"
#include "views/IconManager.h"

namespace ZVK {

DEFINE_COMPONENT(GachaPopupUiHandler,
    FIELDS(_summonAnimator, _ziviIconImages, _ziviIconSmallImage, _characterName, _characterClass, _characterElement,
        _characterElementBackground, _characterRarityStars, _lights, _buttonAcceptGacha, _skipAllButton,
        _autoNextButton),
    EVENTS(AnimEventOnFadeInCompleted, AnimEventAnywhereButtonInvokeNothing, AnimEventAnywhereButtonInvokeNext,
        AnimEventAutoNext, StarShow))

void GachaPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _buttonAcceptGacha->Clicked.Add(On([this] {
        _signalManager->Fire(ButtonClickedSignal("accept_gacha"));
        GoOn();
    }));
    _skipAllButton->Clicked.Add(On([this] {
        ShowResults();
        _signalManager->Fire(ButtonClickedSignal("skip_all_gacha"));
    }));
    _autoNextButton->Changed.Add(On([this](bool isOn) {
        if (isOn) GoOn();
        _signalManager->Fire(ButtonClickedSignal("auto_next_toggle"));
    }));
    _signalManager->Subscribe<StartScreenshotSignal>(this, [this](const StartScreenshotSignal& share) {
        if (share.ButtonID != "SINGLE_GACHA_SHARE" || !_currentDisplayedZivi || !IsActiveAndEnabled()) return;
        const auto& hero = _currentDisplayedZivi->HeroData;
        _signalManager->Fire(ShareZiviSignal(hero.Name, hero.Star, "default", "single_Summon"));
        Log::Info("Share Analytics : Share_Zivi ( {} , {} , default , single_Summon)", hero.Name, hero.Star);
    });
}

void GachaPopupUiHandler::DisplayGacha(GachaType gachaType, const Heroes& heroes, int beforeGachaZiviCount) {
    if (heroes.empty()) return;
    _currentGachaType = gachaType;
    _ziviRostersToShow = heroes;
    _beforeGachaZiviCount = beforeGachaZiviCount;
    _popupIdx = 0;
    _isOver = false;
    Show();
    _autoNextButton->SetOnQuietly(false);
    _autoNextButton->SetInteractable(!_tutorialManager->IsTutorialInProgress());
    ShowNext();
}

// ---- One after the other

// Those that this client doesn't know yet have nothing to show.
void GachaPopupUiHandler::ShowNext() {
    while (_popupIdx < _ziviRostersToShow.size())
        if (auto hero = _heroFrontLibrary->TryGetHeroFrontData(_ziviRostersToShow[_popupIdx++]->HeroId))
            return Present(*hero);
    ShowResults();
}

void GachaPopupUiHandler::Present(const Hero::HeroFrontData& hero) {
    constexpr int MiddleGroundRarity = 4;
    const auto& data = hero.HeroData;
    _currentDisplayedZivi = &hero;
    _phase = Phase::FadingIn;
    _isEager = false;
    if (_audioManager) _audioManager->PlaySfx("SFX_ScreenGacha");

    _characterName->SetValue(Hero::DisplayName(hero));
    _characterElement->Shown = _iconManager->GetFactionIcon(data.Faction);
    _characterElementBackground->Shown = _iconManager->GetSigilElementIcon(data.Faction);
    _characterClass->Shown = _iconManager->GetClassIcon(data.Class);
    _starCount = IconManager::StarCount(data.Star);
    _iconManager->ShowStars(_characterRarityStars, data.Star);
    LoadFigures(hero);

    int grade = data.Star < MiddleGroundRarity ? 0 : data.Star == MiddleGroundRarity ? 1 : 2;
    for (int i = 0; const auto& light : _lights) light->SetActive(i++ == grade);
    _summonAnimator->SetInt("Grade", grade);
    _summonAnimator->SetTrigger("Fade In");
}

void GachaPopupUiHandler::LoadFigures(const Hero::HeroFrontData& hero) {
    auto show = [this, &hero](const std::vector<Ref<Image>>& images) -> Callback<Sprite> {
        for (const auto& image : images) image->SetEnabled(false);
        return On([this, &hero, images](Sprite figure) {
            if (_currentDisplayedZivi != &hero) return;
            for (const auto& image : images) {
                image->Shown = figure;
                image->SetEnabled(true);
            }
        });
    };
    auto tell = [this, &hero](const char* what) -> Callback<BundleError> {
        return On([&hero, what](
                      BundleError) { Log::Warning("{} : {} ({})", what, hero.HeroData.Name, hero.HeroData.HeroId); });
    };
    _heroSpriteManager->LoadGachaSSprite(&hero, show({_ziviIconSmallImage}), tell("LoadGachaSprite Error"));
    _heroSpriteManager->LoadGachaLSprite(&hero, show(_ziviIconImages), tell("LoadDetailSprite Error"));
    auto visual = _heroFrontLibrary->GetHeroVisualData(hero.DefaultSkinAssetId, false);
    if (!visual) return;
    auto place = [](SceneObject& stand, Vector2 offset, Vector3 scale) {
        stand.SetPosition({offset.X, offset.Y, 0});
        stand.SetScale(scale);
    };
    const auto& look = visual->AppearanceData;
    place(*_ziviIconSmallImage->Object().Parent(), look.SummonDetailSmallOffset, look.SummonDetailSmallScaling);
    place(*_ziviIconImages.front()->Object().Parent(), look.SummonDetailBigOffset, look.SummonDetailBigScaling);
}

void GachaPopupUiHandler::AnimEventOnFadeInCompleted() {
    _phase = Phase::Waiting;
    if (_isEager || _autoNextButton->IsOn()) Reveal();
}

void GachaPopupUiHandler::Reveal() {
    _phase = Phase::Revealing;
    if (_audioManager) _audioManager->PlaySfx("SFX_AppSummon");
    _summonAnimator->SetTrigger("Reveal");
}

void GachaPopupUiHandler::AnimEventAutoNext() {
    if (_autoNextButton->IsOn()) GoOn();
}

void GachaPopupUiHandler::GoOn() {
    if (_isOver) return;
    if (_phase == Phase::FadingIn) _isEager = true;
    if (_phase == Phase::Waiting) return Reveal();
    if (_phase != Phase::Revealed) return;
    if (_audioManager) _audioManager->PlaySfxSingle("SFX_ButtonAccept");
    ShowNext();
}

void GachaPopupUiHandler::StarShow(float index) {
    int star = static_cast<int>(index);
    if (star <= _starCount && _audioManager) _audioManager->PlaySfx(Format("{0}_{1}", "SFX_Gacha_Star", star));
}

// ---- All together

void GachaPopupUiHandler::ShowResults() {
    constexpr float ResultsFadeIn = 0.35f;
    if (std::exchange(_isOver, true)) return;
    if (_audioManager) _audioManager->PlaySfx("SFX_AppSummonResult");
    _currentDisplayedZivi = nullptr;
    _results->ShowGachaResult(_currentGachaType, _ziviRostersToShow, On([this] {
        if (Object().IsActive()) GiveWay({});
        CheckCapacity();
    }));
    // It stays behind them until they stand, or are sent away, or the screen below would flash up.
    _scheduler->AddScheduledAction(ResultsFadeIn, On([this] {
        if (_isOver) Hide();
    }));
}

// Heroes without a place have gone to the inbox.
void GachaPopupUiHandler::CheckCapacity() {
    int count = _beforeGachaZiviCount + static_cast<int>(_ziviRostersToShow.size());
    if (_player->Player().Heroes.Capacity >= count) return;
    _signalManager->Fire(
        ShowChoicePopupSignal("popup.gacha_result_exceed_zivi_capacity", {}, On(&GachaPopupUiHandler::GoToInbox)));
}

void GachaPopupUiHandler::GoToInbox() {
    _signalManager->Fire(SummonsToInboxSignal());
    _menu->SetOnHideAction(On([this] {
        _mainMenuController->ShowMainMenu(MainTabScreen::Campaign);
        _features->Open(HubFeature::Mail);
    }));
    _menu->Hide();
}

}  // namespace ZVK
