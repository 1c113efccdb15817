#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class LongList;
}  // namespace Engine

namespace ZVK {

class PlayerDataManager;
class PlayerHeroes;
class SettingMenuUiHandler;
struct PlayerRequestManager;

namespace Shared {
struct HeroRosterData;
}  // namespace Shared

// Where the player chooses the six heroes on his card.
class PrimeZiviUiHandler : public BasePopupUiHandler {
    COMPONENT(PrimeZiviUiHandler, BasePopupUiHandler)
protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void ShowCard(SceneObject& row, const Shared::HeroRosterData& hero);
    void ValidationSelected(const std::string& rosterId);
    void Confirm();

    Ref<LongList> _tray;
    Ref<Button> _confirmButton, _closeButton;
    Inject<PlayerDataManager> _playerDataManager;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerRequestManager> _requests;
    Inject<SettingMenuUiHandler> _settingMenu;
    std::vector<std::shared_ptr<Shared::HeroRosterData>> _heroes;  // as they are listed
    std::vector<std::string> _selected;                            // roster ids, in the order of choice
};

}  // namespace ZVK
