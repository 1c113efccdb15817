#include "quests/mail/MailRules.h"

#include <algorithm>

namespace ZVK {

using Shared::MailDataModel;
using namespace Engine;

bool HasReward(const MailDataModel& mail) { return !mail.Reward.Rewards.empty(); }
bool IsListed(const MailDataModel& mail) { return !mail.Title.empty() || !mail.Content.empty(); }
bool CanBeClaimed(const MailDataModel& mail) { return HasReward(mail) && !mail.IsClaimed; }
bool IsWaiting(const MailDataModel& mail) { return !mail.IsRead || CanBeClaimed(mail); }

// ---- Times

TimeLabel ReceivedLabel(const MailDataModel& mail, DateTime now) {
    return InLargestUnit("LABEL_TIMESTAMP_", now - mail.ReceivedTime);
}

TimeLabel ExpiryLabel(const MailDataModel& mail, DateTime now) {
    if (!mail.IsClaimed && (!mail.IsRead || !HasReward(mail))) return {"LABEL_EXPIRE_UNAVAILABLE", "", 0};
    return InLargestUnit("LABEL_EXPIRE_", mail.ReceivedTime + TimeSpan::FromDays(14) - now);
}

bool CanExpire(const MailDataModel& mail) {
    return std::ranges::none_of(mail.Reward.Rewards, [](const auto& reward) {
        return std::dynamic_pointer_cast<Shared::HeroRewardItem>(reward) != nullptr;
    });
}

// ---- Links

std::string ColorLinks(std::string_view text, std::string_view color) {
    std::vector<std::string_view> links;  // as they read
    for (size_t at = 0; (at = text.find("<link=", at)) != text.npos;) {
        size_t start = text.find('>', at), end = text.find("</link>", at);
        if (start == text.npos || end == text.npos || start > end) break;
        if (start + 1 < end) links.push_back(text.substr(start + 1, end - start - 1));
        at = end;
    }
    std::ranges::sort(links, std::greater(), &std::string_view::size);  // one may begin like another

    std::string colored;
    for (size_t at = 0; at < text.size();) {
        std::string_view rest = text.substr(at);
        auto link = std::ranges::find_if(links, [&](std::string_view words) { return rest.starts_with(words); });
        if (link != links.end()) {
            colored += "<color=#" + std::string(color) + ">" + std::string(*link) + "</color>";
            at += link->size();
            continue;
        }
        size_t length = rest[0] == '<' ? std::min(rest.find('>'), rest.size() - 1) + 1 : 1;  // tags stay as they are
        colored += rest.substr(0, length);
        at += length;
    }
    return colored;
}

}  // namespace ZVK
