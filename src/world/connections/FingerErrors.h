#pragma once

namespace mapwright {

// Tolerances for fingers that miss their target on the map, in screen points. On average they land 2.4 mm away from it,
// mostly below.
namespace FingerErrors {

inline constexpr float millimetre = 16;  // on a phone that is 68 mm wide

inline constexpr float below = 1.2f * millimetre;  // how far below its target a finger usually lands
// On land that isn't for sale, a finger this far below a building still means the building.
inline constexpr float farBelow = 2.4f * millimetre;

// A finger that touches nothing is meant for something within these distances.
inline constexpr float besideBuilding = 2.5f * millimetre;
inline constexpr float besidePrice = 2.5f * millimetre;         // on land that isn't for sale
inline constexpr float besidePriceAtPopup = 1.9f * millimetre;  // when the finger may just be closing a popup
inline constexpr float besideLine = 2.8f * millimetre;          // however long the line is

// A tap on a sign is free and one on a price isn't, so a sign wins even if it is farther away by this much.
inline constexpr float inFavourOfSigns = 0.75f * millimetre;
// Losing a line is worse than taking a pickup, so a pickup wins even if the line's middle is closer by this much.
inline constexpr float inFavourOfPickups = 1.5f * millimetre;
// Among lines whose distances differ by less than this, the one that is tapped nearest to its middle counts.
inline constexpr float betweenLines = 1.25f * millimetre;

}  // namespace FingerErrors

}  // namespace mapwright
