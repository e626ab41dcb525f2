/*
 * Presents a result as a chain of timed steps: the banner lands, the title unfolds, then the
 * experience or the award cells appear, and at last one group of buttons. Each step starts the
 * next, so onShow first has to hide and reset what an earlier result left behind. A tap and the
 * countdown both end in claim(), which lets only the first through for each result. After that,
 * timers close the screen.
 */
#include "modules/dup/result/DupSuccessUI.h"

#include "config/ItemDefine.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/dialogs/LeaveQuestion.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Motions.h"
#include "core/ui/ScrollNumLabel.h"
#include "core/utils/SharedTexts.h"
#include "modules/dup/DupLogic.h"
#include "modules/dup/DupTeam.h"
#include "modules/dup/ui/AwardCells.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/model/util/MapTypeUtil.h"

static constexpr int textTake = 86301, textLeaveRun = 65020, textGoOn = 70379;
static constexpr int textGoesOnIn = 70359;
static constexpr int textSweptAdvance = 69924, textSweptStory = 69928, textSweptWaves = 70121, textSweptFloors = 70173;
static constexpr int textPassedWave = 70117, textPassedWaves = 70175, textStrongEnough = 111100, textTooWeak = 111101;

static constexpr int successEffect = 34071;
static constexpr float WinScale = 3, bannerSeconds = 0.25f, titleSeconds = 0.1f;
static constexpr float AwardItemScale = 1.8f, cellSeconds = 0.18f;
static constexpr double AwardMaxTime = 0.25, AwardDecrease = 0.015, AwardMinTime = 0.08;  // seconds between two cells
static constexpr double secondsToButtons = 0.5, secondsOfFlight = 0.6, secondsForNextFloor = 5;
static constexpr std::size_t maxInOneRow = 5;

void DupSuccessUI::build() {
    get->setString(lang(textTake));
    leave->setString(lang(textLeaveRun));
    next->setString(lang(textGoOn));
    get->onClick = leave->onClick = exit->onClick = [this] { claimAndLeave(secondsOfFlight); };
    next->onClick = [this] { goOn(); };
    // Lets the words on the banner fade in together with it.
    win->setCascadeOpacityEnabled(true);
    rotate(*winSP, 2);
}

void DupSuccessUI::onShow(const DupResult& result) {
    constexpr int textLeave = 68003;
    closeTips(leaveQuestion);  // the player may have asked to leave after the last hit
    result_ = result;
    awards_ = listResultAwards(result);
    // These point to the grids of the previous result, which must not fly to the bag again.
    cells_.clear();
    isClaimed_ = false;
    for (Control* part :
         std::initializer_list<Control*>{getGroup.get(), continueGroup.get(), exitGroup.get(), EXP.get(), fight1.get(),
                                         fight2.get(), bigItemList.get(), smallItemList.get(), smallItemList2.get()}) {
        part->setVisible(false);
    }
    exit->setString(lang(isFight() ? textLeave : texts::ok));
    audioEngineManager().stopAllEffects();
    audioEngineManager().playEffect(Sound::DupSuccess);
    listen<Event::Disconnect>([this](auto&) {
        // Only a tower floor with its awards unclaimed and a next floor to offer is continued
        // after the reconnect. After a claim, goOn or claimAndLeave has already decided what
        // follows.
        bool goesOn = !isClaimed_ && result_.kind == DupType::STRESS && offersNext();
        if (goesOn) Dup::goToNextFloorAfterReconnect(result_.dupId);
        closeUI();
    });
    showTitle();
    playWin();
}

// ---- the presentation

static std::string titleLine(const DupResult& result) {
    if (result.mode == DupResult::Mode::fight) {
        if (result.kind != DupType::EXP) return "";
        // A run entered at wave 4 that ended at wave 9 reads 4~9. If both are the same, the text
        // for a single wave is used.
        int first = dupInfo().expDupInfo.enterWave;
        if (first == result.wave) return lang(textPassedWave, first);
        return lang(textPassedWaves, std::to_string(first) + "~" + std::to_string(result.wave));
    }
    const DupRow* row = conf::duplicate().find(result.dupId);
    if (isAdvanceKind(result.kind)) return lang(textSweptAdvance, row ? row->name : "");
    if (result.kind == DupType::STORY) return lang(textSweptStory, row ? row->name : "");
    return lang(result.kind == DupType::STRESS ? textSweptFloors : textSweptWaves, result.wave);
}

// False for nearly every run in waves, because it goes on until a wave is too strong for the player.
static bool hasPassedAll(const DupResult& result) {
    const DupRow* row = conf::duplicate().find(result.dupId);
    bool isInWaves = result.kind == DupType::EXP || result.kind == DupType::GuildDup;
    // With 10 missions, wave 10 counts as all passed and wave 9 does not. A dungeon without a row
    // counts as passed, so it gets the words for a win.
    return !isInWaves || !row || result.wave >= std::ssize(row->mission_list);
}

