#include "social/profile/AvatarGrid.h"

#include "engine/Layouts.h"
#include "engine/widgets/Button.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalSettingsUtility.h"
#include "views/PlayerAvatarView.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(AvatarCell, FIELDS(View, Chosen, Press), EVENTS())
DEFINE_COMPONENT(AvatarGrid, FIELDS(_cell, _areFrames), EVENTS())

void AvatarGrid::Show(const std::string& worn, const std::vector<std::string>& ids) {
    StopAllRoutines();
    _wasListed = _hasAll && _coming.empty();
    _coming.clear();
    _chosen = worn;
    if (!worn.empty()) _localSettings->SaveIntoList(SeenKey(), worn);
    for (const auto& [id, cell] : _cells) cell->Chosen->SetActive(id == worn);
    Expect(ids);
}

void AvatarGrid::Add(const std::vector<std::string>& ids) {
    _hasAll = true;
    Expect(ids);
}

void AvatarGrid::Expect(const std::vector<std::string>& ids) {
    bool isWaiting = _coming.empty();
    _coming.insert(_coming.end(), ids.begin(), ids.end());
    if (isWaiting && !_coming.empty()) StartRoutine(FillCells());
}

void AvatarGrid::OnEnable() {
    if (!_coming.empty()) StartRoutine(FillCells());
}

Routine AvatarGrid::FillCells() {
    while (!_coming.empty()) {
        Fill(_coming.front());
        _coming.pop_front();
        co_await Seconds(0.05f);
    }
}

void AvatarGrid::Fill(const std::string& id) {
    Ref<AvatarCell>& cell = _cells[id];
    if (!cell) {
        cell = _layouts->Copy(*_cell, Object());
        if (_wasListed) cell->Object().SetSiblingIndex(2);  // behind the template and the usual face
    }
    cell->Object().SetActive(true);
    if (_areFrames)
        cell->View->SetFrame(id);
    else
        cell->View->SetAvatar(id);
    cell->View->SetNotification(CountNew({id}) > 0, 0);
    cell->Chosen->SetActive(id == _chosen);
    cell->Press->Clicked.Set(On([this, id] { Choose(id); }));
}

void AvatarGrid::Choose(const std::string& id) {
    if (_audioManager) _audioManager->PlaySfx("SFX_ZiviSelectList");
    if (auto before = _cells.find(_chosen); before != _cells.end()) before->second->Chosen->SetActive(false);
    _chosen = id;
    _localSettings->SaveIntoList(SeenKey(), id);
    _cells[id]->Chosen->SetActive(true);
    _cells[id]->View->SetNotification(false, 0);
    Changed();
}

int AvatarGrid::CountNew(const std::vector<std::string>& ids) const {
    auto seen = _localSettings->LoadList(SeenKey());
    return static_cast<int>(std::ranges::count_if(ids, [&](const auto& id) { return !std::ranges::count(seen, id); }));
}

}  // namespace ZVK
