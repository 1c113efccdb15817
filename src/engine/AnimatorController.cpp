#include "engine/AnimatorController.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Theme.h"

#include <algorithm>

namespace Engine {

namespace {

using Controller = AnimatorController;
using JsonKind = JsonValue::Kind;

constexpr struct {
    std::string_view Name;
    Controller::Kind What;
} propertyNames[] = {
    {"position", Controller::Kind::Position},
    {"rotation", Controller::Kind::Rotation},
    {"scale", Controller::Kind::Scale},
    {"opacity", Controller::Kind::Opacity},
    {"tint", Controller::Kind::Tint},
    {"active", Controller::Kind::Active},
    {"picture", Controller::Kind::Picture},
    {"frames", Controller::Kind::Picture},
};

class ControllerReader {
public:
    ControllerReader(Controller& made, const Theme& theme) : _made(made), _theme(theme) {}

    void Read(const JsonValue& file) {
        const JsonValue* states = file.Find("states");
        if (!states || states->Members.empty()) return Report("there are no states");
        if (states->Members.size() > 64) return Report("there are more than 64 states");
        for (const auto& [name, value] : file.Members) {
            if (name == "realTime")
                _made.IsInRealTime = value.Number != 0;
            else if (name == "fastest")
                _made.Fastest = static_cast<float>(value.Number);
            else if (name != "states" && name != "note")
                Report("nobody knows the member \"" + name + "\"");
        }
        for (const auto& [name, value] : states->Members)
            _made.States.push_back({.Name = name, .Hash = AnimationName(name).Hash});
        for (size_t i = 0; i < _made.States.size(); ++i) {
            _state = &_made.States[i];
            ReadState(states->Members[i].Value);
        }
    }

private:
    void Report(const std::string& problem) const {
        Log::Error("{}{}{}: {}", _made.File, _state ? ", " : "", _state ? _state->Name : "", problem);
    }

    void ReadState(const JsonValue& value) {
        Controller::State& state = *_state;
        auto seconds = [&value](std::string_view name) {
            const JsonValue* found = value.Find(name);
            return found ? static_cast<float>(found->Number) : 0.f;
        };
        state.Blend = seconds("blend");
        state.Stagger = seconds("stagger");
        state.Loops = seconds("loop") != 0;
        state.Keeps = seconds("keeps") != 0;
        if (const JsonValue* events = value.Find("events"))
            for (const JsonValue& event : events->Items) ReadEvent(event);
        std::stable_sort(
            state.Events.begin(), state.Events.end(), [](const auto& a, const auto& b) { return a.Time < b.Time; });
        state.Length = seconds("length");
        if (const JsonValue* tracks = value.Find("tracks"))
            for (const auto& [path, properties] : tracks->Members)
                for (const auto& [property, keys] : properties.Members) ReadTrack(path, property, keys);
        if (!value.Find("length")) {
            for (const auto& track : state.Tracks) state.Length = std::max(state.Length, track.Keys.back().Time);
            for (const auto& event : state.Events) state.Length = std::max(state.Length, event.Time);
        } else if (!state.Events.empty() && state.Events.back().Time > state.Length) {
            Report("an event lies behind the clip's end");
        }

        for (const auto& [name, member] : value.Members) {
            if (name == "on") {
                ForEachText(member, [&](const std::string& text) { state.On |= 1ull << Parameter(text, true); });
            } else if (name == "from") {
                state.From = 0;
                ForEachText(member, [&](const std::string& text) {
                    if (int from = FindState(text); from >= 0) state.From |= 1ull << from;
                });
            } else if (name == "when") {
                for (const auto& [parameter, wanted] : member.Members)
                    state.When.push_back({Parameter(parameter, false), static_cast<int>(wanted.Number)});
            } else if (name == "then") {
                state.Then = member.Text == "back" ? Controller::Back : FindState(member.Text);
            } else {
                static constexpr std::string_view known[] = {
                    "length", "loop", "keeps", "blend", "stagger", "tracks", "events", "note"};
                if (std::find(std::begin(known), std::end(known), name) == std::end(known))
                    Report("nobody knows the member \"" + name + "\"");
            }
        }
    }

    template <class F>
    static void ForEachText(const JsonValue& value, F call) {
        if (value.What == JsonKind::Text) call(value.Text);
        for (const JsonValue& item : value.Items) call(item.Text);
    }

    int FindState(const std::string& name) const {
        int found = _made.FindState(name);
        if (found < 0) Report("there is no state " + name);
        return found;
    }
    size_t Parameter(const std::string& name, bool isTrigger) {
        int found = _made.FindParameter(name);
        if (found < 0) {
            if (_made.Parameters.size() == 64) {
                Report("there are more than 64 parameters");
                return 63;
            }
            _made.Parameters.push_back({name, AnimationName(name).Hash, isTrigger});
            return _made.Parameters.size() - 1;
        }
        if (_made.Parameters[static_cast<size_t>(found)].IsTrigger != isTrigger)
            Report(name + " can't be a trigger and a value");
        return static_cast<size_t>(found);
    }

