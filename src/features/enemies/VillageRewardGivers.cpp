#include "features/enemies/VillageRewardGivers.h"

#include <algorithm>

#include "features/enemies/EnemiesAnalyticsNames.h"
#include "features/enemies/Raids.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "services/core/ids/ResourceIds.h"
#include "world/economy/Buildings.h"
#include "world/economy/GpmService.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

namespace Currency = Constants::UserResource;
using Constants::Analytics::Income::ENEMIES;

class VillageRewardGiver : public IVillageRewardGiver {
public:
    VillageRewardGiver(VillageRewardGivers& givers, const VillageReward& reward, Hex origin)
        : services(givers.services), reward(reward), origin(origin), givers_(givers) {}

protected:
    void Tell(Amount amount, Amount stars = 0) { givers_.Gifted.Raise({reward.type, amount, stars}); }

    const VillageRewardGivers::Services services;
    const VillageReward& reward;
    const Hex origin;

private:
    VillageRewardGivers& givers_;
};

class VillageFreeGoldRewardGiver : public VillageRewardGiver {
public:
    using VillageRewardGiver::VillageRewardGiver;

    float Give() override {
        const auto gpm = static_cast<float>(services.gpm.Gpm());
        const Amount coins = RoundHalfEven(services.info.Info().baseGoldReward + reward.value * gpm);
        services.wallet.Accrue(PriceAward{Currency::COIN, coins}, ENEMIES);
        Tell(coins);
        return 0;
    }
};

class VillageSoftUpgradeRewardGiver : public VillageRewardGiver {
public:
    using VillageRewardGiver::VillageRewardGiver;

    bool CanBeGiven() override {
        return std::ranges::any_of(services.softUpgrades.GetNotBoughtUpgrades(), [this](auto& item) {
            return !services.softUpgrades.IsItemFree(item.id) && !item.CostsCrystals();
        });
    }

    float Give() override {
        services.softUpgrades.SetNextItemsFree(reward.ValueAsInt());
        Tell(reward.ValueAsInt());
        return 0;
    }
};

class VillageDefenderRewardGiver : public VillageRewardGiver {
public:
    using VillageRewardGiver::VillageRewardGiver;

    bool CanBeGiven() override {
        pathToClosestCity_ = services.paths.FindPathFromClosestCity(origin);
        std::ranges::reverse(pathToClosestCity_);
        return !pathToClosestCity_.empty();
    }

    float Give() override {
        const int amount = reward.ValueAsInt();
        auto& city = *services.buildings.TryGetBuilding(pathToClosestCity_.back());
        const int excess = services.cities.AddBonusDefenderToCity(city, amount);
        const Amount stars = RoundHalfEven(services.info.Info().defenderToStarCoefficient * static_cast<float>(excess));
        if (stars > 0) services.wallet.Accrue(PriceAward{Currency::STAR, stars}, ENEMIES);
        Tell(amount, stars);
        return services.defenders.SendBonusDefenderViews(pathToClosestCity_, amount - excess);
    }

private:
    std::vector<Hex> pathToClosestCity_;
};

class VillageEnemyRewardGiver : public VillageRewardGiver {
public:
    using VillageRewardGiver::VillageRewardGiver;

    // No raid starts in the first sector, or against a building that no city could defend.
    bool CanBeGiven() override {
        if (services.map.At(origin).sector == 1) return false;
        enemyPath_ = services.paths.FindPathToNearestBuilding(origin);
        if (enemyPath_.empty()) return false;
        defenderPath_ = services.paths.FindPathFromClosestCity(enemyPath_[enemyPath_.size() - 2]);
        return !defenderPath_.empty();
    }

    float Give() override {
        enemyGang_ = services.raids.SendEnemyGang(enemyPath_, defenderPath_, reward.ValueAsInt());
        return enemyGang_->members.empty() ? 0 : enemyGang_->members.back().Delay();
    }

    bool HasEnded() const override { return enemyGang_->IsDefeated(); }
    // True as soon as the target is damaged. Otherwise, the raid would attack again on each of many short visits, and
    // cost a repair each time.
    bool HasDoneItsWork() const override { return HasEnded() || enemyGang_->targetBuilding.isDamaged; }

private:
    std::vector<Hex> enemyPath_, defenderPath_;
    std::shared_ptr<const MapEnemyGang> enemyGang_;
};

}  // namespace

std::unique_ptr<IVillageRewardGiver> VillageRewardGivers::Create(const VillageReward& reward, Hex village) {
    switch (reward.type) {
        case VillageRewardType::Defender:
            return std::make_unique<VillageDefenderRewardGiver>(*this, reward, village);
        case VillageRewardType::FreeGold:
            return std::make_unique<VillageFreeGoldRewardGiver>(*this, reward, village);
        case VillageRewardType::SoftUpgrade:
            return std::make_unique<VillageSoftUpgradeRewardGiver>(*this, reward, village);
        default:
            return std::make_unique<VillageEnemyRewardGiver>(*this, reward, village);
    }
}

}  // namespace mapwright
