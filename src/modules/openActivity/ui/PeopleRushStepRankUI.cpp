#include "modules/openActivity/ui/PeopleRushStepRankUI.h"

#include "modules/item/Award.h"
#include "modules/mount/MountEvents.h"
#include "modules/mount/MountLogic.h"
#include "modules/rank/Rank.h"
#include "qkgame/view/FigurePortrait.h"

static constexpr int textRanks = 50415, textOwn = 100367, textFirst = 30109001, textLeaderboard = 50417;

static const StepRaceRow* raceOfToday(int tier = 1) {
    return OpenActivityInfo::week().race(OpenActivityInfo::getOpenOrMergeDay(), tier);
}

static MountType lineOfToday() { return MountType(raceOfToday()->type); }

void PeopleRushStepRankUI::build() {
    header_.bind(*top, "top");
    own_.bind(*item4, "item4");
    for (Control* item : {item2.get(), item3.get()}) {
        dynamic_cast<Button&>(*item->getChild("goto")).onClick = [this] { openLine(); };
    }
    openrank->setString(lang(textLeaderboard));
    openrank->onClick = [] {
        auto kind = std::ranges::find(RankDefine::RANK_LIST, lineOfToday(), &RankKind::line);
        if (kind != std::end(RankDefine::RANK_LIST)) RankInterface::openRankPanel(kind->view);
    };
    listen<Event::StepRaceRefresh, Event::MountUIStepChange, Event::MountUIRefresh>(
        &PeopleRushStepRankUI::showOwnAward);
    listen(&PeopleRushStepRankUI::onTop);
}

void PeopleRushStepRankUI::openLine() { MountLogic::openMountUI(lineOfToday()); }

void PeopleRushStepRankUI::onShow() {
    if (!raceOfToday()) return;
    refresh();
    network().sendMsg(CS_KAIFU_RANK_TOP{});
}

void PeopleRushStepRankUI::refresh() {
    int day = OpenActivityInfo::getOpenOrMergeDay();
    if (std::exchange(day_, day) != day) {  // another line's leader
        firstname->setString("");
        model->removeAllChildren();
        figure_ = nullptr;
    }
    const StepRaceRow* next = OpenActivityInfo::week().race(day + 1);
    header_.show(*this, day, next ? MountLogic::getStrByType(MountType(next->type)) : "");
    firstflag->setString(lang(textFirst, MountLogic::getStrByType(lineOfToday())));
    for (int tier = 1; tier <= StepRaceRow::tiers; ++tier) showTier(tier);
    showOwnAward();
}

void PeopleRushStepRankUI::showTier(int tier) {
    const StepRaceRow* race = raceOfToday(tier);
    Control& item = tier == 1 ? *item1 : tier == 2 ? *item2 : *item3;
    item.setVisible(race);
    if (!race) return;
    showIn(cellsOf(item, "good"), toAwards(race->award));
    if (tier == 1) return;
    auto& desc = dynamic_cast<Label&>(*item.getChild("desc1"));
    desc.setString(lang(textRanks, MountLogic::getStrByType(lineOfToday()), race->ranking_max, race->ranking_min));
}

void PeopleRushStepRankUI::showOwnAward() {
    const StepRaceRow* race = raceOfToday();
    if (!race) return;
    const OpenActivityInfo& info = moduleInfo<OpenActivityInfo>();
    Claim claim = info.isRaceAwardReady() ? Claim::ready : info.isRaceAwardTaken == true ? Claim::taken : Claim::notYet;
    ownDesc->setString(
        lang(textOwn, MountLogic::getStrByType(lineOfToday()), MountDefine::getBigStepByStep(race->stage)));
    own_.show({.id = race->id, .claim = claim, .awards = toAwards(race->stage_award), .take = [] {
        network().sendMsg(CS_KAIFU_RANK_AWARD{});
    }, .go = [this] { openLine(); }});
}

void PeopleRushStepRankUI::onTop(const Event::StepRaceTop& event) {
    if (event.top.name.empty() || event.top.dressId == 0) return;
    firstname->setString(event.top.name);
    if (!figure_) {
        figure_ = model->add(createFigurePortrait());
        figure_->setPosition(model->centerInner());
        figure_->setScale(0.7f);
    }
    figure_->updateFigure(event.top.dressId, event.top.armsId);
}
