#pragma once

#include "engine/Component.h"
#include "engine/Pictures.h"

namespace Engine {
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class IconManager;
class PlayerDataManager;
struct IItemCatalogue;

namespace Hero {
class HeroDataLibrary;
struct HeroFrontData;
}  // namespace Hero

// Finds the faces of players. An avatar is an item, the skin of a hero, or a hero by its id; empty for none.
class AvatarLibrary : public Service {
public:
    // Answers once with the picture, or with null for what has none.
    void LoadAvatar(const std::string& avatarId, Callback<Sprite> done);
    // The same for this client's own player.
    void GetAvatarSprite(Callback<Sprite> done);
    void GetAvatarFrameSprite(Callback<Sprite> done);

    // Whose face it is: of a hero by its id, or by the picture that it is known by. Null for everything else.
    const Hero::HeroFrontData* FindHero(std::string_view avatarId) const;

private:
    Inject<IconManager> _iconManager;
    Inject<IItemCatalogue> _items;
    Inject<Hero::HeroDataLibrary> _heroes;
    Inject<PlayerDataManager> _player;
};

// Any player's face in its frame, with level and badge.
class PlayerAvatarView : public Component {
    COMPONENT(PlayerAvatarView, Component)
public:
    // What has no picture leaves the image as it is, and none at all brings the usual one.
    void SetAvatar(const std::string& avatarId);
    void SetAvatar(Sprite sprite);
    void SetFrame(const std::string& frameId);
    void SetFrame(Sprite sprite);
    void SetLevel(int level);
    void SetNotification(bool isActive, int value);  // a badge with "!" for 0

private:
    Ref<Image> _avatar, _frame;
    Optional<Text> _level, _notificationCount;
    Optional<SceneObject> _notification;
    Sprite _defaultAvatar, _defaultFrame;
    Inject<AvatarLibrary> _library;
    Inject<IconManager> _iconManager;
};

}  // namespace ZVK
