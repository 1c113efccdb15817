#include "shell/GameInstaller.h"

#include "bundles/AssetBundleLoader.h"
#include "data/campaign/CampaignDataManager.h"
#include "data/campaign/ChronicleDataManager.h"
#include "data/errands/ErrandDataManager.h"
#include "data/events/CommunityQuestDataManager.h"
#include "data/events/EventDataManager.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/items/ItemCollectionService.h"
#include "data/items/ItemDataLibrary.h"
#include "data/mudras/Mudras.h"
#include "data/player/DailyBonusDataManager.h"
#include "data/player/DailyRenewal.h"
#include "data/player/KelvAnalyticDataManager.h"
#include "data/player/Landing.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerLevelUpManager.h"
#include "data/player/PlayerMemory.h"
#include "data/player/PlayerOffers.h"
#include "data/player/PlayerProgress.h"
#include "data/player/PlayerTasks.h"
#include "data/quests/QuestDataManager.h"
#include "data/requests/NewDayListener.h"
#include "data/requests/RequestManagers.h"
#include "data/requests/RequestRetryManager.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/Content.h"
#include "foundation/AudioManager.h"
#include "foundation/AudioSignalListener.h"
#include "foundation/CustomErrorReportManager.h"
#include "foundation/GameClock.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/LocalizationManager.h"
#include "foundation/SceneComponents.h"
#include "foundation/Scheduler.h"
#include "foundation/StringCollectionManager.h"
#include "foundation/StringCollectionService.h"
#include "foundation/TimeMarkerTool.h"
#include "foundation/UiLayerSaverService.h"
#include "integrations/AppsflyerIntegrator.h"
#include "integrations/ConnectivityManager.h"
#include "integrations/DebugManager.h"
#include "integrations/DebugRows.h"
#include "integrations/DeviceManager.h"
#include "integrations/ErrorManager.h"
#include "integrations/FacebookIntegrator.h"
#include "integrations/FirebaseIntegrator.h"
#include "integrations/GeneralCoroutine.h"
#include "integrations/NotificationManager.h"
#include "integrations/account/AccountManager.h"
#include "integrations/account/QuarnAccountImplementor.h"
#include "integrations/account/SocialAccountImplementors.h"
#include "integrations/account/TrialAccountNative.h"
#include "integrations/advertisement/AdmobIntegrator.h"
#include "integrations/advertisement/AdvertisementManager.h"
#include "integrations/advertisement/AdvertisementProgress.h"
#include "integrations/advertisement/TrialAdNetwork.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "integrations/analytics/ApplicationUsageTimeManager.h"
#include "integrations/analytics/FunnelDataManager.h"
#include "integrations/debug/DebugDefault.h"
#include "integrations/debug/DebugFactory.h"
#include "integrations/debug/NotificationDebug.h"
#include "integrations/debug/ServiceExamples.h"
#include "integrations/remote/RemoteConfigDataHandler.h"
#include "integrations/remote/RemoteDataManager.h"
#include "integrations/share/ShareManager.h"
#include "records/UrlPresets.h"
#include "shell/Modules.h"
#include "shell/adverts/AdvertisementManager.h"
#include "shell/front/FrontController.h"
#include "shell/notifications/NotificationManager.h"
#include "simulation/SkillDataLibrary.h"

