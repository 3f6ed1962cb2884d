#include "features/level_features/offline_income/OfflineIncomeService.h"

#include "engine/device/DeviceEvents.h"
#include "services/core/session/IntervalTickService.h"
#include "services/persistence/OfflineInfoService.h"
#include "services/persistence/SaveService.h"
#include "world/economy/GpmService.h"
#include "world/economy/WalletService.h"

namespace mapwright {

void OfflineIncomeService::StartLogic(DeviceEvents& device) {
    scope_.Add(device.Paused.Connect([this](bool isPaused) {
        if (isPaused) return;
        if (IsMaxTimeReached()) OnOfflineMaxTimeReached.Raise();
        CountAbsence();
    }));
    CountAbsence();
}

void OfflineIncomeService::InitializeAsBonusOffline(IntervalTickService& ticks) {
    scope_.Add(ticks.SecondTicks([this] {
        if (offline_.OfflineStartTime() == 0) return;
        if (IsMaxTimeReached()) return OnOfflineMaxTimeReached.Raise();
        ++rules_.bonusTime;
    }));
}

bool OfflineIncomeService::IsMaxTimeReached() const {
    return offline_.TimeSinceOffline() >= Config().maxOfflineTimeSeconds;
}

Amount OfflineIncomeService::CalculateMoney() const {
    return OfflineIncomeLogic::CalculateMoney(Config(), gpm_.Gpm(), UnpaidSeconds(), rules_.bonusTime);
}

std::int64_t OfflineIncomeService::UnpaidSeconds() const {
    auto& balance = rules_.balance;
    const bool isSameAbsence = balance.paidStartTime == offline_.OfflineStartTime();
    return offline_.TimeSinceOffline() - (isSameAbsence ? balance.paidSeconds : 0);
}

void OfflineIncomeService::CountAbsence() {
    if (UnpaidSeconds() <= Config().minOfflineTimeSeconds) return;
    if (AddAbsence()) saves_.Commit();
}

bool OfflineIncomeService::AddAbsence() {
    const auto seconds = UnpaidSeconds();
    const Amount coins = CalculateMoney(), stars = OfflineIncomeLogic::CalculateStars(Config(), seconds);
    if (coins == 0 && stars == 0) return false;
    auto& balance = rules_.balance;
    balance = {.coins = AddSaturated(balance.coins, coins),
               .stars = AddSaturated(balance.stars, stars),
               .seconds = AddSaturated(balance.seconds, seconds),
               .paidStartTime = offline_.OfflineStartTime(),
               .paidSeconds = offline_.TimeSinceOffline()};
    rules_.bonusTime = 0;
    return true;
}

std::optional<OfflineEarningWindowData> OfflineIncomeService::Unclaimed() const {
    auto& balance = rules_.balance;
    if (balance.coins == 0 && balance.stars == 0) return std::nullopt;
    return OfflineEarningWindowData{balance.coins, balance.stars, Truncate<int>(static_cast<double>(balance.seconds)),
                                    Config().maxOfflineTimeSeconds};
}

bool OfflineIncomeService::IsUnclaimed(const OfflineEarningWindowData& offered) const {
    return offered.coins <= rules_.balance.coins && offered.stars <= rules_.balance.stars;
}

void OfflineIncomeService::Collect(const OfflineEarningWindowData& offered, Amount coins, Amount stars) {
    if (!IsUnclaimed(offered)) return;
    auto& balance = rules_.balance;
    balance.coins -= offered.coins;
    balance.stars -= offered.stars;
    balance.seconds -=
        Unclaimed() ? std::min<std::int64_t>(offered.currentOfflineTime, balance.seconds) : balance.seconds;
    wallet_.TryAccrue({wallet_.Coin().Resource(), coins}, rules_.source);
    wallet_.TryAccrue({wallet_.Star().Resource(), stars}, rules_.source);
    saves_.Commit();
}

Amount OfflineIncomeService::TakeAllCoins() {
    AddAbsence();
    const Amount coins = std::exchange(rules_.balance.coins, 0);
    if (!Unclaimed()) rules_.balance.seconds = 0;
    return coins;
}

}  // namespace mapwright
