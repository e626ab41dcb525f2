/*
 * Runs the window with two pages of daily gifts, each with its awards, pictures and a button that
 * claims or leads to the recharge window; it can draw the first recharge's gift too. The awards
 * are looked up in the client's tables, while the server's message supplies the day and the two
 * statuses. A refresh normally chooses the page again and redraws everything from that state. A
 * claim goes from the button to the server, and onRefresh() recognises its answer by `asked_`; the
 * window may then hide until the item's presentation has ended.
 */
#include "modules/firstCharge/ui/FirstChargeUI.h"

#include "config/OpenActivityRow.h"
#include "core/base/TapMeaning.h"
#include "core/ui/EffectManager.h"
#include "core/ui/Motions.h"
#include "core/ui/Pieces.h"
#include "core/utils/SharedTexts.h"
#include "modules/firstCharge/FirstChargeDefine.h"
#include "modules/firstCharge/ui/ChargeModel.h"
#include "modules/funcNotice/FuncNotice.h"
#include "modules/item/Award.h"
#include "modules/master/Master.h"
#include "modules/mount/MountLogic.h"
#include "modules/mount/ui/LineModel.h"

static constexpr int textFirstPage = 50128007, textSecondPage = 50128008, textPaidToday = 50128009,
                     textPaidEver = 50128010, textFirstGift = 132004;
static constexpr int treasureHalo = 34039;

static constexpr int stepsAhead = MountDefine::STEPS_OF_BIG_STEP;

// The day of the server's week. If the player has finished that day's growth line, he gets the gifts of another day.
static int dayOfGifts() {
    // Counts from 1: with a week of seven days, the server's day 9 gives (9 - 1) % 7 + 1 = 2. A
    // day below 1 is treated as the first.
    int today = (std::max(master().getOpenDays(), 1) - 1) % openingWeek + 1;
    const MountKind& kind = MountDefine::kindOf(lineOfDay[today - 1]);
    const std::optional<SC_CHARGE_AWARD_INFO>& state = kept<FirstChargeInfo>().state;
    // The server chooses the day only once per day, so its choice still holds if the player
    // finishes the line later that day. The clamp keeps the result usable as an index into
    // lineOfDay after subtracting 1.
    if (!state || MountLogic::getStepByFunTypeStr(kind.sType) < kind.lastStep()) return today;
    return std::clamp(state->day, 1, openingWeek);
}

// Also true without a state; awardsOfPage() then returns an empty list.
static bool isDaily() { return !kept<FirstChargeInfo>().isIn(FIRST_CHARGE_PHASE_FIRST); }

static ChargeAwards awardsOfPage(FirstChargePage page) {
    bool isFirst = page == FIRST_CHARGE_SELECT_PAGE_FIRST;
    if (!isDaily()) {
        const FirstPayRow& gift = conf::first_pay_data().at(1);
        return isFirst ? gift.award_10yb : gift.award;
    }
    const std::optional<SC_CHARGE_AWARD_INFO>& state = kept<FirstChargeInfo>().state;
    const DayPayRow* row = conf::dayPayOf(master().getOpenDays(), master().attributes().level);
    if (!row || !state) return {};
    return isFirst ? row->pay10(state->day) : row->pay99(state->day);
}

// Two rows of evenly spaced cells. If their number is odd, the lower row has one more.
static std::vector<Vec2> placesOfCells(Size cell, Size box, int count) {
    std::vector<Vec2> places;
    // Positions are offsets from the middle of the box. Five cells of width 80 in a box of width
    // 300: two above with a share of 150 each, at x = -75 and 75, and three below with 100 each,
    // at -100, 0 and 100. A single cell goes to the lower row, so an `upper` of 0 is never a
    // divisor.
    int upper = count / 2;
    for (int i = 0; i < count; ++i) {
        bool isUpper = i < upper;
        int row = isUpper ? upper : count - upper, place = isUpper ? i : i - upper;
        float share = std::max(cell.width, box.width / float(row));
        places.push_back({(float(place) - float(row - 1) / 2) * share, box.height / 4 * (isUpper ? 1.0f : -1.0f)});
    }
    return places;
}

