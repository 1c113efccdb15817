#pragma once

#include "engine/Component.h"
#include "foundation/SignalManager.h"

#include <vector>

namespace Engine {
class Button;
}

namespace ZVK {

struct BackToChronicleSettingsMainMenu : ISignal {};

// For whoever tunes how the chronicles look: leads to one of two panels, with a banner or with the hero who stands at
// the end. Nothing in the game opens it, only the gallery.
class ChronicleAssetSettingsMainMenuUIHandler : public Component {
    COMPONENT(ChronicleAssetSettingsMainMenuUIHandler, Component)
protected:
    void OnCreate() override;

private:
    void Show(const SceneObject* shown);  // the menu itself, or one of the panels

    Ref<SceneObject> _chronicleBannerPanel, _mudraBannerPanel;
    Ref<Button> _chronicleBannerButton, _mudraBannerButton;
    std::vector<Ref<Button>> _backButtons;  // of the panels

    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
