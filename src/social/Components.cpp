#include "social/Components.h"

#include "social/PlayerAvatarView.h"
#include "social/friends/FriendListItemUiHandler.h"
#include "social/friends/FriendListUiHandler.h"
#include "social/friends/FriendMainUiHandler.h"
#include "social/friends/FriendPopups.h"
#include "social/friends/FriendProfilePopupUiHandler.h"

namespace ZVK {

Engine::ComponentTable SocialComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &BlockedListPopupUiHandler::Info, &FriendListItemUiHandler::Info,     &FriendListUiHandler::Info,
        &FriendMainUiHandler::Info,       &FriendProfilePopupUiHandler::Info, &FriendSearchPopupUiHandler::Info,
        &PlayerAvatarView::Info,
    };
    return all;
}

}  // namespace ZVK
