#pragma once

#include "engine/Container.h"

#include <string>

namespace Engine {
class Settings;
}

namespace ZVK {

using namespace Engine;

class BaseZvkRequest;
class GameClock;
class HttpRequestWorker;
class SignalManager;
struct BattleRequestManager;
struct ChronicleRequestManager;
struct DungeonRequestManager;
struct Exchange;
struct FightClubRequestManager;
struct LabyrinthRequestManager;
struct TowerRequestManager;
namespace HttpRequest {
struct BaseResponse;
}

// How the last battle or story went, as long as the server hasn't answered. The player may close the game before that,
// and a maintenance does it for him. So it stands on this device, and the server is told at the next start, before it
// is asked who the player is. It knows the call again if only its answer was lost.
class UnsentResult : public Service {
public:
    // Of other calls it keeps nothing. The same result again goes by its first call's id.
    void Keep(const BaseZvkRequest& request, Exchange& exchange);
    bool IsKept() const;
    void Forget(const Exchange& exchange);
    void Forget();
    // `done` runs when there is nothing to tell any more, or no way to.
    void Tell(const std::string& playerId, Callback<> done);

private:
    void OnAnswer(const HttpRequest::BaseResponse& reply, const std::string& playerId, const Callback<>& done);
    BaseZvkRequest* Find(std::string_view name) const;
    std::string Key() const;

    Inject<Settings> _settings;
    Inject<GameClock> _clock;
    Inject<SignalManager> _signalManager;
    Inject<HttpRequestWorker> _worker;
    Inject<BattleRequestManager> _battles;
    Inject<ChronicleRequestManager> _chronicles;
    Inject<DungeonRequestManager> _dungeons;
    Inject<FightClubRequestManager> _club;
    Inject<LabyrinthRequestManager> _labyrinth;
    Inject<TowerRequestManager> _tower;
    std::string _playerId;  // whose result was kept or told last
    bool _isPutOff = false;
};

}  // namespace ZVK
