#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class NetworkReachabilityService;
class Node;

// While the game may not be played for want of a connection, a window with a button to look again covers the node.
namespace NoInternetWindowInvoker {

Flow<> WaitUntilAllowed(NetworkReachabilityService& network, Node& parent);
Flow<> Guard(NetworkReachabilityService& network, Node& parent);  // the same for as long as the flow runs

}  // namespace NoInternetWindowInvoker

}  // namespace mapwright
