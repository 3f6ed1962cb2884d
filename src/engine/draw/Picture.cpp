#include "engine/draw/Picture.h"

#include "engine/base/Log.h"
#include "engine/data/PlaceOfName.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/PicturePixels.h"
#include "engine/draw/PicturesOnWorkers.h"
#include "engine/flow/Loop.h"

namespace mapwright {
namespace {

bool areDrawnOnWorkers = false;
constexpr float anySize = 1e9f;

// A striped card that nobody mistakes for a part of the game.
const std::string missingCard = R"(<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 96 96">
<rect width="96" height="96" rx="12" fill="#FF3DBB"/>
<path d="M8 40 L40 8 M8 72 L72 8 M24 88 L88 24 M56 88 L88 56" stroke="#3B2F2F" stroke-width="9" stroke-linecap="round"/>
</svg>)";

Bitmap WithLook(Bitmap picture, Pictures::Look look, int outset) {
    if (look == Pictures::Look::Grey) MakeGrey(picture);
    return look == Pictures::Look::Silhouette ? Silhouette(picture, outset) : picture;
}

}  // namespace

void SetPicturesDrawnOnWorkers(bool on) { areDrawnOnWorkers = on; }

struct PictureSource {
    // The picture's pixels at one scale, or (without a region) a request for them.
    struct Rendition {
        float scale;
        Pictures::Look look;
        int outset;
        std::uint32_t lastFrame;
        AtlasRegion region{};
        bool isBeingDrawn = false;
        std::uint32_t stillSince = lastFrame;

        bool Is(float itsScale, Pictures::Look itsLook, int itsOutset) const {
            return scale == itsScale && look == itsLook && outset == itsOutset;
        }
        // The picture stands still as long as this size is asked for in every frame.
        void Ask(std::uint32_t frame) {
            if (lastFrame + 1 < frame) stillSince = frame;
            lastFrame = frame;
        }
    };

    std::string address;
    bool isMissing = false;
    Vec2 size{1, 1};
    std::string svg;
    std::vector<Bitmap> halves;  // of a bitmap: in its own size, half of it, a quarter ...
    std::vector<Rendition> renditions;
    std::weak_ptr<Atlas*> atlas;

    ~PictureSource() {
        Drop([](auto&) { return true; });
    }
    template <class Condition>
    void Drop(Condition goes) {
        const auto held = atlas.lock();
        std::erase_if(renditions, [&](auto& rendition) {
            if (!goes(rendition)) return false;
            if (held) (*held)->Remove(rendition.region);
            return true;
        });
    }

    Rendition* Find(float scale, Pictures::Look look, int outset) {
        const auto found = std::ranges::find_if(renditions, [&](auto& each) { return each.Is(scale, look, outset); });
        return found == renditions.end() ? nullptr : &*found;
    }
    // Returns the rendition with pixels whose scale is nearest, at most `farthest` times larger or smaller.
    Rendition* Nearest(float scale, Pictures::Look look, int outset, float farthest = 2) {
        Rendition* nearest = nullptr;
        float least = farthest;
        for (auto& each : renditions) {
            const float factor = std::max(each.scale / scale, scale / each.scale);
            if (each.look != look || each.outset != outset || each.region.width == 0 || factor > least) continue;
            if (!nearest || factor < least) std::tie(nearest, least) = std::pair(&each, factor);
        }
        return nearest;
    }

    // Returns a rendition that another thread is drawing and whose size will do.
    Rendition* Coming(float scale, Pictures::Look look, int outset) {
        const auto found = std::ranges::find_if(renditions, [&](auto& each) {
            return each.isBeingDrawn && each.look == look && each.outset == outset && each.scale <= scale * 2 &&
                   scale <= each.scale * 2;
        });
        return found == renditions.end() ? nullptr : &*found;
    }

    // Rounds the scale, so that sizes with the same pixels share a rendition.
    float Step(float scale) const {
        if (svg.empty())
            return std::exp2(
                std::clamp(std::ceil(std::log2(scale) - 0.01f), 1.f - static_cast<float>(halves.size()), 0.f));
        float longer = std::max(size.x, size.y);
        return std::max(1.f, std::round(scale * longer)) / longer;
    }

    Bitmap Draw(float scale) const {
        if (svg.empty()) {
            auto step = static_cast<std::size_t>(std::lround(-std::log2(scale)));
            while (std::max(halves[step].width, halves[step].height) > Atlas::largestSide) ++step;
            return halves[step];
        }
        const auto [width, height] = SvgPixels(scale);
        return DrawSvg(svg, width, height);
    }
    std::pair<int, int> SvgPixels(float scale) const {
        float limit = static_cast<float>(Atlas::largestSide - 64);
        scale = std::min({scale, limit / size.x, limit / size.y});
        auto side = [&](float length) { return std::max(1, static_cast<int>(std::ceil(length * scale - 0.01f))); };
        return {side(size.x), side(size.y)};
    }

