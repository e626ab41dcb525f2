/*
 * Shows the members of the player's team and leads them into the run. refresh() runs when the
 * panel opens and at each event about the team: it takes a copy of the list, derives isCaptain_
 * and isReady_, and redraws the places and buttons from them. The buttons for readiness only send
 * requests, so the display changes with the next event. When the team is full and everybody is
 * ready, a countdown starts and ends in a request to join; secondsToStart_ has a value only while
 * it runs.
 */
#include "modules/dup/team/DupMultiPlayerTeamInfoUI.h"

#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/utils/ColorText.h"
#include "core/utils/Common.h"
#include "modules/dup/DupLogic.h"
#include "modules/dup/team/DupMultiPlayerListUI.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/view/FigurePortrait.h"

static constexpr int textMyTeam = 130610, textBegin = 130611, textCancel = 130612, textReady = 130613;
static constexpr int textRecruit = 130614, textQuit = 130615, textCaptain = 130616;
static constexpr int textMatesBringFame = 70336, textCost = 70393, textBeginsIn = 70386;
static constexpr int textBeginWithFewer = 70325, textBeginUnready = 70338, textSendAway = 70180;
static constexpr int secondsToBegin = 10, secondsTooLateToStay = 3;
static constexpr float figureScale = 0.5f;

namespace {

struct MatePlace : Bound {
    Child<Control> powerInfo{this, "powerInfo"}, modelNode{this, "modelNode"};
    Child<Control> player{this, "player"};  // a tap on it dismisses the mate
    Child<DisplayObject> ready{this, "powerInfo/ready"}, captain{this, "powerInfo/captain"};
    Child<Label> lvltxt{this, "powerInfo/lvltxt"}, matename{this, "powerInfo/matename"};
    Child<Label> powerNum{this, "powerInfo/powerNum"}, captaintxt{this, "powerInfo/captain/captaintxt"};
    Child<Button> add{this, "add"};
    std::optional<std::pair<std::int64_t, std::int64_t>> worn;  // the clothes and weapon of the shown figure

    void show(const DupTeamMember& member) {
        // The captain has a mark of his own, so he never shows as ready.
        ready->setVisible(member.isReady == 1 && member.isLeader != 1);
        captain->setVisible(member.isLeader == 1);
        captaintxt->setString(lang(textCaptain));
        lvltxt->setString(lang(Dup::textFromLevel, member.playerLv));
        showShortened(*matename, Common::stripServerName(member.playerName));
        powerNum->setString(member.power);
        // The figure is built again only if the clothes or the weapon changed; a new level just
        // changes the labels. An empty `worn` equals no pair, so the first call always builds one.
        if (worn == std::pair(member.playerDressId, member.playerArmId)) return;
        worn = {member.playerDressId, member.playerArmId};
        modelNode->removeAllChildren();
        auto figure = modelNode->add(createFigurePortrait());
        figure->updateFigure(member.playerDressId, member.playerArmId);
        figure->setScale(figureScale);
        figure->setAnchorPoint({0.5f, 0});
        figure->setPosition(modelNode->bottomInner());
    }

    // Without the reset, the next mate in the same clothes would match `worn` and get no figure.
    void clear() {
        worn.reset();
        modelNode->removeAllChildren();
    }
};

}

static bool isSelf(const DupTeamMember& member) { return member.playerId == master().attributes().playerId; }

void DupMultiPlayerTeamInfoUI::build() {
    auto write = [this](const char* label, std::string text) { find<Label>(label)->setString(text); };
    write("titletxt", lang(textMyTeam));
    write("cuetxt", lang(textMatesBringFame));
    write("timestxt", lang(textCost, Dup::getStaminaCost()));
    fight->setString(lang(textBegin));
    ready->setString(lang(textReady));
    cancelReady->setString(lang(textCancel));
    broadcast->setString(lang(textRecruit));
    quit->setString(lang(textQuit));

    fight->onClick = [this] { begin(); };
    ready->onClick = [] { Dup::SendMutilPlayerDupReadyState(true); };
    cancelReady->onClick = [this] {
        // Cleared before the request, or the next refresh() would make the player ready again.
        isAutoReady_ = false;
        Dup::SendMutilPlayerDupReadyState(false);
    };
    broadcast->onClick = [this] { uiManager().openUI(Screen::dupRecruitChannelUI, dupId_); };
    quit->onClick = [] {
        // Lets the list of teams untick "auto-join" when it opens next.
        Dup::mustUntickAutoJoin() = true;
        Dup::RequsetMutilPlayerDupExitTeam();
    };
    helper->onClick = [this] { showTeamRules(*helper); };
}

