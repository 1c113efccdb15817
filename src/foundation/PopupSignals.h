#pragma once

#include "engine/Record.h"
#include "foundation/GameState.h"
#include "foundation/SignalManager.h"
#include "foundation/StringExtensions.h"

#include <memory>
#include <string>
#include <vector>

// How anything raises a standard popup: it fires one of these, and the popup controller shows them one after another.
//
//     _signals->Fire(ShowPopupSignal("popup.summon_failed"));
//     _signals->Fire(ShowChoicePopupSignal("popup.close_app", {}, On(&MainMenu::Quit)));
//
// The texts stand in assets/texts/popup.json under the group's name; bracket tags in them, as in "[DownloadSize]", are
// filled from the signal. `Title` and `Content` serve texts that only the server knows.

namespace ZVK {

namespace Shared {
enum class CurrencyType;
struct RewardItem;
}  // namespace Shared
struct FeatureInformationModel;

// A step that takes its time. It is handed what it has to call when it is done.
using Step = Callback<Callback<>>;

// A notice with an OK button.
struct ShowPopupSignal : ISignal, std::enable_shared_from_this<ShowPopupSignal> {
    ShowPopupSignal() = default;
    explicit ShowPopupSignal(std::string stringGroupPath, Tags tags = {}, Callback<> okAction = {})
        : OkAction(std::move(okAction)), StringGroupPath(std::move(stringGroupPath)), TagDictionary(std::move(tags)) {}

    std::string Title, Content;
    Callback<> OkAction;
    std::string StringGroupPath;
    std::string OkText = "OK";
    Tags TagDictionary;
};

// A popup that is chosen when its turn has come, for what may have changed until then. None may be chosen as well.
struct ShowChosenPopupSignal : ShowPopupSignal {
    using Choice = std::shared_ptr<const ShowPopupSignal>;
    explicit ShowChosenPopupSignal(Callback<Choice&> choose) : Choose(std::move(choose)) {}
    Callback<Choice&> Choose;
};

// A question. Yes runs `OkAction`.
struct ShowChoicePopupSignal : ShowPopupSignal {
    ShowChoicePopupSignal() = default;
    explicit ShowChoicePopupSignal(
        std::string stringGroupPath, Tags tags = {}, Callback<> okAction = {}, Callback<> noAction = {})
        : ShowPopupSignal(std::move(stringGroupPath), std::move(tags), std::move(okAction)),
          NoAction(std::move(noAction)) {}

    Callback<> NoAction;
    Callback<> OnHide;  // after either answer, before its action
    std::string YesText = "Yes", NoText = "No";
    bool IsNoButtonInteractable = true;
    bool IsDestructive = false;  // Yes takes something away, so it gets the quieter button
    bool IsCostly = false;       // Yes spends something
};

// A question whose Yes waits until there is an advertisement to watch.
struct ShowWatchAdsPopupSignal : ShowChoicePopupSignal {
    using ShowChoicePopupSignal::ShowChoicePopupSignal;
    Callback<> OnUnanswered;  // closed without either answer
};

// Asks before premium currency is spent. The popup may stay open until the step has spent it.
struct ShowSpendingNoticePopupSignal : ShowChoicePopupSignal {
    ShowSpendingNoticePopupSignal(
        std::string stringGroupPath, bool fadeOutWaitForRequest, Step okAction, Tags tags = {})
        : ShowChoicePopupSignal(std::move(stringGroupPath), std::move(tags)),
          FadeOutWaitForRequest(fadeOutWaitForRequest),
          OkAction(std::move(okAction)) {
        IsCostly = true;
    }