    bool Read(const std::string& content) {
        if (content.find("<svg") < 1024) {
            size = SvgSize(content);
            svg = content;
            return size.x > 0 && size.y > 0 && !HasEndlessDashes(svg);
        }
        auto picture = ReadPixels(content);
        if (picture.pixels.empty()) return false;
        size = {static_cast<float>(picture.width), static_cast<float>(picture.height)};
        halves.push_back(std::move(picture));
        while (std::max(halves.back().width, halves.back().height) > 16) halves.push_back(Halved(halves.back()));
        return true;
    }
};

Vec2 Picture::Size() const { return source_ ? source_->size : Vec2{}; }

const std::string& Picture::Address() const {
    static const std::string none;
    return source_ ? source_->address : none;
}

struct Pictures::Hidden {
    std::shared_ptr<Atlas*> atlas;  // expires with this object, so pictures that outlive it leave the atlas alone
    ReadAsset read;
    std::unordered_map<std::string, std::weak_ptr<PictureSource>> sources;
    std::uint32_t frame = 0;
    int drawnInFrame = 0;
    int pixelsInFrame = 0;
    Scope work;

    // Closed windows keep their pictures, so once the atlas is large, this removes pixels that haven't been shown for a
    // while, large ones sooner.
    void GiveRoomBack() {
        constexpr std::size_t usualPages = 4;
        constexpr std::uint32_t framesBetween = 30, framesKept = 600, framesLargeKept = 60;
        constexpr int large = 500'000;  // pixels
        if (frame % framesBetween != 0 || (*atlas)->Pages().size() <= usualPages) return;
        for (auto& [address, known] : sources)
            if (auto source = known.lock())
                source->Drop([this](auto& old) {
                    const bool isLarge = old.region.width * old.region.height > large;
                    return old.lastFrame + (isLarge ? framesLargeKept : framesKept) < frame;
                });
    }

    // A handle of our own, kept for some seconds so that the next scene needn't load shared pictures again.
    struct Kept {
        std::shared_ptr<PictureSource> source;
        std::uint32_t lastFrame;  // the last frame with other handles
    };
    std::vector<Kept> kept;

    void ForgetUnused() {
        constexpr std::uint32_t framesUnused = 600;
        std::erase_if(kept, [this](Kept& each) {
            if (each.source.use_count() > 1) each.lastFrame = frame;
            return each.lastFrame + framesUnused < frame;
        });
    }

    // Whether to draw the wanted size now, although another one will do for the moment. A picture that grows or shrinks
    // slowly seems to stand still for a frame or two, and must not be drawn at every size in between.
    bool IsWorthDrawing(const PictureSource::Rendition* wish) const {
        constexpr int mostInFrame = 4;
        const std::uint32_t framesOfRest = areDrawnOnWorkers ? 10 : 1;
        return wish && frame - wish->stillSince >= framesOfRest && drawnInFrame < mostInFrame;
    }

    bool HasTimeFor(const PictureSource& source, float scale) {
        constexpr int most = 250'000;
        constexpr int reading = 20'000;  // reading an SVG takes as long as drawing this many pixels
        if (!areDrawnOnWorkers || source.svg.empty()) return true;
        const auto [width, height] = source.SvgPixels(scale);
        const int pixels = reading + width * height;
        if (pixelsInFrame + pixels > most) return false;
        pixelsInFrame += pixels;
        return true;
    }

    AtlasRegion DrawNow(const PictureSource& source, float scale, Look look, int outset) {
        ++drawnInFrame;
        const auto drawn = WithLook(source.Draw(scale), look, outset);
        return (*atlas)->Add(drawn.pixels.data(), drawn.width, drawn.height);
    }

    // Lets another thread draw the picture directly into its place in the atlas.
    Flow<> DrawOnWorker(std::weak_ptr<PictureSource> source, float scale, Look look, int outset) {
        const auto [width, height] = source.lock()->SvgPixels(scale);
        const auto room = (*atlas)->Reserve(width + 2 * outset, height + 2 * outset);
        co_await OnWorker([svg = source.lock()->svg, room, look, outset] {
            const int margin = 2 * outset;
            auto drawn = DrawSvg(svg, room.region.width - margin, room.region.height - margin);
            room.Write(WithLook(std::move(drawn), look, outset).pixels.data());
        });
        if (const auto held = source.lock())
            for (auto& rendition : held->renditions)
                if (rendition.isBeingDrawn && rendition.Is(scale, look, outset)) {
                    (*atlas)->Show(room.region);
                    rendition.region = room.region;
                    rendition.isBeingDrawn = false;
                    co_return;
                }
        (*atlas)->Remove(room.region);  // nobody wants it any more
    }
};

