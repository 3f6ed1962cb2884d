#include "features/capture/machine/ui/CtRollMachineItem.h"

namespace mapwright {

std::string_view PictureOf(RoyalMachineRollCombinationType type) {
    using enum RoyalMachineRollCombinationType;
    switch (type) {
        case Coin:
            return "Assets/Pictures/Resources/ct_coin.svg";
        case Star:
            return "Assets/Pictures/Resources/ct_star.svg";
        case Book:
            return "Assets/Pictures/Resources/ct_book.svg";
        case LegendaryCard:
            return "Assets/Pictures/Capture/card_legendary.svg";
        case EpicCard:
            return "Assets/Pictures/Capture/card_epic.svg";
        case RareCard:
            return "Assets/Pictures/Capture/card_rare.svg";
        case UncommonCard:
            return "Assets/Pictures/Capture/card_uncommon.svg";
        case Crystal:
            return "Assets/Pictures/Resources/crystal.svg";
        case Any:
            break;
    }
    return "Assets/Pictures/Capture/any_symbol.svg";
}

}  // namespace mapwright
