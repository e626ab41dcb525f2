// If the leader has closed the lobby, a message says once that the team is full and ready. The dungeon starts by
// itself only while the lobby is open.

#include "core/Client.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/dup/DupLogic.h"

namespace {

// Holds whether the present wait has been announced; see tellOnce().
struct FullTeam : NewAtLogin {
    bool isTold = false;
};

}

static bool isWaitingForLeader() {
    const std::vector<DupTeamMember>& members = dupInfo().multiDupTeamPlayerList;
    // This is also true for a list without members; the comparison with dupTeamSize below rules
    // that out.
    bool isReady = std::ranges::all_of(members, [](const DupTeamMember& one) { return one.isReady == 1; });
    bool isStarting = uiManager().isUIOpened(Screen::DupMultiPlayerUI) || uiManager().isUIOpened(Screen::DupEnterCDUI);
    return members.size() == dupTeamSize && dupInfo().isDupMultiLeader() && isReady && !isStarting &&
           !Dup::CheckInDupScene();
}

static void offerToStart() {
    constexpr int textTeamWaits = 50120011;
    // The pop-up may get its turn some time after it was queued, so the state is checked again.
    if (!isWaitingForLeader()) return;
    showTips(uiManager().scope(), {.text = lang(textTeamWaits), .validWhileSame = isWaitingForLeader, .confirm = [] {
        Dup::ShowDupByType(DupType::MATCH);
    }});
}

static void tellOnce() {
    // The flag follows the state both ways. Once a member leaves or is no longer ready it falls
    // back to false, so the next full team is announced again.
    bool waits = isWaitingForLeader(), wasTold = std::exchange(kept<FullTeam>().isTold, waits);
    if (waits && !wasTold) popUps().add({.kind = "fullTeam", .show = offerToStart});
}

static void onTeamChange(const Event::RefreshMyDupTeamInfo&) { tellOnce(); }
static void onUIClose(const Event::UIClose& closed) {
    // Closing the lobby changes nothing in the team, so no team event would trigger the check.
    if (closed.name == Screen::DupMultiPlayerUI.name) tellOnce();
}

void Dup::watchFullTeam(Client& client) {
    client.hear(onTeamChange);
    client.hear(onUIClose);
}