void FirstChargeUI::build() {
    cells_ = cellsOf(*items, "grid");
    // placesOfCells() gives the middles of the cells, so they have to be positioned by their
    // middles.
    for (ItemGrid* cell : cells_) cell->setAnchorPointInplace(0.5f, 0.5f);
    rotate(*rays, SECONDS_OF_A_TURN);
    btnFirstChange->setString(lang(textFirstPage));
    btnRepeatedCharge->setString(lang(textSecondPage));
    pages->onChange = [this](RadioButton& chosen) {
        select(&chosen == btnFirstChange.get() ? FIRST_CHARGE_SELECT_PAGE_FIRST : FIRST_CHARGE_SELECT_PAGE_REPEATED);
    };
    btnGetReward->onClick = [this] { claimOrRecharge(); };
}

void FirstChargeUI::onShow(std::optional<FirstChargePage> page) {
    FirstCharge::removeIconEffect();
    wanted_ = page;
    choosePage();
    redraw();
    listen(&FirstChargeUI::onRefresh);
    listen<Event::FIRST_CHARGE_REFRESH_GOLD>(&FirstChargeUI::showTip);
    listen<Event::FunctionShowEnded>(&FirstChargeUI::onPresentationEnd);
}

// ---- pages

FirstChargeState FirstChargeUI::status() const {
    const std::optional<SC_CHARGE_AWARD_INFO>& state = kept<FirstChargeInfo>().state;
    if (!state) return FIRST_CHARGE_STATE_NO;
    return page_ == FIRST_CHARGE_SELECT_PAGE_FIRST ? state->first_status : state->acc_status;
}

// Prefers a page with a gift to take, then one with a gift to earn.
void FirstChargeUI::choosePage() {
    // The requested page counts only once; later refreshes choose by the statuses.
    std::optional<FirstChargePage> wanted = std::exchange(wanted_, {});
    const std::optional<SC_CHARGE_AWARD_INFO>& state = kept<FirstChargeInfo>().state;
    if (wanted) {
        page_ = *wanted;
    } else if (state) {
        FirstChargeState first = state->first_status, second = state->acc_status;
        // With both gifts ready the second page comes first; after its claim, second is GOT and
        // first still GET, so the window turns to the first page. With first GOT and second NO,
        // the second page shows what can still be earned. If nothing is earned yet, the opening
        // week decides.
        if (second == FIRST_CHARGE_STATE_GET || first == FIRST_CHARGE_STATE_GOT) {
            page_ = FIRST_CHARGE_SELECT_PAGE_REPEATED;
        } else if (first == FIRST_CHARGE_STATE_GET || second == FIRST_CHARGE_STATE_GOT ||
                   master().getOpenDays() <= openingWeek) {
            page_ = FIRST_CHARGE_SELECT_PAGE_FIRST;
        } else {
            page_ = FIRST_CHARGE_SELECT_PAGE_REPEATED;
        }
    }
}

void FirstChargeUI::select(FirstChargePage page) {
    // Choosing the current page again must not forget a claim that is under way.
    if (page == page_) return;
    page_ = page;
    asked_ = false;  // the answer is about the page that the player has left
    fadesIn_ = true;
    redraw();
}

void FirstChargeUI::redraw() {
    bool daily = isDaily();
    pages->setVisible(daily);
    commonDay->setVisible(daily);
    commonTitle->setVisible(!daily);
    firstChargeDesc->setVisible(!daily);
    firstChargeDesc->setString(lang(textFirstGift));
    // Has to come before showBestThings() and showButtons(), which read the `awards_` that it
    // fills.
    showAwards();
    showDailyPictures();
    showBestThings();
    showButtons();
    showTip();
}

void FirstChargeUI::showTip() {
    rtTips->setString(isDaily() ? lang(textPaidToday, master().attributes().dayCharge)
                                : lang(textPaidEver, master().attributes().allCharge));
}

