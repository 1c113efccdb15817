#include "engine/Components.h"

#include "engine/Camera.h"
#include "engine/Graphic.h"
#include "engine/Screen.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"

namespace Engine {

ComponentTable EngineComponents() {
    static constexpr const ComponentInfo& (*all[])() = {
        &Button::Info, &Camera::Info, &Graphic::Info, &Image::Info, &ScreenRoot::Info, &Text::Info,
    };
    return all;
}

}  // namespace Engine
