#pragma once

#include "engine/Pictures.h"
#include "foundation/BaseUiHandler.h"
#include "foundation/PopupSignals.h"

namespace Engine {
class Button;
class Image;
class Text;
class Toggle;
}  // namespace Engine

namespace ZVK {

struct IDungeonState;
class LocalizationManager;

// What there is to say about one feature. The picture is named by its id.
struct FeatureInformationModel {
    ZVK::InformationType InformationType = ZVK::InformationType::Zivi_Synth;
    std::string BackgroundImage, GuideDescription, LoreDescription;
    Sprite Background;  // unlisted: one that is loaded already, in place of the one named
    RECORD(FeatureInformationModel, InformationType, BackgroundImage, GuideDescription, LoreDescription)
};

// Finds it by the name of its type, such as "Fight_Club".
struct IFeatureInformationCollectionService {
    virtual ~IFeatureInformationCollectionService() = default;
    virtual std::string GetTitle(std::string_view id) const = 0;
    virtual std::string GetGuideDescription(std::string_view id) const = 0;
    virtual std::string GetLoreDescription(std::string_view id) const = 0;
    virtual std::string GetBackgroundImage(std::string_view id) const = 0;  // empty for none

    std::string GetTitle(InformationType type) const { return GetTitle(NameOf(type)); }
    std::string GetGuideDescription(InformationType type) const { return GetGuideDescription(NameOf(type)); }
    std::string GetLoreDescription(InformationType type) const { return GetLoreDescription(NameOf(type)); }
    std::string GetBackgroundImage(InformationType type) const { return GetBackgroundImage(NameOf(type)); }
};

// Explains a feature: a picture, and two tabs for how it works and for its story.
class FeatureInformationPopupUIHandler : public BasePopupUiHandler {
    COMPONENT(FeatureInformationPopupUIHandler, BasePopupUiHandler)
public:
    void ShowPanel(std::string infoId, Callback<> onHidePopupAction);
    void ShowPanel(std::shared_ptr<const FeatureInformationModel> model, Callback<> onHidePopupAction);
    void Cancel() override;

protected:
    void OnCreate() override;

private:
    void Open(Callback<> onHidePopupAction);
    void Fill();
    void SwitchView(bool isGuideOn);

    Ref<Image> _picture;
    Ref<Text> _title, _guideText, _loreText;
    Ref<Button> _closeButton, _closePopupFull;
    Ref<ScrollView> _scrollRect;
    Ref<Toggle> _guide, _lore;

    std::string _infoId;
    std::shared_ptr<const FeatureInformationModel> _model;  // in place of the id's
    Callback<> _onHidePopupCallback;
    Inject<Pictures> _pictures;
    Inject<LocalizationManager> _localization;
    Inject<IDungeonState, Maybe> _dungeonDataManager;
    Inject<IFeatureInformationCollectionService, Maybe> _featureInformationCollectionService;
};

}  // namespace ZVK
