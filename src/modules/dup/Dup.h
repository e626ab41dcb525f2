#pragma once
// What every feature may ask of dungeons.

#include "core/managers/UIManager.h"

// A banner that counts seconds down behind a caption from the text table. `onClose` runs however it closes.
struct DupCD {
    int langId = 0, seconds = 0;
    bool showMask = false;
    Call<void()> onClose = {};
};
SCREEN(DupCDUI, DupCD);

inline void createCDUI(int langId, int seconds, bool showMask = false) {
    uiManager().openUI(Screen::DupCDUI, {langId, seconds, showMask});
}
inline void removeCDUI() { uiManager().closeUI(Screen::DupCDUI); }
