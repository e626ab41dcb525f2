/*
 * Describes panels to PanelManager: a table maps each id to the way its panel is made, shown and
 * kept, and bit masks tell how it enters, leaves and covers what lies behind. The named masks are
 * built from one another, so a change to a basic one spreads to the combinations.
 */
#pragma once

#include "core/base/Panel.h"

#include <map>

namespace PanelDefine {

// The id is the key in UI_LIST and also forms the panel's name, here "panel1".
constexpr int UI_FRIEND = 1;

// Bit numbers, unlike the constants of the same names in Panel.h.
enum Effect {
    // Counting starts at 1, so bit 0 stays unused, and kGray is 2, which means the value 4.
    kBg = 1,
    kGray,
    kSlideIn,
    kSlideOut,
    kScaleIn,
    kScaleOut,
    kTouch2Close,
    kTransparent,
    kSnapshotBg,
    kFrameRateDown,  // changes nothing
    kSlideLeftIn,
    kSlideLeftOut,
};

// Effects as bits, for uiEffect().
constexpr unsigned effects(auto... ids) { return (0u | ... | (1u << ids)); }

constexpr unsigned UI_EFFECT_SCALE_NOMASK = effects(kScaleIn, kScaleOut);
constexpr unsigned UI_EFFECT_MASK = effects(kGray);
constexpr unsigned UI_EFFECT_TOUCHCLOSE = effects(kGray, kTouch2Close);
constexpr unsigned UI_EFFECT_SCALE = UI_EFFECT_MASK | UI_EFFECT_SCALE_NOMASK;
constexpr unsigned UI_EFFECT_SCALE_AND_TOUCHCLOSE = UI_EFFECT_TOUCHCLOSE | UI_EFFECT_SCALE_NOMASK;
constexpr unsigned UI_EFFECT_MELTING = UI_EFFECT_SCALE_AND_TOUCHCLOSE;
constexpr unsigned UI_EFFECT_TEST2 = effects(kGray, kSlideIn, kSlideOut, kTouch2Close);
constexpr unsigned UI_EFFECT_TRANSPARENT = effects(kTransparent);
constexpr unsigned UI_EFFECT_TOUCHCLOSE_TRANSPARENT = effects(kTransparent, kTouch2Close);
constexpr unsigned UI_EFFECT_MASK_SNAPSHOT = effects(kSnapshotBg, kFrameRateDown);
constexpr unsigned UI_EFFECT_SCALE_SNAPSHOT = UI_EFFECT_MASK_SNAPSHOT | UI_EFFECT_SCALE_NOMASK;
constexpr unsigned UI_EFFECT_TOUCHCLOSE_SNAPSHOT = UI_EFFECT_MASK_SNAPSHOT | effects(kTouch2Close);
constexpr unsigned UI_EFFECT_TOUCHCLOSE_SNAPSHOT_NOFRAMERATEDOWN = effects(kSnapshotBg, kTouch2Close);
constexpr unsigned UI_EFFECT_SCALE_AND_TOUCHCLOSE_SNAPSHOT = UI_EFFECT_TOUCHCLOSE_SNAPSHOT | UI_EFFECT_SCALE_NOMASK;
constexpr unsigned UI_EFFECT_SCALE_AND_TOUCHCLOSE_SNAPSHOT_NOFRAMERATEDOWN =
    UI_EFFECT_TOUCHCLOSE_SNAPSHOT_NOFRAMERATEDOWN | UI_EFFECT_SCALE_NOMASK;

struct Entry {
    const char* url;  // its layout: ui/<url>Skin
    // A plain function pointer, so a lambda given here can't capture anything.
    Ref<Panel> (*make)(Skin);
    void (*show)(Panel&, const std::any& args);
    bool isFullScreen = false;
    bool needCache = false;  // a closed panel is kept for the next time
    int prerequisite = 0;    // opens only while this function is open to the player
    // Applied after the panel has been put on top; without a value it stays there.
    std::optional<int> zOrder = {};
    // Used only if the panel itself doesn't decide.
    bool isMaskClickAndThrough = false;
};

std::map<int, Entry> UI_LIST();

}
