#include "records/VisualPresets.h"

#include <cctype>

namespace ZVK {

StoryVisual StoryChapterVisualPreset::GetEpisodeVisualData(std::string_view chapterId) const {
    const StoryVisual* chapter = Chapters.Find(chapterId);
    return chapter ? *chapter : StoryVisual();
}

StoryVisual StoryChapterVisualPreset::GetChapterSegmentVisualData(
    std::string_view chapterId, std::string_view segmentId) const {
    StoryVisual visual = GetEpisodeVisualData(chapterId);
    const ChapterData* chapter = Chapters.Find(chapterId);
    if (auto segment = chapter ? chapter->OverrideSegments.Find(segmentId) : nullptr) {
        if (!segment->Background.empty()) visual.Background = segment->Background;
        if (!segment->Character.empty()) visual.Character = segment->Character;
    }
    return visual;
}

const std::string& FloorVariantData::GetFloorHandler(FloorPrefabType type) const {
    if (type == FloorPrefabType::TopFloor && !FloorFinalPrefab.empty()) return FloorFinalPrefab;
    if (type == FloorPrefabType::Chest && !FloorChestPrefab.empty()) return FloorChestPrefab;
    return FloorBattlePrefab;
}

std::string TowerFloorVisualDataPreset::GetFloorHandler(std::string_view style, FloorPrefabType type) const {
    const FloorVariantData* variant = FloorVariants.Find(style);
    return variant ? variant->GetFloorHandler(type) : std::string();
}

Engine::Color TowerFloorVisualDataPreset::GetRepresentativeColor(std::string_view style) const {
    const FloorVariantData* variant = FloorVariants.Find(style);
    return variant ? variant->RepresentativeColour : Engine::Color();
}

const SpecialOfferItemAssets* SpecialOfferItemPresets::GetSpecialOfferItem(std::string_view id) const {
    auto equal = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    for (auto& offer : SpecialOffers)
        if (std::equal(id.begin(), id.end(), offer.ID.begin(), offer.ID.end(), equal)) return &offer;
    return nullptr;
}

}  // namespace ZVK