namespace ZVK {

namespace {

void InstallHelperClasses(Container& container) {
    container.Bind<SignalManager>();
    container.Bind<UiLayerSaverService, IUiLayerSaverService>().Eager();
    container.Bind<LocalizationManager>();
    container.Bind<StringCollectionService, IStringCollectionService>();
    container.Bind<StringCollectionManager, IStringCollection>();
}

void InstallUtilities(Container& container) {
    container.Bind<Scheduler>().Eager();
    container.Bind<GameClock>();
    container.Bind<TimeMarkerTool>();
    container.Bind<LocalSettingsUtility>();
    container.Bind<ApplicationUsageTimeManager>();
    container.Bind<TabletHandler>();
    container.Bind<NewDayListener>();
    container.Bind<CustomErrorReportManager>();
}

void InstallFramework(Container& container) {
    auto app = std::make_shared<const QXT::AppConfig>(QXT::AppConfig::Load(*container.Find<Content>()));
    container.BindInstance<const QXT::AppConfig>(std::move(app)).IfNotBound();
    container.Bind<QXT::CoroutineHelper>();
    container.Bind<QXT::GeneralCoroutine>();
    container.Bind<QXT::DeviceManager>();
    container.Bind<QXT::DebugFactory>();
    container.Bind<QXT::DebugManager>().IfNotBound();
    container.Bind<QXT::DebugDefault>();
    container.Bind<QXT::ConnectivityManager>();
    container.Bind<QXT::DebugRows>();
    container.Bind<QXT::NotificationDebug>();
    container.Bind<QXT::ServiceExamples>();
    container.Bind<QXT::FirebaseIntegrator>();
    container.Bind<QXT::FacebookIntegrator>();
    container.Bind<QXT::AppsflyerIntegrator>();
    container.Bind<QXT::ErrorManager, IErrorManager>();
    container.Bind<QXT::RemoteDataManager>();
    BindPreset<NotificationPreset>(container, "presets/notifications");
    container.Bind<QXT::DesktopNotifications, QXT::LocalNotificationIntegrator>().IfNotBound();
    container.Bind<QXT::FirebasePushNotificationIntegrator, QXT::PushNotificationIntegrator>();
    container.Bind<QXT::NotificationManager>();
    container.Bind<QXT::DesktopShare, QXT::ShareNative>().InterfacesOnly().IfNotBound();
    container.Bind<QXT::ShareManager>();
    container.Bind<QXT::TrialAccountNative, Quarn::Account::Sdk::IAccountNative>().InterfacesOnly().IfNotBound();
    container.Bind<Quarn::Account::Sdk::QuarnAccount>();
    container.Bind<QXT::QuarnAccountIntegrator>();
    container.Bind<QXT::QuarnAccountImplementor, QXT::AccountImplementor>().InterfacesOnly().IfNotBound();
    container.Bind<QXT::TrialSocialNetwork, QXT::ISocialNetwork>().InterfacesOnly().IfNotBound();
    container.Bind<QXT::FacebookAccountImplementor>();
    container.Bind<QXT::GooglePlayAccountImplementor>();
    container.Bind<QXT::AccountManager>();
    container.Bind<RemoteConfigDataHandler>();
}

void InstallAdvertisement(Container& container) {
    using namespace QXT::Advertisement;
    container.Bind<TrialAdNetwork, IAdNetwork>().InterfacesOnly().IfNotBound();
    container.Bind<AdmobIntegrator>();
    container.Bind<AdvertisementProgress>();
    container.Bind<AdvertisementTracker>();
    container.Bind<QXT::Advertisement::AdvertisementManager>();
    container.Bind<ZVK::Advertisement::AdvertisementManager, IAdvertisementState, IRewardedVideos>();
}

void InstallBundles(Container& container) {
    container.Bind<BundleCache>().IfNotBound();
    container.Bind<AssetBundleManager>();
    container.Bind<AssetBundleWorker>();
    container.Bind<AssetBundleLoader>();
    container.Bind<BundleSpriteLoader, ISpriteLoader>();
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
    container.Bind<HeroSpriteManager>();
    container.Bind<Hero::FrontDetailBuilder>();
    container.Bind<Hero::FrontDetailEquiper>();
    BindPreset<ItemCollectionPreset>(container, "presets/item-collection");
    container.Bind<ItemCollectionService>();
    container.Bind<Item::ItemDataLibrary, IItemCatalogue>();
    container.Bind<Item::MudraLibrary>();
    BindPreset<Shared::MudraConditions>(container, "presets/mudra");
    container.Bind<CampaignDataManager>();
    container.Bind<ChronicleDataManager>();
    container.Bind<ErrandDataManager>();
    container.Bind<QuestDataManager>();
    container.Bind<CommunityQuestDataManager>();
    container.Bind<EventDataManager>();
}

void InstallPlayer(Container& container) {
    container.Bind<PlayerLevelUpManager>();  // hears of replies before their callers do
    container.Bind<PlayerDataManager>();
    container.Bind<PlayerHeroes>();
    container.Bind<PlayerBag>();
    container.Bind<PlayerProgress>();
    container.Bind<PlayerTasks>();
    container.Bind<PlayerOffers>();
    container.Bind<PlayerMemory>();
    container.Bind<Landing>();
    container.Bind<PlayerDataCorrection>();
    container.Bind<DailyRenewal>();
    container.Bind<DailyBonusDataManager>();
}

void InstallAnalytics(Container& container) {
    container.Bind<QXT::AnalyticManager>();
    container.Bind<AnalyticDataManager>();
    container.Bind<FunnelDataManager>();
    container.Bind<KelvAnalyticDataManager>();
}

void InstallTutorial(Container& container) {
    BindPreset<TutorialDataPreset>(container, "presets/tutorial");
    container.Bind<TutorialManager, ITutorialState>();
}

// All others have 0. Hooks run by it, lowest first.
void SetExecutionOrder(Container& container) {
    container.SetPriority<RemoteConfigDataHandler>(-100);
    container.SetPriority<RequestRetryManager>(-98);
    container.SetPriority<Notification::NotificationManager>(-83);
    container.SetPriority<Advertisement::AdvertisementManager>(-82);
    container.SetPriority<Scheduler>(-81);
    container.SetPriority<Hero::HeroDataLibrary>(-79);
    container.SetPriority<PlayerDataManager>(-76);
    container.SetPriority<CampaignDataManager>(-75);
    container.SetPriority<Item::ItemDataLibrary>(-74);
    container.SetPriority<SignalManager>(1000);  // delivers at the very end of a frame
}

}  // namespace

void InstallFront(Container& container) { container.Bind<FrontController>(); }

void InstallGame(Container& container) {
    InstallHelperClasses(container);
    InstallUtilities(container);
    InstallFramework(container);
    InstallAdvertisement(container);
    InstallBundles(container);
    InstallAudio(container);
    InstallRequests(container);
    InstallCatalogues(container);
    InstallPlayer(container);
    InstallAnalytics(container);
    InstallTutorial(container);
    for (const Module& module : AllModules())
        if (module.Game) module.Game(container);
    SetExecutionOrder(container);
}

}  // namespace ZVK
