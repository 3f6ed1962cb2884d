#include "workshop/LevelWorkshop.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <stdexcept>

#include "engine/base/Random.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/resources/KnownResources.h"
#include "workshop/ProductionChain.h"
#include "workshop/Sight.h"
#include "workshop/Villages.h"
#include "world/economy/Building.h"

namespace mapwright {

namespace {

using BuildingKind = BuildingsSettings::BuildingData;

struct Site {
    const BuildingKind* kind;
    Hex hex;
    int sector;
};

// Whether a building there surely stops a line.
bool Blocks(Hex hex, Hex from, Hex to) { return hex != from && hex != to && IsBetween(hex, from, to, 0.42f); }

bool PassesGoodsOn(const BuildingKind& kind) { return KindOf(kind.buildingTypes).isWarehouse; }

// This island has no room for the plan; another one may have.
struct BadLuck : std::runtime_error {
    using runtime_error::runtime_error;
};

class Island {
public:
    Island(const LevelPlan& plan, const GameSettings& settings, std::mt19937_64& chance)
        : plan_(plan),
          kinds_(BuildingSettingProvider::ForMainMap(settings)),
          resources_(ResourceSettingsProvider::ForMainMap(settings)),
          chance_(chance) {}

    LevelDraft Make();

private:
    void LayCrossing(int sector, const LevelPlan::Sector& wishes);
    void GrowSector(int sector, int hexes);
    void BuildSector(int sector, const std::vector<std::string>& production);
    const Site& Place(const BuildingKind& kind, int sector, const std::vector<Hex>& partners);
    void PlaceRocket(int sector, Hex partner);
    void PlaceMountains(int sector);
    void BlockShortcuts(const Crossing& railroad);
    void Link(Hex from, Hex to);
    Hex WayTo(Hex partner, int sector);

    const Crossing* RegionOf(int sector) const;
    const Crossing* IslandOf(int sector) const;
    bool KeepsOffOtherIslands(Hex hex, const Crossing* island) const;
    bool Fits(const Crossing& crossing) const;
    std::vector<std::pair<Hex, Hex>> Shortcuts(const Crossing& railroad) const;
    std::vector<Hex> ExportsOf(const BuildingKind& kind, int sector) const;
    int LandAround(Hex hex) const;
    bool HasRoom(Hex hex, int distance) const;
    bool Sees(Hex from, Hex to) const;
    bool IsInTheWay(Hex hex) const;
    std::vector<const BuildingKind*> ChainOf(const std::string& production) const {
        return mapwright::ChainOf(production, kinds_, resources_, plan_.name);
    }
    std::vector<Hex> MakersFor(const BuildingKind& kind) const;
    MapData::QuestData QuestAt(const Site& site) const;
    Hex PlaceForSign(int sector) const;
    LevelDraft Describe() const;

