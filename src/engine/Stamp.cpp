#include "engine/Stamp.h"

namespace mapwright {
namespace {

// Letters stay sharp only where they were drawn: a whole number of pixels away from the origin.
Vec2 WholePixels(const Painter& painter) {
    Vec2 origin = painter.ToPixels().origin;
    return {std::round(origin.x), std::round(origin.y)};
}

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
        const std::size_t end = command.firstIndex + command.indexCount;
        if (end > firstIndex_)
            parts_.push_back({command.page, end - std::max<std::size_t>(command.firstIndex, firstIndex_)});
    }
}

void Stamp::Show(Painter& painter) const {
    const unsigned alpha = painter.Faded({}).a;
    if (vertices_.empty() || alpha == 0) return;
    const Vec2 origin = WholePixels(painter);
    const float stretch = painter.ToPixels().x.x / scale_;
    auto& list = painter.List();
    auto room = list.Add(parts_.front().page, vertices_.size(), parts_.front().indexCount);
    for (std::size_t i = 0; i < vertices_.size(); ++i)
        room.vertices[i] = {vertices_[i].position * stretch + origin, vertices_[i].texel, vertices_[i].color};
    if (alpha < 255)
        for (std::size_t i = 0; i < vertices_.size(); ++i)
            room.vertices[i].color = Faded(room.vertices[i].color, alpha);

    const std::uint32_t firstVertex = room.firstVertex;
    auto* index = indices_.data();
    for (auto& part : parts_) {
        if (&part != &parts_.front()) room = list.Add(part.page, 0, part.indexCount);
        for (std::size_t i = 0; i < part.indexCount; ++i) room.indices[i] = firstVertex + *index++;
    }
}

}  // namespace mapwright
