/*
 * Fills the gallery with sample popups, notices, story screens and the curtain. Each entry of the
 * table at the end pairs a page name with a function that gets a pilot and a stage. Most of these
 * functions build a backdrop and a layout over it through Open, then feed the layout's component
 * with sample data. Popups that differ in nothing but layout and texts share the template Ask.
 */
#include "views/PopupPages.h"

#include "engine/Layouts.h"
#include "engine/widgets/Text.h"
#include "foundation/ChronicleOpeningUIHandler.h"
#include "foundation/StoryNarrationUIHandler.h"
#include "records/Campaign.h"
#include "views/popups/FeatureInformationPopupUIHandler.h"
#include "views/popups/PlainPopups.h"
#include "views/popups/RewardPopups.h"
#include "views/popups/SpecialPopups.h"

namespace ZVK {

using namespace Engine;

namespace {

// Builds the backdrop first and the layout after it on the same stage, then returns the layout's
// component. The object that Build returns for the layout must carry a T, because the result is
// dereferenced at once.
template <class T>
T& Open(Pilot& pilot, SceneObject& stage, std::string_view layout) {
    auto& layouts = pilot.Client().Get<Layouts>();
    layouts.Build("gallery/backdrop", stage);
    return *layouts.Build(layout, stage)->template Get<T>();
}

// A popup as it is for the texts of a group.
template <const char* Layout, const char* Texts>
void Ask(Pilot& pilot, SceneObject& stage) {
    // Both tags go along whatever the group of texts is, so the template needs no case for which
    // text uses which tag.
    Tags tags{{"DownloadSize", "5300"}, {"MaintenanceTime", "14:00"}};
    Open<GenericPopup>(pilot, stage, Layout).Ask({.Texts = {.Path = Texts, .TagValues = tags}});
}

// These are named arrays because a string literal can't be a template argument for a pointer,
// while the address of an object with static storage can. Ask<question, update>, for example,
// opens "popups/question" with the texts of "popup.update_asset_bundle".
constexpr char question[] = "popups/question", update[] = "popup.update_asset_bundle";
constexpr char hardQuestion[] = "popups/hard-question", closeApp[] = "popup.close_app";
constexpr char notice[] = "popups/notice", guest[] = "popup.logged_in";
constexpr char watchAds[] = "popups/watch-ads", freeGift[] = "popup.guest_account_warning";
constexpr char spending[] = "popups/spending-notice", skin[] = "popup.skin_buy_warning";
constexpr char endStory[] = "popups/end-story", maintenance[] = "popups/maintenance", none[] = "";
constexpr char preMaintenance[] = "popups/pre-maintenance", soon[] = "popup.under_maintenance";
constexpr char timed[] = "popups/timed-notice", full[] = "popup.summon_failed", elixir[] = "popups/elixir-notice";

void ShowConfirmation(Pilot& pilot, SceneObject& stage) {
    // The same texts as on the page "hard question", but in another layout and with a component of
    // its own.
    Open<ConfirmationPopupUiHandler>(pilot, stage, "popups/confirmation").Show("popup.close_app");
}

void ShowPlainNotice(Pilot& pilot, SceneObject& stage) {
    Open<NoticePopupUiHandler>(pilot, stage, "popups/plain-notice")
        .ShowNoticePopup("The lamps are out", "Somebody is on his way with the oil.");
}

void ShowSpendingNotice(Pilot& pilot, SceneObject& stage) {
    Ask<spending, skin>(pilot, stage);
    // The balance is not among the tags, so the sample is written straight into its text. This
    // must follow Ask, which builds the object that Find looks for.
    pilot.Find("Balance/Amount")->Get<Text>()->SetValue("2.34K");
}

void ShowFeature(Pilot& pilot, SceneObject& stage) {
    auto model = std::make_shared<FeatureInformationModel>();
    model->InformationType = InformationType::Errand;
    model->BackgroundImage = "place/valley";
    model->GuideDescription =
        "Send heroes on errands while you are away. Each errand takes its time and asks for certain elements.\n\n"
        "The more of them you send, the better the reward. Heroes on errands can still fight for you.";
    model->LoreDescription = "Somebody has to carry the oil.";
    Open<FeatureInformationPopupUIHandler>(pilot, stage, "popups/feature-information").ShowPanel(model, {});
    // The title is set from outside the model, and after Open, since the ribbon is not there
    // before the layout is built.
    pilot.Find("Ribbon/Title")->Get<Text>()->SetValue("Errands");
}

void ShowRewards(Pilot& pilot, SceneObject& stage) {
    using namespace Shared;
    std::vector<std::shared_ptr<RewardItem>> rewards;
    // The first entry spells out std::pair, and the bare braces after it take their type from
    // there. At least one entry must keep it, or the list has no type.
    for (auto [type, amount] : {std::pair(CurrencyType::Premium, 300), {CurrencyType::Gold, 50000},
             {CurrencyType::Soul, 1200}, {CurrencyType::XP, 800}, {CurrencyType::Seal, 4}})
        rewards.push_back(std::make_shared<CurrencyRewardItem>(type, amount));
    // Shards are items named by id, not currencies, so they need the other kind of reward. With
    // the five currencies above, the popup gets seven rewards.
    for (const char* shard : {"SHA130", "SHA152"}) {
        auto item = std::make_shared<GameItemRewardItem>();
        item->ItemId = shard;
        item->Amount = 10;
        rewards.push_back(item);
    }
    Open<GenericRewardPopupUiHandler>(pilot, stage, "popups/reward")
        .ShowGenericRewardPopup(DisplayRewardPopupSignal(rewards));
}

void ShowTooltip(Pilot& pilot, SceneObject& stage) {
    // The popup is given directly the same signal that RewardListView fires when a reward is
    // tapped.
    Open<GenericInfoPopupUIHandler>(pilot, stage, "popups/tooltip")
        .ShowFor(DisplayTooltipPopup(std::make_shared<Shared::CurrencyRewardItem>(Shared::CurrencyType::Soul, 1200)));
}

// Three amounts, as a special offer lists them.
void ShowDealRewards(Pilot& pilot, SceneObject& stage) {
    // Open would build a backdrop for each slot, so the layouts are built by hand here: one
    // backdrop, then three slots over it.
    auto& layouts = pilot.Client().Get<Layouts>();
    layouts.Build("gallery/backdrop", stage);
    float x = 100;
    for (auto type : {Shared::CurrencyType::Premium, Shared::CurrencyType::Gold, Shared::CurrencyType::Soul}) {
        SceneObject& slot = *layouts.Build("parts/deal-reward", stage);
        // Moves the slot from where its layout puts it, by 100, 280 and 460 in x and by 500 in y.
        // Without the growing x the three would lie on top of one another.
        slot.SetPosition(slot.Position() + Vector3(x, 500));
        slot.Get<SituationalDealsPopupRewardSlotView>()->Init(Shared::CurrencyRewardItem(type, 1200), {});
        x += 180;
    }
}

void ShowChronicle(Pilot& pilot, SceneObject& stage) {
    auto chronicle = std::make_shared<Shared::ChronicleDataModel>();
    chronicle->RelatedHeroes = {"Pyra", "Odila"};
    chronicle->FirstSegment = "The bell rang under the water again last night.";
    auto& opening = Open<ChronicleOpeningUIHandler>(pilot, stage, "screens/chronicle-opening");
    opening.SetChronicle(chronicle);
    // Comes after SetChronicle, so that the screen has its content when it starts to appear.
    opening.FadeIn();
}

void ShowNarration(Pilot& pilot, SceneObject& stage) {
    auto& narration = Open<StoryNarrationUIHandler>(pilot, stage, "overlays/story-narration");
    narration.SetContentData(std::make_shared<StoryNarrationUIData>(
        true, std::vector<std::string>{"Once there were six lanterns, one above each gate.\n\nWhen the first went out, "
                                       "nobody noticed."}));
    // The fade belongs to the BaseUiHandler found on the same object, and starts once the
    // narration has its text.
    narration.Object().Get<BaseUiHandler>()->FadeIn();
}

// The one page without a backdrop, and with no component to fill.
void ShowCurtain(Pilot& pilot, SceneObject& stage) { pilot.Client().Get<Layouts>().Build("parts/curtain", stage); }

// Naming Ask with its arguments here creates one function for each pair of layout and texts, so a
// further popup of that kind needs two names and an entry but no new code.
constexpr GalleryPage popupPages[] = {
    {"question", &Ask<question, update>},
    {"hard question", &Ask<hardQuestion, closeApp>},
    {"notice", &Ask<notice, guest>},
    {"confirmation", &ShowConfirmation},
    {"plain notice", &ShowPlainNotice},
    {"watch ads", &Ask<watchAds, freeGift>},
    {"spending notice", &ShowSpendingNotice},
    {"end of story", &Ask<endStory, none>},
    {"maintenance ahead", &Ask<preMaintenance, soon>},
    {"maintenance", &Ask<maintenance, none>},
    {"timed notice", &Ask<timed, full>},
    {"elixir notice", &Ask<elixir, none>},
    {"feature information", &ShowFeature},
    {"rewards", &ShowRewards},
    {"tooltip", &ShowTooltip},
    {"deal rewards", &ShowDealRewards},
    {"chronicle opening", &ShowChronicle},
    {"story narration", &ShowNarration},
    {"curtain", &ShowCurtain},
};

}  // namespace

// The table has static storage, so the result stays valid even if it merely refers to the entries.
GalleryPages PopupPages() { return popupPages; }

}  // namespace ZVK
