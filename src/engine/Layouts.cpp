#include "engine/Layouts.h"

#include "engine/Animator.h"
#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/Pictures.h"
#include "engine/Scenes.h"
#include "engine/Theme.h"

#include <algorithm>
#include <set>

namespace Engine {

namespace {

float NumberAt(const JsonValue* list, size_t index, float fallback) {
    if (!list) return fallback;
    if (list->What == JsonValue::Kind::Number) return static_cast<float>(list->Number);
    return index < list->Items.size() ? static_cast<float>(list->Items[index].Number) : fallback;
}
Vector2 PairOf(const JsonValue* list, Vector2 fallback) {
    return {NumberAt(list, 0, fallback.X), NumberAt(list, 1, fallback.Y)};
}

bool IsComponent(const std::string& member) { return member[0] >= 'A' && member[0] <= 'Z'; }

// Members of `over` replace those of `under`; objects are merged member by member.
void Merge(JsonValue& under, const JsonValue& over) {
    for (const auto& [name, value] : over.Members) {
        JsonValue* found = under.Find(name);
        if (!found)
            under.Members.push_back({name, value});
        else if (value.What == JsonValue::Kind::Object && found->What == JsonValue::Kind::Object)
            Merge(*found, value);
        else if (name == "children")
            found->Items.insert(found->Items.end(), value.Items.begin(), value.Items.end());
        else
            *found = value;
    }
}

JsonValue* FindNode(JsonValue& node, std::string_view path) {
    if (path.empty()) return &node;
    size_t slash = path.find('/');
    if (JsonValue* children = node.Find("children"))
        for (JsonValue& child : children->Items)
            if (const JsonValue* name = child.Find("name"); name && name->Text == path.substr(0, slash))
                return FindNode(child, slash == path.npos ? "" : path.substr(slash + 1));
    return nullptr;
}

// A record may stand as the list of its fields' values: "Padding": [10, 10, 10, 10].
JsonValue SpellOut(const JsonValue& value, const FieldType& type) {
    if (type.Kind != FieldKind::Record || value.What != JsonValue::Kind::List) return value;
    JsonValue record;
    record.What = JsonValue::Kind::Object;
    std::span<const FieldInfo> fields = type.Record().Fields;
    for (size_t i = 0; i < fields.size() && i < value.Items.size(); ++i)
        record.Members.push_back({std::string(fields[i].Name), value.Items[i]});
    return record;
}

void CollectTexts(const JsonValue& value, std::set<std::string_view>& texts) {
    if (value.What == JsonValue::Kind::Text) texts.insert(value.Text);
    for (const JsonValue& item : value.Items) CollectTexts(item, texts);
    for (const auto& [name, member] : value.Members) CollectTexts(member, texts);
}

void Remove(JsonValue& node, std::string_view member) {
    std::erase_if(node.Members, [member](auto& m) { return m.Name == member; });
}

// How a rectangle hangs in its parent along one axis: at a point, or stretched between both sides.
struct Hold {
    float Point = 0.5f;
    bool IsStretched = false;
};
void ReadAnchor(std::string_view words, Hold& across, Hold& down) {
    for (size_t from = 0; from < words.size();) {
        size_t to = std::min(words.find(' ', from), words.size());
        std::string_view word = words.substr(from, to - from);
        if (word == "left") across = {0};
        if (word == "right") across = {1};
        if (word == "wide" || word == "fill") across = {0.5f, true};
        if (word == "top") down = {0};
        if (word == "bottom") down = {1};
        if (word == "tall" || word == "fill") down = {0.5f, true};
        from = to + 1;
    }
}

}  // namespace

// ---- Tables

void Layouts::AddComponents(ComponentTable table) {
    for (auto component : table) _components[component().Name] = &component();
}

const ComponentInfo* Layouts::FindComponent(std::string_view name) const {
    auto found = _components.find(name);
    return found == _components.end() ? nullptr : found->second;
}

// ---- Files

std::shared_ptr<const JsonValue> Layouts::Load(const std::string& path) {
    auto [found, isNew] = _files.try_emplace(path);
    if (!isNew) return found->second;
    auto text = _content->Read("layouts/" + path + ".json");
    if (!text) Log::Error("layouts/{}.json: there is no such file", path);
    auto layout = text ? Read(path, *text) : nullptr;
    _files[path] = layout;
    return layout;
}

std::shared_ptr<const JsonValue> Layouts::Read(const std::string& path, std::string_view text) {
    std::string problem;
    JsonValue value = JsonValue::Parse(text, &problem);
    if (value) return std::make_shared<const JsonValue>(Expand(std::move(value), path, 0));
    Log::Error("layouts/{}.json: {}", path, problem);
    return nullptr;
}

// Puts the nodes of other files in place of "from", changed by the node's own members and by "set".
JsonValue Layouts::Expand(JsonValue node, const std::string& path, int depth) {
    if (const JsonValue* from = node.Find("from")) {
        std::shared_ptr<const JsonValue> part = depth < 20 ? Load(from->Text) : nullptr;
        if (!part) {
            Log::Error("layouts/{}.json: can't use \"{}\"", path, from->Text);
        } else {
            JsonValue base = *part;
            JsonValue changes = node.Find("set") ? *node.Find("set") : JsonValue();
            Remove(node, "from");
            Remove(node, "set");
            for (const auto& [target, members] : changes.Members) {
                if (JsonValue* changed = FindNode(base, target))
                    Merge(*changed, members);
                else
                    Log::Error("layouts/{}.json: there is no \"{}\" to set", path, target);
            }
            Merge(base, node);
            node = std::move(base);
        }
    }
    for (auto& [name, value] : node.Members)
        if (name == "children" || name == "objects")
            for (JsonValue& child : value.Items) child = Expand(std::move(child), path, depth + 1);
    return node;
}

// ---- Building

void Layouts::BuildScene(Scene& scene) {
    std::string path = "scenes/" + scene.Name();
    std::shared_ptr<const JsonValue> file = Load(path);
    if (!file) return;
    std::set<std::string_view> texts;
    CollectTexts(*file, texts);
    auto read = _pictures->ReadTogether(texts);  // some of the texts are pictures' ids
    if (const JsonValue* objects = file->Find("objects"))
        for (const JsonValue& node : objects->Items) BuildTop({file, &node, path}, nullptr, scene);
    if (const JsonValue* installers = file->Find("installers")) {
        for (const JsonValue& name : installers->Items) {
            auto found = _installers.find(name.Text);
            if (found == _installers.end())
                Log::Error("layouts/{}.json: there is no installer {}", path, name.Text);
            else
                for (Installer install : found->second) install(*scene.GetContainer());
        }
    }
}

SceneObject* Layouts::Build(std::string_view path, SceneObject& parent) {
    std::shared_ptr<const JsonValue> file = Load(std::string(path));
    return file ? BuildTop({file, file.get(), std::string(path)}, &parent, parent.GetScene()) : nullptr;
}

SceneObject* Layouts::BuildText(const std::string& name, std::string_view text, SceneObject& parent) {
    std::shared_ptr<const JsonValue> layout = Read(name, text);
    return layout ? BuildTop({layout, layout.get(), name}, &parent, parent.GetScene()) : nullptr;
}

SceneObject* Layouts::BuildTop(const LayoutSource& source, SceneObject* parent, Scene& scene) {
    const JsonValue* name = source.Node->Find("name");
    std::string text = name ? name->Text : std::string(source.Path.substr(source.Path.rfind('/') + 1));
    // Nothing wakes before everything is filled.
    SceneObject& top = parent ? parent->AddChild(text) : scene.AddRoot(text, source.Node->Find("position") == nullptr);
    top.SetActive(false);
    Work work{source, &top, {}, {}};
    BuildNode(top, *source.Node, work);
    for (const Pending& pending : work.Filled) Fill(pending, work);
    const JsonValue* active = source.Node->Find("active");
    top.SetActive(!active || active->Number != 0);
    for (Component* component : work.Provided) scene.GetContainer()->Provide(component->ActualInfo().Type, *component);
    if (source.Node->Find("keep")) scene.GetScenes().KeepForever(top);
    return &top;
}

void Layouts::BuildNode(SceneObject& object, const JsonValue& node, Work& work) {
    object.Source = std::make_unique<LayoutSource>(work.Source);
    object.Source->Node = &node;
    Place(object, node, work);
    for (const auto& [name, value] : node.Members) {
        if (!IsComponent(name)) continue;
        const ComponentInfo* info = FindComponent(name);
        if (!info || !info->Make) {
            Report(work, object, Format("there is no component {}", name));
            continue;
        }
        work.Filled.push_back({&object.Add(*info), &value});
        if (node.Find("provide")) work.Provided.push_back(work.Filled.back().Target);
    }
    if (const JsonValue* clips = node.Find("clips")) object.Add<Animator>().SetController(clips->Text);
    if (const JsonValue* children = node.Find("children")) {
        for (const JsonValue& child : children->Items) {
            const JsonValue* name = child.Find("name");
            std::string text = name ? name->Text : "";
            // Below a widget too, what has a position stands in the world.
            bool leavesScreen = object.IsWidget() && child.Find("position");
            SceneObject& made = leavesScreen ? object.GetScene().AddRoot(text) : object.AddChild(text);
            if (leavesScreen) made.SetParent(object, false);
            const JsonValue* active = child.Find("active");
            if (active && !active->Number) made.SetActive(false);
            BuildNode(made, child, work);
        }
    }
}

void Layouts::Place(SceneObject& object, const JsonValue& node, Work& work) {
    static constexpr std::string_view known[] = {"name", "at", "size", "anchor", "pivot", "margins", "active", "keep",
        "tag", "layer", "scale", "rotation", "position", "children", "opacity", "clips", "provide", "note"};
    for (const auto& [name, value] : node.Members)
        if (!IsComponent(name) && std::find(std::begin(known), std::end(known), name) == std::end(known))
            Report(work, object, Format("nobody knows the member \"{}\"", name));

    if (const JsonValue* tag = node.Find("tag")) object.Tag = tag->Text;
    if (const JsonValue* layer = node.Find("layer")) object.Layer = static_cast<uint8_t>(layer->Number);
    if (const JsonValue* opacity = node.Find("opacity")) object.Opacity = static_cast<float>(opacity->Number);
    if (const JsonValue* scale = node.Find("scale")) {
        float all = NumberAt(scale, 0, 1);
        object.SetScale({all, NumberAt(scale, 1, all), NumberAt(scale, 2, all)});
    }
    if (const JsonValue* turn = node.Find("rotation")) {
        bool isFlat = turn->What == JsonValue::Kind::Number;
        object.SetRotation(isFlat ? Vector3(0, 0, NumberAt(turn, 0, 0))
                                  : Vector3(NumberAt(turn, 0, 0), NumberAt(turn, 1, 0), NumberAt(turn, 2, 0)));
    }
    if (!object.IsWidget()) {
        const JsonValue* at = node.Find("position");
        return object.SetPosition({NumberAt(at, 0, 0), NumberAt(at, 1, 0), NumberAt(at, 2, 0)});
    }

    Hold across{0}, down{0};
    if (const JsonValue* anchor = node.Find("anchor")) {
        across = down = {0.5f};
        ReadAnchor(anchor->Text, across, down);
    }
    const JsonValue* margins = node.Find("margins");
    Vector2 at = PairOf(node.Find("at"), {}), size = PairOf(node.Find("size"), {});
    Vector2 pivot = PairOf(node.Find("pivot"), {0.5f, 0.5f});
    RectPose rect{.Pivot = pivot};
    Vector2 position;
    // `at` is where the anchored corner or side stands, whatever the pivot is.
    auto hold = [&](Hold hold, float at, float size, float pivot, size_t side, float& least, float& most,
                    float& delta) {
        if (!hold.IsStretched) {
            least = most = hold.Point;
            delta = size;
            return at + (pivot - hold.Point) * size;
        }
        float before = NumberAt(margins, side, 0), after = NumberAt(margins, side + 2, 0);
        least = 0;
        most = 1;
        delta = -before - after;
        return before * (1 - pivot) - after * pivot;
    };
    position.X = hold(across, at.X, size.X, pivot.X, 0, rect.AnchorMin.X, rect.AnchorMax.X, rect.SizeDelta.X);
    position.Y = hold(down, at.Y, size.Y, pivot.Y, 1, rect.AnchorMin.Y, rect.AnchorMax.Y, rect.SizeDelta.Y);
    object.SetRect(rect);
    object.SetPosition(position);
}

void Layouts::Fill(const Pending& pending, Work& work) {
    Component& component = *pending.Target;
    SceneObject& object = component.Object();
    JsonReading how;
    std::string_view member;
    how.Warn = [&](std::string_view problem) {
        Report(work, object, Format("{}.{}: {}", component.ActualInfo().Name, member, problem));
    };
    how.Resolve = [&](const FieldType& type, void* field, std::string_view name) {
        if (type.Kind == FieldKind::Reference) {
            SceneObject* target = name.starts_with('/') ? work.Top->Find(name.substr(1)) : object.Find(name);
            return target && type.Assign(field, *target);
        }
        if (type.Kind == FieldKind::Picture) {
            *static_cast<Sprite*>(field) = _pictures->Get(name);
            return true;  // a missing picture is told by whoever looks for it
        }
        if (type.Kind == FieldKind::Record) {
            bool isColor = &type.Record() == &Color::Record();
            if (isColor) *static_cast<Color*>(field) = _theme->GetColor(name);
            return isColor;
        }
        auto asset = _content->LoadRecord(type.Record(), name);
        if (asset) type.Set(field, asset, asset.get());
        return asset != nullptr;
    };

    for (const auto& [name, value] : pending.Fields->Members) {
        member = name;
        bool isKnown = false;
        for (const ComponentInfo* info = &component.ActualInfo(); info && !isKnown; info = info->Base) {
            for (const FieldInfo& field : info->Fields) {
                if (field.Name != name) continue;
                isKnown = true;
                ReadJson(SpellOut(value, *field.Type).ToJson(), *field.Type,
                    static_cast<char*>(info->Start(component)) + field.Offset, how);
            }
        }
        if (!isKnown) how.Warn("there is no such field");
    }
    CheckFilled(component, *pending.Fields, work);
}

void Layouts::CheckFilled(Component& component, const JsonValue& fields, Work& work) {
    for (const ComponentInfo* info = &component.ActualInfo(); info; info = info->Base)
        for (const FieldInfo& field : info->Fields)
            if (field.Type->Kind == FieldKind::Reference && !field.Type->IsOptional && !fields.Find(field.Name))
                Report(work, component.Object(), Format("{}.{} isn't filled", component.ActualInfo().Name, field.Name));
}

void Layouts::Report(const Work& work, const SceneObject& object, std::string_view problem) const {
    std::string path = object.Name;
    for (const SceneObject* at = &object; at != work.Top && at->Parent(); at = at->Parent())
        path = at->Parent()->Name + "/" + path;
    Log::Error("layouts/{}.json, {}: {}", work.Source.Path, path, problem);
}

// ---- Copies

SceneObject* Layouts::Copy(SceneObject& original, SceneObject& parent) {
    if (!original.Source) {
        Log::Error("{} can't be copied: no layout made it", original.Name);
        return nullptr;
    }
    SceneObject* copy = BuildTop(*original.Source, &parent, parent.GetScene());
    TakeState(*copy, original);
    return copy;
}

void Layouts::TakeState(SceneObject& copy, const SceneObject& original) {
    copy.Name = original.Name;
    if (copy.IsWidget() && original.IsWidget()) copy.SetRect(original.GetRect());
    copy.SetPosition(original.Position());
    copy.SetRotation(original.Rotation());
    copy.SetScale(original.Scale());
    copy.Opacity = original.Opacity;
    for (size_t i = 0; i < copy.Components().size() && i < original.Components().size(); ++i)
        copy.Components()[i]->TakeState(*original.Components()[i]);
    for (size_t i = 0; i < copy.Children().size() && i < original.Children().size(); ++i)
        if (copy.Children()[i]->Source && original.Children()[i]->Source &&
            copy.Children()[i]->Source->Node == original.Children()[i]->Source->Node)
            TakeState(*copy.Children()[i], *original.Children()[i]);
    copy.SetActive(original.IsActive());
}

}  // namespace Engine
