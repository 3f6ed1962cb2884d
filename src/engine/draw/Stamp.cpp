#include "engine/draw/Stamp.h"

namespace mapwright {
namespace {

// Letters stay sharp only if they move by whole pixels.
Vec2 WholePixels(const Painter& painter) { return Rounded(painter.ToPixels().origin); }

PremultipliedColor Faded(PremultipliedColor color, unsigned alpha) {
    auto part = [&](std::uint8_t byte) { return static_cast<std::uint8_t>(byte * alpha / 255); };
    return {part(color.r), part(color.g), part(color.b), part(color.a)};
}

}  // namespace

void Stamp::Begin(Painter& painter) {
    scale_ = painter.ToPixels().x.x;
    firstVertex_ = painter.List().Vertices().size();
    firstIndex_ = painter.List().Indices().size();
}

void Stamp::End(Painter& painter) {
    auto& list = std::as_const(painter).List();
    const Vec2 origin = WholePixels(painter);
    auto vertices = list.Vertices().subspan(firstVertex_);
    vertices_.assign(vertices.begin(), vertices.end());
    for (auto& vertex : vertices_) vertex.position -= origin;

    indices_.clear();
    for (auto index : list.Indices().subspan(firstIndex_))
        indices_.push_back(index - static_cast<std::uint32_t>(firstVertex_));
    parts_.clear();
    for (auto& command : list.Commands()) {
        const std::size_t vertexEnd = command.firstVertex + command.vertexCount;
        const std::size_t indexEnd = command.firstIndex + command.indexCount;
        if (vertexEnd > firstVertex_)
            parts_.push_back({command.page, vertexEnd - std::max<std::size_t>(command.firstVertex, firstVertex_),
                              indexEnd - std::max<std::size_t>(command.firstIndex, firstIndex_)});
    }
}

void Stamp::Show(Painter& painter) const {
    const unsigned alpha = painter.Faded({}).a;
    if (vertices_.empty() || alpha == 0) return;
    const Vec2 origin = WholePixels(painter);
    const float stretch = painter.ToPixels().x.x / scale_;
    auto& list = painter.List();
    const auto firstVertex = static_cast<std::uint32_t>(list.Vertices().size());
    auto* vertex = vertices_.data();
    auto* index = indices_.data();
    for (auto& part : parts_) {
        const auto room = list.Add(part.page, part.vertexCount, part.indexCount);
        for (std::size_t i = 0; i < part.vertexCount; ++i, ++vertex)
            room.vertices[i] = {vertex->position * stretch + origin, vertex->texel, vertex->color};
        if (alpha < 255)
            for (std::size_t i = 0; i < part.vertexCount; ++i)
                room.vertices[i].color = Faded(room.vertices[i].color, alpha);
        for (std::size_t i = 0; i < part.indexCount; ++i) room.indices[i] = firstVertex + *index++;
    }
}

}  // namespace mapwright
