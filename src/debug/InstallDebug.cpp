#include "debug/InstallDebug.h"

#include "debug/LiveLayouts.h"
#include "debug/MapCheats.h"
#include "debug/PublisherCommands.h"
#include "engine/run/Application.h"

namespace mapwright {
namespace {

template <class Service>
void Start(Container& application) {
    application.Bind<Service>();
    application.Get<Service>();
}

}  // namespace

void InstallDebug(Container& application) {
    Start<MapCheats>(application);
    Start<LiveLayouts>(application);
    Start<PublisherCommands>(application);
}

}  // namespace mapwright
