#pragma once
#include <vector>

#include "services/core/resources/RewardData.h"

namespace mapwright {

class Navigator;
class Node;
class RewardService;

// Fills lists of `RewardItem`s with rewards to win. A tap on a chest shows what a chest of that kind may hold; all
// other items let touches through.
class RewardItems {
public:
    RewardItems(const RewardService& rewards, Navigator& navigator) : rewards_(rewards), navigator_(navigator) {}

    void Fill(Node& original, const std::vector<RewardData>& rewards) const;

private:
    const RewardService& rewards_;
    Navigator& navigator_;
};

}  // namespace mapwright
