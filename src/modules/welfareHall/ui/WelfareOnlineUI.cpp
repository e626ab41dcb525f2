/*
 * Lists awards for time spent online, with those ready to take first. offerOf() turns a config row
 * into an offer with its current claim state, and both ways of drawing use it: refreshUI()
 * rebuilds and sorts the list on an event, while showTime() updates the existing lines in place
 * every second. showLine() adds to ClaimRow what is special to this page, namely the picture, the
 * button and the progress bar.
 */
#include "modules/welfareHall/ui/WelfareOnlineUI.h"

#include "core/utils/Time.h"

static constexpr ClaimLook onlineLook{.cell = "grid", .button = "get", .stamp = "panFinish"};

struct WelfareOnlineUI::Line : ClaimRow {
    Line() : ClaimRow(onlineLook) {}
    Child<Control> line{this, "."}, pbTime{this, "pbTime"};
    Child<Progress> onlineTime{this, "pbTime/onlineTime"};
    Child<Label> txtOnlineTime{this, "pbTime/txtOnlineTime"};
    Child<Button> get{this, "get"};
};

// The claim state is read at the time of the call, so an offer goes stale as online time passes
// and is made anew for each update.
static ClaimOffer offerOf(const OnlineAwardRow& row) {
    return {.id = row.id,
            .claim = welfareInfo().onlineWelfareInfo.claimOf(row),
            .awards = row.online_award,
            .take = [id = row.id] { network().sendMsg(CS_GET_WELFARE_ONLINE{id}); }};
}

void WelfareOnlineUI::onShow() {
    listen<Event::OnlineWelfareRefresh>(&WelfareOnlineUI::refreshUI);
    every(1, [this] { showTime(); });
    refreshUI();
}

void WelfareOnlineUI::refreshUI() {
    std::vector<ClaimOffer> offers;
    for (const OnlineAwardRow& row : conf::online_award().rows()) offers.push_back(offerOf(row));
    fillClaims<Line>(*content, readyFirst(std::move(offers)), showLine);
}

// An award that becomes ready while the page is open keeps its place until the list is updated.
void WelfareOnlineUI::showTime() {
    for (const auto& item : content->getItems()) {
        Line& line = rowOf<Line>(*item);
        const OnlineAwardRow* row = conf::online_award().find(line.id());
        // Taken awards no longer change with time, and a line whose id has no config row can't be
        // updated.
        if (!row || welfareInfo().onlineWelfareInfo.checkAwardGetted(row->id)) continue;
        ClaimOffer offer = offerOf(*row);
        line.show(offer);
        showLine(line, offer);
    }
}

void WelfareOnlineUI::showLine(Line& line, const ClaimOffer& offer) {
    const OnlineAwardRow& row = conf::online_award().at(offer.id);
    // Rounds up to whole minutes: 300 seconds give 5 and show img5, while 301 give 6, for which no
    // picture is shown.
    std::int64_t minutes = (row.time + 59) / 60;
    for (int picture : {5, 20, 60, 120}) {
        if (DisplayObject* image = line.line->find("img" + std::to_string(picture))) {
            image->setVisible(picture == minutes);
        }
    }
    // In a claim state other than these two, both the button and the bar are hidden.
    line.get->setVisible(offer.claim == Claim::ready);
    line.pbTime->setVisible(offer.claim == Claim::notYet);
    if (offer.claim != Claim::notYet) return;
    std::int64_t online = welfareInfo().onlineWelfareInfo.getOnlineTime();
    // 150 seconds of 300 give 50 percent. The divisor is at least 1, so a row with time 0 doesn't
    // divide by zero, and time beyond the goal stays at 100.
    line.onlineTime->setPercent(
        double(std::clamp<std::int64_t>(100 * online / std::max<std::int64_t>(1, row.time), 0, 100)));
    line.txtOnlineTime->setString(Time::getHMSByTime(double(std::max<std::int64_t>(0, row.time - online))));
}