void DupMultiPlayerTeamInfoUI::onShow(const OwnTeam& team) {
    dupId_ = team.dupId;
    isAutoReady_ = team.isAutoReady;
    listen<Event::RefreshMyDupTeamInfo>(&DupMultiPlayerTeamInfoUI::refresh);
    listen(&DupMultiPlayerTeamInfoUI::onMapChangeBegin);
    refresh();
}

void DupMultiPlayerTeamInfoUI::onHide() {
    // Forgets the members, so tellWhoHasLeft() doesn't compare them with those of another team
    // later.
    members_.clear();
    stopCountdown();
    // A player who isn't ready leaves the team by closing the panel, as long as
    // isShowMatchingState() holds; one who is ready stays in it.
    if (!isReady_ && dupInfo().isShowMatchingState()) Dup::RequsetMutilPlayerDupExitTeam();
}

// ---- the members

// The server's copy of the player may be outdated; the client's own data are right.
static void correctOwnEntry(DupTeamMember& own) {
    const PlayerData& data = master().attributes();
    // `listed` consists of references into the entry, so the assignment below writes all four
    // values into it. The panel thus shows the right data at once, and the server is told only if
    // something differed.
    auto listed = std::tie(own.playerDressId, own.playerArmId, own.playerLv, own.power);
    auto actual = std::tuple(data.dressId, data.armsFigure, int(data.level), data.fight);
    if (listed == actual) return;
    listed = actual;
    network().sendMsg(CS_MUTILDUP_REFRESH_DATA{});
}

void DupMultiPlayerTeamInfoUI::refresh() {
    std::vector<DupTeamMember> members = dupInfo().multiDupTeamPlayerList;
    auto* own = findIf(members, isSelf);
    if (!own) return;  // the lobby will show the list of teams next
    correctOwnEntry(*own);
    isCaptain_ = dupInfo().isDupMultiLeader();
    isReady_ = own->isReady == 1;
    // Must come before members_ is replaced, because it compares the old members with the new
    // list.
    tellWhoHasLeft();
    members_ = std::move(members);
    for (int number = 1; number <= dupTeamSize; ++number) showPlace(number);
    showButtons();

    // The captain isn't made ready here. For the others the request is repeated at each refresh
    // until the list shows them as ready.
    if (!isCaptain_ && !isReady_ && isAutoReady_) Dup::SendMutilPlayerDupReadyState(true);
    if (!isFullPlayer() || !isAllReady()) stopCountdown();
    else if (!secondsToStart_) setCountdown(*this, secondsToBegin, [this](int left) { countToBegin(left); });
}

void DupMultiPlayerTeamInfoUI::tellWhoHasLeft() {
    const std::vector<DupTeamMember>& now = dupInfo().multiDupTeamPlayerList;
    // Somebody is reported only when the team has shrunk.
    if (now.size() >= members_.size() || now.size() <= 1) return;  // a player who is alone now isn't told
    for (const DupTeamMember& before : members_) {
        bool hasLeft = !contains(now, before.playerId, &DupTeamMember::playerId);
        if (hasLeft && !isSelf(before)) Dup::sayHasLeftTeam(before.playerName);
    }
}

