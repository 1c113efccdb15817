#pragma once

#include "engine/Routine.h"
#include "engine/widgets/Image.h"
#include "foundation/UiSignals.h"

#include <algorithm>
#include <vector>

// The interface is drawn in four layers. While a screen or popup of a higher layer is open, the lower layers and the
// world aren't drawn: a still of what they showed stands behind it.

namespace Engine {
class Camera;
class Scenes;
class Screen;
class ScreenRoot;
class Tweens;
}  // namespace Engine

namespace ZVK {

struct IUiLayerSaverService;

enum class CameraType { Main, Ui };
ENUM_NAMES(CameraType, Main, Ui)
enum class RegisterCameraTrigger { Auto, Manual };
ENUM_NAMES(RegisterCameraTrigger, Auto, Manual)

// Stands on the world's camera and on the interface's, and tells the service of them.
class CameraHandler : public Component {
    COMPONENT(CameraHandler, Component)
public:
    ZVK::CameraType CameraType() const { return _cameraType; }
    uint32_t OverrideCullingMask() const { return _overrideCullingMask; }
    Engine::Camera& Camera();
    void RegisterCamera();
    void ChangeCameraState(bool enable);
    Event<bool> OnChangeCameraState;

protected:
    void OnCreate() override;

private:
    RegisterCameraTrigger _registerCameraTrigger = RegisterCameraTrigger::Auto;
    ZVK::CameraType _cameraType = ZVK::CameraType::Main;
    uint32_t _overrideCullingMask = 0;  // layers that this camera always draws
    Inject<SignalManager> _signalManager;
    Ref<Engine::Camera> _camera;
};

// Hands a screen to the interface's camera.
class CanvasCameraHandler : public Component {
    COMPONENT(CanvasCameraHandler, Component)
protected:
    void OnCreate() override;

private:
    void SetCamera(ZVK::CameraHandler* handler);
    Inject<SignalManager> _signalManager;
    Inject<IUiLayerSaverService> _uiLayerSaverService;
};

// A picture of all that was seen when a view made room. It fades over everything, and what follows comes out of it.
class LeavingPicture : public Component {
    COMPONENT(LeavingPicture, Component)
public:
    bool Take();  // false where there can be none
    bool IsSeen() const { return _image->Object().IsActive(); }

protected:
    void OnCreate() override;

private:
    Ref<Image> _image;
    Inject<SignalManager> _signalManager;
    Inject<Screen> _screen;
    Inject<Tweens> _tweens;
};

// The still behind a layer's views. It makes itself known to every view below it.
class UiBackgroundHandler : public Component {
    COMPONENT(UiBackgroundHandler, Component)
public:
    ZVK::UiLayer UiLayer() const { return _uiLayer; }
    void ShowBackground(bool isCapture);
    void HideBackground();
    // What has changed below it meanwhile would jump.
    void FadeBackground();
    bool LeavePicture();

protected:
    void OnCreate() override;

private:
    ZVK::UiLayer _uiLayer = ZVK::UiLayer::Popup;
    Ref<Image> _rawImage;
    Inject<SignalManager> _signalManager;
    Inject<IUiLayerSaverService> _layers;
    Inject<Screen> _screen;
    Inject<Tweens> _tweens;
};

struct RegisterCameraSignal : ISignal {
    explicit RegisterCameraSignal(ZVK::CameraHandler* handler) : CameraHandler(handler) {}
    Ref<ZVK::CameraHandler> CameraHandler;
};
struct RegisterUiBackgroundHandlerSignal : ISignal {
    explicit RegisterUiBackgroundHandlerSignal(ZVK::UiBackgroundHandler* handler) : UiBackgroundHandler(handler) {}
    Ref<ZVK::UiBackgroundHandler> UiBackgroundHandler;
};
struct RegisterLeavingPictureSignal : ISignal {
    explicit RegisterLeavingPictureSignal(ZVK::LeavingPicture* picture) : LeavingPicture(picture) {}
    Ref<ZVK::LeavingPicture> LeavingPicture;
};
struct CurrentUiLayerChangedSignal : ISignal {
    explicit CurrentUiLayerChangedSignal(ZVK::UiLayer layer) : UiLayer(layer) {}
    ZVK::UiLayer UiLayer;
};

struct IUiLayerSaverService {
    virtual ~IUiLayerSaverService() = default;
    virtual UiLayer GetLastUiLayer() const = 0;
    virtual UiLayer GetCurrentUiLayer() const = 0;
    virtual bool IsAnyOpen(UiLayer layer) const = 0;  // also below a popup
    virtual bool IsFrontClosing() const = 0;          // what lies in front of all others will be gone in a moment
    virtual CameraHandler* GetMainCameraHandler() const = 0;
    virtual CameraHandler* GetUiCameraHandler() const = 0;
    virtual UiBackgroundHandler* GetUiBackgroundHandler(UiLayer uiLayer) const = 0;
    // Lays what is seen now over all, and lets it fade; false where there can be no picture.
    virtual bool LeavePicture() = 0;
    virtual bool IsPictureLeaving() const = 0;
};

// Knows which views are open, in their order; the interface is on the last one's layer.
class UiLayerSaverService : public Service, public IUiLayerSaverService, public IInitializable {
public:
    void Initialize() override;

    UiLayer GetLastUiLayer() const override { return LayerBelow(1); }
    UiLayer GetCurrentUiLayer() const override { return _currentUiLayer; }
    bool IsAnyOpen(UiLayer layer) const override {
        return std::ranges::any_of(
            _uiLayerStack, [layer](const OpenView& open) { return open.View && open.Layer == layer; });
    }
    bool IsFrontClosing() const override;
    CameraHandler* GetMainCameraHandler() const override { return _mainCameraHandler.get(); }
    CameraHandler* GetUiCameraHandler() const override { return _uiCameraHandler.get(); }
    UiBackgroundHandler* GetUiBackgroundHandler(UiLayer uiLayer) const override;
    bool LeavePicture() override { return _leavingPicture && _leavingPicture->Take(); }
    bool IsPictureLeaving() const override { return _leavingPicture && _leavingPicture->IsSeen(); }
    bool IsCaptureBackground(UiLayer uiLayer) const { return _currentUiLayer < uiLayer; }

private:
    struct OpenView {
        Ref<BaseUiHandler> View;
        ZVK::UiLayer Layer;
    };
    UiLayer LayerBelow(size_t count) const;  // what is left without that many of the last ones
    void Open(const SetUiLayerSignal& signal);
    void Forget(BaseUiHandler* view);
    void GoToLast();
    void StartChange();
    Routine ChangeLayer(UiLayer layer);
    void SetCameraLayerMask(UiLayer layer);
    void ForgetScene();

    Inject<SignalManager> _signalManager;
    Inject<Scenes> _scenes;
    Inject<Screen> _screen;
    Inject<RoutineRunner> _routines;
    Ref<CameraHandler> _mainCameraHandler, _uiCameraHandler;
    std::vector<OpenView> _uiLayerStack;
    UiLayer _currentUiLayer = UiLayer::Main;
    UiLayer _nextUiLayer = UiLayer::Main;  // the same, but for a change that waits for the end of the frame
    uint32_t _stills = 0;                  // the layers that have one of what lies below them now
    std::vector<Ref<UiBackgroundHandler>> _uiBackgroundHandlers;
    Ref<LeavingPicture> _leavingPicture;
    RoutineId _changing;
};

}  // namespace ZVK
