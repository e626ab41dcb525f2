#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"

// The progress to the next VIP level, for a layout with a `vipbar`. Call bind(), then refresh().
struct VipBar : Bound {
    void refresh();

private:
    Child<Label> vipTxt{this, "vip/vipTxt"}, nextVipTxt{this, "progressBar/vipTxt"}, valTxt{this, "progressBar/valTxt"};
    Child<Label> tips1Txt{this, "progressBar/tips1Txt"}, tips2Txt{this, "progressBar/tips2Txt"};
    Child<DisplayObject> littleVipImg{this, "progressBar/littleVipImg"}, fullLvTip{this, "progressBar/fullLvTip"};
    Child<DisplayObject> pbBg{this, "progressBar/pbBg"}, lightImg{this, "progressBar/lightImg"};
    Child<Progress> progress{this, "progressBar/progress"};
};
