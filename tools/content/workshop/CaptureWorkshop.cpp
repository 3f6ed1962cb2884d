#include "content/workshop/CaptureWorkshop.h"

#include <array>
#include <set>
#include <unordered_set>

#include "content/workshop/BadLuck.h"
#include "content/workshop/ProductionChain.h"
#include "content/workshop/Sight.h"
#include "engine/base/Random.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"

namespace mapwright {
namespace {

using BuildingKind = BuildingsSettings::BuildingData;

// The owners of the quarters. The player's is at the bottom left.
constexpr std::array owners{"Player", "bot_1", "bot_2", "bot_3"};

// A hex of the first quarter, and its mirror images in the others.
std::array<Hex, 4> Images(Hex hex) {
    return {hex, Hex(-hex.q - hex.r, hex.r), Hex(hex.q + hex.r, -hex.r), Hex(-hex.q, -hex.r)};
}

struct Site {
    const BuildingKind* kind;
    Hex hex;
};

class Quarter {
public:
    Quarter(const CapturePlan& plan, const GameSettings& settings, std::mt19937_64& chance)
        : plan_(plan),
          kinds_(BuildingSettingProvider::ForCaptureTerritories(settings)),
          resources_(ResourceSettingsProvider::ForCaptureTerritories(settings)),
          chance_(chance) {}

    CaptureDraft Make() {
        RaiseLand();
        const Vec2 heart{-plan_.width * 0.5f, -plan_.height * 0.55f};
        city_ = hexLayout.PixelToHex(heart).HexRound();
        sites_.push_back({kinds_.GetByType(BuildingTypes::City), city_});
        for (auto& name : plan_.production) Build(name);
        for (int i = 0; i < plan_.mountains; ++i) TakeAway(kinds_.GetByType(BuildingTypes::Mountains));
        for (int i = 0; i < plan_.lakes; ++i) TakeAway(nullptr);
        return Describe();
    }

private:
    bool IsLand(Hex hex) const { return land_.contains(hex); }
    static bool IsInside(Hex hex) {
        const Vec2 place = hexLayout.HexToPixel(hex);
        return place.x < -0.5f && place.y < -0.5f;
    }

    // An oval with a ragged coast.
    void RaiseLand() {
        auto byPlace = [](Hex a, Hex b) { return std::pair(a.q, a.r) < std::pair(b.q, b.r); };
        std::set<Hex, decltype(byPlace)> quarter(byPlace);
        for (Hex hex : Hex::Spiral({}, 24))
            if (const Vec2 place = hexLayout.HexToPixel(hex); place.x < 0.1f && place.y < 0.1f) quarter.insert(hex);
        land_ = {Hex{}};
        for (Hex hex : quarter) {
            const Vec2 way = hexLayout.HexToPixel(hex) * Vec2{1 / plan_.width, 1 / plan_.height};
            const float distance = std::pow(std::abs(way.x), 2.6f) + std::pow(std::abs(way.y), 2.6f);
            if (distance < Random::Range(0.85f, 1.1f, chance_))
                for (Hex image : Images(hex)) land_.insert(image);
        }
        std::erase_if(land_, [&](Hex hex) {
            return std::ranges::count_if(hex.Neighbours(), [&](Hex near) { return land_.contains(near); }) < 2;
        });
    }

    bool HasRoom(Hex hex) const {
        const auto images = Images(hex);
        return IsLand(hex) && IsInside(hex) && std::ranges::none_of(sites_, [&](const Site& site) {
                   return std::ranges::any_of(images, [&](Hex image) { return site.hex.Distance(image) < 2; });
               });
    }
    bool IsInTheWay(Hex hex) const {
        const auto images = Images(hex);
        return std::ranges::any_of(links_, [&](auto& link) {
            return std::ranges::any_of(images, [&](Hex image) { return IsBetween(image, link.first, link.second); });
        });
    }
    bool Sees(Hex from, Hex to) const {
        return IsDry(from, to, [&](Hex hex) { return IsLand(hex); }) &&
               std::ranges::none_of(sites_, [&](const Site& site) {
                   return std::ranges::any_of(Images(site.hex), [&](Hex image) {
                       return image != from && image != to && IsBetween(image, from, to);
                   });
               });
    }

    void Build(const std::string& production) {
        const auto chain = ChainOf(production, kinds_, resources_, plan_.name);
        for (auto* kind : chain) {
            std::vector<Hex> partners;
            for (auto& input : kind->consumedResources)
                for (auto& site : sites_)
                    if (site.kind->producedResource == input.resource) partners.push_back(site.hex);
            if (kind == chain.back() || sites_.size() == 1) partners.push_back(city_);
            Place(*kind, partners);
        }
    }

