#pragma once

#include "data/player/PlayerMemory.h"
#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Slider;
class Toggle;
}  // namespace Engine

namespace ZVK {

class SettingMenuUiHandler;

// The small popups behind the settings' tiles. Each shows what holds whenever it opens, and keeps a change only when
// the player confirms it.
class SettingPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(SettingPopupUiHandler, BasePopupUiHandler)
protected:
    void OnCreate() override;
    void OnEnable() override { ShowValue(); }
    virtual void ShowValue() = 0;
    virtual void Confirm();

    Inject<PlayerMemory> _playerMemory;

private:
    Ref<Button> _confirm, _close, _closePopupFull;
};

// Volumes are heard and kept while they are moved. Closing the popup without confirming puts them back; the back key
// leaves them as they are.
class AudioPopupUiHandler : public SettingPopupUiHandler {
    COMPONENT(AudioPopupUiHandler, SettingPopupUiHandler)
public:
    using BasePopupUiHandler::Cancel;
    void Cancel() override;
    void OnBackButtonPressed() override { BasePopupUiHandler::Cancel(); }

protected:
    void OnCreate() override;
    void ShowValue() override;

private:
    void ChangeEffects(float volume);

    Ref<Slider> _bgmVolume, _sfxVolume;
    Ref<Slider> _voiceVolume;  // stays at full: voices have no volume of their own yet
    float _initialBgmVol = 1, _initialSfxVol = 1;
};

class LanguagePopupUiHandler : public SettingPopupUiHandler {
    COMPONENT(LanguagePopupUiHandler, SettingPopupUiHandler)
protected:
    void ShowValue() override;
    void Confirm() override;

private:
    struct LanguageToggle {
        ZVK::Language Language = ZVK::Language::EN;
        Ref<Engine::Toggle> Toggle;
        RECORD(LanguageToggle, Language, Toggle)
    };
    std::vector<LanguageToggle> _languageToggles;
};

// Which reminders the player wants to have while he is away.
class NotificationPopupUiHandler : public SettingPopupUiHandler {
    COMPONENT(NotificationPopupUiHandler, SettingPopupUiHandler)
protected:
    void OnCreate() override;
    void ShowValue() override;
    void Confirm() override;

private:
    template <class F>
    void ForEach(F act);  // with a toggle and its setting

    Ref<Toggle> _offlineIncomeRewardsToggle, _errandToggle, _labyrinthToggle, _fightClubToggle, _eventAnnouncement;
};

// A setting that is on or off.
class OnOffPopupUiHandler : public SettingPopupUiHandler {
    COMPONENT(OnOffPopupUiHandler, SettingPopupUiHandler)
protected:
    void OnCreate() override;
    void ShowValue() override;
    void Confirm() override;
    virtual bool& Value() = 0;

private:
    Ref<Toggle> _onToggle, _offToggle;
};

class PowerSavingPopupUiHandler : public OnOffPopupUiHandler {
    COMPONENT(PowerSavingPopupUiHandler, OnOffPopupUiHandler)
protected:
    bool& Value() override { return _playerMemory->Setting.PowerSavingSetting; }
    void Confirm() override;
};

// Whether cards show heroes as they are painted in their illustrations.
class IllustrationSettingPopupUiHandler : public OnOffPopupUiHandler {
    COMPONENT(IllustrationSettingPopupUiHandler, OnOffPopupUiHandler)
protected:
    bool& Value() override { return _playerMemory->Setting.IllustAsIconSetting; }
    void Confirm() override;

private:
    Inject<SettingMenuUiHandler> _settingMenu;
};

class FasterBattleSettingPopupUiHandler : public OnOffPopupUiHandler {
    COMPONENT(FasterBattleSettingPopupUiHandler, OnOffPopupUiHandler)
protected:
    bool& Value() override { return _playerMemory->Setting.FasterBattleSetting; }
};

}  // namespace ZVK
