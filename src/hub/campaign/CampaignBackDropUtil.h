#pragma once

#include "engine/Container.h"
#include "engine/Pictures.h"
#include "engine/Record.h"

namespace ZVK {

using namespace Engine;

struct ISpriteLoader;

// What stands behind the campaign. The numbers are those of the segments.
enum class BackdropName {
    None,
    Tunnel,
    Building,
    Graveyard,
    Corridor,
    Rooftop,
    GraveyardCupu,
    TowerWater,
    TowerFire,
    ZiviWorld = 10,
    Arena = 12,
    Labyrinth,
    TunnelDay,
    TunnelSunset
};
ENUM_NAMES(BackdropName, None, Tunnel, Building, Graveyard, Corridor, Rooftop, GraveyardCupu, TowerWater, TowerFire,
    ZiviWorld, Arena, Labyrinth, TunnelDay, TunnelSunset)

class CampaignBackDropUtil : public Service {
public:
    // The first backdrop stands in for one that isn't there. Answers once; with null when that is missing too.
    void LoadBackdrop(int number, Callback<Sprite> done);

private:
    Inject<ISpriteLoader> _loader;
};

}  // namespace ZVK
