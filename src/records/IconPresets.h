#pragma once

#include "records/Mudras.h"
#include "records/Rewards.h"
#include "records/Stats.h"

#include <string_view>

// Which picture stands for what. Pictures are named by their ids; an empty one is none.

namespace ZVK {

enum class DisplayType { ICON, BACKGROUND, FRAME, PUZZLE, STAR, GLOW };
ENUM_NAMES(DisplayType, ICON, BACKGROUND, FRAME, PUZZLE, STAR, GLOW)

// The pictures of one thing.
struct IconSet {
    std::string Icon, Background, Frame, Puzzle, Star, Glow;
    RECORD(IconSet, Icon, Background, Frame, Puzzle, Star, Glow)

    std::string_view Get(DisplayType type) const;
};

// The pictures of all things of a kind, by what they stand for.
template <class Key>
struct IconTable {
    Engine::Dictionary<Key, IconSet> Icons;
    RECORD(IconTable, Icons)

    std::string_view Get(const Key& key, DisplayType type = DisplayType::ICON) const {
        const IconSet* found = Icons.Find(key);
        return found ? found->Get(type) : std::string_view();
    }
};
RECORD_KIND(CurrencyIconPreset, IconTable<Shared::CurrencyType>);
RECORD_KIND(ItemIconPreset, IconTable<std::string>);
RECORD_KIND(MudraIconPreset, IconTable<Shared::PlayerMudraPower>);
RECORD_KIND(SigilElementIconPreset, IconTable<Hero::FactionType>);
RECORD_KIND(FactionIconPreset, IconTable<Hero::FactionType>);
RECORD_KIND(HeroClassIconPreset, IconTable<Hero::HeroClassType>);
RECORD_KIND(ClassIconPreset, IconTable<Hero::HeroClassType>);

struct EquipmentIconPreset {
    Engine::Dictionary<Hero::EquipSlotType, Engine::Dictionary<std::string, std::string>> Icons;  // by equipment id
    RECORD(EquipmentIconPreset, Icons)

    std::string_view GetEquipmentIcon(Hero::EquipSlotType slot, std::string_view id) const;
};

struct AvatarIconPreset {
    Engine::Dictionary<std::string, std::string> Icons;
    std::string DefaultBackground;
    RECORD(AvatarIconPreset, Icons, DefaultBackground)

    std::string_view GetAvatar(std::string_view id, DisplayType type) const;
};

struct FrameIconPreset {
    Engine::Dictionary<std::string, std::string> Icons;
    std::string DefaultFrame, DefaultBackground;
    RECORD(FrameIconPreset, Icons, DefaultFrame, DefaultBackground)

    std::string_view GetIcon(std::string_view id, DisplayType type) const;
};

// The frames of cards. Rarities share them in groups.
enum class RarityType { BRONZE, SILVER, GOLD, DIAMOND, RAINBOW, SPECIAL };
ENUM_NAMES(RarityType, BRONZE, SILVER, GOLD, DIAMOND, RAINBOW, SPECIAL)

struct RarityIconPreset {
    IconTable<RarityType> Zivi, Compendium, Equipment, EquipmentSquare;
    IconTable<int32_t> Shard;  // by the rarity itself
    RECORD(RarityIconPreset, Zivi, Compendium, Equipment, EquipmentSquare, Shard)

    static RarityType GetZiviRarity(int32_t rarity);
    static RarityType GetEquipmentRarity(int32_t rarity);

    std::string_view GetZiviRarityIcon(DisplayType type, int32_t rarity) const {
        return Zivi.Get(GetZiviRarity(rarity), type);
    }
    std::string_view GetCompendiumZiviRarityIcon(DisplayType type, int32_t rarity) const {
        return Compendium.Get(GetZiviRarity(rarity), type);
    }
    std::string_view GetEquipmentRarityIcon(DisplayType type, int32_t rarity) const {
        return Equipment.Get(GetEquipmentRarity(rarity), type);
    }
    std::string_view GetEquipmentRaritySquareIcon(DisplayType type, int32_t rarity) const {
        return EquipmentSquare.Get(GetEquipmentRarity(rarity), type);
    }
    std::string_view GetShardRarityIcon(DisplayType type, int32_t rarity) const { return Shard.Get(rarity, type); }
};

// All that screens ask for, from assets/icons.json.
struct IconPresets {
    CurrencyIconPreset Currency;
    ItemIconPreset Item;
    MudraIconPreset Mudra;
    FactionIconPreset Faction;
    SigilElementIconPreset SigilElement;
    ClassIconPreset Class;
    RarityIconPreset Rarity;
    RECORD(IconPresets, Currency, Item, Mudra, Faction, SigilElement, Class, Rarity)
};

}  // namespace ZVK
