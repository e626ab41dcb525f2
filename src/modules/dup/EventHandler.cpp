/*
 * Connects the dungeon part of the client: its windows, its packet handlers and the places from
 * which a player gets in. The Feature at the end holds one function that takes the client and does
 * all the registering. Windows are registered under a Screen id and opened by that id, while the
 * HUD buttons for dungeons, the gain ways and the guides go through Dup::ShowDupByType, which gets
 * the kind of dungeon to show. The badges only ask functions for the current state, so nothing
 * about dungeons is stored here.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/ui/Flights.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/Hud.h"
#include "modules/dup/DupLogic.h"
#include "modules/dup/DupPages.h"
#include "modules/dup/result/DupSuccessUI.h"
#include "modules/dup/team/DupMultiPlayerUI.h"
#include "modules/dup/team/popups/TeamInvitations.h"
#include "modules/dup/team/popups/TeamPopups.h"
#include "modules/dup/trace/DupMultiTraceUI.h"
#include "modules/dup/trace/DupTraceUI.h"
#include "modules/dup/ui/DupCDUI.h"
#include "modules/dup/ui/DupFailUI.h"
#include "modules/dup/ui/DupNotices.h"
#include "modules/dup/ui/DupStoryUI.h"
#include "modules/dup/ui/DupUI.h"
#include "modules/dup/ui/StaminaReadouts.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/GainWays.h"

// Shared by the two trace panels. They stay visible during the fight, so they lie below other
// windows, make no sound when opened and can't be closed with Esc.
static constexpr ScreenEntry overTheFight{
    .foreground = Foreground::world, .isPlayAudio = false, .zOrder = -1, .canNotCloseByKeyEsc = true};

// The last argument of an add has the form of what openUI passes for that screen later. DupFailUI,
// for example, gets a list of numbers here, and a list of prompt ids from onSCDupExitPrompt.
static void addScreens(UIManager& screens) {
    const Awards some{{1030001, 800}, {7170001, 5}};
    screens.add<DupUI>(Screen::DupUI, {.layout = DupUI::layout}, "DupStoryUI");
    // All three guides introduce the same window. Which page it shows is a separate matter, see
    // onGuideWantsWindow.
    for (int guide : {GUIDE_ID::DUP_ADVANCE_GUIDE, GUIDE_ID::DUP_EXP_GUIDE, GUIDE_ID::DUP_STRESS_GUIDE}) {
        GuideInterface::addIntroducedWindow(guide, Screen::DupUI);
    }
    screens.add<DupTraceUI>(Screen::DupTraceUI, overTheFight);
    screens.add<DupSuccessUI>(
        Screen::DupSuccessUI,
        {.foreground = Foreground::presentation, .isPlayAudio = false, .canNotCloseByKeyEsc = true},
        {DupResult::Mode::wipe, DupType::STORY, 3001, {{some}}});
    screens.add<DupFailUI>(Screen::DupFailUI,
                           {.foreground = Foreground::presentation, .isPlayAudio = false, .canNotCloseByKeyEsc = true},
                           {0, 6, 1, 15});
    screens.add<DupCDUI>(Screen::DupCDUI, {.foreground = Foreground::world, .isPlayAudio = false},
                         {.langId = 71031, .seconds = 10});
    screens.add<DupEnterCDUI>(Screen::DupEnterCDUI,
                              {.foreground = Foreground::presentation, .canNotCloseByKeyEsc = true}, 3);
    screens.add<DupWarningUI>(Screen::DupWarningUI,
                              {.foreground = Foreground::world, .isPlayAudio = false, .zOrder = -1});  // below windows
    // The warning is opened in the middle of a run, for a boss wave or the red monster, so it must
    // be allowed in fights.
    popUps().add(Screen::DupWarningUI, {.turn = Turn::gain, .inFights = true});
    screens.add<DupVictoryUI>(Screen::DupVictoryUI, {.foreground = Foreground::world, .isPlayAudio = false});
    screens.add<DupRewardTipsUI>(Screen::DupRewardTipsUI,
                                 {.foreground = Foreground::presentation, .layout = "dup/DupTipsSkin"}, {some});
    dupPages().add(DupType::STORY, pageKind<DupStoryUI>("dup/DupStoryUISkin"));
    // These windows open during a run or at its end, while the player may still count as fighting.
    // DupWarningUI isn't in this list because it has its own entry above.
    popUps().addToFights(Screen::DupTraceUI, Screen::DupMultPlyerTraceUI, Screen::DupCDUI, Screen::DupSuccessUI,
                         Screen::DupFailUI, Screen::DupVictoryUI);
}

// The 0 for DupMultiPlayerUI is a level and stands for the player's own. The screens that get
// `example` expect the id of a dungeon instead.
static void addTeamScreens(UIManager& screens) {
    constexpr int example = 6001;
    screens.add<DupMultiPlayerUI>(Screen::DupMultiPlayerUI, {}, 0);
    screens.add<DupMultiPlayerInviteUI>(Screen::DupMultiPlayerInviteUI, {}, example);
    screens.add<DupMutilPlayerAgreeUI>(Screen::DupMultiPlayerAgreeUI, {});
    screens.add<DupRecruit>(Screen::dupRecruitChannelUI, {.foreground = Foreground::presentation}, example);
    screens.add<MultiDupAwardTipUI>(Screen::MultiDupAwardTipUI, {.foreground = Foreground::presentation}, example, {});
    screens.add<DupMultiTraceUI>(Screen::DupMultPlyerTraceUI, overTheFight);
}

// An invitation only lights the icon, so it doesn't interrupt what the player is doing. The list
// opens when he clicks the icon, see addWaysIn.
static void onHasInvite(const Event::DupMutilPlayerHasInvite&) { hud().showMessageIcon(MessageIcon::newteam, true); }

// Asks CheckNewDupList about the type of each component and stops at the first that says yes.
static bool anyPageHasWork() {
    return std::ranges::any_of(DupDefine::componentList(), DupDefine::CheckNewDupList, &DupDefine::DupComponent::type);
}

static void addWaysIn() {
    hud().addButton(FUNCBTNDEFINE::COPY, {.open = [] { Dup::ShowDupByType(DupType::ADVANCE); }});
    hud().addButton(FUNCBTNDEFINE::MULTIDUP, {.open = [] { Dup::ShowDupByType(DupType::MATCH); }});
    hud().addMessageIcon(MessageIcon::newteam, [] { uiManager().openUI(Screen::DupMultiPlayerAgreeUI); });
    // Each badge names the events after which its answer may differ. The handlers of the guild
    // awards send only GuildRedDot, so "guildDup" must hear that one. Code that changes what a
    // badge depends on has to send one of its events, after the change is stored.
    badges().add<Event::DupStateUpdate, Event::DupRedDotUpdate>("copy", anyPageHasWork);
    badges().add<Event::DupRedDotUpdate>("vipDup", DupDefine::getDupVipRed);
    badges().add<Event::GuildRedDot>("guildDup", [] { return dupInfo().guildDupInfo.hasRedDot(); });
    const std::pair<int, DupType> ways[] = {
        {8, DupType::ADVANCE}, {26, DupType::MATCH}, {32, DupType::EXP}, {33, DupType::STRESS}, {34, DupType::STORY},
    };
    // The lambda keeps its own copy of the kind, because the loop variable is gone by the time a
    // player uses the way. The number passed to the lambda isn't needed.
    for (auto [number, kind] : ways) gainWays().add(number, [kind = kind](int) { return Dup::ShowDupByType(kind); });
}

// Both guides share the window DupUI, so the guide's id decides the page. Other ids have no effect
// here.
static void onGuideWantsWindow(const Event::GuideWantsWindow& guide) {
    if (guide.guideId == GUIDE_ID::DUP_EXP_GUIDE) Dup::ShowDupByType(DupType::EXP);
    if (guide.guideId == GUIDE_ID::DUP_STRESS_GUIDE) Dup::ShowDupByType(DupType::STRESS);
}

// Nothing is registered until this function is called with a client.
static const Feature dungeons("dup", [](Client& client) {
    client.hear(onGuideWantsWindow);
    // Passes the function itself and not its result, so the node is looked up when it is needed
    // and not at startup.
    flightLooks().counters["dupGold"] = Dup::getDuptraceGoldNode;
    hud().addPiece<StaminaReadouts>();
    Dup::addEntry(client);
    Dup::addLobby(client);
    Dup::addRunHandlers(client);
    Dup::addKindHandlers(client);
    Dup::addTeamHandlers(client);
    addScreens(client.uiManager);
    addTeamScreens(client.uiManager);
    addWaysIn();
    client.hear(onHasInvite);
});
