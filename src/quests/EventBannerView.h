#pragma once

#include "engine/Component.h"

namespace Engine {
class Image;
}

namespace ZVK {

using namespace Engine;

class EventDataManager;
class IconManager;

namespace Shared {
struct EventDataModel;
}

// An event's pictures, at the head of its own screen and on home's way there. Events don't have all of them.
class EventBannerView : public Component {
    COMPONENT(EventBannerView, Component)
public:
    void Show(const Shared::EventDataModel* event);

private:
    struct Layer {
        Ref<Image> Shown;
        std::string Asset;  // in the event's bundle
        RECORD(Layer, Shown, Asset)
    };
    std::vector<Layer> _layers;
    Inject<EventDataManager> _events;
    Inject<IconManager> _icons;
};

}  // namespace ZVK
