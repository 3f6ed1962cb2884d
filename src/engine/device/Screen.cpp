#include "engine/device/Screen.h"

#include <SDL.h>
#include <SDL_image.h>

#include <atomic>
#include <chrono>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/device/GraphicsCard.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/SoftwareRenderer.h"

namespace mapwright {
namespace {

using Clock = std::chrono::steady_clock;

float SecondsSince(Clock::time_point start) { return std::chrono::duration<float>(Clock::now() - start).count(); }

std::size_t MemoryInUse() {
    std::ifstream file("/proc/self/statm");
    std::size_t all = 0, resident = 0;
    file >> all >> resident;
    return resident * 4096;
}

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

// The size in the settings, scaled down to fit into the desktop's work area.
SDL_Point WindowSize(const ScreenSettings& settings) {
    SDL_Rect area{0, 0, settings.width, settings.height};
    SDL_GetDisplayUsableBounds(0, &area);
    float scale = std::min({1.f, static_cast<float>(area.w) / static_cast<float>(settings.width),
                            static_cast<float>(area.h - 40) / static_cast<float>(settings.height)});
    return {static_cast<int>(static_cast<float>(settings.width) * scale),
            static_cast<int>(static_cast<float>(settings.height) * scale)};
}

// Draws with the graphics card, which has its own copy of the atlas.
class CardRenderer {
public:
    enum class Cards { Real, Any };  // an emulated one is slower than the game's own drawing

    // Returns nullptr if there is no such card, or if it can't blend the way draw lists need.
    static std::unique_ptr<CardRenderer> TryMake(SDL_Window* window, Cards cards) {
        SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
        Owned<SDL_Renderer> renderer(
            SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC), SDL_DestroyRenderer);
        if (!renderer) return nullptr;
        if (const auto driver = DriverOf(*renderer); cards == Cards::Real && IsCardEmulated(driver)) {
            Log::Info("Screen", "There is no graphics card, only {}: the game's own drawing is faster", driver);
            SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");  // otherwise the picture would go through that driver
            return nullptr;
        }
        std::unique_ptr<CardRenderer> made(new CardRenderer(std::move(renderer)));
        return made->MakePage() ? std::move(made) : nullptr;
    }

    ~CardRenderer() { SDL_DelEventWatch(HearOfLoss, this); }
    CardRenderer(const CardRenderer&) = delete;
    CardRenderer& operator=(const CardRenderer&) = delete;

    Vec2 Pixels() const {
        int width = 0, height = 0;
        SDL_GetRendererOutputSize(renderer_.get(), &width, &height);
        return {static_cast<float>(width), static_cast<float>(height)};
    }

    void Draw(const DrawList& list, Atlas& atlas, PremultipliedColor background) {
        CopyChangedPixels(atlas);
        SDL_SetRenderDrawColor(renderer_.get(), background.r, background.g, background.b, 255);
        SDL_RenderSetClipRect(renderer_.get(), nullptr);
        SDL_RenderClear(renderer_.get());
        auto vertices = list.Vertices();
        places_.clear();
        for (auto& vertex : vertices) places_.push_back(vertex.texel / Atlas::pageSize);
        for (auto& command : list.Commands()) {
            SDL_Rect clip{command.clip.left, command.clip.top, command.clip.right - command.clip.left,
                          command.clip.bottom - command.clip.top};
            if (command.clip.Empty()) continue;
            SDL_RenderSetClipRect(renderer_.get(), &clip);
            // SDL processes all vertices that it is given, so pass only those of this command.
            auto* first = &vertices[command.firstVertex];
            indices_.clear();
            for (auto index : list.Indices().subspan(command.firstIndex, command.indexCount))
                indices_.push_back(index - command.firstVertex);
            SDL_RenderGeometryRaw(renderer_.get(), pages_[command.page].get(), &first->position.x, sizeof(DrawVertex),
                                  reinterpret_cast<const SDL_Color*>(&first->color), sizeof(DrawVertex),
                                  &places_[command.firstVertex].x, sizeof(Vec2), static_cast<int>(command.vertexCount),
                                  indices_.data(), static_cast<int>(indices_.size()), 4);
        }
        SDL_RenderPresent(renderer_.get());
    }

private:
    explicit CardRenderer(Owned<SDL_Renderer> renderer) : renderer_(std::move(renderer)) {
        SDL_AddEventWatch(HearOfLoss, this);
    }

