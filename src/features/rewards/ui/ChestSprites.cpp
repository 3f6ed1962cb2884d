#include "features/rewards/ui/ChestSprites.h"

#include "engine/widgets/Visuals.h"
#include "services/core/catalogues/GameSettings.h"

namespace mapwright {

void ChestSprites::SetSprites(ChestKind kind) {
    if (auto* chest = settings_.chests.Find(IdOf(kind))) {
        node.Find<Image>("Body").Set(chest->body);
        node.Find<Image>("Cap").Set(chest->cap);
        node.Find<Image>("OpenCap").Set(chest->openCap);
    }
    node.Find("Cap").SetActive(true);
    node.Find("OpenCap").SetActive(false);
}

void ChestSprites::OpenLid() {
    node.Find("Cap").SetActive(false);
    node.Find("OpenCap").SetActive(true);
}

}  // namespace mapwright
