#pragma once
#include <vector>

#include "engine/flow/Tween.h"
#include "engine/widgets/Buttons.h"

namespace mapwright {

class Input;
class ScrollView;

// The next finger that comes down anywhere, on buttons too.
Flow<> AwaitScreenTap(Input& input);
// And is lifted again. A finger that is down already doesn't count.
Flow<> AwaitScreenDownAndUp(Input& input);

// Back buttons grow after one second and work after two, so that nobody leaves an offer by accident.
Flow<> PlayAppearAnimation(std::vector<Button*> backButtons);

// Bounces until it is completed; then the node comes to rest.
Tween CreateBounceAnimation(Node& node, float maxBounceValue);

// The row comes to the mark. Without a row the list goes to its top.
Flow<> ScrollToRow(ScrollView& list, Handle<Node> row, Node& mark, float averageSpeed = 4000);

}  // namespace mapwright
