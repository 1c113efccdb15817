#include "hub/HubFeatures.h"

#include "data/player/PlayerDataManager.h"
#include "data/tutorial/TutorialManager.h"
#include "foundation/GameState.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "hub/daily/TreasureChestHandler.h"

#include <algorithm>
#include <span>

namespace ZVK {

namespace {

std::span<const HubPlace> Places() {
    using enum MainTabScreen;
    using Lock = TutorialMenuLock;
    static constexpr HeaderParts bare, purses{.Currencies = true}, none{.IsShown = false};
    static constexpr HubPlace places[] = {
        {HubFeature::ZiviList, ZiviList, SubMenu::None, Lock::ZIVILIST},
        {HubFeature::Friend, Friend, SubMenu::None, Lock::FRIENDS},
        {HubFeature::Gacha, Base, SubMenu::Gacha, Lock::NONE, QuickMenu::GACHA, bare},
        {HubFeature::Ascension, Base, SubMenu::Ascension, Lock::ASCENSION},
        {HubFeature::Blacksmith, Base, SubMenu::Blacksmith, Lock::BLACKSMITH, QuickMenu::NONE, purses},
        {HubFeature::Errand, Base, SubMenu::Errand, Lock::ERRAND},
        {HubFeature::Labyrinth, City, SubMenu::Labyrinth, Lock::LABYRINTH},
        {HubFeature::Tower, City, SubMenu::Tower, Lock::TOWER},
        {HubFeature::Store, City, SubMenu::Store, Lock::GENERALSTORE, QuickMenu::GENERALSTORE, purses},
        {HubFeature::Compendium, ZiviList, SubMenu::Compendium, Lock::NONE, QuickMenu::CHRONICLE},
        {HubFeature::FightClub, City, SubMenu::FightClub, Lock::ARENA, QuickMenu::FIGHTCLUB},
        {HubFeature::Setting, Campaign, SubMenu::Setting, Lock::NONE, QuickMenu::NONE, none},
        {HubFeature::DungeonTower, City, SubMenu::DungeonTower, Lock::TOWER},
        {HubFeature::LendZivi, Base, SubMenu::LendZivi, Lock::FRIENDS},
        {HubFeature::EventSelection, City, SubMenu::None, Lock::TOWER, QuickMenu::EVENTSELECTION},
        {HubFeature::EventList, Campaign, SubMenu::None, Lock::NONE, QuickMenu::EVENTLIST},
        {HubFeature::Episode, Campaign, SubMenu::None, Lock::NONE, QuickMenu::EPISODE},
        {HubFeature::Inventory, Campaign, SubMenu::None, Lock::BAG},
        {HubFeature::Mail, Campaign},
        {HubFeature::Quest, Campaign, SubMenu::None, Lock::QUEST},
        {HubFeature::Deals, Campaign},
        {HubFeature::PremiumShop, Campaign},
        {HubFeature::Gift, Campaign},
        {HubFeature::Altar, Base},
    };
    return places;
}

}  // namespace

const HubPlace& HubPlace::Of(HubFeature feature) { return *std::ranges::find(Places(), feature, &HubPlace::Feature); }

const HubPlace* HubPlace::Of(ZVK::SubMenu subMenu) {
    auto place = std::ranges::find(Places(), subMenu, &HubPlace::SubMenu);
    return subMenu == ZVK::SubMenu::None || place == Places().end() ? nullptr : &*place;
}

const HubPlace* HubPlace::Of(QuickMenu landing) {
    auto place = std::ranges::find(Places(), landing, &HubPlace::Landing);
    return landing == QuickMenu::NONE || place == Places().end() ? nullptr : &*place;
}

IHubFeature* HubFeatures::Find(HubFeature name) const {
    auto found = _features.find(name);
    return found == _features.end() ? nullptr : found->second.get();
}

IHubFeature* HubFeatures::FindOrTell(HubFeature name) const {
    IHubFeature* feature = Find(name);
    if (!feature) _signalManager->Fire(ShowTimedPopupSignal("popup.feature_upcoming"));
    return feature;
}

void HubFeatures::Open(HubFeature name, const std::string& id) const {
    if (IHubFeature* feature = FindOrTell(name)) feature->Open(id);
}

void HubFeatures::GetNotification(HubFeature name, Callback<int> answer) const {
    if (IHubFeature* feature = Find(name))
        feature->GetNotification(std::move(answer));
    else
        answer(0);
}

void HubFeatures::TellMissing(const std::vector<Shared::CurrencyType>& missing, Callback<> getMore) {
    GetNotification(HubFeature::Quest, On([this, missing, getMore](int claims) {
        auto isIn = [&](const auto& place) {
            return std::ranges::any_of(missing, [&](auto currency) { return place.Holds(currency); });
        };
        auto isOpen = [&](HubFeature name) {
            return Find(name) && !_tutorialManager->IsFeatureLocked(HubPlace::Of(name).Lock);
        };
        bool hasChest = isIn(*_chest);
        bool hasQuests = claims > 0 && isOpen(HubFeature::Quest) && isIn(*Find(HubFeature::Quest));
        bool hasBag = isOpen(HubFeature::Inventory) && isIn(*Find(HubFeature::Inventory));
        auto text = [](const char* id) { return Localize("POPUP_INSUFFICIENT_RESOURCE_UNCLAIMED", id); };
        std::string places = hasChest && hasQuests ? text("PLACE_BOTH")
                             : hasChest            ? text("PLACE_CHEST")
                             : hasQuests           ? text("PLACE_QUESTS")
                                                   : "";
        if (hasBag) places += text(places.empty() ? "PLACE_BAG" : "PLACE_BAG_TOO");
        ShowInsufficientResourcePopupSignal notice(
            missing, getMore, places.empty() ? "" : "popup.insufficient_resource_unclaimed");
        notice.TagDictionary["Place"] = places;
        _signalManager->Fire(notice);
    }));
}

}  // namespace ZVK
