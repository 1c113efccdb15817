#pragma once

#include "foundation/BaseUiHandler.h"
#include "hub/HubSignals.h"

#include <map>
#include <optional>
#include <vector>

namespace ZVK {

class TreasureChestHandler;
class TutorialManager;
enum class QuickMenu;
enum class TutorialMenuLock;

namespace Shared {
enum class CurrencyType;
}

// Everything that the main menu leads to.
enum class HubFeature {
    ZiviList,
    Friend,
    Gacha,
    Ascension,
    Blacksmith,
    Errand,
    Labyrinth,
    Tower,
    Store,
    Compendium,
    FightClub,
    Setting,
    DungeonTower,
    LendZivi,
    EventSelection,  // of towers and dungeons
    EventList,
    Episode,
    Inventory,
    Mail,
    Quest,
    Deals,
    PremiumShop,
    Gift,
    Altar
};
ENUM_NAMES(HubFeature, ZiviList, Friend, Gacha, Ascension, Blacksmith, Errand, Labyrinth, Tower, Store, Compendium,
    FightClub, Setting, DungeonTower, LendZivi, EventSelection, EventList, Episode, Inventory, Mail, Quest, Deals,
    PremiumShop, Gift, Altar)

// What of the main menu's header is shown.
struct HeaderParts {
    bool IsShown = true;  // the whole of it
    bool Side = false;    // the side bar, and the way to the events
    bool DailyBonus = false, Currencies = false, Player = false;
};

// Where a feature lies in the main menu, and what leads there: a row for each in HubFeatures.cpp.
struct HubPlace {
    HubFeature Feature;
    MainTabScreen Tab;                    // to which it belongs
    ZVK::SubMenu SubMenu{};               // none for what opens over the menu
    TutorialMenuLock Lock{};              // what opens it; none for what is open from the start
    QuickMenu Landing{};                  // asks for it when the main menu's scene starts
    std::optional<HeaderParts> Header{};  // what stays over it; as it is when nothing is said

    static const HubPlace& Of(HubFeature feature);
    static const HubPlace* Of(ZVK::SubMenu subMenu);  // null when nothing answers
    static const HubPlace* Of(QuickMenu landing);
};

inline constexpr char SkinShelf[] = "Skins";  // to open the premium shop there

// All that the main menu needs of a feature.
struct IHubFeature {
    virtual ~IHubFeature() = default;
    // Its screen; null for one that leaves the main menu for a scene of its own.
    virtual BaseUiHandler* Screen() { return dynamic_cast<BaseUiHandler*>(this); }
    // Loads what has to be there before it opens, and answers whether it can. If not, the player has been told why.
    virtual void Prepare(Callback<bool> answer) { answer(true); }
    // `id` is what it shows first, such as a banner or a hero; empty for the usual.
    virtual void Open(const std::string& /*id*/) { Screen()->Show(); }
    // How many things wait there.
    virtual void GetNotification(Callback<int> answer) { answer(0); }
    // Whether some of this can be claimed there.
    virtual bool Holds(Shared::CurrencyType) const { return false; }
};

// The stores of events, for whoever leads from an event to its places.
struct IEventStores {
    virtual ~IEventStores() = default;
    virtual bool IsStoreAvailable(std::string_view eventId) const = 0;
    virtual void ShowStore(const std::string& eventId, Callback<> onBack) = 0;  // `onBack` once it was left
    virtual void ShowDeals(const std::string& eventId, Callback<> onBack) = 0;
    virtual std::string MainCurrency(std::string_view eventId) const = 0;  // an item; empty when there is none
};

// The scene "Tower", which isn't drawn while a store is open before it.
struct ITowerScenery {
    virtual ~ITowerScenery() = default;
    virtual void HideTower() = 0;
    virtual void ShowTower() = 0;
    virtual void InvalidateCurrency() = 0;  // something may have been bought
};

// The dungeons of events, for the same.
struct IEventDungeons {
    virtual ~IEventDungeons() = default;
    // Answers once it is known which are open, perhaps at once.
    virtual void LoadDungeons(Callback<> done) = 0;
    virtual bool IsDungeonAvailable(std::string_view eventId) const = 0;
    virtual bool WasDungeonCompleted(std::string_view eventId) const = 0;
};

// The way into one of them. Just one of the two is called; who is refused has been told why.
struct IDungeonDoor {
    virtual ~IDungeonDoor() = default;
    virtual void EnterTowerDungeon(const std::string& eventId, Callback<> entered, Callback<> refused) = 0;
};

// The features that are there. Each adds itself when the main menu's scene starts, from its `Initialize`. The others
// have no badge, and a tap on them is answered with a notice.
class HubFeatures : public Service {
public:
    template <class T>
    void Add(HubFeature name, T* feature) {
        _features[name] = feature;
    }
    IHubFeature* Find(HubFeature name) const;  // null while it isn't there
    // The same for a tap: tells the player when there is nothing yet.
    IHubFeature* FindOrTell(HubFeature name) const;
    void Open(HubFeature name, const std::string& id = {}) const;  // after a tap
    void GetNotification(HubFeature name, Callback<int> answer) const;
    // Tells that the player has too little of these, and leads to more. Nobody should buy what he only has to claim, so
    // it names the places where some waits for him.
    void TellMissing(const std::vector<Shared::CurrencyType>& missing, Callback<> getMore);

private:
    Inject<TreasureChestHandler> _chest;
    Inject<TutorialManager> _tutorialManager;
    Inject<SignalManager> _signalManager;
    std::map<HubFeature, Ref<IHubFeature>> _features;
};

}  // namespace ZVK
