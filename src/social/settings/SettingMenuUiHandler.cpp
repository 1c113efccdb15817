#include "social/settings/SettingMenuUiHandler.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "data/requests/SystemRequests.h"
#include "engine/Device.h"
#include "engine/Utf8.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"
#include "foundation/WhileShown.h"
#include "hub/HubSignals.h"
#include "integrations/DeviceManager.h"
#include "records/UrlPresets.h"
#include "social/profile/AvatarUiHandler.h"
#include "social/profile/CodePopups.h"
#include "social/profile/PrimeZiviUiHandler.h"
#include "social/profile/ShowcaseView.h"
#include "social/profile/TextPopups.h"
#include "social/settings/CreditUiHandler.h"
#include "social/settings/SettingButtonHandler.h"
#include "social/settings/SettingPanels.h"
#include "social/settings/SettingPopups.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/PlayerAvatarView.h"

namespace ZVK {

DEFINE_COMPONENT(SettingMenuUiHandler,
    FIELDS(_playerDetailsContainer, _playerId, _playerAcc, _playerGuild, _playerName, _playerDescription, _playerRating,
        _playerAvatar, _trayPrimeZivi, _buttonNotification, _buttonAudio, _buttonLanguage, _buttonServer,
        _buttonAccount, _buttonSupport, _buttonFAQ, _buttonRedeemCode, _buttonTnS, _buttonRestorePurchase,
        _buttonPowerSaving, _buttonIllustration, _buttonBattleSetting, _buttonCredit, _asteriskCodeButton,
        _closeSettingsMenu, _avatarButton, _playerIdButton, _openDisplayName, _openBio, _primeZiviButton, _serverPopup,
        _supportPopup),
    EVENTS())

namespace {

constexpr size_t ShortId = 6, ShortAccount = 12;  // letters

std::vector<std::string_view> Letters(std::string_view text) {
    std::vector<std::string_view> letters;
    for (size_t at = 0; at < text.size(); at += letters.back().size())
        letters.push_back(text.substr(at, std::max<size_t>(CharacterLength(text, at), 1)));
    return letters;
}

// Stars for all letters but some at either end.
std::string Starred(const std::vector<std::string_view>& letters, size_t first, size_t last) {
    std::string starred;
    for (size_t i = 0; i < letters.size(); ++i) starred += i < first || i + last >= letters.size() ? letters[i] : "*";
    return starred;
}

}  // namespace

// ---- The way here and back

void SettingMenuUiHandler::Initialize() {
    _features->Add(HubFeature::Setting, this);
    _signalManager->Subscribe<LateBindingSignal>(this, [this] {
        if (_login->HasAccountId()) _signalManager->Fire(ShowPopupSignal("popup.account_linked"));
        if (IsActiveAndEnabled()) RefreshScreen();
    });
}

void SettingMenuUiHandler::GetNotification(Callback<int> answer) { answer(_login->HasAccountId() ? 0 : 1); }

void SettingMenuUiHandler::OnBackButtonPressed() {
    if (_supportPopup->Object().IsActive()) return _supportPopup->Close();
    CloseScreen();
}

// ---- What leads where

void SettingMenuUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _closeSettingsMenu->Clicked.Add(On(&SettingMenuUiHandler::OnBackButtonPressed));
    BindCard();
    BindMenu();
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, &SettingMenuUiHandler::DisplayPlayerData);
    _signalManager->Fire(ListenOnLanguageChangedSignal(On([this](Language) {
        if (IsActiveAndEnabled()) DisplayPlayerData();
    })));
}

void SettingMenuUiHandler::BindCard() {
    _avatarButton->Clicked.Add(On([this] { _avatarPopup->Show(); }));
    _playerIdButton->Clicked.Add(On([this] { _playerIdPopup->Show(); }));
    _openDisplayName->Clicked.Add(On([this] { _playerNamePopup->Show(); }));
    _openBio->Clicked.Add(On([this] { _playerDescriptionPopup->Show(); }));
    _primeZiviButton->Clicked.Add(On(&SettingMenuUiHandler::ChooseShowcase));
}

void SettingMenuUiHandler::ChooseShowcase() {
    if (_playerHeroes->HeroRosters().size() > ShowcaseView::Places)
        _primeZiviPopup->Show();
    else
        _signalManager->Fire(ShowPopupSignal("popup.prime_zivi_owned_zivi_less_than_six"));
}

void SettingMenuUiHandler::Bind(const Ref<SettingButtonHandler>& button, std::string activity, Callback<> action) {
    button->Init(On([this, activity = std::move(activity), action = std::move(action)] {
        if (!activity.empty()) _signalManager->Fire(ButtonClickedSignal(activity));
        action();
    }));
}

