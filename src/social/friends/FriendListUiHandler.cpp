#include "social/friends/FriendListUiHandler.h"

#include "engine/widgets/LongList.h"
#include "social/friends/FriendController.h"
#include "social/friends/FriendListItemUiHandler.h"
#include "social/friends/FriendProfilePopupUiHandler.h"

namespace ZVK {

DEFINE_COMPONENT(FriendListUiHandler, FIELDS(_list, _emptyNotice), EVENTS())

void FriendListUiHandler::Show(std::vector<Entry> entries) {
    _entries = std::move(entries);
    _list->SetFill(On(&FriendListUiHandler::Fill));
    _list->SetCount(_entries.size());
    _emptyNotice->SetActive(_entries.empty());
}

void FriendListUiHandler::Fill(SceneObject& row, size_t place) {
    const Entry& entry = _entries[place];
    auto view = row.Get<FriendListItemUiHandler>();
    view->Show(entry.Player, entry.Buttons);
    view->ShowHeroes(entry.Lends.get());
    view->SetAction(On([this, profile = entry.ProfileButtons](FriendButtonType action, const OtherPlayer& player) {
        if (action != FriendButtonType::Detail)
            _controller->Do(action, *player);
        else if (profile)
            _profile->Show(player, *profile);
    }));
}

void FriendListUiHandler::ScrollToTop() { _list->ScrollTo(0); }

}  // namespace ZVK
