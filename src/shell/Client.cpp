#include "shell/Client.h"

#include "data/Records.h"
#include "engine/Layouts.h"
#include "foundation/Components.h"
#include "foundation/DebugManager.h"
#include "shell/Components.h"
#include "shell/GameInstaller.h"

namespace ZVK {

std::unique_ptr<Engine::Application> MakeClient(const ClientSetup& setup) {
    AddRecords();
    return std::make_unique<Engine::Application>(Engine::Application::Setup{
        .Device = setup.Device,
        .ContentFolders = {setup.Assets, setup.Content},
        .DataFolder = setup.Data,
        .Install =
            [](Engine::Container& container) {
                InstallGame(container);
                container.Bind<DebugManager>().Eager();
            },
        .AddTables =
            [](Engine::Layouts& layouts) {
                layouts.AddComponents(FoundationComponents());
                layouts.AddComponents(ShellComponents());
            },
    });
}

}  // namespace ZVK
