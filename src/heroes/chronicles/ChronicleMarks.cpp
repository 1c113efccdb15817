#include "heroes/chronicles/ChronicleMarks.h"

#include "data/campaign/ChronicleDataManager.h"
#include "data/campaign/ChronicleSignals.h"
#include "engine/Settings.h"
#include "foundation/LocalSettingsUtility.h"

#include <algorithm>

namespace ZVK {

namespace {

constexpr std::string_view Checked = "PROGRESSIVE_NOTIF_CHRONICLE_ID";
// Earlier versions kept the heroes.
constexpr std::string_view CheckedHeroes = "PROGRESSIVE_NOTIF_CHRONICLE", NewHeroes = "PROGRESSIVE_NOTIF_NEW_ZIVI";

}  // namespace

void ChronicleMarks::Initialize() {
    _signalManager->Subscribe<ChronicleVNPlaySignal>(
        this, [this](const ChronicleVNPlaySignal& signal) { AddChronicleChecked(signal.ChronicleId); });
    _signalManager->Subscribe<PlayerChronicleUpdateSignal>(this, &ChronicleMarks::Migrate);
}

void ChronicleMarks::Migrate() {
    if (_chronicles->Chronicle().empty() || !_settings->Has(CheckedHeroes) || !_settings->Has(NewHeroes)) return;
    for (const std::string& heroId : _localSettings->LoadList(CheckedHeroes))
        if (auto chronicle = _chronicles->GetChronicle(heroId)) AddChronicleChecked(chronicle->ChronicleId);
    _settings->Delete(CheckedHeroes);
    _settings->Delete(NewHeroes);
}

bool ChronicleMarks::IsNewChronicleHero(std::string_view heroId) {
    auto chronicle = _chronicles->PlayerChronicle() ? _chronicles->GetChronicle(heroId) : nullptr;
    if (!chronicle) return false;
    if (_chronicles->IsPrizeWaiting(*chronicle)) return true;
    if (std::ranges::count(_localSettings->LoadList(Checked), chronicle->ChronicleId)) return false;
    if (_chronicles->ChronicleCompletedCount(*chronicle) == 0) return true;
    AddChronicleChecked(chronicle->ChronicleId);
    return false;
}

void ChronicleMarks::AddChronicleChecked(const std::string& chronicleId) {
    _localSettings->SaveIntoList(Checked, chronicleId);
}

}  // namespace ZVK
