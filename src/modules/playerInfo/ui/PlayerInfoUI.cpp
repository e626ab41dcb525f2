/*
 * Runs the window around the inspected player: it asks the server for his open lines and his
 * character, offers a tab for each and corrects the tabs when the list of lines arrives. The pages
 * get the player's id from the window through inspectedPlayer, so it is kept in one place. They
 * also share the functions here that set up and update the buttons for befriending and comparing.
 */
#include "modules/playerInfo/ui/PlayerInfoUI.h"

#include "core/Client.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/frames/Painting.h"
#include "core/ui/Helpers.h"
#include "modules/master/Master.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "modules/playerInfo/ui/CheckMountUI.h"
#include "modules/playerInfo/ui/CheckPlayerUI.h"

namespace {
// One tab of a growth line: its page name, the text id of its caption and the line that
// CheckMountUI::onShow receives.
struct LineTab {
    const char* pageName;
    int caption;
    MountType line;
};
}
// The tabs appear in this order after the character's. The page names must differ, because
// refreshTabBar compares tabs by them alone.
static constexpr LineTab lineTabs[] = {
    {"mount", 15100, TYPE_ZQ},  {"magicwepon", 15102, TYPE_FQ}, {"pet", 15105, TYPE_LC},     {"wing", 15101, TYPE_XY},
    {"weapon", 15103, TYPE_SB}, {"petweapon", 15104, TYPE_LW},  {"petmount", 12112, TYPE_LQ}};

void PlayerInfoUI::build() {
    FrameBigTabUI::build();
    need("top/gold").setVisible(false);
    need("top/bindgold").setVisible(false);
}

void PlayerInfoUI::onShow(PlayerId playerId) {
    // Set first, since getTabList and, through inspectedPlayer, the pages read it.
    playerId_ = playerId;
    hasBg_ = false;
    network().sendMsg(CS_OTHER_MODULE{playerId});
    // Requested whichever tab is used later: befriend takes the player's name from this reply,
    // also on the pages of the lines.
    network().sendMsg(CS_OTHER_PLAYER_INFO{playerId, PLAYER_INFO_SERVER_CHAR});
    FrameBigTabUI::onShow("char");
    listen<Event::PlayerMoudleOpen>(&PlayerInfoUI::refreshTabBar);
}

// Until the server has sent the player's growth lines, each line has a tab.
std::vector<TabCnf> PlayerInfoUI::getTabList() {
    constexpr int textHero = 100115;
    const std::optional<SC_OTHER_MODULE>& open = kept<PlayerInfo>().modules;
    // The stored list may still be about the player inspected before. It then counts as not told,
    // and all eight tabs are offered.
    bool isTold = open && open->playerId == playerId_;
    std::vector<TabCnf> tabs{{.pageName = "char",
                              .tabName = lang(textHero),  // 角色
                              .page = pageKind<CheckPlayerUI>("playerInfo/checkPlayerUISkin")}};
    for (const LineTab& tab : lineTabs) {
        const MountKind& kind = MountDefine::kindOf(tab.line);
        // A list with the ids of mount and wings leaves three tabs: character, mount and wings.
        if (isTold && !contains(open->moduleIds, kind.function)) continue;
        tabs.push_back({.pageName = tab.pageName,
                        .tabName = lang(tab.caption),
                        .page = pageKind<CheckMountUI>("playerInfo/checkMountUISkin"),
                        .pageKey = "line",
                        .argument = tab.line,
                        .bg = tab.line == TYPE_ZQ ? "ui/qk/qkjpg/qk.jpg.skill01.jpg" : ""});
    }
    return tabs;
}

// A tab without its own background keeps the current one.
void PlayerInfoUI::refreshBg(const TabCnf& tab) {
    constexpr int textInspect = 70909;
    if (!tab.bg.empty()) painting_->showPicture(tab.bg);
    else if (!hasBg_) painting_->showPicture(getDefaultBg());
    hasBg_ = true;
    setTitle(lang(textInspect));
}

// The open page stays as it is if the tabs stay the same.
void PlayerInfoUI::refreshTabBar() {
    // `modules` has a value here, because the event is sent only after initPlayerModuleOpen has
    // filled it.
    if (kept<PlayerInfo>().modules->playerId != playerId_) return;
    if (std::ranges::equal(tabs(), getTabList(), {}, &TabCnf::pageName, &TabCnf::pageName)) return;
    // Comes before refreshView, so that the new tabs open on the page the player had chosen.
    if (const TabCnf* chosen = chosenTab()) setDefaultPage(chosen->pageName);
    refreshView();
}

PlayerId PlayerInfoUI::inspectedPlayer(const Panel& page) {
    // The page must be a direct child of this window: with any other parent the cast throws
    // std::bad_cast.
    return dynamic_cast<PlayerInfoUI&>(*page.getParent()).playerId_;
}

static void befriend(const Panel& page) {
    const OtherPlayerData& known = kept<PlayerInfo>().character;
    PlayerMenuData player{.playerId = PlayerInfoUI::inspectedPlayer(page)};
    // The stored character can be about someone else until the reply arrives. The name is then
    // left out, as it wouldn't belong to the id.
    if (known.playerId == player.playerId) player.playerName = known.playerName;
    runPlayerAction(PlayerMenu::AddFriend, player);
}

void PlayerInfoUI::bindOperations(const Panel& page, Control& buttons) {
    constexpr int textAction = 70312, textBefriend = 70910, textCompare = 70911;
    auto& addfriend = *buttons.getChild<Button>("addfriend");
    auto& contrast = *buttons.getChild<Button>("contrast");
    buttons.getChild<Label>("operateName")->setString(lang(textAction));  // 操作
    addfriend.setString(lang(textBefriend));                              // 加为好友
    contrast.setString(lang(textCompare));                                // 属性对比
    // The button is grey, but a tap still runs this handler and gives the refusal.
    disable(contrast, [] { refuse(LANG_FUNC_NOT_OPEN); });
    // Bound once in build, yet right for each player, since befriend asks for the id at the tap.
    // The page is held by reference and must outlive the button's handler.
    addfriend.onClick = [&page] { befriend(page); };
}

// "addfriend" is grey for a friend, and a tap says why. For the player himself there are no buttons.
void PlayerInfoUI::showOperations(const Panel& page, Control& buttons) {
    buttons.setVisible(inspectedPlayer(page) != master().attributes().playerId);
    auto& addfriend = *buttons.getChild<Button>("addfriend");
    // Both branches are needed: the button may still be grey from another player or from a friend
    // who has since been removed.
    if (isPlayerActionDone(PlayerMenu::AddFriend, inspectedPlayer(page)))
        disable(addfriend, [&page] { befriend(page); });
    else enable(addfriend);
}
