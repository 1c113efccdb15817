#include "modes/dungeon/DungeonDataManager.h"

#include "battle/BattleFormationData.h"
#include "battle/BattleVisuals.h"
#include "battle/ResultReporter.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerMemory.h"
#include "data/requests/ModeRequests.h"
#include "engine/Log.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
#include "foundation/LocalizationManager.h"
#include "foundation/SpriteLoader.h"
#include "foundation/StringExtensions.h"
#include "modes/tower/DungeonTowerDataManager.h"
#include "records/Attachments.h"
#include "records/ErrorCodes.h"
#include "views/popups/FeatureInformationPopupUIHandler.h"

#include <algorithm>

namespace ZVK::Dungeon {

using namespace Shared;

// ---- Which are open

void DungeonDataManager::GetAvailableDungeon(Callback<Available> done) { Ask(false, std::move(done)); }

// Nobody waits for marks and offers. Others open with each day.
void DungeonDataManager::LoadDungeons(Callback<> done) {
    if (_answeredAt && !IsDailyReset(*_answeredAt, _clock->UtcNow())) return done();
    Ask(true, On([done](Available) { done(); }));
}

bool DungeonDataManager::WasDungeonCompleted(std::string_view eventId) const { return _places->WasCompleted(eventId); }

void DungeonDataManager::Ask(bool isForMark, Callback<Available> done) {
    auto& all = isForMark ? _waitingForMarks : _waiting;
    all.push_back(std::move(done));
    if (all.size() > 1) return;
    auto& request = isForMark ? _requests->GetAvailableDungeon.Quietly : _requests->GetAvailableDungeon;
    request({}, On([this, &all](std::shared_ptr<GetAvailableDungeonsResponse> reply) {
        if (reply->IsSuccess) {
            DungeonEventPairs = reply->DungeonEvents;
            _answeredAt = _clock->AnsweredAt();
            if (DungeonEventPairs.Contains(_closedEventId)) _closedEventId.clear();
        }
        Available result = NoAvailableDungeonEvent::Instance();
        if (reply->IsSuccess && !DungeonEventPairs.empty()) {
            auto available = std::make_shared<AvailableDungeonLoadedEvent>();
            available->DungeonEventPairs = DungeonEventPairs;
            result = available;
        }
        for (auto& waiting : std::exchange(all, {})) waiting(result);
        _signalManager->Fire(result);
    }));
}

// An event that has closed is missing from the new day's list.
std::optional<TimeSpan> DungeonDataManager::GetDungeonEventTimeLeft(std::string_view eventId) const {
    bool isOver = eventId == _closedEventId || !_events->Item(eventId);
    return isOver ? TimeSpan() : _events->GetRemainingTimeAllowNull(eventId);
}

void DungeonDataManager::NoteRefusal(const BaseResponse& refusal, const std::string& eventId) {
    if (refusal.ErrorCode == ErrorCodes::DungeonClosed) _closedEventId = eventId;
    IsRefusalTold = !refusal.IsSuccess && HasPopupOfItsOwn(refusal);
}

const ItemHighlightInfo* DungeonDataManager::GetDungeonItemHighlightInfo(std::string_view eventId) const {
    return GetInfo<ItemHighlightInfo>(_events->Item(eventId));
}

std::string DungeonDataManager::GetDungeonItemHighlightText(std::string_view eventId) const {
    const EventDataModel* event = _events->Item(eventId);
    if (auto part = dynamic_cast<const SubEventDataModel*>(event)) event = _events->Item(part->ParentEventId);
    return event ? GetEventHighlightItem(*event) : "";
}

// ---- Entering and leaving

void DungeonDataManager::EnterDungeon(const std::string& eventId, Entered done) {
    _requests->EnterDungeon({.PlayerId = _player->PlayerId(), .EventId = eventId},
        On([this, eventId, done](std::shared_ptr<EnterDungeonResponse> reply) {
            NoteRefusal(*reply, eventId);
            if (!reply->IsSuccess || !reply->Dungeon) return done(nullptr);
            auto entered = std::make_shared<PlayerEnterDungeonEvent>();
            entered->Dungeon = Dungeons[reply->Dungeon->DungeonId] = reply->Dungeon;
            entered->PlayerDungeon = PlayerDungeons[reply->Dungeon->DungeonId] = reply->PlayerDungeon;
            CurrentActiveEventId = eventId;
            CurrentActiveDungeon = entered->Dungeon;
            CurrentActivePlayerDungeon = entered->PlayerDungeon;
            CurrentActiveDungeonDefaultBattleBackground =
                GetCurrentDungeonCustomBattleStage(CurrentActiveDungeon.get());
            FirstTimerInActiveEventId = !_playerMemory->HasEnteredDungeon(eventId);
            _playerMemory->EnterDungeon(eventId);
            done(entered);
            _signalManager->Fire(entered);
        }));
}

void DungeonDataManager::QuitDungeon() {
    CurrentActiveEventId.clear();
    CurrentActiveDungeon = nullptr;
    CurrentActivePlayerDungeon = nullptr;
}

int DungeonDataManager::GetCurrentDungeonCustomBattleStage(const DungeonDataModel* dungeon) {
    int stage = -1;
    if (dungeon)
        for (const auto& info : dungeon->Info)
            if (auto background = dynamic_cast<const DungeonDefaultBattleBackground*>(info.get());
                background && !background->Background.empty())
                stage = Battle::ToBattleBackgroundIndex(background->Background);
    return stage;
}

DungeonDataManager::Ids DungeonDataManager::GetCurrentDungeonFormation() const {
    bool isKnown = CurrentActivePlayerDungeon && !CurrentActivePlayerDungeon->Formation.empty();
    return isKnown ? CurrentActivePlayerDungeon->Formation : Ids(6);
}

// ---- Rooms

void DungeonDataManager::CompleteBattleRoom(bool winState, const std::string& eventId, const std::string& roomId,
    const Battle::BattleFormationData& formation, Completed done) {
    using Reply = std::shared_ptr<CompleteDungeonRoomResponse>;
    CompleteRoomBattleMessage message;
    message.PlayerId = _player->PlayerId();
    message.EventId = eventId;
    message.RoomId = roomId;
    message.IsWin = winState;
    message.Formation = formation.TempPlayerParty;
    _results->Report<CompleteDungeonRoomResponse>(On([this, message, done](Callback<Reply> answer) {
        _requests->CompleteDungeonRoomBattle(message, On([this, answer, done, eventId = message.EventId](Reply reply) {
            NoteRefusal(*reply, eventId);
            if (!reply->IsSuccess)
                Log::Error("CompleteDungeonRoomBattle Failed : {} ({})", reply->ErrorDesc, reply->ErrorCode);
            if (reply->ErrorCode == ErrorCodes::DungeonClosed)
                done(nullptr);  // no second try could help
            else
                answer(reply);
        }));
    }),
        On([this, message, rating = formation.GetTotalPlayerPartyRating(), heroes = formation.GetHeroDetails(), done](
               Reply reply) {
            if (!reply) return done(nullptr);
            auto completed =
                std::make_shared<PlayerCompleteBattleRoomEvent>(message.RoomId, UpdateRoomProgress(*reply));
            completed->IsWin = message.IsWin;
            completed->Rating = rating;
            completed->Formation = heroes;
            done(completed);
            _signalManager->Fire(completed);
            _signalManager->Fire(completed->ToEvent());
        }),
        winState ? "popup.segment_result_failed" : nullptr);
}

void DungeonDataManager::OpenRoomChest(const std::string& eventId, const std::string& roomId, Completed done) {
    _requests->RoomOpenChest({.PlayerId = _player->PlayerId(), .EventId = eventId, .RoomId = roomId},
        On([this, eventId, roomId, done](std::shared_ptr<CompleteDungeonRoomResponse> reply) {
            NoteRefusal(*reply, eventId);
            if (!reply->IsSuccess) {
                Log::Error("Open Room Chest Failed : {} ({})", reply->ErrorDesc, reply->ErrorCode);
                return done(nullptr);
            }
            auto completed = std::make_shared<const PlayerCompleteRoomEvent>(roomId, UpdateRoomProgress(*reply));
            done(completed);
            _signalManager->Fire(completed);
        }));
}

PlayerRecord DungeonDataManager::UpdateRoomProgress(const CompleteDungeonRoomResponse& response) {
    PlayerRecord record = PlayerDungeons.ValueOr(response.DungeonId, nullptr);
    if (auto update = response.Get<PlayerDungeonUpdateAttachment>(); update && update->PlayerDungeon)
        record = PlayerDungeons[update->PlayerDungeon->DungeonId] = update->PlayerDungeon;
    if (auto rewards = response.Get<RewardsAttachment>()) _player->AddRewards(rewards->Rewards.Rewards);
    if (CurrentActiveDungeon) CurrentActivePlayerDungeon = record;
    return record;
}

std::vector<std::shared_ptr<const IFormationRestriction>> DungeonDataManager::GetRestrictions() const {
    std::vector<std::shared_ptr<const IFormationRestriction>> rules;
    if (const DungeonRoom* room = GetCurrentActiveEventDungeonRoom())
        for (const auto& element : room->Elements)
            if (auto rule = std::dynamic_pointer_cast<const FormationRestrictionElement>(element))
                rules.push_back(rule);
    return rules;
}

// ---- The graph

const DungeonRoom* DungeonDataManager::GetDungeonRoom(const DungeonDataModel* dungeon, std::string_view roomId) {
    if (!dungeon || roomId.empty()) return nullptr;
    auto found = std::ranges::find(dungeon->Rooms, roomId, [](const auto& room) { return room->RoomId; });
    return found == dungeon->Rooms.end() ? nullptr : found->get();
}

DungeonDataManager::Ids DungeonDataManager::GetRoomConnections(
    const DungeonDataModel* dungeon, std::string_view roomId) {
    Ids connected;
    if (const DungeonRoom* room = GetDungeonRoom(dungeon, roomId))
        for (const auto& element : room->Elements)
            if (auto relation = dynamic_cast<const RoomRelation*>(element.get()))
                std::ranges::copy_if(relation->ConnectedRooms, std::back_inserter(connected),
                    [dungeon](const std::string& id) { return GetDungeonRoom(dungeon, id) != nullptr; });
    return connected;
}

DungeonDataManager::Ids DungeonDataManager::GetRoomsConnectedTo(
    const DungeonDataModel* dungeon, std::string_view roomId) {
    Ids connected;
    if (dungeon && !roomId.empty())
        for (const auto& room : dungeon->Rooms)
            for (const auto& element : room->Elements)
                if (auto relation = dynamic_cast<const RoomRelation*>(element.get());
                    relation && std::ranges::count(relation->ConnectedRooms, roomId))
                    connected.push_back(room->RoomId);
    return connected;
}

// ---- Texts

void DungeonDataManager::AsInformation(const DungeonFeatureInfo& info, Callback<Information> done) {
    auto say = [id = ToUpper(CurrentActiveDungeonId())](
                   const char* what, const std::string& text) { return Localize("DUNGEON", id + what, text); };
    auto model = std::make_shared<FeatureInformationModel>();
    model->InformationType = InformationType::Dungeon_Tower;
    model->GuideDescription = ParseBulletPoint(say("_GUIDE", info.Guide));
    model->LoreDescription = say("_LORE", info.Lore);
    std::string picture = info.BundleName + "." + info.BackgroundName;
    _sprites->LoadSprite(info.BundleName, info.BackgroundName, On([model, done, picture](Sprite background) {
        if (!background) Log::Warning("Background Info not found:{}", picture);
        model->Background = background;
        done(model);
    }));
}

std::string ParseBulletPoint(std::string_view guide) {
    constexpr std::string_view mark = "[>]";
    std::string text(guide);
    for (size_t at = 0; (at = text.find(mark, at)) != text.npos;)
        text.replace(at, mark.size(), "<sprite name=\"tmp_arrow_yellow\">");
    return text;
}

std::string GetFlavourText(const DungeonRoom* room) {
    auto flavour = room ? GetInfo<DungeonRoomFlavourText>(room->Tags) : nullptr;
    if (!flavour) return "";
    return Localize("DUNGEON", ToUpper(room->RoomId) + "_FLAVOUR", flavour->FlavourText);
}

}  // namespace ZVK::Dungeon
