#pragma once

#include "data/tutorial/TutorialPresets.h"

namespace ZVK {

// Sequences without a place in the campaign, for whoever writes tutorials.
struct TutorialSequenceLibraryPreset {
    std::vector<std::shared_ptr<TutorialSequencePreset>> TutorialLibrary;
    RECORD(TutorialSequenceLibraryPreset, TutorialLibrary)
};

}  // namespace ZVK
