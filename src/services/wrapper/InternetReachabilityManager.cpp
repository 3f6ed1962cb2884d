#include "services/wrapper/InternetReachabilityManager.h"

#include "engine/device/Web.h"
#include "services/wrapper/PublisherSettings.h"

namespace mapwright {

Flow<> InternetReachabilityManager::CheckInternetConnection() {
    constexpr float secondsForAnswer = 3;
    bool isConnected = settings_.connectivityCheck.empty();
    if (!isConnected) {
        const auto answer = co_await WebGet(settings_.connectivityCheck, secondsForAnswer);
        isConnected = answer.status != 0;
    }
    reachability_ = isConnected ? NetworkReachability::LocalAreaNetwork : NetworkReachability::NotReachable;
    isChecked_ = true;
}

}  // namespace mapwright
