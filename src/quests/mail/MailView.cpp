#include "quests/mail/MailView.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/GameClock.h"
#include "foundation/LocalizationObject.h"
#include "quests/mail/MailRules.h"

namespace ZVK {

DEFINE_COMPONENT(MailView,
    FIELDS(_icon, _icons, _title, _content, _unreadTitleStyle, _unreadContentStyle, _unreadTimeStyle, _receivedTime,
        _expireTime, _expireTray, _claimedMailContainer, _waiting, _done, _openButton),
    EVENTS())

const Sprite& MailIcons::Of(const Shared::MailDataModel& mail) const { return HasReward(mail) ? Gift : Inbox; }

void MailView::Display(const Shared::MailDataModel& mail) {
    _icon->Shown = _icons.Of(mail);
    Letter letter = Read(mail, *_heroes);
    _title->SetValue(letter.Title);
    float width = _content->Object().Size().X;
    _content->SetValue(
        Preview(letter.Content, [&](const std::string& line) { return _content->WidthOf(line) <= width; }));

    DateTime now = _clock->UtcNow();
    ReceivedLabel(mail, now).ShowIn(*_receivedTime);
    ExpiryLabel(mail, now).ShowIn(*_expireTime);
    _expireTray->SetActive(CanExpire(mail));

    _claimedMailContainer->SetActive(!mail.IsRead);
    _title->SetStyleInstead(mail.IsRead ? "" : _unreadTitleStyle);
    _content->SetStyleInstead(mail.IsRead ? "" : _unreadContentStyle);
    for (const auto& time : {_receivedTime, _expireTime})
        time->Object().Get<Text>()->SetStyleInstead(mail.IsRead ? "" : _unreadTimeStyle);
    _waiting->SetActive(IsWaiting(mail));
    _done->SetActive(!IsWaiting(mail));
}

}  // namespace ZVK
