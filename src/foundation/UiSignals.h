#pragma once

#include "foundation/BaseUiHandler.h"

namespace ZVK {

// A view has opened or begins to close; the back-key controller keeps its stacks by these.
struct OpenUISignal : ISignal {
    explicit OpenUISignal(BaseUiHandler* ui) : UI(ui) {}
    Ref<BaseUiHandler> UI;
};
struct CloseUISignal : ISignal {
    explicit CloseUISignal(BaseUiHandler* ui) : UI(ui) {}
    Ref<BaseUiHandler> UI;
};

// The back key was pressed, and this view should answer it.
struct ReturnSignal : ISignal {
    explicit ReturnSignal(BaseUiHandler* ui) : BaseUI(ui) {}
    Ref<BaseUiHandler> BaseUI;
};
// The back key was pressed with nothing open.
struct CloseAppSignal : ISignal {};

// The player backs out of a feature.
struct BackToCityMenuSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_ButtonCancel"; }
};

// For views that must not be interrupted.
struct PauseBackButtonSignal : ISignal {};
struct ResumeBackButtonSignal : ISignal {};
// What the back-key controller has to say for itself.
struct StackLogSignal : ISignal {
    explicit StackLogSignal(std::string text) : Text(std::move(text)) {}
    std::string Text;
};

// The layers of the interface, by the numbers of the scene objects' layers.
enum class UiLayer : uint8_t { Main = 19, Overlay = 20, Popup = 21, Persistance = 22 };
ENUM_NAMES(UiLayer, Main, Overlay, Popup, Persistance)

// A view has opened on a layer, which the interface goes up to; and it has closed again.
struct SetUiLayerSignal : ISignal {
    SetUiLayerSignal(ZVK::UiLayer layer, BaseUiHandler* view) : UiLayer(layer), View(view) {}
    ZVK::UiLayer UiLayer;
    Ref<BaseUiHandler> View;
};
struct SetLastUiLayerSignal : ISignal {
    explicit SetLastUiLayerSignal(BaseUiHandler* view) : View(view) {}
    Ref<BaseUiHandler> View;
};

}  // namespace ZVK
