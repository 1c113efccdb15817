#include "Score.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <stdexcept>

namespace {

constexpr int WholeNote = 1920;  // ticks
constexpr int Drums = 9;         // the channel that General MIDI keeps for them

const std::map<std::string, int> Instruments = {{"piano", 0}, {"celesta", 8}, {"glockenspiel", 9}, {"musicbox", 10},
    {"vibraphone", 11}, {"marimba", 12}, {"bells", 14}, {"strings", 48}, {"harp", 46}, {"timpani", 47}, {"choir", 52},
    {"trumpet", 56}, {"horn", 60}, {"brass", 61}, {"flute", 73}, {"shakuhachi", 77}, {"pad", 89}, {"crystal", 98},
    {"koto", 107}, {"kalimba", 108}, {"chime", 112}, {"woodblock", 115}, {"taiko", 116}, {"telephone", 124},
    {"applause", 126}, {"seashore", 122}, {"breath", 121}, {"organ", 19}, {"bass", 43}, {"pizzicato", 45}};

int KeyOf(const std::string& note) {
    constexpr std::string_view steps = "c d ef g a b";
    size_t step = steps.find(note.front());
    if (note.front() == ' ' || step == steps.npos || note.size() < 2) throw std::runtime_error("no note: " + note);
    bool isSharp = note[1] == '#';
    return static_cast<int>(step) + isSharp + 12 * (std::stoi(note.substr(isSharp ? 2 : 1)) + 1);
}

void AddNumber(std::string& bytes, uint32_t number, int count) {
    while (count--) bytes += static_cast<char>(number >> (8 * count) & 0xff);
}

// MIDI's own form: seven bits a byte, the last one without the mark.
void AddTicks(std::string& bytes, int ticks) {
    for (int shift = 21; shift > 0; shift -= 7)
        if (ticks >> shift) bytes += static_cast<char>((ticks >> shift & 0x7f) | 0x80);
    bytes += static_cast<char>(ticks & 0x7f);
}

}  // namespace

std::string MidiOf(const std::vector<std::string>& voices) {
    std::multimap<int, std::string> events;  // by tick
    auto event = [&events](int tick, int status, int first, int second = -1) {
        std::string bytes{static_cast<char>(status), static_cast<char>(first)};
        if (second >= 0) bytes += static_cast<char>(second);
        events.emplace(tick, bytes);
    };
    int nextChannel = 0;
    for (const std::string& voice : voices) {
        std::istringstream words(voice);
        std::string word;
        words >> word;
        int channel = word == "drums" ? Drums : nextChannel++;
        if (channel != Drums) {
            auto instrument = Instruments.find(word);
            if (instrument == Instruments.end()) throw std::runtime_error("no instrument: " + word);
            event(0, 0xc0 | channel, instrument->second);
        }
        int tick = 0, loudness = 100;
        while (words >> word) {
            if (word.front() == '=') {
                loudness = std::clamp(std::stoi(word.substr(1)), 1, 127);
                continue;
            }
            size_t slash = word.find('/');
            int length = slash == word.npos ? WholeNote : WholeNote / std::max(1, std::stoi(word.substr(slash + 1)));
            std::istringstream notes(word.substr(0, slash));
            for (std::string note; std::getline(notes, note, '+');) {
                if (note == "r") continue;
                int key = std::clamp(channel == Drums ? std::stoi(note) : KeyOf(note), 0, 127);
                event(tick, 0x90 | channel, key, loudness);
                event(tick + length, 0x80 | channel, key, 0);
            }
            tick += length;
        }
    }

    std::string track;
    int now = 0;
    for (const auto& [tick, bytes] : events) {
        AddTicks(track, tick - now);
        track += bytes;
        now = tick;
    }
    AddTicks(track, WholeNote);  // time for the last notes to fade
    track += std::string("\xff\x2f\x00", 3);

    std::string file = "MThd";
    AddNumber(file, 6, 4);
    AddNumber(file, 0, 2);
    AddNumber(file, 1, 2);
    AddNumber(file, WholeNote / 4, 2);
    file += "MTrk";
    AddNumber(file, static_cast<uint32_t>(track.size()), 4);
    return file + track;
}