    // The first buildings stand near the city, the others wherever they see their partners.
    void Place(const BuildingKind& kind, const std::vector<Hex>& partners) {
        std::optional<Hex> best;
        float highest = -1e9f;
        for (Hex hex : land_) {
            if (!HasRoom(hex) || IsInTheWay(hex)) continue;
            if (!std::ranges::all_of(partners,
                                     [&](Hex partner) { return Sees(hex, partner) && hex.Distance(partner) < 7; }))
                continue;
            float wish = Random::Range(0.f, 3.f, chance_);
            for (Hex partner : partners) wish -= static_cast<float>(hex.Distance(partner));
            // A mine of a later chain stands some steps away, as something to aim for.
            if (partners.empty()) wish -= std::abs(static_cast<float>(hex.Distance(city_)) - 4) * 2;
            if (wish > highest) std::tie(highest, best) = std::pair(wish, hex);
        }
        if (!best) throw BadLuck(fmt::format("{} has no place for a {}", plan_.name, kind.title));
        for (Hex partner : partners) links_.push_back({*best, partner});
        sites_.push_back({&kind, *best});
    }

    // Puts mountains where no line needs to pass; without `mountains`, a lake.
    void TakeAway(const BuildingKind* mountains) {
        std::vector<Hex> free;
        for (Hex hex : land_)
            if (HasRoom(hex) && !IsInTheWay(hex) && hex.Distance(city_) > 2 &&
                std::ranges::all_of(hex.Neighbours(), [&](Hex near) { return IsLand(near); }))
                free.push_back(hex);
        if (free.empty()) throw BadLuck(plan_.name + " has no place for mountains and lakes");
        const Hex chosen = Random::Pick(free, chance_);
        if (mountains) return sites_.push_back({mountains, chosen});
        for (Hex image : Images(chosen)) land_.erase(image);
    }

    CaptureDraft Describe() const {
        CaptureDraft draft;
        const auto home = FractionalHex::HexLinedraw(city_, sites_[1].hex);
        for (Hex hex : land_) {
            auto& tile = draft.map.tiles.emplace_back();
            tile.q = hex.q, tile.r = hex.r;
            tile.sector = 1;
            const auto images = Images(hex);
            for (std::size_t quarter = 0; quarter < images.size(); ++quarter)
                if (std::ranges::count(home, images[quarter]) > 0) tile.owner = owners[quarter];
            tile.open = !tile.owner.empty();
        }
        std::ranges::sort(draft.map.tiles, {}, [](auto& tile) { return std::pair(tile.r, tile.q); });
        for (auto& site : sites_)
            for (Hex hex : Images(site.hex)) {
                auto& building = draft.map.buildings.emplace_back();
                building.q = hex.q, building.r = hex.r;
                building.resourceType = site.kind->guid.Text();
                if (site.kind->buildingTypes == BuildingTypes::City)
                    draft.map.cityData.push_back({{hex.q, hex.r}, "EventCity"});
                if (site.kind->buildingTypes != BuildingTypes::Mountains) continue;
                auto& mountains = draft.map.mountainsData.emplace_back();
                mountains.q = hex.q, mountains.r = hex.r;
                const int number = static_cast<int>(draft.map.mountainsData.size());
                mountains.numberMountains = number % 3;
                mountains.size = number % 2 ? 1 : 1.125f;
                mountains.rotation = static_cast<float>(number * 140 % 360);
            }
        draft.settings = {
            .name = plan_.name, .moneyOnStart = 1000, .cameraQ = city_.q, .cameraR = city_.r, .mapCoinAwardK = 0.04f};
        return draft;
    }

    const CapturePlan& plan_;
    BuildingSettingProvider kinds_;
    ResourceSettingsProvider resources_;
    std::mt19937_64& chance_;
    std::unordered_set<Hex> land_;
    std::vector<Site> sites_;                 // in the player's quarter
    std::vector<std::pair<Hex, Hex>> links_;  // pairs that must see each other
    Hex city_;
};

}  // namespace

CaptureDraft LayOutCaptureLevel(const CapturePlan& plan, const GameSettings& settings) {
    constexpr int tries = 2000;
    std::mt19937_64 chance(plan.seed);
    for (int attempt = 1;; ++attempt) try {
            return Quarter(plan, settings, chance).Make();
        } catch (const BadLuck&) {
            if (attempt == tries) throw;
        }
}

}  // namespace mapwright
