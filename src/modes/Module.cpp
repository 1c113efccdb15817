#include "foundation/Module.h"

#include "modes/episodes/EpisodeDataManager.h"
#include "modes/episodes/EpisodeMenuUiHandler.h"
#include "modes/episodes/EpisodePages.h"
#include "modes/episodes/EpisodeViews.h"

namespace ZVK {

namespace {

using namespace Engine;

constexpr const Engine::ComponentInfo& (*components[])() = {
    &ChronicleView::Info,
    &EpisodeMenuUiHandler::Info,
    &EpisodeView::Info,
    &SubEpisodeView::Info,
};

void InstallServices(Container& container) { container.Bind<EpisodeDataManager>(); }

}  // namespace

Module ModesModule() {
    return {
        .Game = InstallServices,
        .Components = components,
        .Pages = {EpisodePages()},
    };
}

}  // namespace ZVK
