#include "battle/BattleCode.h"

#include "engine/Digest.h"
#include "engine/Format.h"
#include "simulation/Arithmetic.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace ZVK::Battle {

namespace {

enum CodeVersion {
    Invalid = -1,
    Old = 0,
    Newish = 1,
    Zivi = 2,
    EquipLeft = 4,
    EquipRight = 8,
    MultLeft = 16,
    MultRight = 32
};

constexpr size_t NumberLength = 6, ShortLength = 3;
constexpr const char* equipNames[] = {"WPN", "ARM", "CAP", "BOT"};  // by slot

int ToNumber(std::string_view digits) {
    int number = 0;
    std::from_chars(digits.begin(), digits.end(), number);
    return number;
}

// Numbers are little-endian bytes in Base64, without the characters that carry nothing.
std::string Encode(uint32_t number, size_t length) {
    std::string bytes;
    for (size_t i = 0; i < (length == NumberLength ? 4 : 2); ++i) bytes += static_cast<char>(number >> 8 * i);
    return Engine::ToBase64(bytes).substr(0, length);
}

// Reads a code from its start on.
class Reader {
public:
    Reader(std::string_view code, size_t at) : _rest(code.substr(std::min(at, code.size()))) {}

    int Take(size_t length) {
        std::string text(_rest.substr(0, length));
        _rest.remove_prefix(text.size());
        text.resize(length == NumberLength ? 8 : 4, '=');
        uint32_t number = 0;
        std::string bytes = Engine::FromBase64(text);
        for (size_t i = 0; i < bytes.size(); ++i)
            number |= static_cast<uint32_t>(static_cast<uint8_t>(bytes[i])) << 8 * i;
        return static_cast<int>(number);
    }

private:
    std::string_view _rest;
};

// The first digit says how many of the others stand behind the point.
uint32_t ConvertMultiplier(float multiplier) {
    if (multiplier / 1000 >= 1) return static_cast<uint16_t>(Truncate(multiplier + 10000));
    if (multiplier / 100 >= 1) return static_cast<uint16_t>(RoundHalfToEven(multiplier * 10) + 20000);
    return static_cast<uint16_t>(RoundHalfToEven(multiplier * 100) + 30000);
}
float DecodeMultiplier(int code) { return static_cast<float>(code % 10000 / std::pow(10, code / 10000 - 1)); }

HeroStatMultiplier MultiplierOf(const HeroDetailStat* hero) {
    return hero ? hero->BattleStat.StatMultiplier.value_or(HeroStatMultiplier()) : HeroStatMultiplier();
}

std::string EncodeEquipments(const FrontBattleInfo::EquipmentSlots& equipments) {
    std::string code;
    for (int slot = 0; slot < 4; ++slot) {
        std::string item = equipments.ValueOr(static_cast<Hero::EquipSlotType>(slot), {});
        int number = item.size() > 3 ? ToNumber(std::string_view(item).substr(3)) : 0;
        code += Encode(static_cast<uint32_t>((slot + 1) * 10000 + number), ShortLength);
    }
    return code;
}

int FlagsOf(const FrontBattleInfo& info) {
    int flags = Zivi;
    for (int slot = 0; slot < SlotCount; ++slot) {
        auto wears = [](const auto& worn) { return !worn.second.empty(); };
        if (std::ranges::any_of(info.GetEquipments(slot), wears)) flags |= IsPlayerSide(slot) ? EquipLeft : EquipRight;
        if (MultiplierOf(info.GetParticipant(slot)) != HeroStatMultiplier())
            flags |= IsPlayerSide(slot) ? MultLeft : MultRight;
    }
    return flags;
}

}  // namespace

std::string BattleCodeGenerator::EncodeFull(const FrontBattleInfo& info) {
    int flags = FlagsOf(info);
    std::string code = Engine::Format("{:02}", flags) + Encode(static_cast<uint32_t>(info.BattleSeed), NumberLength);
    for (int slot = 0; slot < SlotCount; ++slot) {
        const HeroDetailStat* hero = info.GetParticipant(slot);
        int number = hero ? ToNumber(hero->HeroId) * 1000 + hero->BattleStat.Level : 0;
        code += Encode(static_cast<uint32_t>(number), NumberLength);
        if (flags & (IsPlayerSide(slot) ? EquipLeft : EquipRight)) code += EncodeEquipments(info.GetEquipments(slot));
        if (flags & (IsPlayerSide(slot) ? MultLeft : MultRight)) {
            HeroStatMultiplier multiplier = MultiplierOf(hero);
            code += Encode(ConvertMultiplier(multiplier.HealthMultiplier), ShortLength);
            code += Encode(ConvertMultiplier(multiplier.AttackMultiplier), ShortLength);
        }
    }
    return code;
}

int BattleCodeGenerator::GetVersion(std::string_view battleCode) {
    if (battleCode.size() == 78) return Old;
    if (battleCode.size() < 79) return Invalid;
    if (battleCode.size() == 79) return Newish;
    int version = Invalid;
    const char* end = battleCode.data() + 2;
    return std::from_chars(battleCode.data(), end, version).ptr == end ? version : Invalid;
}

bool BattleCodeGenerator::DecodeFull(std::string_view battleCode, std::vector<HeroInfo>& infos, int& battleSeed) {
    int version = GetVersion(battleCode);
    infos.clear();
    if (version < 0) return false;
    Reader reader(battleCode, version == Old ? 0 : version == Newish ? 1 : 2);
    battleSeed = reader.Take(NumberLength);
    for (int slot = 0; slot < SlotCount; ++slot) {
        int number = reader.Take(NumberLength);
        HeroInfo& info = infos.emplace_back();
        info.Id = Engine::Format("{:03}", number / 1000);
        info.Level = number % 1000;
        if (version & (IsPlayerSide(slot) ? EquipLeft : EquipRight))
            for (int i = 0; i < 4; ++i)
                if (int item = reader.Take(ShortLength) - (i + 1) * 10000; item > 0)
                    info.Equipments[static_cast<Hero::EquipSlotType>(i)] =
                        equipNames[i] + Engine::Format("{:02}", item);
        if (version & (IsPlayerSide(slot) ? MultLeft : MultRight)) {
            info.Multiplier.HealthMultiplier = DecodeMultiplier(reader.Take(ShortLength));
            info.Multiplier.AttackMultiplier = DecodeMultiplier(reader.Take(ShortLength));
        }
    }
    return true;
}

}  // namespace ZVK::Battle
