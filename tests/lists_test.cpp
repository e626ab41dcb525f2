// If a player taps several rows of a list, each tap acts on the row that he saw, even if the list has moved up, sorted
// itself, scrolled or unfolded since.

#include "core/base/TapTarget.h"
#include "core/base/TouchedAt.h"
#include "core/scene/MainScene.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "core/ui/ScrollView.h"
#include "modules/battleScene/TestHud.h"
#include "modules/chat/mail/MailInfo.h"
#include "modules/friend/FriendInterface.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/shop/ShopInfo.h"
#include "platform/engine/Input.h"

namespace {

constexpr double pace = 0.4;  // seconds between two taps

// One round of the first test: before sets the scene, the place of next is noted, meanwhile moves
// the rows, and then the old place is aimed at. The table below fills the fields by position, so
// their order matters.
struct List {
    // Without "/inner/", which the test puts between this and a name that begins with "item".
    // Other names in meanwhile and next are taken as whole paths.
    std::string rows;                    // the path of the rows
    std::string before;                  // a script
    std::vector<std::string> meanwhile;  // what moves the list: taps in it or elsewhere, or commands to the server
    std::string next;                    // the player taps where this was before
    bool isRefused = false;              // the tap is ignored, because something else is there now
    int level = 90;
};

// Ends with a separator, so that the next command can follow directly: repeated(2, "a") gives "a;
// wait 0.5; a; wait 0.5; ".
std::string repeated(int times, const std::string& words) {
    std::string script;
    while (times-- > 0) script += words + "; wait 0.5; ";
    return script;
}

// closeAll and foundGuild end with a separator because more follows them; block and buyOne don't,
// because repeated adds it. buyOne uses ok, so ok must be initialised first.
const std::string yes = "TipsUI/ui/yes", ok = "ItemAwardUI/root/foot/btn1",
                  closeAll = "wait 4; close; wait 1; close; wait 1; close; ",
                  chats = repeated(4, "server talk 7") + "close; open ChatUI; wait 1; tap channeltab/5",
                  block =
                      "tap FriendUI/pagefriend/list/inner/item1/txtname; wait 0.6; tap PlayerMenuUI/content/btnCon/2; "
                      "wait 0.8; tap TipsUI/ui/yes",
                  buyOne =
                      "tap OperateActivityHallUI/page:rushGoods/listViewItem/inner/item1/cell1/btnBuy; wait 0.6; tap " +
                      ok,
                  foundGuild = "open GuildCreateUI; wait 1; tap GuildCreateUI/inputEditBox; type 听潮阁; "
                               "tap GuildCreateUI/create; wait 1; ";

// Take friend requests A to D in rows 1 to 4. Refusing A puts C where B was, and a tap there must
// still mean B.
const List lists[] = {
    // A row goes, and the rows below move up.
    {"ChatUI/conent/privatechathead", chats, {"item1/close"}, "item2/close"},
    {"FriendUI/pageapply/list",
     repeated(4, "server befriend") + "wait 1; close; open FriendUI; wait 1; tap tabbar/2",
     {"item1/refuse"},
     "item2/refuse"},
    {"FriendUI/pageblacklist/list",
     "open FriendUI; wait 1; " + repeated(3, block) + "tap tabbar/4",
     {"item1/remove"},
     "item2/remove"},
    {"GuildApplyListUI/list",
     foundGuild + repeated(4, "server guild apply") + "close; open GuildApplyListUI",
     {"item1/refuse"},
     "item2/refuse",
     false,
     30},
    {"DupMultiPlayerAgreeUI/Fightlist",
     repeated(3, "server teaminvite 6001") + "close; open DupMultiPlayerAgreeUI",
     {"item1/disagree"},
     "item2/agree"},
    {"ShopUI/page:shop/goodList", "open ShopUI feats", {"item1/item1", "ShopUI/page:shop/right/btnBuy"}, "item1/item2"},
    {"MarketWindowUI/page:page/page:choose/list",
     "open MarketWindowUI; wait 1; tap page:page/right/kindList/inner/item1/kind1",
     {"item1/content/btnOperate", "EquipCompareUI/otherEquip/foot/buy/btnBuy"},
     "item2/content/btnOperate"},
    {"SPFindBackUI/list",
     "server recharge 2000; server skip 86400; " + closeAll + "open SPFindBackUI",
     {"item1/cell1", yes},
     "item1/cell2"},
    {"GuildMineUI/page:dragList/mineList", "open GuildMineUI", {"item1/dragFree"}, "item2/dragFree", true},
    // The list sorts itself again.
    {"ChatUI/conent/privatechathead", chats, {"server talk 7"}, "item1/close"},
    {"ChatUI/conent/get",
     "server redpacket; wait 1; close; open ChatUI; wait 1; tap channeltab/8; wait 1; tap input/hongbao/btnRecord",
     {"server redpacket"},
     "item1/btnGet"},
    {"WelfareHallUI/page:resFindBack/content",
     "server skip 86400; " + closeAll + "open WelfareHallUI resFindBack",
     {"item1/findGold", ok},
     "item2/findGold"},
    {"OperateActivityHallUI/page:rushGoods/listViewItem",
     "server skip 604800; " + closeAll + "open OperateActivityHallUI rushGoods; wait 1; " + repeated(2, buyOne),
     {"item1/cell1/btnBuy", ok},
     "item1/cell2/btnBuy"},
    {"WelfareHallUI/page:onlineAward/content",
     "server skip 7200; wait 2; close; open WelfareHallUI onlineAward",
     {"item1/get"},
     "item2/get"},
    // The list unfolds, or scrolls.
    {"AchieveWindowUI/page:page/catalogList", "open AchieveWindowUI", {"item2"}, "item3"},
    {"DupMultiPlayerUI/leftlist", "open DupMultiPlayerUI", {"item2"}, "item3"},
    {"CharUI/page:title/right/groupList", "open CharUI; wait 1; tap left/tablist/inner/item4", {"item2_0"}, "item3_0"},
    {"EquipUI/page:list/list/tbEquipList", "open EquipUI; wait 1; drag 350,300 350,355; wait 1", {"item7"}, "item4"},
};

struct Lists : TestHud {
    explicit Lists(int level) : TestHud(level) {
        for (AttrKey money : {UPDATE_GOLD, UPDATE_FEATS}) player.set(money, 50'000);
        hand.server = [this](std::string_view words) { server.command(words); };
        run(2);
        hand.run("close");
    }

    // Appends the texts below a node, in the order of the children. It doesn't go into a Button,
    // so a changed caption alone doesn't make a row count as another one.
    static void read(DisplayObject& node, std::string& words) {
        auto tell = [&words](const std::string& text) { words += text.empty() ? "" : text + " "; };
        if (auto* label = dynamic_cast<Label*>(&node)) tell(label->getString());
        if (auto* text = dynamic_cast<RichText*>(&node)) tell(text->getString());
        auto* parent = dynamic_cast<Control*>(&node);
        if (parent && !dynamic_cast<Button*>(parent))
            parent->eachChild([&](DisplayObject& child) { read(child, words); });
    }

    // The text of the row that a tap at this point would reach.
    static std::string rowAt(Vec2 at) {
        DisplayObject *row = nullptr, *target = nullptr;
        // Goes from the touched node up to the root. target is the highest tagged node so far, and
        // each ScrollView on the way makes it the row, so with nested lists the outer one decides.
        // Without a tagged node inside a ScrollView, the text stays empty.
        for (DisplayObject* node = &touchedAt(mainScene(), at); node; node = node->getParent()) {
            if (node->ext<TapTarget>().thing != 0) target = node;
            if (dynamic_cast<ScrollView*>(node)) row = target;
        }
        std::string words;
        // Starts with the children, because read would stop at once at a row that is itself a
        // Button. The cast needs the row to be a Control.
        if (row) static_cast<Control*>(row)->eachChild([&](DisplayObject& child) { read(child, words); });
        return words;
    }

    // apart counts from one touch to the next: with 0.4, the finger is down for 0.06 s and up for
    // 0.34 s. It must be more than 0.06.
    void tap(Vec2 at, double apart = pace) {
        constexpr int finger = 7;
        input().began(finger, at);
        run(0.06);
        input().ended(finger, at);
        run(apart - 0.06);
    }
};

}

TEST(TapsDownAList, ActOnTheRowThatHeSaw) {
    for (const List& list : lists) {
        Lists game(list.level);
        game.hand.run(list.before);
        game.run(1.5);
        auto place = [&](const std::string& node) {
            return game.hand.place(node.starts_with("item") ? list.rows + "/inner/" + node : node);
        };
        // Noted before anything moves and not looked up again, because the finger goes to where
        // the row was.
        Vec2 next = place(list.next);
        std::string row = game.rowAt(next);
        for (const std::string& each : list.meanwhile) {
            // A tap's place is looked up only now, because a confirmation window such as TipsUI
            // may open only with the tap before it. A server command takes the same 0.4 s as a
            // tap; 7 is the length of "server ".
            if (!each.starts_with("server ")) game.tap(place(each));
            else game.server.command(each.substr(7)), game.run(pace);
        }
        // A case whose list stays still would pass the next check without proving anything.
        EXPECT_NE(game.rowAt(next), row) << list.rows << ": nothing has moved";
        // aim tells where a tap at this point would go, or nothing if it would be ignored.
        // Comparing the text there shows whether it is the row that was seen.
        std::optional<Vec2> to = mainScene().tapGuard().aim(next);
        EXPECT_EQ(to ? game.rowAt(*to) : "", list.isRefused ? "" : row) << list.rows;
    }
}

// A row has gone, and the others have moved up. A tap first reaches the row that the player saw, then for a moment
// none, and after that the row that is there now.
TEST(TapsDownAList, SpendNothingWhileHeMayMeanEitherRow) {
    Lists game(90);
    game.hand.run("open ShopUI feats; wait 1");
    const std::string goods = "ShopUI/page:shop/goodList/inner/item1/";
    Vec2 next = game.hand.place(goods + "item2");
    std::string first = game.rowAt(next);
    game.tap(game.hand.place(goods + "item1"));
    game.tap(game.hand.place("ShopUI/page:shop/right/btnBuy"));
    std::string then = game.rowAt(next);
    ASSERT_NE(then, first);
    auto meant = [&] {
        std::optional<Vec2> to = mainScene().tapGuard().aim(next);
        return to ? game.rowAt(*to) : "";
    };
    // The tap on btnBuy began 0.4 s ago. The other two checks come at about 0.7 and 1.0 s, so the
    // guard must refuse at the one and give way by the other.
    EXPECT_EQ(meant(), first);
    game.run(0.3);
    EXPECT_EQ(meant(), "");
    game.run(0.3);
    EXPECT_EQ(meant(), then);
}

// Rows move after a purchase, but quick taps mean their old places. With 0.65 s between the taps, the
// player may have looked again before the third purchase, which is refused.
TEST(TapsDownAList, BuyNothingElseInALongRun) {
    const std::string goods = "ShopUI/page:shop/goodList/inner/", buy = "ShopUI/page:shop/right/btnBuy";
    for (double apart : {0.3, 0.5, 0.65}) {
        Lists game(90);
        game.hand.run("open ShopUI feats; wait 1");
        // Read before the purchases, so that an offer's index is its position in the untouched
        // list: "012" means that the first three were bought.
        std::vector<ShopItem> offers = shopInfo().getItemByTab(ShopTab::feats);
        std::vector<Vec2> places;
        // All six places are noted before the first tap. Looked up one by one, they would follow
        // the moving rows, and the guard would have nothing to do.
        for (const std::string& place :
             {goods + "item1/item1", buy, goods + "item1/item2", buy, goods + "item2/item1", buy})
            places.push_back(game.hand.place(place));
        for (Vec2 place : places) game.tap(place, apart);
        std::string bought;
        for (std::size_t offer = 0; offer < offers.size(); ++offer) {
            if (shopInfo().getBuyInfoById(offers[offer].row->id) > 0) bought += std::to_string(offer);
        }
        // 0.6 only separates the last of the three paces. There the third purchase has to be
        // missing, instead of falling on another offer.
        EXPECT_EQ(bought, apart > 0.6 ? "01" : "012") << apart;
    }
}

// The first tap folds the rows up, the second unfolds them again.
TEST(TapsDownAList, ActOnARowThatHasReturned) {
    Lists game(90);
    const std::string row = "AchieveWindowUI/page:page/catalogList/inner/item";
    game.hand.run("open AchieveWindowUI; wait 1; tap " + row + "2; wait 1");
    std::vector<Vec2> places;
    for (const char* number : {"1", "2", "3", "4"}) places.push_back(game.hand.place(row + number));
    std::string last = game.rowAt(places[3]);
    for (int tap = 0; tap < 3; ++tap) game.tap(places[std::size_t(tap)]);
    EXPECT_EQ(game.rowAt(places[3]), last);
    // Getting back the same point means that the tap isn't redirected: rows that went and came
    // back don't count as moved.
    EXPECT_EQ(mainScene().tapGuard().aim(places[3]), places[3]);
}

TEST(TapsDownAList, AnswerEachOfThem) {
    Lists game(90);
    const std::string row = "FriendUI/pageapply/list/inner/item";
    game.hand.run(repeated(4, "server befriend") + "wait 1; close; open FriendUI; wait 1; tap tabbar/2; wait 1");
    std::string last = game.rowAt(game.hand.place(row + "4/refuse"));
    std::vector<Vec2> places;
    for (const char* number : {"1", "2", "3"}) places.push_back(game.hand.place(row + number + "/refuse"));
    for (Vec2 place : places) game.tap(place);
    // Of requests A to D, only D may be left, and it stands first. Without the guard, the first
    // tap would remove A, the second C from B, C and D, and the third would find no row, leaving B
    // first.
    EXPECT_EQ(game.rowAt(places[0]), last);
}

// The player knows the list, and opens it within the same series of taps.
TEST(TapsDownAList, ActOnTheRowsThatItOpenedWith) {
    Lists game(90);
    const std::string row = "FriendUI/pageapply/list/inner/item";
    game.hand.run(repeated(5, "server befriend") + "wait 1; close; open FriendUI; wait 1; tap tabbar/2; wait 1");
    std::string last = game.rowAt(game.hand.place(row + "4/refuse"));
    // The tab is tapped first, so the list opens as part of the series, and the places of the rows
    // come from an earlier look.
    std::vector<Vec2> places{game.hand.place("tabbar/2")};
    for (const char* number : {"1", "2", "3"}) places.push_back(game.hand.place(row + number + "/refuse"));
    game.hand.run("tap tabbar/1; wait 1.5");
    for (Vec2 place : places) game.tap(place);
    // places[0] is the tab, so the first row is at 1. Three refusals bring the fourth request
    // there.
    EXPECT_EQ(game.rowAt(places[1]), last);
}

// After many taps elsewhere, the player has seen the list as it is now.
TEST(TapsDownAList, ReachTheRowThereAfterTapsElsewhere) {
    Lists game(90);
    game.hand.run(repeated(3, "server befriend") + "wait 1; close; open FriendUI; wait 1; tap tabbar/2; wait 1.5");
    Vec2 row = game.hand.place("FriendUI/pageapply/list/inner/item1/refuse"), tab = game.hand.place("tabbar/2");
    std::string first = game.rowAt(row);
    game.tap(tab);
    FriendInfo& friends = friendInfo();
    friends.removeApply(friends.getApplyList().front().role_id);
    // Four taps at 0.4 s make 1.6 s in which he could see the new row, so the old one no longer
    // counts.
    for (int taps = 0; taps < 4; ++taps) game.tap(tab);
    EXPECT_NE(game.rowAt(row), first);
    EXPECT_EQ(mainScene().tapGuard().aim(row), row);
}

// Each letter opens over the list, and is at the list's end when the player returns.
TEST(TapsDownAList, TakeTheItemsOfEachLetter) {
    Lists game(90);
    const std::string row = "ChatUI/conent/mail/inner/item";
    game.hand.run(repeated(4, "server mail") + "close; open ChatUI; wait 1; tap channeltab/6; wait 1");
    // Only the difference is compared, because letters may be waiting besides the four sent here.
    int waiting = kept<MailInfo>().noGetItemNum();
    std::vector<Vec2> rows;
    for (const char* number : {"1", "2", "3"}) rows.push_back(game.hand.place(row + number));
    for (Vec2 place : rows) {
        game.tap(place);
        game.tap(game.hand.place("ChatUI/conent/maildetail/receive"));
        Vec2 back = game.hand.place("ChatUI/conent/title/back");
        game.tap(back);  // closes the window that shows the received items
        game.tap(back);
    }
    // Three fewer means three different letters. Opening one of them twice would leave another
    // untouched, and the count too high.
    EXPECT_EQ(kept<MailInfo>().noGetItemNum(), waiting - 3);
}

TEST(TapsDownAList, PayForNothingThatWasFree) {
    Lists game(90);
    const std::string mines = "GuildMineUI/page:dragList/", mine = mines + "mineList/inner/item";
    // With nomoretip chosen on a paid one beforehand, a stray tap could cost gold at once, without
    // a window in between.
    game.hand.run("open GuildMineUI; wait 1; tap " + mine + "1/dragFree; wait 1.5; tap " + mine +
                  "1/drag; wait 0.6; tap TipsUI2/nomoretip; wait 0.3; tap TipsUI2/yes; wait 1.5; server skip 1800; "
                  "wait 2; close; open GuildMineUI; wait 1; tap " +
                  mines + "panBtnRefresh/btnRefresh; wait 2");
    std::vector<Vec2> places;
    for (const char* number : {"1", "2", "3"}) places.push_back(game.hand.place(mine + number + "/dragFree"));
    // Both kinds of gold are added up, so that a payment shows whichever it is taken from.
    std::int64_t owned = game.player.data.gold + game.player.data.bindGold;
    for (Vec2 place : places) game.tap(place);
    EXPECT_EQ(game.player.data.gold + game.player.data.bindGold, owned);
}

TEST(TapsDownAList, ReachTheRowsOfAPageThatJustOpened) {
    Lists game(90);
    game.hand.run("open ShopUI feats; wait 1");
    const std::string second = "ShopUI/page:shop/goodList/inner/item1/item2";
    Vec2 place = game.hand.place(second);
    std::string before = game.rowAt(place);
    game.tap(game.hand.place("ShopUI/left/tabList/inner/item3"));
    EXPECT_NE(game.rowAt(place), before);
    // A new page isn't a list that has moved: the point comes back unchanged, and the tap means
    // the row that is there now.
    EXPECT_EQ(mainScene().tapGuard().aim(place), place);
}

TEST(TapsDownAList, ChooseWhatHeSawOnASlowLine) {
    Lists game(90);
    game.hand.run("open ShopUI feats; wait 1");
    // Switched on after the window has opened, so that the purchases are answered late and the
    // rows move out of step with the taps.
    game.server.switches.slow = 0.5;
    const std::string goods = "ShopUI/page:shop/goodList/inner/", buy = "ShopUI/page:shop/right/btnBuy";
    std::vector<Vec2> places;
    for (const std::string& place : {goods + "item1/item1", buy, goods + "item1/item2", buy})
        places.push_back(game.hand.place(place));
    Vec2 next = game.hand.place(goods + "item2/item1");
    std::string row = game.rowAt(next);
    for (Vec2 place : places) game.tap(place);
    EXPECT_NE(game.rowAt(next), row);
    std::optional<Vec2> to = mainScene().tapGuard().aim(next);
    // Two other goods were ordered, not this third one, so a tap at its old place must find it
    // wherever it stands by now.
    EXPECT_EQ(to ? game.rowAt(*to) : "", row);
}
