#pragma once

#include "engine/Pointer.h"
#include "engine/widgets/Text.h"

namespace Engine {

// Makes the <link=id>…</link> parts of the text on the same object answer to taps.
class TextLinks : public Component, public IPressTarget {
    COMPONENT(TextLinks, Component)
public:
    Event<const std::string&> Tapped;  // with the link's id

    void OnTap(const PointerEvent& event) override;
};

}  // namespace Engine
