#pragma once

#include "core/base/Panel.h"
#include "core/dialogs/AutomaticRun.h"
#include "core/ui/Button.h"
#include "core/ui/RichText.h"

class MountContentUINew;

// The cost of an attempt at the next step, with the buttons for a single attempt and for the automatic run. The run
// gets faster. It ends at each big step, at each star of the highest one, without material, and after an error.
class StepUpControls : public Bound {
public:
    explicit StepUpControls(MountContentUINew& page) : page_(page) {}
    void build();
    void listen();
    void reset();    // a line was selected
    void refresh();  // the server has sent the line

    const AutomaticRun& run() const { return run_; }
    void startRun();
    void stopRun();
    void onMiss();  // an attempt brought no star
    void onStar();
    Button& runButton() const { return *advanceOneKey; }
    void makeWayForArrow();  // hides the other button while the guide's arrow points at runButton()

private:
    std::int64_t missingMaterial() const;
    bool checkMoney() const;
    bool canTryOrSay() const;
    void offerMaterial(int abovePlayerLevel = 0) const;
    void sendTry();

    void onLevelUp();
    void continueRun(int offersAbovePlayerLevel);
    void tryAfterPause();

    void updateMaterialShow();
    void updateTapCost();
    void updateAdavanceBtn();
    void onShowBuyEffect();

    Child<Button> advanceOneTime{this, "bottom/advance/advanceOneTime"},
        advanceOneKey{this, "bottom/advance/advanceOneKey"};  // the run
    Child<CheckBox> autoBuy{this, "bottom/advance/autoBuy"};
    Child<RichText> consume{this, "bottom/advance/consume"};

    MountContentUINew& page_;
    AutomaticRun run_;
    bool awaitsAnswer_ = false;       // a request is under way
    double pauseBetweenTries_ = 0.5;  // a new run begins with the last run's; a single attempt resets it
};
