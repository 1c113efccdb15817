#pragma once

#include <compare>
#include <optional>
#include <string_view>

namespace ZVK {

// A place in the campaign. A later one is greater. The records spell both numbers as text.
struct CampaignPlace {
    int Chapter = 0, Segment = 0;
    auto operator<=>(const CampaignPlace&) const = default;
};
// Nothing for what isn't a number.
std::optional<int> ReadCampaignNumber(std::string_view text);
std::optional<CampaignPlace> ReadCampaignPlace(std::string_view chapterId, std::string_view segmentId);

// Those that mean something to the game. Lessons and features have theirs in the tutorial's catalogue.
namespace CampaignPlaces {
inline constexpr CampaignPlace Beginning{0, 1};        // a battle, before the main menu is ever seen
inline constexpr CampaignPlace ComboLesson{0, 2};      // the second battle, likewise
inline constexpr CampaignPlace FirstMenu{0, 3};        // the first story that is begun from the main menu
inline constexpr CampaignPlace MenuLessons{0, 4};      // the daily bonus, summoning, and how to raise a hero
inline constexpr CampaignPlace FreePlay{0, 5};         // from here on the player does as he likes
inline constexpr CampaignPlace LateLessons{0, 7};      // from here on lessons lead through the daily bonus themselves,
inline constexpr CampaignPlace LateLessonsGap{0, 8};   // but for those of this place
inline constexpr CampaignPlace SmallBattles{0, 9};     // from here on the main menu shows one
inline constexpr CampaignPlace EnemyLesson{0, 16};     // how to look at an opponent
inline constexpr CampaignPlace IntroEnd{0, 18};        // the intro's last story
inline constexpr CampaignPlace ChapterOne{1, 0};       // the intro is over; no segment has this place
inline constexpr CampaignPlace ChapterOneStart{1, 1};  // its first segment
}  // namespace CampaignPlaces

}  // namespace ZVK
