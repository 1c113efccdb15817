#include "heroes/Components.h"

#include "heroes/AltarInfoPopupUiHandler.h"
#include "heroes/LevelCapView.h"
#include "heroes/ZiviListUiHandler.h"
#include "heroes/ZiviListView.h"

namespace ZVK {

Engine::ComponentTable HeroComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &AltarInfoPopupUiHandler::Info,
        &LevelCapView::Info,
        &ScrollPage_ZiviListView::Info,
        &ZiviListUiHandler::Info,
        &ZiviListView::Info,
    };
    return all;
}

}  // namespace ZVK
