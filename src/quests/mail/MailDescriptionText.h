#pragma once

#include "engine/Component.h"
#include "engine/Geometry.h"

namespace Engine {
class Device;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

struct ExternalUrlPreset;

// The body of a mail, beside its `Text` and `TextLinks`. Its links stand out, and open in the browser: only secure
// pages and the game's own in the store.
class MailDescriptionText : public Component {
    COMPONENT(MailDescriptionText, Component)
public:
    void SetText(const std::string& text);

protected:
    void OnCreate() override;

private:
    Color _linkColor;
    Inject<Device> _device;
    Inject<const ExternalUrlPreset> _links;
};

}  // namespace ZVK
