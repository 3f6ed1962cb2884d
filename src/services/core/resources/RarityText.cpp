#include "services/core/resources/RarityText.h"

#include "engine/data/Localization.h"
#include "services/core/texts/LocalizationKeys.h"

namespace mapwright {

std::string ToLocalisedFormat(Rarity rarity) {
    namespace Keys = Constants::Localization::Rarity;
    constexpr std::string_view byWeight[] = {Keys::COMMON, Keys::UNCOMMON, Keys::RARE, Keys::EPIC, Keys::LEGENDARY};
    return Localized(byWeight[ToWeight(rarity)]);
}

}  // namespace mapwright
