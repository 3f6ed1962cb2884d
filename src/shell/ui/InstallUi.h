#pragma once

namespace mapwright {

class Container;
class Node;

// The interface of a scene, below its root, and what moves windows there. The windows themselves come with BindWindow.
void InstallUi(Container& scene, Node& root);

}  // namespace mapwright
