#include "store/offers/SpecialOfferManager.h"

#include "bundles/AssetBundleConstant.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerOffers.h"
#include "data/player/PlayerProgress.h"
#include "data/requests/RequestSignals.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "engine/Settings.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/RecordRules.h"
#include "foundation/UiLayerSaverService.h"
#include "hub/HubSignals.h"
#include "integrations/remote/RemoteConfigDataHandler.h"
#include "records/Attachments.h"
#include "store/premium/PremiumStoreManager.h"

#include <algorithm>
#include <cmath>

namespace ZVK {

using namespace Shared;

namespace {

constexpr char SPECIAL_OFFER_POP_UP_NEXT_SESSION_TAG[] = "SPECIALOFFERNEXTSESSION",
               NEXT_RESET_TIME_PREFS_ID[] = "SPECIAL_OFFER_NEXT_RESET_", SeenTodayId[] = "SPECIAL_OFFER_IS_SEEN_TODAY_";

}  // namespace

void SpecialOfferManager::Initialize() {
    _signalManager->Subscribe<ResponseReceivedSignal>(this, &SpecialOfferManager::OnResponseReceivedSignal);
    _signalManager->Subscribe<SpecialOfferPopUpSeenSignal>(this, &SpecialOfferManager::OnSpecialOfferPopUpSeenSignal);
    // An offer that waits may open now.
    _signalManager->Subscribe<CurrentUiLayerChangedSignal>(this, [this] { DisplayPendingPopup(); });
    _signalManager->Subscribe<ChangeMainMenuSignal>(this, [this] { DisplayPendingPopup(); });
    _signalManager->Subscribe<PremiumStoreManagerReadySignal>(this, [this] { DisplayPendingPopup(); });
}

// ---- What is offered

void SpecialOfferManager::OnResponseReceivedSignal(const ResponseReceivedSignal& received) {
    auto offers = received.Response->Get<HttpRequest::SpecialOffersAttachment>();
    if (!offers) return;
    _playerOffers->Eligible(TrimOffersIfAnyVariant(offers->SpecialOffers), true);
    DisplayPopup();
    _signalManager->Fire(UpdateSpecialOfferHomeButtonSignal());
}

// One for each offer: the last.
SpecialOfferManager::OfferedList SpecialOfferManager::TrimOffersIfAnyVariant(const OfferedList& all) const {
    Dictionary<std::string, std::shared_ptr<SpecialOfferOffered>> kept;
    for (const auto& offered : all)
        if (IsChosenVariant(offered->SpecialOfferId)) kept[offered->SpecialOfferId] = offered;
    OfferedList list;
    for (const auto& [id, offered] : kept) list.push_back(offered);
    return list;
}

bool SpecialOfferManager::IsChosenVariant(const std::string& offerId) const {
    for (const SpecialOfferVariant& variant : _remoteConfig->SpecialOfferVariants())
        if (std::ranges::count(variant.Variants, offerId) > 0)
            return _remoteConfig->GetValue(variant.RemoteConfigId) == offerId;
    // Without a configuration nothing says that the two which welcome players are variants. One is enough then, too.
    return !_remoteConfig->IsEmpty() || offerId != AssetBundleConstant::WELCOME_PACKAGE_IDS[1];
}

std::vector<RunningOffer> SpecialOfferManager::Running() const {
    std::vector<RunningOffer> running;
    DateTime now = _clock->UtcNow();
    for (const auto& offered : _playerOffers->Offered()) {
        TimeSpan duration = _premiumStoreManager->GetSpecialOfferDuration(*offered);
        DateTime end = offered->OfferedAt + duration;
        if (offered->OfferedId.empty() || duration <= TimeSpan() || now >= end) continue;
        for (const auto& offer : _premiumStoreManager->SpecialOffers())
            if (offer->SpecialOfferId == offered->SpecialOfferId && IsSold(*offer))
                running.push_back({offer, offered, end});
    }
    return running;
}

// Until the platform answers, all of them may be.
bool SpecialOfferManager::IsSold(const SpecialOfferDataModel& offer) const {
    return !_premiumStoreManager->Ready() || IsFreeProduct(offer.ProductId) ||
           _premiumStoreManager->FindPaidItem(offer.ProductId);
}

std::optional<RunningOffer> SpecialOfferManager::FindRunning(std::string_view offerId) const {
    for (RunningOffer& running : Running())
        if (running.Offer->SpecialOfferId == offerId) return std::move(running);
    return {};
}

// ---- Opening one

void SpecialOfferManager::DisplayPopup() {
    if (IsHeldBack || _tutorialManager->IsTutorialInProgress() || _playerOffers->PendingSpecialOffer ||
        IsOnLocalCooldown())
        return;
    auto candidates = Running();
    std::ranges::stable_sort(candidates, {}, [](const RunningOffer& running) { return running.Offer->Priority; });
    if (IsPopUpOnCooldown())
        std::erase_if(candidates, [](const RunningOffer& running) { return !IsGateway(*running.Offer); });
    for (const RunningOffer& candidate : candidates) {
        if (IsSeen(candidate)) continue;
        if (IsSafeToShowOffer())
            OpenPopUp(candidate.Offer);
        else
            _playerOffers->PendingSpecialOffer = candidate.Offer;
        return;
    }
}

void SpecialOfferManager::DisplayPendingPopup() {
    auto& pending = _playerOffers->PendingSpecialOffer;
    if (IsHeldBack || !pending || !IsSafeToShowOffer()) return;
    auto offer = std::exchange(pending, nullptr);
    if (FindRunning(offer->SpecialOfferId)) OpenPopUp(offer);  // it may be over, or bought
}

void SpecialOfferManager::OpenPopUp(const OfferPtr& offer) {
    _lastTimePopUpOpened = _clock->UtcNow();
    _signalManager->Fire(DisplaySpecialOfferPopup(offer, _premiumStoreManager->IsSpecialOfferIsOnGroup(*offer)));
}

// Stories on the main menu leave its layer as it is.
bool SpecialOfferManager::IsSafeToShowOffer() const {
    const Scene* scene = _scenes->Active();
    return scene && scene->Name() == "Main" && _premiumStoreManager->Ready() &&
           !_tutorialManager->IsTutorialInProgress() && !(_campaignPlayer && _campaignPlayer->IsPlayingStory()) &&
           _uiLayerService->GetCurrentUiLayer() == UiLayer::Main &&
           _playerProgress->Place() != CampaignPlaces::ChapterOneStart;
}

// ---- Not too often

bool SpecialOfferManager::IsOnLocalCooldown() const {
    return _lastTimePopUpOpened && _clock->UtcNow() - *_lastTimePopUpOpened < TimeSpan::FromMinutes(3);
}

bool SpecialOfferManager::IsPopUpOnCooldown() const {
    auto end = _localSettings->LoadUtcDate(SPECIAL_OFFER_POP_UP_NEXT_SESSION_TAG);
    return end && _clock->UtcNow() < *end;
}

std::string SpecialOfferManager::GetSaveId(const SpecialOfferOffered& offered) const {
    return "AUTO_OPEN_SPECIAL_OFFER_" + offered.SpecialOfferId + "_" + _player->PlayerId() + "_" + offered.OfferedId;
}

bool SpecialOfferManager::IsSeen(const RunningOffer& running) {
    const std::string& id = running.Offer->SpecialOfferId;
    if (_premiumStoreManager->IsSpecialOfferIsOnGroup(*running.Offer))
        for (const auto& member : _premiumStoreManager->FindSpecialOfferOnGroup(*running.Offer))
            if (IsSpecialOfferSeenToday(member->SpecialOfferId)) {
                Log::Info("{} has been seen, so assume {} already seen.", member->SpecialOfferId, id);
                return true;
            }
    auto seenAt = _localSettings->LoadUtcDate(GetSaveId(*running.Offered));
    if (!seenAt) return false;
    DateTime now = _clock->UtcNow();
    int daysLeft = static_cast<int>(std::ceil((running.End - now).TotalDays()));
    if (daysLeft <= 3 && !IsRepeat(*running.Offer, daysLeft) && *seenAt < ToZVKResetTime(now)) return false;
    return IsSpecialOfferSeenToday(id);
}

bool SpecialOfferManager::IsSpecialOfferSeenToday(const std::string& offerId) {
    std::string suffix = offerId + "_" + _player->PlayerId();
    std::string seenKey = SeenTodayId + suffix, resetKey = NEXT_RESET_TIME_PREFS_ID + ("_" + suffix);
    DateTime start = ToZVKResetTime(_clock->UtcNow());
    if (_localSettings->LoadUtcDate(resetKey).value_or(start) <= start) {
        _localSettings->SaveDate(resetKey, start + TimeSpan::FromDays(1));
        _settings->SetInt(seenKey, 0);
    }
    bool isSeen = _settings->GetInt(seenKey) == 1;
    if (!isSeen) _settings->SetInt(seenKey, 1);
    return isSeen;
}

void SpecialOfferManager::OnSpecialOfferPopUpSeenSignal(const SpecialOfferPopUpSeenSignal& seen) {
    DateTime now = _clock->UtcNow();
    for (const OfferPtr& offer : seen.SpecialOfferDataModels) {
        Log::Info("{}", offer->SpecialOfferId);
        if (auto offered = _playerOffers->GetSpecialOfferOffered(offer->SpecialOfferId))
            _localSettings->SaveDate(GetSaveId(*offered), now);
        IsSpecialOfferSeenToday(offer->SpecialOfferId);  // otherwise it would open once more today
        _localSettings->SaveDate(
            SPECIAL_OFFER_POP_UP_NEXT_SESSION_TAG, now + TimeSpan::FromMinutes(GetCooldown(*offer)));
    }
}

}  // namespace ZVK
