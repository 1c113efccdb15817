#pragma once

#include "engine/Component.h"
#include "social/SocialExtensions.h"

namespace Engine {
class LongList;
}  // namespace Engine

namespace ZVK {

class FriendController;
class FriendProfilePopupUiHandler;

// Other players one under the other, or a notice that there are none. The buttons of a row do what they say, and a tap
// on the row opens the profile.
class FriendListUiHandler : public Component {
    COMPONENT(FriendListUiHandler, Component)
public:
    struct Entry {
        OtherPlayer Player;
        FriendButtonType Buttons;                                        // on the row
        std::optional<FriendButtonType> ProfileButtons;                  // without them there is nothing to open
        std::shared_ptr<const Shared::PlayerLendHeroesDataModel> Lends;  // shown where rows have room for heroes
    };
    void Show(std::vector<Entry> entries);
    void ScrollToTop();

private:
    void Fill(SceneObject& row, size_t place);

    Ref<LongList> _list;
    Ref<SceneObject> _emptyNotice;
    Inject<FriendController> _controller;
    Inject<FriendProfilePopupUiHandler> _profile;
    std::vector<Entry> _entries;
};

}  // namespace ZVK
