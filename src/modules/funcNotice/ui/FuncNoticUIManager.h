#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/battleScene/frame/HudPiece.h"

struct FunctionNoticeRow;

// The preview below the quests: the next function that will open. It slides together with the panel above it.
class FuncNoticUIManager : public HudPiece {
public:
    void build() override;
    void refresh() override { updateFuncNotice(); }

private:
    void updateFuncNotice();
    void showPreview(const FunctionNoticeRow& row);
    void startFollowing() { secondsToFollow_ = 1.5; }
    void noticeUpdate();  // follows the panel above

    Child<Control> leftnotice{this, "leftnotice"}, funcnotice{this, "leftnotice/funcnotice"},
        task{this, "lefttask/task"};
    Child<Button> preshow{this, "leftnotice/funcnotice/preshow"};
    Child<Control> showcase{this, "leftnotice/funcnotice/preshow/showcase"};
    Child<DisplayObject> plantform{this, "leftnotice/funcnotice/preshow/plantform"};
    Child<Label> btntxt{this, "leftnotice/funcnotice/preshow/btntxt"},
        nametxt{this, "leftnotice/funcnotice/preshow/nametxt"};

    int lastIcon_ = -1;
    double secondsToFollow_ = 0;  // how long the preview still follows the panel above it
};
