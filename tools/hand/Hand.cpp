#include "Hand.h"

#include "bundles/AssetBundleManager.h"
#include "data/player/DailyBonusDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Device.h"
#include "engine/DoubleTap.h"
#include "engine/Format.h"
#include "engine/Input.h"
#include "engine/Lifecycle.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/SdlGraphics.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/StartupSignals.h"
#include "server/Tables.h"
#include "shell/Client.h"
#include "shell/front/LoginManager.h"
#include "store/offers/SpecialOfferManager.h"

#include <cstdio>
#include <filesystem>
#include <sstream>
#include <stdexcept>

using namespace Engine;
using namespace ZVK;

namespace {

void GiveRiches(Server::Tables& tables) {
    for (auto& [currency, amount] : tables.NewPlayer.Currency.Currencies) amount = std::max(amount, 100'000);
}

// The last two names of its path.
std::string ShortPath(const SceneObject& object) {
    return (object.Parent() ? object.Parent()->Name + "/" : "") + object.Name;
}

std::string WithoutTags(std::string_view text) {
    std::string plain;
    int depth = 0;
    for (char c : text) {
        if (c == '<') ++depth;
        if (depth == 0) plain += c == '\n' ? ' ' : c;
        if (c == '>' && depth > 0) --depth;
    }
    return plain;
}

// All that stands on a widget.
std::string TextOn(const SceneObject& object) {
    std::string all;
    if (!object.IsActiveInHierarchy() || object.Opacity <= 0) return all;
    if (const Text* text = object.Get<Text>(); text && text->IsActiveAndEnabled()) all = WithoutTags(text->Value());
    for (const auto& child : object.Children())
        if (std::string more = TextOn(*child); !more.empty()) all += (all.empty() ? "" : " | ") + more;
    return all;
}

std::string StateOf(const SceneObject& object) {
    std::string state;
    if (const Toggle* toggle = object.Get<Toggle>(); toggle && toggle->IsOn()) state += " (on)";
    if (const Control* control = object.Get<Control>(); control && !control->IsInteractable()) state += " (disabled)";
    return state;
}

std::string Quote(const std::string& text) { return text.empty() ? "" : "  \"" + text + "\""; }

std::optional<TimeSpan> ReadSpan(std::string_view text) {
    double amount = 0;
    char unit = 0, more = 0;
    if (std::sscanf(std::string(text).c_str(), "%lf%c%c", &amount, &unit, &more) != 2) return {};
    switch (unit) {
        case 's': return TimeSpan::FromSeconds(amount);
        case 'm': return TimeSpan::FromMinutes(amount);
        case 'h': return TimeSpan::FromHours(amount);
        case 'd': return TimeSpan::FromDays(amount);
        default: return {};
    }
}

}  // namespace

const Hand::Command Hand::Commands[] = {
    {"look", &Hand::Look},
    {"read", &Hand::Read},
    {"tap", &Hand::Tap},
    {"tap-twice", &Hand::TapTwice},
    {"drag", &Hand::Drag},
    {"type", &Hand::Type},
    {"key", &Hand::Press},
    {"back", &Hand::Back},
    {"wait", &Hand::Wait},
    {"picture", &Hand::Picture},
    {"film", &Hand::Film},
    {"server", &Hand::SetMood},
    {"maintenance", &Hand::SetMaintenance},
    {"network", &Hand::SetNetwork},
    {"later", &Hand::Later},
    {"restart", &Hand::Restart},
    {"monkey", &Hand::Monkey},
    {"end", &Hand::End},
};

Hand::Hand(Setup setup) : _setup(std::move(setup)), _now(_setup.Now ? *_setup.Now : Clock().UtcNow()) {
    _serverTicks = _now.Ticks;
    Server::GameServer::Setup game{.DataFolder = _setup.Data + "/server",
        .IsRehearsing = true,
        .Content = _setup.Assets + "/server",
        .Bundles = _setup.Bundles,
        .Now = [this] { return DateTime{_serverTicks}; }};
    if (_setup.HasAll)
        game.Adapt = [isFromUsual = _setup.From.empty()](Server::Tables& tables) {
            if (isFromUsual) tables.GoTo("4", "8");  // where every feature is open
            GiveRiches(tables);
        };
    game.From = _setup.From;
    std::filesystem::create_directories(game.DataFolder);
    _game = std::make_unique<Server::GameServer>(std::move(game));
    Start();
    if (_setup.HasAll) OpenMenu();
}

Hand::~Hand() { Close(); }

void Hand::Close() {
    _pilot.reset();
    if (_client) _client->Get<Lifecycle>().Quitting();
    if (_client && _setup.SendsEvents) {  // which hear of the end, too
        FinishRequests(*_client);
        _now = _client->Get<Clock>().UtcNow();
    }
    _client = nullptr;
}

void Hand::Start() {
    Close();  // the one before must have closed its files
    _client = MakeClient({.Device = std::make_shared<SdlGraphics>(_setup.Width, _setup.Height),
        .Assets = _setup.Assets,
        .Content = _setup.Content,
        .Data = _setup.Data + "/client",
        .Server = _setup.Server.empty() ? _game->Address() : _setup.Server,
        .IsRehearsing = true,
        .SendsEvents = _setup.SendsEvents,
        .HasDebugPanel = _setup.HasDebugPanel,
        .Now = _now});
    static_cast<SimulatedDevice&>(_client->Get<Device>()).IsConnected = _hasNetwork;
    _pilot.emplace(*_client);
    _pilot->FramePassed = [this] { OnFrame(); };
    // A player from before a change of bundles would be asked at once whether to download them.
    _client->Get<AssetBundleManager>().BYPASS_POPUP = _setup.HasAll;
    _client->Get<Scenes>().Load("Front");
    size_t early = _setup.HasDebugPanel ? 1 : 0;  // its button is there before the title
    _pilot->WaitUntil([this, early] { return _pilot->Targets().size() > early; });
}

// Past all that is asked and shown only once.
void Hand::OpenMenu() {
    auto& settings = _client->Get<LocalSettingsUtility>();
    auto& signals = _client->Get<SignalManager>();
    _client->Get<SpecialOfferManager>().IsHeldBack = true;
    if (!_pilot->WaitFor("Main/Title")) throw std::runtime_error("The title doesn't come");
    if (!_client->Get<LoginManager>().HasPlayerId()) _client->Get<LoginManager>().SkipLogin();
    if (!_pilot->WaitUntil([&] { return signals.IsInHistory<AllLoadDoneSignal>(); }, 60))
        throw std::runtime_error("The player can't be loaded");
    settings.SaveTutorial(100);
    settings.SaveTermOfService("agreed");
    settings.SaveDate("EVENT_OFFER_COOLDOWN_" + _client->Get<PlayerDataManager>().PlayerId(), DateTime::Max());
    _client->Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
    _client->Get<Scenes>().Load("Main");
    if (!_pilot->WaitFor("Campaign/Screen")) throw std::runtime_error("The main menu doesn't come");
    _pilot->Wait(1);
}

bool Hand::HasClientEnded() const {
    return _client->Get<Lifecycle>().IsQuitting() || static_cast<SimulatedDevice&>(_client->Get<Device>()).Restarts > 0;
}

void Hand::OnFrame() {
    _now = _client->Get<Clock>().UtcNow();
    _serverTicks = (_now + _serverAhead).Ticks;
    if (!_film.empty() && _frames++ % _framesEach == 0)
        _pilot->SavePicture(Format("{}/{:04}.png", _film, _frames / _framesEach));
}

bool Hand::Do(std::string_view line) {
    size_t end = std::min(line.find(' '), line.size());
    std::string_view name = line.substr(0, end);
    std::string rest(line.substr(std::min(line.find_first_not_of(' ', end), line.size())));
    std::string answer = Format("no: \"{}\" is no command", name);
    for (const Command& command : Commands)
        if (command.Name == name) answer = (this->*command.Run)(rest);
    if (!answer.starts_with("no:")) answer = "ok" + (answer.empty() ? "" : " " + answer);
    if (!_hasEnded && HasClientEnded()) answer += " (the client has ended itself: restart it)";
    _setup.Say(answer);
    return answer.starts_with("ok");
}

// The shortest end of each path that no other has, with a parent at least; rows of a list are counted.
std::vector<std::string> Hand::Names(const std::vector<Pilot::Target>& targets) const {
    auto count = [&](const std::string& name, auto end) {
        return std::count_if(
            targets.begin(), end, [&](const auto& target) { return Pilot::EndsWith(*target.Object, name); });
    };
    std::vector<std::string> names;
    for (auto target = targets.begin(); target != targets.end(); ++target) {
        std::string name = target->Object->Name;
        for (auto* above = target->Object->Parent(); above; above = above->Parent()) {
            name = above->Name + "/" + name;
            if (count(name, targets.end()) == 1) break;
        }
        if (count(name, targets.end()) > 1) {
            name = ShortPath(*target->Object);
            name += Format("#{}", count(name, target) + 1);
        }
        names.push_back(name);
    }
    return names;
}

std::string Hand::Look(const std::string& word) {
    auto targets = _pilot->Targets();
    auto names = Names(targets);
    for (size_t i = 0; i < targets.size(); ++i) {
        std::string line = names[i] + StateOf(*targets[i].Object) + (targets[i].IsTapped ? "" : " (to drag)") +
                           (targets[i].IsTapped ? Quote(TextOn(*targets[i].Object)) : "");
        if (line.find(word) != line.npos) _setup.Say("  " + line);
    }
    Scene* scene = _client->Get<Scenes>().Active();
    return "in " + (scene ? scene->Name() : "no scene");
}

std::string Hand::Read(const std::string& word) {
    for (const Ref<Text>& text : _pilot->Texts()) {
        std::string line = ShortPath(text->Object()) + Quote(WithoutTags(text->Value()));
        if (line.find(word) != line.npos) _setup.Say("  " + line);
    }
    return "";
}

std::optional<Vector2> Hand::Find(std::string_view widget, double seconds) {
    Vector2 place;
    if (std::sscanf(std::string(widget).c_str(), "%f,%f", &place.X, &place.Y) == 2) return place;
    size_t mark = widget.rfind('#');
    int number = mark == widget.npos ? 1 : std::atoi(std::string(widget.substr(mark + 1)).c_str());
    std::string_view path = widget.substr(0, mark);
    std::optional<Vector2> found;
    // Looking everywhere takes longer than a frame.
    for (double waited = 0; !found; waited += 0.1) {
        auto targets = _pilot->Targets();
        int count = 0;
        for (const auto& target : targets)
            if (!found && Pilot::EndsWith(*target.Object, path) && ++count == number) found = target.Place;
        for (const auto& target : targets)
            if (!found && TextOn(*target.Object) == widget) found = target.Place;
        if (found || waited >= seconds) break;
        _pilot->Wait(0.1);
    }
    return found;
}

std::string Hand::Tap(const std::string& widget) {
    std::optional<Vector2> place;  // meanwhile it may move
    _pilot->WaitUntil([&] { return !(place = Find(widget)) || !_client->Get<DoubleTap>().IsStray(*place); });
    if (!place) return "no: no finger reaches " + widget;
    _pilot->TapAt(*place);
    return "";
}

std::string Hand::TapTwice(const std::string& widget) {
    auto place = Find(widget);
    if (!place) return "no: no finger reaches " + widget;
    _pilot->TapAt(*place);
    _pilot->TapAt(*place);
    return "";
}

std::string Hand::Drag(const std::string& way) {
    std::istringstream words(way);
    std::string from, to;
    double seconds = 0.3;
    words >> from >> to >> seconds;
    auto start = Find(from), end = to.empty() ? std::nullopt : Find(to);
    if (!start || !end) return "no: no finger reaches " + (start ? to : from);
    _pilot->Drag(*start, *end, seconds > 0 ? seconds : 0.3);
    return "";
}

std::string Hand::Type(const std::string& text) {
    if (!_client->Get<Input>().TypingInto) return "no: no field has been tapped";
    _pilot->Type(text);
    return "";
}

std::string Hand::Press(const std::string& key) {
    static constexpr std::pair<std::string_view, Key> keys[] = {{"enter", Key::Enter}, {"tab", Key::Tab},
        {"erase", Key::Erase}, {"delete", Key::Delete}, {"left", Key::Left}, {"right", Key::Right}, {"home", Key::Home},
        {"end", Key::End}};
    for (auto [name, pressed] : keys) {
        if (name != key) continue;
        _client->Get<Input>().Press(pressed);
        _pilot->Wait(1 / 60.0);
        return "";
    }
    return "no: keys are enter, tab, erase, delete, left, right, home, end";
}

std::string Hand::Back(const std::string&) {
    _pilot->PressBack();
    return "";
}

std::string Hand::Wait(const std::string& what) {
    char* end = nullptr;
    double seconds = std::strtod(what.c_str(), &end);
    if (end != what.c_str() && !*end) {
        _pilot->Wait(seconds);
        return "";
    }
    return what.empty() || !Find(what, 60) ? "no: " + what + " doesn't come" : "";
}

std::string Hand::Picture(const std::string& file) {
    if (file.empty()) return "no: it needs a file";
    try {
        _pilot->SavePicture(file);
        return file;
    } catch (const std::exception& failure) {
        return std::string("no: ") + failure.what();
    }
}

std::string Hand::Film(const std::string& rest) {
    if (rest.empty() || rest == "end") {
        if (_film.empty()) return "no: none is being made";
        return Format("{} pictures in {}", (_frames + _framesEach - 1) / _framesEach, std::exchange(_film, {}));
    }
    std::istringstream words(rest);
    int perSecond = 10;
    words >> _film >> perSecond;
    _framesEach = 60 / std::clamp(perSecond, 1, 60);
    _frames = 0;
    std::error_code problem;
    std::filesystem::create_directories(_film, problem);
    return problem ? "no: " + std::exchange(_film, {}) + " can't be made" : "";
}

std::string Hand::SetMood(const std::string& rest) {
    using Server::Mood;
    static constexpr std::pair<std::string_view, Mood> moods[] = {{"fine", Mood::Fine}, {"slow", Mood::Slow},
        {"silent", Mood::Silent}, {"refusing", Mood::Refusing}, {"barred", Mood::Barred}, {"cut", Mood::Cut},
        {"nonsense", Mood::Nonsense}};
    std::istringstream words(rest);
    std::string wanted;
    int requests = -1;
    words >> wanted >> requests;
    if (!words) requests = -1;
    for (auto [name, mood] : moods) {
        if (name != wanted) continue;
        _game->SetMood(mood, requests);
        return "";
    }
    return "no: the server can be fine, slow, silent, refusing, barred, cut, nonsense";
}

std::string Hand::SetMaintenance(const std::string& rest) {
    std::istringstream words(rest);
    std::string start, length = "1h";
    words >> start >> length;
    if (start == "off") {
        _game->SetMaintenance({}, {});
        return "";
    }
    auto until = ReadSpan(start), span = ReadSpan(length);
    if (!until || !span) return "no: it wants the time until then and its length, such as 90m 1h, or \"off\"";
    DateTime at = DateTime{_serverTicks} + *until;
    _game->SetMaintenance(at, *span);
    return Format("from {} to {}", at.ToText(), (at + *span).ToText());
}

std::string Hand::SetNetwork(const std::string& state) {
    if (state != "on" && state != "off") return "no: the network can be on or off";
    static_cast<SimulatedDevice&>(_client->Get<Device>()).IsConnected = _hasNetwork = state == "on";
    return "";
}

std::string Hand::Later(const std::string& rest) {
    std::istringstream words(rest);
    std::string amount, whose;
    words >> amount >> whose;
    auto span = ReadSpan(amount);
    if (!span || !(whose.empty() || whose == "client" || whose == "server"))
        return "no: it wants a time such as 90s, 5m, 8h or 2d, and perhaps \"client\" or \"server\"";
    auto& clock = static_cast<ManualClock&>(_client->Get<Clock>());
    if (whose.empty()) clock.Advance(*span);
    // As if somebody had set the device's clock.
    if (whose == "client") clock.Start = clock.Start + *span;
    if (whose == "client") _serverAhead = _serverAhead - *span;
    if (whose == "server") _serverAhead = _serverAhead + *span;
    _pilot->Wait(1 / 60.0);
    return Format("client {}, server {}", _now.ToText(), DateTime{_serverTicks}.ToText());
}

std::string Hand::Restart(const std::string&) {
    Start();
    return "";
}

std::string Hand::End(const std::string&) {
    _hasEnded = true;
    return "";
}
