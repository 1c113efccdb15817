#include "engine/Animator.h"

#include "engine/Content.h"
#include "engine/Guard.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/widgets/Image.h"

#include <algorithm>

namespace Engine {

DEFINE_COMPONENT(Animator, FIELDS(), EVENTS())

namespace {

using Kind = AnimatorController::Kind;
using Values = AnimatorController::Values;

Values Mix(const Values& from, const Values& to, float share) {
    Values mixed;
    for (size_t i = 0; i < mixed.size(); ++i) mixed[i] = from[i] + (to[i] - from[i]) * share;
    return mixed;
}

// Clips move and turn things away from their rest, and stretch and tint them as they are. The rest is simply set.
bool IsSum(Kind kind) { return kind == Kind::Position || kind == Kind::Rotation; }
bool IsProduct(Kind kind) { return kind == Kind::Scale || kind == Kind::Opacity || kind == Kind::Tint; }

constexpr int endlessSteps = 1000;

}  // namespace

// ---- What code says

bool Animator::IsListening() const {
    // Also while it is being activated: a component that woke earlier may set the first trigger.
    for (const SceneObject* object = &Object(); object; object = object->Parent())
        if (!object->IsActive()) return false;
    return static_cast<bool>(GetLife());
}

bool Animator::SetTrigger(AnimationName trigger) {
    if (!IsEnabled() || !IsListening() || Object().IsLeaving) return false;
    if (!_hasBegun) Begin();
    int parameter = FindParameter(trigger);
    if (parameter < 0) return false;
    (_isInStep ? _triggers : _newTriggers) |= 1ull << parameter;
    _isTouched = true;
    return true;
}

void Animator::ResetTrigger(AnimationName trigger) {
    int parameter = _hasBegun ? FindParameter(trigger) : -1;
    if (parameter < 0) return;
    _triggers &= ~(1ull << parameter);
    _newTriggers &= ~(1ull << parameter);
}

void Animator::TakeTriggers() {
    _triggers |= std::exchange(_newTriggers, 0);
    if (_hasBegun && _controller) TakeTransition();
}

void Animator::SetInt(AnimationName name, int value) {
    if (!IsListening()) return;
    if (!_hasBegun) Begin();
    int parameter = FindParameter(name);
    if (parameter < 0 || _values[static_cast<size_t>(parameter)] == value) return;
    _values[static_cast<size_t>(parameter)] = value;
    _isTouched = true;
}
int Animator::GetInt(AnimationName name) const {
    int parameter = _hasBegun ? FindParameter(name) : -1;
    return parameter < 0 ? 0 : _values[static_cast<size_t>(parameter)];
}

bool Animator::HasParameter(AnimationName name) const { return _controller && _controller->FindParameter(name) >= 0; }

int Animator::FindParameter(AnimationName name) const {
    int found = _controller ? _controller->FindParameter(name) : -1;
    if (found < 0 && _controller)
        Log::Error("{}: {} has no parameter \"{}\" ({})", _controller->File, Object().Name, name.Text, name.Hash);
    return found;
}

void Animator::Play(AnimationName name, float share) {
    if (!IsListening()) return;
    if (!_hasBegun) Begin();
    int state = _controller ? _controller->FindState(name) : -1;
    if (state < 0) return Log::Error("{} has no state \"{}\" ({})", Object().Name, name.Text, name.Hash);
    Enter(state);
    if (share <= 0) return;
    _time = Current().Length * share;
    auto& events = Current().Events;
    while (_nextEvent < events.size() && events[_nextEvent].Time < _time) ++_nextEvent;
}

void Animator::Restart() {
    if (_hasBegun && _controller) Enter(_state);
}

bool Animator::Calls(std::string_view operation) const {
    if (!_controller) return false;
    return std::any_of(_controller->States.begin(), _controller->States.end(), [&](const Controller::State& state) {
        return std::any_of(state.Events.begin(), state.Events.end(),
            [&](const Controller::Event& event) { return event.Operation == operation; });
    });
}

AnimationName Animator::CurrentState() const { return _hasBegun && _controller ? AnimationName(Current().Name) : 0; }

float Animator::ClipLength() const {
    if (!_hasBegun || !_controller || !IsActiveAndEnabled()) return 0;
    int next = FindNext(_triggers | _newTriggers);
    return next < 0 ? Current().Length : _controller->States[static_cast<size_t>(next)].Length;
}

// ---- Beginning and ending

void Animator::SetController(std::string name) {
    if (name == _controllerName && _controller) return;
    for (size_t i = 0; i < _targets.size(); ++i) Write(i, nullptr, 1);
    _controllerName = std::move(name);
    _controller = nullptr;
    _targets.clear();
    _hasBegun = false;
    if (IsActiveAndEnabled()) Begin();
}

void Animator::OnEnable() {
    _animations->_running.push_back(this);
    if (!_hasBegun) Begin();
}

void Animator::OnDisable() {
    std::replace(_animations->_running.begin(), _animations->_running.end(), this, static_cast<Animator*>(nullptr));
    if (_keepsState || Object().IsActiveInHierarchy()) return;
    for (size_t i = 0; i < _targets.size(); ++i) Write(i, nullptr, 1);
    _hasBegun = false;
}

void Animator::TakeState(const Component& original) {
    Component::TakeState(original);
    auto& other = static_cast<const Animator&>(original);
    if (other._controller != _controller || other._targets.size() != _targets.size()) return;
    for (size_t i = 0; i < _targets.size(); ++i) _targets[i].Rest = other._targets[i].Rest;
    _isCopy = true;
}

void Animator::Begin() {
    ++_starts;
    _hasBegun = _isNew = true;
    _triggers = _newTriggers = 0;
    if (!_controller && !_controllerName.empty()) {
        _controller = _animations->Load(_controllerName);
        if (_controller) Bind();
    }
    if (!_controller) return;
    _values.assign(_controller->Parameters.size(), 0);
    _state = 0;
    Enter(0);
}

void Animator::Bind() {
    _sprites.clear();
    for (const std::string& picture : _controller->Pictures) _sprites.push_back(_pictures->Get(picture));
    _sprites.resize(_sprites.size() + _controller->Properties.size());
    for (const Controller::Property& property : _controller->Properties) {
        _targets.push_back(FindTarget(property));
        Target& target = _targets.back();
        if (!target.Object && !property.IsOptional)
            Log::Error("{}: {} has no \"{}\" to animate", _controller->File, Object().Name,
                property.Path + (property.Field.empty() ? "" : " " + property.Component + "." + property.Field));
        if (target.Object && property.What == Kind::Opacity && target.Object->Opacity == 0)
            Log::Error("{}: \"{}\" of {} can't be faded in, since it rests at opacity 0", _controller->File,
                property.Path, Object().Name);
        if (target.Object) target.Rest = target.Written = ReadTarget(_targets.size() - 1);
        Write(_targets.size() - 1, nullptr, 1);
    }
}

Animator::Target Animator::FindTarget(const Controller::Property& property) {
    SceneObject* object = Object().Find(property.Path);
    if (!object) return {};
    Target target{.Object = object};
    switch (property.What) {
        case Kind::Opacity: target.Number = &object->Opacity; return target;
        case Kind::Tint:
            target.Shown = object->Get<Image>();
            if (!target.Shown && !object->Graphics().empty()) target.Shown = object->Graphics().front();
            return target.Shown ? target : Target();
        case Kind::Picture: target.Shown = object->Get<Image>(); return target.Shown ? target : Target();
        case Kind::Field:
            for (const auto& component : object->Components())
                for (const ComponentInfo* info = &component->ActualInfo(); info; info = info->Base)
                    for (const FieldInfo& field : info->Fields)
                        if (component->ActualInfo().Name == property.Component && field.Name == property.Field &&
                            field.Type->Kind == FieldKind::Float)
                            target.Number =
                                reinterpret_cast<float*>(static_cast<char*>(info->Start(*component)) + field.Offset);
            return target.Number ? target : Target();
        default: return target;
    }
}

// ---- Time and states

void Animator::Advance(float seconds) {
    if (!_controller) return;
    std::shared_ptr<const Controller> playing = _controller;  // an event may exchange it
    _isInStep = true;
    bool goesOn = PassTime(seconds);
    for (int step = 0; goesOn && step < endlessSteps; ++step) {
        _triggers |= std::exchange(_newTriggers, 0);
        if (!TakeTransition()) break;
        goesOn = PassTime(0);
    }
    _isInStep = false;
    if (!goesOn) return;
    Show();
    _isTouched = false;
}

// Fires the events that lie in this time, in order, and goes on at the ends of clips. False when one of them has ended
// the animator, or begun it anew.
bool Animator::PassTime(float seconds) {
    int start = _starts;
    for (int step = 0; step < endlessSteps; ++step) {
        const Controller::State& state = Current();
        float end = _time + seconds;
        if (_nextEvent < state.Events.size() && state.Events[_nextEvent].Time <= end) {
            const Controller::Event& event = state.Events[_nextEvent++];
            _time = std::max(_time, event.Time);
            seconds = end - _time;
            Fire(event);
            if (start != _starts || !IsActiveAndEnabled() || !GetLife()) return false;
            TakeTransition();
        } else if (end >= state.Length && state.Loops && state.Length > 0) {
            seconds = end - state.Length;
            _time = 0;
            _nextEvent = 0;
        } else if (end >= state.Length && state.Then != Controller::Stay) {
            seconds = end - state.Length;
            Enter(state.Then == Controller::Back ? _previous : state.Then);
            TakeTransition();
        } else {
            _time = end;
            return true;
        }
    }
    Log::Error("{}: the state {} of {} never rests", _controller->File, CurrentState().Text, Object().Name);
    return true;
}

bool Animator::TakeTransition() {
    int next = FindNext(_triggers);
    if (next < 0) return false;
    Enter(next);
    _triggers &= ~Current().On;
    return true;
}

int Animator::FindNext(uint64_t triggers) const {
    for (size_t i = 0; i < _controller->States.size(); ++i) {
        const Controller::State& state = _controller->States[i];
        bool isCalled = state.On ? (state.On & triggers) != 0 : !state.When.empty() && static_cast<int>(i) != _state;
        if (!isCalled || !(state.From >> _state & 1)) continue;
        if (std::all_of(state.When.begin(), state.When.end(), [this](const Controller::Condition& condition) {
                return _values[condition.Parameter] == condition.Value;
            }))
            return static_cast<int>(i);
    }
    return -1;
}

void Animator::Enter(int next) {
    if (!Current().Keeps)
        for (const Controller::Track& track : Current().Tracks) _targets[track.Property].IsReturning = true;
    // From a state that leads back one goes on to where that would have led.
    if (Current().Then != Controller::Back) _previous = _state;
    _state = next;
    for (const Controller::Track& track : Current().Tracks) _targets[track.Property].IsReturning = false;
    for (Target& target : _targets) target.From = target.Change;
    _time = Current().Stagger > 0 ? -Current().Stagger * static_cast<float>(Object().SiblingIndex()) : 0;
    _nextEvent = 0;
    _isSettled = false;
    _isTouched = true;
}

void Animator::Fire(const Controller::Event& event) {
    EventArgument argument = event.Argument;
    if (!event.Object.empty()) argument = Ref<SceneObject>(Object().Find(event.Object));
    bool isAnswered = false;
    auto& components = Object().Components();
    for (size_t i = 0; i < components.size(); ++i) {
        const ComponentEvent* operation = components[i]->ActualInfo().FindEvent(event.Operation);
        if (!operation || !components[i]->GetLife()) continue;
        isAnswered = true;
        Guard(components[i]->ActualInfo().Name, event.Operation, [&] { operation->Call(*components[i], argument); });
    }
    if (!isAnswered)
        Log::Error("{}: nothing on {} answers the event {}", _controller->File, Object().Name, event.Operation);
}

// ---- What it shows

void Animator::Show() {
    if (_isSettled) return;
    const Controller::State& state = Current();
    float share = state.Blend > 0 ? ApplyEase(Ease::InOutSine, _time / state.Blend) : 1;
    for (const Controller::Track& track : state.Tracks) {
        Values change = Sample(track);
        Write(track.Property, &change, share);
    }
    for (size_t i = 0; i < _targets.size(); ++i) {
        if (!_targets[i].IsReturning) continue;
        Write(i, nullptr, share);
        _targets[i].IsReturning = share < 1;
    }
    _isSettled = !state.Loops && _time >= std::max(state.Length, state.Blend);
}

Animator::Values Animator::Sample(const Controller::Track& track) const {
    const auto& keys = track.Keys;
    size_t next = 0;
    while (next < keys.size() && keys[next].Time <= _time) ++next;
    if (next == 0) return keys.front().To;
    if (next == keys.size()) return keys.back().To;
    const Controller::Key &from = keys[next - 1], &to = keys[next];
    Kind kind = _controller->Properties[track.Property].What;
    if (kind == Kind::Active || kind == Kind::Picture) return from.To;
    return Mix(from.To, to.To, ApplyEase(to.Curve, (_time - from.Time) / (to.Time - from.Time)));
}

Animator::Values Animator::ReadTarget(size_t property) {
    Target& target = _targets[property];
    auto values = [](Vector3 v) { return Values{v.X, v.Y, v.Z}; };
    switch (_controller->Properties[property].What) {
        case Kind::Position: return values(target.Object->Position());
        case Kind::Rotation: return values(target.Object->Rotation());
        case Kind::Scale: return values(target.Object->Scale());
        case Kind::Tint: return {target.Shown->Tint.R, target.Shown->Tint.G, target.Shown->Tint.B, 1};
        case Kind::Active: return {target.Object->IsActive() ? 1.f : 0.f};
        case Kind::Picture: {
            const Sprite& shown = static_cast<Image*>(target.Shown)->Shown;
            if (shown == _sprites[static_cast<size_t>(target.Written[0])]) return target.Written;
            size_t rest = _controller->Pictures.size() + property;
            _sprites[rest] = shown;
            return {static_cast<float>(rest)};
        }
        default: return {*target.Number};
    }
}

// Changes a property by as much as a clip says, or brings it back to its rest.
void Animator::Write(size_t property, const Values* change, float share) {
    if (std::exchange(_isCopy, false))
        for (size_t i = 0; i < _targets.size(); ++i)
            if (_targets[i].Object) _targets[i].Written = ReadTarget(i);
    Target& target = _targets[property];
    if (!target.Object) return;
    Kind kind = _controller->Properties[property].What;
    Values now = ReadTarget(property), next;
    for (size_t i = 0; i < now.size(); ++i)
        if (now[i] != target.Written[i]) target.Rest[i] = now[i];
    next = change ? *change : IsSum(kind) ? Values{} : IsProduct(kind) ? Values{1, 1, 1, 1} : target.Rest;
    if (share < 1 && kind != Kind::Active && kind != Kind::Picture) next = Mix(target.From, next, share);
    target.Change = next;
    for (size_t i = 0; i < next.size(); ++i) {
        if (IsSum(kind)) next[i] += target.Rest[i];
        if (IsProduct(kind)) next[i] *= target.Rest[i];
    }
    target.Written = next;
    if (next == now) return;
    switch (kind) {
        case Kind::Position: return target.Object->SetPosition({next[0], next[1], next[2]});
        case Kind::Rotation: return target.Object->SetRotation({next[0], next[1], next[2]});
        case Kind::Scale: return target.Object->SetScale({next[0], next[1], next[2]});
        case Kind::Tint: target.Shown->Tint = {next[0], next[1], next[2], target.Shown->Tint.A}; return;
        case Kind::Active: return target.Object->SetActive(next[0] != 0);
        case Kind::Picture: static_cast<Image*>(target.Shown)->Shown = _sprites[static_cast<size_t>(next[0])]; return;
        default: *target.Number = next[0];
    }
}

// ---- All of them

void Animations::RunFrame() {
    // What an event activates is shown in the same frame.
    for (size_t i = 0; i < _running.size(); ++i) {
        Animator* animator = _running[i];
        if (!animator || !animator->GetLife()) continue;
        const AnimatorController* controller = animator->_controller.get();
        float seconds = controller && controller->IsInRealTime ? _time->UnscaledDelta : _time->Delta;
        if (controller) seconds = std::min(seconds, _time->UnscaledDelta * controller->Fastest);
        // Of what has just begun, this frame shows the start.
        animator->Advance(std::exchange(animator->_isNew, false) ? 0 : seconds);
    }
    std::erase(_running, nullptr);
}

void Animations::RunLate() {
    for (size_t i = 0; i < _running.size(); ++i)
        if (_running[i] && _running[i]->_isTouched && _running[i]->GetLife()) _running[i]->Advance(0);
}

std::shared_ptr<const AnimatorController> Animations::Load(const std::string& name) {
    auto [found, isNew] = _controllers.try_emplace(name);
    if (!isNew) return found->second;
    JsonValue value = Read(name, 0);
    return found->second = value ? AnimatorController::Read("clips/" + name + ".json", value, *_theme) : nullptr;
}

// With the states of the file that it names in "from", of which it may replace some.
JsonValue Animations::Read(const std::string& name, int depth) const {
    std::string file = "clips/" + name + ".json", problem = "there is no such file";
    auto text = _content->Read(file);
    JsonValue value = text ? JsonValue::Parse(*text, &problem) : JsonValue();
    if (!value) Log::Error("{}: {}", file, problem);
    const JsonValue* from = value.Find("from");
    if (!from || depth > 10) return value;
    JsonValue base = Read(from->Text, depth + 1);
    JsonValue *states = base.Find("states"), *changes = value.Find("states");
    if (!states || !changes) return value;
    for (auto& [state, changed] : changes->Members) {
        if (JsonValue* replaced = states->Find(state))
            *replaced = std::move(changed);
        else
            states->Members.push_back({state, std::move(changed)});
    }
    return base;
}

}  // namespace Engine
