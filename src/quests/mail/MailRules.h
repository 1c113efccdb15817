#pragma once

#include "records/Mails.h"
#include "views/TimeLabel.h"

#include <functional>

// What the inbox makes of the server's mails.

namespace ZVK {

struct IHeroFrontLibrary;

bool HasReward(const Shared::MailDataModel& mail);
bool IsListed(const Shared::MailDataModel& mail);  // a mail that says nothing isn't
bool CanBeClaimed(const Shared::MailDataModel& mail);
bool CanBeDeleted(const Shared::MailDataModel& mail);  // with all that were read
// Whether it is unread, or still holds something.
bool IsWaiting(const Shared::MailDataModel& mail);

// What stands in it: the game's own letters in the player's language, found by their ids. Those that go out again and
// again, each with an id of its own, are found by the word with which it begins.
struct Letter {
    std::string Sender, Title, Content;
};
Letter Read(const Shared::MailDataModel& mail, const IHeroFrontLibrary& heroes);

TimeLabel ReceivedLabel(const Shared::MailDataModel& mail, Engine::DateTime now);
// How long the server keeps it: two weeks from its arrival, if it was opened and there was something in it.
TimeLabel ExpiryLabel(const Shared::MailDataModel& mail, Engine::DateTime now);
bool CanExpire(const Shared::MailDataModel& mail);  // heroes wait as long as they have to

// The text with its links in a colour, such as "B92A1C".
std::string ColorLinks(std::string_view text, std::string_view color);

// The beginning of a text without tags and breaks: as many whole words as fit, and three dots.
std::string Preview(std::string_view text, const std::function<bool(const std::string&)>& fits);

}  // namespace ZVK
