#pragma once

#include "engine/Container.h"
#include "views/popups/FeatureInformationPopupUIHandler.h"

namespace ZVK {

struct FeatureInformationCollectionPreset {
    std::vector<FeatureInformationModel> FeatureInformationModels;
    RECORD(FeatureInformationCollectionPreset, FeatureInformationModels)
};

// What there is to say about each feature: the text tables come first, then what the preset says. Of several models of
// one feature the last counts.
class FeatureInformationCollectionService : public Service, public IFeatureInformationCollectionService {
public:
    std::string GetTitle(std::string_view id) const override;
    std::string GetGuideDescription(std::string_view id) const override;
    std::string GetLoreDescription(std::string_view id) const override;
    std::string GetBackgroundImage(std::string_view id) const override;

private:
    std::string GetText(
        std::string_view id, std::string_view suffix, std::string FeatureInformationModel::* fallback) const;

    Inject<const FeatureInformationCollectionPreset> _preset;
};

}  // namespace ZVK
