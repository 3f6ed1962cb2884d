#pragma once
#include <string>
#include <vector>

#include "engine/draw/Picture.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// Draws the map's plants in a picture: always the same plants, a few large ones and many small ones.
class HubPlants : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    struct Grove {
        Vec2 at, reach;  // its middle and how far it reaches, as parts of the node from the lower left corner
        std::vector<std::string> plants;
        int count = 1;
        float size = 100;
        void Fields(RecordFields& field);
    };
    std::vector<Grove> groves;

    void Draw(Painter& painter) override;

private:
    struct Plant {
        Picture picture;
        Vec2 place;
        float size;
    };
    void Grow();

    std::vector<Plant> plants_;  // from far to near
};

}  // namespace mapwright
