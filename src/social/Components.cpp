#include "social/Components.h"

#include "social/PlayerAvatarView.h"

namespace ZVK {

Engine::ComponentTable SocialComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &PlayerAvatarView::Info,
    };
    return all;
}

}  // namespace ZVK
