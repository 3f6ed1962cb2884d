#pragma once
#include <memory>
#include <vector>

#include "engine/draw/WorldBatch.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// A level in miniature, as it looks when all of it is open.
struct Island {
    struct Thing {  // what stands or grows on a tile
        Picture picture;
        Vec2 offset;
        float size = 0;
    };
    struct Tile {
        Vec2 place;
        Color color;
        std::uint8_t shore = 0, borders = 0;  // a bit for each direction
        std::vector<Thing> things;
    };
    std::vector<Tile> tiles;
    std::vector<WorldVertex> shallows;
    Rect bounds;  // of the tiles' centres
};

// Shows an island as large as the node allows.
class IslandPicture : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    std::shared_ptr<const Island> island;
    // At 1 the island lies in shadow. Towards 0, its colours spread from the middle to the coast.
    float locked = 0;

    void Draw(Painter& painter) override;

private:
    Camera CameraFor(Vec2 size) const;
    void AddTile(const Island::Tile& tile);

    WorldBatch batch_;
    std::pair<std::shared_ptr<const Island>, float> drawn_;  // what `batch_` was filled with
};

}  // namespace mapwright
