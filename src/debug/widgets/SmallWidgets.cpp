#include "debug/widgets/SmallWidgets.h"

#include "engine/data/Record.h"
#include "engine/flow/Loop.h"
#include "engine/widgets/Visuals.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/core/texts/NumberText.h"

namespace mapwright {

void CanvasGroupComposite::Fields(RecordFields& field) { field("canvasGroups", canvasGroups); }

void CanvasGroupComposite::SetAlpha(float alpha) {
    alpha_ = alpha;
    for (auto* group : Transforms()) group->alpha = alpha;
}

std::vector<Node*> CanvasGroupComposite::Transforms() const {
    std::vector<Node*> groups;
    for (auto& name : canvasGroups) groups.push_back(&node.Find(name));
    return groups;
}

void ImageScrollEffect::Fields(RecordFields& field) { field("speed", speed); }

void ImageScrollEffect::OnActivated() {
    node.ActiveScope().Add(Loop::Current().On(StepPhase::Tick, [this](float seconds) {
        auto& scroll = node.Get<Image>().style.scroll;
        scroll += speed * seconds;
        scroll -= {std::floor(scroll.x), std::floor(scroll.y)};
    }));
}

void SetRectTransformTopOffset::Fields(RecordFields& field) { field("followRectTransform", followRectTransform); }

void SetRectTransformTopOffset::OnFirstFrame() {
    auto& parent = *node.Parent();
    parent.LayOut();
    node.SetOffsets(node.OffsetMin(), {node.OffsetMax().x, -parent.Find(followRectTransform).Size().y});
}

void PriceShortUI::SetPrice(PriceAward price) {
    if (auto* type = resources_.TryGetResourceType(price.currency)) node.Find<Image>("Icon").Set(type->icon);
    auto& amount = node.Find<Text>("Amount");
    amount.SetKey({});
    amount.Set(ToKFormat(price.amount));
}

void PriceShortUI::SetMax() {
    node.Find("Icon").SetActive(false);
    node.Find<Text>("Amount").SetKey(Constants::Localization::Global::MAX_KEY);
}

}  // namespace mapwright
