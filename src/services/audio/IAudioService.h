#pragma once
#include <string_view>

namespace mapwright {

// Plays the game's sounds by their ids.
class IAudioService {
public:
    virtual ~IAudioService() = default;
    virtual void Play(std::string_view sound) = 0;
    virtual void Stop(std::string_view sound) = 0;
};

}  // namespace mapwright
