#pragma once

#include "foundation/PopupSignals.h"

namespace ZVK {

// A question whose No leads on just as its Yes does, such as a choice between two languages. The back key takes
// neither.
struct ShowEitherPopupSignal : ShowChoicePopupSignal {
    using ShowChoicePopupSignal::ShowChoicePopupSignal;
    Callback<> OnBack;
};

}  // namespace ZVK
