#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Toggle;
}  // namespace Engine

namespace ZVK {

class AvatarGrid;
class DisplayPlayerDataHandler;
class PlayerAvatarView;
class PlayerDataManager;
class PlayerHeroes;
class SettingMenuUiHandler;
struct PlayerRequestManager;

namespace Hero {
class HeroDataLibrary;
}  // namespace Hero
namespace Item {
class ItemDataLibrary;
}  // namespace Item

// Where the player chooses his face and the frame around it: of all heroes he has ever met, of their skins, and of what
// he was given.
class AvatarUiHandler : public BasePopupUiHandler, public IInitializable {
    COMPONENT(AvatarUiHandler, BasePopupUiHandler)
public:
    void Initialize() override;
    // How many faces and frames are new to him. Told again whenever that changes.
    void GetNotificationCount(Callback<int> changed);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    using Ids = std::vector<std::string>;
    Ids GivenAvatars() const;
    Ids HeroAvatars() const;  // the rarest first
    Ids Frames() const;
    void TellCount();
    void ShowPreview();
    void Confirm();

    Ref<Toggle> _avatarTab, _frameTab;
    Ref<SceneObject> _avatarMask, _frameMask;
    Ref<SceneObject> _newAvatars, _newFrames;  // marks on the tabs
    Ref<AvatarGrid> _avatars, _frames;
    Ref<PlayerAvatarView> _preview;
    Ref<Button> _confirmButton, _closeButton;

    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerRequestManager> _requests;
    Inject<Item::ItemDataLibrary> _items;
    Inject<Hero::HeroDataLibrary> _heroes;
    Inject<SettingMenuUiHandler> _settingMenu;
    Inject<DisplayPlayerDataHandler> _playerPanel;
    Callback<int> _countChanged;
};

}  // namespace ZVK
