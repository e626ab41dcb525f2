/*
 * Works on one line, pill kind and item at a time, all set by onShow and read by the other
 * methods, so nothing can be drawn before it has run. The pill kind decides which texts appear and
 * how the effect is worked out. Counts aren't stored, apart from the one on opening.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mount/MountLogic.h"

// Gives a growth line pills of one kind, one per tap.
class MountUsePillUI : public Panel {
public:
    using Panel::Panel;
    void onShow(MountType type, Mount::Pill pill, int itemTId);
    unsigned uiEffect() override { return kGray; }

private:
    void build() override;
    // Any other kind is treated as a growth pill.
    bool isAptitudePill() const { return pill_ == Mount::USE_PILL_TYPE_ZZ; }
    std::string effectOf(int pills) const;
    void showTaken();
    void showOwned();
    // Runs when the server has changed the pill count, not at the tap.
    void updateInfo();
    void use();

    Child<Label> title{this, "title"}, name{this, "tool/name"}, describe{this, "tool/describe"};
    Child<ItemGrid> cell{this, "tool/qk.img.goods01"};
    Child<Label> caption{this, "aptitude/aptitude"}, number{this, "aptitude/number"};
    Child<Progress> progressBar{this, "aptitude/progressBar"};
    Child<Label> property{this, "property/property"}, addNumber{this, "property/gain/addNumber"};
    Child<Control> gain{this, "property/gain"};
    Child<RichText> consume{this, "operate/consume"};
    Child<Button> btnUse{this, "operate/btnUse"};

    MountType type_ = TYPE_ZQ;
    Mount::Pill pill_ = Mount::USE_PILL_TYPE_ZZ;
    int itemTId_ = 0, takenBefore_ = 0;
};
