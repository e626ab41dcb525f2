#pragma once
// Tells the guard against hurried taps (core/base/TapGuard.h) what a tap on a button does. Without these calls,
// the guard notices only buttons that appear or get another caption. fill() calls setTapTarget() for its rows.

#include <cstdint>

class Control;
class DisplayObject;

// Taps on the node are about `thing`, such as an item's id. Needed for buttons that change to another thing, but look
// the same.
void setTapTarget(DisplayObject& node, std::int64_t thing);

// Taps on the button don't buy, bind, give away or leave anything: it opens or closes a window, stops something, or can
// be switched back. Buttons with 领取 count as harmless without a call. Tests fail if one sends a packet that SPENDS.
void setHarmless(DisplayObject& button, bool isSo = true);

// The thing for sale, and the price of one. If either changes by itself, the button takes no tap until the player can
// have read it.
void setPrice(DisplayObject& button, std::int64_t thing, std::int64_t price);

// Call it when a button without a price uses something else from now on.
void usedItemChanged(DisplayObject& button);

// An unexpected question that may cost something takes no tap until the player can have read it. Call this when it
// shows.
void requireReading(DisplayObject& question);

// ---- for the guard itself

// A hash of all that tells what a tap on the node does: its place in the tree, setTapTarget(), setPrice() and its
// words.
std::uint64_t meaningOf(DisplayObject& node);

// The same for a node in a list, independent of the row's place. 0: nobody has called setTapTarget() for the row.
std::uint64_t meaningIn(const Control& list, DisplayObject& node);

bool isGround(const DisplayObject& touched);  // it is the map, where a second tap stops the hero's automatic actions
bool mayCost(DisplayObject& touched);
