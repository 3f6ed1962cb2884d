#include "engine/draw/SoftwareRenderer.h"

#include <atomic>
#include <cstring>
#include <thread>

namespace mapwright {
namespace {

constexpr int bandHeight = 40;  // a band of a phone's width stays in a core's cache

// Vectors of 16 bytes. `Four` holds four pixels, `Parts` every other byte of them with room to multiply, and `Bytes`
// all their bytes. `Channels` and `Whole` hold four numbers.
using Four = std::uint32_t __attribute__((vector_size(16)));
using Parts = std::uint16_t __attribute__((vector_size(16)));
using Bytes = std::uint8_t __attribute__((vector_size(16)));
using Channels = float __attribute__((vector_size(16)));
using Whole = std::int32_t __attribute__((vector_size(16)));

constexpr std::uint32_t everyOther = 0x00FF00FF;

Four Load(const std::uint32_t* from) {
    Four pixels;
    std::memcpy(&pixels, from, sizeof pixels);
    return pixels;
}
void Store(std::uint32_t* to, Four pixels) { std::memcpy(to, &pixels, sizeof pixels); }

// Multiplies each part of the pixels by its factor, from 0 to 255, and divides by 255.
Four Multiply(Four pixels, Four blueRed, Four greenAlpha) {
    Parts low = (Parts)(pixels & everyOther) * (Parts)blueRed + 128;
    Parts high = (Parts)((pixels >> 8) & everyOther) * (Parts)greenAlpha + 128;
    low = (low + (low >> 8)) >> 8;
    high = high + (high >> 8);
    return (Four)low | ((Four)high & ~everyOther);
}

Four Blend(Four source, Four target) {
    Four alpha = source >> 24;
    Four rest = everyOther - (alpha | alpha << 16);
    Bytes under = (Bytes)Multiply(target, rest, rest);
    Bytes sum = (Bytes)source + under;
    return (Four)(sum | (Bytes)(sum < under));  // light may add up to more than white
}

bool IsClear(Four pixels) {
    using Halves = std::uint64_t __attribute__((vector_size(16)));
    return (((Halves)pixels)[0] | ((Halves)pixels)[1]) == 0;
}

// Keeps the first `count` pixels and clears the others.
Four Keep(Four pixels, int count) {
    constexpr Whole order{0, 1, 2, 3};
    return pixels & (Four)(order < count);
}

Four Mix(Four from, Four to, Four share) {  // share from 0 to 256, in both halves
    Parts low = (Parts)(from & everyOther) * (256 - (Parts)share) + (Parts)(to & everyOther) * (Parts)share;
    Parts high =
        (Parts)((from >> 8) & everyOther) * (256 - (Parts)share) + (Parts)((to >> 8) & everyOther) * (Parts)share;
    return (Four)(low >> 8) | ((Four)high & ~everyOther);
}

Channels ToChannels(PremultipliedColor color) {
    return Channels{static_cast<float>(color.b), static_cast<float>(color.g), static_cast<float>(color.r),
                    static_cast<float>(color.a)};
}

std::uint32_t ToPixel(Channels color) {
    auto byte = [](float part) { return static_cast<std::uint32_t>(std::clamp(part + 0.5f, 0.f, 255.f)); };
    return byte(color[0]) | byte(color[1]) << 8 | byte(color[2]) << 16 | byte(color[3]) << 24;
}

bool IsZero(Channels value) { return value[0] == 0 && value[1] == 0 && value[2] == 0 && value[3] == 0; }

// A value that changes linearly over the picture.
template <class T>
struct Plane {
    T atCorner, perColumn, perRow;

