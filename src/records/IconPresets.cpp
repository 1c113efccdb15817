#include "records/IconPresets.h"

namespace ZVK {

std::string_view IconSet::Get(DisplayType type) const {
    switch (type) {
        case DisplayType::ICON: return Icon;
        case DisplayType::BACKGROUND: return Background;
        case DisplayType::FRAME: return Frame;
        case DisplayType::PUZZLE: return Puzzle;
        case DisplayType::STAR: return Star;
        case DisplayType::GLOW: return Glow;
    }
    return {};
}

std::string_view EquipmentIconPreset::GetEquipmentIcon(Hero::EquipSlotType slot, std::string_view id) const {
    auto icons = Icons.Find(slot);
    auto found = icons ? icons->Find(id) : nullptr;
    return found ? *found : std::string_view();
}

std::string_view AvatarIconPreset::GetAvatar(std::string_view id, DisplayType type) const {
    if (type == DisplayType::BACKGROUND) return DefaultBackground;
    auto found = Icons.Find(id);
    return found ? *found : std::string_view();
}

std::string_view FrameIconPreset::GetIcon(std::string_view id, DisplayType type) const {
    if (type == DisplayType::BACKGROUND) return DefaultBackground;
    auto found = Icons.Find(id);
    return found ? *found : DefaultFrame;
}

RarityType RarityIconPreset::GetZiviRarity(int32_t rarity) {
    if (rarity < 1 || rarity > 10) return RarityType::GOLD;
    if (rarity <= 3) return RarityType::BRONZE;
    if (rarity == 4) return RarityType::SILVER;
    if (rarity == 5) return RarityType::GOLD;
    return rarity == 10 ? RarityType::RAINBOW : RarityType::DIAMOND;
}

RarityType RarityIconPreset::GetEquipmentRarity(int32_t rarity) {
    if (rarity <= 0) return RarityType::SPECIAL;
    if (rarity <= 6) return RarityType::BRONZE;
    if (rarity <= 12) return RarityType::SILVER;
    if (rarity <= 15) return RarityType::GOLD;
    return rarity <= 19 ? RarityType::DIAMOND : RarityType::RAINBOW;
}

}  // namespace ZVK
