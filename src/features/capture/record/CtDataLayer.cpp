#include "features/capture/record/CtDataLayer.h"

#include "services/core/ids/SaveIds.h"

namespace mapwright {

CtDataLayer::CtDataLayer(SaveService& saves)
    : data_(saves, Constants::Database::CT_EVENT, [this] { PreSaveTask.Raise(); }) {}

}  // namespace mapwright
