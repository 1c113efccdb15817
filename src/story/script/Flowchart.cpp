#include "story/script/Flowchart.h"

#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/Pictures.h"
#include "engine/RecordClass.h"
#include "foundation/StringExtensions.h"

namespace ZVK::Story {

DEFINE_COMPONENT(Flowchart, FIELDS(_file, _customTags), EVENTS(ExecuteBlock, StopAllBlocks))
DEFINE_COMPONENT(Localization, FIELDS(), EVENTS())

namespace {

SceneObject* FindBelow(SceneObject& object, std::string_view name) {
    for (const auto& child : object.Children()) {
        if (child->Name == name) return child.get();
        if (SceneObject* found = FindBelow(*child, name)) return found;
    }
    return nullptr;
}

// Gives the values of a command their names. The order is that of the class, its bases first.
JsonValue SpellOut(const JsonValue& value, const RecordInfo& kind) {
    if (value.What == JsonValue::Kind::Object) return value;
    JsonValue record;
    record.What = JsonValue::Kind::Object;
    const auto& fields = RecordClass::Of(kind).Fields;
    bool isList = value.What == JsonValue::Kind::List;
    for (size_t i = 0; i < fields.size() && i < (isList ? value.Items.size() : 1); ++i)
        record.Members.push_back({std::string(fields[i].Name), isList ? value.Items[i] : value});
    return record;
}

}  // namespace

SceneObject& Flowchart::Set() const {
    SceneObject* set = &Object();
    while (set->Parent() && !set->Get<Localization>()) set = set->Parent();
    return *set;
}

SceneObject* Flowchart::Find(std::string_view name) const {
    size_t slash = name.find('/');
    SceneObject* found = FindBelow(Set(), name.substr(0, slash));
    return found && slash != name.npos ? found->Find(name.substr(slash + 1)) : found;
}

void Flowchart::Load() {
    if (std::exchange(_isLoaded, true)) return;
    std::string file = "stories/" + _file + ".json", problem;
    auto text = _content->Read(file);
    JsonValue script = text ? JsonValue::Parse(*text, &problem) : JsonValue();
    const JsonValue* blocks = script.Find("Blocks");
    if (!blocks) return Log::Error("{}: {}", file, problem.empty() ? "there is no such story" : problem);
    if (const JsonValue* variables = script.Find("Variables"))
        for (const auto& [name, value] : variables->Members) _firstVariables[name] = value.Number != 0;
    for (const auto& [name, commands] : blocks->Members) {
        Commands& block = _blocks[name];
        for (const JsonValue& node : commands.Items)
            if (auto command = Read(Format("{}, {} {}", file, name, &node - commands.Items.data() + 1), node))
                block.push_back(std::move(command));
    }
}

std::shared_ptr<Command> Flowchart::Read(const std::string& place, const JsonValue& node) {
    bool isLine = node.What == JsonValue::Kind::List;
    if (!isLine && node.Members.size() != 1) return Log::Error("{}: this is no command", place), nullptr;
    std::string name = isLine ? "Say" : node.Members[0].Name;
    const RecordInfo* kind = RecordClass::Find(name, Command::Record());
    if (!kind || !kind->Create) return Log::Error("{}: there is no command {}", place, name), nullptr;

    JsonReading how{.IsContent = true};
    how.Warn = [&](std::string_view problem) { Log::Error("{}: {}", place, problem); };
    how.Resolve = [this](const FieldType& type, void* field, std::string_view text) {
        if (text.empty()) return true;
        if (type.Kind == FieldKind::Picture) return (*static_cast<Sprite*>(field) = _pictures->Get(text)) != nullptr;
        SceneObject* target = type.Kind == FieldKind::Reference ? Find(text) : nullptr;
        return target && type.Assign(field, *target);
    };
    std::shared_ptr<void> made = kind->Create();
    ReadJson(SpellOut(isLine ? node : node.Members[0].Value, *kind).ToJson(), *kind->Type, made.get(), how);
    auto command = reinterpret_cast<Command*>(static_cast<char*>(made.get()) + kind->OffsetOf(Command::Record()));
    return {std::move(made), command};
}

const Dictionary<std::string, Flowchart::Commands>& Flowchart::Blocks() {
    Load();
    return _blocks;
}

void Flowchart::OnEnable() {
    Load();
    _variables = _firstVariables;
    for (const auto& [name, block] : _blocks)
        for (const auto& command : block) command->Reset();
    if (!_blocks.empty()) ExecuteBlock(_blocks.begin()->first);
}

void Flowchart::ExecuteBlock(const std::string& name) {
    if (RoutineId id = StartRoutine(Run(name))) _running.push_back(id);
}

void Flowchart::StopAllBlocks() {
    StopAllRoutines();
    _running.clear();
}

Routine Flowchart::Run(std::string name) {
    const Commands* block = _blocks.Find(name);
    if (!block) Log::Error("{}: there is no block {}", _file, name);
    for (size_t i = 0; block && i < block->size(); ++i) {
        co_await (*block)[i]->Run(this);
    }
}

void Flowchart::Update() {
    if (_running.empty()) return;
    std::erase_if(_running, [this](RoutineId id) { return !_runner->IsRunning(id); });
    if (_running.empty()) Ended();
}

std::string Flowchart::SubstituteVariables(std::string text) const {
    for (const CustomTag& tag : _customTags) {
        ReplaceAll(text, "<" + tag.Name + ">", tag.Start);
        ReplaceAll(text, "</" + tag.Name + ">", tag.End);
    }
    for (const auto& [name, value] : _variables) ReplaceAll(text, "{$" + name + "}", value ? "True" : "False");
    return text;
}

}  // namespace ZVK::Story
