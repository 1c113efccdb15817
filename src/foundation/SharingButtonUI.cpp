#include "foundation/SharingButtonUI.h"

#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "foundation/StringExtensions.h"

namespace ZVK {

DEFINE_COMPONENT(
    SharingButtonUI, FIELDS(_shareCameraType, _buttonID, _shareButton, _hideSceneObjects, _showSceneObjects), EVENTS())

void SharingButtonUI::OnCreate() {
    _shareButton->Clicked.Add(On(&SharingButtonUI::StartScreenshot));
    _signalManager->Subscribe<FinishScreenshotSignal>(this, [this](const FinishScreenshotSignal& finish) {
        if (ToLower(finish.ButtonID) == ToLower(_buttonID)) ShowAgain();
    });
}

void SharingButtonUI::StartScreenshot() {
    if (_buttonID.empty()) return Log::Error("Sharing Button ID is null or empty.");
    Hide();
    _signalManager->Fire(StartScreenshotSignal(_buttonID, _shareCameraType));
}

void SharingButtonUI::Hide() {
    _hidden = {&Object()};
    for (const auto& object : _hideSceneObjects)
        if (object->IsActive()) _hidden.push_back(object);
    for (const auto& object : _hidden) object->SetActive(false);
    for (const auto& object : _showSceneObjects) object->SetActive(true);
}

void SharingButtonUI::ShowAgain() {
    for (const auto& object : _showSceneObjects) object->SetActive(false);
    for (const auto& object : std::exchange(_hidden, {})) object->SetActive(true);
}

}  // namespace ZVK
