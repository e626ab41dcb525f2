#pragma once

#include "core/base/Panel.h"
#include "core/managers/UIDefine.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"

constexpr ScreenEntry bossFightEntry(const char* layout) {
    return {.foreground = Foreground::world,
            .layout = layout,
            .isAnchored = true,
            .isPlayAudio = false,
            .zOrder = -1,
            .canNotCloseByKeyEsc = true};
}

// The boss's shield. show() also passes it to the target's bar.
struct BossShieldBox : Bound {
    Child<DisplayObject> box{this, "."};
    Child<Progress> defprogress{this, "defprogress"};
    Child<Label> txtdef{this, "txtdef"};
    void show(std::int64_t max, std::int64_t left);  // left 0: no shield
};

void fightOnTap(Control& area, Image& portrait);
