#include "audio/AudioConfig.h"

#include <algorithm>

#include "engine/Files.h"
#include "engine/Record.h"

namespace mapwright {

AudioConfig AudioConfig::Load(const Files& files) {
    auto text = files.Read("Assets/Settings/Audio.json", "AudioConfig");
    return text ? ReadJson<AudioConfig>(*text) : AudioConfig();
}

const AudioSample* AudioConfig::GetAudioSample(std::string_view id) const {
    auto found = std::ranges::find(audioSamples, id, &AudioSample::id);
    return found == audioSamples.end() ? nullptr : &*found;
}

}  // namespace mapwright
