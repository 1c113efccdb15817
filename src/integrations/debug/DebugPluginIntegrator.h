#pragma once

#include "engine/SceneObject.h"
#include "integrations/debug/DebugUI.h"

namespace Engine {
class LongList;
}  // namespace Engine

namespace QXT {

// The log's last lines over the game, the newest first.
class DebugPluginIntegrator : public Component {
    COMPONENT(DebugPluginIntegrator, Component)
public:
    void Init() { ShowConsole(false); }
    void ShowConsole(bool isShown) { Object().SetActive(isShown); }

protected:
    void OnCreate() override;
    void LateUpdate() override;

private:
    Ref<LongList> _list;
    Ref<Button> _closeButton;
    BackKey _back;
    std::vector<std::string> _lines;
};

}  // namespace QXT
