#include "social/friends/FriendProfilePopupUiHandler.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/RecordRules.h"
#include "social/friends/FriendController.h"
#include "social/friends/FriendListItemUiHandler.h"

namespace ZVK {

DEFINE_COMPONENT(FriendProfilePopupUiHandler, FIELDS(_card, _bioText, _buttonRow, _closeButton), EVENTS())

void FriendProfilePopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _closeButton->Clicked.Add({this, [this] { Cancel(); }});
    _card->SetAction({this, [this](FriendButtonType action, const OtherPlayer& player) {
                          FadeOut({this, [this, action, player] { _controller->Do(action, *player); }});
                      }});
}

void FriendProfilePopupUiHandler::Show(const OtherPlayer& player, FriendButtonType buttons) {
    BasePopupUiHandler::Show();
    auto bio = GetInfo<Shared::PlayerFriendBioInfo>(player->Info);
    _bioText->SetValue(bio ? bio->Bio : "");
    _bioText->Object().SetActive(bio && !bio->Bio.empty());
    _buttonRow->SetActive(buttons != FriendButtonType::None);
    _card->Show(player, buttons);
}

}  // namespace ZVK