    // Returns the plane that has these values at three points.
    static Plane Through(const Vec2 (&at)[3], T a, T b, T c) {
        Vec2 toB = at[1] - at[0], toC = at[2] - at[0];
        float area = toB.x * toC.y - toB.y * toC.x;
        T bMore = b - a, cMore = c - a;
        Plane plane{a, (bMore * toC.y - cMore * toB.y) * (1 / area), (cMore * toB.x - bMore * toC.x) * (1 / area)};
        plane.atCorner = a - plane.perColumn * at[0].x - plane.perRow * at[0].y;
        return plane;
    }
    T At(float x, float y) const { return atCorner + perColumn * x + perRow * y; }
};

// Fills parts of rows with a triangle's colours and picture.
class Brush {
public:
    Brush(const Atlas& atlas, int page, const DrawVertex& a, const DrawVertex& b, const DrawVertex& c) {
        Vec2 places[3]{a.position, b.position, c.position};
        isEven_ = a.color == b.color && b.color == c.color;
        color_ = isEven_
                     ? Plane<Channels>{ToChannels(a.color), {}, {}}
                     : Plane<Channels>::Through(places, ToChannels(a.color), ToChannels(b.color), ToChannels(c.color));
        isEvenInRows_ = isEven_ || IsZero(color_.perColumn);
        hasPicture_ = a.texel != b.texel || b.texel != c.texel;
        if (!hasPicture_) return;
        texels_ = atlas.Pages()[page].pixels.get();
        texel_ = Plane<Vec2>::Through(places, a.texel, b.texel, c.texel);
        // A picture that is drawn in its own size on whole pixels is copied without smoothing.
        auto isWhole = [](float value) { return std::abs(value - std::round(value)) < 0.01f; };
        isCopy_ = std::abs(texel_.perColumn.x - 1) < 1e-4f && std::abs(texel_.perColumn.y) < 1e-5f &&
                  std::abs(texel_.perRow.x) < 1e-5f && std::abs(texel_.perRow.y - 1) < 1e-4f &&
                  isWhole(texel_.atCorner.x) && isWhole(texel_.atCorner.y);
    }

    void FillRow(std::uint32_t* row, int y, int left, int right) const {
        if (left >= right) return;
        float middle = static_cast<float>(y) + 0.5f;
        if (hasPicture_) return FillWithPicture(row, middle, left, right);
        if (isEvenInRows_) return FillEvenly(row, ToPixel(color_.At(0, middle)), left, right);
        Colors colors(color_, middle, left);
        for (int x = left; x < right; x += 4) Draw(row, x, right, colors.NextFour());
    }

private:
    static void Draw(std::uint32_t* row, int x, int right, Four source) {
        if (IsClear(source)) return;
        if (x + 4 > right) source = Keep(source, right - x);
        Store(row + x, Blend(source, Load(row + x)));
    }

    static void FillEvenly(std::uint32_t* row, std::uint32_t pixel, int left, int right) {
        if (pixel >> 24 == 255) return static_cast<void>(std::fill(row + left, row + right, pixel));
        if (pixel == 0) return;
        Four source = Four{} + pixel;
        for (int x = left; x < right; x += 4) Draw(row, x, right, source);
    }

    // The colours along a row, from the given column on.
    class Colors {
    public:
        Colors(const Plane<Channels>& plane, float middle, int left) {
            const Channels first = plane.At(static_cast<float>(left) + 0.5f, middle);
            constexpr Channels order{0, 1, 2, 3};
            for (int part = 0; part < 4; ++part) {
                parts_[part] = first[part] + order * plane.perColumn[part];
                steps_[part] = Channels{} + 4 * plane.perColumn[part];
            }
        }
        Four NextFour() {
            Four pixels{};
            for (int part = 0; part < 4; ++part) {
                const Channels low = parts_[part] > 0 ? parts_[part] : Channels{};
                const Channels within = low < 255 ? low : Channels{} + 255;
                pixels |= (Four) __builtin_convertvector(within + 0.5f, Whole) << (8 * part);
                parts_[part] += steps_[part];
            }
            return pixels;
        }

    private:
        Channels parts_[4], steps_[4];  // of four pixels each: blue, green, red, alpha
    };

