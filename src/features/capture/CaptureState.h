#pragma once

namespace mapwright {

class Json;

// A part of what the command `state` shows as "capture". Bind a class as this to add one.
class ICaptureState {
public:
    virtual ~ICaptureState() = default;
    virtual void Describe(Json& state) const = 0;
};

}  // namespace mapwright
