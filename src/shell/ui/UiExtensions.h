#pragma once
#include <vector>

#include "engine/flow/Tween.h"
#include "engine/widgets/Buttons.h"

namespace mapwright {

class Input;
class ScrollView;

// Waits for the next finger that comes down anywhere, on buttons too.
Flow<> AwaitScreenTap(Input& input);
// Waits until a finger comes down, and then until one is lifted.
Flow<> AwaitScreenDownAndUp(Input& input);

// Shows back buttons after one second and lets them work after two, so that nobody leaves an offer by accident.
Flow<> PlayAppearAnimation(std::vector<Button*> backButtons);

// Makes the node bounce until the tween is completed; then the node comes to rest.
Tween CreateBounceAnimation(Node& node, float maxBounceValue);

// Scrolls the list until the row is at the mark or, without a row, to the top.
Flow<> ScrollToRow(ScrollView& list, Handle<Node> row, Node& mark, float averageSpeed = 4000);

}  // namespace mapwright
