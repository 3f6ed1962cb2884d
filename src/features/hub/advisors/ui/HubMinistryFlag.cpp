#include "features/hub/advisors/ui/HubMinistryFlag.h"

#include "engine/data/Record.h"
#include "engine/widgets/Visuals.h"
#include "features/hub/advisors/HubMinistrySettings.h"

namespace mapwright {

void HubMinistryFlag::Fields(RecordFields& field) { field("isSmall", isSmall); }

void HubMinistryFlag::UpdateVisuals(const HubMinistrySettingsData* ministry) {
    const auto flag = !ministry ? "" : isSmall ? ministry->ministryFlagSmall : ministry->ministryFlag;
    const auto sign = ministry ? ministry->ministryIcon : "";
    node.Find<Image>("Banner").Set(flag);
    node.Find<Image>("Sign").Set(sign);
    node.SetActive(!flag.empty() && !sign.empty());
}

void HubMinistryFlag::SetMuted(bool isMuted) {
    for (auto* name : {"Banner", "Sign"}) node.Find<Image>(name).muted = isMuted;
}

}  // namespace mapwright
