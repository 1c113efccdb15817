#include "shell/hub/HubInstaller.h"

#include "battle/view/BattleInstaller.h"
#include "quests/events/EventEntrances.h"
#include "quests/gifts/GiftManager.h"
#include "shell/hub/HubFeatures.h"
#include "shell/hub/TutorialMenuController.h"

namespace ZVK {

void InstallMain(Container& container) {
    container.Bind<HubFeatures>();
    container.Bind<EventEntrances>();
    container.Bind<GiftManager>();
    container.Bind<TutorialMenuController>();
    Battle::InstallMiniBattle(container);
}

}  // namespace ZVK
