#pragma once

#include "battle/view/BattleModes.h"
#include "data/events/EventDataManager.h"
#include "data/player/PlayerMemory.h"
#include "foundation/GameState.h"
#include "hub/HubFeatures.h"
#include "modes/dungeon/DungeonSignals.h"
#include "records/Formations.h"

namespace ZVK {

class DungeonTowerDataManager;
class GameClock;
struct DungeonRequestManager;
struct FeatureInformationModel;

namespace Battle {
class BattleFormationData;
class ResultReporter;
}  // namespace Battle
namespace HttpRequest {
struct BaseResponse;
struct CompleteDungeonRoomResponse;
}  // namespace HttpRequest

}  // namespace ZVK

namespace ZVK::Dungeon {

using DungeonRecord = std::shared_ptr<const Shared::DungeonDataModel>;

// The dungeons that events open for a while, each a graph of rooms, and how far the player has come in them. One of
// them may be entered; `modes/tower` shows it as a tower.
class DungeonDataManager : public Service, public IDungeonState, public IEventDungeons, public Battle::IDungeonParty {
public:
    using Ids = std::vector<std::string>;
    using Available = std::shared_ptr<const AvailableDungeonLoadedEvent>;
    // These get null after a refusal. The last one also when the player has given up a battle's result.
    using Entered = Callback<std::shared_ptr<const PlayerEnterDungeonEvent>>;
    using Completed = Callback<std::shared_ptr<const PlayerCompleteRoomEvent>>;

    // Whoever asks while a request runs gets its answer.
    void GetAvailableDungeon(Callback<Available> done = {});
    void EnterDungeon(const std::string& eventId, Entered done);
    void QuitDungeon();
    void SetCurrentActiveRoomId(std::string roomId) { CurrentActiveRoomId = std::move(roomId); }
    void CompleteBattleRoom(bool winState, const std::string& eventId, const std::string& roomId,
        const Battle::BattleFormationData& formation, Completed done);
    void OpenRoomChest(const std::string& eventId, const std::string& roomId, Completed done);
    // Applies a reply about a room, and gives the player's record as it is now. It may come when he has left.
    PlayerRecord UpdateRoomProgress(const HttpRequest::CompleteDungeonRoomResponse& response);

    // Nothing for an event without an end; zero when no dungeon is entered, and once the server has called it closed or
    // tells of no such event any more.
    std::optional<TimeSpan> GetDungeonEventTimeLeft(std::string_view eventId) const;
    void GetDungeonBanner(const std::string& eventId, bool isGettingSecondaryBanner, Callback<Sprite> done) {
        _events->LoadEventBanner(eventId, isGettingSecondaryBanner, std::move(done));
    }
    const Shared::ItemHighlightInfo* GetDungeonItemHighlightInfo(std::string_view eventId) const;
    // What stands beside it, and the dungeon's name, in the player's language.
    std::string GetDungeonItemHighlightText(std::string_view eventId) const;
    std::string GetDungeonTitle(std::string_view eventId) const { return _events->GetEventTitle(eventId); }
    // The number of the stage on which the dungeon's battles are fought, -1 for the tower's own.
    static int GetCurrentDungeonCustomBattleStage(const Shared::DungeonDataModel* dungeon);
    Ids GetCurrentDungeonFormation() const;
    const Shared::DungeonRoom* GetCurrentActiveEventDungeonRoom() const {
        return GetDungeonRoom(CurrentActiveDungeon.get(), CurrentActiveRoomId);
    }
    // The rules for parties in the current room.
    std::vector<std::shared_ptr<const Shared::IFormationRestriction>> GetRestrictions() const;

    // Null for an unknown id.
    static const Shared::DungeonRoom* GetDungeonRoom(const Shared::DungeonDataModel* dungeon, std::string_view roomId);
    // Where one can go from a room, and from where one comes there.
    static Ids GetRoomConnections(const Shared::DungeonDataModel* dungeon, std::string_view roomId);
    static Ids GetRoomsConnectedTo(const Shared::DungeonDataModel* dungeon, std::string_view roomId);

    // What the entered dungeon says of itself, for the information popup. Its picture is loaded first, and may be
    // missing.
    using Information = std::shared_ptr<const FeatureInformationModel>;
    void AsInformation(const Shared::DungeonFeatureInfo& info, Callback<Information> done);

    // For those who lead to dungeons, or show one.
    std::string CurrentActiveDungeonId() const override {
        return CurrentActiveDungeon ? CurrentActiveDungeon->DungeonId : "";
    }
    std::vector<std::string> CurrentFormation() const override { return GetCurrentDungeonFormation(); }
    void LoadDungeons(Callback<> done) override;
    bool IsDungeonAvailable(std::string_view eventId) const override { return DungeonEventPairs.Contains(eventId); }
    bool WasDungeonCompleted(std::string_view eventId) const override;

    Dictionary<std::string, DungeonRecord> Dungeons;       // by their id, like these
    Dictionary<std::string, PlayerRecord> PlayerDungeons;  // how far the player is
    Dictionary<std::string, std::string> DungeonEventPairs;
    bool IsRefusalTold = false;              // the server's last one, by a popup of its own
    bool FirstTimerInActiveEventId = false;  // he had never been there, on this device
    // Of the dungeon that was entered; empty and null without one.
    std::string CurrentActiveRoomId, CurrentActiveEventId;
    DungeonRecord CurrentActiveDungeon;
    PlayerRecord CurrentActivePlayerDungeon;
    int CurrentActiveDungeonDefaultBattleBackground = -1;

private:
    void Ask(bool isForMark, Callback<Available> done);
    void NoteRefusal(const HttpRequest::BaseResponse& refusal, const std::string& eventId);

    Inject<DungeonRequestManager> _requests;
    Inject<EventDataManager> _events;
    Inject<PlayerDataManager> _player;
    Inject<PlayerMemory> _playerMemory;
    Inject<Battle::ResultReporter> _results;
    Inject<SignalManager> _signalManager;
    Inject<ISpriteLoader> _sprites;
    Inject<DungeonTowerDataManager> _places;
    Inject<GameClock> _clock;
    std::vector<Callback<Available>> _waiting, _waitingForMarks;
    std::string _closedEventId;  // by the server's clock, whatever the device's says
    std::optional<DateTime> _answeredAt;
};

// A dungeon's guide, with pictures where the server has marked its points.
std::string ParseBulletPoint(std::string_view guide);

// What stands at the door of a room, in the player's language; empty for nothing.
std::string GetFlavourText(const Shared::DungeonRoom* room);

}  // namespace ZVK::Dungeon
