#pragma once
// How a feature points the player to things beyond the edge of the screen. In each step it lists everything that
// deserves a sign; things in sight get none. The look of a sign, and what a tap on it does, are defined by a row like
// those in PointerSettings.h.
//
//     constexpr PointerKind firePointer{.name = "FirePointer", .icon = "Assets/Pictures/Effects/flame.svg", ...};
//     class FireSigns : public IEdgeSignSource {
//         void AddSigns(std::vector<EdgeSign>& signs) override {
//             for (auto* building : fires_.Burning()) signs.push_back({&firePointer, building->hex, building});
//         }
//     };
//     scene.Bind<FireSigns>().As<IEdgeSignSource>();
#include <vector>

#include "shell/overlays/PointerSettings.h"
#include "world/map/Hex.h"

namespace mapwright {

struct Building;

struct EdgeSign {
    const PointerKind* kind;
    FractionalHex hex;  // where a tap takes the camera
    Building* building = nullptr;
    std::string_view icon = kind->icon;  // a picture's address that outlives the sign: a constant, or from a catalogue

    bool IsFor(const EdgeSign& other) const { return kind == other.kind && hex == other.hex; }
};

class IEdgeSignSource {
public:
    virtual ~IEdgeSignSource() = default;
    virtual void AddSigns(std::vector<EdgeSign>& signs) = 0;
};

}  // namespace mapwright