    const LevelPlan& plan_;
    BuildingSettingProvider kinds_;
    ResourceSettingsProvider resources_;
    std::mt19937_64& chance_;
    std::vector<std::pair<Hex, int>> land_;  // with the sectors
    std::vector<Site> sites_;
    std::vector<Crossing> crossings_;
    std::vector<Hex> rails_;                  // lines pass over them
    std::vector<std::pair<Hex, Hex>> links_;  // pairs that must see each other
    std::vector<PriceAward> rocketTasks_;
    const Hex city_;
    std::optional<Hex> firstMine_;
};

int SectorOf(const std::vector<std::pair<Hex, int>>& land, Hex hex) {
    auto found = std::ranges::find(land, hex, &std::pair<Hex, int>::first);
    return found == land.end() ? 0 : found->second;
}

int Island::LandAround(Hex hex) const {
    return static_cast<int>(
        std::ranges::count_if(hex.Neighbours(), [&](Hex near) { return SectorOf(land_, near) > 0; }));
}

// The crossing through which a sector works with the others; none near the city.
const Crossing* Island::RegionOf(int sector) const {
    for (auto& crossing : crossings_ | std::views::reverse)
        if (crossing.sector <= sector) return &crossing;
    return nullptr;
}

// None for the city's island, on which all railroads lie.
const Crossing* Island::IslandOf(int sector) const {
    auto* region = RegionOf(sector);
    return region && region->reach == Reach::Sea ? region : nullptr;
}

bool Island::KeepsOffOtherIslands(Hex hex, const Crossing* island) const {
    return std::ranges::all_of(land_, [&](auto& land) {
        return land.first.Distance(hex) >= Crossing::seaWidth || IslandOf(land.second) == island;
    });
}

bool Island::Fits(const Crossing& crossing) const {
    if (crossing.reach == Reach::Sea)
        return std::ranges::all_of(land_,
                                   [&](auto& land) { return land.first.Distance(crossing.far) >= Crossing::seaWidth; });
    return !SectorOf(land_, crossing.far) && std::ranges::all_of(crossing.track, [&](Hex hex) {
        auto isFree = [&](Hex near) { return HasRoom(near, 1); };
        return isFree(hex) && std::ranges::all_of(hex.Neighbours(), isFree) && !IsInTheWay(hex) &&
               KeepsOffOtherIslands(hex, nullptr);
    });
}

// It starts near the city and takes little of the land that is there. The land under the rest begins the sector.
void Island::LayCrossing(int sector, const LevelPlan::Sector& wishes) {
    std::optional<Crossing> best;
    float highest = -1e9f;
    for (auto [hex, owner] : land_) {
        if (IslandOf(owner) || !HasRoom(hex, 2) || IsInTheWay(hex) || !Sees(hex, city_)) continue;
        for (auto& crossing : Crossing::From(hex, wishes.reach, wishes.length)) {
            if (!Fits(crossing)) continue;
            auto onLand = std::ranges::count_if(crossing.track, [&](Hex rail) { return SectorOf(land_, rail) > 0; });
            float wish = Random::Range(0.f, 2.f, chance_) - static_cast<float>(onLand + 2 * hex.Distance(city_)) / 2 -
                         std::abs(hexLayout.HexToPixel(crossing.far).x) * 0.4f;
            if (wish > highest) std::tie(highest, best) = std::pair(wish, crossing);
        }
    }
    if (!best) throw BadLuck(fmt::format("{} has no way to sector {}", plan_.name, sector));
    auto& crossing = crossings_.emplace_back(*best);
    crossing.sector = sector;
    crossing.trains = wishes.trains;

    land_.push_back({crossing.far, sector});
    auto* stop = kinds_.GetByType(crossing.reach == Reach::Sea ? BuildingTypes::Port : BuildingTypes::RailroadStation);
    for (Hex end : {crossing.near, crossing.far}) sites_.push_back({stop, end, SectorOf(land_, end)});
    for (Hex hex : crossing.track) {
        if (!SectorOf(land_, hex)) land_.push_back({hex, sector});
        if (crossing.IsTunnel(hex))
            sites_.push_back({kinds_.GetByType(BuildingTypes::RailroadTunnel), hex, SectorOf(land_, hex)});
        else if (hex != crossing.near && hex != crossing.far)
            rails_.push_back(hex);
    }
    Link(crossing.near, city_);
}

// Hex after hex where land is near, so that coasts are round, with a bay here and there.
void Island::GrowSector(int sector, int hexes) {
    if (land_.empty()) land_.push_back({city_, sector});
    auto size = [&] { return std::ranges::count(land_, sector, &std::pair<Hex, int>::second); };
    auto* region = RegionOf(sector);
    const Vec2 heart = hexLayout.HexToPixel(region ? region->far : city_);
    auto isOfOtherRegion = [&](Hex hex) { return SectorOf(land_, hex) && RegionOf(SectorOf(land_, hex)) != region; };
    while (size() < hexes) {
        std::optional<Hex> best;
        float highest = -1e9f;
        for (const bool isBegun = size() > 0; auto [hex, owner] : land_) {
            if (isBegun ? owner != sector : RegionOf(owner) != region) continue;
            for (Hex next : hex.Neighbours()) {
                if (SectorOf(land_, next) || !KeepsOffOtherIslands(next, IslandOf(sector))) continue;
                // Phones are held upright, so islands are long.
                auto way = (hexLayout.HexToPixel(next) - heart) * Vec2{0.34f, 0.15f};
                float wish = static_cast<float>(LandAround(next)) + Random::Range(0.f, 3.f, chance_) - way.Length();
                // Tracks have land on both sides.
                wish += static_cast<float>(
                    std::ranges::count_if(rails_, [&](Hex rail) { return rail.Distance(next) == 1; }));
                // Bays part the regions, so that few lines could run beside the trains.
                wish -= 3 * static_cast<float>(std::ranges::count_if(next.Neighbours(), isOfOtherRegion));
                if (wish > highest) std::tie(highest, best) = std::pair(wish, next);
            }
        }
        if (!best) throw BadLuck(fmt::format("{} has no room for sector {}", plan_.name, sector));
        land_.push_back({*best, sector});
    }
}

bool Island::HasRoom(Hex hex, int distance) const {
    return std::ranges::count(rails_, hex) == 0 &&
           std::ranges::none_of(sites_, [&](const Site& site) { return site.hex.Distance(hex) < distance; });
}

bool Island::Sees(Hex from, Hex to) const {
    const auto isLand = [&](Hex hex) { return SectorOf(land_, hex) > 0; };
    return IsDry(from, to, isLand) && std::ranges::none_of(sites_, [&](const Site& site) {
               return site.hex != from && site.hex != to && IsBetween(site.hex, from, to);
           });
}

bool Island::IsInTheWay(Hex hex) const {
    return std::ranges::any_of(links_, [&](auto& link) { return IsBetween(hex, link.first, link.second); });
}

void Island::Link(Hex from, Hex to) {
    if (!Sees(from, to)) throw BadLuck(fmt::format("{}: something stands before a station or a port", plan_.name));
    links_.push_back({from, to});
}

// What a building of the sector must see to work with the partner: that itself, or the station or port that leads
// there.
Hex Island::WayTo(Hex partner, int sector) {
    auto *here = RegionOf(sector), *there = RegionOf(SectorOf(land_, partner));
    if (here == there) return partner;
    if (there) {
        Link(partner, there->far);
        partner = there->near;
    }
    if (!here) return partner;
    Link(partner, here->near);
    return here->far;
}

// The stations and ports beyond which workshops wait for what a building near the city makes.
std::vector<Hex> Island::ExportsOf(const BuildingKind& kind, int sector) const {
    std::vector<Hex> ends;
    if (RegionOf(sector)) return ends;
    for (int later = 0; auto& wishes : plan_.sectors) {
        auto* region = RegionOf(++later);
        for (auto& name : wishes.production)
            for (auto& input : ChainOf(name).front()->consumedResources)
                if (region && input.resource == kind.producedResource) ends.push_back(region->near);
    }
    return ends;
}

const Site& Island::Place(const BuildingKind& kind, int sector, const std::vector<Hex>& partners) {
    std::optional<Hex> best;
    float highest = -1e9f;
    for (auto [hex, owner] : land_) {
        if (owner != sector || !HasRoom(hex, 2) || IsInTheWay(hex)) continue;
        if (!std::ranges::all_of(partners, [&](Hex partner) { return Sees(hex, partner); })) continue;
        float wish = Random::Range(0.f, 2.f, chance_);
        for (Hex partner : partners) wish -= static_cast<float>(hex.Distance(partner));
        if (wish > highest) std::tie(highest, best) = std::pair(wish, hex);
    }
    if (!best) throw BadLuck(fmt::format("{} has no place for a {} in sector {}", plan_.name, kind.title, sector));
    for (Hex partner : partners) links_.push_back({*best, partner});
    return sites_.emplace_back(Site{&kind, *best, sector});
}

// On the coast, where they look best and nobody needs to pass.
void Island::PlaceMountains(int sector) {
    auto left = 2 - std::ranges::count_if(sites_, [&](const Site& site) {
                    return site.sector == sector && site.kind->buildingTypes == BuildingTypes::Mountains;
                });
    for (auto [hex, owner] : land_) {
        if (left <= 0) return;
        if (owner != sector || LandAround(hex) > 3 || LandAround(hex) < 2 || !HasRoom(hex, 1) || IsInTheWay(hex))
            continue;
        if (Random::Range(0, 2, chance_)) continue;
        sites_.push_back({kinds_.GetByType(BuildingTypes::Mountains), hex, sector});
        --left;
    }
}

// The lines that could take goods out of a railroad's region without a train. What only grazes the sea or a building
// counts as possible, and camps come and go.
std::vector<std::pair<Hex, Hex>> Island::Shortcuts(const Crossing& railroad) const {
    auto isBlocked = [&](Hex from, Hex to) {
        auto isSea = [&](Hex hex) { return !SectorOf(land_, hex) && IsBetween(hex, from, to, 0.75f); };
        return std::ranges::any_of(land_,
                                   [&](auto& land) { return std::ranges::any_of(land.first.Neighbours(), isSea); }) ||
               std::ranges::any_of(sites_, [&](const Site& site) {
                   return site.kind->buildingTypes != BuildingTypes::Quest && Blocks(site.hex, from, to);
               });
    };
    std::vector<std::pair<Hex, Hex>> shortcuts;
    for (auto& from : sites_) {
        if (RegionOf(from.sector) != &railroad) continue;
        if (!IsProducer(from.kind->buildingTypes) && !PassesGoodsOn(*from.kind)) continue;
        for (auto& to : sites_)
            if (RegionOf(to.sector) != &railroad && (to.hex == city_ || PassesGoodsOn(*to.kind)) &&
                !isBlocked(from.hex, to.hex))
                shortcuts.push_back({from.hex, to.hex});
    }
    return shortcuts;
}

// A few mountains stand where lines could do the work of the trains, each in the way of as many as can be.
void Island::BlockShortcuts(const Crossing& railroad) {
    auto shortcuts = Shortcuts(railroad);
    for (int left = 4; !shortcuts.empty(); --left) {
        auto blocked = [&](const std::pair<Hex, int>& land) {
            if (land.first.Distance(city_) < 2 || !HasRoom(land.first, 1) || IsInTheWay(land.first))
                return std::ptrdiff_t{0};
            return std::ranges::count_if(shortcuts,
                                         [&](auto& way) { return Blocks(land.first, way.first, way.second); });
        };
        const auto pass = std::ranges::max(land_, {}, blocked);
        if (left == 0 || blocked(pass) == 0) throw BadLuck(fmt::format("{} needs no railroad", plan_.name));
        sites_.push_back({kinds_.GetByType(BuildingTypes::Mountains), pass.first, pass.second});
        std::erase_if(shortcuts, [&](auto& way) { return Blocks(pass.first, way.first, way.second); });
    }
}

std::vector<Hex> Island::MakersFor(const BuildingKind& kind) const {
    std::vector<Hex> makers;
    for (auto& input : kind.consumedResources)
        for (auto& site : sites_)
            if (site.kind->producedResource == input.resource && IsProducer(site.kind->buildingTypes)) {
                makers.push_back(site.hex);
                break;
            }
    return makers;
}

void Island::BuildSector(int sector, const std::vector<std::string>& production) {
    for (auto& name : production) {
        const auto chain = ChainOf(name);
        for (auto* kind : chain) {
            auto partners = MakersFor(*kind);
            if (partners.size() < kind->consumedResources.size())
                throw std::runtime_error(fmt::format("{}: nobody makes what a {} needs", plan_.name, kind->title));
            bool isLast = kind == chain.back();
            if (isLast || !firstMine_) partners.push_back(city_);
            for (Hex& partner : partners) partner = WayTo(partner, sector);
            std::ranges::copy(ExportsOf(*kind, sector), std::back_inserter(partners));
            const Hex hex = Place(*kind, sector, partners).hex;
            if (!firstMine_) firstMine_ = hex;
        }
    }
    auto lastMaker = sites_.back().hex;
    Place(*kinds_.GetByType(BuildingTypes::Quest), sector, {lastMaker});
    if (sector == 2) Place(*kinds_.GetByType(BuildingTypes::Warehouse), sector, {});
    if (sector == std::ssize(plan_.sectors)) PlaceRocket(sector, lastMaker);
}

// It asks for the goods of those in its region that see it, the best ones last.
void Island::PlaceRocket(int sector, Hex partner) {
    auto rocket = Place(*kinds_.GetByType(BuildingTypes::Goal), sector, {partner}).hex;
    for (auto& site : sites_) {
        if (!IsProducer(site.kind->buildingTypes) || RegionOf(site.sector) != RegionOf(sector) ||
            !Sees(site.hex, rocket))
            continue;
        links_.push_back({site.hex, rocket});
        rocketTasks_.push_back({site.kind->producedResource, 30});
    }
    auto priceOf = [&](const PriceAward& task) { return resources_.TryGetResourceType(task.currency)->citySellAmount; };
    std::ranges::sort(rocketTasks_, {}, priceOf);
    if (rocketTasks_.size() > 3)
        rocketTasks_ = {rocketTasks_[0], rocketTasks_[rocketTasks_.size() / 2], rocketTasks_.back()};
}

LevelDraft Island::Make() {
    sites_.push_back({kinds_.GetByType(BuildingTypes::City), city_, 1});
    for (int sector = 1; auto& wishes : plan_.sectors) {
        if (wishes.reach != Reach::Land) LayCrossing(sector, wishes);
        GrowSector(sector++, wishes.hexes);
    }
    for (int sector = 1; auto& wishes : plan_.sectors) BuildSector(sector++, wishes.production);
    for (auto& crossing : crossings_)
        if (crossing.reach != Reach::Sea) BlockShortcuts(crossing);
    for (int sector = 1; sector <= std::ssize(plan_.sectors); ++sector) PlaceMountains(sector);
    return Describe();
}

// Asks for the best goods of its sector, whose maker was placed right before it, and pays three times their price.
MapData::QuestData Island::QuestAt(const Site& quest) const {
    auto goods = (&quest - 1)->kind->producedResource;
    auto* resource = resources_.TryGetResourceType(goods);
    Amount amount = 10 * quest.sector;
    MapData::QuestData data;
    data.q = quest.hex.q, data.r = quest.hex.r;
    data.tasks.push_back({{goods, amount}});
    data.awards.push_back({{Constants::UserResource::COIN, resource->citySellAmount * amount * 3}});
    data.awards.push_back({{Constants::UserResource::CRYSTAL, 2}});
    if (quest.sector > 1) {
        data.lockBySector = quest.sector;
        data.openHexesCountAfterUnlockSector = 5;
        data.repeatOpenHexesCount = 12;
    }
    return data;
}

// The sign of a locked sector lies amid land of its own and covers as few buildings as possible.
Hex Island::PlaceForSign(int sector) const {
    auto room = [&](Hex hex) {
        auto isFree = [&](Hex near) { return SectorOf(land_, near) == sector && HasRoom(near, 1); };
        return isFree(hex) * 3 + std::ranges::count_if(hex.Neighbours(), isFree);
    };
    return std::ranges::max(land_ | std::views::keys, {}, room);
}

LevelDraft Island::Describe() const {
    LevelDraft draft;
    auto start = FractionalHex::HexLinedraw(city_, firstMine_.value());
    for (auto [hex, sector] : land_) {
        auto& tile = draft.map.tiles.emplace_back();
        tile.q = hex.q, tile.r = hex.r;
        tile.sector = sector;
        tile.open = std::ranges::count(start, hex) > 0;
    }
    auto build = [&](const BuildingKind& kind, Hex hex) {
        auto& building = draft.map.buildings.emplace_back();
        building.q = hex.q, building.r = hex.r;
        building.resourceType = kind.guid.Text();
    };
    for (auto& site : sites_) {
        build(*site.kind, site.hex);
        if (site.kind->buildingTypes == BuildingTypes::Quest) draft.map.questsData.push_back(QuestAt(site));
        if (site.kind->buildingTypes == BuildingTypes::Mountains) {
            auto& mountains = draft.map.mountainsData.emplace_back();
            mountains.q = site.hex.q, mountains.r = site.hex.r;
            const int number = static_cast<int>(draft.map.mountainsData.size());
            mountains.numberMountains = number % 3;
            mountains.size = number % 2 ? 1 : 1.125f;
            mountains.rotation = static_cast<float>(number * 140 % 360);
        }
    }
    for (Hex rail : rails_) build(*kinds_.GetByType(BuildingTypes::Railroad), rail);
    for (auto& crossing : crossings_) crossing.Describe(draft.map);
    for (int id = 0; auto& [goods, amount] : rocketTasks_)
        draft.goals.goalInfos.push_back({.id = ++id,
                                         .type = "SendNResourcesToRocket",
                                         .targetValueN = amount * id,
                                         .resourceType = std::string(IdToGuidConverter::GetId(goods))});
    draft.settings = {
        .name = plan_.name, .moneyOnStart = 60, .cameraQ = city_.q, .cameraR = city_.r, .mapCoinAwardK = 0.02f};
    draft.settings.mapData.push_back({plan_.nameKey});
    for (int sector = 1; auto& wishes : plan_.sectors) {
        const Hex sign = PlaceForSign(sector++);
        draft.settings.sectors.sectors.push_back(
            {.colorPresetName = wishes.palette,
             .centerHexes = {{static_cast<float>(sign.q), static_cast<float>(sign.r)}}});
    }
    return draft;
}

}  // namespace

Amount RoundedCoins(double coins) {
    const double step = std::max(5.0, std::pow(10, std::floor(std::log10(std::max(coins, 1.0))) - 1));
    return RoundUp(step * std::max(1.0, std::round(coins / step)));
}

std::vector<SectorInfo> PriceSectors(int count, float scale) {
    std::vector<SectorInfo> rows{{.tileBasePrice = 1, .tilePriceIncrease = 1}};
    for (float price = 40 * scale; std::ssize(rows) < count; price *= 4.5f)
        rows.push_back({.tileBasePrice = static_cast<std::int32_t>(price),
                        .tilePriceIncrease = std::round(price * 0.12f),
                        .sectorOpenPrice = static_cast<std::int32_t>(price * 7)});
    return rows;
}

LevelDraft LayOutLevel(const LevelPlan& plan, const GameSettings& settings) {
    constexpr int tries = 2000;
    std::mt19937_64 chance(plan.seed);
    for (int attempt = 1;; ++attempt) try {
            auto draft = Island(plan, settings, chance).Make();
            PlaceVillages(draft.map, plan, settings);
            return draft;
        } catch (const BadLuck&) {
            if (attempt == tries) throw;
        }
}

}  // namespace mapwright