void SettingMenuUiHandler::BindMenu() {
    Bind(_buttonNotification, "setting_notif", On([this] { _notificationPopup->Show(); }));
    Bind(_buttonAudio, "setting_audio", On([this] { _audioPopup->Show(); }));
    Bind(_buttonLanguage, "setting_lang", On([this] { _languagePopup->Show(); }));
    Bind(_buttonServer, "setting_server", On([this] { _serverPopup->Open(); }));
    Bind(_buttonAccount, "setting_account", On([this] { _login->LateBinding(); }));
    Bind(_buttonSupport, "setting_support", On([this] { _deviceManager->SendEmail(_urls->GetUrl("SupportEmail")); }));
    Bind(_buttonRedeemCode, "setting_redeem", On([this] { _redeemCodePopup->Show(); }));
    Bind(_buttonTnS, "setting_tns", On([this] { _device->OpenUrl(_urls->GetUrl("TermsOfService")); }));
    Bind(_buttonPowerSaving, "setting_powersaving", On([this] { _powerSavingPopup->Show(); }));
    Bind(_buttonIllustration, "setting_illustration", On([this] { _illustrationPopup->Show(); }));
    Bind(_buttonRestorePurchase, "", On([this] { _purchasing->RestorePurchases(); }));
    Bind(_asteriskCodeButton, "", On([this] { _asteriskCodePopup->Show(); }));
    Bind(_buttonBattleSetting, "", On([this] { _fasterBattlePopup->Show(); }));
    Bind(_buttonCredit, "", On([this] { _credits->Show(); }));
    Bind(_buttonFAQ, "", On([this] { _supportPopup->Open(); }));
}

// ---- What is shown

void SettingMenuUiHandler::OnEnable() {
    SetActivePlayerDetails(true);
    RefreshScreen();
    _playerHeroes->GetCollectedZivi();  // they come in many ways, and each brings a face
}

void SettingMenuUiHandler::RefreshScreen() {
    DisplayPlayerData();
    CheckButtons();
    _avatarPopup->GetNotificationCount(On([this](int count) { _playerAvatar->SetNotification(count > 0, count); }));
}

void SettingMenuUiHandler::SetActivePlayerDetails(bool isActive) { _playerDetailsContainer->SetActive(isActive); }

void SettingMenuUiHandler::DisplayPlayerData() {
    const Shared::PlayerInfo& info = _playerDataManager->Player().PlayerInfo;
    _playerId->SetTagValue("[id]", _login->PlayerId().substr(0, ShortId));
    _topUpRequests->GetId.Quietly({_login->PlayerId()}, On([this](std::shared_ptr<GetTopUpIdResponse> reply) {
        if (!reply->IsSuccess) return;
        _playerGuild->SetTagValue("[id]", reply->AliasId.substr(0, ShortId));
        _playerGuild->Object().SetActive(true);
    }));
    DisplayAccount();
    _playerName->SetValue(info.Name);
    _playerDescription->SetValue(info.Bio.empty() ? Localize("SETTINGS", "LABEL_NO_BIO") : info.Bio);
    int rating = CampaignPartyRating(*_playerMemory, *_playerHeroes);
    _playerRating->SetValue(std::to_string(rating));
    _playerRating->Object().Parent()->SetActive(rating > 0);  // as in the main menu
    _playerAvatar->SetAvatar(info.AvatarId);
    _playerAvatar->SetFrame(info.AvatarFrameId);
    _playerAvatar->SetLevel(_playerDataManager->Player().Level);
    _trayPrimeZivi->RenderPrimeZivi();
}

void SettingMenuUiHandler::DisplayAccount() {
    if (!_login->HasAccountId()) return _playerAcc->SetStringID("LABEL_UNLINKED");
    const std::string& email = _login->Email();
    _playerAcc->SetTagValue(
        "[maskedEmail]", email.empty() ? _login->AccountId().substr(0, ShortAccount) : MaskEmail(email));
    _playerAcc->SetStringID("LABEL_EMAIL");
}

void SettingMenuUiHandler::CheckButtons() {
    _buttonServer->SetEnabled(false);
    _buttonAccount->SetStringId(_login->HasAccountId() ? "BUTTON_ACCOUNT_LOGGED_IN" : "BUTTON_ACCOUNT");
    _buttonAccount->SetNotification(!_login->HasAccountId());
}

std::string SettingMenuUiHandler::MaskEmail(std::string_view address) {
    size_t at = address.find('@');
    if (at == address.npos) return "N/A";
    auto name = Letters(address.substr(0, at));
    std::string_view domain = address.substr(at + 1);
    size_t dot = std::min(domain.find('.'), domain.size());
    return (name.size() > 4 ? Starred(name, 2, 2) : Starred(name, 1, 0)) + "@" +
           Starred(Letters(domain.substr(0, dot)), 3, 0) + std::string(domain.substr(dot));
}

}  // namespace ZVK
