#pragma once

#include "foundation/RecordRules.h"
#include "records/Errands.h"

// What the board makes of the server's errands.

namespace ZVK {

using namespace Engine;

namespace Hero {
class HeroFrontDetail;
}  // namespace Hero

// How far an errand has come. Its card has a part for each of these.
enum class ErrandState { Offered, Running, Completed, Claimed, Expired };
ErrandState StateOf(const Shared::ErrandPerformed* record, DateTime now);  // null while nobody has started it

// Until the heroes are back; zero or less then. It is half a second more than by the server's count, so that they are
// back there, too.
TimeSpan TimeLeft(const Shared::ErrandPerformed& record, DateTime now);

std::string Stars(int count);  // as a text shows them

bool Meets(const Hero::HeroFrontDetail& hero, const Shared::ErrandRequirement& requirement);

}  // namespace ZVK
