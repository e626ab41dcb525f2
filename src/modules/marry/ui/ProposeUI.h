#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/RichText.h"
#include "protocol/MarryProtocol.h"

// A proposal to the player, who must answer exactly once: neither the back key nor a tap outside closes the dialog.
// After a lost connection, the server sends the proposal again.
class ProposeUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const SC_PROPOSE_TARGET& proposal);
    unsigned uiEffect() override { return kGray; }
    void onBackKey() override {}

private:
    void build() override;
    void onHide() override;
    void reply(int answer);
    void showTimeLeft();

    Child<RichText> text{this, "text"}, info{this, "info"}, refuseCaption{this, "refuse/caption"};
    Child<Control> types{this, "types"};
    Child<Button> agree{this, "agree"}, refuse{this, "refuse"};

    PlayerId friendId_{};
    bool hasReplied_ = false;
    ServerTime ends_;
};
