/*
 * Covers both sides of an invitation to a team. The inviting panel builds its candidates afresh
 * from the friends or the guild whenever the tab, the friends or the team change, and marks those
 * it has invited since it was last shown. The receiving panel works on shown_, a copy of the
 * stored invitations: refusing removes an entry from the copy alone, while agreeing removes it
 * from the stored list as well and asks to join. Each change redraws the whole list.
 */
#include "modules/dup/team/popups/TeamInvitations.h"

#include "core/dialogs/Offline.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/utils/Common.h"
#include "modules/dup/DupTeam.h"
#include "modules/friend/FriendInterface.h"
#include "modules/guild/GuildInfo.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textInvitations = 70314, textFriends = 130604, textGuild = 130603;
static constexpr int textInvite = 70377, textInvited = 70388, textInviteAll = 70318, textInvitationSent = 70387;
static constexpr int textNoFriendThere = 70384, textNoMemberThere = 70383;
static constexpr int textAgree = 130339, textRefuse = 130302, textIgnoreAll = 130601, textHasTeam = 70366;

// Goes by the members known at this moment. The team can fill up while the panel is open, so the
// buttons call this at each tap, before they send anything.
static bool hasRoomOrSay() {
    constexpr int textTeamIsFull = 70357;
    bool hasRoom = dupInfo().multiDupTeamPlayerList.size() < dupTeamSize;
    if (!hasRoom) refuse(textTeamIsFull);
    return hasRoom;
}

void DupMultiPlayerInviteUI::build() {
    find<Label>("title")->setString(lang(textInvitations));
    friendList->setString(lang(textFriends));
    guildList->setString(lang(textGuild));
    inviteAll->setString(lang(textInviteAll));
    // Another tab starts at its top; the other redraws keep the place to which the player has
    // scrolled.
    tablist->onChange = [this](RadioButton&) { showList(true); };
    inviteAll->onClick = [this] {
        // The room is checked once for the whole group, so more players can be invited than there
        // are free places.
        if (!hasRoomOrSay()) return;
        for (const DupTeamMember& one : candidates()) invite(one.playerId);
        showList(false);
    };
}

void DupMultiPlayerInviteUI::onShow(int dupId) {
    const DupRow* row = conf::duplicate().find(dupId);
    // For an unknown dungeon the minimum is 0.
    minLevel_ = row ? row->enter_lev : 0;
    alreadyInviteList_.clear();
    // This draws the first list through tablist->onChange, even if the friends' tab was selected
    // before. The minimum level and the cleared invitations must therefore be set above.
    friendList->setSelected(true, RadioButton::Tell::always);
    listen<Event::FriendListInit>([this](auto&) { showList(false); });
    listen<Event::FriendDataChange>([this](auto&) { showList(false); });
    listen<Event::RefreshMyDupTeamInfo>([this](auto&) { showList(false); });
}

// Players who are online, have the dungeon's level and aren't in the team yet; sorted by level, then by power.
std::vector<DupTeamMember> DupMultiPlayerInviteUI::candidates() const {
    std::vector<DupTeamMember> list;
    if (guildList->getSelected()) {
        for (const GuildMemberVo& one : guildInfo().getMemberList()) {
            if (one.isOnline) list.push_back({one.id, one.name, one.lv, one.fighting});
        }
    } else {
        for (const FriendVo& one : friendInfo().getFriendList()) {
            if (one.isOnLine) list.push_back({one.role_id, one.role_name, int(one.level), one.fight});
        }
    }
    std::erase_if(list, [&](const DupTeamMember& one) {
        return one.playerLv < minLevel_ || one.playerId == master().attributes().playerId ||
               contains(dupInfo().multiDupTeamPlayerList, one.playerId, &DupTeamMember::playerId);
    });
    // Pairs compare the level first and the power only between equal levels: level 60 with power
    // 100 comes before level 59 with power 900.
    std::ranges::stable_sort(list, std::greater(), [](auto& one) { return std::pair(one.playerLv, one.power); });
    return list;
}

