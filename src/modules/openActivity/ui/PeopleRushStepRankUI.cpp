/*
 * Shows the day's race on one growth line: up to three award tiers, the leader's name and figure,
 * and the player's own stage award. onShow picks the race into race_, which the other methods
 * read, so the button handlers and showOwnAward do nothing while it is null. The leader comes
 * separately: the page asks the server, and onTop fills in the name and figure from the
 * StepRaceTop event.
 */
#include "modules/openActivity/ui/PeopleRushStepRankUI.h"

#include "modules/funcOpen/Gate.h"
#include "modules/item/Award.h"
#include "modules/mount/MountEvents.h"
#include "modules/mount/MountLogic.h"
#include "modules/rank/Rank.h"
#include "qkgame/view/FigurePortrait.h"

static constexpr int textRanks = 50415, textOwn = 100367, textFirst = 50147006;

static std::string lineOf(const StepRaceRow& race) { return MountLogic::getStrByType(MountType(race.type)); }

static void askForLeader() { network().sendMsg(CS_KAIFU_RANK_TOP{}); }

void PeopleRushStepRankUI::build() {
    constexpr int textRanking = 50417;
    header_.bind(*top, "top");
    own_.bind(*item4, "item4");
    // Only the second and third tiers get a goto handler here; the own award's row passes its own
    // to own_.show.
    for (Control* item : {item2.get(), item3.get()}) {
        item->getChild<Button>("goto")->onClick = [this] { openLine(); };
    }
    openrank->setString(lang(textRanking));
    openrank->onClick = [this] {
        if (!race_) return;
        auto* kind = findIn(RankDefine::RANK_LIST, MountType(race_->type), &RankKind::line);
        if (!kind) return;
        RankInterface::openRankPanel(kind->view);
        // If this growth line isn't open yet, the window shows another ranking, and this message says why.
        Gate().func(MountDefine::kindOf(*kind->line).function).checkOrSay();
    };
    listen<Event::StepRaceRefresh, Event::MountUIStepChange, Event::MountUIRefresh>(
        &PeopleRushStepRankUI::showOwnAward);
    listen(&PeopleRushStepRankUI::onTop);
    listen<Event::MountUIStepChange>([](auto&) { askForLeader(); });  // the player may be the leader now
}

void PeopleRushStepRankUI::openLine() {
    if (race_) MountLogic::openMountUI(MountType(race_->type));
}

void PeopleRushStepRankUI::onShow() {
    int day = OpenActivityInfo::getOpenOrMergeDay();
    const StepRaceRow* race = OpenActivityInfo::week().race(day);
    if (!race) return;
    // Reopening on the same race keeps the leader in view until fresh data comes. figure_ must be
    // reset together with the model's children, or onTop would update a figure that is no longer
    // shown.
    if (race_ != race) {  // each growth line has its own leader
        race_ = race;
        firstname->setString("");
        model->removeAllChildren();
        figure_ = nullptr;
    }
    const StepRaceRow* next = OpenActivityInfo::week().race(day + 1);
    header_.show(*this, day, next ? lineOf(*next) : "");
    firstflag->setString(lang(textFirst, lineOf(*race)));
    for (int tier = 1; tier <= StepRaceRow::tiers; ++tier) showTier(tier, OpenActivityInfo::week().race(day, tier));
    showOwnAward();
    askForLeader();
}

void PeopleRushStepRankUI::showTier(int tier, const StepRaceRow* race) {
    Control& item = tier == 1 ? *item1 : tier == 2 ? *item2 : *item3;
    item.setVisible(race);
    if (!race) return;
    showIn(cellsOf(item, "good"), toAwards(race->award));
    // The first tier has no range of ranks to describe.
    if (tier == 1) return;
    auto& desc = *item.getChild<Label>("desc1");
    desc.setString(lang(textRanks, lineOf(*race_), race->ranking_max, race->ranking_min));
}

void PeopleRushStepRankUI::showOwnAward() {
    if (!race_) return;
    const OpenActivityInfo& info = openActivityInfo();
    // A ready award wins over a taken one, and whatever is neither counts as not yet.
    Claim claim = info.isRaceAwardReady() ? Claim::ready : info.isRaceAwardTaken == true ? Claim::taken : Claim::notYet;
    ownDesc->setString(lang(textOwn, lineOf(*race_), MountDefine::getBigStepByStep(race_->stage)));
    own_.show({.id = race_->id, .claim = claim, .awards = toAwards(race_->stage_award), .take = [] {
        network().sendMsg(CS_KAIFU_RANK_AWARD{});
    }, .go = [this] { openLine(); }});
}

void PeopleRushStepRankUI::onTop(const Event::StepRaceTop& event) {
    // Without a name or a dress there is no leader to draw, so the page stays as it was.
    if (event.top.name.empty() || event.top.dressId == 0) return;
    firstname->setString(event.top.name);
    if (!figure_) {
        figure_ = model->add(createFigurePortrait());
        figure_->setPosition(model->centerInner());
        figure_->setScale(0.7f);
    }
    figure_->updateFigure(event.top.dressId, event.top.armsId);
}
