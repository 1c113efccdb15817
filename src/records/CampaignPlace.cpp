#include "records/CampaignPlace.h"

#include <charconv>

namespace ZVK {

std::optional<int> ReadCampaignNumber(std::string_view text) {
    int number = 0;
    auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (problem != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

std::optional<CampaignPlace> ReadCampaignPlace(std::string_view chapterId, std::string_view segmentId) {
    auto chapter = ReadCampaignNumber(chapterId), segment = ReadCampaignNumber(segmentId);
    if (!chapter || !segment) return std::nullopt;
    return CampaignPlace{*chapter, *segment};
}

}  // namespace ZVK
