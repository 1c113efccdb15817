#include "Bake.h"

#include "Pixels.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <algorithm>
#include <atomic>
#include <fstream>
#include <iterator>
#include <set>
#include <thread>

using namespace Engine;

namespace {

// What the last run made.
struct Done {
    std::string Key;
    Made Result;
    RECORD(Done, Key, Result)
};
using State = Dictionary<std::string, Done>;

std::string Read(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

std::vector<fs::path> FilesIn(const fs::path& folder) {
    std::error_code none;
    std::vector<fs::path> files{fs::directory_iterator(folder, none), {}};
    std::sort(files.begin(), files.end());
    return files;
}

template <class T>
void ReadList(const fs::path& path, T& value) {
    JsonReading how{
        .Warn = [&](std::string_view problem) { Log::Error("{}: {}", path.string(), problem); }, .IsContent = true};
    std::string problem;
    if (!ReadJson(Read(path), Detail::FieldTypeOf<T>, &value, how, &problem))
        throw std::runtime_error(path.string() + ": " + problem);
}

// Empty when a source is missing.
std::string KeyOf(const Task& task, const std::string& program) {
    std::string key = program + task.Recipe;
    for (const fs::path& listed : task.Sources) {
        fs::path source = FindPicture(listed);
        std::error_code error;
        auto size = fs::file_size(source, error);
        auto changed = fs::last_write_time(source, error);
        if (error) return {};
        key += Format("\n{} {} {}", source.string(), size, changed.time_since_epoch().count());
    }
    return std::to_string(std::hash<std::string>()(key));
}

bool IsMade(const Made& result, const fs::path& out) {
    auto exists = [&out](const auto& item) { return fs::exists(out / item.second.File); };
    return std::all_of(result.Pictures.begin(), result.Pictures.end(), exists) &&
           std::all_of(result.Sounds.begin(), result.Sounds.end(), exists);
}

// On all cores.
std::vector<Made> Run(const std::vector<const Task*>& tasks, const fs::path& out) {
    std::vector<Made> results(tasks.size());
    std::atomic<size_t> next = 0;
    auto work = [&] {
        for (size_t i; (i = next++) < tasks.size();) {
            try {
                results[i] = tasks[i]->Make(out);
            } catch (const std::exception& problem) {
                Log::Error("{}: {}", tasks[i]->Name, problem.what());
            }
        }
    };
    std::vector<std::thread> threads(std::min<size_t>(std::max(1u, std::thread::hardware_concurrency()), tasks.size()));
    for (std::thread& thread : threads) thread = std::thread(work);
    for (std::thread& thread : threads) thread.join();
    return results;
}

// Files that no index names any more are removed.
void WriteIndexes(const State& state, const fs::path& baked) {
    Made all;
    std::set<fs::path> files;
    for (const auto& [name, done] : state) {
        for (const auto& [id, picture] : done.Result.Pictures)
            files.insert(baked.parent_path() / (all.Pictures[id] = picture).File);
        for (const auto& [id, sound] : done.Result.Sounds)
            files.insert(baked.parent_path() / (all.Sounds[id] = sound).File);
    }
    WriteText(baked / "pictures.json", WriteJson(all.Pictures));
    WriteText(baked / "sounds.json", WriteJson(all.Sounds));
    for (const fs::path& folder : FilesIn(baked))
        if (fs::is_directory(folder))
            for (const fs::path& file : FilesIn(folder))
                if (!files.count(file)) fs::remove(file);
}

}  // namespace

void WriteText(const fs::path& file, const std::string& text) {
    if (Read(file) == text) return;  // or the bundles would be packed anew
    fs::path draft = file.string() + ".new";
    if (!(std::ofstream(draft, std::ios::binary) << text << std::flush))
        throw std::runtime_error(file.string() + " can't be written");
    fs::rename(draft, file);
}

ArtList ArtList::Read(const fs::path& assets) {
    ArtList all;
    std::vector<fs::path> files = FilesIn(assets / "art");
    files.push_back(assets / "look/pictures.json");
    for (const fs::path& file : files) {
        ArtList list;
        ReadList(file, list);
        auto append = [](auto& to, auto& from) { to.insert(to.end(), from.begin(), from.end()); };
        auto merge = [](auto& to, auto& from) {
            for (auto& [id, art] : from) to[id] = art;
        };
        append(all.Heroes, list.Heroes);
        append(all.Landscapes, list.Landscapes);
        append(all.Icons, list.Icons);
        merge(all.Painted, list.Painted);
        merge(all.Magic, list.Magic);
        merge(all.Titles, list.Titles);
        merge(all.Sounds, list.Sounds);
    }
    return all;
}

// Releases carry a number in their path, so the folders are known by what they hold.
Packages Packages::Find(const fs::path& icons) {
    Packages found{.Icons = icons};
    for (const fs::path& game : FilesIn("/usr/share/games"))
        for (const fs::path& release : FilesIn(game))
            if (fs::exists(release / "data/core/images/portraits")) found.Core = release / "data/core";
    for (const fs::path& font : FilesIn("/usr/share/sounds/sf2"))
        if (font.extension() == ".sf2") found.SoundFont = font;
    for (const fs::path& family : FilesIn("/usr/share/fonts/truetype"))
        if (fs::exists(family / "AveriaSerifGWF-Bold.ttf")) found.TitleFont = family / "AveriaSerifGWF-Bold.ttf";
    return found;
}

size_t Bake(const fs::path& project, const fs::path& out, const Packages& packages) {
    Theme theme;
    ReadList(project / "assets/theme.json", theme);
    ArtList list = ArtList::Read(project / "assets");
    std::vector<Task> tasks;
    AddHeroes(tasks, list, packages, theme);
    AddPlaces(tasks, list, packages);
    AddIcons(tasks, list, packages);
    AddMagic(tasks, list, packages);
    AddTitles(tasks, list, packages);
    AddSounds(tasks, list, packages);

    fs::path baked = out / "baked", statePath = baked / "state.json";
    for (const char* folder : {"heroes", "places", "icons", "magic", "titles", "sounds"})
        fs::create_directories(baked / folder);
    State before, after, kept;
    const std::string known = Read(statePath);
    ReadJson(known, Detail::FieldTypeOf<State>, &before);
    std::string program;
    for (const fs::path& source : FilesIn(project / "tools/bake")) program += Read(source);

    std::vector<const Task*> wanted;
    std::vector<std::string> absent;
    for (const Task& task : tasks) {
        std::string key = KeyOf(task, program);
        Done* done = before.Find(task.Name);
        if (key.empty()) {
            absent.push_back(task.Name);
        } else if (done && done->Key == key && IsMade(done->Result, out)) {
            kept[task.Name] = after[task.Name] = std::move(*done);
        } else {
            after[task.Name].Key = key;
            wanted.push_back(&task);
        }
    }
    if (!absent.empty())
        Log::Warning(
            "{} pictures and sounds are left out, since their art isn't installed: {} …", absent.size(), absent[0]);

    if (!wanted.empty()) WriteText(statePath, WriteJson(kept));  // or what is cut short now would count as made
    std::vector<Made> results = Run(wanted, out);
    for (size_t i = 0; i < wanted.size(); ++i) {
        if (results[i].Pictures.empty() && results[i].Sounds.empty())
            after.Remove(wanted[i]->Name);  // it failed: try again next time
        else
            after[wanted[i]->Name].Result = std::move(results[i]);
    }
    std::string state = WriteJson(after);
    if (state != known) WriteIndexes(after, baked);
    WriteText(statePath, state);
    return state != known ? wanted.size() : 0;
}
