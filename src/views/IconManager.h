#pragma once

#include "foundation/SpriteLoader.h"

#include <string>
#include <unordered_map>
#include <vector>

namespace Engine {
class Image;
}  // namespace Engine

namespace ZVK {

enum class DisplayType;
struct IconPresets;
struct IHeroFrontLibrary;
struct IItemCatalogue;

namespace Hero {
enum class FactionType;
enum class HeroClassType;
}  // namespace Hero
namespace Shared {
enum class CurrencyType;
enum class PlayerMudraPower;
struct ItemEquipment;
struct RewardItem;
struct SpecialOfferDataModel;
}  // namespace Shared

// Finds the picture of anything: of a currency, an item, a rarity. Those in assets/icons.json are there at once, and
// null when the table lacks them. The others lie in downloaded bundles:
//
//     _icons->LoadItemIcon(item.ItemId, _icons->Into(*_picture));
class IconManager : public Service {
public:
    Sprite GetCurrencyIcon(Shared::CurrencyType type, DisplayType display);
    Sprite GetItemIcon(std::string_view itemId, DisplayType display);
    Sprite GetMudraIcon(Shared::PlayerMudraPower power, DisplayType display);
    Sprite GetFactionIcon(Hero::FactionType faction);
    Sprite GetSigilElementIcon(Hero::FactionType faction, DisplayType display = {});  // a medal, or a card's ground
    Sprite GetClassIcon(Hero::HeroClassType heroClass);

    // The parts of a card or a cell, by the rarity of what lies on it.
    Sprite GetZiviRarityIcon(DisplayType display, int rarity);
    Sprite GetCompendiumZiviRarityIcon(DisplayType display, int rarity);
    Sprite GetEquipmentRarityIcon(DisplayType display, int rarity);
    Sprite GetEquipmentRaritySquareIcon(DisplayType display, int rarity);
    Sprite GetShardRarityIcon(DisplayType display, int rarity);

    // A hero's stars: above five they begin anew, with rarer ones.
    static int StarCount(int rarity) { return rarity % 5 ? rarity % 5 : 5; }
    void ShowStars(const std::vector<Ref<Image>>& images, int rarity);

    // Shows a picture as soon as it is there, unless the image shows, or waits for, another one by then. One that can't
    // be had leaves the image as it is. `shown` is for who switches it on only then.
    Callback<Sprite> Into(Image& image, Callback<> shown = {});
    // Shows a picture that is there, and forgets those on their way.
    void Show(Image& image, Sprite sprite);

    // All of these answer once; null when there is no picture.
    void LoadItemIcon(const std::string& itemId, Callback<Sprite> done);
    void LoadEquipmentIcon(const Shared::ItemEquipment& equipment, Callback<Sprite> done);
    void LoadHeroIcon(const std::string& assetId, Callback<Sprite> done);
    void GetFrameIcon(const std::string& frameId, Callback<Sprite> done);
    void GetAvatarIcon(const std::string& avatarId, Callback<Sprite> done);
    void GetAvatarBackground(const std::string& name, Callback<Sprite> done);  // the usual one without a name
    void LoadArenaBadgeIcon(const std::string& badge, Callback<Sprite> done);
    void LoadDealsBanner(const std::string& productId, const std::string& bundle, Callback<Sprite> done);
    void LoadGiftsBanner(const std::string& productId, Callback<Sprite> done);
    void LoadSpecialOfferBanner(const Shared::SpecialOfferDataModel& offer, Callback<Sprite> done);
    void LoadSpecialOfferHeader(const Shared::SpecialOfferDataModel& offer, Callback<Sprite> done);
    void LoadSpecialOfferIcon(const Shared::SpecialOfferDataModel& offer, Callback<Sprite> done);
    void LoadSpecialOfferBackground(const Shared::SpecialOfferDataModel& offer, Callback<Sprite> done);
    void LoadSpecialOfferGroupBackground(const Shared::SpecialOfferDataModel& offer, Callback<Sprite> done);

    // A shard leaves the image as it is; what has no picture of its own clears it.
    void SetRewardIcon(Image& image, const Shared::RewardItem* reward);

private:
    Sprite Get(std::string_view id) { return id.empty() ? nullptr : _pictures->Get(id); }

    Inject<Pictures> _pictures;
    Inject<const IconPresets> _presets;
    Inject<ISpriteLoader> _loader;
    std::unordered_map<const Image*, unsigned> _requests;  // how many each image has made
};

// What things are called, in the player's language. Empty for what is unknown.
class ShardHelper : public Service {
public:
    std::string GetShardName(std::string_view shardId) const;  // "Shard of Pyra", "3-star shard"
    std::string GetItemName(std::string_view itemId) const;    // also of a shard
    std::string GetRewardName(const Shared::RewardItem* reward) const;

private:
    Inject<IItemCatalogue> _items;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
};

}  // namespace ZVK
