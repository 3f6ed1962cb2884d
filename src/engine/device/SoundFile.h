#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace mapwright {

// Reads a clip in memory (OGG, WAV, FLAC), from its start or any other moment. The data must outlive the object.
class SoundFile {
public:
    explicit SoundFile(std::string_view data);
    ~SoundFile();

    bool CanBePlayed() const { return frames_ > 0; }
    int Channels() const { return channels_; }
    int Rate() const { return rate_; }
    std::int64_t Frames() const { return frames_; }
    float Seconds() const { return static_cast<float>(frames_) / static_cast<float>(rate_); }

    void GoTo(float second);
    // Returns the next `frames` frames, or fewer if the clip ends sooner.
    std::vector<short> Read(std::int64_t frames);

private:
    struct Hidden;
    std::unique_ptr<Hidden> hidden_;
    int channels_ = 1, rate_ = 1;
    std::int64_t frames_ = 0;
};

}  // namespace mapwright
