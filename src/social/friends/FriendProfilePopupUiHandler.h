#pragma once

#include "foundation/BaseUiHandler.h"
#include "social/SocialExtensions.h"

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

class FriendController;
class FriendListItemUiHandler;

// All that another player tells of himself. It closes before it does what one of its buttons says.
class FriendProfilePopupUiHandler : public BasePopupUiHandler {
    COMPONENT(FriendProfilePopupUiHandler, BasePopupUiHandler)
public:
    using BasePopupUiHandler::Show;
    void Show(const OtherPlayer& player, FriendButtonType buttons);

protected:
    void OnCreate() override;

private:
    Ref<FriendListItemUiHandler> _card;
    Ref<Text> _bioText;
    Ref<SceneObject> _buttonRow;
    Ref<Button> _closeButton;
    Inject<FriendController> _controller;
};

}  // namespace ZVK
