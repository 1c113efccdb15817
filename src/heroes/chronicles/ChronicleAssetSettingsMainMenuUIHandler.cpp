#include "heroes/chronicles/ChronicleAssetSettingsMainMenuUIHandler.h"

#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"

namespace ZVK {

DEFINE_COMPONENT(ChronicleAssetSettingsMainMenuUIHandler,
    FIELDS(_chronicleBannerPanel, _mudraBannerPanel, _chronicleBannerButton, _mudraBannerButton, _backButtons),
    EVENTS())

void ChronicleAssetSettingsMainMenuUIHandler::OnCreate() {
    _chronicleBannerButton->Clicked.Add(On([this] { Show(_chronicleBannerPanel.get()); }));
    _mudraBannerButton->Clicked.Add(On([this] { Show(_mudraBannerPanel.get()); }));
    for (const auto& button : _backButtons)
        button->Clicked.Add(On([this] { _signalManager->Fire(BackToChronicleSettingsMainMenu()); }));
    _signalManager->Subscribe<BackToChronicleSettingsMainMenu>(this, [this] { Show(&Object()); });
}

void ChronicleAssetSettingsMainMenuUIHandler::Show(const SceneObject* shown) {
    for (SceneObject* part : {&Object(), _chronicleBannerPanel.get(), _mudraBannerPanel.get()})
        part->SetActive(part == shown);
}

}  // namespace ZVK
