#include "world/economy/GpmService.h"

#include <algorithm>
#include <limits>
#include <numeric>
#include <span>

#include "engine/data/Record.h"

namespace mapwright {
namespace {

constexpr std::size_t samplesPerMinute = 6, samplesKept = 10 * samplesPerMinute;

// Returns the mean of the latest `count` samples. `taken` says how many were taken: those before the first sale aren't
// kept and count as 0.
Amount MeanOfLatest(std::size_t count, std::span<const Amount> samples, std::size_t taken = 0) {
    samples = samples.last(std::min(count, samples.size()));
    const auto divisor = static_cast<Amount>(std::max(samples.size(), std::min(count, taken)));
    return std::accumulate(samples.begin(), samples.end(), Amount{0}, AddSaturated) / divisor;
}

Amount AndAQuarter(Amount gpm) { return AddSaturated(gpm, gpm / 4); }

// Upper limits for the last minute's income, in coins per minute.
struct IncomeBounds {
    Amount sold;     // by cities
    Amount made;     // by producers, plus a quarter
    Amount lasting;  // the part of `sold` that producers make, or the mean of ten minutes plus a quarter if more
};

// `sales` and `work` are samples, the latest last; `samplesHere` of them were taken in this scene.
IncomeBounds BoundsOf(std::span<const Amount> sales, std::span<const Amount> work, std::size_t samplesHere,
                      bool wasEarning) {
    const Amount sold = MeanOfLatest(samplesPerMinute, sales, samplesHere);
    // The first sample after a start covers only a part of the work, so it doesn't count once there are later ones.
    const Amount made = std::ranges::max(work.last(std::clamp<std::size_t>(samplesHere - 1, 1, samplesPerMinute)));
    const bool isWorkKnown = made > 0 || (samplesHere == 1 && wasEarning);
    return {.sold = sold,
            .made = isWorkKnown ? AndAQuarter(made) : std::numeric_limits<Amount>::max(),
            .lasting = std::max(std::min(sold, MeanOfLatest(samplesPerMinute, work)),
                                AndAQuarter(MeanOfLatest(samplesKept, sales)))};
}

}  // namespace

GpmService::GpmService(Cities& cities, Buildings& buildings, const EconomyBonuses& bonuses, SavedGpm saved)
    : cities_(cities),
      bonuses_(bonuses),
      saved_(saved),
      global_(ReadJson<GlobalGpmParams>(saved.globalGpm)),
      coinsBefore_(saved.count.coins),
      gpmAtStart_(std::max<Amount>(saved.gpm, 0)),
      betweenSamples_{.length = 60.0 / samplesPerMinute, .passed = saved.count.seconds} {
    saved_.gpm = gpmAtStart_;
    auto& samples = saved_.count.samples;
    std::erase_if(samples, [](Amount sample) { return sample < 0; });  // from a damaged record
    if (samples.empty() && gpmAtStart_ > 0) samples.assign(samplesPerMinute, gpmAtStart_);
    if (gpmAtStart_ > 0) work_.assign(samplesPerMinute, gpmAtStart_);
    FoldIntoGlobal();
    advanced_ = buildings.Advanced.Connect([this](double passed) {
        if (betweenSamples_.IsOver(passed)) Sample();
        saved_.count.seconds = betweenSamples_.passed;
        saved_.count.coins = UnsampledCoins();
        if (betweenFolds_.IsOver(passed)) FoldIntoGlobal();
    });
}

Amount GpmService::UnsampledCoins() const {
    if (isLevelOver_) return 0;
    return AddSaturated(cities_.UncountedIncome(), samplesHere_ == 0 ? coinsBefore_ : 0);
}

// The income is what was sold, limited by what was made and by what will last (see IncomeBounds).
void GpmService::Sample() {
    TakeSample();
    auto& samples = saved_.count.samples;
    if (samples.empty()) return SetGpm(0);
    const auto [sold, made, lasting] = BoundsOf(samples, work_, samplesHere_, gpmAtStart_ > 0);
    // A short visit may end before any goods arrive.
    const Amount least = samplesHere_ < samplesPerMinute ? gpmAtStart_ : 0;
    SetGpm(std::min(std::max(std::min(sold, made), least), lasting));
}

void GpmService::TakeSample() {
    const auto perMinute = [&](Amount coins) {
        coins = MultiplySaturated(coins, samplesPerMinute);
        return bonuses_.speedBoost > 1 ? Truncate(static_cast<double>(coins) / bonuses_.speedBoost) : coins;
    };
    Amount income = perMinute(UnsampledCoins());
    work_.push_back(perMinute(cities_.UncountedWork()));
    if (work_.size() > samplesPerMinute) work_.erase(work_.begin());
    cities_.CountIncome();
    ++samplesHere_;
    auto& samples = saved_.count.samples;
    if (income == 0 && samples.empty()) return;  // before the first sale
    // In the first minutes of trade on an island, only the producers' output shows how much of the income comes from
    // goods that had piled up.
    const Amount made = std::ranges::max(work_);
    if (samples.size() < samplesKept && made > 0) income = std::min(income, AndAQuarter(made));
    samples.push_back(income);
    if (samples.size() > samplesKept) samples.erase(samples.begin());
}

void GpmService::FoldIntoGlobal() {
    // Moves the mean towards the new value by that value's share, in steps that can't overflow.
    auto [mean, count] = global_;
    auto next = count + 1;
    auto gpm = Gpm();
    global_ = {gpm > mean ? mean + (gpm - mean) / next : mean - (mean - gpm + count) / next, next};
    saved_.globalGpm = WriteJson(global_);
}

void GpmService::SetGpm(Amount gpm) {
    if (saved_.gpm == gpm) return;
    saved_.gpm = gpm;
    GpmChange.Raise(Gpm());
}

void GpmService::Reset() {
    isLevelOver_ = true;
    saved_.count = {};
    SetGpm(0);
}

}  // namespace mapwright