void DupSuccessUI::showTitle() {
    winWords->setSpriteFrameByName(!isFight() || hasPassedAll(result_) ? "dup.win" : "dup.over");
    wipeTxt->setString(titleLine(result_));
    expTitle->setVisible(result_.kind == DupType::EXP);
    awardTitle->setVisible(result_.kind != DupType::EXP);
    title->stopAllActions();
    // Almost folded up, until unfoldTitle stretches it to its full width.
    title->setScaleX(0.01f);
}

void DupSuccessUI::playWin() {
    using namespace engine;
    winSP->setVisible(false);
    win->stopAllActions();
    win->setScale(WinScale);
    win->setOpacity(0);
    // Shrinks from 3 to 0.9 while fading in, then springs back to 1.
    win->runAction(sequence(together(scaleTo(bannerSeconds, 0.9f), fadeTo(bannerSeconds, 255)), scaleTo(0.1f, 1)));
    after(bannerSeconds, [this] {
        // The picture appears when the effect has ended, but the title does not wait for that.
        createEffect(*bg05, successEffect, "successEffect", Loop::no, [this] { winSP->setVisible(true); });
        unfoldTitle();
    });
}

void DupSuccessUI::unfoldTitle() {
    title->runAction(engine::scaleTo(titleSeconds, 1));
    after(titleSeconds, [this] {
        if (result_.kind == DupType::EXP) showExperience();
        else showAwardCells();
    });
}

// Also shows whether the player has the power for the next wave.
void DupSuccessUI::showExperience() {
    // Only the first group is searched for experience. If there is none, the number is 0.
    Awards first = result_.awards.empty() ? Awards() : result_.awards.front().awardItem;
    auto* exp = findIn(first, EXP_ITEM_TID, &Award::itemTId);
    EXP->setVisible(true);
    // The label is made at the first showing and found by its name at later ones, so they don't
    // pile up.
    if (!EXP->getChild("number")) {
        createScrollNumLabel("exp06", *EXP, EXP->getChild("EXP06")->getPosition())->setName("number");
    }
    auto& number = *EXP->getChild<ScrollNumLabel>("number");
    number.setString(exp ? exp->cnt : 0);

    const DupRow* row = conf::duplicate().find(result_.dupId);
    // The wave counts from 1 and the list from 0, so the wave just passed is the index of the
    // next: after wave 3, index 3 is the fourth. After the last wave there is no next one, and
    // both hints stay hidden.
    if (row && result_.wave >= 1 && result_.wave < std::ssize(row->mission_list)) {
        // If the next wave asks for 5000 and the player has 4200, 800 are missing and the second
        // hint shows. At 0 or less the first one does.
        std::int64_t missing = row->mission_list[std::size_t(result_.wave)].fight - master().attributes().fight;
        fight1->setVisible(missing <= 0);
        fight2->setVisible(missing > 0);
        strongText->setString(lang(textStrongEnough));
        weakText->setString(lang(textTooWeak));
        missingPower->setString(std::max<std::int64_t>(0, missing));
    }
    showBtn();
}

static double revealTime(std::size_t place) {
    double time = 0;
    // Adds up the gaps, which shrink from cell to cell: the first three appear after 0.25, 0.485
    // and 0.705 seconds. From the thirteenth on, the gap stays at 0.08.
    for (std::size_t i = 0; i <= place; ++i) time += std::max(AwardMinTime, AwardMaxTime - AwardDecrease * double(i));
    return time;
}

// Widens the row: a day's floors of the tower may give more kinds of items than usually fit.
static void makeRoom(ListView& row, int cells) {
    constexpr float usual = 760, max = 1260;
    Size size = row.getContentSize();
    float width = std::clamp(row.model()->width * float(cells), usual, max);
    // Keeps the middle of the row in place whatever its anchor. With the anchor at the left edge,
    // growing from 760 to 1050 moves it by 145 to the left. It starts from the current size, so
    // repeated calls don't make the row drift.
    row.setPositionX(row.getPositionX() + (size.width - width) * (0.5f - row.getAnchorPoint().x));
    row.setContentSize({width, size.height});
}

void DupSuccessUI::showAwardCells() {
    // Without this, size() - 1 below would wrap around to a huge number.
    if (awards_.empty()) return showBtn();
    if (awards_.size() <= maxInOneRow) {
        showAwardRow(*bigItemList, int(awards_.size()), 0);
    } else {
        // The first row takes the odd one: 7 awards make rows of 4 and 3. The second row still
        // gets 4 places, so that the cells of both line up.
        std::size_t half = (awards_.size() + 1) / 2;
        makeRoom(*smallItemList, int(half));
        makeRoom(*smallItemList2, int(half));
        showAwardRow(*smallItemList, int(half), 0);
        showAwardRow(*smallItemList2, int(half), half);
    }
    after(revealTime(awards_.size() - 1) + secondsToButtons, [this] { showBtn(); });
}