void DupMultiPlayerTeamInfoUI::showPlace(int number) {
    MatePlace& place = rowOf<MatePlace>(*middle->getChild("mate" + std::to_string(number)));
    // Places are numbered from 1. With two members, number 3 gives a null pointer, and the place
    // shows at most the button for an invitation.
    const DupTeamMember* member = number <= std::ssize(members_) ? &members_[std::size_t(number - 1)] : nullptr;
    place.powerInfo->setVisible(member);
    place.player->setVisible(member && isCaptain_ && !isSelf(*member));
    place.add->setVisible(!member && isCaptain_);
    place.add->onClick = [this] { uiManager().openUI(Screen::DupMultiPlayerInviteUI, dupId_); };
    if (!member) return place.clear();
    place.show(*member);
    // Id and name are copied, because the next refresh() replaces members_ and `member` would
    // dangle. isThere() reads the current list each time it is called.
    onTap(*place.player, [id = member->playerId, name = Common::stripServerName(member->playerName)] {
        auto isThere = [id] { return contains(dupInfo().multiDupTeamPlayerList, id, &DupTeamMember::playerId); };
        Dup::ask(richLang(textSendAway, name), isThere, [id] { Dup::RequsetMutilPlayerDupKick(id); });
    });
}

// Exactly one of the three buttons is visible: the captain sees `fight`, the others either `ready`
// or `cancelReady`. Recruiting makes no sense for a full team.
void DupMultiPlayerTeamInfoUI::showButtons() {
    fight->setVisible(isCaptain_);
    ready->setVisible(!isCaptain_ && !isReady_);
    cancelReady->setVisible(!isCaptain_ && isReady_);
    if (isFullPlayer()) disable(*broadcast);
    else enable(*broadcast);
}

// ---- the start

bool DupMultiPlayerTeamInfoUI::isAllReady() const {
    // Includes the captain's own entry. An empty list also gives true, so the countdown asks
    // isFullPlayer() as well.
    return std::ranges::all_of(members_, [](const DupTeamMember& member) { return member.isReady == 1; });
}

// Runs for every member, not just the captain, so each client sends its own request at zero. The
// value is cleared before that, as the count is over.
void DupMultiPlayerTeamInfoUI::countToBegin(int left) {
    secondsToStart_ = left;
    autoFight->setVisible(left > 0);
    autoFight->setString(lang(textBeginsIn, left));
    if (left > 0) return;
    secondsToStart_.reset();
    if (!Dup::CheckInMultiDup()) Dup::RequsetJoinDup(dupId_);
}

// The `::` is needed to reach the free function, which this method's name hides. Clearing
// secondsToStart_ lets refresh() start a new count later.
void DupMultiPlayerTeamInfoUI::stopCountdown() {
    ::stopCountdown(*this);
    secondsToStart_.reset();
    autoFight->setVisible(false);
}

// Reads the shared list and not members_, so it needs no panel. The pair changes if somebody
// joins, leaves or changes his readiness, for example from (2, false) to (2, true).
static std::pair<std::size_t, bool> sizeAndReadiness() {
    const std::vector<DupTeamMember>& team = dupInfo().multiDupTeamPlayerList;
    return {team.size(), std::ranges::all_of(team, [](const DupTeamMember& one) { return one.isReady == 1; })};
}

void DupMultiPlayerTeamInfoUI::begin() {
    auto apply = [dupId = dupId_] { Dup::RequsetJoinDup(dupId); };
    // Only a full and ready team starts without a question. If somebody isn't ready, the question
    // is about that, even if places are free too.
    if (isFullPlayer() && isAllReady()) apply();
    else Dup::ask(lang(isAllReady() ? textBeginWithFewer : textBeginUnready), sizeAndReadiness, apply);
}

// A walk to another map in the last seconds wouldn't be over when the run starts, so the player leaves the team.
void DupMultiPlayerTeamInfoUI::onMapChangeBegin(const Event::MapChangeBegin& change) {
    // Only a walk between two normal maps counts, so the change into a dungeon doesn't make him
    // leave. With a limit of three he leaves at 2 or 1 seconds left, but not at 3.
    bool walksOn = change.mapType == BattleDefine::MAP_TYPE_NORMAL && change.oldMapType == change.mapType;
    if (walksOn && secondsToStart_ && *secondsToStart_ < secondsTooLateToStay) Dup::ExitMultiDupTeam();
}