void DupMultiPlayerInviteUI::showList(bool jumpToTop) {
    struct Row : Bound {
        Child<Label> nameval{this, "nameval"}, lvlval{this, "lvlval"}, fightval{this, "fightval"};
        Child<DisplayObject> itembg{this, "itembg"};
        Child<Button> invite{this, "invite"};
    };
    std::vector<DupTeamMember> list = candidates();
    auto isInvited = [this](const DupTeamMember& one) { return alreadyInviteList_.contains(one.playerId); };
    emptyNotice->setVisible(list.empty());
    emptyNotice->setString(lang(guildList->getSelected() ? textNoMemberThere : textNoFriendThere));
    // all_of is also true for an empty list, so the button is disabled when there is nobody to
    // invite.
    if (std::ranges::all_of(list, isInvited)) disable(*inviteAll);
    else enable(*inviteAll);

    fill(*playerList, list, [this, isInvited](Row& row, const DupTeamMember& one, int number) {
        row.nameval->setString(Common::stripServerName(one.playerName));
        row.lvlval->setString(one.playerLv);
        row.fightval->setString(one.power);
        row.itembg->setVisible(number % 2 == 1);
        row.invite->setString(lang(isInvited(one) ? textInvited : textInvite));
        if (isInvited(one)) disable(*row.invite);
        else enable(*row.invite);
        // Keeps the id alone, because the entry belongs to a local list that is gone when the
        // player taps.
        row.invite->onClick = [this, id = one.playerId] {
            if (!hasRoomOrSay()) return;
            // The notice travels with the message as its callback. The redraw follows at once and
            // turns the button into its invited state.
            if (invite(id, [] { say(textInvitationSent); })) showList(false);
        };
    }, {.jumpToTop = jumpToTop});
}

// Marks the player as invited only if sendMsg() accepts the message. After a failure his button
// stays usable and he can be tried again.
bool DupMultiPlayerInviteUI::invite(PlayerId playerId, Call<void()> done) {
    if (!network().sendMsg(CS_MUTIL_DUP_INVITE{playerId}, std::move(done))) return false;
    alreadyInviteList_.insert(playerId);
    return true;
}

void DupMutilPlayerAgreeUI::build() {
    find<Label>("title")->setString(lang(textInvitations));
    ignoreAll->setString(lang(textIgnoreAll));
    ignoreAll->onClick = [this] {
        Dup::ignoreInvitations();
        closeUI();
    };
}

void DupMutilPlayerAgreeUI::onShow() {
    // A fresh copy at each showing, which brings back the invitations that were refused but not
    // removed from the stored list.
    shown_ = dupInfo().newInviteList;
    updateAgreeList();
}

void DupMutilPlayerAgreeUI::updateAgreeList() {
    struct Row : Bound {
        Child<Label> name{this, "name"}, powerNum{this, "powerNum"}, dupName{this, "dupName"};
        Child<Button> agree{this, "agree"}, disagree{this, "disagree"};
    };
    fill(*Fightlist, shown_, [this](Row& row, const DupInvitation& invitation, int) {
        const DupRow* dungeon = conf::duplicate().find(invitation.dupID);
        row.name->setString(Common::stripServerName(invitation.playerName));
        row.powerNum->setString(invitation.playerPower);
        row.dupName->setString(dungeon ? dungeon->name + "(" + std::to_string(dungeon->enter_lev) + ")" : "");
        row.agree->setString(lang(textAgree));
        // The handler has its own copy of the invitation, since entries of shown_ move or
        // disappear when a row is removed.
        row.agree->onClick = [this, invitation] { agree(invitation); };
        row.disagree->setString(lang(textRefuse));
        row.disagree->onClick = [this, inviter = invitation.plyaerid] {
            if (dupInfo().isShowMatchingState()) say(textHasTeam);  // a reminder
            removeRow(inviter);                                     // until the next onShow()
        };
    }, {.jumpToTop = false});
    none->setVisible(shown_.empty());
}

// Takes the id by value: the redraw replaces the rows' handlers, and with them possibly the
// invitation from which the caller read it.
void DupMutilPlayerAgreeUI::removeRow(PlayerId inviter) {
    std::erase_if(shown_, [&](const DupInvitation& one) { return one.plyaerid == inviter; });
    updateAgreeList();
}

// Asks to join before the lobby opens, because the lobby's request for its teams may dissolve a team of bots.
void DupMutilPlayerAgreeUI::agree(const DupInvitation& invitation) {
    if (sayIfOffline() || !Dup::CheckEnableEnterDup()) return;  // the player couldn't follow the team into the dungeon
    // Up to here nothing has changed, so a player without enough stamina still has the invitation
    // in the list.
    if (!Dup::hasStaminaOrOffer()) return;
    // The stored invitation is used up with the request, whatever the server answers to it.
    Dup::removeOneInvite(invitation.teamId);
    Dup::RequsetMutilPlayerDupApplyJoniTeam(invitation.dupID, invitation.teamId);
    Dup::ShowDupByType(DupType::MATCH);
    removeRow(invitation.plyaerid);
    if (shown_.empty()) closeUI();
}
