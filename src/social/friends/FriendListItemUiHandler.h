#pragma once

#include "engine/Component.h"
#include "social/SocialExtensions.h"

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

class FriendDataManager;
class GameClock;
class PlayerAvatarView;
class ZiviListView;

// Another player as others see him, with buttons for what can be done with him: a row of a list, or the head of his
// profile.
class FriendListItemUiHandler : public Component {
    COMPONENT(FriendListItemUiHandler, Component)
public:
    using Action = Callback<FriendButtonType, const OtherPlayer&>;
    void Show(OtherPlayer player, FriendButtonType buttons);
    void ShowHeroes(const Shared::PlayerLendHeroesDataModel* lends);  // null for none
    void SetAction(Action action) { _action = std::move(action); }

protected:
    void OnCreate() override;

private:
    struct ButtonFor {
        FriendButtonType Action = FriendButtonType::None;
        Ref<SceneObject> Object;  // a button, or a mere mark
        RECORD(ButtonFor, Action, Object)
    };

    Ref<PlayerAvatarView> _avatar;
    Ref<Text> _nameText, _combatPointText, _chapterText, _lastActiveText;
    Optional<Text> _friendCodeText;
    std::vector<ButtonFor> _buttons;
    Optional<Button> _detailButton;  // the row itself
    std::vector<Ref<ZiviListView>> _heroThumbs;
    Optional<SceneObject> _friendMark, _askedMark;  // what `Requested` stands for
    Inject<FriendDataManager> _friends;
    Inject<GameClock> _clock;

    OtherPlayer _player;
    Action _action;
};

}  // namespace ZVK
