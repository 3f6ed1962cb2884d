#include "engine/device/SoundFile.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>

namespace mapwright {

// Lets the decoder read the data like a file.
struct SoundFile::Hidden {
    std::string_view data;
    sf_count_t at = 0;
    SNDFILE* file = nullptr;

    ~Hidden() { sf_close(file); }

    static Hidden& Of(void* self) { return *static_cast<Hidden*>(self); }
    static sf_count_t Length(void* self) { return std::ssize(Of(self).data); }
    static sf_count_t Tell(void* self) { return Of(self).at; }
    static sf_count_t Seek(sf_count_t offset, int whence, void* self) {
        auto from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? Tell(self) : Length(self);
        return Of(self).at = std::clamp<sf_count_t>(from + offset, 0, Length(self));
    }
    static sf_count_t Read(void* target, sf_count_t count, void* self) {
        count = std::min(count, Length(self) - Tell(self));
        std::memcpy(target, Of(self).data.data() + Tell(self), static_cast<std::size_t>(count));
        Of(self).at += count;
        return count;
    }
};

SoundFile::SoundFile(std::string_view data) : hidden_(std::make_unique<Hidden>(data)) {
    SF_VIRTUAL_IO access{Hidden::Length, Hidden::Seek, Hidden::Read, nullptr, Hidden::Tell};
    SF_INFO info{};
    hidden_->file = sf_open_virtual(&access, SFM_READ, &info, hidden_.get());
    if (!hidden_->file || info.channels > 2) return;
    channels_ = info.channels;
    rate_ = info.samplerate;
    frames_ = info.frames;
}

SoundFile::~SoundFile() = default;

void SoundFile::GoTo(float second) {
    const auto frame = static_cast<std::int64_t>(second * static_cast<float>(rate_));
    sf_seek(hidden_->file, std::clamp<std::int64_t>(frame, 0, frames_), SEEK_SET);
}

std::vector<short> SoundFile::Read(std::int64_t frames) {
    std::vector<short> samples(static_cast<std::size_t>(frames * channels_));
    const auto read = sf_readf_short(hidden_->file, samples.data(), frames);
    samples.resize(static_cast<std::size_t>(std::max<sf_count_t>(read, 0) * channels_));
    return samples;
}

}  // namespace mapwright
