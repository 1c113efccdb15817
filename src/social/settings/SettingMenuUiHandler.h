#pragma once

#include "foundation/BaseUiHandler.h"
#include "foundation/GameState.h"
#include "hub/HubFeatures.h"

namespace Engine {
class Button;
class Device;
class Text;
}  // namespace Engine
namespace QXT {
class DeviceManager;
}

namespace ZVK {

class AsteriskCodeUiHandler;
class AudioPopupUiHandler;
class AvatarUiHandler;
class CreditUiHandler;
class FasterBattleSettingPopupUiHandler;
class IllustrationSettingPopupUiHandler;
class LanguagePopupUiHandler;
class LocalizationObject;
class NotificationPopupUiHandler;
class PlayerAvatarView;
class PlayerDataManager;
class PlayerDescriptionUiHandler;
class PlayerHeroes;
class PlayerMemory;
class PlayerIdUiHandler;
class PlayerNameUiHandler;
class PowerSavingPopupUiHandler;
class PrimeZiviUiHandler;
class RedeemCodePopupUiHandler;
class ServerPopupUiHandler;
class SettingButtonHandler;
class ShowcaseView;
class SupportPopupUiHandler;
struct ExternalUrlPreset;
struct TopUpRequestManager;

// The settings: the player's card, and below it a tile for everything that can be set, read or asked for.
class SettingMenuUiHandler : public BaseScreenUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(SettingMenuUiHandler, BaseScreenUiHandler)
public:
    void Initialize() override;

    // A guest has something to do here: to link an account.
    void GetNotification(Callback<int> answer) override;

    void RefreshScreen();
    void SetActivePlayerDetails(bool isActive);  // panels take its place
    void OnBackButtonPressed() override;

    // As in "ki**na@mai*.com": enough for the player to know it by. "N/A" for what is no address.
    static std::string MaskEmail(std::string_view address);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void BindCard();
    void BindMenu();
    // Lessons and analytics listen to most of the tiles by their activity.
    void Bind(const Ref<SettingButtonHandler>& button, std::string activity, Callback<> action);
    void DisplayPlayerData();
    void DisplayAccount();
    void CheckButtons();
    void ChooseShowcase();

    Ref<SceneObject> _playerDetailsContainer;
    Ref<LocalizationObject> _playerId, _playerAcc;
    Ref<LocalizationObject> _playerGuild;  // the short id for top-ups
    Ref<Text> _playerName, _playerDescription, _playerRating;
    Ref<PlayerAvatarView> _playerAvatar;
    Ref<ShowcaseView> _trayPrimeZivi;
    Ref<SettingButtonHandler> _buttonNotification, _buttonAudio, _buttonLanguage, _buttonServer, _buttonAccount,
        _buttonSupport, _buttonFAQ, _buttonRedeemCode, _buttonTnS, _buttonRestorePurchase, _buttonPowerSaving,
        _buttonIllustration, _buttonBattleSetting, _buttonCredit, _asteriskCodeButton;
    Ref<Button> _closeSettingsMenu, _avatarButton, _playerIdButton, _openDisplayName, _openBio, _primeZiviButton;
    Ref<ServerPopupUiHandler> _serverPopup;
    Ref<SupportPopupUiHandler> _supportPopup;

    Inject<IPurchasing> _purchasing;
    Inject<NotificationPopupUiHandler> _notificationPopup;
    Inject<AudioPopupUiHandler> _audioPopup;
    Inject<LanguagePopupUiHandler> _languagePopup;
    Inject<PowerSavingPopupUiHandler> _powerSavingPopup;
    Inject<IllustrationSettingPopupUiHandler> _illustrationPopup;
    Inject<FasterBattleSettingPopupUiHandler> _fasterBattlePopup;
    Inject<CreditUiHandler> _credits;
    Inject<RedeemCodePopupUiHandler> _redeemCodePopup;
    Inject<AsteriskCodeUiHandler> _asteriskCodePopup;
    Inject<PlayerIdUiHandler> _playerIdPopup;
    Inject<PlayerNameUiHandler> _playerNamePopup;
    Inject<PlayerDescriptionUiHandler> _playerDescriptionPopup;
    Inject<AvatarUiHandler> _avatarPopup;
    Inject<PrimeZiviUiHandler> _primeZiviPopup;

    Inject<HubFeatures> _features;
    Inject<PlayerDataManager> _playerDataManager;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerMemory> _playerMemory;
    Inject<ILoginState> _login;
    Inject<TopUpRequestManager> _topUpRequests;
    Inject<QXT::DeviceManager> _deviceManager;
    Inject<const ExternalUrlPreset> _urls;
    Inject<Device> _device;
};

}  // namespace ZVK
