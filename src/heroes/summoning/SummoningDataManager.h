#pragma once

#include "data/requests/HeroRequests.h"

#include <optional>

namespace ZVK {

class GameClock;

// The banners that the server offers this player, until something changes about him or one of them goes. Draws and
// rates are always asked for anew.
class SummoningDataManager : public Service, public IInitializable {
public:
    using Banners = std::vector<std::shared_ptr<Shared::SummonDataModel>>;

    void Initialize() override;

    // In the server's order. Nothing while they have to be loaded.
    const std::optional<Banners>& Summons() const { return _summons; }
    // Loads them unless they are there, and answers whether they are.
    void GetSummons(const std::string& playerId, Callback<bool> done);
    void PeekSummons(const std::string& playerId, Callback<bool> done);  // the same for a badge, for which nobody waits
    bool IsRefusalTold() const { return _isRefusalTold; }                // the last one, by a popup of its own
    void Reset();

    void Summon(const std::string& playerId, const std::string& summonId, Shared::SummonDrawType drawType,
        Answer<SummonHeroResult> done);
    void GetRates(const std::string& playerId, const std::string& summonId, Answer<GetSummonRateResponse> done);

private:
    bool AreThere() const;
    void Keep(Banners banners);
    void Load(const std::string& playerId);
    void Peek(const std::string& playerId);

    Inject<SummoningRequestManager> _summoningRequestManager;
    Inject<SignalManager> _signalManager;
    Inject<GameClock> _clock;
    std::optional<Banners> _summons;
    std::optional<DateTime> _until;                  // when the first of them goes
    std::vector<Callback<bool>> _waiting, _peeking;  // for the answer that is on its way
    int _resets = 0;                                 // an answer from before the last one is outdated
    bool _isRefusalTold = false;
};

}  // namespace ZVK
