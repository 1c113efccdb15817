#include "hub/FeatureMenus.h"

#include "data/player/PlayerDataManager.h"
#include "engine/widgets/Button.h"
#include "foundation/PlayerSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/WhileShown.h"
#include "hub/HubFeatures.h"
#include "hub/MainMenuController.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(FeatureMenuUiHandler, FIELDS(_entries), EVENTS())
DEFINE_COMPONENT(CityMenuUiHandler, FIELDS(), EVENTS())
DEFINE_COMPONENT(BaseMenuUiHandler, FIELDS(), EVENTS())

void FeatureMenuUiHandler::OnCreate() {
    for (const Entry& entry : _entries)
        entry.Button->Button().Clicked.Add(On([this, &entry] { Press(entry.Feature, entry.Button->IsLocked()); }));
}

void FeatureMenuUiHandler::Press(HubFeature feature, bool isLocked) {
    if (isLocked)
        _signalManager->Fire(ShowLockedFeaturePopupSignal(HubPlace::Of(feature).Lock));
    else
        Enter(feature);
}

void FeatureMenuUiHandler::Enter(HubFeature feature, Ref<BaseUiHandler> leaving) {
    SubMenu menu = HubPlace::Of(feature).SubMenu;
    if (menu == SubMenu::None)
        _features->Open(feature);
    else
        _controller->ShowSubMenu(menu, feature != HubFeature::Labyrinth, leaving);
}

bool FeatureMenuUiHandler::IsLocked(HubFeature feature) const {
    auto found = std::ranges::find(_entries, feature, &Entry::Feature);
    return found != _entries.end() && found->Button->IsLocked();
}

void FeatureMenuUiHandler::SetLocked(TutorialMenuLock lock, bool isLocked) {
    for (const Entry& entry : _entries)
        if (HubPlace::Of(entry.Feature).Lock == lock) entry.Button->SetLocked(isLocked);
}

void FeatureMenuUiHandler::GetNotification(Callback<bool> footerBadge) {
    if (footerBadge) _footerBadge = std::move(footerBadge);
    struct Count {
        size_t Waiting;
        bool IsAny = false;
    };
    auto count = std::make_shared<Count>(_entries.size());
    for (const auto& [feature, button] : _entries) {
        Callback<int> show = On([this, button, count](int waiting) {
            button->SetNotification(waiting);
            count->IsAny |= waiting > 0;
            if (--count->Waiting == 0) _footerBadge(count->IsAny);
        });
        bool isThere = _features->Find(feature) != nullptr;
        button->SetLit(isThere);
        if (button->IsLocked() || !isThere)
            show(0);
        else if (HasBadge(feature))
            show(1);
        else
            _features->GetNotification(feature, show);
    }
}

void CityMenuUiHandler::Press(HubFeature feature, bool isLocked) {
    _signalManager->Fire(ButtonClickedSignal("city_errand_enter"));  // whichever it is
    if (isLocked || feature == HubFeature::EventSelection || feature == HubFeature::Labyrinth)
        FeatureMenuUiHandler::Press(feature, isLocked);
    else
        Enter(feature, this);
    if (feature == HubFeature::FightClub) _signalManager->Fire(ButtonClickedSignal("city_arena_button"));
}

void BaseMenuUiHandler::OnCreate() {
    FeatureMenuUiHandler::OnCreate();
    // Whoever leaves a screen before his claim is answered comes back sooner than the reward.
    WhileShown<PlayerRewardAddedSignal>(*_signalManager, this, [this] { GetNotification(); });
    WhileShown<EquipmentCraftSuccessSignal>(*_signalManager, this, [this] { GetNotification(); });
}

void BaseMenuUiHandler::Press(HubFeature feature, bool isLocked) {
    isLocked ? FeatureMenuUiHandler::Press(feature, isLocked) : Enter(feature, this);
}

bool BaseMenuUiHandler::HasBadge(HubFeature feature) const {
    return feature == HubFeature::Gacha && _player->Player().SpiritPoint >= FullSpirit;
}

}  // namespace ZVK
