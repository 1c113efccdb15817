#include "engine/widgets/TextLinks.h"

namespace Engine {

DEFINE_COMPONENT(TextLinks, FIELDS(), EVENTS())

void TextLinks::OnTap(const PointerEvent& event) {
    auto text = Object().Get<Text>();
    if (!text) return;
    std::string link(text->LinkAt(Object().ToScreen().Inverse() * event.Place));
    if (!link.empty()) Tapped(link);
}

}  // namespace Engine
