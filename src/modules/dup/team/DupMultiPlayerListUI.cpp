/*
 * Lists the teams of one dungeon and turns taps, or a countdown, into requests to join or create
 * one. onShow() resets the state, subscribes to the events and asks for the list, then again every
 * few seconds; showTeams() redraws the rows whenever a refresh event arrives. The automatic way
 * runs from countToAutoJoin() through joinAutomatically() to quickJoin(), the same method that the
 * button uses. isAutoJoining_ tells onJoinFailed() which of the two ways has failed.
 */
#include "modules/dup/team/DupMultiPlayerListUI.h"

#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "modules/dup/DupLogic.h"
#include "modules/master/Master.h"
#include "modules/settings/Settings.h"

static constexpr int textTeams = 70313, textCreate = 70308, textQuickJoin = 130335, textAutoReady = 130607;
static constexpr int textNoTeam = 130608, textJoin = 130609, textRules = 70392, textJoinsIn = 70178;
static constexpr int textLackOfStamina = 70397;
static constexpr int textRulesTitle = 70321, textRulesOfTeams = 70378;
static constexpr int secondsToAutoJoin = 15, secondsBetweenLists = 6;

void showTeamRules(DisplayObject& anchor) { showHelp(lang(textRulesTitle), lang(textRulesOfTeams), &anchor); }

void DupMultiPlayerListUI::build() {
    getChild<Label>("titletxt")->setString(lang(textTeams));
    none->setString(lang(textNoTeam));
    timestxt->setString(lang(textRules));
    setup->setString(lang(textCreate));
    quickjoin->setString(lang(textQuickJoin));
    autoFight->label()->setString(lang(textAutoReady));
    autoFight->setSelected(true, CheckBox::Tell::nobody);  // on again whenever the lobby opens
    setup->onClick = [this] { createTeam(); };
    quickjoin->onClick = [this] { quickJoin(); };
    help->onClick = [this] { showTeamRules(*help); };
    // Each change of the tick starts the count afresh, and a failure that arrives later is no
    // longer taken for an automatic one.
    autoJoin->onChange = [this](bool) {
        isAutoJoining_ = false;
        countToAutoJoin();
    };
}

void DupMultiPlayerListUI::onShow(int dupId) {
    dupId_ = dupId;
    isAutoJoining_ = isToldOfStamina_ = false;
    // The team panel sets this flag when the player quits a team; otherwise he would soon be put
    // into another one. It is consumed here, so it unticks the box once. The box tells nobody, as
    // the countdown is started below anyway.
    if (std::exchange(Dup::mustUntickAutoJoin(), false)) autoJoin->setSelected(false, CheckBox::Tell::nobody);
    teamList->clearAllItems();
    listen<Event::RefreshMultiPlayerDupTeamList>(&DupMultiPlayerListUI::showTeams);
    listen<Event::JoinTeamFailed>(&DupMultiPlayerListUI::onJoinFailed);
    Dup::listTeamsAnew(dupId);
    every(secondsBetweenLists, [dupId] { Dup::RequsetMutilPlayerDupTeamListInfo(dupId); });
    countToAutoJoin();
}

// Open teams first, then full ones, then those in a run. Larger teams come first in each group, then older ones.
static std::vector<DupTeam> inListOrder(std::vector<DupTeam> teams) {
    // The key sorts upwards: group 0 is open, 1 full, 2 running, and the minus puts larger teams
    // first. Open teams of two and one members get (0, -2) and (0, -1), so the pair leads.
    std::ranges::stable_sort(teams, {}, [](const DupTeam& team) {
        int group = team.isRunning == 1 ? 2 : team.eamerNum == dupTeamSize;
        return std::tuple(group, -std::int64_t(team.eamerNum), team.createTime);
    });
    return teams;
}

