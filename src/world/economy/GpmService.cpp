#include "world/economy/GpmService.h"

#include <algorithm>
#include <numeric>

#include "engine/data/Record.h"

namespace mapwright {

GpmService::GpmService(const Cities& cities, Buildings& buildings, const EconomyBonuses& bonuses, SavedGpm saved)
    : cities_(cities), bonuses_(bonuses), saved_(saved), global_(ReadJson<GlobalGpmParams>(saved.globalGpm)) {
    saved_.gpm = std::max<Amount>(saved_.gpm, 0);
    if (saved_.gpm > 0) gpmPerTenSecond_.assign(samplesPerMinute, saved_.gpm);
    savedSamples_ = gpmPerTenSecond_.size();
    FoldIntoGlobal();
    advanced_ = buildings.Advanced.Connect([this](double seconds) {
        if (betweenSamples_.IsOver(seconds)) Sample();
        if (betweenFolds_.IsOver(seconds)) FoldIntoGlobal();
    });
}

void GpmService::Sample() {
    Amount income = isLevelOver_ ? 0 : cities_.IncomePerMinute();
    if (bonuses_.speedBoost > 1) income = Truncate(static_cast<double>(income) / bonuses_.speedBoost);
    gpmPerTenSecond_.push_back(income);
    if (gpmPerTenSecond_.size() > samplesPerMinute) gpmPerTenSecond_.pop_front();
    if (savedSamples_ > 0) --savedSamples_;
    const Amount sum = std::accumulate(gpmPerTenSecond_.begin(), gpmPerTenSecond_.end(), Amount{0}, AddSaturated);
    SetGpm(std::max(sum / static_cast<Amount>(gpmPerTenSecond_.size()), savedSamples_ > 0 ? saved_.gpm : 0));
}

void GpmService::FoldIntoGlobal() {
    // In steps that can't overflow: the mean moves towards the new value by its share.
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
    savedSamples_ = 0;
    gpmPerTenSecond_.clear();
    SetGpm(0);
}

}  // namespace mapwright
