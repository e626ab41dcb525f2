// Occasional packets, and packets that this client ignores.

#include "modules/master/JumpEvents.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Helpers.h"
#include "protocol/NoticeProtocol.h"

static constexpr std::pair<int, int> MASTER_MODULE_ERROR[] = {  // an error number and its text
    {1, 901},
    {2, 100423},
    {3, 70549},
    {4, 50163001},
    {5, 50163002}};

// A number in the table shows its text to the player: error 2 shows text 100423. The return leaves
// the handler at the first match, so only a number outside the table, such as 6, reaches the
// warning.
static void onSCMasterModuleError(const SC_MASTER_MODULE_ERROR& packet) {
    for (auto [error, text] : MASTER_MODULE_ERROR)
        if (error == packet.error) return refuse(text);
    warnOnce("master module error " + std::to_string(packet.error));
}

// Passes the count on without keeping it here, so a listener that is added later learns nothing
// from this handler until the next packet.
static void onSCJumpTimes(const SC_JUMP_TIMES& packet) { eventBus().dispatch(Event::RefreshJumpTimes{packet.times}); }

static const Feature notices("notices", [](Client& client) {
    client.on(onSCMasterModuleError);
    client.on(onSCJumpTimes);
    // The packets are named by text, so the compiler doesn't notice a misspelt one.
    for (const char* unused :
         {"SC_PLAYER_ATTR", "SC_COMPARE_INVITE", "SC_COMPARE_REQUEST", "SC_COMPARE_LIST_OPT", "SC_COMPARE_READY",
          "SC_COMPARE_START", "SC_COMPARE_FINISH", "SC_SYSTEM_RESET", "SC_XP_STEP", "SC_UPDATE_BULLETIN",
          "SC_UPDATE_POP", "SC_PLAYER_RENAME_PANEL", "SC_PLAYER_RENAME", "SC_CHANGE_HOOK_STATUS", "SC_SKILL_CLEARCD",
          "SC_PLAYER_CHANGE_SEX_PANEL", "SC_PWD_LOCK_INFO", "SC_PWD_LOCK_OP", "SC_PWD_LOCK_ERROR_MSG"}) {
        client.network.ignore(unused);
    }
});
