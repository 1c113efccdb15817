#include "heroes/ZiviDetailNotifManager.h"

#include "engine/Layouts.h"
#include "records/Rewards.h"

#include <algorithm>

namespace ZVK {

using Shared::CurrencyType;

DEFINE_COMPONENT(ZiviDetailNotifHandler, FIELDS(_expNotifObject, _goldNotifObject, _soulNotifObject), EVENTS(Hide))

void ZiviDetailNotifHandler::ShowZiviDetailNotification(CurrencyType currency) {
    Hide();  // so that its clip begins anew
    bool isGold = currency == CurrencyType::Gold, isSoul = currency == CurrencyType::Soul;
    _goldNotifObject->SetActive(isGold);
    _soulNotifObject->SetActive(isSoul);
    _expNotifObject->SetActive(!isGold && !isSoul);
    Object().SetActive(true);
}

void ZiviDetailNotifHandler::Hide() { Object().SetActive(false); }

DEFINE_COMPONENT(
    ZiviDetailNotifManager, FIELDS(_ziviDetailNotifTemplate, _ziviDetailNotifParent, _spawnInterval), EVENTS())

void ZiviDetailNotifManager::ShowZiviDetailInsufficientResourceNotif(std::vector<CurrencyType> currencies) {
    std::ranges::stable_partition(currencies, [](CurrencyType currency) { return currency == CurrencyType::Gold; });
    _waiting.insert(_waiting.end(), currencies.begin(), currencies.end());
    if (!std::exchange(_isShowing, true)) StartRoutine(ShowAll());
}

void ZiviDetailNotifManager::OnDisable() {
    _waiting.clear();
    _isShowing = false;
    for (const auto& notice : _notices)
        if (notice) notice->Hide();
}

Routine ZiviDetailNotifManager::ShowAll() {
    while (!_waiting.empty()) {
        ShowNext();
        co_await RealSeconds(_spawnInterval);
    }
    _isShowing = false;
}

void ZiviDetailNotifManager::ShowNext() {
    constexpr size_t Most = 6;
    auto isFree = [](const auto& notice) { return !notice->Object().IsActive(); };
    if (_notices.size() < Most && std::ranges::none_of(_notices, isFree))
        _notices.insert(_notices.begin(), _layouts->Copy(*_ziviDetailNotifTemplate, *_ziviDetailNotifParent));
    auto next = std::ranges::find_if(_notices, isFree);
    if (next == _notices.end()) next = _notices.begin();  // the oldest
    std::rotate(next, next + 1, _notices.end());
    _notices.back()->Object().SetSiblingIndex(0);
    _notices.back()->ShowZiviDetailNotification(_waiting.front());
    _waiting.pop_front();
}

}  // namespace ZVK