    void FillWithPicture(std::uint32_t* row, float middle, int left, int right) const {
        auto draw = [&](auto nextTexels) {
            if (isEvenInRows_) {
                std::uint32_t tint = ToPixel(color_.At(0, middle));
                if (tint == 0xFFFFFFFF) {
                    for (int x = left; x < right; x += 4) Draw(row, x, right, nextTexels());
                } else if (tint != 0) {
                    Four blueRed = Four{} + (tint & everyOther), greenAlpha = Four{} + ((tint >> 8) & everyOther);
                    for (int x = left; x < right; x += 4)
                        Draw(row, x, right, Multiply(nextTexels(), blueRed, greenAlpha));
                }
            } else {
                Colors colors(color_, middle, left);
                for (int x = left; x < right; x += 4) {
                    Four tint = colors.NextFour();
                    Draw(row, x, right, Multiply(nextTexels(), tint & everyOther, (tint >> 8) & everyOther));
                }
            }
        };
        Vec2 first = texel_.At(static_cast<float>(left) + 0.5f, middle) - Vec2{0.5f, 0.5f};
        if (isCopy_) {
            auto* from = texels_ + Inside(std::lround(first.y)) * Atlas::pageSize + Inside(std::lround(first.x));
            return draw([from]() mutable {
                from += 4;
                return Load(from - 4);
            });
        }
        // Fixed-point places with 16 fractional bits.
        auto fixed = [](float value) { return static_cast<std::int32_t>(value * 65536); };
        constexpr Whole order{0, 1, 2, 3};
        Whole x = fixed(first.x) + order * fixed(texel_.perColumn.x), xStep = Whole{} + 4 * fixed(texel_.perColumn.x);
        Whole y = fixed(first.y) + order * fixed(texel_.perColumn.y), yStep = Whole{} + 4 * fixed(texel_.perColumn.y);
        draw([=, this]() mutable {
            const Whole places = Inside(y >> 16) * Atlas::pageSize + Inside(x >> 16);
            const auto [upperLeft, upperRight] = Pairs(texels_, places);
            const auto [lowerLeft, lowerRight] = Pairs(texels_ + Atlas::pageSize, places);
            Four right = (Four)((x >> 8) & 255), down = (Four)((y >> 8) & 255);
            x += xStep;
            y += yStep;
            if (IsClear(upperLeft | upperRight | lowerLeft | lowerRight)) return Four{};
            right |= right << 16;
            down |= down << 16;
            return Mix(Mix(upperLeft, upperRight, right), Mix(lowerLeft, lowerRight, right), down);
        });
    }

    // The texels at four places, and those to the right of them.
    static std::pair<Four, Four> Pairs(const std::uint32_t* texels, Whole places) {
        Four first, second;
        for (int i = 0; i < 2; ++i) {
            std::memcpy(reinterpret_cast<char*>(&first) + 8 * i, texels + places[i], 8);
            std::memcpy(reinterpret_cast<char*>(&second) + 8 * i, texels + places[i + 2], 8);
        }
        return {__builtin_shufflevector(first, second, 0, 2, 4, 6), __builtin_shufflevector(first, second, 1, 3, 5, 7)};
    }

    static std::ptrdiff_t Inside(long texel) { return std::clamp(texel, 0L, static_cast<long>(Atlas::pageSize - 2)); }
    static Whole Inside(Whole texels) {
        constexpr Whole last = Whole{} + (Atlas::pageSize - 2);
        texels = texels > 0 ? texels : Whole{};
        return texels < last ? texels : last;
    }

