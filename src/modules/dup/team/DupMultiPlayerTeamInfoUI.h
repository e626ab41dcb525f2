#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "protocol/DupTeamProtocol.h"

namespace Event {
struct MapChangeBegin;
}

struct OwnTeam {
    int dupId = 0;
    bool isAutoReady = true;
};

// The lobby's panel while the player is in a team: its three places. Members get ready here; the leader invites,
// removes members and starts. A full team that is ready starts automatically. A player who hides the panel without
// being ready leaves the team.
class DupMultiPlayerTeamInfoUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const OwnTeam& team);
    void setDupId(int dupId) { dupId_ = dupId; }

private:
    void build() override;
    void onHide() override;
    void refresh();
    void tellWhoHasLeft();
    void showPlace(int number);
    void showButtons();

    void countToBegin(int left);
    void stopCountdown();
    void begin();
    void onMapChangeBegin(const Event::MapChangeBegin& change);

    bool isFullPlayer() const { return members_.size() == dupTeamSize; }
    bool isAllReady() const;

    Child<Control> middle{this, "middle"};
    Child<Label> autoFight{this, "autoFight"};  // shows secondsToStart_
    Child<Button> fight{this, "bottom/fight"}, ready{this, "bottom/ready"}, cancelReady{this, "bottom/cancelReady"};
    Child<Button> broadcast{this, "bottom/broadcast"}, quit{this, "bottom/quit"}, helper{this, "helper"};

    int dupId_ = 0;
    bool isAutoReady_ = true;
    std::vector<DupTeamMember> members_;  // as the panel shows them
    bool isCaptain_ = false, isReady_ = false;
    std::optional<int> secondsToStart_;  // until the team starts automatically; none: it doesn't
};
