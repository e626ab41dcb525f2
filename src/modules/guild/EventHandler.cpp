/*
 * Connects the guild with the rest of the game. Packet handlers write what the server sends into
 * the shared guildInfo(), and many then dispatch an event so that open screens can refresh. Other
 * handlers react to events of the game, such as a change of map, a new day or a login, by asking
 * the server for data or by opening and closing screens. The feature at the end registers these
 * handlers together with the guild's screens, red dots, buttons and menu actions. Joining and the
 * fight against the beast depend on the order of steps, which is explained there.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guide/GuideInterface.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildInfo.h"
#include "modules/guild/GuildRedPacket.h"
#include "modules/guild/GuildScreens.h"
#include "modules/guild/ui/GuildBossFight.h"
#include "modules/guild/ui/GuildDonateUI.h"
#include "modules/guild/ui/GuildFrameUI.h"
#include "modules/guild/ui/GuildInfoUI.h"
#include "modules/guild/ui/JoinUI.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/GainWays.h"
#include "modules/item/Needed.h"
#include "modules/master/Master.h"
#include "modules/master/NewDay.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/SkillBook.h"
#include "modules/playHall/PlayHall.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/MapTypeUtil.h"

// ---- the player's own guild

static void welcome(const std::string& name) {
    constexpr int textJoined = 18036, textFounded = 100219;
    // Whoever holds the highest position at the moment of joining has founded the guild. The flag
    // stays in guildInfo() for the red dot "guildFounded".
    bool founds = master().attributes().guildPosition == GUILD_POSITION_MAST;
    guildInfo().isJustFounded = founds;
    if (founds) say(textFounded);
    else say(textJoined, name);
}

static constexpr const char* guildPopUp = "guild";

// Opens the player's guild, or the list of guilds, once a fight or a dungeon is over.
static void openWhenFree() {
    // The event is sent when the pop-up's turn comes, so whether the player has a guild is decided
    // then and not now.
    auto open = [] { eventBus().dispatch(Event::GuildPanelOpen{}); };
    popUps().add({.kind = guildPopUp, .turn = Turn::award, .show = open});
}

// The guild's window opens before the list closes: with no window open, the player's quest would go on.
static void openAfterJoining() {
    if (uiManager().isUIOpened(Screen::GuildNoJoinWindowUI)) eventBus().dispatch(Event::GuildPanelOpen{});
    else openWhenFree();
    // These are the windows for finding or founding a guild, which have no use once the player is
    // in one.
    for (const char* screen : {Screen::GuildControlUI.name, Screen::GuildCreateUI.name,
                               Screen::GuildInvitationListUI.name, Screen::GuildNoJoinWindowUI.name}) {
        uiManager().closeUI(screen);
    }
}

// Comes for a new member as well as for one who already was in the guild; `joins` tells them
// apart. The welcome and the opening of the window are for the new member alone.
static void onSCPlayerGuild(const SC_PLAYER_GUILD& packet) {
    GuildInfo& info = guildInfo();
    bool joins = info.parseSelfGuildData(packet.data);
    // the player may have been removed from the guild while he was offline
    if (!info.getHasGuild()) return GuildInterface::closeGuildUI();
    if (joins) welcome(packet.data.name);
    eventBus().dispatch(Event::GuildDataInit{});
    // The player's own applications and invitations are void now that he has a guild. The list of
    // applicants is emptied too, because onSCGuildApply() adds to it and the request below brings
    // it anew.
    info.resetSelfApply();
    info.clearInvationData();
    info.rmAllApplyMyGuild();
    network().sendMsg(CS_GUILD_INFO{packet.data.id});
    network().sendMsg(CS_GUILD_OPTION_LIST{});
    network().sendMsg(CS_GUILD_APPLY{});
    network().sendMsg(CS_GUILD_IMPEACH_INFO{});
    network().sendMsg(CS_DEVOTE_LOG{});
    // Comes last, when the guild's data is stored and the details have been requested.
    if (joins) openAfterJoining();
}

static void onSCGuildInfo(const SC_GUILD_INFO& packet) { guildInfo().parseSelfGuildInfo(packet.info); }

static void onSCGuildProperty(const SC_GUILD_PROPERTY& packet) {
    // The packet is a list of keys and values. Keys that aren't handled here are skipped.
    for (const GuildNumber& one : packet.list) {
        if (one.key == GUILD_PROPERTY_REPUTATION) guildInfo().setReputationVal(one.value);
    }
}

static void onSCGuildOptionList(const SC_GUILD_OPTION_LIST& packet) {
    for (const GuildNumber& one : packet.list) {
        if (one.key == GUILD_OPTION_AUTO_ACCEPT) guildInfo().takeAutoAccept(one.value == GUILD_OPTION_ON);
    }
}

static void onSCGuildDisband(const SC_GUILD_DISBAND&) { guildInfo().leave(); }

static void onSCGuildBulletin(const SC_GUILD_BULLETIN& packet) {
    // The bulletin of the player's own guild is stored in both places, that of another guild just
    // in the second.
    if (packet.guildId == master().attributes().guildId) guildInfo().setBulltinStr(packet.text);
    guildInfo().setOthersBulletin(packet.guildId, packet.text);
}

static void onSCGuildAward(const SC_GUILD_AWARD& packet) { guildInfo().setIsGetedWelfare(packet.state > 0); }

// ---- its members

static void onSCGuildMemberList(const SC_GUILD_MEMBER_LIST& packet) {
    // A list of another guild must not replace the player's own members.
    if (packet.guildId != master().attributes().guildId) return;
    // Must come before the members are read, as it begins a new list. The event follows after the
    // last member, so the screens refresh once for the whole list.
    guildInfo().beginMemberList();
    for (const GuildMemberEntry& member : packet.list) guildInfo().parseSelfGuildMember(member);
    eventBus().dispatch(Event::GuildMemberUpdate{});
}

static void onSCMemberUpdate(const SC_MEMBER_UPDATE& packet) {
    // An update may arrive when the player is no longer in a guild, and then there is no list to
    // change.
    if (!guildInfo().getHasGuild()) return;
    guildInfo().parseSelfGuildMember(packet.member);
    eventBus().dispatch(Event::GuildMemberUpdate{});
}

static void onSCMemberDelete(const SC_MEMBER_DELETE& packet) {
    for (PlayerId id : packet.ids) guildInfo().delGuildMember(id);
}

static void onSCDevoteLog(const SC_DEVOTE_LOG& packet) {
    // An empty list clears today's log. Otherwise the donations are passed on one by one.
    if (packet.list.empty()) guildInfo().resetTodayDonateLog();
    for (const GuildDonation& one : packet.list) guildInfo().parseDonateLog(one);
}

static void onSCMasterDemise(const SC_MASTER_DEMISE& packet) {
    constexpr int textHandedOver = 18080;
    // Here `Refused::no` means success. A refusal gets no message from this handler.
    if (packet.result != Refused::no) return;
    say(textHandedOver);
    eventBus().dispatch(Event::GuildDemiseSuccess{});
}

static void onSCGuildImpeachInfo(const SC_GUILD_IMPEACH_INFO& packet) { guildInfo().parseTanHeInfoMsg(packet.info); }

static void onSCGuildImpeach(const SC_GUILD_IMPEACH& packet) {
    constexpr int textBegun = 100220;
    // The texts follow one another in the order of the codes: code 1 gives 100220 and code 2 gives
    // 100221. Codes outside the range are ignored, as they would lead to unrelated texts.
    if (packet.code >= SC_GUILD_IMPEACH::begun && packet.code <= SC_GUILD_IMPEACH::failed)
        say(textBegun + packet.code - 1);
}

// ---- joining

static void onSCGuildList(const SC_GUILD_LIST& packet) { guildInfo().parseGuildListData(packet); }

// Adds to the applicants who are already known, unlike onSCPlayerApplyList(), which starts with an
// empty list.
static void onSCGuildApply(const SC_GUILD_APPLY& packet) {
    for (const GuildApplicant& one : packet.list) guildInfo().parseApplyMyGuildData(one);
}

static void onSCGuildApplyUpdate(const SC_GUILD_APPLY_UPDATE& packet) {
    guildInfo().parseApplyMyGuildData(packet.applicant);
}

static void onSCRefuseGuildApply(const SC_REFUSE_GUILD_APPLY& packet) {
    for (PlayerId id : packet.ids) guildInfo().delApplyMyGuildData(id);
}

static void onSCPlayerApplyList(const SC_PLAYER_APPLY_LIST& packet) {
    // The packet holds the complete list, so the old applications are dropped first.
    guildInfo().resetSelfApply();
    for (const GuildSelfApply& one : packet.list) guildInfo().parseSelfApplyGuild(one);
    eventBus().dispatch(Event::GuildSelfApplyChange{});
}

static void onSCPlayerApplyUpdate(const SC_PLAYER_APPLY_UPDATE& packet) {
    guildInfo().parseSelfApplyGuild(packet.apply);
    // The event names the one guild that has changed, whereas the full list above sends it without
    // an id.
    eventBus().dispatch(Event::GuildSelfApplyChange{packet.apply.id});
}

static void onSCGuildInvite(const SC_GUILD_INVITE& packet) { guildInfo().parseInvitationData(packet.invitation); }

// ---- the guild's beast

// The player sees that the beast he has called is coming, and for the super beast also his award.
static void tellOfCall(const GuildBossPanel& current) {
    constexpr int textCallAward = 70702, textNormalComes = 100626, textSuperComes = 100627;
    constexpr float belowTheAwards = 150;
    // Remembers which beast the player has called until he has been told. Panel packets come
    // often, and without clearing it the same message would appear with each of them.
    std::optional<GuildBossKind>& called = guildInfo().boss.called;
    if (called == GuildBossKind::normal && current.curBossState) {
        called = {};
        say(textNormalComes);
    }
    // The caller's name passes through delNameS() before it is compared, as the player's own name
    // is stored in the plain form.
    bool isHis = current.nextBossState && GuildUtil::delNameS(current.preCallName) == master().attributes().playerName;
    const GuildBossRow* beast = conf::guild_boss_config().find(current.nextBossTid);
    // If one of these isn't fulfilled yet, `called` keeps its value and a later panel packet gets
    // another chance.
    if (called != GuildBossKind::super || !isHis || !beast) return;
    called = {};
    Vec2 place{stage().width() / 2, stage().height() / 2 - belowTheAwards};
    commonUI().showCenterMsg(lang(textSuperComes), Color::WHITE, place);
    // The fight in the guild home begins now. A window would open only after it, so a line shows the awards.
    ItemAward thanks{.units = beast->summon_award, .title = lang(textCallAward), .flyToBag = true};
    if (MapTypeUtil::isInGuildHome()) uiManager().openUI(Screen::ItemAwardUI2, thanks);
    else uiManager().openUI(Screen::ItemAwardUI, thanks);
}

static void onSCGuildBosspanel(const SC_GUILD_BOSSPANEL& packet) {
    GuildBossVo& boss = guildInfo().boss;
    boss.panel = packet.panel;
    // Without a beast the ranking of the last fight is out of date, so it is emptied before the
    // screens refresh.
    if (packet.panel.bossNotEmpty == 0) {
        boss.rankedBoss = 0;
        boss.damageRank.clear();
    }
    // Runs after the panel is stored and before the event, so screens that refresh already find
    // `called` up to date.
    tellOfCall(packet.panel);
    eventBus().dispatch(Event::RefreshGuildBossUI{});
}

// The beast was called today and isn't there any more.
static bool isBeastGone() {
    const GuildBossPanel& panel = guildInfo().boss.panel;
    return panel.curBossState == 1 && panel.bossNotEmpty == 0;
}

// The packet serves as a signal here: its content isn't read, and the full panel is requested
// instead.
static void onSCGuildBossState(const SC_GUILD_BOSS_STATE&) { network().sendMsg(CS_GUILD_BOSSPANEL{}); }
static void onPassDay(const Event::PassDay&) {
    // Yesterday's red packet state is replaced by an empty one until the server sends a new one.
    kept<GuildRedPacket>() = {};
    if (GuildInterface::getHasGuild()) network().sendMsg(CS_GUILD_BOSSPANEL{});  // the beast can be called again
}

static void onSCRedbagGuild(const SC_REDBAG_GUILD& packet) {
    kept<GuildRedPacket>().state = packet;
    eventBus().dispatch(Event::GuildRedPacketRefresh{});
}

// The two kinds of beast have separate states and separate events. Other kinds are ignored.
static void onSCGuildBossCallInfo(const SC_GUILD_BOSS_CALL_INFO& packet) {
    if (packet.kind == GuildBossKind::normal) {
        guildInfo().boss.callNormalState = packet.state;
        eventBus().dispatch(Event::UpdateCallNormalGary{packet.state});
    } else if (packet.kind == GuildBossKind::super) {
        guildInfo().boss.callSuperState = packet.state;
        eventBus().dispatch(Event::UpdateCallSuperGary{packet.state});
    }
}

// Null while the fight's panel isn't open, so callers check it first.
static GuildBossFightUI* beastFight() { return uiManager().opened<GuildBossFightUI>(); }

static void onSCGuildBossrank(const SC_GUILD_BOSSRANK& packet) {
    GuildBossVo& boss = guildInfo().boss;
    boss.rankedBoss = packet.bossId;
    boss.damageRank = packet.list;
    // The greatest damage comes first. Equal values keep the order in which the server sent them,
    // so their rows don't swap places at each update.
    std::ranges::stable_sort(boss.damageRank, std::greater(), &GuildBossDamage::damageNum);
    // The ranking has been stored above in any case, so it isn't lost while the panel is closed.
    if (beastFight()) beastFight()->updateBossDamageList();
}

static void onSCGuildShieldhp(const SC_GUILD_SHIELDHP& packet) {
    if (beastFight()) beastFight()->updateBossShieldHP(packet.maxHp, packet.curHp);
}

// ---- the guild home

// Runs when the map is ready, and again when the main screen is. After a login the main screen comes later.
template <class Arrival> static void showBeastFight(const Arrival&) {
    if (!MapTypeUtil::isInGuildHome()) return;
    network().sendMsg(CS_GUILD_BOSSPANEL{});
    // Hidden again at each run, even if the panel is already open, as the main screen may have
    // come after it.
    BattleUIInterface::hideTask();
    BattleUIInterface::hideLayMid();
    if (beastFight()) return;  // the panel and its windows stay open after a lost connection
    GuildInterface::closeGuildUI();
    uiManager().openUI(Screen::GuildBossFightUI);
}

static void onSCGuildBossFlagExp(const SC_GUILD_BOSS_FLAG_EXP& packet) {
    // The packet shows that a fight is going on. If the panel is missing, it is opened now,
    // provided that the player is in the guild home.
    if (!beastFight()) showBeastFight(packet);
}

static void onLeavingGuildHome(const Event::MapChange& change) {
    // A change from the guild home to the guild home keeps the panel. Without the panel there is
    // nothing to undo.
    if (change.mapType == BattleDefine::MAP_TYPE_GUILD_HOME || !beastFight()) return;
    uiManager().closeSilently(Screen::GuildBossFightUI);
    // Brings back the two parts of the main screen that showBeastFight() has hidden.
    BattleUIInterface::showTask();
    BattleUIInterface::showLayMid();
}

// ---- entry points

static void onGameStartHandler(const Event::EnterGameStart&) {
    // A login starts without knowledge of the beast, so its panel and the state of both calls are
    // requested.
    network().sendMsg(CS_GUILD_BOSSPANEL{});
    network().sendMsg(CS_GUILD_BOSS_CALL_INFO{GuildBossKind::normal});
    network().sendMsg(CS_GUILD_BOSS_CALL_INFO{GuildBossKind::super});
}

static void onPlayerDataUpdateHandler(const Event::PlayerDataUpdate& update) {
    // Donations are what guild skills are paid with, so the red dot is checked again when their
    // amount changes.
    if (update.changed(&PlayerData::guildDonate)) guildInfo().updateSkillDot();
}

// At a login the skills arrive after the guild's level. The red dot for guild skills depends on both.
static void onRoleSkillInit(const Event::RoleSkillInit&) { guildInfo().updateSkillDot(); }

static void onGuildDissolution(const Event::GuildDissolution&) {
    // The guild's windows close first. The event sent later by openWhenFree() then opens the list
    // of guilds if the player has none by that time.
    GuildInterface::closeGuildUI();
    openWhenFree();
}

static void onGuildInviteChange(const Event::GuildInviteChange&) {
    hud().showMessageIcon(MessageIcon::newguild, guildInfo().needInvitationIcon());
}

static void onGuildPanelOpen(const Event::GuildPanelOpen&) {
    // Withdrawn even if the gate below refuses, so that a waiting request doesn't open the window
    // a second time.
    popUps().withdraw(guildPopUp);  // the window opens now
    if (!Gate().entry(ENTRY_GUILD, 10936).checkOrSay()) return;
    if (GuildInterface::getHasGuild()) GuildInterface::openGuildUIByType();
    else GuildInterface::openGuildNoJoinUI();
}

// Tells the item system how many pills the beast still needs to be fully grown. For another item,
// or while there is no guild or no known beast, the answer is an empty count.
static Item::NeededCount neededPills(int itemTId) {
    const GuildBossPanel& beast = guildInfo().boss.panel;
    bool isKnown = GuildInterface::getHasGuild() && beast.curBossTid != 0;
    if (itemTId != GuildDefine::GUILD_FEED_ID || !isKnown) return {};
    return GuildUtil::pillsUntilGrown(beast.curBossTid, int(beast.curExp));
}

static ScreenEntry window(const char* layout) { return {.layout = layout, .isFullScreen = true}; }

// Runs with the client to which the handlers belong. A handler that isn't entered here is never
// called, so a new one needs its own line: `on` for packets, `hear` for events.
static const Feature guild("guild", [](Client& client) {
    Item::addNeed(neededPills);
    client.on(onSCPlayerGuild);
    client.on(onSCGuildInfo);
    client.on(onSCGuildProperty);
    client.on(onSCGuildOptionList);
    client.on(onSCGuildDisband);
    client.on(onSCGuildBulletin);
    client.on(onSCGuildAward);
    client.on(onSCGuildMemberList);
    client.on(onSCMemberUpdate);
    client.on(onSCMemberDelete);
    client.on(onSCDevoteLog);
    client.on(onSCMasterDemise);
    client.on(onSCGuildImpeachInfo);
    client.on(onSCGuildImpeach);
    client.on(onSCGuildList);
    client.on(onSCGuildApply);
    client.on(onSCGuildApplyUpdate);
    client.on(onSCRefuseGuildApply);
    client.on(onSCPlayerApplyList);
    client.on(onSCPlayerApplyUpdate);
    client.on(onSCGuildInvite);
    client.on(onSCGuildBosspanel);
    client.on(onSCGuildBossState);
    client.hear(onPassDay);
    client.on(onSCRedbagGuild);
    client.on(onSCGuildBossCallInfo);
    client.on(onSCGuildBossrank);
    client.on(onSCGuildBossFlagExp);
    client.on(onSCGuildShieldhp);
    client.hear(onGameStartHandler);
    client.hear(onGuildPanelOpen);
    client.hear(onPlayerDataUpdateHandler);
    client.hear(onRoleSkillInit);
    client.hear(onGuildDissolution);
    client.hear(onGuildInviteChange);
    client.hear(onLeavingGuildHome);
    // Both are needed: after a login the main screen comes later than the map, and its parts can't
    // be hidden before it exists.
    client.hear(showBeastFight<Event::MapChangeEnd>);
    client.hear(showBeastFight<Event::BATTLEUI_LOADJ_COMP>);

    UIManager& screens = client.uiManager;
    screens.add<GuildFrameUI>(Screen::GuildFrameUI, window(FrameSmallTabUI::layout), "");
    // Two guides introduce the same window.
    GuideInterface::addIntroducedWindow(GUIDE_ID::GUILD_GUIDE, Screen::GuildFrameUI);
    GuideInterface::addIntroducedWindow(GUIDE_ID::GUILD_INFO_GUIDE, Screen::GuildFrameUI);
    screens.add<GuildApplyListUI>(Screen::GuildApplyListUI, {});
    screens.add<GuildNoJoinWindowUI>(Screen::GuildNoJoinWindowUI, window(WindowUI::layout));
    screens.add<GuildControlUI>(Screen::GuildControlUI, {.foreground = Foreground::presentation}, {});
    screens.add<GuildCreateUI>(Screen::GuildCreateUI, {});
    screens.add<GuildInvitationListUI>(Screen::GuildInvitationListUI, {});

    screens.add<GuildBulltinUI>(Screen::GuildBulltinUI, {});
    screens.add<GuildPositionSetUI>(Screen::GuildPositionSetUI, {}, FIRST_BOT);
    screens.add<GuildImpeachUI>(Screen::GuildImpeachUI, {});
    screens.add<GuildDonateUI>(Screen::GuildDonateUI, {});
    screens.add<GuildSkillUI>(Screen::GuildSkillUI, {});
    screens.add<GuildRedpacketUI>(Screen::GuildRedpacketUI, {});
    screens.add<GuildBossFightUI>(Screen::GuildBossFightUI, bossFightEntry("guild/GuildBossFightUISkin"));
    popUps().addToFights(Screen::GuildBossFightUI);
    screens.add<GuildBossAwardTips>(
        Screen::GuildBossAwardTipsUI,
        {.foreground = Foreground::presentation, .layout = "guild/GuildBossAwardTipsSkin", .isUnused = true}, 353);

    auto openBeast = [] { GuildInterface::openGuildUIByType(GuildDefine::TabBar::GUILDBoss); };
    auto isBeastAvailable = [] {
        // The notice needs a guild of sufficient level, a beast that hasn't come and gone today,
        // and a guild home that is open; an empty text from whyNoHomeYet() means that nothing
        // stands in the way.
        bool mayCall = GuildInterface::getHasGuild() && guildInfo().getLvl() >= GuildDefine::LEVEL_OF_BEASTS;
        return mayCall && !isBeastGone() && GuildInterface::whyNoHomeYet().empty();
    };
    activities().add({ACTIVITY_ID::GUILD_BOSS},
                     {.go = openBeast, .wantsNotice = isBeastAvailable, .mayAdvertise = GuildInterface::getHasGuild});

    badges().add<Event::GuildFlagValueChange>("guild", [] { return guildInfo().hasFlagValue(); });
    // Checked at both events, because the condition combines a flag of the guild with the position
    // from the player's data.
    badges().add<Event::GuildFlagValueChange, Event::PlayerDataUpdate>("guildFounded", [] {
        return guildInfo().isJustFounded && master().attributes().guildPosition == GUILD_POSITION_MAST;
    });
    for (auto [name, flag] : {std::pair("guildWelfare", GUILD_FLAG_REWARD),
                              {"guildSkill", GUILD_FLAG_SKILL},
                              {"guildApply", GUILD_FLAG_REQUEST_LIST},
                              {"guildImpeach", GUILD_FLAG_IMPEACH}}) {
        // The flag is copied into the function, which lives on after the loop has ended.
        badges().add<Event::GuildFlagValueChange>(name, [flag] { return guildInfo().getFlagValue(flag); });
    }
    // Whether a skill can be raised may change with the player's data, the guild's level or the
    // skills themselves, so each of these events checks it again.
    badges().add<Event::PlayerDataUpdate, Event::GuildLvlChange, Event::RoleSkillUpdate>(
        "guildAnySkill", [] { return guildInfo().hasGuildSkillCanLevup1(); });
    hud().addStronger(StrongerCheck::guildSkill, "guildSkill");
    hud().addButton(FUNCBTNDEFINE::GUILD, {.open = [] { eventBus().dispatch(Event::GuildPanelOpen{}); }});
    hud().addMessageIcon(MessageIcon::newguild, [] { uiManager().openUI(Screen::GuildInvitationListUI); });
    // The menu passes the chosen player, whose id the window needs to know whose position to set.
    addPlayerMenuAction(PlayerMenu::GuildPosition, [](const PlayerMenuData& player) {
        uiManager().openUI(Screen::GuildPositionSetUI, player.playerId);
    });
    addPlayerMenuAction(PlayerMenu::GuildKickOut,
                        [](const PlayerMenuData& player) { GuildActions::kick(player.playerId); });
    addPlayerMenuAction(PlayerMenu::Demise,
                        [](const PlayerMenuData& player) { GuildActions::demise(player.playerId); });
    addPlayerMenuAction(PlayerMenu::InviteGuild, [](const PlayerMenuData& player) {
        // The second function tells the menu whether the player is already a member of this guild.
        GuildInterface::invite(player.playerId);
    }, [](PlayerId player) { return guildInfo().getMemberVo(player) != nullptr; });
    // These ways lead straight to the place in the guild where an item can be gained, and ignore
    // the number they are given.
    gainWays().add(36, [](int) { GuildInterface::openGuildUIByType(GuildDefine::TabBar::GUILDBoss); });
    gainWays().add(116, [](int) { return GuildInterface::openGuildDonatePanel(); });
    gainWays().add(138, [](int) { GuildActions::openSkills(); });
    // Using such an item opens a window; the functions here don't touch the unit in the bag. Code
    // 33 takes the route through the event, so it passes the gate in onGuildPanelOpen().
    useCodes().add(9, [](const BagUnit&) { GuildInterface::openGuildDonatePanel(); });
    useCodes().add(10, [](const BagUnit&) { GuildInterface::openGuildUIByType(GuildDefine::TabBar::GUILDBoss); });
    useCodes().add(33, [](const BagUnit&) { eventBus().dispatch(Event::GuildPanelOpen{}); });
});
