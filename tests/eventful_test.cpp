// While many things happen at once, each open window must stay up to date: when it is closed and opened again, it must
// show the same. Pages that choose or sort something when they open are left out.

#include "core/frames/FrameOfOpenActivity.h"
#include "core/frames/TabFrame.h"
#include "core/ui/Label.h"
#include "core/ui/PopUps.h"
#include "core/ui/RichText.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/onHook/OnHook.h"
#include "modules/openActivity/OpenActivity.h"
#include "modules/operateActivity/ActivityHall.h"
#include "modules/welfareHall/WelfareHall.h"
#include "protocol/PlayerProtocol.h"
#include "tests/EachPage.h"

#include <regex>

namespace {

// Pages that sort their items when they open, or put first what the player can do now.
const std::set<std::string> pagesThatSort{"BagUI ALL",     "EquipUI EquipStoneUI", "EquipUI EquipComposeUI",
                                          "MountEquipUI ", "RuneWindowUI ",        "ShopQuickBuyUI "};
// Pages whose counts and names change with the moment: an offer, a countdown, a fight, or other players' gifts.
const std::set<std::string> changingPages{"ArenaBattleUI ",         "DupAdvanceCardUI ",    "ItemFastUseUI ",
                                          "LimitItemFastUseUI ",    "ShowAwardUI ",         "DupCDUI ",
                                          "AttackCityCDUI ",        "AttackCityAppointUI ", "CrossServerFightTraceUI ",
                                          "GuildFrameUI memberList"};

using Texts = std::multiset<std::string>;

// Collects what a player can read in the visible part of the tree, and on the way the ids of the
// items shown. Digits are cut from node names, so "item1" and "item12" both become "item" and a
// text isn't tied to its row.
void gather(DisplayObject& node, const std::string& path, Texts& texts, std::set<int>& items) {
    if (!node.isVisible() || node.getName() == "coinBar") return;
    // Clock times, durations and numbers in brackets become "#", as they change between two looks:
    // "12:05", "5分" and "(3)" all read the same.
    static const std::regex row("[0-9]+"), time("[0-9]+:[0-9:]+|[0-9]+ ?(秒|分|小时|时)|[(][0-9]+[)]");
    std::string own = path + "/" + std::regex_replace(node.getName(), row, "");
    auto add = [&](const std::string& text, const std::string& look) {
        if (!text.empty()) texts.insert(own + " " + std::regex_replace(text, time, "#") + look);
    };
    // The red part of the colour is kept with the text, so a price that turns from red to white
    // counts as a difference even if its number stays.
    if (auto* label = dynamic_cast<Label*>(&node))
        add(label->getString(), " in " + std::to_string(label->getFontColor().r));
    if (auto* rich = dynamic_cast<RichText*>(&node)) add(rich->getString(), "");
    if (node.getName() == "redDot") add("dot", "");
    if (auto* cell = dynamic_cast<ItemGrid*>(&node); cell && cell->isValid()) items.insert(cell->getTid());
    if (auto* parent = dynamic_cast<Control*>(&node))
        parent->eachChild([&](DisplayObject& child) { gather(child, own, texts, items); });
}

// Both sets are sorted, as set_difference needs it, and repeated lines count: a text shown twice
// before and once afterwards is reported once. The result is empty if both agree.
std::string differences(const Texts& open, const Texts& openedAnew) {
    std::vector<std::string> gone, come;
    std::ranges::set_difference(open, openedAnew, std::back_inserter(gone));
    std::ranges::set_difference(openedAnew, open, std::back_inserter(come));
    std::string all;
    for (const std::string& line : gone) all += "\n  it said:     " + line;
    for (const std::string& line : come) all += "\n  instead of:  " + line;
    return all;
}

struct EventfulWorld : TestHud {
    EventfulWorld() : TestHud(90) { run(2); }

