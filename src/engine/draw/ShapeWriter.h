#pragma once
#include "engine/draw/Atlas.h"
#include "engine/draw/DrawList.h"

namespace mapwright {

// Writes triangles in plain colours into the room that `DrawList::Add` returns.
struct ShapeWriter {
    DrawList::Room room;
    std::uint32_t vertexCount = 0;

    std::uint32_t Vertex(Vec2 place, PremultipliedColor color) {
        room.vertices[vertexCount] = {place, Atlas::whiteTexel, color};
        return room.firstVertex + vertexCount++;
    }
    void Triangle(std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        room.indices[0] = a;
        room.indices[1] = b;
        room.indices[2] = c;
        room.indices += 3;
    }
    void Quad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }
};

}  // namespace mapwright
