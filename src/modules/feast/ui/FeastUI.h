/*
 * Holds the state of a booking while the player goes from the page of kinds to the page of hours.
 * The screen's own buttons drive the private steps, while onFeastInfo and onFeastBookSuccess take
 * in the server's answers. An answer for the chosen kind replaces the hours and the cost and
 * clears the chosen hour, so these always belong together.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"
#include "modules/feast/Feast.h"
#include "modules/item/ui/ItemGrid.h"

// Booking a feast: first its kind, then a free hour of today or tomorrow.
class FeastUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

    void onFeastInfo(const SC_FEAST_INFO& info);
    void onFeastBookSuccess();

private:
    struct TypeRow;
    struct SlotRow;
    struct DatedSlot {
        FeastSlot slot;
        // Set from the list in which the server sent the hour, not worked out from its date.
        bool isToday = false;
    };

    void build() override;
    void showTypes();
    void showPage(bool ofTimes);
    void refreshPrices();
    void chooseType(int feastType);
    void askForTimes();
    void chooseSlot(const DatedSlot& slot);
    void refreshSlots();
    std::pair<int, bool> stateOf(const std::string& slot) const;
    void askToBook();
    void book();
    static void bindOption(Button& button, DisplayObject& tick, int& option);

    Child<Button> gobooktype{this, "gobooktype"}, gobooktime{this, "gobooktime"}, mybook{this, "mybook"};
    // The lit faces of the two tabs; showPage lights the one whose page is open.
    Child<DisplayObject> typeLit{this, "gobooktype/onclick"}, timeLit{this, "gobooktime/onclick"};
    Child<Control> panelbooktype{this, "panelbooktype"}, panelbooktime{this, "panelbooktime"};
    Child<ListView> booktypelist{this, "panelbooktype/booktypelist"}, booktimelist{this, "panelbooktime/booktimelist"};
    Child<Button> gotobooktime{this, "panelbooktype/gotobooktime"}, finish{this, "panelbooktime/finish"};
    Child<Label> feastname{this, "panelbooktime/right/feastname"};
    Child<RichText> feasttime{this, "panelbooktime/right/feasttime"};
    Child<Button> select1{this, "panelbooktime/right/select1"}, select2{this, "panelbooktime/right/select2"};
    Child<DisplayObject> tick1{this, "panelbooktime/right/select1/onclick"},
        tick2{this, "panelbooktime/right/select2/onclick"};

    int feastType_ = 0;  // 0: none is chosen yet
    // Either 0 or 1, flipped by the two tick buttons and sent with the booking as they are.
    int announces_ = 1, invites_ = 1;
    // 1 means gold; only then does book check the purse first.
    int costType_ = 0;
    std::int64_t cost_ = 0;
    // Today's hours, then tomorrow's. Rows and tap handlers keep addresses of these elements.
    std::vector<DatedSlot> slots_;
    // Both are empty until a free hour is chosen. The first is the index sent to the server, the
    // second the wording used in the question.
    std::string chosenSlot_, chosenTime_;
    bool keepsScroll_ = false;  // a booking has just changed the list of hours
};
