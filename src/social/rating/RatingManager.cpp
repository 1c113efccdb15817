#include "social/rating/RatingManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "data/requests/SystemRequests.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/Time.h"
#include "foundation/GameState.h"
#include "foundation/UiLayerSaverService.h"
#include "hub/HubSignals.h"
#include "social/rating/RatingSignals.h"

namespace ZVK {

namespace {

constexpr double CooldownRequest = 120, Patience = 10;  // seconds

}  // namespace

void RatingManager::Initialize() {
    _signalManager->Subscribe<ChangeMainMenuSignal>(this, [this](const ChangeMainMenuSignal& change) {
        _isAtCampaign = change.MainScreen == MainTabScreen::Campaign;
        if (CanAsk()) GetRatingStatus();
    });
}

bool RatingManager::CanAsk() const {
    bool isBeyondIntro = _playerProgress->Place() >= CampaignPlaces::FreePlay;
    return _time->UnscaledNow >= _earliest && _uiLayers->GetCurrentUiLayer() == UiLayer::Main && isBeyondIntro &&
           _isAtCampaign && !_tutorialManager->IsTutorialInProgress() && !_campaignPlayer->IsPlayingStory();
}

bool RatingManager::BeginToAsk() {
    if (!CanAsk()) return false;
    _earliest = _time->UnscaledNow + CooldownRequest;
    return true;
}

void RatingManager::GetRatingStatus() {
    _requests->GetRatingStatus({_player->PlayerId()}, On([this](std::shared_ptr<GetPlayerRatingResponse> reply) {
        if (reply->IsSuccess && reply->PlayerRating && reply->PlayerRating->Show)
            _signalManager->Fire(ShowPopupRatingSignal());
    }));
}

void RatingManager::SubmitRating(int stars, Callback<> accepted) {
    auto answer = [this, accepted, since = _time->UnscaledNow](std::shared_ptr<BaseZvkResponse> reply) {
        if (reply->IsSuccess && _time->UnscaledNow < since + Patience) accepted();
    };
    _requests->SubmitRating({_player->PlayerId(), stars}, On(answer));
}

void RatingManager::Later() { _requests->Later({_player->PlayerId()}, {}); }

}  // namespace ZVK
