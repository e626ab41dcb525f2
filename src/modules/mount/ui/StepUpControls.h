#pragma once

#include "core/base/Panel.h"
#include "core/dialogs/AutomaticRun.h"
#include "core/ui/Button.h"
#include "core/ui/RichText.h"

class MountContentUINew;

// What a try at the next step costs, and the buttons that make one try or start the automatic run. The run makes one
// try after the other, ever faster, until a big step is reached, the material ends, or anything goes wrong.
class StepUpControls : public Bound {
public:
    explicit StepUpControls(MountContentUINew& page) : page_(page) {}
    void build();
    void listen();
    void reset();    // a line was chosen
    void refresh();  // the server has told of it

    const AutomaticRun& run() const { return run_; }
    void startRun();
    void stopRun();
    void onMiss();  // the answers to a try
    void onStar();
    Button& runButton() const { return *advanceOneKey; }
    void makeWayForArrow();  // that points at it

private:
    std::int64_t missingMaterial() const;
    bool checkMoney() const;
    bool canTry() const;
    void offerMaterial(int aboveLevel = 0) const;
    void sendTry();

    void onLevelUp();
    void goOn(int offersAboveLevel);
    void tryAfterPause();

    void updateMaterialShow();
    void tellWhatTapsCost();
    void updateAdavanceBtn();
    void onShowBuyEffect();

    Child<Button> advanceOneTime{this, "bottom/advance/advanceOneTime"},
        advanceOneKey{this, "bottom/advance/advanceOneKey"};
    Child<CheckBox> autoBuy{this, "bottom/advance/autoBuy"};
    Child<RichText> consume{this, "bottom/advance/consume"};

    MountContentUINew& page_;
    AutomaticRun run_;
    bool awaitsAnswer_ = false;  // to a try; the run sends no second one meanwhile
    double levelupInterTime_ = 0.5;
};
