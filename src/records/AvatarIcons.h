#pragma once

#include "records/IconPresets.h"

#include <utility>

namespace ZVK {

// The avatars' pictures, and those that came while the game was running.
struct AvatarIcons : AvatarIconPreset {
    // In place of an earlier one of this id. A picture of the preset goes first.
    void AddAvatarIconCache(std::string_view id, std::string icon) { _caches[id] = std::move(icon); }

    std::string_view GetAvatar(std::string_view id, DisplayType type) const {
        std::string_view own = AvatarIconPreset::GetAvatar(id, type);
        const std::string* late = type == DisplayType::BACKGROUND || Icons.Contains(id) ? nullptr : _caches.Find(id);
        return late ? *late : own;
    }

private:
    Engine::Dictionary<std::string, std::string> _caches;
};

}  // namespace ZVK