    // When the driver is reset, or the game on a phone returns from the background, the card may lose everything it
    // holds.
    static int HearOfLoss(void* self, SDL_Event* event) {
        if (event->type == SDL_RENDER_DEVICE_RESET || event->type == SDL_RENDER_TARGETS_RESET)
            static_cast<CardRenderer*>(self)->arePagesLost_ = true;
        return 0;
    }

    bool MakePage() {
        auto& page = pages_.emplace_back(SDL_CreateTexture(renderer_.get(), SDL_PIXELFORMAT_ARGB8888,
                                                           SDL_TEXTUREACCESS_STATIC, Atlas::pageSize, Atlas::pageSize),
                                         SDL_DestroyTexture);
        auto premultiplied = SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                                        SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                                        SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
        return page && SDL_SetTextureBlendMode(page.get(), premultiplied) == 0;
    }

    void CopyChangedPixels(Atlas& atlas) {
        auto& pages = atlas.Pages();
        if (arePagesLost_.exchange(false)) {
            pages_.clear();
            for (auto& page : pages) page.changed = {{0, 0, Atlas::pageSize, Atlas::pageSize}};
        }
        while (pages_.size() < pages.size()) MakePage();
        for (std::size_t i = 0; i < pages.size(); ++i)
            for (auto& changed : std::exchange(pages[i].changed, {})) {
                SDL_Rect rect{changed.left, changed.top, changed.right - changed.left, changed.bottom - changed.top};
                SDL_UpdateTexture(pages_[i].get(), &rect,
                                  pages[i].pixels.get() + changed.top * Atlas::pageSize + changed.left,
                                  Atlas::pageSize * 4);
            }
    }

    Owned<SDL_Renderer> renderer_;
    std::vector<Owned<SDL_Texture>> pages_;
    std::vector<Vec2> places_;  // of the vertices in their pages, 0 to 1
    std::vector<std::uint32_t> indices_;
    std::atomic<bool> arePagesLost_ = false;
};

}  // namespace

struct Screen::Hidden {
    Atlas& atlas;
    Owned<SDL_Window> window{nullptr, SDL_DestroyWindow};
    std::unique_ptr<CardRenderer> card;
    mutable SoftwareRenderer software;
    Vec2 headlessSize;
    // With a graphics card, the software renderer is only used for saving a picture: it then draws the last list again.
    const DrawList* lastList = nullptr;
    PremultipliedColor lastBackground;
    FrameFigures figures;
    Clock::time_point lastFrame = Clock::now();

    // Without a card, the picture is copied into the window.
    void CopyToWindow() {
        auto* target = SDL_GetWindowSurface(window.get());
        Owned<SDL_Surface> picture(Picture(), SDL_FreeSurface);
        if (!target || !picture) return;
        SDL_BlitSurface(picture.get(), nullptr, target, nullptr);
        SDL_UpdateWindowSurface(window.get());
    }

    SDL_Surface* Picture() const {
        return SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(software.Pixels()), software.Width(),
                                                  software.Height(), 32, software.RowBytes(), SDL_PIXELFORMAT_RGB888);
    }
};

Screen::Screen(Atlas& atlas, const ScreenSettings& settings) : hidden_(new Hidden{atlas}) {
    hidden_->headlessSize = {static_cast<float>(settings.width), static_cast<float>(settings.height)};
    if (settings.mode == ScreenMode::Headless) return;
    // Lets the screen go dark while the player is away. SDL prevents that by default, and X then never darkens it
    // again.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        Log::Error("Screen", "There is no display: {}", SDL_GetError());
        return;
    }
    // Without a display, SDL falls back to windows that nobody can see, which is an error unless they were asked for.
    if (!SDL_getenv("SDL_VIDEODRIVER") && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen") {
        Log::Error("Screen", "There is no display");
        return;
    }
    auto size = WindowSize(settings);
    hidden_->window.reset(SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                           size.x, size.y, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
    if (!hidden_->window) {
        Log::Error("Screen", "No window can be opened: {}", SDL_GetError());
        return;
    }
    hidden_->card = CardRenderer::TryMake(hidden_->window.get(), CardRenderer::Cards::Real);
    // The software renderer can't show its picture on screens with unusual colour formats, so any card will do there.
    if (hidden_->card || SDL_GetWindowSurface(hidden_->window.get())) return;
    hidden_->card = CardRenderer::TryMake(hidden_->window.get(), CardRenderer::Cards::Any);
    if (hidden_->card) return;
    Log::Error("Screen", "Nothing can be drawn on this screen: {}", SDL_GetError());
    hidden_->window.reset();
}

