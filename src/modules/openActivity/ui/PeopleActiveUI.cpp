/*
 * Shows the day's stages of a growth line, each of which needs a certain number of players who
 * have reached it. For each stage awardOf picks one award, and refresh turns it into a row with
 * its state, its claim and a way to go on. The first award of a stage leads to the line's own
 * window, the later ones to a recharge. No stages are filled in until the numbers of players are
 * known.
 */
#include "modules/openActivity/ui/PeopleActiveUI.h"

#include "config/AwardRow.h"
#include "core/dialogs/TipsUI.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/Award.h"
#include "modules/master/Master.h"
#include "modules/mount/MountLogic.h"
#include "modules/openActivity/ui/RewardRow.h"

static constexpr int textStage = 50404, textRecharge = 50406, textAskRecharge = 50408, textYes = 50409, textGo = 50407,
                     textHasClimbed = 50147004, textHasRecharged = 50147005;

void PeopleActiveUI::build() {
    header_.bind(*top, "top");
    listen<Event::PeopleActiveRefresh>(&PeopleActiveUI::refresh);
}

void PeopleActiveUI::onShow() {
    refresh();
    items->jumpToTop();
}

static void askToRecharge() {
    showTips(windowInFront, {.text = lang(textAskRecharge), .title = lang(texts::hint), .confirm = [] {
        master().openRechargeUI();
    }, .yes = lang(textYes), .no = lang(texts::cancel)});
}

// The stage's first award that isn't taken. If all are, its final one.
static const StageAward* awardOf(const UpSevenDayStageRow& stage, const OpenActivityInfo& info) {
    // Stays null for a stage without awards, which refresh then leaves out.
    const StageAward* shown = nullptr;
    for (const StageAward& award : stage.index) {
        shown = &award;
        if (info.peopleAward(award.sort) != REWARD_STATE_GOT) break;
    }
    return shown;
}

void PeopleActiveUI::refresh() {
    const OpenActivityInfo& info = openActivityInfo();
    int day = info.getOpenOrMergeDay();
    // Without stages for the following day there is no next line, and the header gets an empty
    // name.
    const UpSevenDayRow *today = info.week().stagesOf(day), *next = info.week().stagesOf(day + 1);
    header_.show(*this, day, next ? MountLogic::getStrByType(MountType(next->type)) : "");
    // The header is already shown here, so it appears even while the list has to wait.
    if (!info.people || !today) return;

    auto line = MountType(today->type);
    std::vector<ClaimOffer> offers;
    for (int id : today->stage) {
        const UpSevenDayStageRow& stage = info.week().stage(id);
        const StageAward* award = awardOf(stage, info);
        if (!award) continue;
        // Compares addresses, since award points into stage.index: only its first element is free
        // of the recharge.
        bool asksForRecharge = award != &stage.index.front();
        offers.push_back({.id = id,
                          .claim = claimOf(info.peopleAward(award->sort)),
                          .awards = conf::awardsOf(award->award),
                          .take = [sort = award->sort] { network().sendMsg(CS_UP_7DAY_AWARD{sort}); },
                          .go = asksForRecharge ? Call<void()>(askToRecharge)
                                                : Call<void()>([line] { MountLogic::openMountUI(line); })});
    }
    fillClaims<RewardRow>(*items, readyFirst(std::move(offers)),
                          [&info, line, first = today->stage.front()](RewardRow& row, const ClaimOffer& offer) {
        const UpSevenDayStageRow& stage = info.week().stage(offer.id);
        // reached counts the stages of the day from 1, so their ids have to follow one another:
        // with 11 as the first, 13 is the third.
        int reached = info.people->reached(offer.id - first + 1);
        const char* colour = reached >= stage.people ? "<font color='#00ff00'>" : "<font color='#ff0000'>";
        int bigStep = MountDefine::getBigStepByStep(stage.num);
        bool asksForRecharge = info.peopleAward(stage.index.front().sort) == REWARD_STATE_GOT;
        std::string others = lang(textStage, MountLogic::getStrByType(line), bigStep, stage.people, colour, reached,
                                  stage.people, "</font>");
        std::string himself = asksForRecharge ? lang(textHasRecharged) : lang(textHasClimbed, bigStep);
        row.desc->setString(others + "<br/>" + himself);
        row.goTo->setString(lang(asksForRecharge ? textRecharge : textGo));
    });
}
