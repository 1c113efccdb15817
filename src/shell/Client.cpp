#include "shell/Client.h"

namespace ZVK {

std::unique_ptr<Engine::Application> MakeClient(const ClientSetup& setup) {
    return std::make_unique<Engine::Application>(Engine::Application::Setup{
        .Device = setup.Device, .ContentFolders = {setup.Assets, setup.Content}, .DataFolder = setup.Data});
}

}  // namespace ZVK
