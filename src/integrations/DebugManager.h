#pragma once

#include "engine/Format.h"
#include "engine/Pictures.h"
#include "engine/Record.h"

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {
class Component;
class SceneObject;
struct ComponentInfo;
}  // namespace Engine

namespace QXT {

using namespace Engine;

class DebugFactory;
class DebugPanel;
class DebugPluginIntegrator;

// What a field of the panel lets be typed.
enum class InputContent { Standard, IntegerNumber };

// Rows by which developers watch and change the services, on tabs such as "QXT/Core/Device". Services register them in
// any case; a client that players have shows no panel, and then all of this does nothing. A row's functions are called
// as long as it is there: whoever goes before the application does takes his tab with him.
class DebugManager : public Service {
public:
    using Text = std::string_view;
    template <class T>
    using Getter = std::function<T()>;
    template <class T>
    using Setter = std::function<void(T)>;

    explicit DebugManager(bool hasPanel = false) : _hasPanel(hasPanel) {}

    void Init();
    bool IsInitialized() const { return _isInitialized; }
    void Enable(bool isEnabled);  // shows the panel, or takes it away with its button
    // Puts a panel there for as long as the canvas lives; the gallery has one so.
    void ShowOn(SceneObject& canvas);
    void ShowConsole(bool isShown);

    // caption, tab, then the functions that read, write or act
    void AddButton(Text caption, Text tab, std::function<void()> click);
    void AddToggle(Text caption, Text tab, Getter<bool> get, Setter<bool> set);
    void AddSlider(Text caption, Text tab, Getter<float> get, Setter<float> set, float least, float most);
    void AddInput(Text caption, Text tab, Getter<std::string> get, Setter<const std::string&> set,
        InputContent content = InputContent::Standard);
    // By the place in the list. `getOptions` is asked again and again, where no options are given.
    void AddDropdown(Text caption, Text tab, Getter<int32_t> get, Setter<int32_t> set, std::vector<std::string> options,
        Getter<std::vector<std::string>> getOptions);
    // By the value itself: the options are names, or an enumeration's values.
    template <class Get, class Set, class Options>
    void AddDropdown(Text caption, Text tab, const Get& get, const Set& set, const Options& options);
    // Shows whatever it gets as a text.
    template <class Get>
    void AddInspector(Text caption, Text tab, const Get& get);
    void AddImageViewer(Text caption, Text tab, Getter<Sprite> get);
    // A row that is still to be filled. Null without a panel.
    template <class T>
    T* AddDebugUI(Text tab) {
        return static_cast<T*>(AddDebugUI(T::Info(), tab));
    }

    void RemoveTab(Text tab);
    void GoToParentTab();
    void GoToHome();

private:
    DebugPanel* Panel();
    Component* AddDebugUI(const ComponentInfo& kind, Text tab);
    void AddTextInspector(Text caption, Text tab, Getter<std::string> get);
    template <class T>
    static std::string ToText(const T& value) {
        if constexpr (std::is_enum_v<T>)
            return std::string(NameOf(value));
        else
            return Format("{}", value);
    }

    bool _hasPanel, _isInitialized = false;
    Ref<SceneObject> _canvas;
    Ref<DebugPanel> _panel;
    Ref<DebugPluginIntegrator> _console;
    Inject<DebugFactory, Maybe> _factory;
};

template <class Get, class Set, class Options>
void DebugManager::AddDropdown(Text caption, Text tab, const Get& get, const Set& set, const Options& options) {
    if (!Panel()) return;
    using Value = std::decay_t<std::invoke_result_t<const Get&>>;
    std::vector<std::string> names;
    std::vector<Value> values;
    auto add = [&](const auto& all) {
        for (const auto& option : all) {
            if constexpr (requires { option.Number; }) {
                names.emplace_back(option.Name);
                values.push_back(static_cast<Value>(option.Number));
            } else {
                values.push_back(static_cast<Value>(names.size()));
                names.emplace_back(option);
            }
        }
    };
    if constexpr (requires { options.Values; })
        add(options.Values);
    else
        add(options);
    AddDropdown(
        caption, tab, [get, values] { return static_cast<int32_t>(std::ranges::find(values, get()) - values.begin()); },
        [set, values](int32_t place) { set(values[static_cast<size_t>(place)]); }, std::move(names), {});
}

template <class Get>
void DebugManager::AddInspector(Text caption, Text tab, const Get& get) {
    if (Panel()) AddTextInspector(caption, tab, [get] { return ToText(get()); });
}

}  // namespace QXT