static const char* badgeOf(const ResultAward& award) {
    // A cell has room for one badge, so the kind of award goes before better gear.
    if (award.awardType == DupAwardType::firstPass) return "qk.type.shoutongjiangli";
    if (award.awardType == DupAwardType::extra) return "qk.type.ewaijiangli";
    return award.isBetterGear ? "qk.type.gaojiezhuangbei" : nullptr;
}

void DupSuccessUI::showAwardRow(ListView& row, int cells, std::size_t first) {
    struct Cell : Bound {
        Child<Control> body{this, "body"};
        Child<ItemGrid> iconNode{this, "body/iconNode"};
        Child<Image> badge{this, "body/badge"};
    };
    row.setVisible(true);
    spreadItems(row, cells);
    std::size_t place = first;
    for (const Ref<DisplayObject>& item : row.getItems()) {
        Cell& cell = rowOf<Cell>(*item);
        // Hidden before the check for the end, so that a place without an award stays empty.
        cell.body->setVisible(false);
        if (place == awards_.size()) break;
        const ResultAward& award = awards_[place];
        cell.iconNode->show(award);
        cell.badge->setVisible(badgeOf(award));
        if (badgeOf(award)) cell.badge->setSpriteFrameByName(badgeOf(award));
        cells_.push_back(cell.iconNode.get());
        // The place counts on across both rows, so the second row begins to appear when the first
        // is complete.
        after(revealTime(place++), [&cell] {
            cell.body->setVisible(true);
            cell.body->setScale(AwardItemScale);
            cell.body->runAction(engine::scaleTo(cellSeconds, 1));
        });
    }
}

bool DupSuccessUI::offersNext() const {
    if (!isFight()) return false;
    if (result_.kind == DupType::MATCH) return Dup::checkStamina() && !Dup::hasPassedQuestDungeon();
    const DupPressureRow* floor = conf::dup_pressure().find(result_.dupId);
    // There is no way on from the last floor, whose next_id is 0, nor from a guided run.
    if (result_.kind != DupType::STRESS || !floor || floor->next_id == 0 || dupInfo().isGuideDup) return false;
    return master().attributes().level >= conf::duplicate().at(floor->next_id).enter_lev;
}

void DupSuccessUI::showBtn() {
    // From here on the result counts as seen. A connection lost earlier, during the presentation,
    // leaves the awards to be shown later.
    Dup::awaitClaim(result_);
    bool isAdvance = isAdvanceKind(result_.kind);
    if (isAdvance && !config().IsBanshu && !(isFight() && dupInfo().isGuideDup)) getGroup->setVisible(true);
    else if (offersNext()) continueGroup->setVisible(true);
    else exitGroup->setVisible(true);
    setCountdown(*this, isAdvance ? DupDefine::AdvanceDupCDTimes : DupDefine::ExpDupCDTimes,
                 [this](int left) { countDown(left); });
}

void DupSuccessUI::countDown(int left) {
    // The countdown goes on after a claim. Without this, its end would close the screen while goOn
    // is still waiting for the next floor.
    if (isClaimed_) return;
    continueTime->setString(lang(textGoesOnIn, left));
    getTime->setString(lang(texts::closesIn, left));
    exitTime->setString(lang(texts::closesIn, left));
    if (left > 0) return;
    // Nobody has tapped, so it leaves after 0.1 seconds and doesn't wait for the flight of the
    // items.
    if (!continueGroup->isVisible()) return claimAndLeave(0.1);
    goOn();
    after(0.1, [this] { closeUI(); });
}

// ---- the player's choice

bool DupSuccessUI::claim() {
    if (isClaimed_) return false;
    // Set before anything else happens, so a second tap during the delay neither claims nor leaves
    // again.
    isClaimed_ = true;
    Dup::claimResult(result_);
    flyToBag(cells_);
    return true;
}

void DupSuccessUI::claimAndLeave(double delay) {
    if (!claim()) return;
    after(delay, [this] {
        // A sweep takes place outside the dungeon, so there is nothing to leave.
        if (isFight()) Dup::dupExit();
        closeUI();
    });
}

// In the tower, the change of map closes this screen. If none comes, the screen closes after a while.
void DupSuccessUI::goOn() {
    if (!claim()) return;
    if (result_.kind == DupType::MATCH) {
        Dup::goToNextTeamRun();
        return after(0.1, [this] { closeUI(); });
    }
    Dup::goToNextFloor(result_.dupId);
    after(secondsForNextFloor, [this] { closeUI(); });
}
