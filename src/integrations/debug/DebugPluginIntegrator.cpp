#include "integrations/debug/DebugPluginIntegrator.h"

#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LongList.h"
#include "engine/widgets/Text.h"

namespace QXT {

DEFINE_COMPONENT(DebugPluginIntegrator, FIELDS(_list, _closeButton), EVENTS())

void DebugPluginIntegrator::OnCreate() {
    _closeButton->Clicked.Add(On([this] { ShowConsole(false); }));
    _list->SetFill(On([this](SceneObject& row, size_t place) {
        row.Find("Line")->Get<Text>()->SetValue(_lines[_lines.size() - 1 - place]);
    }));
}

void DebugPluginIntegrator::LateUpdate() {
    if (_back.IsFor(Object())) return ShowConsole(false);
    auto lines = Log::RecentLines();
    if (lines == _lines) return;
    _lines = std::move(lines);
    _list->SetCount(_lines.size());
}

}  // namespace QXT
