#pragma once

#include "modules/mount/MountInfo.h"
#include "modules/mount/ui/AttributePanel.h"
#include "modules/mount/ui/BlessingBar.h"
#include "modules/mount/ui/LineSlots.h"
#include "modules/mount/ui/ModelStage.h"
#include "modules/mount/ui/StepUpControls.h"

// The page of the growth-line window; it shows one line at a time. The figure stands in the middle, between the line's
// skills and its equipment. Below it the player tries for the next step, and at the right he sees what the line gives.
// The page hears what the server says of that line, and hands it on to its pieces.
class MountContentUINew : public Panel {
public:
    using Panel::Panel;
    void onShow(MountType type);
    static bool isMountGuide(int guideId);

    // ---- for its pieces
    const MountKind& kind() const { return *kind_; }
    const LineState& line() const { return moduleInfo<MountInfo>()[kind_->sType]; }
    const StepRow* stepRow() const { return MountInfo::getMountConfig(kind_->sType, line().step); }
    bool awaitsLine() const { return requireTag_; }              // it was chosen, and the server hasn't told of it yet
    bool isCelebrating() const { return wonStar_.has_value(); }  // the bar runs full for a star
    void makeRoomForNext(bool on);                               // while two figures stand side by side
    void checkNewGuide();

    ModelStage model{*this};
    BlessingBar bar{*this};
    StepUpControls stepUp{*this};
    AttributePanel attributes{*this};
    LineSlots slots{*this};

private:
    void build() override;
    void onHide() override;
    void addListeners();

    void updateShow();
    void onBlessingGained(const Event::MountUIStepUpdate& gain);
    void previewNextBigStep();
    void onStarWon(const Event::MountUIStepChange& rise);
    void finishStar();

    void toggleFigure();
    void showAdvertisementPush(bool show);

    Child<Control> advance{this, "bottom/advance"}, highesetNode{this, "bottom/highesetNode"};
    Child<CheckBox> hideFigure{this, "show"};
    Child<Control> grow{this, "rightPanel/grow"}, sell{this, "rightPanel/sell"};
    Child<ItemGrid> sellGoods{this, "rightPanel/sell/goods"};
    Child<Image> sellWords{this, "rightPanel/sell/words"};
    Child<Label> sellName{this, "rightPanel/sell/goodsName"};
    Child<Button> help{this, "help"};

    const MountKind* kind_ = &MountDefine::TAB_LIST[0];
    bool requireTag_ = false;
    std::optional<Event::MountUIStepChange> wonStar_;  // while the bar runs full for it
};
