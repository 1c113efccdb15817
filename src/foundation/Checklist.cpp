#include "foundation/Checklist.h"

#include <algorithm>

namespace ZVK {

IChecklist& SignalManager::CreateChecklist() {
    _checklists.push_back(std::make_shared<Checklist>(*this));
    return *_checklists.back();
}

void IChecklistEntry::Invoke(const void*) {
    Signal = Manager._delivered;
    _checklist.RunIfComplete();
}

void Checklist::SetHandler(Callback<const MultiSignal&> handler) {
    _handler = std::move(handler);
    _isReady = true;
    RunIfComplete();
}

void Checklist::RunIfComplete() {
    auto hasCome = [](const auto& entry) { return entry->Signal != nullptr; };
    if (!_isReady || !std::all_of(_entries.begin(), _entries.end(), hasCome)) return;
    auto self = shared_from_this();  // the bus lets go of it here
    std::erase(_manager._checklists, std::static_pointer_cast<IChecklist>(self));
    for (const auto& entry : _entries) entry->Unsubscribe();
    MultiSignal signals;
    for (const auto& entry : _entries) {
        entry->CallHandler();
        signals._signalList.push_back(entry->Signal);
    }
    _handler(signals);
}

}  // namespace ZVK
