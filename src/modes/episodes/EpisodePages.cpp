#include "modes/episodes/EpisodePages.h"

#include "data/player/PlayerDataManager.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "modes/episodes/EpisodeDataManager.h"
#include "modes/episodes/EpisodeMenuUiHandler.h"

namespace ZVK {

using namespace Engine;

namespace {

// For a player in the second chapter.
void OpenEpisodes(Pilot& pilot, const char* page) {
    auto& player = pilot.Client().Get<PlayerDataManager>();
    Shared::PlayerCampaign& campaign = player.Player().Campaign;
    if (campaign.ChapterId < 2) {
        campaign.CurrentChapter = "2";
        campaign.CurrentSegment = "7";
        campaign.ChapterId = 2;
        campaign.SegmentId = 7;
        for (const char* segment : {"1", "5", "6", "11", "12"}) campaign.CompletedCampaign.push_back({"1", segment});
    }
    EnterMain(pilot, MainTabScreen::Campaign);
    InScene<EpisodeMenuUiHandler>(pilot).Open(page);
    pilot.Wait(0.5);
}

template <const char* Chapter>
void ShowChapter(Pilot& pilot, SceneObject&) {
    pilot.Client().Get<EpisodeDataManager>().LastChapterId = Chapter;
    OpenEpisodes(pilot, "campaign");
}
constexpr char first[] = "1", second[] = "2";

constexpr GalleryPage episodePages[] = {
    {"episodes", [](Pilot& pilot, SceneObject&) { OpenEpisodes(pilot, "campaign"); }},
    {"episodes chronicles", [](Pilot& pilot, SceneObject&) { OpenEpisodes(pilot, "chronicle"); }},
    {"episodes banner", [](Pilot& pilot, SceneObject&) { OpenEpisodes(pilot, "024"); }},
    {"episodes chapter", &ShowChapter<second>},
    {"episodes prize", &ShowChapter<first>},
};

}  // namespace

GalleryPages EpisodePages() { return episodePages; }

}  // namespace ZVK
