#include "views/IconManager.h"

#include "bundles/AssetBundleConstant.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/items/ItemExtensions.h"
#include "engine/Format.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Image.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/GameState.h"
#include "foundation/LocalizationManager.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "foundation/StringExtensions.h"
#include "records/IconPresets.h"
#include "records/SpecialOffers.h"

#include <algorithm>

namespace ZVK {

using namespace AssetBundleConstant;

namespace {

using Shared::SpecialOfferAssetInfo;
using Shared::SpecialOfferDataModel;

// Two offers greet new players before anything is downloaded.
std::string OfferBundle(const SpecialOfferDataModel& offer) {
    bool isWelcome = std::ranges::count(WELCOME_PACKAGE_IDS, offer.SpecialOfferId) > 0;
    return isWelcome ? SPECIAL_OFFER_BUNDLE_LOCAL : SPECIAL_OFFER_BUNDLE;
}

std::string OfferAsset(
    const SpecialOfferDataModel& offer, std::string SpecialOfferAssetInfo::* name, std::string_view suffix) {
    auto assets = GetInfo<SpecialOfferAssetInfo>(offer.Items);
    return assets && !(assets->*name).empty() ? assets->*name : offer.SpecialOfferId + std::string(suffix);
}

}  // namespace

// ---- Those in the table

Sprite IconManager::GetCurrencyIcon(Shared::CurrencyType type, DisplayType display) {
    return Get(_presets->Currency.Get(type, display));
}
Sprite IconManager::GetItemIcon(std::string_view itemId, DisplayType display) {
    return Get(_presets->Item.Get(std::string(itemId), display));
}
Sprite IconManager::GetMudraIcon(Shared::PlayerMudraPower power, DisplayType display) {
    return Get(_presets->Mudra.Get(power, display));
}
Sprite IconManager::GetFactionIcon(Hero::FactionType faction) { return Get(_presets->Faction.Get(faction)); }
Sprite IconManager::GetSigilElementIcon(Hero::FactionType faction, DisplayType display) {
    return Get(_presets->SigilElement.Get(faction, display));
}
Sprite IconManager::GetClassIcon(Hero::HeroClassType heroClass) { return Get(_presets->Class.Get(heroClass)); }

Sprite IconManager::GetZiviRarityIcon(DisplayType display, int rarity) {
    return Get(_presets->Rarity.GetZiviRarityIcon(display, rarity));
}
Sprite IconManager::GetCompendiumZiviRarityIcon(DisplayType display, int rarity) {
    return Get(_presets->Rarity.GetCompendiumZiviRarityIcon(display, rarity));
}
Sprite IconManager::GetEquipmentRarityIcon(DisplayType display, int rarity) {
    return Get(_presets->Rarity.GetEquipmentRarityIcon(display, rarity));
}
Sprite IconManager::GetEquipmentRaritySquareIcon(DisplayType display, int rarity) {
    return Get(_presets->Rarity.GetEquipmentRaritySquareIcon(display, rarity));
}
Sprite IconManager::GetShardRarityIcon(DisplayType display, int rarity) {
    return Get(_presets->Rarity.GetShardRarityIcon(display, rarity));
}

void IconManager::ShowStars(const std::vector<Ref<Image>>& images, int rarity) {
    Sprite star = GetZiviRarityIcon(DisplayType::STAR, rarity);
    for (int i = 0; const auto& image : images) {
        image->Shown = star;
        image->Object().SetActive(i++ < StarCount(rarity));
    }
}

// ---- Those in bundles

Callback<Sprite> IconManager::Into(Image& image, Callback<> shown) {
    unsigned request = ++_requests[&image];
    return {&image, [this, &image, shown, request, before = image.Shown](Sprite sprite) {
                if (!sprite || image.Shown != before || _requests[&image] != request) return;
                image.Shown = std::move(sprite);
                shown();
            }};
}

void IconManager::Show(Image& image, Sprite sprite) {
    ++_requests[&image];
    image.Shown = std::move(sprite);
}

void IconManager::LoadItemIcon(const std::string& itemId, Callback<Sprite> done) {
    if (Sprite known = GetItemIcon(itemId, DisplayType::ICON)) return done(std::move(known));
    _loader->LoadSprite(ITEMS_ICONS, itemId, std::move(done));
}
void IconManager::LoadEquipmentIcon(const Shared::ItemEquipment& equipment, Callback<Sprite> done) {
    _loader->LoadSprite(
        EQUIPMENT_ICONS + ToLower(NameOf(equipment.EquipSlot)), Item::IconId(equipment), std::move(done));
}
void IconManager::LoadHeroIcon(const std::string& assetId, Callback<Sprite> done) {
    _loader->LoadSprite(Format(ZiviIcon, ToLower(assetId)), "CI_" + assetId, std::move(done));
}
void IconManager::GetFrameIcon(const std::string& frameId, Callback<Sprite> done) {
    if (Sprite known = GetItemIcon(frameId, DisplayType::ICON)) return done(std::move(known));
    _loader->LoadSpriteFromAtlas(
        PLAYER_FRAME_BUNDLE, PLAYER_FRAME_DEFAULT_ATLAS, PLAYER_FRAME_PREFIX + frameId, std::move(done));
}
void IconManager::GetAvatarIcon(const std::string& avatarId, Callback<Sprite> done) {
    if (Sprite known = GetItemIcon(avatarId, DisplayType::ICON)) return done(std::move(known));
    _loader->LoadSprite(PLAYER_AVATARS, "AC_" + avatarId, std::move(done));
}
void IconManager::GetAvatarBackground(const std::string& name, Callback<Sprite> done) {
    if (name.empty())
        _loader->LoadSpriteFromAtlas(
            AVATAR_DEFAULT_BUNDLE, AVATAR_DEFAULT_BG_ATLAS, AVATAR_DEFAULT_BG, std::move(done));
    else
        _loader->LoadSprite(PLAYER_AVATARS, name, std::move(done));
}
void IconManager::LoadArenaBadgeIcon(const std::string& badge, Callback<Sprite> done) {
    _loader->LoadSpriteFromAtlas(ATLAS_ARENA, ARENA_BADGE, badge, std::move(done));
}
void IconManager::LoadDealsBanner(const std::string& productId, const std::string& bundle, Callback<Sprite> done) {
    _loader->LoadSprite(DEALS_BANNER + bundle, productId, std::move(done));
}
void IconManager::LoadGiftsBanner(const std::string& productId, Callback<Sprite> done) {
    LoadDealsBanner(productId, DEALS_GIFTS, std::move(done));
}

void IconManager::LoadSpecialOfferBanner(const SpecialOfferDataModel& offer, Callback<Sprite> done) {
    _loader->LoadSprite(
        OfferBundle(offer), OfferAsset(offer, &SpecialOfferAssetInfo::Banner, "_banner"), std::move(done));
}
void IconManager::LoadSpecialOfferHeader(const SpecialOfferDataModel& offer, Callback<Sprite> done) {
    _loader->LoadSprite(
        OfferBundle(offer), OfferAsset(offer, &SpecialOfferAssetInfo::Header, "_header"), std::move(done));
}
void IconManager::LoadSpecialOfferIcon(const SpecialOfferDataModel& offer, Callback<Sprite> done) {
    _loader->LoadSprite(OfferBundle(offer), OfferAsset(offer, &SpecialOfferAssetInfo::Icon, "_icon"), std::move(done));
}
void IconManager::LoadSpecialOfferBackground(const SpecialOfferDataModel& offer, Callback<Sprite> done) {
    _loader->LoadSpriteFromAtlas(SPECIAL_OFFER_BUNDLE_LOCAL, SPECIAL_OFFER_PLACES,
        OfferAsset(offer, &SpecialOfferAssetInfo::Background, "_background"), std::move(done));
}
void IconManager::LoadSpecialOfferGroupBackground(const SpecialOfferDataModel& offer, Callback<Sprite> done) {
    auto group = GetInfo<Shared::SpecialOfferGroupAssetInfo>(offer.Items);
    _loader->LoadSprite(SPECIAL_OFFER_BUNDLE, group ? group->Header : "", std::move(done));
}

// ---- Rewards

void IconManager::SetRewardIcon(Image& image, const Shared::RewardItem* reward) {
    using Shared::CurrencyType;
    if (auto currency = dynamic_cast<const Shared::CurrencyRewardItem*>(reward)) {
        Show(image, GetCurrencyIcon(currency->Type, DisplayType::ICON));
    } else if (dynamic_cast<const Shared::ExpRewardItem*>(reward)) {
        Show(image, GetCurrencyIcon(CurrencyType::PlayerXP, DisplayType::ICON));
    } else if (auto item = dynamic_cast<const Shared::GameItemRewardItem*>(reward)) {
        if (!Item::IsShard(item->ItemId)) LoadItemIcon(item->ItemId, Into(image));
    } else if (dynamic_cast<const Shared::ArenaTokenRewardItem*>(reward)) {
        Show(image, GetItemIcon("ART", DisplayType::ICON));
    } else {
        Show(image, nullptr);
    }
}

std::string ShardHelper::GetShardName(std::string_view shardId) const {
    Shard shard(shardId);
    if (shard.Of == Shard::Kind::None) return {};
    if (shard.Of == Shard::Kind::Generic)
        return ReplaceTag(Localize("SYSTEM_SHARD_NAME", "GENERIC"), {{"rarity", std::to_string(shard.Rarity)}});
    auto hero = _heroDataLibrary->TryGetHeroFrontData(shard.HeroId);
    if (!hero) return {};
    return ReplaceTag(Localize("SYSTEM_SHARD_NAME", "ZIVI"),
        {{"name", Hero::DisplayName(*hero)}, {"rarity", std::to_string(hero->HeroData.Star)}});
}

std::string ShardHelper::GetItemName(std::string_view itemId) const {
    if (Item::IsShard(itemId)) return GetShardName(itemId);
    const Shared::ItemDataModel* item = _items->GetItemData(itemId);
    return item ? GetName(*item) : "";
}

std::string ShardHelper::GetRewardName(const Shared::RewardItem* reward) const {
    if (auto currency = dynamic_cast<const Shared::CurrencyRewardItem*>(reward)) return ToGameTerm(currency->Type);
    if (dynamic_cast<const Shared::ExpRewardItem*>(reward)) return ToGameTerm(Shared::CurrencyType::PlayerXP);
    if (dynamic_cast<const Shared::ArenaTokenRewardItem*>(reward)) return GetItemName("ART");
    auto item = dynamic_cast<const Shared::GameItemRewardItem*>(reward);
    return item ? GetItemName(item->ItemId) : "";
}

}  // namespace ZVK
