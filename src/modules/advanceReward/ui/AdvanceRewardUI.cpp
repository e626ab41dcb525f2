/*
 * Shows the awards of one growth line as claimable rows, with the line's current step and a link
 * to its window above them. onShow() stores the kind, and updateShow() turns the kept record into
 * offers and fills the list with them. Taking an award only sends a request; the row changes when
 * the answer has updated the record and its event calls updateShow() again.
 */
#include "modules/advanceReward/ui/AdvanceRewardUI.h"

#include "core/dialogs/InfoTipsUI.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/mount/MountEvents.h"
#include "modules/mount/MountLogic.h"

static constexpr Color takenMarkColor{142, 138, 127}, usualMarkColor{248, 236, 212};

struct AdvanceRewardUI::StepAwardRow : ClaimRow {
    StepAwardRow() : ClaimRow({.glow = effects::goLight}) {}
    Child<Label> desc{this, "desc"};
};

void AdvanceRewardUI::build() {
    constexpr int textLink = 84713, textToLine = 35058, textRules = 6037;
    link->setString(lang(textLink, lang(textToLine)));
    link->adjustTouchBox(20);
    link->touchEnabled = true;
    onTap(*link, [this] { goToLine(); });
    btnHelp->onClick = [this] { showHelp(lang(texts::notice), lang(textRules), btnHelp.get()); };
}

void AdvanceRewardUI::onShow(int kind) {
    kind_ = kind;
    listen<Event::AdvanceAwardUpdate, Event::MountUIStepChange, Event::MountRedNotice>(&AdvanceRewardUI::updateShow);
    updateShow();
    // Only opening the page jumps to the top; updateShow() leaves this out, as it also runs on
    // events while the player reads.
    content->jumpToTop();
}

// "3 阶", or "2 阶 4 星": written as in the growth line's own window.
static std::string nameOfStep(int step) {
    constexpr int textBigStep = 50104002, textWithStars = 50104003;
    // Step 14 gives big step 3 and 1 star. With 0 stars the shorter text is used.
    int stars = MountDefine::getStarByStep(step);
    return lang(stars > 0 ? textWithStars : textBigStep, MountDefine::getBigStepByStep(step), stars);
}

static ClaimOffer offerOf(int kind, const std::string& lineName, const AdvanceAward& award) {
    constexpr int textNotReached = 84712;
    Awards awards = award.awards;
    // Clears the time only in this copy; updateShow() reads the real validTime from the award
    // itself to set the label.
    for (Award& one : awards) one.validTime = 0;  // the row marks temporary awards itself
    // A taken award is sorted out first, so one that isn't claimable here has simply not been
    // reached.
    Claim claim = award.state != 0 ? Claim::taken : AdvanceReward::canTake(award) ? Claim::ready : Claim::notYet;
    return {.id = award.id, .claim = claim, .awards = std::move(awards), .take = [kind, id = award.id] {
        network().sendMsg(CS_LOOP_ACTIVITY_JINJIE{kind, id});
    }, .whyNot = [lineName, step = award.step] { refuse(textNotReached, lineName, nameOfStep(step)); }};
}

void AdvanceRewardUI::updateShow() {
    constexpr int textReached = 84719, textGoal = 84711, textBigStep = 84714;
    const AdvanceLine* line = kept<AdvanceRewardInfo>().getAdvanceAwardDataByType(kind_);
    const MountKind* growth = AdvanceReward::growthLineOf(kind_);
    if (!line || !growth) return;
    std::string name = lang(growth->lineName);
    std::map<int, AdvanceAward> byId;
    std::vector<ClaimOffer> offers;
    for (const AdvanceAward& award : line->awards) {
        byId[award.id] = award;
        offers.push_back(offerOf(kind_, name, award));
    }
    // The offers lack the steps and times of the awards, so the rows find them by id in byId, a
    // copy that doesn't depend on the record.
    fillClaims<StepAwardRow>(*content, std::move(offers), [byId, name](StepAwardRow& row, const ClaimOffer& offer) {
        const AdvanceAward& award = byId.at(offer.id);
        bool taken = offer.claim == Claim::taken;
        std::string goal = nameOfStep(award.step);
        row.desc->setString(taken ? lang(textReached, name, goal)
                                  : lang(textGoal, name, nameOfStep(award.count), goal));
        for (std::size_t i = 0; ItemGrid * cell : row.cells()) {
            // Cells and awards are paired by index, and i moves on only while there are awards
            // left, so further cells get no label.
            bool expires = i < award.awards.size() && award.awards[i++].validTime > 0;
            if (expires) cell->setRightTopLabel(lang(texts::limited), taken ? takenMarkColor : usualMarkColor);
        }
    });
    notice->setString(
        lang(textBigStep, name, MountDefine::getBigStepByStep(MountLogic::getStepByFunTypeStr(growth->sType))));
    // Has to follow setString(), because the link is placed 5 units after the end of the new text.
    link->setPositionX(notice->getPositionX() + notice->getContentSize().width + 5);
}

// Also closes the window that holds this page.
void AdvanceRewardUI::goToLine() {
    const MountKind* growth = AdvanceReward::growthLineOf(kind_);
    // If the line's window doesn't open, the current one stays.
    if (!growth || !MountLogic::openMountUI(growth->sType)) return;
    // Starts at the parent because this page is a Panel too and would otherwise find itself.
    for (Control* above = getParent(); above; above = above->getParent()) {
        if (auto* window = dynamic_cast<Panel*>(above)) return window->closeUI();
    }
}