void DupMultiPlayerListUI::showTeams() {
    struct Row : Bound {
        Child<Label> nametxt{this, "nametxt"}, leveltxt{this, "leveltxt"}, powerNum{this, "powerNum"};
        Child<Image> headIcon{this, "headIcon"}, full{this, "full"};
        Child<Control> members{this, "members"};
        Child<Button> join{this, "join"};
    };
    none->setVisible(dupInfo().teamList.empty());
    fill(*teamList, inListOrder(dupInfo().teamList), [this](Row& row, const DupTeam& team, int) {
        showShortened(*row.nametxt, team.leaderName);
        row.leveltxt->setString(lang(Dup::textFromLevel, team.leaderLevel));
        row.powerNum->setString(team.leaderPower);
        row.headIcon->setTextureAsync(Settings::getAvatarTextureUrl(team.leaderIcon));
        for (int place = 1; place <= dupTeamSize; ++place) {
            row.members->getChild("palyer" + std::to_string(place))->setVisible(place <= team.eamerNum);
        }
        row.full->setVisible(!Dup::canBeJoined(team));
        // A running team shows "playing" even if it is also full.
        row.full->setSpriteFrameByName(team.isRunning == 1 ? "qk.img.playing" : "qk.img.teamfull");
        row.join->setVisible(Dup::canBeJoined(team));
        row.join->setString(lang(textJoin));
        // The id is copied, because the tap comes long after `team` has gone out of scope.
        row.join->onClick = [this, teamId = team.teamID] {
            if (Dup::hasStaminaOrOffer()) Dup::RequsetMutilPlayerDupApplyJoniTeam(dupId_, teamId);
        };
    }, {.jumpToTop = false});
}

void DupMultiPlayerListUI::createTeam() {
    if (Dup::hasStaminaOrOffer()) Dup::RequsetMutilPlayerDupCreateTeam(dupId_);
}

// Creates a team if quickJoinTeam() returns false. Without stamina neither is tried.
void DupMultiPlayerListUI::quickJoin() {
    if (Dup::hasStaminaOrOffer() && !Dup::quickJoinTeam(dupId_)) Dup::RequsetMutilPlayerDupCreateTeam(dupId_);
}

// Stops the old count first, so two never run at once. If the box isn't ticked, the text stays at
// the full time. At zero it tries to join and counts again, so the attempts go on while the panel
// is open and the box is ticked.
void DupMultiPlayerListUI::countToAutoJoin() {
    stopCountdown(*jionCDTxt);
    jionCDTxt->setString(lang(textJoinsIn, secondsToAutoJoin));
    if (!autoJoin->getSelected()) return;
    setCountdown(*jionCDTxt, secondsToAutoJoin, [this](int left) {
        jionCDTxt->setString(lang(textJoinsIn, left));
        if (left > 0) return;
        joinAutomatically();
        countToAutoJoin();
    });
}

// Never buys stamina: only the player himself may do that.
void DupMultiPlayerListUI::joinAutomatically() {
    // Tells of the lack once, not at each round: the first round without stamina speaks, the next
    // ones are silent, and a round with enough stamina clears the flag. The check comes before
    // quickJoin(), which would otherwise go through hasStaminaOrOffer() without a tap.
    bool lacksStamina = !Dup::checkStamina();
    if (lacksStamina && !isToldOfStamina_) say(textLackOfStamina);
    isToldOfStamina_ = lacksStamina;
    if (lacksStamina) return;
    isAutoJoining_ = true;
    quickJoin();
}

// After a failed tap the player gets a fresh list to choose from. After an automatic attempt he
// gets a team of his own instead, and the tick and the stamina are read only after the wait, since
// both may change during it.
void DupMultiPlayerListUI::onJoinFailed() {
    bool wasByItself = std::exchange(isAutoJoining_, false);
    if (!wasByItself) return Dup::RequsetMutilPlayerDupTeamListInfo(dupId_);
    after(1, [this] {
        bool stillWants = autoJoin->getSelected();
        if (stillWants && Dup::checkStamina()) createTeam();
    });
}
