#include "shell/GameInstaller.h"

#include "battle/SkillDataLibrary.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/items/ItemDataLibrary.h"
#include "data/records/IconPresets.h"
#include "data/records/UrlPresets.h"
#include "data/requests/RequestManagers.h"
#include "engine/Content.h"
#include "foundation/ApplicationUsageTimeManager.h"
#include "foundation/AudioManager.h"
#include "foundation/AudioSignalListener.h"
#include "foundation/CustomErrorReportManager.h"
#include "foundation/IconManager.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/LocalizationManager.h"
#include "foundation/NewDayListener.h"
#include "foundation/SceneComponents.h"
#include "foundation/Scheduler.h"
#include "foundation/StringCollectionService.h"
#include "foundation/TimeMarkerTool.h"
#include "foundation/UiLayerSaverService.h"
#include "framework/DeviceManager.h"

namespace ZVK {

namespace {

// Tests bring their own.
template <class T>
void BindPreset(Container& container, const char* file) {
    container.BindInstance<const T>(container.Find<Content>()->Load<T>(file)).IfNotBound();
}

void InstallHelperClasses(Container& container) {
    container.Bind<SignalManager>();
    container.Bind<UiLayerSaverService, IUiLayerSaverService>().Eager();
    container.Bind<LocalizationManager>();
    container.Bind<StringCollectionService, IStringCollectionService>();
}

void InstallUtilities(Container& container) {
    container.Bind<Scheduler>().Eager();
    container.Bind<TimeMarkerTool>();
    container.Bind<LocalSettingsUtility>();
    container.Bind<ApplicationUsageTimeManager>();
    container.Bind<TabletHandler>();
    container.Bind<NewDayListener>();
    container.Bind<CustomErrorReportManager>();
    container.Bind<QXT::DeviceManager>();
}

void InstallIcons(Container& container) {
    BindPreset<IconPresets>(container, "icons");
    container.Bind<BakedSpriteLoader, ISpriteLoader>();
    container.Bind<IconManager>();
    container.Bind<ShardHelper>();
}

void InstallAudio(Container& container) {
    container.BindInstance(LoadAudioSettings(*container.Find<Content>())).IfNotBound();
    container.Bind<ContentClipLoader, IClipLoader>();
    container.Bind<AudioManager, IAudioManager>();
    container.Bind<AudioSignalListener>().Eager();
}

template <class Library, class Preset>
void BindLibrary(Container& container) {
    container.Bind<Library>([&container] {
        auto library = std::make_unique<Library>();
        library->Load(*container.Find<const Preset>());
        return library;
    });
}

void InstallRequests(Container& container) {
    BindPreset<ServerUrlPreset>(container, "presets/server");
    BindPreset<ExternalUrlPreset>(container, "presets/links");
    InstallRequestManagers(container);
}

void InstallCatalogues(Container& container) {
    BindPreset<AllHeroesPreset>(container, "presets/heroes");
    BindPreset<AllHeroSkinsPreset>(container, "presets/skins");
    auto skills = AllSkillsPreset::LoadFolder(*container.Find<Content>(), "presets/skills");
    container.BindInstance<const AllSkillsPreset>(std::make_shared<const AllSkillsPreset>(std::move(skills)))
        .IfNotBound();
    BindPreset<AllBuffsPreset>(container, "presets/buffs");
    BindLibrary<Battle::SkillDataLibrary, AllSkillsPreset>(container);
    BindLibrary<Battle::BuffDataLibrary, AllBuffsPreset>(container);
    container.Bind<Hero::HeroDataLibrary, IHeroFrontLibrary>();
    container.Bind<Hero::FrontDetailBuilder>();
    container.Bind<Hero::FrontDetailEquiper>();
    container.Bind<Item::ItemDataLibrary, IItemCatalogue>();
}

void SetExecutionOrder(Container& container) {
    container.SetPriority<Scheduler>(-81);
    container.SetPriority<SignalManager>(1000);  // delivers at the very end of a frame
}

}  // namespace

void InstallGame(Container& container) {
    InstallHelperClasses(container);
    InstallUtilities(container);
    InstallIcons(container);
    InstallAudio(container);
    InstallRequests(container);
    InstallCatalogues(container);
    SetExecutionOrder(container);
}

}  // namespace ZVK
