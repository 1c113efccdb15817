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
    _content->SetStyleInstead(mail.IsRead ? "" : _unreadContentStyle);
    _title->SetValue(letter.Title);
    ShowBeginning(letter.Content, CanExpire(mail) ? 1 : 2);  // where its end would stand, there is room

    DateTime now = _clock->UtcNow();
    ReceivedLabel(mail, now).ShowIn(*_receivedTime);
    ExpiryLabel(mail, now).ShowIn(*_expireTime);
    _expireTray->SetActive(CanExpire(mail));

    _claimedMailContainer->SetActive(!mail.IsRead);
    _title->SetStyleInstead(mail.IsRead ? "" : _unreadTitleStyle);
    for (const auto& time : {_receivedTime, _expireTime})
        time->Object().Get<Text>()->SetStyleInstead(mail.IsRead ? "" : _unreadTimeStyle);
    _waiting->SetActive(IsWaiting(mail));
    _done->SetActive(!IsWaiting(mail));
}

void MailView::ShowBeginning(const std::string& text, int lines) {
    float width = _content->Object().Size().X;
    auto height = [&](const std::string& shown) {
        _content->SetValue(shown);
        return _content->NeededSize(width).Y;
    };
    const float most = height("A") * (static_cast<float>(lines) + 0.5f);
    _content->SetValue(Preview(text, [&](const std::string& shown) { return height(shown) < most; }));
}

}  // namespace ZVK
