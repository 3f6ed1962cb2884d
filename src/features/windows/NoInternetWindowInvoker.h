#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class NetworkReachabilityService;
class Node;

// While the game is blocked for lack of a connection, covers the node with a window that has a button to try again.
namespace NoInternetWindowInvoker {

Flow<> WaitUntilAllowed(NetworkReachabilityService& network, Node& parent);
Flow<> Guard(NetworkReachabilityService& network, Node& parent);  // repeats this for as long as the flow runs

}  // namespace NoInternetWindowInvoker

}  // namespace mapwright
