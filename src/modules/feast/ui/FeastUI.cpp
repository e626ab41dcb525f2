/*
 * Leads the player through a booking on two pages of one screen. The first page lists the kinds
 * from feast_config; the chosen kind goes to the server, and the second page opens only with the
 * answer, which also brings the price and the hours. Finishing puts a question, and confirming it
 * sends the booking; when that succeeds, the hours are fetched again. The rows don't copy their
 * data: they point into the config and into slots_, so slots_ may change only where the rows are
 * set up again.
 */
#include "modules/feast/ui/FeastUI.h"

#include "config/FeastRow.h"
#include "core/Client.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/Purse.h"
#include "core/ui/Rt.h"
#include "modules/funcOpen/Gate.h"
#include "modules/master/Master.h"

static constexpr int textSlotDate = 50320, textPrice = 50311, textTables = 50309, textGuests = 50310;
static constexpr int textChooseType = 50329, textNoHour = 50328, textChooseHour = 50330, textReally = 50346;
static constexpr int textNotBookable = 50305, textTaken = 50306, firstRowsInSight = 2;
static constexpr const char* paintings[] = {"map/103/home.jpg", "map/103/palace.jpg"};
static constexpr Color enoughColor{255, 255, 255}, tooLittleColor{255, 0, 0};

struct FeastUI::TypeRow : Bound {
    Child<DisplayObject> select{this, "select"}, gold1{this, "gold1"}, gold2{this, "gold2"};
    Child<Image> bgimg1{this, "bgimg1"}, bgimg2{this, "bgimg2"};
    Child<Label> bgtxt1{this, "bgtxt1"}, bgtxt2{this, "bgtxt2"};
    Child<Label> feastcnt{this, "feastcnt"}, feastnum{this, "feastnum"};
    Child<RichText> feastprice{this, "feastprice"};
    Child<ItemGrid> item1{this, "item1"}, item2{this, "item2"}, item3{this, "item3"};
    // Null until show has run, so showPrice must not be called before it.
    const FeastRow* feast = nullptr;

    void show(const FeastRow& row, int number) {
        feast = &row;
        select->setVisible(false);
        gold1->setVisible(row.costsGold());
        gold2->setVisible(!row.costsGold());
        bgimg1->setTexture(paintings[0]);
        bgimg2->setTexture(paintings[1]);
        // The row's number picks the picture and its caption: the first row shows the first pair,
        // the second row the other.
        for (DisplayObject* node :
             {static_cast<DisplayObject*>(bgimg1.get()), static_cast<DisplayObject*>(bgtxt1.get())})
            node->setVisible(number == 1);
        for (DisplayObject* node :
             {static_cast<DisplayObject*>(bgimg2.get()), static_cast<DisplayObject*>(bgtxt2.get())})
            node->setVisible(number == 2);
        feastcnt->setString(lang(textTables, row.table_number));
        feastnum->setString(lang(textGuests, row.number));
        showIn({item1.get(), item2.get(), item3.get()}, row.host_awards);
        showPrice();
    }
    // Kept apart from show so that a change in the purse can recolour the price without setting up
    // the whole row. The purse asked is the one this kind is paid from.
    void showPrice() {
        bool isEnough = pay::can(feast->costsGold() ? "gold" : "bindGold", feast->price());
        feastprice->setString(
            richLang(textPrice, getColorTxt(isEnough ? enoughColor : tooLittleColor, std::to_string(feast->price()))));
    }
};

struct FeastUI::SlotRow : Bound {
    Child<Label> txtbooktime{this, "txtbooktime"};
    Child<DisplayObject> itembg0{this, "itembg0"}, itembg1{this, "itembg1"}, itembg2{this, "itembg2"};
    Child<DisplayObject> itemimg0{this, "itemimg0"}, itemimg1{this, "itemimg1"}, itemimg2{this, "itemimg2"};
    Child<DisplayObject> select{this, "select"};
    // Points into slots_, so it holds only until the next onFeastInfo refills that list.
    const DatedSlot* dated = nullptr;

    // Exactly one background shows: closed, open or chosen. The marks are separate: one for
    // closed, one for booked by someone else, one for the player's own, and none for a free hour.
    void showState(const std::string& chosen) {
        const FeastSlot& slot = dated->slot;
        bool isChosen = slot.index == chosen, isClosed = slot.status == FEAST_SLOT_CLOSED;
        bool isBooked = slot.status == FEAST_SLOT_BOOKED;
        bool isMine = isBooked && Feast::getIsMyBookInfoByIndex(slot.index);
        itemimg0->setVisible(isClosed);
        itemimg1->setVisible(isBooked && !isMine);
        itemimg2->setVisible(isMine);
        itembg0->setVisible(isClosed);
        itembg1->setVisible(!isClosed && !isChosen);
        itembg2->setVisible(!isClosed && isChosen);
        select->setVisible(isChosen);
    }
};

