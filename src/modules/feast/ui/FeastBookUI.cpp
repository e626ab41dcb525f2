/*
 * Lists the player's booked feasts, with a countdown on today's and a button that leads to the
 * next one. Opening the panel hides its contents and asks the server for the list; updateShow
 * draws the list once FeastInfo keeps one. From then on a timer rewrites the countdowns each
 * second without building the rows anew.
 */
#include "modules/feast/ui/FeastBookUI.h"

#include "config/FeastRow.h"
#include "core/net/Network.h"
#include "core/ui/Button.h"
#include "core/ui/RichText.h"
#include "modules/feast/Feast.h"
#include "modules/sceneProxy/SceneProxyInterface.h"

static constexpr int textStartsIn = 50125009;
static constexpr Color countdownGreen{37, 238, 61};

namespace {

struct BookedRow : Bound {
    Child<Label> feastname{this, "feastname"};
    Child<RichText> feasttime{this, "feasttime"}, remaintime{this, "remaintime"};
    Child<Button> flyto{this, "flyto"};
    // A copy, so that the timer and the button don't depend on the kept list, which a new answer
    // may replace.
    BookedFeast feast;

    void show(const BookedFeast& booked, bool isNext) {
        feast = booked;
        bool isToday = Time::isToday(feast.start());
        feastname->setString(conf::feast_config().at(feast.feastType).banquet_type);
        feasttime->setString(Feast::timeOf(feast.year, feast.month, feast.day, feast.hour, feast.minute, isToday));
        remaintime->setVisible(isToday);
        flyto->setVisible(isNext);
        flyto->onClick = [this] { goThere(); };
        // Comes after the visibility is set, because showTimeLeft writes nothing into a hidden
        // countdown.
        showTimeLeft();
    }
    void showTimeLeft() {
        // Stops at zero once the feast has begun, instead of counting into negative times.
        std::int64_t left = std::max<std::int64_t>(0, feast.start() - gameClock().getServerTime());
        if (remaintime->isVisible())
            remaintime->setString(lang(textStartsIn, getColorTxt(countdownGreen, Time::getHMSByTime(double(left)))));
    }
    void goThere() const {
        // Looked up before the screens close, so nothing of this row is needed afterwards.
        const FeastRow& row = conf::feast_config().at(feast.feastType);
        uiManager().closeUI(Screen::FeastBookUI);
        uiManager().closeUI(Screen::FeastUI);
        sceneProxy().playerMoveTo(row.scene, {row.pos.at(0), row.pos.at(1)},
                                  {.fly = sceneProxy().isCanFlyMapPreCheck(row.scene)});
    }
};

}

void FeastBookUI::setShown(bool on) {
    panelbg->setVisible(on);
    paneltitle->setVisible(on);
    itemlist->setVisible(on);
}

// Makes the panel as high as its rows, up to three. The upper edge stays in place.
void FeastBookUI::fitTo(int rows) {
    constexpr int max = 3;
    // If the skin's list is 300 high, one row leaves 200 missing, two leave 100, and three or more
    // leave 0. An empty list is treated as one row.
    float missing = (itemlist->getSkin()->height / max) * float(max - std::clamp(rows, 1, max));
    panelbg->setContentSize({panelbg->getSkin()->width, panelbg->getSkin()->height - missing});
    // Starts from the home position, as the height starts from the skin's, so repeated calls don't
    // add up.
    panelbg->setPositionY(panelbg->home().y + missing);
}

void FeastBookUI::onShow() {
    setShown(false);
    // WindowRequests sends this again at midnight, as the rows say "today" and "tomorrow"
    network().sendMsg(CS_FEAST_MY_BOOK_INFO{});
    every(1, [this] {
        for (const Ref<DisplayObject>& node : itemlist->getItems()) rowOf<BookedRow>(*node).showTimeLeft();
    });
}

void FeastBookUI::updateShow() {
    const std::optional<std::vector<BookedFeast>>& booked = kept<FeastInfo>().myBookList;
    // No list yet means the answer is still to come, and the panel stays hidden. An empty list is
    // an answer and does show the panel.
    if (!booked) return;
    setShown(true);
    fitTo(int(booked->size()));
    std::string first = booked->empty() ? "" : booked->front().index;
    fill(*itemlist, *booked, [first](BookedRow& row, const BookedFeast& feast, int number) {
        // Relies on the list being sorted by time. The second row gets the button too if it shares
        // the first one's index, as when both kinds are booked for 202403051930.
        row.show(feast, number == 1 || (number == 2 && feast.index == first));
    });
}