    void ReadEvent(const JsonValue& value) {
        if (value.Items.size() < 2) return Report("an event is [time, operation, argument]");
        Controller::Event event{static_cast<float>(value.Items[0].Number), value.Items[1].Text, {}, {}};
        if (value.Items.size() > 2) {
            const JsonValue& argument = value.Items[2];
            if (const JsonValue* object = argument.Find("object"))
                event.Object = object->Text;
            else if (argument.What == JsonKind::Text)
                event.Argument = argument.Text;
            else
                event.Argument = static_cast<float>(argument.Number);
        }
        _state->Events.push_back(std::move(event));
    }

    void ReadTrack(std::string path, const std::string& name, const JsonValue& value) {
        Controller::Property property;
        property.IsOptional = path.ends_with('?');
        if (property.IsOptional) path.pop_back();
        property.Path = path;
        size_t dot = name.find('.');
        if (dot != name.npos) {
            property.Component = name.substr(0, dot);
            property.Field = name.substr(dot + 1);
        } else {
            auto known = std::find_if(std::begin(propertyNames), std::end(propertyNames),
                [&name](const auto& entry) { return entry.Name == name; });
            if (known == std::end(propertyNames)) return Report("nobody can animate \"" + name + "\"");
            property.What = known->What;
        }

        Controller::Track track;
        if (name == "frames") {
            ReadFrames(value, track);
        } else if (value.Items.empty() || value.Items[0].What != JsonKind::List) {
            track.Keys.push_back({0, ValuesOf(value, property.What)});
        } else {
            for (const JsonValue& key : value.Items) ReadKey(key, property.What, track);
        }
        if (track.Keys.empty()) return;
        auto known = std::find(_made.Properties.begin(), _made.Properties.end(), property);
        track.Property = static_cast<size_t>(known - _made.Properties.begin());
        if (known == _made.Properties.end()) _made.Properties.push_back(std::move(property));
        _state->Tracks.push_back(std::move(track));
    }

    void ReadKey(const JsonValue& value, Controller::Kind what, Controller::Track& track) {
        if (value.Items.size() < 2) return Report("a key is [time, value, ease]");
        Controller::Key key{static_cast<float>(value.Items[0].Number), ValuesOf(value.Items[1], what)};
        if (value.Items.size() > 2) {
            auto ease = EnumInfoOf(Ease()).NumberOf(value.Items[2].Text);
            if (!ease) Report("there is no ease " + value.Items[2].Text);
            key.Curve = static_cast<Ease>(ease.value_or(static_cast<int>(Ease::Linear)));
        }
        track.Keys.push_back(key);
    }

    // ["fire-", 8] shows the pictures fire-1 to fire-8, spread over the clip.
    void ReadFrames(const JsonValue& value, Controller::Track& track) {
        if (value.Items.size() != 2) return Report("frames are [name, count]");
        int count = static_cast<int>(value.Items[1].Number);
        for (int i = 0; i < count; ++i)
            track.Keys.push_back({_state->Length * static_cast<float>(i) / static_cast<float>(count),
                {Picture(value.Items[0].Text + std::to_string(i + 1))}});
    }
    float Picture(const std::string& id) {
        auto known = std::find(_made.Pictures.begin(), _made.Pictures.end(), id);
        auto index = static_cast<float>(known - _made.Pictures.begin());
        if (known == _made.Pictures.end()) _made.Pictures.push_back(id);
        return index;
    }

    Controller::Values ValuesOf(const JsonValue& value, Controller::Kind what) {
        if (what == Controller::Kind::Picture) return {Picture(value.Text)};
        if (what == Controller::Kind::Tint) {
            Color color = _theme.GetColor(value.Text);
            return {color.R, color.G, color.B, color.A};
        }
        auto number = static_cast<float>(value.Number);
        if (value.What != JsonKind::List) {
            if (what == Controller::Kind::Rotation) return {0, 0, number};
            return {number, number, number};
        }
        Controller::Values all{0, 0, what == Controller::Kind::Scale ? 1.f : 0.f};
        for (size_t i = 0; i < std::min<size_t>(3, value.Items.size()); ++i)
            all[i] = static_cast<float>(value.Items[i].Number);
        return all;
    }

    Controller& _made;
    const Theme& _theme;
    Controller::State* _state = nullptr;
};

template <class T>
int Find(const std::vector<T>& all, AnimationName name) {
    for (size_t i = 0; i < all.size(); ++i)
        if (all[i].Hash == name.Hash) return static_cast<int>(i);
    return -1;
}

}  // namespace

int AnimatorController::FindState(AnimationName name) const { return Find(States, name); }
int AnimatorController::FindParameter(AnimationName name) const { return Find(Parameters, name); }

std::shared_ptr<const AnimatorController> AnimatorController::Read(
    std::string file, const JsonValue& value, const Theme& theme) {
    auto controller = std::make_shared<AnimatorController>();
    controller->File = std::move(file);
    ControllerReader(*controller, theme).Read(value);
    return controller->States.empty() ? nullptr : controller;
}

}  // namespace Engine
