#pragma once

#include "engine/Record.h"

#include <string_view>

namespace ZVK {

namespace Hero {
struct HeroFrontData;
}  // namespace Hero
namespace Shared {
struct ItemDataModel;
}  // namespace Shared

// What the foundation asks of the features above it. Absent while a feature isn't there.

// The menus that the tutorial opens one by one.
enum class TutorialMenuLock {
    NONE,
    BASE,
    CITY,
    ZIVILIST,
    FRIENDS,
    PASSIVELOOT,
    BAG,
    GENERALSTORE,
    ERRAND,
    ASCENSION,
    BLACKSMITH,
    LABYRINTH,
    QUEST,
    TOWER,
    ARENA
};
ENUM_NAMES(TutorialMenuLock, NONE, BASE, CITY, ZIVILIST, FRIENDS, PASSIVELOOT, BAG, GENERALSTORE, ERRAND, ASCENSION,
           BLACKSMITH, LABYRINTH, QUEST, TOWER, ARENA)

struct ITutorialState {
    virtual ~ITutorialState() = default;
    virtual bool IsTutorialInProgress() const = 0;
};

struct ICampaignState {
    virtual ~ICampaignState() = default;
    virtual bool IsPlayingStory() const = 0;
};

struct IHeroFrontLibrary {
    virtual ~IHeroFrontLibrary() = default;
    // Null for an unknown id.
    virtual const Hero::HeroFrontData* TryGetHeroFrontData(std::string_view heroId) const = 0;
};

struct IItemCatalogue {
    virtual ~IItemCatalogue() = default;
    // Null for an unknown id.
    virtual const Shared::ItemDataModel* GetItemData(std::string_view itemId) const = 0;
};

}  // namespace ZVK