// ---- the awards

void FirstChargeUI::showAwards() {
    awards_ = awardsOfPage(page_);
    // From here on an award's index is also its cell's index, so there must not be more awards
    // than cells.
    if (awards_.size() > cells_.size()) awards_.resize(cells_.size());
    std::vector<Vec2> places =
        placesOfCells(cells_.front()->getContentSize(), items->getContentSize(), int(awards_.size()));
    for (std::size_t i = 0; i < cells_.size(); ++i) {
        ItemGrid& cell = *cells_[i];
        cell.clearGrid();
        cell.setVisible(i < awards_.size());
        if (!cell.isVisible()) continue;
        cell.show(toAward(awards_[i]));
        if (awards_[i].item_time > 0) cell.setRightTopLabel(lang(texts::limited));
        cell.setPosition(items->centerInner() + places[i]);
        if (fadesIn_) {
            actItemShowWithDelay_FadeTo(cell, int(i) + 1, FIRST_CHARGE_ACTION_TIME_DELAY,
                                        FIRST_CHARGE_ACTION_TIME_FADE_TO);
        }
    }
}

void FirstChargeUI::showDailyPictures() {
    bool daily = isDaily(), isFirst = page_ == FIRST_CHARGE_SELECT_PAGE_FIRST;
    int openDay = master().getOpenDays(), day = dayOfGifts();
    std::string number = std::to_string(day);
    model6->setVisible(daily && isFirst);
    model30dayBefore7->setVisible(daily && !isFirst && openDay <= openingWeek);
    model30dayAfter7->setVisible(daily && !isFirst && openDay > openingWeek);
    model->setVisible(daily);
    if (!daily) return;
    showCaption(*titleHead, "title_" + number);
    // The number is that of the gifts, not of the calendar: on day 3 with the line of day 3
    // finished and day 4 chosen, this is p6_4. The first day and those after the opening week
    // share one picture.
    showCaption(*model6, openDay >= 2 && openDay <= openingWeek ? "p6_" + number : "pay6");
    showCaption(*model30dayBefore7, (day == 1 ? "p30_bf7_" : "p30_") + number);
    showCaption(*model30dayAfter7, "p30_af7");
    if (isFirst) showTreasure();
    else showLine();
}

void FirstChargeUI::showTreasure() {
    // The treasure looks the same on each day, so a redraw keeps it, whereas showLine() builds its
    // model anew because day and step may have changed.
    if (model->getChild("treasure")) return;
    model->removeChildByName("line");
    Ref<EffectAnimation> halo = model->add(EffectManager::createEffectById("halo", treasureHalo));
    halo->setPosition(model->centerInner());
    halo->setScale(2);
    halo->playAnimation(Loop::yes);
    Ref<Image> heap = model->add(Image::createWithFrame("treasure", "firstCharge.treasure"));
    heap->setAnchorPoint(0.5f, 0);
    heap->setPosition(point->getPosition());
}

void FirstChargeUI::showLine() {
    const MountKind& kind = MountDefine::kindOf(lineOfDay[dayOfGifts() - 1]);
    // Previews a form that the player hasn't reached yet; near the end of the line it stays at the
    // last step, which is the highest that exists.
    int step = std::min(MountLogic::getStepByFunTypeStr(kind.sType) + stepsAhead, kind.lastStep());
    for (const char* name : {"treasure", "halo", "line"}) model->removeChildByName(name);
    model->add(create<LineModel>("line", LineModel::lookOf(kind.sType, step)))->setPosition(point->getPosition());
}