    bool isEven_, isEvenInRows_, hasPicture_, isCopy_ = false;
    Plane<Channels> color_;
    Plane<Vec2> texel_{};
    const std::uint32_t* texels_ = nullptr;
};

// Returns the first pixel whose middle lies at or past an edge, so that pixels on the edge between two triangles are
// drawn only once.
int FirstPixelPast(float edge) {
    const float place = std::clamp(edge, -1e6f, 1e6f) - 0.5f;
    const int whole = static_cast<int>(place);
    return whole + (place > static_cast<float>(whole) ? 1 : 0);  // several times as fast as std::ceil
}

struct Target {
    std::uint32_t* pixels;
    int stride;
    PixelRect clip;
    std::uint32_t* Row(int y) const { return pixels + static_cast<std::ptrdiff_t>(y) * stride; }
};

void FillBox(const Target& target, const Brush& brush, Vec2 upperLeft, Vec2 lowerRight) {
    PixelRect box{FirstPixelPast(upperLeft.x), FirstPixelPast(upperLeft.y), FirstPixelPast(lowerRight.x),
                  FirstPixelPast(lowerRight.y)};
    box = box.Intersection(target.clip);
    for (int y = box.top; y < box.bottom; ++y) brush.FillRow(target.Row(y), y, box.left, box.right);
}

void FillTriangle(const Target& target, const Brush& brush, Vec2 a, Vec2 b, Vec2 c) {
    if (b.y < a.y) std::swap(a, b);
    if (c.y < b.y) std::swap(b, c);
    if (b.y < a.y) std::swap(a, b);
    // Neighbours compute a shared edge from the same end, so there is no gap between them.
    struct Edge {
        Vec2 upper;
        float slope;
        Edge(Vec2 upper, Vec2 lower) : upper(upper), slope((lower.x - upper.x) / (lower.y - upper.y)) {}
        float At(float y) const { return upper.x + (y - upper.y) * slope; }
    };
    const Edge whole(a, c), high(a, b), low(b, c);
    int top = std::max(target.clip.top, FirstPixelPast(a.y)),
        bottom = std::min(target.clip.bottom, FirstPixelPast(c.y));
    for (int y = top; y < bottom; ++y) {
        float middle = static_cast<float>(y) + 0.5f;
        float one = whole.At(middle), other = middle < b.y ? high.At(middle) : low.At(middle);
        if (other < one) std::swap(one, other);
        brush.FillRow(target.Row(y), y, std::max(target.clip.left, FirstPixelPast(one)),
                      std::min(target.clip.right, FirstPixelPast(other)));
    }
}

// Whether six indices form an upright rectangle whose colours change evenly.
bool IsBox(const DrawVertex* vertices, const std::uint32_t* index) {
    if (index[3] != index[0] || index[4] != index[2]) return false;
    auto &a = vertices[index[0]], &b = vertices[index[1]], &c = vertices[index[2]], &d = vertices[index[5]];
    return a.position.x == d.position.x && b.position.x == c.position.x && a.position.y == b.position.y &&
           c.position.y == d.position.y && a.texel.x == d.texel.x && b.texel.x == c.texel.x && a.texel.y == b.texel.y &&
           c.texel.y == d.texel.y &&
           ((a.color == b.color && c.color == d.color) || (a.color == d.color && b.color == c.color));
}

// Whether a box has opaque colours and no picture.
bool IsOpaque(const DrawVertex* vertices, const std::uint32_t* index) {
    auto &a = vertices[index[0]], &b = vertices[index[1]], &c = vertices[index[2]];
    return a.color.a == 255 && c.color.a == 255 && a.texel == b.texel && b.texel == c.texel;
}

}  // namespace

// Threads that help the caller with the bands of a picture.
class SoftwareRenderer::Workers {
public:
    Workers() {
        int count = std::clamp(static_cast<int>(std::thread::hardware_concurrency()) - 1, 1, 7);
        for (int i = 1; i < count; ++i)
            threads_.emplace_back([this] {
                for (unsigned seen = 0;;) {
                    round_.wait(seen);
                    seen = round_;
                    if (!job_) return;
                    Work();
                    if (--busy_ == 0) busy_.notify_one();
                }
            });
    }
    ~Workers() {
        job_ = nullptr;
        ++round_;
        round_.notify_all();
    }
    void ForEach(int count, const std::function<void(int)>& job) {
        job_ = &job;
        next_ = 0;
        count_ = count;
        busy_ = static_cast<int>(threads_.size());
        ++round_;
        round_.notify_all();
        Work();
        for (int busy; (busy = busy_) != 0;) busy_.wait(busy);
    }

private:
    void Work() {
        for (int i; (i = next_++) < count_;) (*job_)(i);
    }
    const std::function<void(int)>* job_ = nullptr;
    int count_ = 0;
    std::atomic<int> next_ = 0, busy_ = 0;
    std::atomic<unsigned> round_ = 0;
    std::vector<std::jthread> threads_;
};

SoftwareRenderer::SoftwareRenderer() = default;
SoftwareRenderer::~SoftwareRenderer() = default;

void SoftwareRenderer::Resize(int width, int height) {
    if (width == width_ && height == height_) return;
    width_ = width;
    height_ = height;
    stride_ = width + 4;  // pixels are written four at a time
    pixels_.assign(static_cast<std::size_t>(stride_) * height, 0);
    bands_.resize((height + bandHeight - 1) / bandHeight);
}

void SoftwareRenderer::Sort(const DrawList& list) {
    for (auto& band : bands_) band.clear();
    auto* vertices = list.Vertices().data();
    auto* indices = list.Indices().data();
    std::uint32_t number = 0;
    for (auto& command : list.Commands()) {
        PixelRect clip = command.clip.Intersection({0, 0, width_, height_});
        std::uint32_t end = command.firstIndex + command.indexCount;
        for (std::uint32_t i = command.firstIndex; !clip.Empty() && i < end;) {
            bool isBox = i + 6 <= end && IsBox(vertices, indices + i);
            Vec2 a = vertices[indices[i]].position, b = vertices[indices[i + 1]].position,
                 c = vertices[indices[i + 2]].position;
            const int left = std::max(clip.left, FirstPixelPast(std::min({a.x, b.x, c.x})));
            const int right = std::min(clip.right, FirstPixelPast(std::max({a.x, b.x, c.x})));
            const int top = std::max(clip.top, FirstPixelPast(std::min({a.y, b.y, c.y})));
            const int bottom = std::min(clip.bottom, FirstPixelPast(std::max({a.y, b.y, c.y})));
            const bool hidesRows = isBox && left == 0 && right == width_ && IsOpaque(vertices, indices + i);
            if (left < right && top < bottom)
                for (int band = top / bandHeight; band <= (bottom - 1) / bandHeight; ++band) {
                    const int first = band * bandHeight;
                    const bool hidesBand = hidesRows && top <= first && bottom >= std::min(first + bandHeight, height_);
                    if (hidesBand) bands_[band].clear();
                    bands_[band].push_back({i, number, isBox});
                }
            i += isBox ? 6 : 3;
        }
        ++number;
    }
}

void SoftwareRenderer::Draw(const DrawList& list, const Atlas& atlas, PremultipliedColor background) {
    Sort(list);
    auto* vertices = list.Vertices().data();
    auto* indices = list.Indices().data();
    std::uint32_t backgroundPixel = ToPixel(ToChannels(background)) | 0xFF000000;
    if (!workers_) workers_ = std::make_unique<Workers>();
    workers_->ForEach(static_cast<int>(bands_.size()), [&](int band) {
        PixelRect rows{0, band * bandHeight, width_, std::min(height_, (band + 1) * bandHeight)};
        Target target{pixels_.data(), stride_, rows};
        for (int y = rows.top; y < rows.bottom; ++y) std::fill_n(target.Row(y), width_, backgroundPixel);
        for (auto entry : bands_[band]) {
            auto& command = list.Commands()[entry.command];
            target.clip = rows.Intersection(command.clip);
            auto* index = indices + entry.firstIndex;
            auto &a = vertices[index[0]], &b = vertices[index[1]], &c = vertices[index[2]];
            Vec2 toB = b.position - a.position, toC = c.position - a.position;
            if (std::abs(toB.x * toC.y - toB.y * toC.x) < 1e-6f) continue;
            Brush brush(atlas, command.page, a, b, c);
            if (entry.isBox) {
                Vec2 low{std::min(a.position.x, c.position.x), std::min(a.position.y, c.position.y)};
                Vec2 high{std::max(a.position.x, c.position.x), std::max(a.position.y, c.position.y)};
                FillBox(target, brush, low, high);
            } else {
                FillTriangle(target, brush, a.position, b.position, c.position);
            }
        }
    });
}

}  // namespace mapwright