// ---- the kind

void FeastUI::build() {
    gobooktype->onClick = [this] {
        showPage(false);
        refreshPrices();
    };
    gobooktime->onClick = gotobooktime->onClick = [this] { askForTimes(); };
    mybook->onClick = [] { uiManager().openUI(Screen::FeastBookUI); };
    finish->onClick = [this] { askToBook(); };
    bindOption(*select1, *tick1, announces_);
    bindOption(*select2, *tick2, invites_);
    showTypes();
}

// Flips an option between 1 and 0 and shows the tick to match. The handler keeps references, so
// the tick and the option must live as long as the button; here they are members of the same
// screen.
void FeastUI::bindOption(Button& button, DisplayObject& tick, int& option) {
    button.onClick = [&tick, &option] {
        option = 1 - option;
        tick.setVisible(option == 1);
    };
}

void FeastUI::onShow() {
    // Needed only if no list is kept yet; an empty one counts as kept and isn't asked for again.
    if (!kept<FeastInfo>().myBookList) network().sendMsg(CS_FEAST_MY_BOOK_INFO{});
    showPage(false);
    refreshPrices();
    listen<Event::PurseRefresh>(&FeastUI::refreshPrices);
}

void FeastUI::showTypes() {
    const std::vector<FeastRow>& rows = conf::feast_config().rows();
    booktypelist->setDirectionHorizontal();
    booktypelist->setItemNum(int(rows.size()));
    // Must come before the width is read from the first item, which an empty list doesn't have.
    if (rows.empty()) return;
    float width = booktypelist->getItem(1)->getContentSize().width, room = booktypelist->getContentSize().width;
    // Shares the spare room evenly between, before and after the rows. With 700 of room and two
    // rows of 200, the gap is (700 - 400) / 3 = 100. Rows that don't fit get a gap of 0 rather
    // than a negative one.
    float gap = std::max(0.0f, (room - float(rows.size()) * width) / float(rows.size() + 1));
    booktypelist->setTopInterval(gap);
    booktypelist->setItemInterval(gap);
    for (int number = 1; number <= booktypelist->getItemNum(); ++number) {
        DisplayObject& node = *booktypelist->getItem(number);
        rowOf<TypeRow>(node).show(rows[std::size_t(number - 1)], number);
        onTap(node, [this, number] { chooseType(number); });
    }
}

// The row's number serves as the feast type, so the rows of feast_config must stand in the order
// of types 1, 2 and so on.
void FeastUI::chooseType(int feastType) {
    feastType_ = feastType;
    for (int number = 1; number <= booktypelist->getItemNum(); ++number)
        rowOf<TypeRow>(*booktypelist->getItem(number)).select->setVisible(number == feastType);
}

void FeastUI::refreshPrices() {
    for (const Ref<DisplayObject>& node : booktypelist->getItems()) rowOf<TypeRow>(*node).showPrice();
}

void FeastUI::showPage(bool ofTimes) {
    panelbooktype->setVisible(!ofTimes);
    panelbooktime->setVisible(ofTimes);
    typeLit->setVisible(!ofTimes);
    timeLit->setVisible(ofTimes);
}

// ---- the hour. Its page opens when the server answers.

void FeastUI::askForTimes() {
    if (feastType_ == 0) return refuse(textChooseType);
    // Does nothing if the hours are already showing, so pressing the tab again doesn't discard the
    // chosen hour.
    if (!panelbooktime->isVisible()) network().sendMsg(CS_FEAST_INFO{feastType_});
}

