#pragma once

namespace mapwright {

class Json;

// What of the territory event testers see in `state` as "capture": bind a class as this to add to it.
class ICaptureState {
public:
    virtual ~ICaptureState() = default;
    virtual void Describe(Json& state) const = 0;
};

}  // namespace mapwright
