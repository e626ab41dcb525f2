#pragma once

#include "modules/mount/MountInfo.h"
#include "modules/mount/ui/AttributePanel.h"
#include "modules/mount/ui/BlessingBar.h"
#include "modules/mount/ui/LineSlots.h"
#include "modules/mount/ui/ModelStage.h"
#include "modules/mount/ui/StepUpControls.h"

// The page for a growth line. It listens to the packets about the line and notifies its parts.
class MountContentUINew : public Panel {
public:
    using Panel::Panel;
    void onShow(MountType type);
    static bool isMountGuide(int guideId);

    // ---- for its parts
    const MountKind& kind() const { return *kind_; }
    const LineState& line() const { return mountInfo()[kind_->sType]; }
    const StepRow* stepRow() const { return MountInfo::getMountConfig(kind_->sType, line().step); }
    bool awaitsLine() const { return awaitsLine_; }  // the line was selected, and the server hasn't sent it yet
    bool isCelebrating() const { return wonStar_.has_value(); }  // the bar is running to a new star
    void makeRoomForNext(bool on);                               // moves other parts aside for two figures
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
    bool awaitsLine_ = false;
    std::optional<Event::MountUIStepChange> wonStar_;  // set while the bar runs to this star
};
