/*
 * Fills a guild window with five tabs and registers it with the client. GuildUI supplies the tab
 * list, turns a tab number into a page name and keeps the red dots current, while the pages fill
 * their own controls. The pages read guildInfo() and master() anew at each refresh, so an event
 * only has to trigger refresh() and carries no data into it. Buttons hand over to GuildActions and
 * other modules.
 */
#include "modules/unused/guildHall/GuildUI.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/ui/Rt.h"
#include "core/utils/SharedTexts.h"
#include "modules/dup/DupInfo.h"
#include "modules/dupPages/DupPagesScreens.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildScreens.h"
#include "modules/guild/ui/GuildBossUI.h"
#include "modules/guild/ui/GuildLine.h"
#include "modules/guildMine/GuildMineInterface.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

// The order is that of the tabs. onShow() takes the entry at tab - 1, and getTabList() and
// onTabChosen() use fixed indexes, so moving a name changes which page a caller's number opens: 3
// gives "guildDup".
static const std::string pageNames[] = {"hall", "roll", "guildDup", "rank", GuildDefine::TabBar::GUILDBoss};

std::string GuildUI::getUITitle() {
    constexpr int textGuild = 100235;
    return lang(textGuild);
}

// Conditions given as lambdas are evaluated when the frame calls them, not when the list is built.
// They therefore follow changes in the gates and in the dungeon's state without a new list.
std::vector<TabCnf> GuildUI::getTabList() {
    constexpr int textHall = 100224, textMembers = 100225, textDungeon = 50132028, textList = 100226,
                  textBeast = 100228;
    // hasAward() or isSweep() keeps the dot on however often the tab has been seen. hasDupFight()
    // counts only until the tab has been chosen once in this window.
    auto hasDungeonDot = [this] {
        const GuildDupInfo& dungeon = dupInfo().guildDupInfo;
        return dungeon.hasAward() || dungeon.isSweep() || (dungeon.hasDupFight() && !hasSeenDungeon_);
    };
    return {{.pageName = pageNames[0],
             .tabName = lang(textHall),
             .page = pageKind<GuildHallPage>("guild/GuildHallPageSkin"),
             .showRedDot = badges().test({"guildWelfare", "guildApply", "guildSkill", "guildMine"})},
            {.pageName = pageNames[1],
             .tabName = lang(textMembers),
             .page = pageKind<GuildMembersPage>("guild/GuildRollPageSkin")},
            {.pageName = pageNames[2],
             .tabName = lang(textDungeon),
             .page = guildDupPage(),
             .openFunc = [] { return Gate().entry(ENTRY_GUILD_DUP).ok(); },
             .showRedDot = hasDungeonDot},
            {.pageName = pageNames[3],
             .tabName = lang(textList),
             .page = pageKind<GuildRankPage>("guild/GuildRankPageSkin")},
            {.pageName = pageNames[4],
             .tabName = lang(textBeast),
             .page = pageKind<GuildBossUI>("guild/GuildBossUISkin"),
             .bg = GuildDefine::BEAST_PAINTING,
             .openFunc = [] { return Gate().entry(ENTRY_GUILD_BOSS).ok(); }}};
}

void GuildUI::onShow(int tab) {
    // Numbers 1 to 5 have a page. Anything else, including 0, passes an empty name instead of
    // reading outside the array.
    bool exists = tab >= 1 && tab <= int(std::size(pageNames));
    FrameSmallTabUI::onShow(exists ? pageNames[tab - 1] : "");
    refreshCoinBar({"gold", "bindGold"});
}

void GuildUI::addEvents() {
    FrameSmallTabUI::addEvents();
    listen<Event::GuildFlagValueChange>([this](auto&) { showRedDot(); });
    listen<Event::GuildRedDot>([this](auto&) { showRedDot(); });
    listen<Event::ClosedEntryUpdate>([this](auto&) {
        // The current tab becomes the default before the view is refreshed, so that the player
        // stays on it when entries open or close. Before a tab is chosen there is nothing to keep.
        if (chosenTab()) setDefaultPage(chosenTab()->pageName);
        refreshView();
    });
}

void GuildUI::onTabChosen(const TabCnf& tab) {
    if (tab.pageName == GuildDefine::TabBar::GUILDBoss) network().sendMsg(CS_GUILD_BOSSPANEL{});
    // The exchange runs only for the dungeon's tab, because || stops earlier for the others. The
    // first visit sets the flag, gets false back and goes on to redraw the dots; later visits get
    // true and return.
    if (tab.pageName != pageNames[2] || std::exchange(hasSeenDungeon_, true)) return;
    showRedDot();
}

// Attaches the handlers and badges once, apart from the data that refresh() shows. The four badges
// bound here are the ones the hall's tab tests for its own dot, so a new badge belongs in both
// places.
void GuildHallPage::build() {
    constexpr int textNoWar = 100214;
    GuildActions::offerAutoAccept(*autoAccept);
    donate->onClick = [] { GuildInterface::openGuildDonatePanel(); };
    apply->onClick = [] { uiManager().openUI(Screen::GuildApplyListUI); };
    edit->onClick = [] { GuildActions::editBulletin(); };
    welfare->onClick = [] { GuildActions::takeWelfare(); };
    skill->onClick = [] { GuildActions::openSkills(); };
    station->onClick = [] { GuildActions::goHome(); };
    mine->onClick = [] { GuildMineInterface::openGuildMine(""); };
    // This button opens nothing and only answers with a message.
    war->onClick = [] { refuse(textNoWar); };
    badges().bind(*apply, {"guildApply"});
    badges().bind(*welfare, {"guildWelfare"});
    badges().bind(*skill, {"guildSkill"});
    badges().bind(*mine, {"guildMine"});
}

