#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/math/Ease.h"
#include "services/core/ids/ResourceId.h"
#include "services/core/ids/SoundIds.h"

namespace mapwright {

class Files;

// One sound of the game: which clip it plays, how, and how often.
struct AudioSample {
    std::string id;
    // File names in Assets/Sounds; if empty, the id is the name. Plays a random file, or all in turn if `loop` is on.
    std::vector<std::string> clips;
    bool canPlayMultiple = true;
    int priority = 0;  // if too many sounds play, it replaces one with a lower priority
    std::vector<std::string> mixerGroups{std::string(Constants::Sound::MixerGroups::SFX)};
    bool loop = false;
    float volume = 1;
    float stereoPan = 0;
    Vec2 pitch{1, 1};  // a random one between these two
    float startFrom = 0;
    int playEach = 1;  // 2 plays it only every second time, and so on

    bool PlaysInTurn() const { return loop && clips.size() > 1; }
    void Fields(auto& field) {
        field("id", id);
        field("clips", clips);
        field("canPlayMultiple", canPlayMultiple);
        field("priority", priority);
        field("mixerGroups", mixerGroups);
        field("loop", loop);
        field("volume", volume);
        field("stereoPan", stereoPan);
        field("pitch", pitch);
        field("startFrom", startFrom);
        field("playEach", playEach);
    }
};

// The sounds of a resource that flies to its counter.
struct ResourceAudio {
    ResourceId resourceType;
    std::string spawnAudioSample, flyAudioSample, collectAudioSample;

    void Fields(auto& field) {
        field("resourceType", resourceType);
        field("spawnAudioSample", spawnAudioSample);
        field("flyAudioSample", flyAudioSample);
        field("collectAudioSample", collectAudioSample);
    }
};

// The sounds of buildings that do the same kind of work: `hum` while they work, and `out` when a factory's goods leave.
struct WorkAudio {
    std::string hum, out;
    std::vector<BuildingTypeId> buildings;

    void Fields(auto& field) {
        field("hum", hum);
        field("out", out);
        field("buildings", buildings);
    }
};

// The game's sounds and how they are mixed. Levels and curves go from 0 to 1; the zoom is 0 close up and 1 far out.
struct AudioConfig {
    bool isAudioEnabled = true;
    float defaultMusicVolume = 1;
    float defaultSfxVolume = 1;
    std::vector<AudioSample> audioSamples;
    int maxPlaybackAudioSamplesCount = 5;

    std::string mainBackgroundMusic;
    std::string backgroundAmbientMusic;  // while the music is off
    float backgroundFade = 2;            // seconds
    std::vector<ResourceAudio> resourceAudio;
    std::vector<WorkAudio> workAudio;

    Curve spatialCurve;               // a building's level by distance, as a fraction of the hearing radius
    int simultaneousObjectSound = 0;  // how many buildings may make the same sound at a time
    Vec2 buildingGroupMinMaxVolume{0, 1};
    Curve buildingGroupSoundCurve;  // the level of all buildings by zoom
    Vec2 buildingGroupMinMaxRadius{6.4f, 10};
    Curve buildingGroupSoundRadiusCurve;  // the hearing radius by zoom

    static AudioConfig Load(const Files& files);
    const AudioSample* GetAudioSample(std::string_view id) const;  // nullptr if unknown

    void Fields(auto& field) {
        field("isAudioEnabled", isAudioEnabled);
        field("defaultMusicVolume", defaultMusicVolume);
        field("defaultSfxVolume", defaultSfxVolume);
        field("audioSamples", audioSamples);
        field("maxPlaybackAudioSamplesCount", maxPlaybackAudioSamplesCount);
        field("mainBackgroundMusic", mainBackgroundMusic);
        field("backgroundAmbientMusic", backgroundAmbientMusic);
        field("backgroundFade", backgroundFade);
        field("resourceAudio", resourceAudio);
        field("workAudio", workAudio);
        field("spatialCurve", spatialCurve);
        field("simultaneousObjectSound", simultaneousObjectSound);
        field("buildingGroupMinMaxVolume", buildingGroupMinMaxVolume);
        field("buildingGroupSoundCurve", buildingGroupSoundCurve);
        field("buildingGroupMinMaxRadius", buildingGroupMinMaxRadius);
        field("buildingGroupSoundRadiusCurve", buildingGroupSoundRadiusCurve);
    }
};

}  // namespace mapwright
