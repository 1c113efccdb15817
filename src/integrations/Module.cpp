#include "foundation/Module.h"

#include "engine/Layouts.h"
#include "integrations/Tester.h"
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

constexpr const Engine::ComponentInfo& (*components[])() = {
    &Kelv::KelvImplementationExample::Info,
    &QXT::Tester::Info,
};

void InstallServices(Engine::Container& container) {
    container.Bind<Kelv::APIManager>();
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

constexpr GalleryPage pages[] = {{"analytics", &ShowKelv}};

}  // namespace

Module IntegrationsModule() { return {.Game = InstallServices, .Components = components, .Pages = {pages}}; }

}  // namespace ZVK
