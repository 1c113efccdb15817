#pragma once

#include "engine/Component.h"
#include "engine/Pictures.h"
#include "integrations/DebugManager.h"

namespace Engine {
class Button;
class Dropdown;
class Image;
class Input;
class InputField;
class Screen;
class Slider;
class Text;
class Time;
class Toggle;
}  // namespace Engine

namespace QXT {

class DeviceManager;

// Tells the second of two quick taps.
class DoubleClick {
public:
    bool Tap();

private:
    double _until = 0;
    Inject<Time> _time;
};

// The back key, for what lies over the game without being one of its views.
class BackKey {
public:
    // Whether it was pressed while nothing covered the view's middle. After all updates, or the game would take it,
    // too.
    bool IsFor(const SceneObject& view) const;

private:
    Inject<Input> _input;
    Inject<Screen> _screen;
};

// Base of the panel's rows. One that is shown follows its getter, after all that happens in a frame, and hands what the
// developer changes to its setter.
class DebugUI : public Component {
    COMPONENT(DebugUI, Component)
protected:
    void SetCaption(std::string_view text);
    void ShowCaption(std::string text);

    Optional<Engine::Text> captionText;
    std::string caption;
};

class DebugButton : public DebugUI {
    COMPONENT(DebugButton, DebugUI)
public:
    void Init(std::string_view text, std::function<void()> click);

private:
    Ref<Button> _button;
    std::function<void()> _click;
};

class DebugToggle : public DebugUI {
    COMPONENT(DebugToggle, DebugUI)
public:
    void Init(std::string_view text, std::function<bool()> get, std::function<void(bool)> set);

protected:
    void LateUpdate() override;

private:
    Ref<Toggle> _toggle;
    std::function<bool()> _get;
    std::function<void(bool)> _set;
};

class DebugSlider : public DebugUI {
    COMPONENT(DebugSlider, DebugUI)
public:
    void Init(
        std::string_view text, std::function<float()> get, std::function<void(float)> set, float least, float most);

protected:
    void LateUpdate() override;

private:
    void Follow(float place);  // the developer's finger
    void Show();

    Ref<Slider> _slider;  // from 0 to 1
    std::function<float()> _get;
    std::function<void(float)> _set;
    float _current = 0, _start = 0, _range = 0;
};

class DebugDropdown : public DebugUI {
    COMPONENT(DebugDropdown, DebugUI)
public:
    // `getOptions` only counts without given options.
    void Init(std::string_view text, std::function<int32_t()> get, std::function<void(int32_t)> set,
        std::vector<std::string> options, std::function<std::vector<std::string>()> getOptions);

protected:
    void LateUpdate() override;

private:
    Ref<Dropdown> _dropdown;
    std::function<int32_t()> _get;
    std::function<void(int32_t)> _set;
    std::function<std::vector<std::string>()> _getOptions;
    std::vector<std::string> _options;
};

class DebugInput : public DebugUI {
    COMPONENT(DebugInput, DebugUI)
public:
    void Init(std::string_view text, std::function<std::string()> get, std::function<void(const std::string&)> set,
        InputContent content);

protected:
    void LateUpdate() override;
    void OnDisable() override;

private:
    void EndEdit();

    Ref<InputField> _field;
    std::function<std::string()> _get;
    std::function<void(const std::string&)> _set;
    bool _isEdited = false;
};

// A value to read. Two quick taps copy it.
class DebugInspector : public DebugUI {
    COMPONENT(DebugInspector, DebugUI)
public:
    void Init(std::string_view text, std::function<std::string()> get);

protected:
    void LateUpdate() override;

private:
    void Copy();

    Ref<Button> _button;
    Ref<Engine::Text> _value;
    std::function<std::string()> _get;
    DoubleClick onDoubleClick;
    Inject<DeviceManager> _device;
};

class DebugImageViewer : public DebugUI {
    COMPONENT(DebugImageViewer, DebugUI)
public:
    void Init(std::string_view text, std::function<Sprite()> get);

protected:
    void LateUpdate() override;

private:
    Ref<Image> _image;
    std::function<Sprite()> _get;
};

}  // namespace QXT
