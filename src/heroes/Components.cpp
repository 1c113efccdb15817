#include "heroes/Components.h"

#include "heroes/LevelCapView.h"
#include "heroes/ZiviListView.h"

namespace ZVK {

Engine::ComponentTable HeroComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &LevelCapView::Info,
        &ScrollPage_ZiviListView::Info,
        &ZiviListView::Info,
    };
    return all;
}

}  // namespace ZVK
