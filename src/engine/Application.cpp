#include "engine/Application.h"

#include "engine/Animator.h"
#include "engine/Clock.h"
#include "engine/Components.h"
#include "engine/Content.h"
#include "engine/Device.h"
#include "engine/Display.h"
#include "engine/DoubleTap.h"
#include "engine/Http.h"
#include "engine/Input.h"
#include "engine/Json.h"
#include "engine/Layouts.h"
#include "engine/Lifecycle.h"
#include "engine/Log.h"
#include "engine/Pictures.h"
#include "engine/Pointer.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/Settings.h"
#include "engine/Sound.h"
#include "engine/Theme.h"
#include "engine/Time.h"
#include "engine/Tweens.h"
#include "engine/World.h"

namespace Engine {

namespace {

void BindOutside(Container& container, const std::string& dataFolder, bool isRehearsing) {
    if (dataFolder.empty()) {
        container.Bind<Settings>();
        container.Bind<ProtectedSettings>();
    } else {
        container.Bind<Settings>([dataFolder] { return std::make_unique<Settings>(dataFolder); });
        container.Bind<ProtectedSettings>([dataFolder] { return std::make_unique<ProtectedSettings>(dataFolder); });
    }
    if (dataFolder.empty() || isRehearsing) {
        container.Bind<ManualClock, Clock>();
        container.Bind<SimulatedDevice, Device>();
    } else {
        container.Bind<Clock>();
        container.Bind<LinuxDevice, Device>();
    }
    container.Bind<Http>();
    container.Bind<Sound>();
}

}  // namespace

Application::Application(Setup setup) : _container(std::make_shared<Container>()) {
    Container::Scope scope(_container.get());
    auto folders = std::move(setup.ContentFolders);
    _container->Bind<Content>([folders] { return std::make_unique<Content>(folders); });
    _container->BindInstance(setup.Device);
    _container->Bind<Theme>();
    _container->Bind<Pictures>();
    _container->Bind<Layouts>();
    _container->Bind<Time>();
    _container->Bind<RoutineRunner>();
    _container->Bind<Tweens>();
    _container->Bind<Animations>();
    _container->Bind<World>();
    _container->Bind<Screen>();
    _container->Bind<Display>();
    _container->Bind<Pointer>();
    _container->Bind<DoubleTap>();
    _container->Bind<Input>();
    _container->Bind<Lifecycle>();
    BindOutside(*_container, setup.DataFolder, setup.IsRehearsing);
    _container->Bind<Scenes>();
    if (setup.Install) setup.Install(*_container);

    auto& scenes = Get<Scenes>();
    auto& screen = Get<Screen>();
    screen.SetCanvas(setup.Device->Screen());

    JsonReading how{.Warn = [](std::string_view problem) { Log::Error("theme.json: {}", problem); }, .IsContent = true};
    if (auto theme = Get<Content>().Read("theme.json")) ReadJson(*theme, *Theme::Record().Type, &Get<Theme>(), how);
    auto& pictures = Get<Pictures>();
    pictures.SetSharpness(screen.PixelsPerUnit());
    pictures.AddIndex("pictures.json");
    pictures.AddIndex("baked/pictures.json");
    auto& layouts = Get<Layouts>();
    layouts.AddComponents(EngineComponents());
    if (setup.AddTables) setup.AddTables(layouts);

    try {
        _container->CreateServices();
        _container->RunInitialize();
    } catch (...) {
        scenes.EndAll();
        throw;
    }
}

Application::~Application() { Get<Scenes>().EndAll(); }

void Application::Frame(double seconds) {
    auto& time = Get<Time>();
    ++time.Frame;
    time.UnscaledDelta = static_cast<float>(seconds);
    time.UnscaledNow += seconds;
    time.Delta = static_cast<float>(seconds) * time.Scale;
    time.Now += static_cast<double>(time.Delta);

    auto& scenes = Get<Scenes>();
    scenes.RunLoads();
    // After a long pause the steps that were missed aren't all made up for.
    _fixedTime = std::min(_fixedTime + static_cast<double>(time.Delta), 10.0 * static_cast<double>(Time::FixedStep));
    for (; _fixedTime >= static_cast<double>(Time::FixedStep); _fixedTime -= static_cast<double>(Time::FixedStep))
        scenes.RunFixedUpdates();
    scenes.RunTicks();
    scenes.RunUpdates();
    Get<RoutineRunner>().RunFrame();
    Get<Tweens>().RunFrame();
    Get<Animations>().RunFrame();
    scenes.RunLateUpdates();
    scenes.RunLateTicks();
    Get<Animations>().RunLate();

    Get<Graphics>().Screen().Clear({0, 0, 0, 1});
    Get<Screen>().Draw();
    Get<RoutineRunner>().RunEndOfFrame();
    Get<Graphics>().Present();
    scenes.RunDestroy();
    Get<Input>().EndFrame();
}

void Application::Run(double seconds, double step) {
    const auto& time = Get<Time>();
    for (double end = time.UnscaledNow + seconds - step / 2; time.UnscaledNow < end;) Frame(step);
}

}  // namespace Engine
