#pragma once

#include "engine/Event.h"
#include "engine/Record.h"

#include <memory>
#include <string>
#include <string_view>

namespace ZVK {

namespace Hero {
struct HeroFrontData;
}  // namespace Hero
namespace Shared {
struct ItemDataModel;
}  // namespace Shared
struct TutorialData;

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
    // The tutorial that opens a menu, or null.
    virtual std::shared_ptr<const TutorialData> GetTutorialData(TutorialMenuLock menuLock) const = 0;
};

struct ICampaignState {
    virtual ~ICampaignState() = default;
    virtual bool IsPlayingStory() const = 0;
    virtual bool IsCurrentSegmentVN() const = 0;  // whether the player's next segment is a story
    Engine::Event<> OnVNStartsPlaying;
};

struct ILoginState {
    virtual ~ILoginState() = default;
    virtual bool HasAccountId() const = 0;
    virtual const std::string& PlayerId() const = 0;
    virtual const std::string& AccountId() const = 0;
    virtual const std::string& Email() const = 0;  // empty until it is known
    virtual void LateBinding() = 0;
};

struct IAdvertisementState {
    virtual ~IAdvertisementState() = default;
    virtual bool IsRewardedVideoAdsAvailable() const = 0;
};

// Videos that are rewarded when they were watched to their end.
struct IRewardedVideos {
    virtual ~IRewardedVideos() = default;
    // Just one of them is called, and once. The first one hears whether the advert was clicked, which counts as
    // watching it; the other comes when the video was closed early, or can't begin.
    virtual void ShowRewardedVideoAds(Engine::Callback<bool> onSuccess, Engine::Callback<> onFailure) = 0;
};

struct IDungeonState {
    virtual ~IDungeonState() = default;
    virtual std::string CurrentActiveDungeonId() const = 0;  // empty without one
};

struct IHeroFrontLibrary {
    virtual ~IHeroFrontLibrary() = default;
    // Null for an unknown id.
    virtual const Hero::HeroFrontData* TryGetHeroFrontData(std::string_view heroId) const = 0;
};

// Payment with real money.
struct IPurchasing {
    virtual ~IPurchasing() = default;
    virtual bool IsReadyToPurchase() const = 0;
    virtual bool HasFailed() const = 0;  // for good; only free things can be had then
    virtual void RestorePurchases() = 0;
};

struct IGiftState {
    virtual ~IGiftState() = default;
    // Whether a gift runs that brings more than its daily things.
    virtual bool IsHasBenefit() const = 0;
};

struct IItemCatalogue {
    virtual ~IItemCatalogue() = default;
    // Null for an unknown id.
    virtual const Shared::ItemDataModel* GetItemData(std::string_view itemId) const = 0;
};

}  // namespace ZVK
