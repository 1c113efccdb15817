#pragma once

#include "engine/Record.h"

#include <random>
#include <string>
#include <vector>

// What sounds there are. A sound id, such as "SFX_ButtonAccept", names a group: clips with a rule for playing them.

namespace ZVK {

enum class AudioType : uint8_t { BGM, SFX, AMB };

enum class PlayAudioType : uint8_t {
    INDEX,     // one of the clips, music again and again
    RANDOM,    // any of them
    SEQUENCE,  // one after the other, then from the start
    LOOPLAST,  // one after the other; the last goes on for ever
};
ENUM_NAMES(PlayAudioType, INDEX, RANDOM, SEQUENCE, LOOPLAST)

struct AudioData {
    std::string Name;  // of the clip
    float Volume = 1;
    bool RandomPitch = false;  // effects only
    float MinRandomPitch = 1, MaxRandomPitch = 1;
    RECORD(AudioData, Name, Volume, RandomPitch, MinRandomPitch, MaxRandomPitch)
    float DrawPitch(std::minstd_rand& random) const;  // for one time that it is played
};

struct AudioGroupData {
    std::string GroupName;
    ZVK::PlayAudioType PlayAudioType{};
    int32_t PlayAudioIndex = 0;  // for `INDEX`
    std::string BundleName;      // that holds the clips of effects; music and ambience have a bundle for each clip
    std::vector<AudioData> Clips;
    std::vector<AudioData> LayerClips;  // of music with two tracks: what plays along with the clip of the same index
    RECORD(AudioGroupData, GroupName, PlayAudioType, PlayAudioIndex, BundleName, Clips, LayerClips)
    // Which of these clips an effect plays this time, or music again and again. Null when there is none.
    const AudioData* PickClip(const std::vector<AudioData>& clips, std::minstd_rand& random) const;
};

struct AudioManagerSettings {
    std::vector<AudioGroupData> BgmGroupDataList, SfxGroupDataList, AmbienceGroupDataList;
    RECORD(AudioManagerSettings, BgmGroupDataList, SfxGroupDataList, AmbienceGroupDataList)

    // The first group of that name, or null.
    const AudioGroupData* Find(AudioType type, std::string_view name) const;
};

}  // namespace ZVK
