#include "engine/widgets/Button.h"

namespace Engine {

DEFINE_COMPONENT(Button, FIELDS(IsCostly), EVENTS())

}  // namespace Engine
