#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/math/Geometry.h"

namespace mapwright {

class Atlas;
struct AtlasRegion;
struct PictureSource;

// A handle to a drawing from the assets, which can be copied freely. An empty one draws nothing. The drawing is freed
// some seconds after its last handle is gone.
class Picture {
public:
    Picture() = default;
    explicit operator bool() const { return source_ != nullptr; }
    // The drawing's own size, in interface points.
    Vec2 Size() const;
    const std::string& Address() const;
    friend bool operator==(const Picture&, const Picture&) = default;

private:
    friend class Pictures;
    std::shared_ptr<PictureSource> source_;
};

// Loads pictures (SVG and PNG) by address and keeps their pixels, at each size that is needed, in the atlas.
class Pictures {
public:
    // Returns the content of the file at an address, or nothing.
    using ReadAsset = std::function<std::optional<std::string>(std::string_view address)>;

    Pictures(Atlas& atlas, ReadAsset read);
    ~Pictures();

    // Never fails: a picture that is missing or can't be read is logged with its address and the asker, and is shown as
    // a striped card.
    Picture Load(std::string_view address, std::string_view asker);
    // Returns an empty picture for an unknown address, and logs nothing.
    Picture TryLoad(std::string_view address);

    enum class Look : std::uint8_t { Plain, Grey, Silhouette };
    // Returns the pixels for drawing a picture `size` pixels large. Once an SVG stands still, they have exactly this
    // size. Until then, they are usually at least half and at most twice as large, and there may be none while another
    // thread draws the first ones. A silhouette is white, and wider by `outset` pixels on every side.
    AtlasRegion Pixels(const Picture& picture, Vec2 size, Look look = Look::Plain, int outset = 0);
    // Call this once per frame. A picture stands still as long as every frame asks for the same size.
    void BeginFrame();

private:
    struct Hidden;
    std::unique_ptr<Hidden> hidden_;
};

}  // namespace mapwright
