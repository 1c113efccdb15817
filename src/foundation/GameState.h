#pragma once

namespace ZVK {

// What the foundation asks of the features above it. Absent while a feature isn't there.

struct ITutorialState {
    virtual ~ITutorialState() = default;
    virtual bool IsTutorialInProgress() const = 0;
};

struct ICampaignState {
    virtual ~ICampaignState() = default;
    virtual bool IsPlayingStory() const = 0;
};

}  // namespace ZVK
