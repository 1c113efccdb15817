#include "foundation/UiLayerSaverService.h"

#include "engine/Camera.h"
#include "engine/Scenes.h"
#include "engine/Tweens.h"

namespace ZVK {

namespace {
constexpr uint32_t MaskOf(UiLayer layer) { return 1u << static_cast<int>(layer); }
}  // namespace

// ---- Cameras

DEFINE_COMPONENT(CameraHandler, FIELDS(_registerCameraTrigger, _cameraType, _overrideCullingMask),
                 EVENTS(RegisterCamera))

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

void CanvasCameraHandler::Start() {
    _signalManager->Subscribe<RegisterCameraSignal>(
        this,
        [this](const RegisterCameraSignal& signal) {
            if (signal.CameraHandler && signal.CameraHandler->CameraType() == CameraType::Ui)
                Object().Get<ScreenRoot>()->DrawnBy = &signal.CameraHandler->Camera();
        },
        Retroactive);
}

// ---- Backgrounds

DEFINE_COMPONENT(UiBackgroundHandler, FIELDS(_uiLayer, _rawImage), EVENTS())

void UiBackgroundHandler::OnCreate() {
    _signalManager->Fire(RegisterUiBackgroundHandlerSignal(this));
    for (BaseUiHandler* view : Object().GetAllBelow<BaseUiHandler>()) view->SetUiBackgroundHandler(this);
}

void UiBackgroundHandler::ShowBackground(bool isCapture) {
    _tweens->Kill(*_rawImage);
    _rawImage->Tint = {};
    if (isCapture) {
        auto still = std::make_shared<Picture>();
        still->Pixels = _graphics->CopyScreen();
        still->Source = {0, 0, static_cast<float>(still->Pixels->Width), static_cast<float>(still->Pixels->Height)};
        still->Size = _rawImage->Object().Size();
        _rawImage->Shown = still;
    }
    _rawImage->Object().SetActive(true);
}

void UiBackgroundHandler::HideBackground(bool isFadeOut) {
    if (!isFadeOut) return _rawImage->Object().SetActive(false);
    _tweens->Tint(*_rawImage, {1, 1, 1, 0}, 0.25f).Then({this, [this] { _rawImage->Object().SetActive(false); }});
}

// ---- The service

void UiLayerSaverService::Initialize() {
    _signalManager->Subscribe<SetUiLayerSignal>(
        this,
        [this](const SetUiLayerSignal& signal) {
            _uiLayerStack.push_back(_nextUiLayer);
            GoTo(signal.UiLayer);
        },
        Retroactive);
    _signalManager->Subscribe<SetLastUiLayerSignal>(
        this,
        [this] {
            if (_uiLayerStack.empty()) return;
            UiLayer last = _uiLayerStack.back();
            _uiLayerStack.pop_back();
            GoTo(last);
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
    _scenes->Unloaded.Add({this, [this](Scene&) { ForgetScene(); }});
}

void UiLayerSaverService::ForgetScene() {
    std::erase_if(_uiBackgroundHandlers, [](const auto& handler) { return !handler; });
    _uiLayerStack.clear();
    _currentUiLayer = _nextUiLayer = UiLayer::Main;
}

UiBackgroundHandler* UiLayerSaverService::GetUiBackgroundHandler(UiLayer uiLayer) const {
    for (const auto& handler : _uiBackgroundHandlers)
        if (handler && handler->UiLayer() == uiLayer) return handler.get();
    return nullptr;
}

// A change that another one overtakes before its frame ends does nothing more, so that only the last one counts.
void UiLayerSaverService::GoTo(UiLayer layer) {
    _nextUiLayer = layer;
    _routines->Stop(_changing);
    _changing = _routines->Start(this, ChangeLayer(layer));
}

Routine UiLayerSaverService::ChangeLayer(UiLayer layer) {
    bool isUp = _currentUiLayer < layer;
    if (isUp) {
        for (auto& handler : _uiBackgroundHandlers)
            if (handler) handler->HideBackground(false);
        // The still holds only what lies below the new layer.
        if (_uiCameraHandler && layer != UiLayer::Persistance) {
            uint32_t below = MaskOf(UiLayer::Main) | (layer == UiLayer::Popup ? MaskOf(UiLayer::Overlay) : 0);
            _uiCameraHandler->Camera().Layers = _uiCameraHandler->OverrideCullingMask() | below;
        }
        co_await EndOfFrame();
    }
    for (auto& handler : _uiBackgroundHandlers) {
        if (!handler) continue;
        if (handler->UiLayer() == layer)
            handler->ShowBackground(isUp);
        else
            handler->HideBackground(!isUp);
    }
    SetCameraLayerMask(layer);
}

void UiLayerSaverService::SetCameraLayerMask(UiLayer layer) {
    if (_uiCameraHandler)
        _uiCameraHandler->Camera().Layers =
            _uiCameraHandler->OverrideCullingMask() | MaskOf(layer) | MaskOf(UiLayer::Persistance);
    if (_mainCameraHandler && layer != UiLayer::Persistance)
        _mainCameraHandler->ChangeCameraState(layer == UiLayer::Main);
    _currentUiLayer = layer;
}

}  // namespace ZVK
