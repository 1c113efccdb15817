/*
 * Defines the tutorial's marker as a component with one field, `_id`, and no events.
 */
#include "foundation/InteractiveTutorialTarget.h"

namespace ZVK {

DEFINE_COMPONENT(InteractiveTutorialTarget, FIELDS(_id), EVENTS())

}  // namespace ZVK
