#pragma once

#include "modules/marry/ui/MarryPage.h"

// The player chooses one of three weddings and proposes. He must confirm first, because he pays as soon as the partner
// agrees.
class WeddingUI : public MarryPage {
public:
    using MarryPage::MarryPage;
    void build() override;
    void onShow() override;

private:
    struct Offer;

    Offer& offer(int type) const;
    void buildOffer(int type);
    void select(int type);
    void askThenPropose();
    void showWaiting(bool waits);

    Child<Button> propose{this, "propose"};
    Child<Label> waiting{this, "waiting"};

    int weddingType_ = 1;
};