    bool FadeOutWaitForRequest;
    Step OkAction;  // in place of the plain one
};

// What may be missing when the player wants to pay.
enum class DepletableResource { None, Gold, Soul, Diamond, ZiviEXP, Elixir, FightClubToken, Seal };
ENUM_NAMES(DepletableResource, None, Gold, Soul, Diamond, ZiviEXP, Elixir, FightClubToken, Seal)

// Tells what is missing, and offers a way to it: the tag [Resource] names the first two of them.
struct ShowInsufficientResourcePopupSignal : ShowChoicePopupSignal {
    ShowInsufficientResourcePopupSignal(
        DepletableResource resource, Callback<> okAction, std::string customStringGroupPath = {});
    ShowInsufficientResourcePopupSignal(
        Shared::CurrencyType currency, Callback<> okAction, std::string customStringGroupPath = {});
    ShowInsufficientResourcePopupSignal(const std::vector<Shared::CurrencyType>& currencies, Callback<> okAction,
        std::string customStringGroupPath = {});
    // Things that have a name of their own, such as items.
    ShowInsufficientResourcePopupSignal(std::string name, Callback<> okAction, std::string customStringGroupPath = {});
    ShowInsufficientResourcePopupSignal(
        const std::vector<std::string>& names, Callback<> okAction, std::string customStringGroupPath = {});
    // For the price that couldn't be paid.
    static ShowInsufficientResourcePopupSignal FromRewardItem(const IItemCatalogue& items,
        const Shared::RewardItem* cost, Callback<> okAction, std::string customStringGroupPath = {});
};

enum class InformationType {
    Zivi_Synth,
    Errand,
    Labyrinth,
    Tower,
    Fight_Club,
    Fight_Club_Highlight,
    Event_Quest,
    Dungeon_Tower,
    Gift,
    Lend,
    Borrow,
    Community_Quest
};
ENUM_NAMES(InformationType, Zivi_Synth, Errand, Labyrinth, Tower, Fight_Club, Fight_Club_Highlight, Event_Quest,
    Dungeon_Tower, Gift, Lend, Borrow, Community_Quest)

// Explains a feature.
struct ShowInformationSignal : ShowPopupSignal {
    explicit ShowInformationSignal(InformationType type, Callback<> onHideAction = {})
        : ShowInformationSignal(std::string(NameOf(type)), std::move(onHideAction)) {
        Type = type;
    }
    explicit ShowInformationSignal(std::string infoId, Callback<> onHideAction = {})
        : InfoId(std::move(infoId)), OnHideActionCallback(std::move(onHideAction)) {}
    explicit ShowInformationSignal(
        std::shared_ptr<const ZVK::FeatureInformationModel> model, Callback<> onHideAction = {})
        : FeatureInformationModel(std::move(model)), OnHideActionCallback(std::move(onHideAction)) {}
    std::string_view SoundName() const override { return "SFX_ButtonAccept"; }

    InformationType Type{};
    std::string InfoId;
    std::shared_ptr<const ZVK::FeatureInformationModel> FeatureInformationModel;  // shown instead of the id's
    Callback<> OnHideActionCallback;
};

enum class MaintenancePopupType { PreMaintenance, Maintenance };
ENUM_NAMES(MaintenancePopupType, PreMaintenance, Maintenance)

struct UnderMaintenanceSignal : ShowPopupSignal {
    UnderMaintenanceSignal(std::string stringGroupPath, MaintenancePopupType type, Tags tags)
        : ShowPopupSignal(std::move(stringGroupPath), std::move(tags)), Type(type) {}
    UnderMaintenanceSignal(MaintenancePopupType type, std::string content) : Type(type) {
        Content = std::move(content);
    }
    MaintenancePopupType Type;
};

// Says from which chapter and segment on a menu is open.
struct ShowLockedFeaturePopupSignal : ShowPopupSignal {
    explicit ShowLockedFeaturePopupSignal(ZVK::TutorialMenuLock lock, bool includeTutorialName = false)
        : TutorialMenuLock(lock), IncludeTutorialName(includeTutorialName) {}
    ZVK::TutorialMenuLock TutorialMenuLock;
    bool IncludeTutorialName;
};

// `OkAction` runs when no other popup waits any more.
struct ShowEndStoryPopupSignal : ShowPopupSignal {};

// A line that goes away by itself.
struct ShowTimedPopupSignal : ShowPopupSignal {
    using ShowPopupSignal::ShowPopupSignal;
};
struct ShowElixirUsedPopupSignal : ShowPopupSignal {};
struct ShowPlayerBannedPopupSignal : ShowPopupSignal {};

// Tells what a reward is, or whatever the four texts say.
struct DisplayTooltipPopup : ISignal {
    explicit DisplayTooltipPopup(std::shared_ptr<const Shared::RewardItem> item) : Item(std::move(item)) {}
    DisplayTooltipPopup(std::string name, std::string type, std::string iconId, std::string description)
        : Name(std::move(name)),
          Type(std::move(type)),
          IconId(std::move(iconId)),
          Description(std::move(description)) {}

    std::shared_ptr<const Shared::RewardItem> Item;
    std::string Name, Type, IconId, Description;
};

// Lists what the player gets. With `OnManualClose` the popup stays until that has called back.
struct DisplayRewardPopupSignal : ISignal {
    explicit DisplayRewardPopupSignal(std::vector<std::shared_ptr<Shared::RewardItem>> rewards,
        Callback<> onClickAction = {}, Step onManualClose = {})
        : RewardItems(std::move(rewards)),
          OnClickAction(std::move(onClickAction)),
          OnManualClose(std::move(onManualClose)) {}

    // For what the server is only asked for when the player collects it: it may refuse.
    static DisplayRewardPopupSignal BeforeClaim(
        std::vector<std::shared_ptr<Shared::RewardItem>> rewards, Callback<> onClickAction, Step onManualClose = {}) {
        DisplayRewardPopupSignal signal(std::move(rewards), std::move(onClickAction), std::move(onManualClose));
        signal.Title = "HEADER_READY";
        return signal;
    }

    std::vector<std::shared_ptr<Shared::RewardItem>> RewardItems;
    Callback<> OnClickAction;
    Step OnManualClose;
    std::string Title = "HEADER_TITLE";  // of the texts "POPUP_REWARD"
};

}  // namespace ZVK
