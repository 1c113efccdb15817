#include "social/rental/RentHeroMainUiHandler.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/LentHeroes.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Time.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Toggle.h"
#include "foundation/GameClock.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/WhileShown.h"
#include "social/friends/FriendDataManager.h"
#include "social/friends/FriendListUiHandler.h"
#include "social/rental/HeroRentalDataManager.h"
#include "social/rental/LentHeroViews.h"
#include "social/rental/RentalPopups.h"
#include "social/rental/RentalSignals.h"
#include "views/Countdown.h"
#include "views/ZiviListView.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(RentHeroMainUiHandler,
    FIELDS(_lendTabButton, _borrowTabButton, _lendingContainer, _borrowContainer, _backButton, _helpButton, _stage,
        _timeText, _timeLeft, _heroList, _factionToggles, _nobody, _setHeroButton, _setHeroButtonLabel, _friendList),
    EVENTS())

namespace {

constexpr double BorrowAutoLoadDelay = 10;  // seconds

std::string Say(const char* id) { return Localize("MAIN_RENT_ZIVI", id); }

}  // namespace

// ---- For the main menu

void RentHeroMainUiHandler::Initialize() { _features->Add(HubFeature::LendZivi, this); }

void RentHeroMainUiHandler::GetNotification(Callback<int> answer) { answer(AreHome()); }

// ---- The screen

void RentHeroMainUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _borrowFreshUntil = _time->UnscaledNow + BorrowAutoLoadDelay;
    _backButton->Clicked.Add(On(&RentHeroMainUiHandler::OnBackButtonPressed));
    _helpButton->Clicked.Add(On([this] {
        auto type = _lendTabButton->IsOn() ? InformationType::Lend : InformationType::Borrow;
        _signalManager->Fire(ShowInformationSignal(type));
    }));
    for (const auto& tab : {_lendTabButton, _borrowTabButton})
        tab->Changed.Add(On([this](bool isOn) {
            if (!isOn) return;
            if (_audioManager) _audioManager->PlaySfx("SFX_TabMini");
            OpenTab();
        }));
    _setHeroButton->Clicked.Add(On(&RentHeroMainUiHandler::LendOrClaim));
    _heroList->OnClickItem.Add(On(&RentHeroMainUiHandler::Pick));
    for (size_t i = 0; i < _factionToggles.size(); ++i) {
        _filters.push_back(std::make_shared<const FilterZiviListView>(static_cast<Hero::FactionType>(i), 0, 6));
        _factionToggles[i]->Changed.Add(On([this, i](bool isOn) {
            if (!isOn || i == _filter) return;
            if (_audioManager) _audioManager->PlaySfx("SFX_ZiviFactionFilter");
            _filter = i;
            ShowCards();
        }));
    }

    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, [this] {
        TakeHeroes();
        Refresh();
    });
    _signalManager->Subscribe<HeroLendingUpdatedSignal>(this, &RentHeroMainUiHandler::Refresh);
    _signalManager->Subscribe<HeroBorrowableUpdatedSignal>(this, &RentHeroMainUiHandler::Refresh);
    _signalManager->Subscribe<HeroLendSetUpdateSignal>(
        this, [this] { _signalManager->Fire(ShowPopupSignal("popup.rent_lend_success")); });
    _signalManager->Subscribe<ClaimRewardsCompleteSignal>(this, [this](const ClaimRewardsCompleteSignal& claimed) {
        _signalManager->Fire(DisplayRewardPopupSignal(claimed.Rewards));
    });
}

void RentHeroMainUiHandler::OnEnable() {
    if (!_dataManager->Lend() || !_dataManager->Borrow())
        _dataManager->Initialize(Loading::Awaited);  // there was no answer before
    _filter = 0;
    _factionToggles.front()->SetOnQuietly(true);
    TakeHeroes();
    OpenTab();
    _heroList->ScrollToTop();
}

void RentHeroMainUiHandler::TakeHeroes() {
    std::erase_if(_selected, [this](const auto& id) { return !_playerHeroes->HeroRosterDictionary.Contains(id); });
    _playerHeroes->SortZivi();
    _heroList->InitModels(_playerHeroes->HeroRosters());
}

void RentHeroMainUiHandler::OpenTab() {
    _lendingContainer->SetActive(_lendTabButton->IsOn());
    _borrowContainer->SetActive(_borrowTabButton->IsOn());
    if (_borrowTabButton->IsOn() && _time->UnscaledNow > _borrowFreshUntil)
        _dataManager->RefreshFriendBorrowables(Loading::Awaited);
    if (_lendTabButton->IsOn() && IsLent()) _dataManager->RefreshLend();
    Refresh();
}

void RentHeroMainUiHandler::Refresh() {
    if (!IsActiveAndEnabled()) return;
    _lendTabButton->IsOn() ? ShowLending() : ShowBorrowing();
}

// The reward waits as soon as the heroes are home, also when somebody looks on.
void RentHeroMainUiHandler::ShowTimeLeft(DateTime until) {
    bool isLeft = until > _clock->UtcNow();
    _timeLeft->SetActive(isLeft);
    if (isLeft) _timeText->CountTo(until, On(&RentHeroMainUiHandler::Refresh));
}

