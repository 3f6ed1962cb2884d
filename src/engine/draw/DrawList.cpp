#include "engine/draw/DrawList.h"

namespace mapwright {
namespace {

// Enough for any screen, even the map of islands late in the game, since growing a list delays the frame.
constexpr std::size_t usualVertices = 1 << 17, usualIndices = 1 << 19;

template <class T>
void MakeRoom(std::vector<T>& list, std::size_t count, std::size_t usual) {
    if (list.size() < count) list.resize(std::max({count, list.size() * 2, usual}));
}

}  // namespace

PremultipliedColor::PremultipliedColor(Color color, float alpha) {
    alpha = std::clamp(color.a * alpha, 0.f, 1.f);
    auto byte = [&](float part) { return static_cast<std::uint8_t>(std::clamp(part, 0.f, 1.f) * alpha * 255 + 0.5f); };
    r = byte(color.r);
    g = byte(color.g);
    b = byte(color.b);
    a = byte(1);
}

void DrawList::Clear() {
    vertexCount_ = indexCount_ = 0;
    commands_.clear();
}

DrawList::Room DrawList::Add(int page, std::size_t vertexCount, std::size_t indexCount) {
    MakeRoom(vertices_, vertexCount_ + vertexCount, usualVertices);
    MakeRoom(indices_, indexCount_ + indexCount, usualIndices);
    if (commands_.empty() || commands_.back().page != page || commands_.back().clip != clip_)
        commands_.push_back(
            {page, clip_, static_cast<std::uint32_t>(indexCount_), 0, static_cast<std::uint32_t>(vertexCount_), 0});
    commands_.back().indexCount += static_cast<std::uint32_t>(indexCount);
    commands_.back().vertexCount += static_cast<std::uint32_t>(vertexCount);
    Room room{vertices_.data() + vertexCount_, indices_.data() + indexCount_, static_cast<std::uint32_t>(vertexCount_)};
    vertexCount_ += vertexCount;
    indexCount_ += indexCount;
    return room;
}

}  // namespace mapwright
