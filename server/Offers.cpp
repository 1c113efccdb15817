#include "server/Offers.h"

#include "foundation/RecordRules.h"
#include "records/Attachments.h"
#include "records/StoreMessages.h"
#include "server/Payments.h"
#include "server/PlayerStore.h"
#include "server/Rewards.h"

#include <algorithm>

// Special offers. A session says when one is made, and for how long. It makes one for each occasion: a segment that was
// won, a chapter, a level, a weekend.

namespace Server {

namespace {

using Engine::DateTime;
using Shared::SpecialOfferOffered;
using Session = Shared::SpecialOfferSessionDataModel;
using Occasion = std::optional<std::string>;  // nothing while there is none

const Shared::SpecialOfferDataModel& OfferNamed(const Call& call, const std::string& id) {
    for (const auto& offer : call.Content.SpecialOffers)
        if (offer->SpecialOfferId == id) return *offer;
    throw Refusal{10816, "There is no such offer"};
}

// The duration counts as it was when the offer was made.
DateTime EndOf(const Call& call, const SpecialOfferOffered& offered) {
    for (const auto& session : call.Content.OfferSessions)
        if (session->SessionId == offered.SessionId && session->Duration)
            return offered.OfferedAt + session->Duration->TimeLeft(offered.OfferedAt);
    return offered.OfferedAt;
}

bool IsActive(const Shared::SpecialOfferSessionTime* time, DateTime now) {
    if (auto after = dynamic_cast<const Shared::SpecialOfferSessionAfterDateTime*>(time)) return now >= after->After;
    if (auto range = dynamic_cast<const Shared::SpecialOfferSessionRangeTime*>(time))
        return range->StartTime <= now && now < range->EndTime;
    return true;
}

Occasion Since(int32_t from, int32_t step, int32_t now) {
    if (now < from) return {};
    return std::to_string(now - (now - from) % std::max(step, 1));
}

Occasion OccasionOf(
    const Shared::SpecialOfferCondition& condition, const Shared::PlayerDataModel& player, const OfferBook& book) {
    auto timesBought = [&book](const std::string& id) {
        return std::ranges::count(book.Purchases, id, &Shared::SpecialOfferPurchase::SpecialOfferId);
    };
    auto once = [](bool isSo) { return isSo ? Occasion("") : Occasion(); };
    ZVK::CampaignPlace place = PlaceOf(player.Campaign);
    if (auto won = dynamic_cast<const Shared::CampaignCondition*>(&condition))
        return once(place > ZVK::CampaignPlace{won->Chapter, won->Segment});
    if (auto chapters = dynamic_cast<const Shared::RepeatEveryChapter*>(&condition))
        return Since(chapters->StartFromChapter, 1, place.Chapter);
    if (dynamic_cast<const Shared::SpecialOfferEnteringChapterCondition*>(&condition))
        return Since(1, 1, place.Chapter);
    if (auto levels = dynamic_cast<const Shared::RepeatAferLevelUp*>(&condition))
        return Since(levels->StartFromLevel, levels->LevelMod, player.Level);
    if (dynamic_cast<const Shared::SpecialOfferAfterLevelUpCondition*>(&condition)) return Since(2, 1, player.Level);
    if (auto bought = dynamic_cast<const Shared::SpecialOfferPurchaseCondition*>(&condition))
        return once((timesBought(bought->SpecialOfferId) > 0) == bought->HasPurchase);
    if (auto some = dynamic_cast<const Shared::SpecialOfferPurchasesCondition*>(&condition)) {
        int64_t count = 0;
        for (const std::string& id : some->SpecialOffers) count += timesBought(id);
        return once(count >= some->PurchaseAtLeast);
    }
    return "";
}

// Whether the player has a skin that the offer brings. Nobody should pay for it twice.
bool HasItsSkin(const Call& call, const Shared::PlayerDataModel& player, const std::string& offerId) {
    auto hasSkin = [&](const auto& entry) {
        auto item = dynamic_cast<const Shared::GameItemRewardItem*>(entry.get());
        if (!item || !dynamic_cast<const Shared::ItemSkin*>(call.Content.Item(item->ItemId))) return false;
        return player.Inventory.Items.Contains(item->ItemId) ||
               std::ranges::any_of(player.Heroes.Heroes, [&](const auto& hero) { return hero->Skin == item->ItemId; });
    };
    return std::ranges::any_of(call.Content.SpecialOffers, [&](const auto& offer) {
        return offer->SpecialOfferId == offerId && std::ranges::any_of(offer->Reward.Rewards, hasSkin);
    });
}

Occasion OccasionOf(
    const Session& session, const Shared::PlayerDataModel& player, const OfferBook& book, DateTime now) {
    auto bought = std::ranges::count(book.Purchases, session.SessionId, &Shared::SpecialOfferPurchase::SessionId);
    Engine::TimeSpan left = session.Duration ? session.Duration->TimeLeft(now) : Engine::TimeSpan();
    if (!IsActive(session.ActiveTime.get(), now) || left <= Engine::TimeSpan() ||
        (session.PurchaseLimit > 0 && bought >= session.PurchaseLimit))
        return {};
    std::string all;
    for (const auto& condition : session.Conditions) {
        Occasion one = OccasionOf(*condition, player, book);
        if (!one) return {};
        all += *one + "/";
    }
    // Days and dates are an occasion themselves, which their end names.
    bool isFixed = dynamic_cast<const Shared::SpecialOfferFixedDuration*>(session.Duration.get()) != nullptr;
    return isFixed ? all : all + (now + left).ToText();
}

// ---- What clients ask for

// An offer may have several sessions, one for each of its seasons.
void GetOffers(Call& call, GetSpecialOfferResponse& reply) {
    reply.SpecialOffers = call.Content.SpecialOffers;
    for (const auto& session : call.Content.OfferSessions)
        if (session->Duration && (!reply.Durations.Contains(session->SpecialOfferId) ||
                                     session->Duration->TimeLeft(call.Now) > Engine::TimeSpan()))
            reply.Durations[session->SpecialOfferId] = session->Duration;
}

const SpecialOfferOffered* FindRunning(const Call& call, const std::string& offerId) {
    for (const auto& offered : call.Notes().Offers.Running)
        if (offered->SpecialOfferId == offerId && call.Now < EndOf(call, *offered)) return offered.get();
    return nullptr;
}

void CheckIsRunning(const Call& call, const std::string& offerId) {
    if (!FindRunning(call, offerId)) throw Refusal{ErrorCodes::PlayerOutdated, "This isn't on offer"};
}

void CouldBuyOffer(Call& call, const CouldBuySpecialOfferMessage& body, BaseResponse&) {
    call.Player(body.PlayerId);
    CheckIsRunning(call, body.SpecialOfferId);
}

void BuyOffer(Call& call, const BuySpecialOfferMessage& body, BuySpecialOfferResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    const Shared::SpecialOfferDataModel& offer = OfferNamed(call, body.SpecialOfferId);
    if (ZVK::IsFreeProduct(offer.ProductId)) CheckIsRunning(call, body.SpecialOfferId);  // what was paid is given
    SpendReceipt(call, offer.ProductId, body.Receipt);
    GiveAndTell(call, player, offer.Reward, reply);
    if (auto points = ZVK::GetInfo<Shared::SpecialOfferVipPoint>(offer.Items)) player.Store.Point += points->Point;
    OfferBook& book = call.Notes().Offers;
    const SpecialOfferOffered* running = FindRunning(call, body.SpecialOfferId);
    book.Purchases.push_back({body.SpecialOfferId, call.Now, running ? running->SessionId : ""});
    std::erase_if(book.Running, [&](const auto& one) { return one->SpecialOfferId == body.SpecialOfferId; });
}

}  // namespace

void TellOffers(const Call& call, const Shared::PlayerDataModel& player, BaseResponse& reply) {
    OfferBook& book = call.Notes().Offers;
    for (const auto& session : call.Content.OfferSessions) {
        Occasion occasion = OccasionOf(*session, player, book, call.Now);
        const std::string* last = book.Occasions.Find(session->SessionId);
        if (!occasion || (last && *last == *occasion)) continue;
        std::erase_if(book.Running, [&](const auto& one) { return one->SessionId == session->SessionId; });
        auto offered = book.Running.emplace_back(std::make_shared<SpecialOfferOffered>());
        *offered = {call.Store.NewPlayerId(), session->SpecialOfferId, call.Now, session->SessionId};
        book.Occasions[session->SessionId] = *occasion;
    }
    std::erase_if(book.Running, [&](const auto& one) {
        return EndOf(call, *one) <= call.Now || HasItsSkin(call, player, one->SpecialOfferId);
    });
    auto offers = std::make_shared<SpecialOffersAttachment>();
    offers->SpecialOffers = book.Running;
    reply.AddAttach(offers);
}

void AddOffers(Endpoints& endpoints) {
    endpoints.Add("GetSpecialOffer", GetOffers);
    endpoints.Add("CouldBuySpecialOffer", CouldBuyOffer);
    endpoints.Add("BuySpecialOffer", BuyOffer);
}

}  // namespace Server
