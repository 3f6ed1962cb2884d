#include "services/audio/AudioConfig.h"

#include "engine/data/AuthoredFile.h"
#include "services/query/Query.h"

namespace mapwright {

AudioConfig AudioConfig::Load(const Files& files) {
    return ReadAuthoredFile<AudioConfig>(files, "Assets/Settings/Audio.json", "AudioConfig");
}

const AudioSample* AudioConfig::GetAudioSample(std::string_view id) const {
    return From(audioSamples).FirstOrDefault([=](auto& sample) { return sample.id == id; });
}

}  // namespace mapwright
