/*
 * Describes the integrations to the engine: the services to bind, the components that can be
 * created, and the gallery pages that show them. IntegrationsModule hands all three over in one
 * record. The rest is private to this source, so a new service, component or page must be entered
 * in its list here to be part of the module.
 */
#include "foundation/Module.h"

#include "engine/Layouts.h"
#include "integrations/Tester.h"
#include "integrations/debug/DebugDefault.h"
#include "integrations/debug/DebugExample.h"
#include "integrations/debug/DebugPanel.h"
#include "integrations/debug/DebugPluginIntegrator.h"
#include "integrations/kelv/APIManager.h"
#include "integrations/kelv/DeepLink.h"
#include "integrations/kelv/DeviceIdentity.h"
#include "integrations/kelv/FileLocalPrefs.h"
#include "integrations/kelv/KelvImplementationExample.h"
#include "integrations/kelv/KelvIntegrator.h"
#include "integrations/kelv/KelvSDK.h"
#include "integrations/kelv/Logger.h"
#include "integrations/kelv/RecordEvent.h"
#include "integrations/kelv/RemoteConfig.h"
#include "integrations/kelv/Settings.h"

namespace ZVK {

namespace {

// Holds the addresses of the Info functions, not their results, so listing a component here
// doesn't yet call any of its code.
constexpr const Engine::ComponentInfo& (*components[])() = {
    &Kelv::KelvImplementationExample::Info,
    &QXT::DebugButton::Info,
    &QXT::DebugDropdown::Info,
    &QXT::DebugExample::Info,
    &QXT::DebugImageViewer::Info,
    &QXT::DebugInput::Info,
    &QXT::DebugInspector::Info,
    &QXT::DebugPanel::Info,
    &QXT::DebugPluginIntegrator::Info,
    &QXT::DebugProfiler::Info,
    &QXT::DebugShowButton::Info,
    &QXT::DebugSlider::Info,
    &QXT::DebugToggle::Info,
    &QXT::Tester::Info,
};

void InstallServices(Engine::Container& container) {
    container.Bind<Kelv::APIManager>();
    // Bound with IfNotBound, as FileLocalPrefs is below, so the order against other bindings of
    // the same service matters, unlike a plain Bind.
    container.Bind<Kelv::DeepLink>().IfNotBound();
    container.Bind<Kelv::DeviceIdentity>();
    container.Bind<Kelv::FileLocalPrefs>().IfNotBound();
    container.Bind<Kelv::KelvSDK>();
    container.Bind<Kelv::Logger>();
    container.Bind<Kelv::RecordEvent>();
    container.Bind<Kelv::RemoteConfig>();
    container.Bind<Kelv::Settings>();
    container.Bind<QXT::KelvIntegrator>();
}

void ShowKelv(Engine::Pilot& pilot, Engine::SceneObject& stage) {
    pilot.Client().Get<Engine::Layouts>().Build("gallery/kelv", stage);
}

// The panel with a row of every kind. Its home tab has only what is added here.
void ShowDebug(Engine::Pilot& pilot, Engine::SceneObject& stage) {
    // The debug manager puts its panel on the stage before the default rows are added.
    pilot.Client().Get<QXT::DebugManager>().ShowOn(stage);
    pilot.Client().Get<QXT::DebugDefault>().Init();
    pilot.Wait(0.1);
    // Takes for granted that a panel is below the stage by now, which is why the search comes
    // after ShowOn and the wait.
    auto panel = stage.GetAllBelow<QXT::DebugPanel>().at(0);
    panel->Show(true);
    panel->GoToTab("Example/Debug/State");
}

// The name of a page needn't match its function: "analytics" builds the "gallery/kelv" layout.
constexpr GalleryPage pages[] = {{"analytics", &ShowKelv}, {"debug", &ShowDebug}};

}  // namespace

// Designated initialisers must follow the order in which Module declares its fields; fields not
// named here keep their defaults.
Module IntegrationsModule() { return {.Game = InstallServices, .Components = components, .Pages = {pages}}; }

}  // namespace ZVK
