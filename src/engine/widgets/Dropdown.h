#pragma once

#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

#include <string>
#include <vector>

namespace Engine {

class Layouts;

// Shows one of several options; a tap opens the list of all, over everything else on the screen.
class Dropdown : public Control {
    COMPONENT(Dropdown, Control)
public:
    Event<int32_t> Changed;  // with the position of the option

    void SetOptions(std::vector<std::string> options);
    int32_t Chosen() const { return _chosen; }
    void Choose(int32_t option);
    void ChooseQuietly(int32_t option);

    void OnTap(const PointerEvent& event) override;

protected:
    void OnCreate() override { SetOptions(std::move(_options)); }
    void OnDisable() override;
    void Update() override;

private:
    void Open();
    void Close();

    std::vector<std::string> _options;
    int32_t _chosen = 0;
    Ref<Text> _caption;
    Ref<SceneObject> _list;  // an inactive child that holds the options
    Ref<Button> _option;     // the template of one, inactive; its caption is the first text on it or below

    Inject<Layouts> _layouts;
    Inject<Pointer> _pointer;
    Inject<Screen> _screen;
    RectPose _restingRect;  // of the closed list
    Vector3 _restingPosition;
};

}  // namespace Engine
