#include "story/tutorial/FeatureInformationCollectionService.h"

#include "engine/Log.h"
#include "foundation/LocalizationManager.h"
#include "foundation/StringExtensions.h"

namespace ZVK {

static constexpr std::string_view textType = "FEATURE_INFORMATION";

std::string FeatureInformationCollectionService::GetTitle(std::string_view id) const {
    std::string name(id);
    std::ranges::replace(name, '_', ' ');
    return Localize(textType, ToUpper(id) + "_TITLE", name);
}

std::string FeatureInformationCollectionService::GetGuideDescription(std::string_view id) const {
    return GetText(id, "_GUIDE", &FeatureInformationModel::GuideDescription);
}

std::string FeatureInformationCollectionService::GetLoreDescription(std::string_view id) const {
    return GetText(id, "_LORE", &FeatureInformationModel::LoreDescription);
}

std::string FeatureInformationCollectionService::GetText(
    std::string_view id, std::string_view suffix, std::string FeatureInformationModel::* fallback) const {
    std::string text = "STRING_NOT_EXIST";
    for (const auto& model : _preset->FeatureInformationModels)
        if (NameOf(model.InformationType) == id) text = model.*fallback;
    return Localize(textType, ToUpper(id) + std::string(suffix), text);
}

std::string FeatureInformationCollectionService::GetBackgroundImage(std::string_view id) const {
    std::string picture;
    for (const auto& model : _preset->FeatureInformationModels) {
        if (NameOf(model.InformationType) != id) continue;
        if (model.BackgroundImage.empty()) {
            Log::Error("The information about {} has no picture", id);
            break;
        }
        picture = model.BackgroundImage;
    }
    return picture;
}

}  // namespace ZVK