void GuildHallPage::onShow() {
    refresh();
    leader_.showAnew(*figure);
    // The leader's figure can arrive after the page has opened. This event goes straight to
    // leader_ and leaves the texts alone.
    listen<Event::OtherFigure>([this](const Event::OtherFigure& event) { leader_.onFigure(event); });
    listen<Event::SelfGuildInfoChange, Event::GuildPositionChange, Event::GuildMemberAdd, Event::GuildMasterChange,
           Event::GuildBulltinChange, Event::GuildReputationChange, Event::GuildAutoacceptChange,
           Event::GuildFlagValueChange, Event::ClosedEntryUpdate>(&GuildHallPage::refresh);
}

// Writes the whole page from the current data, so it can run after any of the events above, in any
// order and repeatedly.
void GuildHallPage::refresh() {
    constexpr int textMaster = 18001;
    const GuildVo& guild = guildInfo().getSelfGuildVo();
    std::int64_t position = master().attributes().guildPosition;
    // The name sits inside rich text, so rt::plain has it shown as it is written and not read as
    // markup.
    mastName->setString(rt::color(Color::GREEN, lang(textMaster)) + " " + rt::plain(guild.mastName));
    name->setString(guild.name);
    rank->setString(guild.rank);
    lv->setString(guildInfo().getLvl());
    num->setString(std::to_string(guildInfo().getMemberNum()) + "/" + std::to_string(guild.maxNum));
    fame->setString(guildInfo().getReputationVal());
    fund->setString(guild.donation);
    bulletin->setString(GuildActions::bulletinText());
    edit->setVisible(position == GUILD_POSITION_MAST);
    // Ranks are compared as numbers: the elders' value and all lower ones show the button, while
    // editing needs exactly the master's value.
    apply->setVisible(position <= GUILD_POSITION_ELDERS);
    taken->setVisible(guildInfo().getIsGetedWelfare());
    // The handler given to disable() is for taps on the button while it is disabled. Here it gives
    // a message; the station below keeps its usual action, goHome().
    if (master().isClosedEntry(ENTRY_GUILD_SKILL)) disable(*skill, [] { refuse(texts::functionNotOpenYet); });
    else enable(*skill);
    if (master().isClosedEntry(ENTRY_GUILD_MAP)) disable(*station, [] { GuildActions::goHome(); });
    else enable(*station);
    // Tell::nobody shows the stored setting without reporting a change, as a click by the player
    // would.
    autoAccept->setSelected(guildInfo().getAutoAccept(), CheckBox::Tell::nobody);
    leader_.show(*figure);
}

void GuildMembersPage::build() {
    impeach->onClick = [] { GuildActions::impeach(); };
    quit->onClick = [] { GuildActions::leaveGuild(); };
    badges().bind(*impeach, {"guildImpeach"});
}

// The page first shows the impeachment state already known. A later GuildTanHeInfoUpdate runs
// refresh() again with the new one.
void GuildMembersPage::onShow() {
    network().sendMsg(CS_GUILD_IMPEACH_INFO{});
    refresh();
    listen<Event::GuildMemberUpdate, Event::GuildMemberDelete, Event::GuildTanHeInfoUpdate, Event::GuildDemiseSuccess>(
        &GuildMembersPage::refresh);
}

// Besides onShow() and the events, a tap on a member also runs this, to move the mark to the
// chosen line.
void GuildMembersPage::refresh() {
    constexpr int textImpeach = 130330, textSupport = 18113;
    using enum GuildInfo::ImpeachState;
    GuildInfo::ImpeachState state = guildInfo().getTanheBtnState();
    // Only maySupport changes the label. That state and mayBegin enable the button; in the others
    // it is disabled, but a tap still reaches impeach().
    impeach->setString(lang(state == maySupport ? textSupport : textImpeach));
    if (state == mayBegin || state == maySupport) enable(*impeach);
    else disable(*impeach, [] { GuildActions::impeach(); });
    online->setString(guildInfo().getCurOnlineMemberNum());
    // The mark is found by the member's id, so it stays with him when the list's order changes.
    // The list keeps its scroll position, or each tap and each event would throw the player back
    // to the top.
    fill(*list, guildInfo().getMemberList(), [this](GuildMemberLine& line, const GuildMemberVo& member, int) {
        line.show(member, GuildDefine::getPositionColor(member.position));
        line.chosen->setVisible(member.id == chosen_);
        // The member is captured by value, as the handler runs long after this loop and the
        // guild's list may have changed by then.
        onTapAt(*line.line, [this, member](Vec2 at) {
            chosen_ = member.id;
            refresh();
            GuildActions::showMemberMenu(member, at);
        });
    }, {.jumpToTop = false});
}

// The static object's constructor takes the function that adds the window to a client. The final 1
// fits onShow()'s parameter and means the hall.
static const Feature guildHall("guildHall", [](Client& client) {
    client.uiManager.add<GuildUI>(Screen::GuildUI, {.layout = FrameSmallTabUI::layout, .isFullScreen = true}, 1);
});
