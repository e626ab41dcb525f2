#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "modules/mount/ui/FigureSwipe.h"
#include "modules/mount/ui/LineModel.h"

class MountContentUINew;

// The middle of a growth line's page: the figure of a big step, with its name. The player browses with arrows or by
// swiping, and can wear reached figures. After a gain of blessing, the next figure shows beside it for a moment.
class ModelStage : public Bound {
public:
    explicit ModelStage(MountContentUINew& page) : page_(page) {}
    void build();
    void reset();  // another line was selected
    void leave();

    bool showBodyIndex(int bigStep, bool slide = true);  // false: it is busy, or there is no such big step
    bool showNextBody(int bigStep);                      // as a second figure; false: there is none
    void returnLater();                                  // after a minute, shows the player's own big step again
    void showWorn(int figure);                           // the player wears this figure now

    int shownBigStep() const { return curShowIndex_; }
    bool isShowingNext() const { return isShowNextBody_; }

private:
    Ref<LineModel> addModel(int bigStep, Call<void()> onStanding = {});
    void place(int bigStep);
    void slideTo(int bigStep);
    void slideBack();
    void checkSpecialAction();
    void playVoice(int bigStep);
    void playVoiceIfRested(int bigStep);  // not within seconds of the last one

    void moveApart();
    void hideDoubleBody();
    void clearDoubleMount();
    void moveTogether();

    void letSwipe();
    void browse(int by);

    void updateArrowVisible(int bigStep);
    void updateStepViewState(int bigStep, std::optional<int> worn = {});
    void changeFigure();

    Child<Control> bodyshow{this, "middle/bodyshow"}, bodynode{this, "middle/bodyshow/bodynode"};
    Child<Control> name{this, "middle/mountName"}, nextName{this, "middle/nextName"};
    Child<DisplayObject> nextArrow{this, "middle/nextArrow"};
    Child<Control> preview{this, "middle/nextView/view"}, alreadyChange{this, "middle/nextView/alreadyChange"};
    Child<Label> previewText{this, "middle/nextView/view/nextViewTxt"};
    Child<Button> changeIcy{this, "middle/changeIcy"};  // wears the shown figure
    Child<Button> turnLeft{this, "middle/turnLeft"}, turnRight{this, "middle/turnRight"};

    MountContentUINew& page_;
    Ref<LineModel> shown_, next_;  // next_ counts only while two figures are shown
    int curShowIndex_ = 1, modelsMade_ = 0;
    bool isBusy_ = false, isShowNextBody_ = false;
    Ref<engine::Action> hideNextTimer_, returnTimer_;

    FigureSwipe swipe_;
    Cooldown voiceRest_{5};
    int voice_ = 0;
};
