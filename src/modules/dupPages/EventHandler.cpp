// The lobby pages of the advance, experience, tower and guild dungeons, and the card that suggests one. modules/dup
// has their packets and data.

#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/Hud.h"
#include "modules/dup/DupPages.h"
#include "modules/dupPages/advance/DupAdvanceCardUI.h"
#include "modules/dupPages/advance/DupAdvanceLevelUI.h"
#include "modules/dupPages/advance/DupAdvanceMainUI.h"
#include "modules/dupPages/advance/DupAdvanceUI.h"
#include "modules/dupPages/push/DupPushUI.h"
#include "modules/dupPages/push/PushRules.h"
#include "modules/dupPages/tower/DupStressRankUI.h"
#include "modules/dupPages/tower/DupStressUI.h"
#include "modules/dupPages/waves/DupExpUI.h"
#include "modules/dupPages/waves/GuildDupTraceUI.h"
#include "modules/dupPages/waves/GuildDupUI.h"
#include "qkgame/model/util/MapTypeUtil.h"

// The lobby becomes a page of the dungeon window, while the level, card and rank-up screens are
// registered as screens of their own.
static void addAdvance(UIManager& screens) {
    // The card screen gets the whole list and also its first entry alone. Both come from here, so
    // they stay alike when the list is edited.
    const Awards cards{{7122001, 6}, {1030001, 300}, {7170001, 2}};
    dupPages().add(DupType::ADVANCE, pageKind<DupAdvanceMainUI>("dup/DupAdvanceMainUISkin"));
    screens.add<DupAdvanceLevelUI>(Screen::DupAdvanceLevelUI,
                                   {.layout = "dup/DupAdvanceLevelUISkin", .isFullScreen = true},
                                   DupType::ADVANCEzhanji);
    screens.add<DupAdvanceCardUI>(
        Screen::DupAdvanceCardUI,
        {.foreground = Foreground::presentation, .layout = "dup/DupAdvanceCardUISkin", .canNotCloseByKeyEsc = true},
        {DupDefine::DUP_ID_ADVANCE_RIDE, {cards[0]}, {{0, 1}, {1, 1}, {2, 0}}, cards});
    screens.add<DupAdvanceUI>(Screen::DupAdvanceUI,
                              {.layout = "dup/DupAdvanceUISkin", .isFullScreen = true, .isUnused = true});
}

// Opens the panel if necessary: after a reconnect, the trace is the first packet about the run.
static void onGuildDupTrace(const Event::GuildDupTrace& event) {
    // Both tests are needed: a late trace must not open the panel outside the guild dungeon, and
    // an open panel must not be opened again with each packet.
    if (MapTypeUtil::isInGuildDup() && !uiManager().isUIOpened(Screen::GuildDupTraceUI)) {
        uiManager().openUI(Screen::GuildDupTraceUI);
    }
    // Looked up only after the opening above, so that the trace which opens the panel is also
    // shown in it. Without a panel the trace is dropped.
    if (auto* panel = uiManager().opened<GuildDupTraceUI>()) panel->onUpdateTrace(event.trace);
}

// GuildDupUI is used with two layouts, this one as a page and GuildDupUISkin as a full screen in
// addGuild. A child that the class binds has to exist in both.
PageKind guildDupPage() { return pageKind<GuildDupUI>("dup/GuildDupPageSkin"); }

// Registers the guild dungeon's screens and listens for its trace.
static void addGuild(Client& client) {
    using enum GuildDupAwardState;
    UIManager& screens = client.uiManager;
    screens.add<GuildDupUI>(Screen::GuildDupUI, {.layout = "dup/GuildDupUISkin", .isFullScreen = true});
    screens.add<GuildDupAwardTips>(Screen::GuildDupAwardTips,
                                   {.foreground = Foreground::presentation, .layout = "dup/guildDupAwardTipSkin"},
                                   {{5, alreadyGet, 2, 1}, {5, disenableGet, 2, 3}});
    // The panel belongs to the world layer and stays open during the fight: Esc doesn't close it,
    // and its zOrder of -1 puts it behind its neighbours there.
    screens.add<GuildDupTraceUI>(Screen::GuildDupTraceUI, {.foreground = Foreground::world,
                                                           .layout = "dup/guildDupFightSkin",
                                                           .isPlayAudio = false,
                                                           .zOrder = -1,
                                                           .canNotCloseByKeyEsc = true});
    // The client listens, not the panel, because the handler has to work while the panel is still
    // closed.
    client.hear(onGuildDupTrace);
}

// Registers the card that suggests a dungeon and the tip bubble. The values after the options
// match the parameters that SCREEN declares for each screen: a list of push types for DupPushUI; a
// text, a kind and a position for dupTips.
static void addPushes(Client& client) {
    UIManager& screens = client.uiManager;
    screens.add<DupPushUI>(Screen::DupPushUI,
                           {.layout = "dup/DupPushUISkin", .isAnchored = true, .isCard = true, .isPlayAudio = false},
                           {DupDefine::UI_PUSH_TYPE::CHALLENGE});
    // The same card is entered twice more under its id: here as a sliding screen of the HUD, and
    // below among the pop-ups that take turns.
    hud().addSlidingScreen(Screen::DupPushUI);
    screens.add<DupTipsBubble>(Screen::dupTips,
                               {.foreground = Foreground::presentation, .layout = "dup/dupTipSkin", .isUnused = true},
                               "队伍满三人即可开始挑战", 0, 0, 0);
    popUps().add(Screen::DupPushUI, Turn::card);
    // These two screens are registered by addAdvance and addGuild, which the feature calls before
    // addPushes.
    popUps().addToFights(Screen::DupAdvanceCardUI, Screen::GuildDupTraceUI);
    DupPush::addPushTriggers(client);
}

// Nothing refers to this object by name: its constructor hands the setup to Feature when the
// program starts. The guild dungeon adds no page to dupPages here; guildDupPage offers it to other
// windows instead.
static const Feature dungeonPages("dupPages", [](Client& client) {
    addAdvance(client.uiManager);
    dupPages().add(DupType::EXP, pageKind<DupExpUI>("dup/DupExpUISkin"));
    dupPages().add(DupType::STRESS, pageKind<DupStressUI>("dup/DupStressUISkin"));
    client.uiManager.add<DupStressRankUI>(Screen::DupStressRankUI, {.layout = "dup/DupStressRankUISkin"});
    addGuild(client);
    addPushes(client);
});
