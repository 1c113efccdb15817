#include "hub/SocialMediaPopupUiHandler.h"

#include "data/player/PlayerProgress.h"
#include "data/requests/Endpoint.h"
#include "engine/Device.h"
#include "engine/widgets/Button.h"
#include "foundation/PopupSignals.h"
#include "hub/SideUiHandler.h"
#include "records/UrlPresets.h"

namespace ZVK {

// ---- The community

DEFINE_COMPONENT(SocialMediaPopupUiHandler,
    FIELDS(_discordButton, _facebookButton, _instagramButton, _twitterButton, _surveyButton, _backButton), EVENTS())

void SocialMediaPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _discordButton->Clicked.Set(On(&SocialMediaPopupUiHandler::ValidateDiscord));
    _twitterButton->Clicked.Set(On(&SocialMediaPopupUiHandler::ValidateTwitter));
    _facebookButton->Clicked.Set(On([this] { OpenURL("Facebook"); }));
    _instagramButton->Clicked.Set(On([this] { OpenURL("Instagram"); }));
    _surveyButton->Clicked.Set(On([this] {
        FadeOut(On([this] {
            if (_questionnaire) _questionnaire->Show();
        }));
    }));
    _backButton->Clicked.Set(On([this] { Cancel(); }));
}

// Without the server's word nothing opens.
void SocialMediaPopupUiHandler::ValidateDiscord() {
    _playerProgress->JoinDiscord(On([this](std::shared_ptr<JoinDiscordResponse> reply) {
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.not_done");
        Follow("Discord");
    }));
}

void SocialMediaPopupUiHandler::ValidateTwitter() {
    _playerProgress->FollowTwitter(On([this](std::shared_ptr<FollowTwitterResponse> reply) {
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.not_done");
        Follow("Twitter");
    }));
}

void SocialMediaPopupUiHandler::OpenURL(std::string_view key) { _device->OpenUrl(_urlPreset->GetUrl(key)); }

void SocialMediaPopupUiHandler::Follow(std::string_view key) {
    OpenURL(key);
    if (_sideBar) _sideBar->CheckQuestNotifs();
}

// ---- The survey

DEFINE_COMPONENT(QuestionairePopupUiHandler, FIELDS(_openLink, _closeButton), EVENTS())

void QuestionairePopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _openLink->Clicked.Add(On(&QuestionairePopupUiHandler::OpenLink));
    _closeButton->Clicked.Add(On([this] { Cancel(); }));
}

void QuestionairePopupUiHandler::OpenLink() {
    _playerProgress->FillSurvey(On([this](std::shared_ptr<FillSurveyResponse> reply) {
        if (reply->IsSuccess)
            _device->OpenUrl(_urlPreset->GetUrl("Survey"));
        else
            TellRefusal(*_signalManager, *reply, "popup.not_done");
        if (_sideBar) _sideBar->CheckQuestNotifs();
        if (IsActiveAndEnabled()) FadeOut();
    }));
}

}  // namespace ZVK
