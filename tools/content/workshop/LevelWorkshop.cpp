#include "content/workshop/LevelWorkshop.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <ranges>
#include <span>
#include <unordered_set>

#include "content/workshop/BadLuck.h"
#include "content/workshop/Docking.h"
#include "content/workshop/LevelDescription.h"
#include "content/workshop/ProductionChain.h"
#include "content/workshop/Sight.h"
#include "content/workshop/Trade.h"
#include "engine/base/Random.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "world/economy/Building.h"

namespace mapwright {

namespace {

using BuildingKind = BuildingsSettings::BuildingData;

constexpr std::size_t fewestRocketTasks = 3, mostRocketTasks = 5;

class Island {
public:
    Island(const LevelPlan& plan, const GameSettings& settings, std::mt19937_64& chance)
        : plan_(plan),
          kinds_(BuildingSettingProvider::ForMainMap(settings)),
          resources_(ResourceSettingsProvider::ForMainMap(settings)),
          chance_(chance) {}

    LevelDraft Make();

private:
    void Settle(int firstSector, int sectors);
    void SettleHome(const Land& land, std::span<const int> shares);
    void SettleBeyond(const Land& land, int sector, std::span<const int> shares);
    bool FoundCityFarOff();
    void BuildSectors();
    void BuildSector(int sector, int setbacks);
    void TryBuildSector(int sector, bool hasCity, bool mayHaveMakers);
    Hex Build(const BuildingKind& kind, int sector, bool isSold, bool mayHaveMakers);
    void PlaceQuest(int sector);
    void PlaceRocket(int sector);
    void PlaceMountains(int sector);

    std::optional<Hex> TryPlace(const BuildingKind& kind, int sector, const std::vector<Partners>& needs,
                                const std::vector<Hex>& liked = {});
    Hex Place(const BuildingKind& kind, int sector, const std::vector<Partners>& needs,
              const std::vector<Hex>& liked = {});
    std::vector<Hex> ExportsOf(const BuildingKind& kind, int sector) const;
    const BuildingKind& KindOfType(BuildingTypes type) const { return *kinds_.GetByType(type); }