void RentHeroMainUiHandler::ShowHero(
    size_t place, std::string_view heroId, const std::string& name, const std::string& label) {
    const Hero::HeroFrontData* hero = heroId.empty() ? nullptr : _heroes->TryGetHeroFrontData(heroId);
    _stage[place]->DisplayZiviPreview(hero);
    _stage[place]->SetContent(name.empty() && hero ? Hero::DisplayName(*hero) : name, label);
}

// ---- Lending

bool RentHeroMainUiHandler::IsLent() const {
    return _dataManager->Lend() && !_dataManager->Lend()->LendHeroList.empty();
}
bool RentHeroMainUiHandler::AreHome() const {
    return IsLent() && _dataManager->Lend()->ActiveUntil <= _clock->UtcNow();
}

void RentHeroMainUiHandler::ShowLending() {
    if (IsLent()) _selected.clear();
    auto heroIdOf = [this](const std::string& rosterId) {
        auto hero = _playerHeroes->HeroRosterDictionary.Find(rosterId);
        return hero ? (*hero)->HeroId : "";
    };
    for (size_t place = 0; place < _stage.size(); ++place) {
        if (IsLent() && place < _dataManager->Lend()->LendHeroList.size()) {
            const Shared::PlayerLendHeroItem& lent = *_dataManager->Lend()->LendHeroList[place];
            bool isFree = lent.BorrowedBy.empty();
            auto borrower = _friends->GetFriend(lent.BorrowedBy);
            std::string name = borrower ? borrower->Name : GetBorrowerName(lent.BorrowerInfo);
            ShowHero(place, heroIdOf(lent.RosterId), isFree ? Say("LABEL_NOT_IN_USE") : name,
                isFree ? "" : Say("LABEL_HELPING"));
        } else {
            bool isSelected = place < _selected.size();
            ShowHero(place, isSelected ? heroIdOf(_selected[place]) : "", isSelected ? "" : Say("LABEL_EMPTY"), "");
        }
    }
    ShowTimeLeft(IsLent() ? _dataManager->Lend()->ActiveUntil : DateTime());
    _setHeroButtonLabel->SetStringID(IsLent() ? "BUTTON_CLAIM_REWARDS" : "BUTTON_SET_ZIVI");
    _setHeroButton->SetInteractable(
        IsLent() ? AreHome() : _dataManager->Lend() && _selected.size() == HeroesLentAtOnce);
    ShowCards();
}

void RentHeroMainUiHandler::ShowCards() {
    std::vector<std::string> chosen = IsLent() ? _dataManager->LentRosterIds() : _selected;
    for (const auto& hero : _playerHeroes->HeroRosters()) {
        bool isChosen = std::ranges::count(chosen, hero->RosterId) > 0;
        _heroList->SetPicked(hero->RosterId, isChosen);
        _heroList->SetClosed(hero->RosterId, IsLent() || (!isChosen && chosen.size() == HeroesLentAtOnce));
    }
    bool isAny = _heroList->ShowList(_filters[_filter]);
    _nobody->SetActive(!isAny && !_playerHeroes->HeroRosters().empty());
}

void RentHeroMainUiHandler::Pick(int place) {
    if (_audioManager) _audioManager->PlaySfx("SFX_ZiviSelectList");
    const std::string& rosterId = _playerHeroes->HeroRosters()[static_cast<size_t>(place)]->RosterId;
    if (std::erase(_selected, rosterId) == 0) _selected.push_back(rosterId);
    ShowLending();
}

void RentHeroMainUiHandler::LendOrClaim() {
    if (IsLent())
        _dataManager->ClaimLendRewards();
    else
        _lendConfirmPopup->Ask(_selected);
}

// ---- Borrowing

void RentHeroMainUiHandler::ShowBorrowing() {
    const auto& record = _dataManager->Borrow();
    auto guests = _dataManager->GetBorrowableRoster();
    std::vector<FriendListUiHandler::Entry> lenders;
    for (size_t place = 0; place < _stage.size(); ++place) {
        auto item = place < guests.size() ? guests[place] : nullptr;
        auto hero = item ? ToRosterData(item->RosterId, item->Info) : nullptr;
        auto lender = item ? _friends->GetFriend(item->LenderId) : nullptr;
        std::string name = lender ? lender->Name : item ? GetBorrowerName(item->LenderInfo) : Say("LABEL_EMPTY");
        ShowHero(place, hero ? hero->HeroId : "", name, item ? Say("LABEL_OWNER") : "");
    }
    if (record)
        for (const auto& lender : record->LenderFriends)
            if (lender->Detail)
                lenders.push_back({lender->Detail, FriendButtonType::None, FriendButtonType::None, lender});
    _friendList->Show(std::move(lenders));
    ShowTimeLeft(guests.empty() ? DateTime() : guests.front()->AvailableUntil);
}

}  // namespace ZVK
