#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mount/MountReminders.h"

// A card beside the main screen's buttons: the bag has enough material for an attempt at a growth line's next step.
// One more growth line can wait for its card. The card closes when material is spent, or after a while.
class MountNoticeUI : public Panel {
public:
    using Panel::Panel;
    void onShow(MountType line);

private:
    void build() override;
    void onHide() override;
    void showNext();
    void dismiss();
    void onBagRefresh(const Event::BagRefresh& change);
    bool concernsNotice(const Event::BagRefresh& change) const;
    bool wasShown(MountType line) const { return contains(shownLines_, line); }

    Child<Label> txttitle{this, "ui/txttitle"};
    Child<ItemGrid> icon{this, "ui/icon"};
    Child<Button> use{this, "ui/use"}, close{this, "ui/close"};

    std::optional<MountType> pending_;
    std::vector<MountType> shownLines_;  // the last one is shown now
};
