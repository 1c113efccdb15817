#include "foundation/CameraRenderSaver.h"

#include "engine/Screen.h"
#include "engine/Tweens.h"
#include "engine/widgets/Image.h"

namespace ZVK {

DEFINE_COMPONENT(
    CameraRenderSaver, FIELDS(_saverCamera, _saverImage, _capturedCameras, _topMenu, _bottomMenu), EVENTS())

void CameraRenderSaver::Init() {
    if (_capturedCameras.empty() || std::exchange(_isInitialized, true)) return;
    for (const auto& camera : _capturedCameras) _capturedCameraCullingMasks.push_back(camera->Layers);
}

void CameraRenderSaver::ShowCapturedCameraRender() {
    Init();
    if (!_isInitialized) return;
    _tweens->Kill(*_saverImage);
    _saverImage->Tint = {};
    Object().SetActive(true);
    CaptureCameraRender();
}

void CameraRenderSaver::CaptureCameraRender() {
    Init();
    ShowCapturedCameras();
    _saverImage->SetEnabled(false);  // or the last still would hide what is to be seen on this one
    _saverImage->ShowTexture(_screen->TakePicture());
    if (!_saverImage->Shown) return;
    _saverImage->SetEnabled(true);
    for (const auto& camera : _capturedCameras) camera->Layers = 0;
}

void CameraRenderSaver::HideCapturedCameraRender(Callback<> onHide) {
    Init();
    if (!_isInitialized || !Object().IsActiveInHierarchy()) return;
    ShowCapturedCameras();
    _tweens->Tint(*_saverImage, {1, 1, 1, 0}, 0.5f).Then(On([this, onHide] {
        Object().SetActive(false);
        onHide();
    }));
}

void CameraRenderSaver::ShowCapturedCameras() {
    for (size_t i = 0; i < _capturedCameraCullingMasks.size(); ++i)
        _capturedCameras[i]->Layers = _capturedCameraCullingMasks[i];
}

void CameraRenderSaver::EnableMenuCameras() { DrawMenusBy(_capturedCameras.at(1), 1); }
void CameraRenderSaver::DisableMenuCameras() { DrawMenusBy(_saverCamera, 3); }

void CameraRenderSaver::DrawMenusBy(const Ref<Camera>& camera, int order) {
    for (const auto& menu : {_topMenu, _bottomMenu}) {
        menu->SetEnabled(false);  // it takes its place among the others when it is enabled
        menu->DrawnBy = camera.get();
        menu->Order = order;
        menu->SetEnabled(true);
    }
}

}  // namespace ZVK
