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
    for (size_t i = 0; i < _entries.size(); ++i)
        _entries[i]->Button().Clicked.Add(On([this, i] { Press(Entries()[i], _entries[i]->IsLocked()); }));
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
    auto found = std::ranges::find(Entries(), feature);
    return found != Entries().end() && _entries[static_cast<size_t>(found - Entries().begin())]->IsLocked();
}

void FeatureMenuUiHandler::SetLocked(TutorialMenuLock lock, bool isLocked) {
    for (size_t i = 0; i < _entries.size(); ++i)
        if (HubPlace::Of(Entries()[i]).Lock == lock) _entries[i]->SetLocked(isLocked);
}

void FeatureMenuUiHandler::GetNotification(Callback<bool> footerBadge) {
    if (footerBadge) _footerBadge = std::move(footerBadge);
    struct Count {
        size_t Waiting;
        bool IsAny = false;
    };
    auto count = std::make_shared<Count>(_entries.size());
    for (size_t i = 0; i < _entries.size(); ++i) {
        Callback<int> show = On([this, i, count](int waiting) {
            _entries[i]->SetNotification(waiting);
            count->IsAny |= waiting > 0;
            if (--count->Waiting == 0) _footerBadge(count->IsAny);
        });
        HubFeature feature = Entries()[i];
        bool isThere = _features->Find(feature) != nullptr;
        _entries[i]->SetLit(isThere);
        if (_entries[i]->IsLocked() || !isThere)
            show(0);
        else if (HasBadge(feature))
            show(1);
        else
            _features->GetNotification(feature, show);
    }
}

std::span<const HubFeature> CityMenuUiHandler::Entries() const {
    static constexpr HubFeature entries[] = {HubFeature::Errand, HubFeature::Labyrinth, HubFeature::FightClub,
        HubFeature::EventSelection, HubFeature::Store};
    return entries;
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

std::span<const HubFeature> BaseMenuUiHandler::Entries() const {
    static constexpr HubFeature entries[] = {
        HubFeature::Gacha, HubFeature::Ascension, HubFeature::Blacksmith, HubFeature::Altar, HubFeature::LendZivi};
    return entries;
}

void BaseMenuUiHandler::Press(HubFeature feature, bool isLocked) {
    isLocked ? FeatureMenuUiHandler::Press(feature, isLocked) : Enter(feature, this);
}

bool BaseMenuUiHandler::HasBadge(HubFeature feature) const {
    return feature == HubFeature::Gacha && _player->Player().SpiritPoint >= FullSpirit;
}

}  // namespace ZVK
