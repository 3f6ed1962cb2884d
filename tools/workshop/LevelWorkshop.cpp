#include "workshop/LevelWorkshop.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <ranges>
#include <span>
#include <unordered_set>

#include "engine/base/Random.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/resources/KnownResources.h"
#include "workshop/BadLuck.h"
#include "workshop/Ground.h"
#include "workshop/ProductionChain.h"
#include "workshop/Sight.h"
#include "workshop/Villages.h"
#include "world/economy/Building.h"

namespace mapwright {

namespace {

using BuildingKind = BuildingsSettings::BuildingData;

constexpr int longestLine = 9;  // in hexes: what fits on a phone
constexpr std::size_t fewestRocketTasks = 3, mostRocketTasks = 5;

struct Site {
    const BuildingKind* kind;
    Hex hex;
    int sector;
    ResourceId goods = {};  // that a quest asks for
};

// Who takes or makes some goods: a building, or a stop from which they ride to another one, which they leave or reach
// by the further line.
struct Partner {
    Hex hex;
    std::optional<std::pair<Hex, Hex>> further = {};
};
using Partners = std::vector<Partner>;  // any of them will do

class Island {
public:
    Island(const LevelPlan& plan, const GameSettings& settings, std::mt19937_64& chance)
        : plan_(plan),
          kinds_(BuildingSettingProvider::ForMainMap(settings)),
          resources_(ResourceSettingsProvider::ForMainMap(settings)),
          chance_(chance) {}

    LevelDraft Make();

private:
    // How much is built, so that what came later can be taken back.
    struct Progress {
        std::size_t sites, links;
        std::optional<Hex> firstMine;
    };
    Progress Now() const { return {sites_.size(), links_.size(), firstMine_}; }
    void GoBackTo(const Progress& progress) {
        sites_.resize(progress.sites);
        links_.resize(progress.links);
        firstMine_ = progress.firstMine;
    }

    void Settle(int firstSector, int sectors);
    void SettleHome(const Land& land, std::span<const int> shares);
    void SettleBeyond(const Land& land, int sector, std::span<const int> shares);
    std::optional<Crossing> Dock(const Land& land, int sector, Hex& shift);
    bool FoundCityFarOff();
    void BuildSectors();
    void BuildSector(int sector, int setbacks);
    void TryBuildSector(int sector, bool hasCity, bool mayHaveMakers);
    void Build(const BuildingKind& kind, int sector, bool isSold, bool mayHaveMakers);
    void PlaceQuest(int sector);
    void PlaceRocket(int sector);
    void PlaceMountains(int sector);
    void Link(Hex from, Hex to) { links_.push_back({from, to}); }

    const Site* TryPlace(const BuildingKind& kind, int sector, const std::vector<Partners>& needs,
                         const std::vector<Hex>& liked = {});
    void Place(const BuildingKind& kind, int sector, const std::vector<Partners>& needs,
               const std::vector<Hex>& liked = {});
    std::optional<Partner> Nearest(const Partners& partners, Hex hex) const;  // that it sees
    bool NeedsItsTrains(Hex hex, int sector) const;
    bool IsAnySeen(const Partners& partners, int sector) const;

    const Crossing* WayTo(int sector) const;  // nullptr on the city's land
    Partners Markets(int sector) const;
    Partners Makers(ResourceId goods, int sector) const;
    Partners ProducersIn(int sector) const;
    std::vector<Hex> ExportsOf(const BuildingKind& kind, int sector) const;
    int LandAround(Hex hex) const;
    bool HasRoom(Hex hex, int distance) const;
    bool IsFree(Hex hex) const { return HasRoom(hex, 2) && !IsInTheWay(hex); }
    bool Sees(Hex from, Hex to) const;
    bool IsInTheWay(Hex hex) const;
    const BuildingKind& KindOfType(BuildingTypes type) const { return *kinds_.GetByType(type); }
    MapData::QuestData QuestAt(const Site& site) const;
    Hex PlaceForSign(int sector) const;
    LevelDraft Describe() const;

