#include "shell/Gallery.h"

#include "bundles/AssetBundleManager.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Animator.h"
#include "engine/Format.h"
#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "engine/Time.h"
#include "engine/widgets/LongList.h"
#include "engine/widgets/Text.h"
#include "foundation/BaseUiHandler.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/StartupSignals.h"
#include "shell/Modules.h"
#include "shell/adverts/TrialVideoUiHandler.h"
#include "shell/front/LoginManager.h"
#include "shell/front/TermsOfServiceUIHandler.h"
#include "shell/front/VersionScreenHandler.h"
#include "shell/scenes/LoadingScreenHandler.h"
#include "shell/scenes/LoadingUiHandler.h"
#include "store/offers/SpecialOfferManager.h"

namespace ZVK {

using namespace Engine;

namespace {

// For screens that look right as their layout has them.
template <const char* Path>
void ShowLayout(Pilot& pilot, SceneObject& stage) {
    pilot.Client().Get<Layouts>().Build(Path, stage);
}
constexpr char drawing[] = "gallery/drawing", widgets[] = "gallery/widgets", fields[] = "gallery/fields",
               lists[] = "gallery/lists", pages[] = "gallery/pages";

void ShowLists(Pilot& pilot, SceneObject& stage) {
    ShowLayout<lists>(pilot, stage);
    auto friends = stage.Find("Lists/Friends/Content")->Get<LongList>();
    friends->SetFill(
        [](SceneObject& row, size_t i) { row.Find("Name")->Get<Text>()->SetValue(Format("Friend {}", i + 1)); });
    friends->SetCount(1000);
}

void ShowWorld(Pilot& pilot, SceneObject& stage) {
    pilot.Client().Get<Layouts>().Build("gallery/world", stage.GetScene().AddRoot("Outside"));
}

void ShowTitle(Pilot& pilot, SceneObject& stage) {
    pilot.Client().Get<LocalSettingsUtility>().SaveTermOfService("agreed");
    pilot.Client().Get<AssetBundleManager>().BYPASS_POPUP = true;  // no longer a new player
    pilot.Client().Get<Layouts>().Build("screens/title", stage);
    pilot.Wait(1.5);
}

void ShowTerms(Pilot& pilot, SceneObject& stage) {
    pilot.Client().Get<Layouts>().Build("popups/terms", stage)->Get<TermsOfServiceUIHandler>()->FadeIn();
}

void ShowOldVersion(Pilot& pilot, SceneObject& stage) {
    pilot.Client().Get<Layouts>().Build("overlays/version", stage)->Get<VersionScreenHandler>()->ShowUpdateClient();
}

void ShowLoading(Pilot& pilot, SceneObject& stage) {
    auto loading = pilot.Client().Get<Layouts>().Build("overlays/loading", stage)->Get<LoadingScreenHandler>();
    loading->EnableLoadingScreen();
    loading->AddLoading();
    SceneObject& bar = *pilot.Client().Get<Layouts>().Build("parts/loading-bar", stage);
    bar.SetPosition({360, 1000});
    bar.Get<LoadingUiHandler>()->SetTargetProgress(1);
}

void ShowLogin(Pilot& pilot, SceneObject& stage) {
    ShowTitle(pilot, stage);
    stage.Find("Title")->Get<Animator>()->Play("Asking");
}

// A sheet of its own: the real one outlives every scene.
void ShowAccount(Pilot& pilot, SceneObject& stage) {
    auto& layouts = pilot.Client().Get<Layouts>();
    layouts.Build("gallery/backdrop", stage);
    layouts.Build("popups/account", stage)->Get<BasePopupUiHandler>()->Show();
}

void ShowTrialVideo(Pilot& pilot, SceneObject& stage) {
    pilot.Client()
        .Get<Layouts>()
        .Build("popups/trial-video", stage)
        ->Get<TrialVideoUiHandler>()
        ->Play(QXT::Advertisement::ShowTrialVideoSignal({&stage, [](QXT::Advertisement::AdProcess) {}}));
    pilot.Wait(1);
}

constexpr GalleryPage shellPages[] = {
    {"drawing", &ShowLayout<drawing>},
    {"widgets", &ShowLayout<widgets>},
    {"fields", &ShowLayout<fields>},
    {"lists", &ShowLists},
    {"pages", &ShowLayout<pages>},
    {"world", &ShowWorld},
    {"title", &ShowTitle},
    {"login", &ShowLogin},
    {"account", &ShowAccount},
    {"trial video", &ShowTrialVideo},
    {"terms", &ShowTerms},
    {"old version", &ShowOldVersion},
    {"loading", &ShowLoading},
};

}  // namespace

GalleryPages ShellPages() { return shellPages; }

std::vector<GalleryPage> AllGalleryPages() {
    std::vector<GalleryPage> all;
    for (const Module& module : AllModules())
        for (GalleryPages pages : module.Pages) all.insert(all.end(), pages.begin(), pages.end());
    return all;
}

bool SignIn(Application& application) {
    application.Get<SpecialOfferManager>().IsHeldBack = true;
    application.Get<Scenes>().Load("Front");
    Pilot pilot(application);
    if (!pilot.WaitFor("Main/Title")) return false;
    application.Get<LoginManager>().SkipLogin();
    if (!pilot.WaitUntil([&] { return application.Get<SignalManager>().IsInHistory<AllLoadDoneSignal>(); }))
        return false;
    // Nobody wants to be offered events now.
    application.Get<LocalSettingsUtility>().SaveDate(
        "EVENT_OFFER_COOLDOWN_" + application.Get<PlayerDataManager>().PlayerId(), DateTime::Max());
    return true;
}

void ShowPage(const GalleryPage& page, Application& application) {
    application.Get<Time>().Scale = 1;  // the page before may have stopped it
    application.Get<Scenes>().Load("Gallery");
    application.Frame(1 / 60.0);
    Pilot pilot(application);
    page.Show(pilot, *application.Get<Scenes>().Active()->Find("Stage"));
    pilot.Wait(1);
}

}  // namespace ZVK
