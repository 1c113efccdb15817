#include "foundation/UiLayerSaverService.h"

#include "engine/Camera.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/Tweens.h"

namespace ZVK {

namespace {
constexpr uint32_t MaskOf(UiLayer layer) { return 1u << static_cast<int>(layer); }
}  // namespace

// ---- Cameras

DEFINE_COMPONENT(
    CameraHandler, FIELDS(_registerCameraTrigger, _cameraType, _overrideCullingMask), EVENTS(RegisterCamera))

void CameraHandler::OnCreate() {
    if (_registerCameraTrigger == RegisterCameraTrigger::Auto) RegisterCamera();
}

Camera& CameraHandler::Camera() {
    if (!_camera) _camera = Object().Get<Engine::Camera>();
    return *_camera;
}

void CameraHandler::RegisterCamera() {
    Camera().Layers |= _overrideCullingMask;
    _signalManager->Fire(RegisterCameraSignal(this));
}

void CameraHandler::ChangeCameraState(bool enable) {
    OnChangeCameraState(enable);
    Camera().SetEnabled(enable);
}

DEFINE_COMPONENT(CanvasCameraHandler, FIELDS(), EVENTS())

void CanvasCameraHandler::OnCreate() {
    SetCamera(_uiLayerSaverService->GetUiCameraHandler());
    _signalManager->Subscribe<RegisterCameraSignal>(
        this, [this](const RegisterCameraSignal& signal) { SetCamera(signal.CameraHandler.get()); });
}

void CanvasCameraHandler::SetCamera(ZVK::CameraHandler* handler) {
    if (handler && handler->CameraType() == CameraType::Ui) Object().Get<ScreenRoot>()->DrawnBy = &handler->Camera();
}

// ---- Backgrounds

DEFINE_COMPONENT(UiBackgroundHandler, FIELDS(_uiLayer, _rawImage), EVENTS())

void UiBackgroundHandler::OnCreate() {
    _signalManager->Fire(RegisterUiBackgroundHandlerSignal(this));
    for (BaseUiHandler* view : Object().GetAllBelow<BaseUiHandler>()) view->SetUiBackgroundHandler(this);
}

void UiBackgroundHandler::ShowBackground(bool isCapture) {
    if (isCapture) _rawImage->ShowTexture(_screen->TakePicture());
    _tweens->Kill(*_rawImage);
    _rawImage->Tint = {};
    _rawImage->CatchesPointers = true;
    _rawImage->Object().SetActive(_rawImage->Shown != nullptr);
}

void UiBackgroundHandler::HideBackground() { _rawImage->Object().SetActive(false); }

void UiBackgroundHandler::FadeBackground() {
    if (!_rawImage->Object().IsActive() || !_rawImage->CatchesPointers) return;
    _rawImage->CatchesPointers = false;
    _tweens->Tint(*_rawImage, {1, 1, 1, 0}, 0.25f).InRealTime().Then(On([this] { HideBackground(); }));
}

bool UiBackgroundHandler::LeavePicture() { return _layers->LeavePicture(); }

DEFINE_COMPONENT(LeavingPicture, FIELDS(_image), EVENTS())

void LeavingPicture::OnCreate() { _signalManager->Fire(RegisterLeavingPictureSignal(this)); }

bool LeavingPicture::Take() {
    auto seen = _screen->TakePicture();
    if (!seen) return false;
    _tweens->Kill(*_image);
    _image->ShowTexture(seen);
    _image->Tint = {};
    _image->Object().SetActive(true);
    _image->Object().IsLeaving = true;
    _tweens->Tint(*_image, {1, 1, 1, 0}, 0.22f).With(Ease::InQuad).InRealTime().Then(On([this] {
        _image->ShowTexture(nullptr);
        _image->Object().SetActive(false);
    }));
    return true;
}

// ---- The service

void UiLayerSaverService::Initialize() {
    _signalManager->Subscribe<SetUiLayerSignal>(this, &UiLayerSaverService::Open, Retroactive);
    _signalManager->Subscribe<SetLastUiLayerSignal>(
        this,
        [this](const SetLastUiLayerSignal& signal) {
            Forget(signal.View.get());
            GoToLast();
        },
        Retroactive);
    _signalManager->Subscribe<RegisterCameraSignal>(
        this,
        [this](const RegisterCameraSignal& signal) {
            if (signal.CameraHandler)
                (signal.CameraHandler->CameraType() == CameraType::Ui ? _uiCameraHandler : _mainCameraHandler) =
                    signal.CameraHandler;
        },
        Retroactive);
    _signalManager->Subscribe<RegisterUiBackgroundHandlerSignal>(
        this,
        [this](const RegisterUiBackgroundHandlerSignal& signal) {
            if (signal.UiBackgroundHandler) _uiBackgroundHandlers.push_back(signal.UiBackgroundHandler);
        },
        Retroactive);
    _signalManager->Subscribe<RegisterLeavingPictureSignal>(
        this, [this](const RegisterLeavingPictureSignal& signal) { _leavingPicture = signal.LeavingPicture; },
        Retroactive);
    _scenes->Unloaded.Add(On([this](Scene&) { ForgetScene(); }));
    _screen->Resized.Add(On([this] {
        _stills = 0;  // they would be stretched
        if (_nextUiLayer != UiLayer::Main) StartChange();
    }));
}

void UiLayerSaverService::ForgetScene() {
    std::erase_if(_uiBackgroundHandlers, [](const auto& handler) { return !handler; });
    _uiLayerStack.clear();
    _currentUiLayer = _nextUiLayer = UiLayer::Main;
    _stills = 0;
    _routines->Stop(_changing);
}

UiBackgroundHandler* UiLayerSaverService::GetUiBackgroundHandler(UiLayer uiLayer) const {
    for (const auto& handler : _uiBackgroundHandlers)
        if (handler && handler->UiLayer() == uiLayer) return handler.get();
    return nullptr;
}

// ---- The layers

UiLayer UiLayerSaverService::LayerBelow(size_t count) const {
    return _uiLayerStack.size() > count ? _uiLayerStack[_uiLayerStack.size() - 1 - count].Layer : UiLayer::Main;
}

bool UiLayerSaverService::IsFrontClosing() const {
    if (LayerBelow(0) < _currentUiLayer) return true;
    const BaseUiHandler* front = _uiLayerStack.empty() ? nullptr : _uiLayerStack.back().View.get();
    return front && (front->Object().IsLeaving || !front->Object().IsActiveInHierarchy());
}

void UiLayerSaverService::Open(const SetUiLayerSignal& signal) {
    if (!signal.View) return;
    Forget(signal.View.get());
    // The standard popups stay in front of a screen that opens by itself while they are open.
    auto place = _uiLayerStack.end();
    if (!signal.View->Object().OutlivesScenes())
        while (place != _uiLayerStack.begin() && place[-1].View->Object().OutlivesScenes()) --place;
    _uiLayerStack.insert(place, {signal.View, signal.UiLayer});
    GoToLast();
}

// And whatever doesn't exist any more.
void UiLayerSaverService::Forget(BaseUiHandler* view) {
    std::erase_if(_uiLayerStack, [view](const OpenView& open) { return !open.View || open.View == view; });
}

// A change that another one overtakes before its frame ends does nothing more, so that only the last one counts.
void UiLayerSaverService::GoToLast() {
    if (_nextUiLayer == LayerBelow(0)) return;
    _nextUiLayer = LayerBelow(0);
    StartChange();
}

void UiLayerSaverService::StartChange() {
    _routines->Stop(_changing);
    _changing = _routines->Start(this, ChangeLayer(_nextUiLayer));
}

Routine UiLayerSaverService::ChangeLayer(UiLayer layer) {
    bool isUp = _currentUiLayer < layer;
    // A screen that has opened below a popup has none when that one closes, nor has any when the window has changed.
    bool takesStill = isUp || (layer != UiLayer::Main && !(_stills & MaskOf(layer)));
    if (takesStill) {
        // This frame shows all that there is. Only the still leaves out the new layer and what stands before it.
        if (_uiCameraHandler) _uiCameraHandler->Camera().Layers |= MaskOf(layer);
        co_await EndOfFrame();
        for (auto& handler : _uiBackgroundHandlers)
            if (handler) handler->HideBackground();
        uint32_t below = MaskOf(UiLayer::Main) | (layer == UiLayer::Popup ? MaskOf(UiLayer::Overlay) : 0);
        if (_uiCameraHandler && layer != UiLayer::Persistance) _uiCameraHandler->Camera().Layers = below;
        if (_mainCameraHandler && !isUp) _mainCameraHandler->ChangeCameraState(true);
    }
    for (auto& handler : _uiBackgroundHandlers) {
        if (!handler) continue;
        if (handler->UiLayer() == layer)
            handler->ShowBackground(takesStill);
        else
            handler->FadeBackground();
    }
    _stills = layer == UiLayer::Main ? 0 : _stills | MaskOf(layer);
    SetCameraLayerMask(layer);
}

void UiLayerSaverService::SetCameraLayerMask(UiLayer layer) {
    if (_uiCameraHandler)
        _uiCameraHandler->Camera().Layers =
            _uiCameraHandler->OverrideCullingMask() | MaskOf(layer) | MaskOf(UiLayer::Persistance);
    if (_mainCameraHandler && layer != UiLayer::Persistance)
        _mainCameraHandler->ChangeCameraState(layer == UiLayer::Main);
    if (std::exchange(_currentUiLayer, layer) != layer) _signalManager->Fire(CurrentUiLayerChangedSignal(layer));
}

}  // namespace ZVK