    const LevelPlan& plan_;
    BuildingSettingProvider kinds_;
    ResourceSettingsProvider resources_;
    std::mt19937_64& chance_;
    Ground ground_;
    std::vector<Site> sites_;
    std::vector<Crossing> crossings_;
    std::unordered_set<Hex> rails_;           // lines pass over them
    std::vector<std::pair<Hex, Hex>> links_;  // pairs that must see each other
    std::vector<PriceAward> rocketTasks_;
    Hex city_;
    std::optional<Hex> firstMine_;
};

int Island::LandAround(Hex hex) const {
    return static_cast<int>(std::ranges::count_if(hex.Neighbours(), [&](Hex near) { return ground_.IsLand(near); }));
}

// The crossing through which a sector works with the city's land.
const Crossing* Island::WayTo(int sector) const {
    for (auto& crossing : crossings_ | std::views::reverse)
        if (crossing.sector <= sector) return &crossing;
    return nullptr;
}

bool Island::HasRoom(Hex hex, int distance) const {
    return !rails_.contains(hex) && std::ranges::none_of(sites_, [&](const Site& site) {
        const bool isMountain = site.kind->buildingTypes == BuildingTypes::Mountains;
        return site.hex.Distance(hex) < (isMountain ? 1 : distance);
    });
}

bool Island::Sees(Hex from, Hex to) const {
    return std::ranges::none_of(
               sites_,
               [&](const Site& site) { return site.hex != from && site.hex != to && IsBetween(site.hex, from, to); }) &&
           IsDry(from, to, [&](Hex hex) { return ground_.IsLand(hex); });
}

bool Island::IsInTheWay(Hex hex) const {
    return std::ranges::any_of(links_, [&](auto& link) { return IsBetween(hex, link.first, link.second); });
}

// The sectors from one that is reached in a way of its own up to the next such one share their land.
void Island::Settle(int firstSector, int sectors) {
    std::vector<int> shares;
    for (auto& wishes : std::span(plan_.sectors).subspan(firstSector - 1, sectors)) shares.push_back(wishes.hexes);
    const auto outline = firstSector == 1 ? plan_.shape : plan_.sectors[firstSector - 1].shape;
    constexpr int hexesForStop = 5;
    const auto isApart = [](auto& wishes) { return wishes.reach != Reach::Land; };
    const auto stops = firstSector == 1 ? std::ranges::count_if(plan_.sectors, isApart) : 1;
    const int hexes = std::reduce(shares.begin(), shares.end()) + hexesForStop * static_cast<int>(stops);
    const auto land = RaiseLand(outline, hexes, chance_);
    firstSector == 1 ? SettleHome(land, shares) : SettleBeyond(land, firstSector, shares);
}

// The city lies where much land is in sight.
void Island::SettleHome(const Land& land, std::span<const int> shares) {
    const std::unordered_set<Hex> known(land.hexes.begin(), land.hexes.end());
    auto view = [&](Hex hex) {
        if (land.heights.contains(hex)) return -1.f;
        const auto around = Hex::Spiral(hex, 4);
        const auto seen = std::ranges::count_if(around, [&](Hex other) {
            return !land.heights.contains(other) && IsDry(hex, other, [&](Hex dry) { return known.contains(dry); });
        });
        return static_cast<float>(seen) + Random::Range(0.f, 6.f, chance_);
    };
    auto places = land.hexes;
    std::ranges::shuffle(places, chance_);
    places.resize(std::min<std::size_t>(places.size(), 40));
    std::vector<float> views;
    for (Hex hex : places) views.push_back(view(hex));
    city_ = places[std::ranges::max_element(views) - views.begin()];
    ground_.Divide(land.hexes, city_, 1, shares, chance_);
    sites_.push_back({&KindOfType(BuildingTypes::City), city_, 1});
    for (Hex hex : land.hexes)
        if (land.heights.contains(hex))
            sites_.push_back({&KindOfType(BuildingTypes::Mountains), hex, ground_.SectorOf(hex)});
}

void Island::SettleBeyond(const Land& land, int sector, std::span<const int> shares) {
    Hex shift;
    auto way = Dock(land, sector, shift);
    for (int cities = 0; !way; way = Dock(land, sector, shift))
        if (++cities > 3 || !FoundCityFarOff())
            throw BadLuck(fmt::format("{}: nothing leads to sector {}", plan_.name, sector));
    auto& crossing = crossings_.emplace_back(*way);
    for (Hex hex : crossing.track) ground_.Add(hex, sector);
    std::vector<Hex> hexes;
    for (Hex hex : land.hexes) hexes.push_back(hex + shift);
    ground_.Divide(hexes, crossing.far, sector, shares, chance_);

    const auto& stop = KindOfType(crossing.reach == Reach::Sea ? BuildingTypes::Port : BuildingTypes::RailroadStation);
    for (Hex end : {crossing.near, crossing.far}) sites_.push_back({&stop, end, ground_.SectorOf(end)});
    for (Hex hex : crossing.track)
        if (crossing.IsTunnel(hex))
            sites_.push_back({&KindOfType(BuildingTypes::RailroadTunnel), hex, ground_.SectorOf(hex)});
        else if (hex != crossing.near && hex != crossing.far)
            rails_.insert(hex);
    for (Hex hex : land.heights)
        if (HasRoom(hex + shift, 1))
            sites_.push_back({&KindOfType(BuildingTypes::Mountains), hex + shift, ground_.SectorOf(hex + shift)});
    const auto market = Nearest(Markets(1), crossing.near);
    if (!market) throw BadLuck(fmt::format("{}: the way to sector {} hides the city", plan_.name, sector));
    Link(crossing.near, market->hex);
    if (!NeedsItsTrains(crossing.far, sector))
        throw BadLuck(fmt::format("{}: sector {} lies open to lines", plan_.name, sector));
}

// Moves new land about until a track or a boat gets there from a place that sees a city. Of all such ways it takes one
// that keeps the level together, and high rather than wide: phones are held upright.
std::optional<Crossing> Island::Dock(const Land& land, int sector, Hex& shift) {
    constexpr int gap = 3;  // steps from land to land
    auto& wishes = plan_.sectors[sector - 1];
    std::unordered_set<Hex> shallows;  // too near to what is there
    for (Hex hex : ground_.All()) {
        shallows.insert(hex);
        for (Hex near : Hex::Spiral(hex, gap - 1)) shallows.insert(near);
    }
    const std::unordered_set<Hex> known(land.hexes.begin(), land.hexes.end());
    std::vector<Hex> coast;
    Vec2 middle;
    for (Hex hex : land.hexes) {
        middle += hexLayout.HexToPixel(hex) / static_cast<float>(land.hexes.size());
        if (std::ranges::any_of(hex.Neighbours(), [&](Hex near) { return !known.contains(near); }) &&
            !land.heights.contains(hex))
            coast.push_back(hex);
    }
    auto isOpenSea = [&](const Crossing& crossing) {
        const int steps = crossing.near.Distance(crossing.far);
        const Hex ahead = FractionalHex::HexLinedraw(crossing.near, crossing.far)[1] - crossing.near;
        for (int step = 1; step < steps; ++step) {
            const Hex hex = crossing.near + ahead * step;
            if (ground_.IsLand(hex) || (step > 1 && LandAround(hex) > 0)) return false;
        }
        return true;
    };
    auto isFreeTrack = [&](const Crossing& crossing) {
        int onLand = 0;
        for (Hex hex : crossing.track) {
            if (!HasRoom(hex, 2) || IsInTheWay(hex)) return false;
            onLand += ground_.IsLand(hex);
        }
        return onLand <= 4;
    };

    std::optional<Crossing> best;
    float highest = -1e9f;
    auto harbours = ground_.All();
    std::ranges::shuffle(harbours, chance_);
    int left = 40;
    for (Hex near : harbours) {
        if (left == 0) break;
        if (WayTo(ground_.SectorOf(near)) || LandAround(near) == 6 || !IsFree(near) || !Nearest(Markets(1), near))
            continue;
        --left;
        for (auto& crossing : Crossing::From(near, wishes.reach, wishes.length)) {
            if (shallows.contains(crossing.far)) continue;
            if (!(wishes.reach == Reach::Sea ? isOpenSea(crossing) : isFreeTrack(crossing))) continue;
            for (Hex landing : coast) {
                const Hex move = crossing.far - landing;
                const Vec2 place =
                    (middle + hexLayout.HexToPixel(move) - hexLayout.HexToPixel(city_)) * Vec2{1.5f, 0.9f};
                const float wish = Random::Range(0.f, 4.f, chance_) - place.Length();
                if (wish <= highest) continue;
                const auto inland =
                    std::ranges::count_if(crossing.track, [&](Hex hex) { return known.contains(hex - move); });
                if (inland > 4 ||
                    std::ranges::any_of(land.hexes, [&](Hex hex) { return shallows.contains(hex + move); }))
                    continue;
                std::tie(highest, best, shift) = std::tuple(wish, crossing, move);
            }
        }
    }
    if (best) best->sector = sector, best->trains = wishes.trains;
    return best;
}

// On the first city's land, for harbours that don't see it.
bool Island::FoundCityFarOff() {
    std::optional<Hex> best;
    int highest = longestLine / 2;
    for (Hex hex : ground_.All()) {
        if (WayTo(ground_.SectorOf(hex)) || LandAround(hex) < 6 || !IsFree(hex)) continue;
        int nearest = 1000;
        for (auto& market : Markets(1)) nearest = std::min(nearest, hex.Distance(market.hex));
        if (nearest > highest) std::tie(highest, best) = std::pair(nearest, hex);
    }
    if (best) sites_.push_back({&KindOfType(BuildingTypes::City), *best, ground_.SectorOf(*best)});
    return best.has_value();
}

// Whether no line from there can do the work of the trains. One that only grazes the sea or a building counts as
// possible.
bool Island::NeedsItsTrains(Hex hex, int sector) const {
    auto* const way = WayTo(sector);
    if (!way || way->reach == Reach::Sea) return true;
    auto isBlocked = [&](Hex to) {
        auto isSea = [&](Hex near) { return !ground_.IsLand(near) && IsBetween(near, hex, to, 0.75f); };
        return std::ranges::any_of(
                   FractionalHex::HexLinedraw(hex, to),
                   [&](Hex land) { return isSea(land) || std::ranges::any_of(land.Neighbours(), isSea); }) ||
               std::ranges::any_of(sites_, [&](const Site& site) {
                   return site.hex != hex && site.hex != to && site.kind->buildingTypes != BuildingTypes::Quest &&
                          IsBetween(site.hex, hex, to, 0.42f);
               });
    };
    return std::ranges::all_of(sites_, [&](const Site& site) {
        const auto type = site.kind->buildingTypes;
        return WayTo(site.sector) == way || !(type == BuildingTypes::City || KindOf(type).isWarehouse) ||
               isBlocked(site.hex);
    });
}

std::optional<Partner> Island::Nearest(const Partners& partners, Hex hex) const {
    std::optional<Partner> nearest;
    for (auto& partner : partners) {
        const int distance = partner.hex.Distance(hex);
        if (distance <= longestLine && (!nearest || distance < nearest->hex.Distance(hex)) && Sees(hex, partner.hex))
            nearest = partner;
    }
    return nearest;
}

bool Island::IsAnySeen(const Partners& partners, int sector) const {
    return std::ranges::any_of(ground_.Of(sector), [&](Hex hex) { return IsFree(hex) && Nearest(partners, hex); });
}

const Site* Island::TryPlace(const BuildingKind& kind, int sector, const std::vector<Partners>& needs,
                             const std::vector<Hex>& liked) {
    std::optional<Hex> best;
    Partners chosen;
    float highest = -1e9f;
    for (Hex hex : ground_.Of(sector)) {
        if (!IsFree(hex) || !NeedsItsTrains(hex, sector)) continue;
        float wish = Random::Range(0.f, 2.f, chance_);
        Partners partners;
        for (auto& need : needs)
            if (const auto partner = Nearest(need, hex)) {
                partners.push_back(*partner);
                wish -= static_cast<float>(hex.Distance(partner->hex));
            }
        if (partners.size() < needs.size()) continue;
        // The places beside a stop are for those whose goods leave from there.
        for (auto& crossing : crossings_) wish -= static_cast<float>(std::max(0, 5 - hex.Distance(crossing.near)));
        for (Hex other : liked)
            if (Sees(hex, other)) wish += static_cast<float>(longestLine - hex.Distance(other));
        if (wish > highest) std::tie(highest, best, chosen) = std::tuple(wish, hex, partners);
    }
    if (!best) return nullptr;
    for (auto& partner : chosen) {
        Link(*best, partner.hex);
        if (partner.further) links_.push_back(*partner.further);
    }
    for (Hex other : liked)
        if (Sees(*best, other)) Link(*best, other);
    return &sites_.emplace_back(Site{&kind, *best, sector});
}

void Island::Place(const BuildingKind& kind, int sector, const std::vector<Partners>& needs,
                   const std::vector<Hex>& liked) {
    if (!TryPlace(kind, sector, needs, liked))
        throw BadLuck(fmt::format("{}: sector {} has no place for a {}", plan_.name, sector, kind.title));
}

Partners Island::Markets(int sector) const {
    Partners markets;
    auto* way = WayTo(sector);
    if (way) markets.push_back({way->far});
    for (auto& site : sites_)
        if (site.kind->buildingTypes == BuildingTypes::City && WayTo(site.sector) == way) markets.push_back({site.hex});
    return markets;
}

Partners Island::Makers(ResourceId goods, int sector) const {
    Partners makers;
    auto* here = WayTo(sector);
    for (auto& site : sites_) {
        if (site.kind->producedResource != goods || !IsProducer(site.kind->buildingTypes)) continue;
        auto* there = WayTo(site.sector);
        if (here == there)
            makers.push_back({site.hex});
        else if (!there && Sees(site.hex, here->near))
            makers.push_back({here->far, std::pair(site.hex, here->near)});
        else if (!here && Sees(site.hex, there->far))
            makers.push_back({there->near, std::pair(site.hex, there->far)});
    }
    return makers;
}

Partners Island::ProducersIn(int sector) const {
    Partners producers;
    for (auto& site : sites_)
        if (site.sector == sector && IsProducer(site.kind->buildingTypes)) producers.push_back({site.hex});
    return producers;
}

// The stations and ports beyond which workshops wait for what a building near the city makes.
std::vector<Hex> Island::ExportsOf(const BuildingKind& kind, int sector) const {
    std::vector<Hex> ends;
    if (WayTo(sector)) return ends;
    for (int later = 0; auto& wishes : plan_.sectors) {
        auto* way = WayTo(++later);
        for (auto& name : wishes.production)
            for (auto& input : ChainOf(name, kinds_, resources_, plan_.name).front()->consumedResources)
                if (way && input.resource == kind.producedResource) ends.push_back(way->near);
    }
    return ends;
}

// Who doesn't see those that make his goods may get a maker of his own, who may need another one in turn.
void Island::Build(const BuildingKind& kind, int sector, bool isSold, bool mayHaveMakers) {
    std::vector<Partners> needs;
    for (auto& input : kind.consumedResources) {
        auto makers = Makers(input.resource, sector);
        const bool isInSight = IsAnySeen(makers, sector);
        auto& maker = *kinds_.GetDataByResource(input.resource);
        if (!isInSight && !mayHaveMakers)
            throw BadLuck(fmt::format("{}: sector {} has no place for a {} that sees a {}", plan_.name, sector,
                                      kind.title, maker.title));
        if (!isInSight || (mayHaveMakers && Random::Range(0, 3, chance_) == 0)) {
            Build(maker, sector, false, true);
            makers = {{sites_.back().hex}};
        }
        needs.push_back(std::move(makers));
    }
    if (isSold || !firstMine_) needs.push_back(Markets(sector));
    Place(kind, sector, needs, ExportsOf(kind, sector));
    if (!firstMine_) firstMine_ = sites_.back().hex;
}

void Island::TryBuildSector(int sector, bool hasCity, bool mayHaveMakers) {
    if (hasCity || !IsAnySeen(Markets(sector), sector)) Place(KindOfType(BuildingTypes::City), sector, {});
    for (auto& name : plan_.sectors[sector - 1].production) {
        const auto chain = ChainOf(name, kinds_, resources_, plan_.name);
        const bool isWorkshop = !chain.front()->consumedResources.empty();
        for (auto* kind : chain) Build(*kind, sector, kind == chain.back(), isWorkshop && mayHaveMakers);
    }
    if (sector == std::ssize(plan_.sectors)) PlaceRocket(sector);
    PlaceQuest(sector);
    if (sector % 6 == 2) TryPlace(KindOfType(BuildingTypes::Warehouse), sector, {ProducersIn(sector)});
}

void Island::BuildSector(int sector, int setbacks) {
    constexpr int tries = 16;
    for (int attempt = 1;; ++attempt) {
        const auto start = Now();
        try {
            return TryBuildSector(sector, setbacks >= 8 && attempt > tries / 2, setbacks >= 16);
        } catch (const BadLuck&) {
            GoBackTo(start);
            if (attempt == tries) throw;
        }
    }
}

// Where a sector has no room for its buildings, those before it are built anew as well. If that doesn't help either, it
// may have a city and makers of its own.
void Island::BuildSectors() {
    constexpr int mostSetbacks = 36;
    std::vector<Progress> starts;
    for (int setbacks = 0; starts.size() < plan_.sectors.size();) {
        starts.push_back(Now());
        try {
            BuildSector(static_cast<int>(starts.size()), setbacks);
        } catch (const BadLuck&) {
            if (++setbacks > mostSetbacks) throw;
            const auto back = std::min<std::size_t>(starts.size(), 2 + setbacks % 3);
            starts.resize(starts.size() - back + 1);
            GoBackTo(starts.back());
            starts.pop_back();
        }
    }
}

// Asks for the best goods of its sector.
void Island::PlaceQuest(int sector) {
    const auto producers = ProducersIn(sector);
    for (auto& producer : producers | std::views::reverse)
        if (TryPlace(KindOfType(BuildingTypes::Quest), sector, {{producer}})) {
            sites_.back().goods = std::ranges::find(sites_, producer.hex, &Site::hex)->kind->producedResource;
            return;
        }
}

// It stands where the most goods can be had, and asks for cheap and for dear ones, the best last.
void Island::PlaceRocket(int sector) {
    std::vector<std::pair<Amount, ResourceId>> goods;
    for (auto& site : sites_)
        if (IsProducer(site.kind->buildingTypes))
            goods.push_back({resources_.TryGetResourceType(site.kind->producedResource)->citySellAmount,
                             site.kind->producedResource});
    std::ranges::sort(goods, {}, &std::pair<Amount, ResourceId>::first);
    const auto same = std::ranges::unique(goods);
    goods.erase(same.begin(), same.end());

    std::vector<Partners> makers;
    for (auto& [price, resource] : goods) makers.push_back(Makers(resource, sector));
    std::vector<std::size_t> best;  // places in the list of goods
    Hex place;
    for (Hex hex : ground_.Of(sector)) {
        if (!IsFree(hex)) continue;
        std::vector<std::size_t> seen;
        for (std::size_t i = 0; i < goods.size(); ++i)
            if (Nearest(makers[i], hex)) seen.push_back(i);
        if (seen.size() > best.size()) std::tie(best, place) = std::pair(seen, hex);
    }
    if (best.size() < fewestRocketTasks)
        throw BadLuck(fmt::format("{}: sector {} has no place for a rocket that {} goods can be sent to", plan_.name,
                                  sector, fewestRocketTasks));
    rocketTasks_.clear();
    const auto count =
        std::clamp(plan_.sectors.size() / 3 + 2, fewestRocketTasks, std::min(best.size(), mostRocketTasks));
    for (std::size_t task = 0; task < count; ++task) {
        const auto chosen = best[task * (best.size() - 1) / (count - 1)];
        const auto maker = *Nearest(makers[chosen], place);
        Link(place, maker.hex);
        if (maker.further) links_.push_back(*maker.further);
        rocketTasks_.push_back({goods[chosen].second, 30});
    }
    sites_.push_back({&KindOfType(BuildingTypes::Goal), place, sector});
}

// On the coast, where they look best and nobody needs to pass.
void Island::PlaceMountains(int sector) {
    for (auto left = std::ssize(ground_.Of(sector)) / 12; Hex hex : ground_.Of(sector)) {
        if (left <= 0) return;
        if (LandAround(hex) > 3 || LandAround(hex) < 2 || !HasRoom(hex, 1) || IsInTheWay(hex)) continue;
        if (Random::Range(0, 2, chance_)) continue;
        sites_.push_back({&KindOfType(BuildingTypes::Mountains), hex, sector});
        --left;
    }
}

LevelDraft Island::Make() {
    const int sectors = static_cast<int>(plan_.sectors.size());
    for (int first = 1, next = 2; first <= sectors; first = next++) {
        while (next <= sectors && plan_.sectors[next - 1].reach == Reach::Land) ++next;
        Settle(first, next - first);
    }
    BuildSectors();
    for (auto& site : sites_)
        if ((IsProducer(site.kind->buildingTypes) || KindOf(site.kind->buildingTypes).isWarehouse) &&
            !NeedsItsTrains(site.hex, site.sector))
            throw BadLuck(fmt::format("{}: sector {} needs no trains", plan_.name, site.sector));
    for (int sector = 1; sector <= sectors; ++sector) PlaceMountains(sector);
    return Describe();
}

// Pays three times the price of what it asks for.
MapData::QuestData Island::QuestAt(const Site& quest) const {
    auto* resource = resources_.TryGetResourceType(quest.goods);
    Amount amount = 10 * quest.sector;
    MapData::QuestData data;
    data.q = quest.hex.q, data.r = quest.hex.r;
    data.tasks.push_back({{quest.goods, amount}});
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
        auto isFree = [&](Hex near) { return ground_.SectorOf(near) == sector && HasRoom(near, 1); };
        return isFree(hex) * 3 + std::ranges::count_if(hex.Neighbours(), isFree);
    };
    return std::ranges::max(ground_.Of(sector), {}, room);
}

LevelDraft Island::Describe() const {
    LevelDraft draft;
    auto start = FractionalHex::HexLinedraw(city_, firstMine_.value());
    for (Hex hex : ground_.All()) {
        auto& tile = draft.map.tiles.emplace_back();
        tile.q = hex.q, tile.r = hex.r;
        tile.sector = ground_.SectorOf(hex);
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
    for (auto& crossing : crossings_) {
        for (Hex hex : crossing.track)
            if (rails_.contains(hex)) build(KindOfType(BuildingTypes::Railroad), hex);
        crossing.Describe(draft.map);
    }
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

// Several islands need boats: a plan that doesn't say where gets them.
LevelPlan WithCrossings(LevelPlan plan) {
    const auto isApart = [](auto& sector) { return sector.reach != Reach::Land; };
    const auto count = plan.sectors.size();
    if (std::ranges::any_of(plan.sectors, isApart)) return plan;
    if (plan.shape == Outline::Twins) plan.sectors[(count + 1) / 2].reach = Reach::Sea;
    if (plan.shape == Outline::Archipelago)
        for (auto step = std::max<std::size_t>(1, (count + 2) / 5), i = step + 1; i < count; i += step)
            plan.sectors[i].reach = Reach::Sea;
    return plan;
}

}  // namespace

Amount RoundedCoins(double coins) {
    const double step = std::max(5.0, std::pow(10, std::floor(std::log10(std::max(coins, 1.0))) - 1));
    return RoundUp(step * std::max(1.0, std::round(coins / step)));
}

std::vector<SectorInfo> PriceSectors(int count, float scale) {
    std::vector<SectorInfo> rows{{.tileBasePrice = 1, .tilePriceIncrease = 1}};
    const float growth = std::min(4.5f, std::pow(1e6f, 1 / static_cast<float>(count)));
    for (float price = 40 * scale; std::ssize(rows) < count; price *= growth)
        rows.push_back({.tileBasePrice = static_cast<std::int32_t>(price),
                        .tilePriceIncrease = std::round(price * 0.12f),
                        .sectorOpenPrice = static_cast<std::int32_t>(price * 7)});
    return rows;
}

LevelDraft LayOutLevel(const LevelPlan& plan, const GameSettings& settings) {
    constexpr int tries = 12;
    const auto whole = WithCrossings(plan);
    // Two levels of the same shape are still two islands.
    std::seed_seq seeds(plan.name.begin(), plan.name.end());
    std::mt19937_64 chance(seeds);
    chance.discard(plan.seed);
    for (int attempt = 1;; ++attempt) try {
            auto draft = Island(whole, settings, chance).Make();
            PlaceVillages(draft.map, whole, settings);
            return draft;
        } catch (const BadLuck&) {
            if (attempt == tries) throw;
        }
}

}  // namespace mapwright
