#pragma once

#include "foundation/BaseUiHandler.h"
#include "social/SocialExtensions.h"

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

class BorrowLoadingPopupUiHandler;
class FriendController;
class FriendHeroPortraitView;
class FriendListItemUiHandler;
class GameClock;
class HeroRentalDataManager;

// All that another player tells of himself, and the heroes that he lends, which can be borrowed here. It closes before
// it does what one of its buttons says.
class FriendProfilePopupUiHandler : public BasePopupUiHandler {
    COMPONENT(FriendProfilePopupUiHandler, BasePopupUiHandler)
public:
    using BasePopupUiHandler::Show;
    void Show(const OtherPlayer& player, FriendButtonType buttons);

protected:
    void OnCreate() override;

private:
    void ShowHeroes();

    Ref<FriendListItemUiHandler> _card;
    Ref<Text> _bioText;
    std::vector<Ref<FriendHeroPortraitView>> _lendHeroViews;
    Ref<SceneObject> _lendsHeroes, _lendsNothing, _buttonRow;
    Ref<Button> _closeButton;
    Inject<FriendController> _controller;
    Inject<HeroRentalDataManager> _rental;
    Inject<BorrowLoadingPopupUiHandler> _borrowLoading;
    Inject<GameClock> _clock;
    std::string _friendCode;
};

}  // namespace ZVK
