#pragma once

namespace mapwright {

// What a finger on the map means beside what it touches: fingers land 2.4 mm beside their aim on average, and mostly
// below it. These are the allowances for that, in points of the screen.
namespace FingerErrors {

inline constexpr float millimetre = 16;  // on a phone that is 68 mm wide

inline constexpr float below = 1.2f * millimetre;     // its aim, as a rule
inline constexpr float farBelow = 2.4f * millimetre;  // a building on free land, which still means that

// A finger means what lies this near, if it touches nothing.
inline constexpr float besideBuilding = 2.5f * millimetre;
inline constexpr float besidePrice = 2.5f * millimetre;         // on land that isn't for sale
inline constexpr float besidePriceAtPopup = 1.9f * millimetre;  // where it may have been meant to close that
inline constexpr float besideLine = 2.8f * millimetre;          // however long that is

// Signs cost nothing and prices do, so a sign may be farther away than a price by so much.
inline constexpr float inFavourOfSigns = 0.75f * millimetre;
// Of lines whose distances differ by less, the one counts that is tapped in its middle.
inline constexpr float betweenLines = 1.25f * millimetre;

}  // namespace FingerErrors

}  // namespace mapwright
