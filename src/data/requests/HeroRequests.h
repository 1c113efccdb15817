#pragma once

#include "data/records/HeroMessages.h"
#include "data/requests/MasterData.h"

namespace ZVK {

// The heroes of the game, and raising those that the player has.
class ZiviRequestManager : public Service {
public:
    void GetAllHeroes(Callback<std::shared_ptr<GetAllHeroesResponse>> done) {
        _getAllHeroesRequest.Get(std::move(done));
    }
    void GetAllHeroVisualData(Callback<std::shared_ptr<GetAllHeroVisualDataResponse>> done) {
        _getAllHeroVisualDataRequest.Get(std::move(done));
    }

private:
    Table<&GetAllHeroesResponse::Heroes> _getAllHeroesRequest{"GetAllHeroesRequest", "GetZivi", "game_hero"};
    Table<&GetAllHeroVisualDataResponse::VisualData> _getAllHeroVisualDataRequest{"GetAllHeroVisualDataRequest",
                                                                                  "GetZiviVisual", "game_hero_visuals"};
};

}  // namespace ZVK
