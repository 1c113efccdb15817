#include "social/rating/PopUpRatingUiHandler.h"

#include "engine/Device.h"
#include "engine/DoubleTap.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Toggle.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"
#include "records/UrlPresets.h"
#include "social/rating/RatingManager.h"
#include "social/rating/RatingSignals.h"

namespace ZVK {

// ---- The stars

DEFINE_COMPONENT(RatingStarUiHandler, FIELDS(_stars), EVENTS())

int RatingStarUiHandler::Rating() const {
    auto isOn = [](const Ref<Toggle>& star) { return star->IsOn(); };
    return static_cast<int>(std::find_if(_stars.rbegin(), _stars.rend(), isOn).base() - _stars.begin());
}

void RatingStarUiHandler::PutOut() {
    for (const auto& star : _stars) star->SetOnQuietly(false);
}

void RatingStarUiHandler::OnCreate() {
    for (size_t i = 0; i < _stars.size(); ++i)
        _stars[i]->Changed.Add(
            On([this, i](bool isOn) { Light(_doubleTap->IsSecond(_tappedAt) || isOn ? i + 1 : i); }));
}

void RatingStarUiHandler::Light(size_t count) {
    for (size_t i = 0; i < _stars.size(); ++i) _stars[i]->SetOnQuietly(i < count);
    _signalManager->Fire(StarRatingUpdateSignal(this));
}

// ---- The question

DEFINE_COMPONENT(PopUpRatingUiHandler, FIELDS(_starHandler, _submitButton, _cancelButton), EVENTS())

void PopUpRatingUiHandler::Initialize() {
    _signalManager->Subscribe<ShowPopupRatingSignal>(this, [this] {
        // By the time it has its turn he may be elsewhere; then the next look at the campaign asks anew.
        _signalManager->Fire(RegisterActionQueueSignal(On([this](Callback<> done) {
            if (!_ratingManager->BeginToAsk()) return done();
            _goOn = std::move(done);
            Show();
        })));
    });
    _signalManager->Subscribe<StarRatingUpdateSignal>(
        this, [this] { _submitButton->SetInteractable(_starHandler->Rating() > 0); });
}

void PopUpRatingUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _submitButton->Clicked.Add(On(&PopUpRatingUiHandler::Submit));
    _cancelButton->Clicked.Add(On([this] { Cancel(); }));
}

void PopUpRatingUiHandler::OnEnable() {
    _starHandler->PutOut();
    _submitButton->SetInteractable(false);
}

void PopUpRatingUiHandler::OnDisable() {
    BasePopupUiHandler::OnDisable();
    _goOn.RunOnce();
}

void PopUpRatingUiHandler::Submit() {
    int rating = _starHandler->Rating();
    _signalManager->Fire(RatingSignalSubmitted(rating));
    _ratingManager->SubmitRating(rating, On([this, rating] { OpenPage(rating); }));
    FadeOut();
}

void PopUpRatingUiHandler::OpenPage(int rating) {
    _device->OpenUrl(_extUrlConfig->GetUrl(rating > 4 ? "PlayStore" : "Survey-Rating"));
    if (rating <= 4) _signalManager->Fire(ShowPopupSignal("popup.rating_under5"));
}

void PopUpRatingUiHandler::Cancel() {
    _ratingManager->Later();
    BasePopupUiHandler::Cancel();
}

}  // namespace ZVK
