#pragma once
// How a feature leads the player to what waits beyond the edge of the screen. In each step it names all that deserves a
// sign; those in sight get none.
//
//     class OverloadSigns : public IEdgeSignSource {
//         void AddSigns(std::vector<EdgeSign>& signs) override {
//             for (auto* factory : overload_.Factories()) signs.push_back({factory->hex, IconOf(*factory), factory});
//         }
//     };
//     scene.Bind<OverloadSigns>().As<IEdgeSignSource>();
#include <string_view>
#include <vector>

#include "world/map/Hex.h"

namespace mapwright {

struct Building;

struct EdgeSign {
    FractionalHex hex;             // where a tap takes the camera
    std::string_view icon;         // a picture's address that stays: a constant, or one of a catalogue
    Building* building = nullptr;  // whose popup opens there
};

class IEdgeSignSource {
public:
    virtual ~IEdgeSignSource() = default;
    virtual void AddSigns(std::vector<EdgeSign>& signs) = 0;
};

}  // namespace mapwright
