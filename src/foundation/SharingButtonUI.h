#pragma once

#include "engine/Component.h"
#include "foundation/ShareSignals.h"

namespace Engine {
class Button;
}  // namespace Engine

namespace ZVK {

// Shares what the screen shows. While the picture is taken, the button itself is gone, and so is what the layout hides;
// what it shows instead is only there in the picture.
class SharingButtonUI : public Component {
    COMPONENT(SharingButtonUI, Component)
public:
    void ManualSetButtonID(std::string id) { _buttonID = std::move(id); }

protected:
    void OnCreate() override;

private:
    void StartScreenshot();
    void Hide();
    void ShowAgain();

    ShareCameraType _shareCameraType = ShareCameraType::UiCamera;
    std::string _buttonID;
    Ref<Button> _shareButton;
    std::vector<Ref<SceneObject>> _hideSceneObjects, _showSceneObjects;
    std::vector<Ref<SceneObject>> _hidden;  // those that were there
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
