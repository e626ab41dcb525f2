#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/TableView.h"
#include "protocol/DupTeamProtocol.h"

#include <set>

// The friends or guild members who could join: the leader invites one of them, or all at once.
class DupMultiPlayerInviteUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int dupId);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void showList(bool jumpToTop);
    std::vector<DupTeamMember> candidates() const;
    bool invite(PlayerId playerId, Call<void()> done = {});

    Child<RadioButtonGroup> tablist{this, "tablist"};
    Child<RadioButton> friendList{this, "tablist/friendList"}, guildList{this, "tablist/guildList"};
    Child<TableView> playerList{this, "playerList"};
    Child<Label> emptyNotice{this, "emptyNotice"};
    Child<Button> inviteAll{this, "inviteAll"};

    int minLevel_ = 0;
    std::set<PlayerId> alreadyInviteList_;
};

class DupMutilPlayerAgreeUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void updateAgreeList();
    void removeRow(PlayerId inviter);
    void agree(const SC_MUTIL_DUP_INVITED& invitation);

    Child<TableView> Fightlist{this, "Fightlist"};  // the invitations
    Child<DisplayObject> none{this, "none"};
    Child<Button> ignoreAll{this, "ignoreAll"};
    // refusing an invitation only removes it here: it is listed again the next time
    std::vector<SC_MUTIL_DUP_INVITED> shown_;
};
