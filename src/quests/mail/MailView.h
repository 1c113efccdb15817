#pragma once

#include "engine/Component.h"
#include "engine/Pictures.h"

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class GameClock;
class LocalizationObject;
struct IHeroFrontLibrary;

namespace Shared {
struct MailDataModel;
}  // namespace Shared

// What a mail looks like closed: an envelope, or a present when something came with it.
struct MailIcons {
    Sprite Inbox, Gift;
    RECORD(MailIcons, Inbox, Gift)
    const Sprite& Of(const Shared::MailDataModel& mail) const;
};

// A mail in the list of the inbox.
class MailView : public Component {
    COMPONENT(MailView, Component)
public:
    void Display(const Shared::MailDataModel& mail);
    Button& OpenButton() const { return *_openButton; }

private:
    void ShowBeginning(const std::string& text, int lines);

    Ref<Image> _icon;
    MailIcons _icons;
    Ref<Text> _title, _content;
    std::string _unreadTitleStyle, _unreadContentStyle, _unreadTimeStyle;
    Ref<LocalizationObject> _receivedTime, _expireTime;
    Ref<SceneObject> _expireTray;
    Ref<SceneObject> _claimedMailContainer;  // marks what wasn't read yet
    Ref<SceneObject> _waiting, _done;        // whether there is anything left to do
    Ref<Button> _openButton;
    Inject<GameClock> _clock;
    Inject<IHeroFrontLibrary> _heroes;
};

}  // namespace ZVK
