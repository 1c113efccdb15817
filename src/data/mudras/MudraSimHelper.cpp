#include "data/mudras/MudraSimHelper.h"

#include "data/mudras/Mudras.h"
#include "engine/Format.h"
#include "foundation/DeviceCulture.h"

#include <algorithm>

namespace ZVK::Battle {

namespace {

MudraStatView ViewOf(const Shared::MudraStatusSlot& slot, int level) {
    return {slot.Status, slot.Initial + slot.BonusPerLevel * static_cast<float>(level),
        dynamic_cast<const Shared::MudraStatusSlotPercent*>(&slot) != nullptr};
}

}  // namespace

std::string MudraStatView::Name() const { return std::string(Engine::NameOf(Status)) + (IsPercent ? "%" : ""); }

std::string MudraStatView::ToString() const {
    return IsPercent ? InDeviceCulture(Engine::Format("+{:.2f}%", Value * 100)) : Engine::Format("+{}", Value);
}

MudraStatOptions MudraStatView::Option() const {
    constexpr int percent = static_cast<int>(MudraStatOptions::AST);
    return static_cast<MudraStatOptions>(static_cast<int>(Status) + (IsPercent ? percent : 0));
}

void MudraSimHelper::UpdateStatusSlot(const SlotItems& items) {
    _slots.clear();
    for (const auto& item : items) _slots.push_back(item.Slot);
}

std::vector<MudraStatView> MudraSimHelper::GetMudraStats(int level) const {
    std::vector<MudraStatView> views;
    for (const auto& slot : _slots) views.push_back(ViewOf(*slot, level));
    return views;
}

std::optional<MudraStatView> MudraSimHelper::GetMudraStat(std::string_view name, int level) const {
    for (const MudraStatView& view : GetMudraStats(level))
        if (view.Name() == name) return view;
    return std::nullopt;
}

Engine::Dictionary<Hero::StatusModifierType, float> MudraSimHelper::GetMudraBattleStats(
    int level, const std::vector<std::string>& names) const {
    auto chosen = _slots;
    std::erase_if(chosen, [&](const auto& slot) { return !std::ranges::count(names, ViewOf(*slot, level).Name()); });
    return Item::ToMudraBattleStats(chosen, level);
}

}  // namespace ZVK::Battle