Screen::~Screen() {
    bool isHeadless = !hidden_->window;
    hidden_.reset();
    if (!isHeadless) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Vec2 Screen::Pixels() const {
    if (!hidden_->window) return hidden_->headlessSize;
    if (hidden_->card) return hidden_->card->Pixels();
    int width = 0, height = 0;
    SDL_GetWindowSizeInPixels(hidden_->window.get(), &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

Rect Screen::SafeArea() const {
    // SDL doesn't say where a phone's camera and gesture bar are, but all phones of this shape have both.
    const Vec2 pixels = Pixels();
    const bool isTallPhone = pixels.y >= 2 * pixels.x;
    const float above = isTallPhone ? 0.11f * pixels.x : 0, below = isTallPhone ? 0.07f * pixels.x : 0;
    return {0, below, pixels.x, pixels.y - above - below};
}

std::optional<float> Screen::DiagonalInches() const {
    auto* window = hidden_->window.get();
    if (!window || !(SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN)) return std::nullopt;
    float dots = 0;
    if (SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window), &dots, nullptr, nullptr) != 0 || dots <= 0)
        return std::nullopt;
    return std::hypot(Pixels().x, Pixels().y) / dots;
}

int Screen::RefreshRate() const {
    SDL_DisplayMode mode{};
    return hidden_->window && SDL_GetWindowDisplayMode(hidden_->window.get(), &mode) == 0 ? mode.refresh_rate : 0;
}

SDL_Window* Screen::Window() const { return hidden_->window.get(); }

void Screen::SetIcon(const std::string& drawing) {
    constexpr int size = 128;
    auto* stream = SDL_RWFromConstMem(drawing.data(), static_cast<int>(drawing.size()));
    Owned<SDL_Surface> icon(IMG_LoadSizedSVG_RW(stream, size, size), SDL_FreeSurface);
    SDL_RWclose(stream);
    if (icon) SDL_SetWindowIcon(Window(), icon.get());
}

float Screen::PixelsPerPoint(Vec2 referenceSize) const {
    Vec2 pixels = Pixels();
    return std::min(pixels.x / referenceSize.x, pixels.y / referenceSize.y);
}

void Screen::Show(const DrawList& list, Color background) {
    auto start = Clock::now();
    auto& hidden = *hidden_;
    hidden.lastBackground = PremultipliedColor(background);
    if (hidden.card) {
        hidden.lastList = &list;
        hidden.card->Draw(list, hidden.atlas, hidden.lastBackground);
    } else {
        Vec2 size = Pixels();
        hidden.software.Resize(static_cast<int>(size.x), static_cast<int>(size.y));
        hidden.software.Draw(list, hidden.atlas, hidden.lastBackground);
        for (auto& page : hidden.atlas.Pages()) page.changed.clear();  // the software renderer reads the atlas itself
        if (hidden.window) hidden.CopyToWindow();
    }
    hidden.figures = {hidden.figures.frame + 1,
                      SecondsSince(hidden.lastFrame),
                      updateSeconds,
                      SecondsSince(start),
                      static_cast<int>(list.Commands().size()),
                      static_cast<int>(list.Indices().size() / 3),
                      static_cast<int>(list.Vertices().size()),
                      0};
    hidden.lastFrame = Clock::now();
}

bool Screen::Save(const std::string& path) const {
    auto& hidden = *hidden_;
    if (hidden.lastList) {
        Vec2 size = Pixels();
        hidden.software.Resize(static_cast<int>(size.x), static_cast<int>(size.y));
        hidden.software.Draw(*hidden.lastList, hidden.atlas, hidden.lastBackground);
    }
    Owned<SDL_Surface> picture(hidden.Picture(), SDL_FreeSurface);
    if (picture && IMG_SavePNG(picture.get(), path.c_str()) == 0) return true;
    Log::Warning("Screen", "The picture \"{}\" can't be written: {}", path, SDL_GetError());
    return false;
}

const FrameFigures& Screen::Figures() const {
    hidden_->figures.memoryBytes = MemoryInUse();
    return hidden_->figures;
}

}  // namespace mapwright
