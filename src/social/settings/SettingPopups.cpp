#include "social/settings/SettingPopups.h"

#include "data/player/PlayerMemory.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Toggle.h"
#include "foundation/IAudioManager.h"
#include "foundation/PlayerSignals.h"
#include "social/settings/SettingMenuUiHandler.h"

namespace ZVK {

DEFINE_COMPONENT(SettingPopupUiHandler, FIELDS(_confirm, _close, _closePopupFull), EVENTS())

void SettingPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _confirm->Clicked.Add(On([this] { Confirm(); }));
    for (const auto& button : {_close, _closePopupFull}) button->Clicked.Add(On([this] { Cancel(); }));
}

void SettingPopupUiHandler::Confirm() {
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
    FadeOut();
}

// ---- Volumes

DEFINE_COMPONENT(AudioPopupUiHandler, FIELDS(_bgmVolume, _sfxVolume, _voiceVolume), EVENTS())

void AudioPopupUiHandler::OnCreate() {
    SettingPopupUiHandler::OnCreate();
    _bgmVolume->Changed.Add(On([this](float volume) { _audioManager->ChangeBgmVolumes(volume); }));
    _sfxVolume->Changed.Add(On(&AudioPopupUiHandler::ChangeEffects));
    _voiceVolume->SetInteractable(false);
}

// Wind, rain and crowds have no slider of their own: whoever wants silence gets it from the two there are.
void AudioPopupUiHandler::ChangeEffects(float volume) {
    _audioManager->ChangeSfxVolumes(volume);
    _audioManager->ChangeAmbVolumes(volume);
}

void AudioPopupUiHandler::ShowValue() {
    _bgmVolume->SetValueQuietly(_initialBgmVol = _audioManager->BgmVolume());
    _sfxVolume->SetValueQuietly(_initialSfxVol = _audioManager->SfxVolume());
    _voiceVolume->SetValueQuietly(1);
}

void AudioPopupUiHandler::Cancel() {
    _audioManager->ChangeBgmVolumes(_initialBgmVol);
    ChangeEffects(_initialSfxVol);
    BasePopupUiHandler::Cancel();
}

// ---- The language

DEFINE_COMPONENT(LanguagePopupUiHandler, FIELDS(_languageToggles), EVENTS())

void LanguagePopupUiHandler::ShowValue() {
    for (const auto& [language, toggle] : _languageToggles)
        if (language == _playerMemory->Setting.LanguageSetting) toggle->SetOnQuietly(true);
}

void LanguagePopupUiHandler::Confirm() {
    Language chosen = Language::EN;
    for (const auto& [language, toggle] : _languageToggles)
        if (toggle->IsOn()) chosen = language;
    _signalManager->Fire(SetLanguageSignal(chosen));
    _playerMemory->Setting.LanguageSetting = chosen;
    _playerMemory->SaveSetting();
    SettingPopupUiHandler::Confirm();
}

// ---- Reminders

DEFINE_COMPONENT(NotificationPopupUiHandler,
    FIELDS(_offlineIncomeRewardsToggle, _errandToggle, _labyrinthToggle, _fightClubToggle, _eventAnnouncement),
    EVENTS())

template <class F>
void NotificationPopupUiHandler::ForEach(F act) {
    ListSetting& setting = _playerMemory->Setting;
    act(*_offlineIncomeRewardsToggle, setting.NotifOfflineIncomeRewardsSetting);
    act(*_errandToggle, setting.NotifErrandSetting);
    act(*_labyrinthToggle, setting.NotifLabyrinthSetting);
    act(*_fightClubToggle, setting.NotifFightClubSetting);
    act(*_eventAnnouncement, setting.NotifEventAnnouncementSetting);
}

void NotificationPopupUiHandler::OnCreate() {
    SettingPopupUiHandler::OnCreate();
    ForEach([this](Toggle& toggle, bool&) {
        toggle.Changed.Add(On([this](bool) {
            if (_audioManager) _audioManager->PlaySfx("SFX_ZiviSelectList");
        }));
    });
}

void NotificationPopupUiHandler::ShowValue() {
    ForEach([](Toggle& toggle, bool& setting) { toggle.SetOnQuietly(setting); });
}

void NotificationPopupUiHandler::Confirm() {
    ForEach([](Toggle& toggle, bool& setting) { setting = toggle.IsOn(); });
    _playerMemory->SaveSetting();
    SettingPopupUiHandler::Confirm();
}

// ---- On or off

DEFINE_COMPONENT(OnOffPopupUiHandler, FIELDS(_onToggle, _offToggle), EVENTS())
DEFINE_COMPONENT(PowerSavingPopupUiHandler, FIELDS(), EVENTS())
DEFINE_COMPONENT(IllustrationSettingPopupUiHandler, FIELDS(), EVENTS())
DEFINE_COMPONENT(FasterBattleSettingPopupUiHandler, FIELDS(), EVENTS())

void OnOffPopupUiHandler::OnCreate() {
    SettingPopupUiHandler::OnCreate();
    for (const auto& toggle : {_onToggle, _offToggle})
        toggle->Changed.Add(On([this](bool isOn) {  // the other one goes off with the same tap
            if (isOn && _audioManager) _audioManager->PlaySfx("SFX_ZiviSelectList");
        }));
}

void OnOffPopupUiHandler::ShowValue() { (Value() ? _onToggle : _offToggle)->SetOnQuietly(true); }

void OnOffPopupUiHandler::Confirm() {
    Value() = _onToggle->IsOn();
    _playerMemory->SaveSetting();
    SettingPopupUiHandler::Confirm();
}

void PowerSavingPopupUiHandler::Confirm() {
    OnOffPopupUiHandler::Confirm();
    _signalManager->Fire(UpdateFPSSignal());
}

void IllustrationSettingPopupUiHandler::Confirm() {
    OnOffPopupUiHandler::Confirm();
    _settingMenu->RefreshScreen();  // the player's card shows heroes, too
}

}  // namespace ZVK
