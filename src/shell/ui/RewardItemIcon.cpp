#include "shell/ui/RewardItemIcon.h"

#include "engine/widgets/Visuals.h"
#include "services/core/ids/ResourceIds.h"

namespace mapwright {

void RewardItemIcon::SetVisuals(const RewardInfo& reward) {
    const bool isCard = reward.category == RewardCategory::Card;
    const bool isUnknown = isCard && RewardTypeExtensions::IsRandom(reward.subtype);
    node.Find<Image>("Reward").Set(isCard ? reward.cardIcon : reward.icon);
    auto& content = node.Find<Image>("Content");
    content.node.SetActive(isCard && !isUnknown);
    content.Set(reward.icon);
    auto& questionMark = node.Find<Text>("QuestionMark");
    questionMark.node.SetActive(isUnknown);
    questionMark.Set(RewardTypeExtensions::IsAdvisor(reward.subtype) ? Constants::Icons::ADVISOR_RANDOM : "?");
}

}  // namespace mapwright