Pictures::Pictures(Atlas& atlas, ReadAsset read)
    : hidden_(new Hidden{std::make_shared<Atlas*>(&atlas), std::move(read), {}}) {}
Pictures::~Pictures() = default;

Picture Pictures::TryLoad(std::string_view address) {
    Picture picture;
    auto& known = hidden_->sources[std::string(address)];
    if ((picture.source_ = known.lock())) return picture.source_->isMissing ? Picture{} : picture;
    auto content = hidden_->read(address);
    if (!content) return {};
    auto source = std::make_shared<PictureSource>();
    source->address = address;
    source->atlas = hidden_->atlas;
    if (!source->Read(*content)) {
        Log::Warning("Pictures", "\"{}\" is no picture that can be read", address);
        return {};
    }
    known = picture.source_ = std::move(source);
    hidden_->kept.push_back({picture.source_, hidden_->frame});
    return picture;
}

Picture Pictures::Load(std::string_view address, std::string_view asker) {
    if (auto picture = TryLoad(address)) return picture;
    auto& known = hidden_->sources[std::string(address)];
    Picture picture;
    if ((picture.source_ = known.lock())) return picture;
    Log::Warning("Pictures", "{} asks for the picture \"{}\", which can't be had{}", asker, address,
                 SeePlaceOf(address));
    picture.source_ = std::make_shared<PictureSource>();
    picture.source_->address = address;
    picture.source_->isMissing = true;
    picture.source_->atlas = hidden_->atlas;
    picture.source_->Read(missingCard);
    known = picture.source_;
    return picture;
}

void Pictures::BeginFrame() {
    if (++hidden_->frame % 60 == 0) hidden_->ForgetUnused();
    hidden_->drawnInFrame = hidden_->pixelsInFrame = 0;
    hidden_->GiveRoomBack();
    if (areDrawnOnWorkers)
        if (auto prepare = (*hidden_->atlas)->PrepareMemory()) Loop::Current().RunOnWorker(std::move(prepare));
}

AtlasRegion Pictures::Pixels(const Picture& picture, Vec2 size, Look look, int outset) {
    constexpr std::uint32_t framesKept = 120;
    auto& source = *picture.source_;
    const auto frame = hidden_->frame;
    const float scale = source.Step(std::max({size.x / source.size.x, size.y / source.size.y, 1e-3f}));
    auto* exact = source.Find(scale, look, outset);
    if (exact) exact->Ask(frame);
    if (exact && exact->region.width > 0) return exact->region;

    auto* near = source.Nearest(scale, look, outset);
    auto* coming = source.Coming(scale, look, outset);
    if (coming || (near && !hidden_->IsWorthDrawing(exact))) {
        if (coming) coming->lastFrame = frame;
        // Until the right size arrives, any other will do, except for a silhouette: the rim of a much smaller one would
        // be far too thick.
        if (!near && outset == 0) near = source.Nearest(scale, look, outset, anySize);
        if (near) near->lastFrame = frame;
        const auto substitute = near ? near->region : AtlasRegion();
        if (!exact && !coming) source.renditions.push_back({scale, look, outset, frame});
        return substitute;
    }

    const bool isForWorker = !hidden_->HasTimeFor(source, scale);
    auto* substitute = source.Nearest(scale, look, outset, anySize);
    if (substitute && isForWorker) substitute->lastFrame = frame;
    source.Drop([&](auto& old) { return old.lastFrame + framesKept < frame || old.Is(scale, look, outset); });
    auto drawNow = [&](float itsScale) {
        const auto region = hidden_->DrawNow(source, itsScale, look, outset);
        source.renditions.push_back({itsScale, look, outset, frame, region});
        return region;
    };
    if (!isForWorker) return drawNow(scale);
    if (const float rough = source.Step(scale / 8); !substitute && outset == 0 && hidden_->HasTimeFor(source, rough))
        drawNow(rough);
    source.renditions.push_back({scale, look, outset, frame, {}, true});
    hidden_->work.Start(hidden_->DrawOnWorker(picture.source_, scale, look, outset));
    return Pixels(picture, size, look, outset);  // returns a substitute until then
}

}  // namespace mapwright
