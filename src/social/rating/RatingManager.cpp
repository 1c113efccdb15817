#include "social/rating/RatingManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "data/requests/SystemRequests.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/Time.h"
#include "foundation/UiLayerSaverService.h"
#include "hub/HubSignals.h"
#include "social/rating/RatingSignals.h"

namespace ZVK {

namespace {

constexpr double CooldownRequest = 120;  // seconds

}  // namespace

void RatingManager::Initialize() {
    _signalManager->Subscribe<ChangeMainMenuSignal>(this, [this](const ChangeMainMenuSignal& change) {
        if (CanAsk(change)) GetRatingStatus();
    });
}

bool RatingManager::CanAsk(const ChangeMainMenuSignal& change) const {
    bool isBeyondIntro = _playerProgress->Place() >= CampaignPlaces::FreePlay;
    return _time->UnscaledNow >= _earliest && _uiLayers->GetCurrentUiLayer() == UiLayer::Main && isBeyondIntro &&
           change.MainScreen == MainTabScreen::Campaign && !_tutorialManager->IsTutorialInProgress();
}

void RatingManager::GetRatingStatus() {
    _requests->GetRatingStatus({_player->PlayerId()}, On([this](std::shared_ptr<GetPlayerRatingResponse> reply) {
        if (!reply->IsSuccess || !reply->PlayerRating || !reply->PlayerRating->Show) return;
        _earliest = _time->UnscaledNow + CooldownRequest;
        _signalManager->Fire(ShowPopupRatingSignal());
    }));
}

void RatingManager::SubmitRating(int stars, Callback<> accepted) {
    _requests->SubmitRating({_player->PlayerId(), stars}, On([accepted](std::shared_ptr<BaseZvkResponse> reply) {
        if (reply->IsSuccess) accepted();
    }));
}

void RatingManager::Later() { _requests->Later({_player->PlayerId()}, {}); }

}  // namespace ZVK
