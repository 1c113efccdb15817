#pragma once

#include "engine/Application.h"
#include "engine/DateTime.h"

#include <memory>
#include <optional>
#include <string>

namespace ZVK {

// The whole client on a given device: what the program, the tour, the gallery and the tests all start.
struct ClientSetup {
    std::shared_ptr<Engine::Graphics> Device;
    std::string Assets;                        // the folder of the project's own content
    std::string Content;                       // the folder of what the build made from the art packages
    std::string Data;                          // the folder of the player's own settings; none where nobody plays
    std::string Server = {};                   // the game server's address; that of the players when empty
    bool IsRehearsing = false;                 // though it keeps data, as `Application::Setup` has it
    bool SendsEvents = false;                  // to analytics and crash reporting, as players' clients do
    bool HasDebugPanel = false;                // for developers
    bool ShowsNotifications = false;           // on the desktop, as players' clients do, too
    std::string Url = {};                      // by which somebody opened it, for analytics
    std::optional<Engine::DateTime> Now = {};  // where the clock goes by the frames
};
std::unique_ptr<Engine::Application> MakeClient(const ClientSetup& setup);

// The last frames, once the player has left: as before any pause, what waits is sent, and gets up to two seconds.
void FinishRequests(Engine::Application& client);

}  // namespace ZVK
