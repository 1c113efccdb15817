#include "Bake.h"
#include "Score.h"
#include "engine/Format.h"
#include "engine/Json.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <iterator>
#include <sndfile.h>
#include <spawn.h>
#include <sstream>
#include <stdexcept>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

extern char** environ;

namespace {

std::string TakeAll(int file) {
    std::string bytes(static_cast<size_t>(std::max<off_t>(0, lseek(file, 0, SEEK_END))), '\0');
    if (pread(file, bytes.data(), bytes.size(), 0) < 0) bytes.clear();
    close(file);
    return bytes;
}

// Returns what the program writes to its standard output. On a full disk these write half a sound to a file, call that
// a success, and complain at most.
std::string Run(std::vector<std::string> command) {
    std::vector<char*> arguments;
    for (std::string& argument : command) arguments.push_back(argument.data());
    arguments.push_back(nullptr);
    int output = memfd_create("output", MFD_CLOEXEC), complaints = memfd_create("complaints", MFD_CLOEXEC);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, output, 1);
    posix_spawn_file_actions_adddup2(&actions, complaints, 2);
    pid_t child = 0;
    int error = posix_spawnp(&child, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    int status = 0;
    while (!error && waitpid(child, &status, 0) < 0 && errno == EINTR) {}
    std::string made = TakeAll(output), said = TakeAll(complaints);
    if (error) throw std::runtime_error(command[0] + ": " + std::strerror(error));
    if (status != 0 || said.find(" FAIL ") != said.npos) throw std::runtime_error(command[0] + " failed: " + said);
    return made;
}

void AddWords(std::vector<std::string>& command, const std::string& text) {
    std::istringstream words(text);
    command.insert(command.end(), std::istream_iterator<std::string>(words), {});
}

float SecondsOf(const fs::path& file) {
    SF_INFO info{};
    SNDFILE* sound = sf_open(file.c_str(), SFM_READ, &info);
    if (!sound) throw std::runtime_error(file.filename().string() + " holds no sound");
    sf_close(sound);
    return static_cast<float>(info.frames) / static_cast<float>(info.samplerate);
}

Made MakeSound(const std::string& id, const SoundRecipe& recipe, const fs::path& source, const fs::path& folder) {
    std::string file = "baked/sounds/" + id + ".ogg";
    fs::path target = folder / file;
    if (source.extension() == ".ogg" && recipe.Effects.empty() && recipe.Level >= 0) {
        fs::copy_file(source, target, fs::copy_options::overwrite_existing);
    } else {
        std::vector<std::string> command{"sox", "-V1"};
        fs::path notes = folder / ("baked/sounds/" + id + ".mid"), played = folder / ("baked/sounds/" + id + ".au");
        if (!recipe.Synth.empty()) {
            AddWords(command, "-r 44100 -n");
        } else if (!recipe.Score.empty()) {
            WriteText(notes, MidiOf(recipe.Score));
            WriteText(
                played, Run({"fluidsynth", "-qni", "-g", "0.7", "-r", "44100", "-T", "au", "-F", "-", source, notes}));
            command.push_back(played);
        } else {
            command.push_back(source);
        }
        AddWords(command, recipe.File.starts_with("music/") ? "-C 3 -r 44100" : "-C 5 -r 44100");
        AddWords(command, "-t ogg -");
        AddWords(command, recipe.Synth);
        AddWords(command, "gain -8 " + recipe.Effects);  // room for what the effects add
        AddWords(command, Engine::Format("norm {}", std::min(recipe.Level, -0.5f)));
        // Silence at the end would only keep a source busy; but layers of music must stay equally long.
        if (!recipe.File.starts_with("music/")) AddWords(command, "reverse silence 1 0.02 -60d reverse");
        WriteText(target, Run(command));
        fs::remove(notes);
        fs::remove(played);
    }
    Made made;
    made.Sounds[id] = {file, SecondsOf(target)};
    return made;
}

}  // namespace

void AddSounds(std::vector<Task>& tasks, const ArtList& list, const Packages& packages) {
    for (const auto& [id, recipe] : list.Sounds) {
        std::vector<fs::path> sources;
        if (!recipe.File.empty()) sources.push_back(packages.Core / recipe.File);
        if (!recipe.Score.empty()) sources.push_back(packages.SoundFont);
        tasks.push_back(
            {"sound " + id, Engine::WriteJson(recipe), sources, [=, id = id, recipe = recipe](const fs::path& folder) {
                 return MakeSound(id, recipe, sources.empty() ? fs::path() : sources[0], folder);
             }});
    }
}
