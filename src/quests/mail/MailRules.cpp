#include "quests/mail/MailRules.h"

#include "data/heroes/HeroDataLibrary.h"
#include "foundation/LocalizationManager.h"
#include "foundation/RecordTexts.h"
#include "foundation/StringExtensions.h"

#include <algorithm>
#include <cctype>

namespace ZVK {

using Shared::MailDataModel;
using namespace Engine;

bool HasReward(const MailDataModel& mail) { return !mail.Reward.Rewards.empty(); }
bool IsListed(const MailDataModel& mail) { return !mail.Title.empty() || !mail.Content.empty(); }
bool CanBeClaimed(const MailDataModel& mail) { return HasReward(mail) && !mail.IsClaimed; }
bool CanBeDeleted(const MailDataModel& mail) { return mail.IsRead && !CanBeClaimed(mail); }
bool IsWaiting(const MailDataModel& mail) { return !mail.IsClaimed && (!mail.IsRead || CanBeClaimed(mail)); }

// ---- What stands in it

Letter Read(const MailDataModel& mail, const IHeroFrontLibrary& heroes) {
    Tags tags;
    for (const auto& reward : mail.Reward.Rewards)
        if (auto guest = std::dynamic_pointer_cast<Shared::HeroRewardItem>(reward); guest && guest->Hero)
            if (auto hero = heroes.TryGetHeroFrontData(guest->Hero->HeroId)) tags["hero"] = Hero::DisplayName(*hero);
    auto sold = dynamic_cast<const Shared::EventStoreDealPurchaseMail*>(&mail);
    if (sold && sold->Deal) tags["deal"] = GetName(*sold->Deal);

    std::string id = ToUpper(mail.MailId), kind = id.substr(0, id.find('-'));
    // "clubday-3-…" is for those of the fight club's third tier.
    if (kind == "CLUBDAY" || kind == "CLUBSEASON") {
        std::string tier = id.substr(kind.size() + 1, id.find('-', kind.size() + 1) - kind.size() - 1);
        tags["tier"] = LocalizationManager::GetLocalizedString("FIGHT_CLUB_TIER", tier + "_NAME", tier);
    }
    auto text = [&](const char* part, const std::string& written) {
        std::string known = Localize("LETTER", id + part, "LETTER", kind + part, "");
        return known.empty() ? written : ReplaceTag(known, tags);
    };
    return {text("_SENDER", mail.Sender), text("_TITLE", mail.Title), text("_CONTENT", mail.Content)};
}

// ---- Times

TimeLabel ReceivedLabel(const MailDataModel& mail, DateTime now) {
    return InLargestUnit("LABEL_TIMESTAMP_", now - mail.ReceivedTime);
}

TimeLabel ExpiryLabel(const MailDataModel& mail, DateTime now) {
    if (!mail.IsClaimed && (!mail.IsRead || !HasReward(mail))) return {"LABEL_EXPIRE_UNAVAILABLE", "", 0};
    return InLargestUnit("LABEL_EXPIRE_", mail.ReceivedTime + TimeSpan::FromDays(14) - now);
}

bool CanExpire(const MailDataModel& mail) {
    return std::ranges::none_of(mail.Reward.Rewards,
        [](const auto& reward) { return std::dynamic_pointer_cast<Shared::HeroRewardItem>(reward) != nullptr; });
}

// ---- Links

std::string ColorLinks(std::string_view text, std::string_view color) {
    std::string colored;
    for (size_t link; (link = text.find("<link=")) != text.npos;) {
        size_t start = text.find('>', link), end = text.find("</link>", link);
        if (start == text.npos || end == text.npos || start > end) break;
        ++start;
        colored += text.substr(0, start);
        colored += "<color=#" + std::string(color) + ">" + std::string(text.substr(start, end - start)) + "</color>";
        text.remove_prefix(end);
    }
    return colored + std::string(text);
}

// ---- In the list

std::string Preview(std::string_view text, const std::function<bool(const std::string&)>& fits) {
    std::string plain;
    for (size_t at = 0; at < text.size(); ++at) {
        size_t end = text[at] == '<' ? text.find('>', at) : text.npos;
        if (end != text.npos)
            at = end;
        else if (std::isspace(static_cast<unsigned char>(text[at])))
            plain += plain.empty() || plain.back() == ' ' ? "" : " ";
        else
            plain += text[at];
    }
    if (fits(plain)) return plain;
    std::string shown;
    for (size_t end = 0; (end = plain.find(' ', end + 1)) != plain.npos;) {
        std::string longer = plain.substr(0, end) + "...";
        if (!fits(longer)) break;
        shown = std::move(longer);
    }
    return shown.empty() ? plain : shown;
}

}  // namespace ZVK
