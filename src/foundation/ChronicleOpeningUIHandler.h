#pragma once

#include "foundation/BaseUiHandler.h"

#include <memory>

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

namespace Shared {
struct ChronicleDataModel;
}  // namespace Shared

// The card with which a hero's side story opens: whose it is, and where it begins.
class ChronicleOpeningUIHandler : public BaseScreenUiHandler {
    COMPONENT(ChronicleOpeningUIHandler, BaseScreenUiHandler)
public:
    // With the names of its heroes and of its first segment, in place of their ids.
    void SetChronicle(std::shared_ptr<const Shared::ChronicleDataModel> chronicle);
    Button& TapButton() const { return *_tapButton; }

private:
    Ref<Text> _title, _latestSegment;
    Ref<Button> _tapButton;
    std::shared_ptr<const Shared::ChronicleDataModel> _chronicle;
};

}  // namespace ZVK