    const LevelPlan& plan_;
    BuildingSettingProvider kinds_;
    ResourceSettingsProvider resources_;
    std::mt19937_64& chance_;
    Settlement settlement_{kinds_};
    Trade trade_{settlement_};
    const Ground& ground_ = settlement_.ground;
    std::vector<PriceAward> rocketTasks_;
    Hex city_;
    std::optional<Hex> firstMine_;
};

// Settles one region: the first sector, or one with a crossing, and those that follow it on the same land.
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
    settlement_.ground.Divide(land.hexes, city_, 1, shares, chance_);
    settlement_.Build(BuildingTypes::City, city_);
    for (Hex hex : land.hexes)
        if (land.heights.contains(hex)) settlement_.Build(BuildingTypes::Mountains, hex);
}

void Island::SettleBeyond(const Land& land, int sector, std::span<const int> shares) {
    auto& wishes = plan_.sectors[sector - 1];
    auto find = [&] { return FindBerth(settlement_, land, wishes.reach, wishes.length, chance_); };
    auto berth = find();
    for (int cities = 0; !berth; berth = find())
        if (++cities > 3 || !FoundCityFarOff())
            throw BadLuck(fmt::format("{}: nothing leads to sector {}", plan_.name, sector));
    auto& [crossing, shift] = *berth;
    crossing.sector = sector;
    crossing.trains = wishes.trains;

    auto hexes = land.hexes;
    for (Hex& hex : hexes) hex = hex + shift;
    for (Hex hex : crossing.track) settlement_.ground.Add(hex, sector);
    settlement_.ground.Divide(hexes, crossing.far, sector, shares, chance_);
    settlement_.Build(crossing);
    for (Hex hex : land.heights)
        if (settlement_.HasRoom(hex + shift, 1)) settlement_.Build(BuildingTypes::Mountains, hex + shift);
    const auto market = trade_.Nearest(trade_.Markets(1), crossing.near);
    if (!market) throw BadLuck(fmt::format("{}: the way to sector {} hides the city", plan_.name, sector));
    trade_.Link(crossing.near, *market);
    if (!settlement_.NeedsItsTrains(crossing.far, sector))
        throw BadLuck(fmt::format("{}: sector {} lies open to lines", plan_.name, sector));
}

// Founds another city on the first one's land, for harbours that don't see the first.
bool Island::FoundCityFarOff() {
    std::optional<Hex> best;
    int highest = Settlement::longestLine / 2;
    for (Hex hex : ground_.All()) {
        const bool isAtHome = !settlement_.WayTo(ground_.SectorOf(hex));
        if (!isAtHome || settlement_.LandAround(hex) < 6 || !settlement_.IsFree(hex)) continue;
        int nearest = 1000;
        for (auto& market : trade_.Markets(1)) nearest = std::min(nearest, hex.Distance(market.hex));
        if (nearest > highest) std::tie(highest, best) = std::pair(nearest, hex);
    }
    if (best) settlement_.Build(BuildingTypes::City, *best);
    return best.has_value();
}

std::optional<Hex> Island::TryPlace(const BuildingKind& kind, int sector, const std::vector<Partners>& needs,
                                    const std::vector<Hex>& liked) {
    std::optional<Hex> best;
    Partners chosen;
    float highest = -1e9f;
    for (Hex hex : ground_.Of(sector)) {
        if (!settlement_.IsFree(hex) || !settlement_.NeedsItsTrains(hex, sector)) continue;
        float wish = Random::Range(0.f, 2.f, chance_);
        Partners partners;
        for (auto& need : needs)
            if (const auto partner = trade_.Nearest(need, hex)) {
                partners.push_back(*partner);
                wish -= static_cast<float>(hex.Distance(partner->hex));
            }
        if (partners.size() < needs.size()) continue;
        // Places beside a stop are kept for buildings whose goods leave from there.
        for (auto& crossing : settlement_.Crossings())
            wish -= static_cast<float>(std::max(0, 5 - hex.Distance(crossing.near)));
        for (Hex other : liked)
            if (settlement_.Sees(hex, other)) wish += static_cast<float>(Settlement::longestLine - hex.Distance(other));
        if (wish > highest) std::tie(highest, best, chosen) = std::tuple(wish, hex, partners);
    }
    if (!best) return {};
    for (auto& partner : chosen) trade_.Link(*best, partner);
    for (Hex other : liked)
        if (settlement_.Sees(*best, other)) settlement_.Link(*best, other);
    settlement_.Build(kind, *best);
    return best;
}

Hex Island::Place(const BuildingKind& kind, int sector, const std::vector<Partners>& needs,
                  const std::vector<Hex>& liked) {
    if (auto hex = TryPlace(kind, sector, needs, liked)) return *hex;
    throw BadLuck(fmt::format("{}: sector {} has no place for a {}", plan_.name, sector, kind.title));
}

// The stations and ports through which a building near the city would supply workshops in other regions.
std::vector<Hex> Island::ExportsOf(const BuildingKind& kind, int sector) const {
    std::vector<Hex> ends;
    if (settlement_.WayTo(sector)) return ends;
    for (int later = 0; auto& wishes : plan_.sectors) {
        auto* way = settlement_.WayTo(++later);
        for (auto& name : wishes.production)
            for (auto& input : ChainOf(name, kinds_, resources_, plan_.name).front()->consumedResources)
                if (way && input.resource == kind.producedResource) ends.push_back(way->near);
    }
    return ends;
}

// Places a building in sight of those that make the goods it needs. If there are none, it may get a maker of its own,
// which may need another one in turn.
Hex Island::Build(const BuildingKind& kind, int sector, bool isSold, bool mayHaveMakers) {
    std::vector<Partners> needs;
    for (auto& input : kind.consumedResources) {
        auto makers = trade_.Makers(input.resource, sector);
        const bool isInSight = trade_.IsAnySeen(makers, sector);
        auto& maker = *kinds_.GetDataByResource(input.resource);
        if (!isInSight && !mayHaveMakers)
            throw BadLuck(fmt::format("{}: sector {} has no place for a {} that sees a {}", plan_.name, sector,
                                      kind.title, maker.title));
        if (!isInSight || (mayHaveMakers && Random::Range(0, 3, chance_) == 0))
            makers = {{Build(maker, sector, false, true)}};
        needs.push_back(std::move(makers));
    }
    if (isSold || !firstMine_) needs.push_back(trade_.Markets(sector));
    const Hex hex = Place(kind, sector, needs, ExportsOf(kind, sector));
    if (!firstMine_) firstMine_ = hex;
    return hex;
}

void Island::TryBuildSector(int sector, bool hasCity, bool mayHaveMakers) {
    if (hasCity || !trade_.IsAnySeen(trade_.Markets(sector), sector))
        Place(KindOfType(BuildingTypes::City), sector, {});
    for (auto& name : plan_.sectors[sector - 1].production) {
        const auto chain = ChainOf(name, kinds_, resources_, plan_.name);
        const bool isWorkshop = !chain.front()->consumedResources.empty();
        for (auto* kind : chain) Build(*kind, sector, kind == chain.back(), isWorkshop && mayHaveMakers);
    }
    if (sector == std::ssize(plan_.sectors)) PlaceRocket(sector);
    PlaceQuest(sector);
    if (sector % 6 == 2) TryPlace(KindOfType(BuildingTypes::Warehouse), sector, {trade_.ProducersIn(sector)});
}

void Island::BuildSector(int sector, int setbacks) {
    constexpr int tries = 16;
    for (int attempt = 1;; ++attempt) {
        const auto start = settlement_.Now();
        const auto firstMine = firstMine_;
        try {
            return TryBuildSector(sector, setbacks >= 8 && attempt > tries / 2, setbacks >= 16);
        } catch (const BadLuck&) {
            settlement_.GoBackTo(start);
            firstMine_ = firstMine;
            if (attempt == tries) throw;
        }
    }
}

// If a sector has no room for its buildings, earlier sectors are rebuilt as well. If that doesn't help either, it may
// get a city and makers of its own.
void Island::BuildSectors() {
    constexpr int mostSetbacks = 36;
    std::vector<Settlement::Progress> starts;
    for (int setbacks = 0; starts.size() < plan_.sectors.size();) {
        starts.push_back(settlement_.Now());
        try {
            BuildSector(static_cast<int>(starts.size()), setbacks);
        } catch (const BadLuck&) {
            if (++setbacks > mostSetbacks) throw;
            const auto back = std::min<std::size_t>(starts.size(), 2 + setbacks % 3);
            starts.resize(starts.size() - back + 1);
            settlement_.GoBackTo(starts.back());
            starts.pop_back();
            if (starts.empty()) firstMine_.reset();
        }
    }
}

// Places a quest that asks for the best goods of its sector.
void Island::PlaceQuest(int sector) {
    const auto producers = trade_.ProducersIn(sector);
    for (auto& producer : producers | std::views::reverse)
        if (const auto hex = TryPlace(KindOfType(BuildingTypes::Quest), sector, {{producer}})) {
            auto& maker = *std::ranges::find(settlement_.Sites(), producer.hex, &Settlement::Site::hex);
            settlement_.AskAt(*hex, maker.kind->producedResource);
            return;
        }
}

// The rocket stands where most kinds of goods can reach it. It asks for cheap and for dear ones, the dearest last.
void Island::PlaceRocket(int sector) {
    std::vector<std::pair<Amount, ResourceId>> goods;
    for (auto& site : settlement_.Sites())
        if (IsProducer(site.kind->buildingTypes))
            goods.push_back({resources_.TryGetResourceType(site.kind->producedResource)->citySellAmount,
                             site.kind->producedResource});
    std::ranges::sort(goods, {}, &std::pair<Amount, ResourceId>::first);
    const auto same = std::ranges::unique(goods);
    goods.erase(same.begin(), same.end());

    std::vector<Partners> makers;
    for (auto& [price, resource] : goods) makers.push_back(trade_.Makers(resource, sector));
    std::vector<std::size_t> best;  // indices into `goods`
    Hex place;
    for (Hex hex : ground_.Of(sector)) {
        if (!settlement_.IsFree(hex)) continue;
        std::vector<std::size_t> seen;
        for (std::size_t i = 0; i < goods.size(); ++i)
            if (trade_.Nearest(makers[i], hex)) seen.push_back(i);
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
        trade_.Link(place, *trade_.Nearest(makers[chosen], place));
        rocketTasks_.push_back({goods[chosen].second, 30});
    }
    settlement_.Build(BuildingTypes::Goal, place);
}

// Mountains stand on the coast, where they look best and no line needs to pass.
void Island::PlaceMountains(int sector) {
    for (auto left = std::ssize(ground_.Of(sector)) / 12; Hex hex : ground_.Of(sector)) {
        if (left <= 0) return;
        if (settlement_.LandAround(hex) > 3 || settlement_.LandAround(hex) < 2 || !settlement_.HasRoom(hex, 1) ||
            settlement_.IsInTheWay(hex))
            continue;
        if (Random::Range(0, 2, chance_)) continue;
        settlement_.Build(BuildingTypes::Mountains, hex);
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
    for (auto& site : settlement_.Sites())
        if ((IsProducer(site.kind->buildingTypes) || KindOf(site.kind->buildingTypes).isWarehouse) &&
            !settlement_.NeedsItsTrains(site.hex, site.sector))
            throw BadLuck(fmt::format("{}: sector {} needs no trains", plan_.name, site.sector));
    for (int sector = 1; sector <= sectors; ++sector) PlaceMountains(sector);
    return Describe({plan_, settlement_, city_, firstMine_.value(), rocketTasks_}, kinds_, resources_);
}

// Outlines with several islands need boats. If the plan doesn't say where, this adds them.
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

LevelDraft LayOutLevel(const LevelPlan& plan, const GameSettings& settings) {
    constexpr int tries = 12;
    const auto whole = WithCrossings(plan);
    // Seeded with the name, so that two levels of the same shape are still two islands.
    std::seed_seq seeds(plan.name.begin(), plan.name.end());
    std::mt19937_64 chance(seeds);
    chance.discard(plan.seed);
    for (int attempt = 1;; ++attempt) try {
            return Island(whole, settings, chance).Make();
        } catch (const BadLuck&) {
            if (attempt == tries) throw;
        }
}

}  // namespace mapwright
