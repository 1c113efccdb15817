#include "quests/EventBannerView.h"

#include "data/events/EventDataManager.h"
#include "engine/widgets/Image.h"

namespace ZVK {

DEFINE_COMPONENT(EventBannerView, FIELDS(_layers), EVENTS())

void EventBannerView::Show(const Shared::EventDataModel* event) {
    ++_shows;
    for (const Layer& layer : _layers) {
        layer.Shown->Object().SetActive(false);
        _events->LoadEventPicture(event, layer.Asset, On([this, image = layer.Shown, show = _shows](Sprite picture) {
            if (show != _shows || !picture) return;
            image->Shown = std::move(picture);
            image->Object().SetActive(true);
        }));
    }
}

}  // namespace ZVK
