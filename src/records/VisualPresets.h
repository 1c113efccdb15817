#pragma once

#include "engine/Dictionary.h"
#include "engine/Geometry.h"

#include <string_view>

// How chapters, chronicles, tower floors and special offers look. Pictures and templates are named by their ids; an
// empty one is none.

namespace ZVK {

struct StoryVisual {
    std::string Background, Character;
    RECORD(StoryVisual, Background, Character)
};

// A chapter, and the segments that replace one or both of its pictures.
struct ChapterData : StoryVisual {
    Engine::Dictionary<std::string, StoryVisual> OverrideSegments;
    RECORD_OF(ChapterData, StoryVisual, OverrideSegments)
};

struct StoryChapterVisualPreset {
    Engine::Dictionary<std::string, ChapterData> Chapters;
    RECORD(StoryChapterVisualPreset, Chapters)

    StoryVisual GetEpisodeVisualData(std::string_view chapterId) const;
    StoryVisual GetChapterSegmentVisualData(std::string_view chapterId, std::string_view segmentId) const;
};

struct ChronicleChapterVisualPreset {
    Engine::Dictionary<std::string, StoryVisual> Chronicles;
    RECORD(ChronicleChapterVisualPreset, Chronicles)

    StoryVisual GetEpisodeVisualData(std::string_view chronicleId) const { return Chronicles.ValueOr(chronicleId, {}); }
};

// Where a chronicle's art stands when its mudra is claimed. On its banner the layout places it: nobody reads the first.
struct ChronicleBannerTransformData {
    Engine::Vector3 CGTransform, CGScale{1, 1, 1};
    RECORD(ChronicleBannerTransformData, CGTransform, CGScale)
};
struct ChronicleMudraUnlockTransformData {
    Engine::Vector3 ILTransform, ILScale{1, 1, 1};
    RECORD(ChronicleMudraUnlockTransformData, ILTransform, ILScale)
};
struct ChronicleTransformData {
    std::string ChronicleID, BannerName;
    std::string SpriteChronicle, IllustSprite;
    ChronicleBannerTransformData ChronicleBanner;
    ChronicleMudraUnlockTransformData ChronicleMudra;
    RECORD(
        ChronicleTransformData, ChronicleID, BannerName, SpriteChronicle, IllustSprite, ChronicleBanner, ChronicleMudra)
};
struct ChronicleAssetTransformPreset {
    Engine::Vector3 DefaultPosition, DefaultScale;
    std::vector<ChronicleTransformData> ChronicleTransformDatas;
    RECORD(ChronicleAssetTransformPreset, DefaultPosition, DefaultScale, ChronicleTransformDatas)
};

enum class FloorPrefabType { None, Battle, Chest, TopFloor };
ENUM_NAMES(FloorPrefabType, None, Battle, Chest, TopFloor)

// One style of tower floors.
struct FloorVariantData {
    Engine::Color RepresentativeColour;
    std::string FloorBattlePrefab, FloorChestPrefab, FloorFinalPrefab;
    RECORD(FloorVariantData, RepresentativeColour, FloorBattlePrefab, FloorChestPrefab, FloorFinalPrefab)

    // The battle floor's template where the kind has none.
    const std::string& GetFloorHandler(FloorPrefabType type) const;
};
struct TowerFloorVisualDataPreset {
    Engine::Dictionary<std::string, FloorVariantData> FloorVariants;  // by style
    RECORD(TowerFloorVisualDataPreset, FloorVariants)

    std::string GetFloorHandler(std::string_view style, FloorPrefabType type) const;
    Engine::Color GetRepresentativeColor(std::string_view style) const;
};

struct SpecialOfferNarrative {
    std::string ID, MainCaption, ContextText;
    RECORD(SpecialOfferNarrative, ID, MainCaption, ContextText)
};
struct SpecialOfferAssets {
    std::string ID, Icon, Banner;
    int32_t Discount = 0;  // in percent
    std::vector<SpecialOfferNarrative> Narrative;
    RECORD(SpecialOfferAssets, ID, Icon, Banner, Discount, Narrative)
};
struct SpecialOfferAssetsPresets {
    std::vector<SpecialOfferAssets> SpecialOffers;
    RECORD(SpecialOfferAssetsPresets, SpecialOffers)
};
struct SpecialOfferItemAssets {
    std::string ID;  // in the remote configuration
    SpecialOfferAssets Asset;
    RECORD(SpecialOfferItemAssets, ID, Asset)
};
struct SpecialOfferItemPresets {
    std::vector<SpecialOfferItemAssets> SpecialOffers;
    RECORD(SpecialOfferItemPresets, SpecialOffers)

    // Letter case doesn't count. Null when there is none.
    const SpecialOfferItemAssets* GetSpecialOfferItem(std::string_view id) const;
};
struct BannerPicturePreset {
    Engine::Dictionary<std::string, std::string> Banners;  // by product id
    RECORD(BannerPicturePreset, Banners)
};

}  // namespace ZVK
