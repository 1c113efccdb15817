#include "server/Call.h"

#include "foundation/DateTimeUtility.h"
#include "foundation/RecordRules.h"
#include "records/Attachments.h"
#include "server/Friends.h"
#include "server/Offers.h"
#include "server/PlayerStore.h"
#include "server/Renewal.h"

#include <algorithm>

namespace Server {

// The clock was ahead, and has been set right: what was done by it counts as done when that was noticed, and nothing
// waits for that day. One that is behind until it is synchronised looks the same, so it gets ten minutes for that.
static void SetRight(const Call& call, Shared::PlayerDataModel& player, Ledger& notes) {
    using Engine::DateTime, Engine::TimeSpan;
    // What was noticed long ago may have been so by a clock that was far behind for a moment.
    const bool isKnown = notes.AheadSince <= call.Now && call.Now - notes.AheadSince < TimeSpan::FromDays(7);
    const DateTime noticed = isKnown ? notes.AheadSince : call.Now;
    // Before the player's first day it is rather behind, and stays so until there is a network.
    const bool isBehind = call.Now + TimeSpan::FromDays(1) < player.StartDay;
    const bool isSure = call.Now - noticed >= (isBehind ? TimeSpan::FromDays(1) : TimeSpan::FromMinutes(10));
    bool isAhead = false;
    auto check = [&](DateTime& moment, TimeSpan atMost = {}) {
        if (moment <= call.Now + atMost) return;
        isAhead = true;
        if (isSure) moment = noticed + atMost;
    };
    for (DateTime* done : {&player.StartDay, &player.LoginStatus.LastCheck, &player.PassiveIncome.LastClaim,
             &player.PassiveIncome.LastCalculate, &notes.LastDay, &notes.LoadedAt, &notes.StoreDay, &notes.Club.LastDay,
             &notes.Club.LastAttack})
        check(*done);
    for (auto& [store, since] : notes.StoreCycles) check(since);
    for (const auto& gift : notes.Subscriptions)
        for (auto& [type, claim] : gift->ClaimRecord) check(claim.LastClaim);
    for (const auto& errand : player.Errand.Errands) {
        check(errand->StartTime);
        if (errand->SpeedUpAt) check(*errand->SpeedUpAt);
    }
    for (Acquaintance& known : notes.Acquaintances) check(known.Since);
    const TimeSpan lending = TimeSpan::FromHours(call.Content.Settings.LendingHours);
    check(notes.LentUntil, lending);
    for (const auto& hero : notes.BorrowedHeroes) check(hero->AvailableUntil, lending);
    check(notes.AskRatingFrom, TimeSpan::FromDays(7));
    if (notes.Club.Player)
        for (const auto& item : notes.Club.Player->Items)
            if (auto list = dynamic_cast<Shared::PlayerMatchingOpponents*>(item.get());
                list && list->EligibleForRefreshAt)
                check(*list->EligibleForRefreshAt, TimeSpan::FromMinutes(1));
    auto season = DateTime::Parse(call.Store.Definitions("first season"));
    if (season && *season > call.Now) {
        check(*season);
        if (isSure) call.Store.KeepDefinitions("first season", ZVK::ToZVKResetTime(*season).ToText());
    }
    notes.AheadSince = isAhead && !isSure ? noticed : DateTime();
}

// A bonus stays of the kind that was rolled, and grows as the game's table says by now.
static void RenewBonuses(const Shared::MudraDataModel& kind, Shared::PlayerMudraModel& mudra) {
    for (const auto& state : mudra.States)
        if (auto rolled = std::dynamic_pointer_cast<Shared::PlayerMudraStatusSlotState>(state))
            for (auto& slot : rolled->Slots)
                for (const auto& item : kind.Slots)
                    if (item.Slot->Status == slot->Status && typeid(*item.Slot) == typeid(*slot)) slot = item.Slot;
}

Shared::PlayerDataModel& Call::Player(const std::string& id) {
    if (_player && _player->PlayerId == id) return *_player;
    _player = Store.Load(id);
    if (!_player) throw Refusal{ErrorCodes::PlayerNotFound, "There is no such player"};
    if (!_player->IsActive) throw Refusal{ErrorCodes::PlayerNotActive, "This player has begun anew"};
    _ledger = Store.LoadLedger(id);
    SetRight(*this, *_player, *_ledger);
    if (_ledger->LoadedAt == Engine::DateTime()) {  // his client has just made him
        _ledger->LoadedAt = Now;
        _ledger->IsClientStarting = true;
    }
    _purse = _player->Currency.Currencies;
    for (const auto& [type, amount] : _purse) {  // from before it was counted
        int64_t& money = _ledger->MoneyCollected[type];
        money = std::max<int64_t>(money, amount);
    }
    if (const auto& member = _ledger->Club.Player)
        _ledger->HighestClubPoints = std::max(_ledger->HighestClubPoints, member->LadderPoint);
    // Whatever way a hero came, it was there in between.
    auto& collected = _ledger->CollectedHeroes;
    for (const auto& hero : _player->Heroes.Heroes) {
        _ledger->HighestHeroLevel = std::max(_ledger->HighestHeroLevel, hero->Level);
        if (std::find(collected.begin(), collected.end(), hero->HeroId) == collected.end())
            collected.push_back(hero->HeroId);
    }
    int32_t rankUps = 0;  // from before they were counted
    for (const auto& mudra : _ledger->Mudras) {
        for (const auto& kind : Content.Mudras)
            if (kind->MudraId == mudra->MudraSettingId) RenewBonuses(*kind, *mudra);
        if (auto level = ZVK::GetInfo<Shared::PlayerMudraLevelState>(mudra->States))
            _ledger->HighestMudraLevel = std::max(_ledger->HighestMudraLevel, level->Current);
        auto rank = ZVK::GetInfo<Shared::PlayerMudraRankState>(mudra->States);
        if (!rank) continue;
        _ledger->HighestMudraRank = std::max(_ledger->HighestMudraRank, rank->Current);
        rankUps += rank->Current;
    }
    _ledger->MudraRankUps = std::max(_ledger->MudraRankUps, rankUps);
    // A level was once taken for it.
    _ledger->HighestMudraRank = std::min(_ledger->HighestMudraRank, _ledger->MudraRankUps);
    if (ZVK::IsDailyReset(_ledger->LastDay, Now)) {
        Engine::DateTime lastDay = std::exchange(_ledger->LastDay, Now);
        RenewQuests(*this, *_player, lastDay);
        RenewErrands(*this, *_player, lastDay);
        RenewStores(*this, *_player);
    }
    MeetInhabitants(*this, *_player);
    return *_player;
}

void Call::TellNews(BaseResponse& reply) const {
    TellMaintenance(reply);
    if (!_ledger) return;
    if (!_ledger->Unread.empty()) {
        auto news = std::make_shared<UnreadItemAttachment>();
        news->Unreads = _ledger->Unread;
        reply.AddAttach(news);
    }
    TellOffers(*this, *_player, reply);
    TellNewDay(reply);
}

void Call::TellMaintenance(BaseResponse& reply) const {
    const ServerSettings& settings = Content.Settings;
    Engine::TimeSpan left = settings.MaintenanceAt - Now;
    if (settings.MaintenanceMinutes <= 0 || left <= Engine::TimeSpan() || left > Engine::TimeSpan::FromHours(2)) return;
    auto warning = std::make_shared<MaintenanceNotifAttachment>();
    warning->MaintenanceTime = settings.MaintenanceAt;
    reply.AddAttach(warning);
}

void Call::TellNewDay(BaseResponse& reply) const {
    if (!ZVK::IsDailyReset(_ledger->LoadedAt, Now)) return;
    auto newDay = std::make_shared<NewDayNotificationAttachment>();
    newDay->ResetTime = ZVK::ToZVKResetTime(Now);
    reply.AddAttach(newDay);
}

void Call::Save() {
    if (!_player) return;
    for (const auto& [type, amount] : _player->Currency.Currencies)
        _ledger->MoneyCollected[type] += std::max(0, amount - _purse.ValueOr(type, 0));
    _purse = _player->Currency.Currencies;
    Store.Save(*_player);
    Store.SaveLedger(_player->PlayerId, *_ledger);
}

}  // namespace Server
