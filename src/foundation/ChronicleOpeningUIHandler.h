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
    void SetChronicle(std::shared_ptr<const Shared::ChronicleDataModel> chronicle);

protected:
    void OnCreate() override;

private:
    Ref<Text> _title, _latestSegment;
    Ref<Button> _tapButton;
    std::shared_ptr<const Shared::ChronicleDataModel> _chronicle;
};

}  // namespace ZVK
