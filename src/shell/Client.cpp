#include "shell/Client.h"

#include "bundles/BundleCache.h"
#include "data/requests/HttpRequestWorker.h"
#include "engine/Clock.h"
#include "engine/Content.h"
#include "engine/Layouts.h"
#include "engine/Lifecycle.h"
#include "foundation/DebugManager.h"
#include "integrations/AppConfig.h"
#include "integrations/DebugManager.h"
#include "integrations/ShownNotifications.h"
#include "integrations/analytics/VendorImplementors.h"
#include "integrations/kelv/DeepLink.h"
#include "integrations/kelv/FileLocalPrefs.h"
#include "integrations/kelv/RecordEvent.h"
#include "integrations/share/ShareManager.h"
#include "records/Records.h"
#include "records/UrlPresets.h"
#include "shell/GameInstaller.h"
#include "shell/Modules.h"
#include "story/novel/VnCommands.h"

#include <chrono>
#include <filesystem>
#include <stdexcept>
#include <thread>

namespace ZVK {

static void BindShownNotifications(Engine::Container& container) {
    container
        .Bind<QXT::DesktopNotifications, QXT::LocalNotificationIntegrator>([] {
            return std::make_unique<QXT::ShownNotifications>(
                std::vector<std::string>{"notify-send", "--app-name=Six Lanterns", "--"});
        })
        .Eager();
}

static void Install(Engine::Container& container, const ClientSetup& setup) {
    if (auto clock = container.Find<Engine::ManualClock>(); clock && setup.Now) clock->Start = *setup.Now;
    if (!setup.Server.empty()) {
        auto urls = container.Find<Engine::Content>()->Load<ServerUrlPreset>("presets/server");
        if (urls)
            container.BindInstance<const ServerUrlPreset>(std::make_shared<ServerUrlPreset>(urls->At(setup.Server)));
        // Who has a server of his own tries something out: nobody should count him among the players.
        auto app = QXT::AppConfig::Load(*container.Find<Engine::Content>());
        app.ENVIRONMENT = QXT::Environment::Sandbox;
        container.BindInstance<const QXT::AppConfig>(std::make_shared<QXT::AppConfig>(app));
    }
    if (const std::string& data = setup.Data; !data.empty()) {
        container.Bind<BundleCache>([data] { return std::make_unique<BundleCache>(data + "/bundles"); });
        container
            .Bind<QXT::DesktopShare, QXT::ShareNative>([data] { return std::make_unique<QXT::DesktopShare>(data); })
            .InterfacesOnly();
        container.Bind<Kelv::FileLocalPrefs>([data] { return std::make_unique<Kelv::FileLocalPrefs>(data); });
    }
    container.Bind<Kelv::DeepLink>([url = setup.Url] { return std::make_unique<Kelv::DeepLink>(url); });
    container.Bind<QXT::DebugManager>(
        [hasPanel = setup.HasDebugPanel] { return std::make_unique<QXT::DebugManager>(hasPanel); });
    if (setup.SendsEvents) QXT::InstallVendors(container, setup.Data);
    if (setup.ShowsNotifications) BindShownNotifications(container);
    InstallGame(container);
    container.Bind<DebugManager>().Eager();
}

std::unique_ptr<Engine::Application> MakeClient(const ClientSetup& setup) {
    if (!std::filesystem::exists(setup.Assets + "/presets"))
        throw std::runtime_error("The game's content isn't in " + setup.Assets);
    AddRecords();
    AddStoryCommands();
    return std::make_unique<Engine::Application>(Engine::Application::Setup{
        .Device = setup.Device,
        .ContentFolders = {setup.Assets, setup.Content},
        .DataFolder = setup.Data,
        .IsRehearsing = setup.IsRehearsing,
        .Install = [&setup](Engine::Container& container) { Install(container, setup); },
        .AddTables =
            [](Engine::Layouts& layouts) {
                layouts.AddInstaller("FrontInstaller", InstallFront);
                AddModules(layouts);
            },
    });
}

void FinishRequests(Engine::Application& client) {
    using Clock = std::chrono::steady_clock;
    client.Get<Engine::Lifecycle>().Paused(true);
    auto& worker = client.Get<HttpRequestWorker>();
    auto& events = client.Get<Kelv::RecordEvent>();
    constexpr int farewell = 12;  // frames, in which the events of this moment come up
    const auto now = Clock::now(), end = now + std::chrono::seconds(2), endOfEvents = now + std::chrono::seconds(1);
    auto isBusy = [&] { return worker.IsBusy() || (events.IsBusy() && Clock::now() < endOfEvents); };
    for (int frames = 0; (frames < farewell || isBusy()) && Clock::now() < end; ++frames) {
        client.Frame(0.01);
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
}

}  // namespace ZVK
