#include "data/items/ItemExtensions.h"

#include "engine/Format.h"
#include "foundation/LocalizationManager.h"
#include "foundation/RecordRules.h"
#include "foundation/StringExtensions.h"

namespace ZVK::Item {

using namespace Shared;

const std::string& IconId(const ItemEquipment& equipment) {
    return equipment.IconId.empty() ? equipment.ItemId : equipment.IconId;
}

std::string GetItemType(const ItemDataModel* item) {
    auto label = [](std::string_view id, std::string_view fallback) {
        return Localize("SYSTEM_ITEM_TYPE", id, fallback);
    };
    if (dynamic_cast<const AvatarDataModel*>(item)) return label("AVATAR", "Avatar");
    if (dynamic_cast<const FrameDataModel*>(item)) return label("FRAME", "Frame");
    if (dynamic_cast<const ItemEquipment*>(item)) return label("EQUIPMENT", "Equipment");
    if (auto skin = dynamic_cast<const ItemSkin*>(item))
        return GetInfo<SkinVisualData>(skin->SkinInfo) ? label("SKIN", "Skin") : label("ILLUSTRATION", "Illustration");
    return label("CONSUMABLE", "Consumable");
}

std::string GetVisualAssetId(const ItemSkin& skin, const Hero::HeroFrontData& hero) {
    auto model = GetInfo<SkinVisualData>(skin.SkinInfo);
    return model ? model->AssetId : hero.DefaultSkinAssetId;
}

std::string GetIllustAssetId(const ItemSkin& skin) {
    auto illustration = GetInfo<SkinIllustrationInfo>(skin.SkinInfo);
    return illustration ? illustration->AssetId : "";
}

std::string GetWornAssetId(const ItemDataLibrary& library, std::string_view itemId, const Hero::HeroFrontData& hero) {
    const ItemSkin* skin = itemId.empty() ? nullptr : library.GetItemSkinData(itemId);
    if (!skin) return hero.DefaultSkinAssetId;
    std::string illustration = GetIllustAssetId(*skin);
    return illustration.empty() ? GetVisualAssetId(*skin, hero) : illustration;
}

Dictionary<std::string, std::shared_ptr<const ItemDataModel>> GetItemsFromRewards(
    const ItemDataLibrary& library, const RewardDataModel& reward) {
    Dictionary<std::string, std::shared_ptr<const ItemDataModel>> items;
    for (const auto& entry : reward.Rewards) {
        auto item = dynamic_cast<const GameItemRewardItem*>(entry.get());
        if (!item) continue;
        if (IsShard(item->ItemId)) {
            auto shard = std::make_shared<ItemDataModel>();
            shard->ItemId = item->ItemId;
            items[item->ItemId] = shard;
        } else if (const auto* known = library.ItemDataDict().Find(item->ItemId)) {
            items[item->ItemId] = *known;
        }
    }
    for (const auto& entry : reward.Rewards) {
        auto currency = dynamic_cast<const CurrencyRewardItem*>(entry.get());
        if (!currency) continue;
        auto item = std::make_shared<ItemDataModel>();
        item->ItemId = item->Name = NameOf(currency->Type);
        items[item->ItemId] = item;
    }
    return items;
}

std::string GetClassBonus(const ItemEquipment& equipment) {
    const ClassBonus& bonus = equipment.ClassBonus;
    const Hero::SecondaryStatus& secondary = bonus.SecondaryStatus;
    const std::pair<std::string_view, float> values[] = {{"HP", bonus.HealthRate}, {"ATK", bonus.AttackRate},
        {"DEF", bonus.DefenseRate}, {"SPD", bonus.SpeedRate}, {"ASTRAL", bonus.Astral},
        {"SKILLDAMAGE", secondary.SkillDamage}, {"BLOCK", secondary.Block}, {"CRITRATE", secondary.CriticalRate},
        {"CRITDAMAGE", secondary.CriticalDamage}, {"PRECISION", secondary.Precision},
        {"REDUCEDAMAGE", secondary.ReduceDamage}};
    for (const auto& [id, value] : values)
        if (value > 0) return ReplaceTag(Localize("SYSTEM_STATUS_CLASS_BONUS", id), {{"value", Format("{}", value)}});
    return {};
}

std::string GetSetBonus(Hero::StatusModifierType type, int value) {
    return ReplaceTag(Localize("SYSTEM_STATUS_SET_BONUS", ToUpper(NameOf(type))), {{"value", std::to_string(value)}});
}

}  // namespace ZVK::Item
