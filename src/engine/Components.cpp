#include "engine/Components.h"

#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Graphic.h"
#include "engine/ParticleSystem.h"
#include "engine/Screen.h"
#include "engine/TriggerBox.h"
#include "engine/World.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ControlGroup.h"
#include "engine/widgets/Dropdown.h"
#include "engine/widgets/FilledImage.h"
#include "engine/widgets/Fitters.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/LayoutGroups.h"
#include "engine/widgets/LongList.h"
#include "engine/widgets/Mask.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/ScrollShades.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/SnapScroll.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextLinks.h"
#include "engine/widgets/Toggle.h"

namespace Engine {

ComponentTable EngineComponents() {
    static constexpr const ComponentInfo& (*all[])() = {
        &Animator::Info,
        &AspectFitter::Info,
        &Button::Info,
        &Camera::Info,
        &Column::Info,
        &ControlGroup::Info,
        &Dropdown::Info,
        &FilledImage::Info,
        &FitToContent::Info,
        &Graphic::Info,
        &Grid::Info,
        &Image::Info,
        &InputField::Info,
        &LongList::Info,
        &Mask::Info,
        &ParticleSystem::Info,
        &ProgressBar::Info,
        &Row::Info,
        &SafeArea::Info,
        &ScreenRoot::Info,
        &ScrollShades::Info,
        &ScrollView::Info,
        &Slider::Info,
        &SnapScroll::Info,
        &SpriteRenderer::Info,
        &Text::Info,
        &TextLinks::Info,
        &Toggle::Info,
        &ToggleGroup::Info,
        &TriggerBox::Info,
        &WorldGraphic::Info,
        &WorldText::Info,
        &WorldWindow::Info,
    };
    return all;
}

}  // namespace Engine