void FeastUI::onFeastInfo(const SC_FEAST_INFO& info) {
    const FeastRow* feast = conf::feast_config().find(info.feastType);
    // The player may have chosen another kind while this answer was on its way. Showing it would
    // pair the old kind's price and hours with the new choice.
    if (info.feastType != feastType_ || !feast) return;
    // The earlier choice is dropped because its hour may be gone or taken in the new list.
    chosenSlot_.clear();
    chosenTime_.clear();
    costType_ = info.costType;
    cost_ = info.cost;
    // Filled completely before the rows below take addresses of its elements; adding to it later
    // could move them.
    slots_.clear();
    for (const FeastSlot& slot : info.today) slots_.push_back({slot, true});
    for (const FeastSlot& slot : info.tomorrow) slots_.push_back({slot, false});
    showPage(true);
    feastname->setString(feast->banquet_type);
    feasttime->setString(lang(textNoHour));

    booktimelist->setItemNum(int(slots_.size()));
    for (int number = 1; number <= booktimelist->getItemNum(); ++number) {
        DisplayObject& node = *booktimelist->getItem(number);
        SlotRow& row = rowOf<SlotRow>(node);
        const DatedSlot& dated = slots_[std::size_t(number - 1)];
        const FeastSlot& slot = dated.slot;
        row.dated = &dated;
        // Minutes are padded to two digits, so 5 is shown as 05.
        row.txtbooktime->setString(
            lang(textSlotDate, slot.year, slot.month, slot.day, slot.hour, fmt::format("{:02}", slot.minute)));
        onTap(node, [this, &dated] { chooseSlot(dated); });
    }
    refreshSlots();
    // Reads the flag and resets it in one go. After a booking the list stays where the player left
    // it, and only for that one answer.
    if (std::exchange(keepsScroll_, false)) return;
    // Otherwise the list moves to the first free hour, unless that is among the first two rows. A
    // free hour at index 2 is item 3, as items count from 1. With no free hour the list starts at
    // the top.
    auto free = std::ranges::find(slots_, FEAST_SLOT_FREE, [](const DatedSlot& dated) { return dated.slot.status; });
    if (free - slots_.begin() >= firstRowsInSight && free != slots_.end())
        booktimelist->jumpToItem(int(free - slots_.begin()) + 1);
    else booktimelist->jumpToTop();
}

void FeastUI::refreshSlots() {
    for (const Ref<DisplayObject>& node : booktimelist->getItems()) rowOf<SlotRow>(*node).showState(chosenSlot_);
}

// A refusal returns before anything is changed, so an hour chosen earlier stays chosen.
void FeastUI::chooseSlot(const DatedSlot& dated) {
    const FeastSlot& slot = dated.slot;
    if (slot.status == FEAST_SLOT_CLOSED) return refuse(textNotBookable);
    if (slot.status == FEAST_SLOT_BOOKED) return refuse(textTaken);
    chosenSlot_ = slot.index;
    // The time is written twice: this text is for the question before booking, the one for paper
    // goes on the page itself.
    chosenTime_ = Feast::timeOf(slot.year, slot.month, slot.day, slot.hour, slot.minute, dated.isToday);
    feasttime->setString(
        Feast::timeOf(slot.year, slot.month, slot.day, slot.hour, slot.minute, dated.isToday, Feast::Ground::paper));
    refreshSlots();
}

// ---- booking

// The hour's status, and whether it is today.
std::pair<int, bool> FeastUI::stateOf(const std::string& slot) const {
    // An hour that is no longer listed counts as closed, which also differs from the state it was
    // chosen in.
    auto* found = findIn(slots_, slot, [](const DatedSlot& one) { return one.slot.index; });
    return found ? std::pair(found->slot.status, found->isToday) : std::pair(FEAST_SLOT_CLOSED, false);
}

void FeastUI::askToBook() {
    if (chosenSlot_.empty()) return refuse(textChooseHour);
    Markup cost(std::to_string(cost_) + rt::picture(costType_ == 1 ? "money.gold" : "money.jade"));
    // The question names a price and a time, so it carries the hour's state along for comparison.
    // A fresh list in which the hour is taken, or has gone from tomorrow to today, changes that
    // pair.
    showTips(scope(), {.text = richLang(textReally, Markup(chosenTime_), feastname->getString(), cost),
                       .validWhileSame = [this] { return stateOf(chosenSlot_); },
                       .key = "feast",
                       .confirm = [this] { book(); }});
}

void FeastUI::book() {
    // Checked again because a new list may have cleared the choice while the question was open.
    // Gold is checked before sending; for another cost type the request goes straight out.
    if (chosenSlot_.empty() || (costType_ == 1 && !master().checkGold(cost_))) return;
    int subject = conf::feast_config().at(feastType_).subject;
    network().sendMsg(CS_FEAST_BOOK{.feastType = feastType_,
                                    .subject = subject,
                                    .announces = announces_,
                                    .invites = invites_,
                                    .index = chosenSlot_});
}

void FeastUI::onFeastBookSuccess() {
    if (!panelbooktime->isVisible()) return;
    // Set only once it is sure that a request follows. Were it set before the check above, the
    // flag would linger and the next opening of the page wouldn't move to a free hour.
    keepsScroll_ = true;
    network().sendMsg(CS_FEAST_INFO{feastType_});
}
