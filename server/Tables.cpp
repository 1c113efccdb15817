#include "server/Tables.h"

#include "engine/Digest.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <algorithm>
#include <fstream>
#include <sstream>

namespace Server {

namespace {

using namespace Engine;

// A file that is there but can't be read whole stops the server: half a table would only fail later, and elsewhere.
struct Reader {
    std::string Folder;
    std::map<std::string, std::string>& Versions;

    template <class T>
    void Read(const std::string& name, T& rows) {
        std::ifstream file(Folder + "/" + name + ".json", std::ios::binary);
        std::ostringstream text;
        if (file) text << file.rdbuf();
        Versions[name] = ToHex(Md5(text.str())).substr(0, 12);
        if (!file) return;
        std::string problem;
        JsonReading how{.Warn = [&problem](std::string_view line) { problem += std::string(line) + "\n"; },
                        .IsContent = true};
        auto read = ReadJson<T>(text.str(), how);
        if (!read || !problem.empty()) throw std::runtime_error(name + ".json: " + problem);
        rows = std::move(*read);
    }
};

template <class T, class Id>
const T* FindRow(const std::vector<std::shared_ptr<T>>& rows, Id T::*id, const std::string& wanted) {
    auto found = std::find_if(rows.begin(), rows.end(), [&](const auto& row) { return (*row).*id == wanted; });
    return found == rows.end() ? nullptr : found->get();
}

}  // namespace

Tables::Tables(const std::string& folder) {
    Reader reader{folder, Versions};
    reader.Read("game_hero", Heroes);
    reader.Read("game_hero_visuals", HeroVisuals);
    reader.Read("game_item", Items);
    reader.Read("game_equipset", EquipmentSets);
    reader.Read("game_chapter", Chapters);
    reader.Read("game_cost", Costs);
    reader.Read("game_daily_reward", DailyRewards);
    reader.Read("game_altar_rewards", AltarRewards);
    reader.Read("game_blacksmith", Blacksmith);
    reader.Read("game_errand_availability", ErrandAvailability);
    reader.Read("game_errand_levelup_requirement", ErrandLevels);
    // These never leave the server as tables.
    std::map<std::string, std::string> own;
    Reader ownReader{folder, own};
    ownReader.Read("player_levels", PlayerLevels);
    ownReader.Read("new_player", NewPlayer);
    ownReader.Read("settings", Settings);
}

std::string ServerSettings::SaltedClientVersion() const {
    std::string version = std::to_string(ClientVersion);
    return ClientSalt.empty() ? version : ToBase64(Md5(ClientSalt + version));
}

const Shared::ChapterDataModel* Tables::Chapter(const std::string& id) const {
    return FindRow(Chapters, &Shared::ChapterDataModel::ChapterId, id);
}
const Shared::SegmentDataModel* Tables::Segment(const std::string& chapterId, const std::string& segmentId) const {
    const Shared::ChapterDataModel* chapter = Chapter(chapterId);
    return chapter ? FindRow(chapter->Segments, &Shared::SegmentDataModel::SegmentId, segmentId) : nullptr;
}
const Shared::ItemDataModel* Tables::Item(const std::string& id) const {
    return FindRow(Items, &Shared::ItemDataModel::ItemId, id);
}

}  // namespace Server
