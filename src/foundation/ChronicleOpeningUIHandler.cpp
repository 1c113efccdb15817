#include "foundation/ChronicleOpeningUIHandler.h"

#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationManager.h"
#include "records/Campaign.h"

namespace ZVK {

DEFINE_COMPONENT(ChronicleOpeningUIHandler, FIELDS(_title, _latestSegment, _tapButton), EVENTS())

void ChronicleOpeningUIHandler::SetChronicle(std::shared_ptr<const Shared::ChronicleDataModel> chronicle) {
    if (!chronicle || _chronicle == chronicle) return;
    _chronicle = std::move(chronicle);
    const auto& heroes = _chronicle->RelatedHeroes;
    std::string names;  // "A, B & C"
    for (size_t i = 0; i < heroes.size(); ++i)
        names += (i == 0 ? "" : i + 1 < heroes.size() ? ", " : " & ") + heroes[i];
    _title->SetValue(Format(Localize("POPUP_CHRONICLE", "HEADER_TITLE"), names));
    _latestSegment->SetValue(_chronicle->FirstSegment);
}

}  // namespace ZVK
