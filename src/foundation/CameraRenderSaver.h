#pragma once

#include "engine/Camera.h"
#include "engine/Component.h"

namespace Engine {
class Image;
class ScreenRoot;
class Tweens;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

// A still of the menu behind a screen that fills everything: the menu's cameras draw nothing meanwhile.
class CameraRenderSaver : public Component {
    COMPONENT(CameraRenderSaver, Component)
public:
    void Init();
    void ShowCapturedCameraRender();
    void CaptureCameraRender();
    void HideCapturedCameraRender(Callback<> onHide = {});  // which runs when the still has faded
    // Which camera draws the bars above and below.
    void EnableMenuCameras();
    void DisableMenuCameras();

private:
    void ShowCapturedCameras();
    void DrawMenusBy(const Ref<Camera>& camera, int order);

    Ref<Camera> _saverCamera;
    Ref<Image> _saverImage;
    std::vector<Ref<Camera>> _capturedCameras;
    Ref<ScreenRoot> _topMenu, _bottomMenu;
    std::vector<uint32_t> _capturedCameraCullingMasks;
    bool _isInitialized = false;
    Inject<Screen> _screen;
    Inject<Tweens> _tweens;
};

}  // namespace ZVK
