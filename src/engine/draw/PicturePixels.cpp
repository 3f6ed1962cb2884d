#include "engine/draw/PicturePixels.h"

#include <SDL_image.h>

#include <charconv>
#include <cstring>
#include <pugixml.hpp>

namespace mapwright {
namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

std::uint32_t Premultiply(std::uint32_t pixel) {
    std::uint32_t alpha = pixel >> 24;
    auto part = [&](int shift) { return (((pixel >> shift) & 255) * alpha + 127) / 255 << shift; };
    return alpha << 24 | part(16) | part(8) | part(0);
}

std::uint32_t SwapRedAndBlue(std::uint32_t pixel) {
    return (pixel & 0xFF00FF00) | (pixel & 255) << 16 | (pixel >> 16 & 255);
}

Bitmap FromSurface(Surface surface) {
    constexpr auto formatOfSvg = SDL_PIXELFORMAT_ABGR8888;
    if (surface && surface->format->format != formatOfSvg)
        surface = {SDL_ConvertSurfaceFormat(surface.get(), formatOfSvg, 0), SDL_FreeSurface};
    if (!surface) return {};
    Bitmap result{surface->w, surface->h, {}};
    result.pixels.resize(static_cast<std::size_t>(surface->w) * surface->h);
    auto to = result.pixels.begin();
    for (int y = 0; y < surface->h; ++y) {
        auto* row =
            reinterpret_cast<const std::uint32_t*>(static_cast<const char*>(surface->pixels) + y * surface->pitch);
        to = std::transform(row, row + surface->w, to,
                            [](std::uint32_t pixel) { return Premultiply(SwapRedAndBlue(pixel)); });
    }
    return result;
}

using Reader = std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)>;
Reader OpenReader(const std::string& content) {
    return {SDL_RWFromConstMem(content.data(), static_cast<int>(content.size())), SDL_RWclose};
}

}  // namespace

Bitmap ReadPixels(const std::string& png) {
    return FromSurface({IMG_Load_RW(OpenReader(png).get(), 0), SDL_FreeSurface});
}

Vec2 SvgSize(const std::string& content) {
    pugi::xml_document document;
    if (!document.load_buffer(content.data(), content.size())) return {};
    auto root = document.child("svg");
    Vec2 size{root.attribute("width").as_float(), root.attribute("height").as_float()};
    if (size.x > 0 && size.y > 0) return size;
    float x = 0, y = 0;
    std::sscanf(root.attribute("viewBox").value(), "%f%*[ ,]%f%*[ ,]%f%*[ ,]%f", &x, &y, &size.x, &size.y);
    return size;
}

bool HasEndlessDashes(const std::string& svg) {
    constexpr double farthest = 1e4;
    pugi::xml_document document;
    if (svg.find("stroke-dasharray") == svg.npos || !document.load_buffer(svg.data(), svg.size())) return false;
    for (auto& found : document.select_nodes("//@d|//@points|//@x1|//@y1|//@x2|//@y2|//@r|//@width|//@height"))
        for (const char *at = found.attribute().value(), *end = at + std::strlen(at); at < end;) {
            double number = 0;
            at = std::max(std::from_chars(at, end, number).ptr, at + 1);
            if (std::abs(number) > farthest) return true;
        }
    return false;
}

Bitmap Halved(const Bitmap& from) {
    Bitmap to{std::max(1, from.width / 2), std::max(1, from.height / 2), {}};
    for (int y = 0; y < to.height; ++y)
        for (int x = 0; x < to.width; ++x) {
            std::uint64_t sum = 0;  // 16 bits for each colour, so that four of them can be added up
            for (int i = 0; i < 4; ++i) {
                std::uint64_t pixel =
                    from.pixels[static_cast<std::size_t>(std::min(2 * y + i / 2, from.height - 1)) * from.width +
                                std::min(2 * x + i % 2, from.width - 1)];
                sum += (pixel & 0xFF) | (pixel & 0xFF00) << 8 | (pixel & 0xFF0000) << 16 | (pixel & 0xFF000000) << 24;
            }
            sum = (sum + 0x0002000200020002) >> 2;
            to.pixels.push_back(static_cast<std::uint32_t>((sum & 0xFF) | (sum >> 8 & 0xFF00) | (sum >> 16 & 0xFF0000) |
                                                           (sum >> 24 & 0xFF000000)));
        }
    return to;
}

void MakeGrey(Bitmap& picture) {
    for (auto& pixel : picture.pixels) {
        std::uint32_t light = (((pixel >> 16) & 255) * 77 + ((pixel >> 8) & 255) * 150 + (pixel & 255) * 29) >> 8;
        pixel = (pixel & 0xFF000000) | light << 16 | light << 8 | light;
    }
}

Bitmap Silhouette(const Bitmap& picture, int outset) {
    Bitmap result{picture.width + 2 * outset, picture.height + 2 * outset, {}};
    std::vector<std::uint32_t> alphas(static_cast<std::size_t>(result.width) * result.height);
    for (int offsetY = -outset; offsetY <= outset; ++offsetY) {
        int reach = static_cast<int>(std::lround(std::sqrt(static_cast<float>(outset * outset - offsetY * offsetY))));
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x) {
                std::uint32_t alpha = picture.pixels[static_cast<std::size_t>(y) * picture.width + x] >> 24;
                if (alpha == 0) continue;
                auto* to = &alphas[static_cast<std::size_t>(y + outset + offsetY) * result.width + x + outset - reach];
                for (int i = 0; i <= 2 * reach; ++i) to[i] = std::max(to[i], alpha);
            }
    }
    for (auto alpha : alphas) result.pixels.push_back(alpha * 0x01010101);
    return result;
}

// SDL's picture may have another size: rounding may add an empty row, and a picture that can't be drawn has no rows.
// The result always has the requested size.
Bitmap DrawSvg(const std::string& svg, int width, int height) {
    auto drawn = FromSurface({IMG_LoadSizedSVG_RW(OpenReader(svg).get(), width, height), SDL_FreeSurface});
    if (drawn.width == width && drawn.height == height) return drawn;
    Bitmap result{width, height, std::vector<std::uint32_t>(static_cast<std::size_t>(width) * height)};
    for (int y = 0; y < std::min(height, drawn.height); ++y)
        std::copy_n(drawn.pixels.begin() + y * drawn.width, std::min(width, drawn.width),
                    result.pixels.begin() + y * width);
    return result;
}

}  // namespace mapwright
