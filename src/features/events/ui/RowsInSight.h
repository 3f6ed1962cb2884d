#pragma once
#include "engine/widgets/List.h"

namespace mapwright {

// Visits the rows of a long list that exist at the moment, so that they can be redrawn in place after a change.
template <class Function>
void ForEachRowInSight(Node& original, Function visit) {
    auto& list = RowList::Of(original);
    for (int index = 0; index < list.Count(); ++index)
        for (auto& row : list.At(index).Children()) visit(*row, index);
}

}  // namespace mapwright
