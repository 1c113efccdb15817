#include "views/popups/FeatureInformationPopupUIHandler.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/ActivitySignals.h"
#include "foundation/LocalizationManager.h"
#include "foundation/StringExtensions.h"
#include "foundation/UiSignals.h"

namespace ZVK {

DEFINE_COMPONENT(FeatureInformationPopupUIHandler,
    FIELDS(_picture, _title, _guideText, _loreText, _closeButton, _closePopupFull, _scrollRect, _guide, _lore),
    EVENTS())

void FeatureInformationPopupUIHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    auto listen = [this](Toggle& tab, bool isGuide) {
        tab.Changed.Add(On([this, isGuide](bool isOn) {
            if (!isOn) return;
            _signalManager->Fire(ButtonClickedSignal("lore_toggle"));
            SwitchView(isGuide);
        }));
    };
    listen(*_guide, true);
    listen(*_lore, false);
    for (const auto& button : {_closeButton, _closePopupFull}) button->Clicked.Add(On([this] { Cancel(); }));
    _localization->OnLanguageChanged.Add(On([this](Language) { Fill(); }));
}

void FeatureInformationPopupUIHandler::ShowPanel(std::string infoId, Callback<> onHidePopupAction) {
    _infoId = std::move(infoId);
    _model = nullptr;
    Open(std::move(onHidePopupAction));
}

void FeatureInformationPopupUIHandler::ShowPanel(
    std::shared_ptr<const FeatureInformationModel> model, Callback<> onHidePopupAction) {
    _infoId = NameOf(model->InformationType);
    _model = std::move(model);
    Open(std::move(onHidePopupAction));
}

void FeatureInformationPopupUIHandler::Open(Callback<> onHidePopupAction) {
    _onHidePopupCallback = std::move(onHidePopupAction);
    FadeIn();
    Fill();
    _guide->SetOnQuietly(true);
    SwitchView(true);
}

void FeatureInformationPopupUIHandler::Fill() {
    FeatureInformationModel shown;
    std::string title;
    if (auto* texts = _featureInformationCollectionService.get()) {
        title = texts->GetTitle(_infoId);
        shown.GuideDescription = texts->GetGuideDescription(_infoId);
        shown.LoreDescription = texts->GetLoreDescription(_infoId);
        shown.BackgroundImage = texts->GetBackgroundImage(_infoId);
        // What is about no feature is an event's own.
        if (shown.BackgroundImage.empty())
            shown.BackgroundImage = texts->GetBackgroundImage(InformationType::Event_Quest);
    }
    if (_model) shown = *_model;
    if (_infoId == NameOf(InformationType::Dungeon_Tower) && _dungeonDataManager) {
        std::string dungeon = _dungeonDataManager->CurrentActiveDungeonId();
        title = Localize("DUNGEON", ToUpper(dungeon) + "_NAME", dungeon);
    }

    _title->SetValue(title);
    _guideText->SetValue(shown.GuideDescription);
    _loreText->SetValue(shown.LoreDescription);
    _picture->Shown = shown.Background                ? shown.Background
                      : shown.BackgroundImage.empty() ? nullptr
                                                      : _pictures->Get(shown.BackgroundImage);
    _picture->SetEnabled(_picture->Shown != nullptr);
}

void FeatureInformationPopupUIHandler::SwitchView(bool isGuideOn) {
    _guideText->Object().SetActive(isGuideOn);
    _loreText->Object().SetActive(!isGuideOn);
    StartRoutine(YieldScrollRect(_scrollRect, 1, true));
}

void FeatureInformationPopupUIHandler::Cancel() {
    _signalManager->Fire(BackToCityMenuSignal());
    FadeOut(_onHidePopupCallback);
}

}  // namespace ZVK