void FirstChargeUI::showBestThings() {
    for (BestFrame* best : {&sword_, &art_}) {
        int place = best == &sword_ ? ChargeAward::swordsPlace : ChargeAward::artsPlace;
        auto award = std::ranges::find(awards_, place, &ChargeAward::best);
        best->frame->setVisible(!isDaily() && award != awards_.end());
        if (!best->frame->isVisible()) continue;
        showChargeModel(*best->holder, *award);
        best->power->setString(std::to_string(award->fight));
        // The handler keeps the cell and not the award's iterator, because the next showAwards()
        // replaces `awards_` while the cells stay.
        best->info->onClick = [cell = cells_[std::size_t(award - awards_.begin())]] { cell->showTip(); };
    }
}

// ---- buttons

void FirstChargeUI::showButtons() {
    FirstChargeState now = status();
    btnGetReward->setVisible(now != FIRST_CHARGE_STATE_GOT);
    // the tap guard can't see that a claim has become a recharge: the button's captions are pictures
    setTapTarget(*btnGetReward, page_ * 10 + now);
    sprGet->setVisible(now == FIRST_CHARGE_STATE_GET);
    sprNot->setVisible(now == FIRST_CHARGE_STATE_NO);
    sprGot->setVisible(now == FIRST_CHARGE_STATE_GOT);
    if (now == FIRST_CHARGE_STATE_GOT) {
        // When the cells fade in, the mark follows the last of them: with six awards it is seventh
        // in line. Otherwise it needn't wait for them.
        actItemShowWithDelay_FadeTo(*sprGot, fadesIn_ ? int(awards_.size()) + 1 : 1, FIRST_CHARGE_ACTION_TIME_DELAY,
                                    FIRST_CHARGE_ACTION_TIME_FADE_TO);
    }
    commonUI().setRedDot(*btnGetReward, now == FIRST_CHARGE_STATE_GET);

    const std::optional<SC_CHARGE_AWARD_INFO>& state = kept<FirstChargeInfo>().state;
    (page_ == FIRST_CHARGE_SELECT_PAGE_FIRST ? btnFirstChange : btnRepeatedCharge)->setSelected(true);
    commonUI().setRedDot(*btnFirstChange, state && state->first_status == FIRST_CHARGE_STATE_GET);
    commonUI().setRedDot(*btnRepeatedCharge, state && state->acc_status == FIRST_CHARGE_STATE_GET);
}

void FirstChargeUI::claimOrRecharge() {
    if (status() != FIRST_CHARGE_STATE_GET) return master().openRechargeUI();
    asked_ = true;
    auto* best = findIn(awards_, ChargeAward::swordsPlace, &ChargeAward::best);
    // Noted now, since the page and its awards may have changed once the answer is dealt with; 0
    // means that there is nothing to present, as for the daily gifts.
    presented_ = isDaily() || !best ? 0 : best->item_id;
    network().sendMsg(CS_GET_CHARGE_AWARD{page_});
}

// ---- changes while it is open

void FirstChargeUI::onRefresh(const Event::FirstChargeRefresh&) {
    // A status of GOT alone isn't enough: it also arrives with refreshes that no claim from this
    // page has caused.
    bool isClaimed = asked_ && status() == FIRST_CHARGE_STATE_GOT;
    fadesIn_ = FirstCharge::firstChargeIconPhase() != FIRST_CHARGE_ICON_OVER;
    if (isClaimed) {
        asked_ = false;
        flyToBag(cells_);  // before the redraw, which may turn to the other page
    }
    // Taken out on each refresh, whatever its cause, so that an old claim can't start a
    // presentation later.
    int presented = std::exchange(presented_, 0);
    if (isClaimed && presented && !uiManager().isUIOpened(Screen::FunctionNoticeFinishUI)) {
        // The window is only hidden, not closed, so it goes on listening, and onPresentationEnd()
        // makes up for the choice of page and the redraw that are skipped here.
        setVisible(false);
        return FuncNotice::openFunctionNoticeFinishUI({.showId = presented});
    }
    choosePage();
    redraw();
}

void FirstChargeUI::onPresentationEnd() {
    setVisible(true);
    choosePage();
    redraw();
}

// If the window is closed during a presentation, the hiding must not last into its next showing.
void FirstChargeUI::onHide() { setVisible(true); }