    // An empty name closes all windows except the main screen.
    static void closeAllBut(std::string_view name) {
        popUps().clear();
        onHook().stopOnHook();
        for (Panel* one : uiManager().frontToBack()) {
            if (one->getName() != Screen::BattleUI.name && one->getName() != name) uiManager().closeSilently(*one);
        }
    }
    // Closes the window first, so that it is really built anew, and then chooses the page in the
    // way its kind of frame needs. An empty page keeps the one that the window chose itself.
    // Returns false if the window doesn't stay open.
    bool open(const std::string& name, const std::string& page) {
        closeAllBut("");
        run(0.5);
        uiManager().openUI(name, {});
        run(0.5);
        auto* frame = dynamic_cast<TabFrame*>(uiManager().getOpenedUI(name));
        if (frame && !page.empty()) frame->choosePage(frame->tabIndex(page));
        auto* hall = dynamic_cast<FrameOfOpenActivity*>(uiManager().getOpenedUI(name));
        if (hall && !page.empty()) hall->selectChildUI(page);
        run(2);
        return uiManager().isUIOpened(name);
    }
    // Also adds the items it sees to the member items, which muchHappens() relies on.
    Texts textsOf(const std::string& name) {
        Texts texts;
        if (Panel* window = uiManager().getOpenedUI(name)) gather(*window, "", texts, items);
        return texts;
    }
    // The window must be open to be asked for its tabs. One without tabs gives a single empty
    // name, so that the caller's loop still visits it once.
    std::vector<std::string> pagesOf(const std::string& name) {
        open(name, "");
        std::vector<std::string> pages;
        auto* frame = dynamic_cast<TabFrame*>(uiManager().getOpenedUI(name));
        if (frame) std::ranges::transform(frame->tabs(), std::back_inserter(pages), &TabCnf::pageName);
        std::vector<TabInfo> ofHall;
        if (name == "WelfareHallUI") ofHall = welfarePages().tabs();
        if (name == "OpenActivityUI") ofHall = openActivityPages().tabs();
        if (name == "OperateActivityHallUI") ofHall = activityHall().activities();
        for (const TabInfo& tab : ofHall) {
            if (tab.hasTab) pages.push_back(tab.key);
        }
        return pages.empty() ? std::vector<std::string>{""} : pages;
    }
    // The player gets, or loses, all items in the window and the currencies that pay for them. He may gain a level,
    // and a new day begins.
    void muchHappens(const std::string& name) {
        items.clear();
        // Called only to fill items with what the window shows now.
        textsOf(name);
        // Turns over with each call, so the pages of a window meet gains and losses by turns,
        // starting with a gain.
        isRich = !isRich;
        for (AttrKey key : {UPDATE_GOLD, UPDATE_BIND_GOLD, UPDATE_FAME, UPDATE_HONOR, UPDATE_FEATS, UPDATE_LILIAN,
                            UPDATE_GUILD_DONATE})
            player.set(key, isRich ? 900000 : 0);
        for (int item : items) {
            if (isRich) server::giveItem(player, item, 30, BagSource::OTHER);
            else server::takeItem(player, item, server::countItem(player, item));
        }
        player.gainExp(server::expOfLevel(player.data.level), 0);
        // Goes to one minute after the next midnight: at 10:00 this skips 86400 + 60 - 36000 =
        // 50460 seconds.
        server.skip(server.dayStart() + 86400 + 60 - server.now());
        run(2.5);
        // The events may have opened other windows. The one under test must stay open, since
        // reopening it would refresh it.
        closeAllBut(name);
        run(1);
    }

    std::set<int> items;
    bool isRich = false;
};

struct EventfulMinutes : testing::TestWithParam<int> {};
constexpr int shares = 20;  // number of tests that share the windows; they can run at the same time
INSTANTIATE_TEST_SUITE_P(OpenWindows, EventfulMinutes, testing::Range(0, shares));

}

TEST_P(EventfulMinutes, KeepAllWindowsUpToDate) {
    EventfulWorld game;
    int number = 0;
    for (const std::string& name : screensInPlay({"AccountLoginUI", "BattleUI", "TitlePageUI", "BattleDeadUI"})) {
        // Counts each window, including those of other shares, so that all tests number them
        // alike: share 3 takes the windows 3, 23, 43 and so on.
        if (number++ % shares != GetParam()) continue;
        for (const std::string& page : game.pagesOf(name)) {
            // A window without pages gives a name with a space at its end, as in the two lists
            // above.
            std::string place = name + " " + page;
            SCOPED_TRACE(place);
            if (pagesThatSort.contains(place) || changingPages.contains(place) || !game.open(name, page)) continue;
            game.muchHappens(name);
            // The events themselves may close a window, and then there is nothing to compare.
            if (!uiManager().isUIOpened(name)) continue;
            Texts before = game.textsOf(name);
            if (game.open(name, page)) EXPECT_EQ(differences(before, game.textsOf(name)), "");
        }
    }
}
