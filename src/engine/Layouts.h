#pragma once

#include "engine/Json.h"
#include "engine/SceneObject.h"

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

// Layouts: files under assets/layouts that say which objects there are, where, and with which components.
//
//     { "name": "Choice", "at": [0, 40], "size": [620, 450], "anchor": "middle",
//       "Image": { "Shown": "panel" },
//       "ChoicePopup": { "_title": "Ribbon/Title", "_yesButton": "Yes" },
//       "children": [
//         { "name": "Yes", "from": "parts/button", "anchor": "bottom right", "at": [-16, -16],
//           "set": { "Label": { "Text": { "_value": "Stay" } } } } ] }
//
// Members with a capital are components with their fields. A reference names an object by its path below the
// component's own; a path that begins with "/" counts from the file's top. docs/layouts.md lists every member.

namespace Engine {

class Content;
class Pictures;
class Theme;

class Layouts : public Service {
public:
    // Installers and components that layouts name. Tables are collected once, before the first scene.
    using Installer = void (*)(Container& container);
    void AddComponents(ComponentTable table);
    // Several may share a name; they run in the order in which they were added.
    void AddInstaller(const std::string& name, Installer installer) { _installers[name].push_back(installer); }
    const ComponentInfo* FindComponent(std::string_view name) const;

    // Fills a scene from "scenes/<name>": its installers, and its objects.
    void BuildScene(Scene& scene);
    // Adds what a layout file describes, such as "popups/choice". Null, with an error in the log, when there is none.
    SceneObject* Build(std::string_view path, SceneObject& parent);
    // The same for a layout that is no file of ours, such as one from a downloaded bundle. `name` stands in the log.
    SceneObject* BuildText(const std::string& name, std::string_view text, SceneObject& parent);
    // A copy of an object that a layout made: built anew, with the present names, poses, pictures and active states.
    SceneObject* Copy(SceneObject& original, SceneObject& parent);
    template <class T>
    T* Copy(T& original, SceneObject& parent) {
        SceneObject* copy = Copy(original.Object(), parent);
        return copy ? copy->template Get<T>() : nullptr;
    }

private:
    // Fields are filled when all objects of a layout are there, since they may name any of them.
    struct Pending {
        Component* Target;
        const JsonValue* Fields;
    };
    struct Work {
        LayoutSource Source;
        SceneObject* Top;
        std::vector<Pending> Filled;
        std::vector<Component*> Provided;  // to the scene's container
    };

    std::shared_ptr<const JsonValue> Load(const std::string& path);
    std::shared_ptr<const JsonValue> Read(const std::string& path, std::string_view text);
    JsonValue Expand(JsonValue node, const std::string& path, int depth);
    SceneObject* BuildTop(const LayoutSource& source, SceneObject* parent, Scene& scene);
    void BuildNode(SceneObject& object, const JsonValue& node, Work& work);
    void Place(SceneObject& object, const JsonValue& node, Work& work);
    void Fill(const Pending& pending, Work& work);
    void CheckFilled(Component& component, const JsonValue& fields, Work& work);
    void TakeState(SceneObject& copy, const SceneObject& original);
    void Report(const Work& work, const SceneObject& object, std::string_view problem) const;

    Inject<Content> _content;
    Inject<Pictures> _pictures;
    Inject<Theme> _theme;
    std::unordered_map<std::string, std::shared_ptr<const JsonValue>> _files;
    std::unordered_map<std::string_view, const ComponentInfo*> _components;
    std::unordered_map<std::string, std::vector<Installer>> _installers;
};

}  // namespace Engine
