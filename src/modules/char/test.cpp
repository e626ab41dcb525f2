/*
 * Plays the character window against a simulated server: its skills, costumes and titles, and how
 * it opens and closes. A test builds its own world, changes the player through items, attributes
 * or packets, taps nodes by their path and lets time run so that answers can arrive. It then
 * compares what the window shows with the player data on the server, the messages said and the
 * packets sent. The state lives in that world and in global objects such as uiManager() and
 * dressInfo(), so the order of steps within a test matters.
 */
#include "config/ItemRow.h"
#include "config/TitleRow.h"
#include "core/SystemEvents.h"
#include "core/ui/Button.h"
#include "core/ui/CommonUI.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/char/Char.h"
#include "modules/char/ui/CharUI.h"
#include "modules/dress/Dress.h"
#include "modules/dress/DressInfo.h"
#include "modules/dress/DressServer.h"
#include "modules/equip/EquipServer.h"
#include "modules/heroSkill/HeroSkill.h"
#include "modules/heroSkill/HeroSkillDefine.h"
#include "modules/item/GainWays.h"
#include "modules/item/Tips.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Bag.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/Master.h"
#include "modules/master/SkillServer.h"
#include "modules/shop/Shop.h"
#include "modules/title/TitleInfo.h"
#include "modules/title/TitleServer.h"
#include "protocol/ItemProtocol.h"
#include "protocol/SystemProtocol.h"

#include "tests/TestWorld.h"
#include <set>

#include <gmock/gmock.h>

namespace {

using testing::HasSubstr;

// A costume shares its number with the item that grants it: ink is handed out as an item and later
// compared with dressId. For a woman the same item leads to another costume number.
constexpr int skillBook = 2518001, passiveBook = 2518002, plain = 21010001, ink = 21010003, snow = 21010004;
// Prefixes of node paths. Each ends with a slash, so a test only appends the rest, and sheet lies
// inside board.
const std::string info = "CharUI/page:char/", board = "CharUI/page:skill/", sheet = board + "describe/";
const std::string suits = "CharUI/page:dress/right/dressList/inner/", costume = "CharUI/page:dress/bottom/dressDetail/";
const std::string groups = "CharUI/page:title/right/groupList/inner/", title = "CharUI/page:title/bottom/titleDetail/";

// The steps that the tests share. sent() hands out the packets of a type and forgets them, so a
// second call counts only what was sent since the first.
struct Character : TestWorld {
    using TestWorld::TestWorld;

    bool shows(const std::string& path) const { return hand.find(path).isVisible(); }
    // The window must be open, because the result of opened() is used without a null check.
    bool isRed(const std::string& page) const { return commonUI().isRed(*uiManager().opened<CharUI>()->tabItem(page)); }
    void open(const std::string& page) {
        openCharUI(page);
        run(0.5);
    }
    // The time after the tap is enough for an answer at normal speed, but not when the server is
    // made slow.
    void press(const std::string& path) {
        hand.tap(path);
        run(0.7);
    }
    // The server hands over the item, and the pop-up that may offer to use it is closed so that
    // the next tap reaches the page under test.
    void give(int itemTId, int count) {
        server::giveItem(player, itemTId, count, BagSource::OTHER);
        run(0.2);
        uiManager().closeUI("ItemFastUseUI");
    }
    // Asks the server directly, so no bag window is needed. The item must be consumable by its
    // number, and whatever the use triggers has 0.7 seconds to appear.
    void use(int itemTId) {
        give(itemTId, 1);
        player.ask(CS_USE_BY_TID{itemTId, 1});
        run(0.7);
    }
    // The list in the packet replaces the former one: closing a second entry reopens the first,
    // and an empty list reopens everything.
    void close(ClosedEntry entry) { receive(SC_CLOSED_ENTRY{"{\"block_id\": [" + std::to_string(entry) + "]}"}); }
};

}

TEST(CharWindow, ShowsThePlayerAndFollowsHisChanges) {
    // The sign beside the name is hidden until the player has a union attribute; setting it to 2
    // below brings it up while the window stays open.
    Character game;
    game.open("char");
    EXPECT_EQ(game.text(info + "bottom/name/lblName"), "测试");
    EXPECT_FALSE(game.shows(info + "bottom/name/imgCampSign"));

    // The 7 is the step of the worn item and comes back as "+7" on its slot.
    ASSERT_TRUE(server::wearItem(game.player, 9011003, 7, BagSource::GM));
    game.player.set(UPDATE_DEEPEN_DAMAGE, 1234);
    game.player.set(UPDATE_CRITICAL_DAMAGE, 999);
    game.player.set(UPDATE_ATTRIB_UNION, 2);
    game.run(1.5);
    // Power and attack are compared with the server's own data, not with fixed numbers, so a
    // change to the tables doesn't break these lines.
    EXPECT_EQ(game.text(info + "right/fight"), std::to_string(game.player.data.fight));
    EXPECT_EQ(game.text(info + "right/baseatt/att1/val"), std::to_string(game.player.data.attack));
    EXPECT_EQ(game.text(info + "right/specialatt/att1/val"), "159%");
    EXPECT_EQ(game.text(info + "right/specialatt/att2/val"), "12.4%");
    EXPECT_EQ(game.text(info + "bottom/equip1/step"), "+7");
    EXPECT_TRUE(game.shows(info + "bottom/name/imgCampSign"));
    game.press(info + "bottom/equip1");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::EquipTipUI));
}

TEST(CharWindow, OpensOnlyWhatTheServerHasLeftOpen) {
    Character game;
    // An unknown page name gives null, just like a closed page.
    EXPECT_FALSE(openCharUI("achieve"));
    game.close(ENTRY_CHAR_INFO);
    EXPECT_FALSE(openCharUI("char"));
    EXPECT_EQ(game.said().back(), lang(70549));
    // With the first page closed, a call without a name falls through to the next available one,
    // here "skill".
    auto* window = static_cast<CharUI*>(openCharUI());
    ASSERT_TRUE(window);
    EXPECT_EQ(window->chosenTab()->pageName, "skill");
    // The figure preview is made on demand. The skill page doesn't need it, so it must not exist
    // before another page is chosen.
    EXPECT_FALSE(window->getShapePreviewUI());
    game.press("CharUI/left/tablist/inner/item3");
    EXPECT_TRUE(game.shows("CharUI/preview/title"));
    game.press("CharUI/left/tablist/inner/item2");
    EXPECT_FALSE(game.shows("CharUI/preview/title"));
    game.press("CharUI/top/close");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::CharUI));
    // This entry stands for the whole window, so no page is left to fall back on and even the call
    // without a name returns null.
    game.close(ENTRY_CHAR);
    EXPECT_FALSE(openCharUI());
}

TEST(CharSkills, ALinkToAGroupSelectsOneOfItsSkills) {
    Character game;
    game.give(passiveBook, 2);
    // The window stays open from the second group on, so this also checks that a new choice
    // reaches a page that is already showing.
    for (SkillType group : {ActiveSkill, LuomoSkill, UnActiveSkill, XinfaSkill}) {
        openCharUI("skill", group);
        game.run(0.5);
        EXPECT_EQ(game.text(sheet + "base/skilltype"), HeroSkillDefine::SkillTypeTxt(group));
    }
}

TEST(CharSkills, ALateAnswerKeepsTheSelectedSkill) {
    Character game;
    game.give(passiveBook, 2);
    game.open("skill");
    // The answer now takes 3 seconds. The two taps use up 1.4, so the other skill is selected
    // while the first request is still pending, and the run of 4 seconds covers the answer.
    game.server.switches.slow = 3;
    game.press(sheet + "levelup/jihuo");
    game.press(board + "deactiviteskills/skill5");
    std::string chosen = game.text(sheet + "base/skillname");
    game.run(4);
    // One of the two books is gone, which proves that the learning did take place and the
    // selection was really put to the test.
    EXPECT_EQ(server::countItem(game.player, passiveBook), 1);
    EXPECT_EQ(game.text(sheet + "base/skillname"), chosen);
}

TEST(CharSkills, ABookRaisesASkillUpToThePlayersLevel) {
    Character game;
    // A skill can't rise above the player's level, so level 2 leaves room for exactly one step
    // from level 1.
    game.player.setLevel(2);
    game.run(0.6);
    game.open("skill");
    EXPECT_FALSE(game.isRed("skill"));
    EXPECT_EQ(game.text(sheet + "levelup/txtcon"), "0/1");
    game.press(sheet + "levelup/levelup");
    // Without a book the client refuses by itself: it says why and sends nothing.
    EXPECT_TRUE(game.sent<CS_PLAYER_SKILL_UP>().empty());
    EXPECT_EQ(game.said().back(), lang(10260));

    game.give(skillBook, 9);
    EXPECT_TRUE(game.isRed("skill"));
    std::int64_t fight = game.player.data.fight;
    game.press(sheet + "levelup/levelup");
    // One step costs one book, 9 - 1 = 8. The books left over are why the second skill still shows
    // its arrow below, while the first has lost it at its limit.
    EXPECT_EQ(server::countItem(game.player, skillBook), 8);
    EXPECT_EQ(game.player.data.fight, fight + 100);
    EXPECT_EQ(game.text(sheet + "base/skilllevel"), "2/2");
    // The first text describes the current level and the second one the next, which is shown even
    // though the player can't reach it yet.
    EXPECT_THAT(game.text(sheet + "des1/skilldescribe"), HasSubstr("104%"));
    EXPECT_THAT(game.text(sheet + "des2/skilldescribe"), HasSubstr("108%"));
    // The next step needs player level 3, one more than he has.
    EXPECT_EQ(game.text(sheet + "full/needlv"), lang(111246, 3));
    EXPECT_FALSE(game.shows(sheet + "levelup") || game.shows(board + "activiteskills/skill1/onup"));
    EXPECT_TRUE(game.shows(board + "activiteskills/skill2/onup"));

    // A skill of this group has its own section in place of the notice about the limit, so the
    // notice must not linger from the skill before.
    game.press(board + "luomoskills/skill1");
    EXPECT_FALSE(game.shows(sheet + "full"));
    EXPECT_TRUE(game.shows(sheet + "luomoCon"));
    game.player.ask(CS_PLAYER_SKILL_UP{1});  // the server checks the limit, too
    EXPECT_EQ(server::skillLevel(game.player, 1), 2);
}

TEST(CharSkills, APassiveSkillIsLearntAndStaysSelected) {
    Character game;
    game.give(passiveBook, 2);
    game.open("skill");
    EXPECT_EQ(game.text(sheet + "base/skillname"), "破军");
    // Owned books against the cost: 2 in the bag, 1 needed. After learning it reads 1/2, since one
    // book is spent and the next step costs two.
    EXPECT_EQ(game.text(sheet + "levelup/txtcon"), "内修秘卷 2/1");
    std::int64_t fight = game.player.data.fight;
    game.hand.rush(sheet + "levelup/jihuo", 3);  // hurried taps learn no other skill
    game.run(0.5);
    // No passive skill was learnt before, so the gain must equal the power of all passive skills.
    // The line after it rules out that both are zero.
    EXPECT_EQ(game.player.data.fight - fight, HeroSkill::getUnActiveSkillFight());
    EXPECT_GT(game.player.data.fight, fight);
    EXPECT_EQ(game.text(sheet + "base/skillname"), "破军");
    EXPECT_EQ(game.text(sheet + "levelup/txtcon"), "内修秘卷 1/2");

    // The entry closes while the page is already open. The tap must be refused at that moment, and
    // the remaining book must not be spent.
    game.close(ENTRY_CHAR_SKILL);
    game.press(board + "deactiviteskills/skill3");
    game.press(sheet + "levelup/jihuo");
    EXPECT_EQ(game.said().back(), lang(70549));
    EXPECT_EQ(server::countItem(game.player, passiveBook), 1);
}

TEST(CharCostumes, ANewOneIsPresentedWornAndUpgraded) {
    Character game;
    game.use(ink);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::DressGetUI));
    // Using the item only makes the costume his. It is put on when the pop-up is tapped, so until
    // then the server still has the old one.
    EXPECT_EQ(game.player.data.dressId, plain);
    game.press("640,300");
    EXPECT_EQ(master().attributes().dressId, ink);

    game.open("dress");
    // Two of the three costumes in this group are owned: the plain one from the start and the new
    // one.
    EXPECT_EQ(game.text(suits + "item1_0/groupName"), "江湖行装(2/3)");
    // The only copy was used up to own the costume, so nothing is left to pay for a star.
    game.press(costume + "upgradelayer/upgrade");
    EXPECT_EQ(game.said().back(), lang(100923));
    game.give(ink, 1);
    EXPECT_TRUE(game.shows(suits + "item1_2/redFlag"));
    // Both numbers are noted before the star, since the page must show the same increase that the
    // server adds to the player.
    std::int64_t fight = game.player.data.fight, shown = std::stoll(game.text(costume + "fight"));
    game.press(costume + "upgradelayer/upgrade");
    game.run(0.3);
    EXPECT_GT(game.player.data.fight, fight);
    EXPECT_EQ(std::stoll(game.text(costume + "fight")) - shown, game.player.data.fight - fight);
    EXPECT_TRUE(game.shows("CharUI/page:dress/bottom/starInfo/star1"));
    // The copy is spent on the first star, so the page no longer calls for attention.
    EXPECT_FALSE(game.shows("CharUI/page:dress/bottom/starInfo/star2") || game.isRed("dress"));

    // The first row is the plain costume. Putting it on is confirmed by the same message that a
    // tap on an already worn one would give.
    game.press(suits + "item1_1");
    game.press(costume + "wear");
    EXPECT_EQ(game.said().back(), lang(70164));
    EXPECT_TRUE(game.shows(suits + "item1_1/wearSign"));
    game.press("CharUI/page:dress/right/detail");
    // The collection counts 2 of 4, although the group above has only three costumes: the total
    // goes beyond one group.
    EXPECT_EQ(game.text("CharUI/page:dress/tips/progressVal"), lang(70154, 2, 4));
    game.press(suits + "item1_2");  // selecting a costume closes the panel, which would cover its buttons
    game.run(0.5);
    EXPECT_FALSE(game.shows("CharUI/page:dress/tips"));

    // The request goes past the window's own checks, so it is the server that has to refuse it.
    game.player.ask(CS_PUT_DRESS{21010002});  // the player doesn't own it
    EXPECT_EQ(game.player.data.dressId, plain);
}

TEST(CharCostumes, ANewOneIsPutOnDespiteAReconnect) {
    Character game;
    game.logIn();
    game.use(ink);
    // The connection is cut right before the tap. The wish to wear the costume has to outlast
    // that, and 8 seconds leave time to reconnect and fulfil it.
    game.server.dropAll();
    game.press("DressGetUI/center/btnGet");
    game.run(8);
    EXPECT_EQ(game.player.data.dressId, ink);
    EXPECT_EQ(master().attributes().dressId, ink);
}

TEST(CharCostumes, OneInTheBagIsUsedInsteadOfBoughtAgain) {
    Character game;
    game.open("dress");
    game.press(suits + "item2_0");
    // This item has another number than the costume it grants, so the page can't find it by
    // looking for the costume's number alone.
    game.give(21518001, 1);
    game.press(costume + "goGet");
    game.run(0.5);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ShopUI));
    EXPECT_TRUE(Dress::owns(snow));
}

TEST(CharCostumes, ACopyLeadsToTheStarsOfItsCostume) {
    Character game;
    server::giveDressQuietly(game.player, ink);
    game.give(ink, 1);
    // Using a copy of an owned costume from the bag opens the costume page on that costume instead
    // of consuming the copy.
    eventBus().dispatch(Event::UseBagItem{Bag::getItemByItemTId(ink)->itemId});
    game.run(0.5);
    EXPECT_EQ(game.text(costume + "dressName"), conf::dress_info().at(ink).name);  // not that of the worn one
}

TEST(CharCostumes, ALinkToTheClosedWardrobeHasNoEffectLater) {
    Character game;
    game.close(ENTRY_CHAR_DRESS);
    // The link is followed while the page is closed. Its costume must be dropped, not remembered,
    // or it would be selected when the page is opened normally after the entry reopens.
    gainWays().go(68, ink);
    game.receive(SC_CLOSED_ENTRY{"{\"block_id\": []}"});
    game.open("dress");
    EXPECT_EQ(game.text(costume + "dressName"), conf::dress_info().at(plain).name);
}

TEST(CharCostumes, AWomanGetsTheVersionForWomen) {
    constexpr int hers = 21010012;
    Character game;
    game.player.set(UPDATE_SEX, SEX_WOMAN);
    game.run(0.2);
    game.open("dress");
    // The row is in the same place as for a man, but it stands for the costume with her number.
    game.press(suits + "item1_2");
    game.press(costume + "goGet");
    ASSERT_TRUE(uiManager().isUIOpened(Screen::ShopUI));
    EXPECT_EQ(game.text("ShopUI/page:shop/right/univalence/name"), "墨染烟罗");  // the version for women
    uiManager().closeUI(Screen::ShopUI);

    // One copy is used up to own the costume. The other stays in the bag and pays for a star.
    game.give(ink, 2);
    game.press(costume + "goGet");
    game.press("DressGetUI/center/btnGet");
    // The item given was ink, yet the server puts on the costume with her number.
    EXPECT_EQ(game.player.data.dressId, hers);
    EXPECT_TRUE(game.shows(suits + "item1_2/redFlag"));  // the second copy can raise its stars
}

// Each shop sells a costume once, but its five stars need nine copies.
TEST(CharCostumes, TheShopSellsOneCopyAndMoreCanBeComposed) {
    Character game;
    game.player.set(UPDATE_GOLD, 5000);
    // Follows one way of getting an item, as a tap in the item's list of ways would. The number
    // selects the way.
    auto goFrom = [](int itemTId, int way) { gainWays().goFrom(&conf::item_data().at(itemTId), way); };
    goFrom(ink, 70);
    game.press("ShopUI/page:shop/right/btnBuy");
    game.run(1);
    uiManager().closeUI(Screen::ShopUI);
    // The same way is taken again after the purchase; now the shop has nothing left to sell and a
    // message says so.
    goFrom(ink, 70);
    EXPECT_THAT(game.said(), testing::Contains(lang(100431)));
    uiManager().closeUI(Screen::ShopUI);

    constexpr int hers = 21010012;
    // Composing is expected as the last of the ways, so a way added behind it makes the name check
    // fail before the wrong one is followed.
    std::vector<GainWay> ways = Item::gainWaysOf(conf::item_data().at(hers));
    ASSERT_EQ(ways.back().name, "时装合成");
    goFrom(hers, ways.back().number);
    EXPECT_EQ(game.text("EquipUI/page:EquipComposeUI/mid/preview/lblName"), "墨染江山");
}

TEST(CharCostumes, ATemporaryOneCountsDownCanBeProlongedAndExpires) {
    Character game;
    game.open("dress");
    game.press(suits + "item2_0");
    // As long as the costume isn't owned, the page tells where to get it.
    EXPECT_TRUE(game.shows(costume + "txtCon"));
    EXPECT_THAT(game.text(costume + "txtCon"), HasSubstr("绑元商城"));
    game.press(costume + "goGet");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ShopUI));
    uiManager().closeUI(Screen::ShopUI);

    server::giveDressQuietly(game.player, ink);
    game.player.ask(CS_PUT_DRESS{ink});
    // Taken while the permanent costume is worn, as the value to return to once the temporary one
    // is gone.
    std::int64_t fight = game.player.data.fight;
    game.use(21518001);
    game.press("DressGetUI/center/btnGet");
    game.run(1);
    // The item is valid for 3 days. A few seconds have passed, so the countdown has just dropped
    // below the full three days.
    EXPECT_THAT(game.text(costume + "leftTime"), HasSubstr("2天23小时59分"));
    // A second item adds its 3 days to the rest instead of starting anew, which makes 6 in all and
    // opens no new presentation.
    game.use(21518001);
    EXPECT_THAT(game.said(), testing::Contains(lang(28120, 3, "霜华映雪")));
    EXPECT_EQ(master().attributes().dressId, snow);

    // Six days after the seconds already played is just past the end.
    game.server.skip(6 * 86400);
    game.run(0.7);
    EXPECT_FALSE(Dress::owns(snow) || game.shows(costume + "leftTime"));
    EXPECT_THAT(game.said(), testing::Contains(lang(28122, "霜华映雪")));
    EXPECT_EQ(master().attributes().dressId, ink);  // the earlier costume is worn again
    EXPECT_EQ(game.player.data.fight, fight);
}

TEST(CharCostumes, TheTitleScreenEndsTheWishToWearANewOne) {
    Character game;
    game.logIn();
    server::giveDressQuietly(game.player, ink);
    game.run(0.5);
    // Nothing is tapped from here on. The pop-up for ink is open when the player logs in again,
    // and neither that login nor the reconnect may put ink on.
    std::int64_t worn = game.player.data.dressId;
    uiManager().openUI(Screen::DressGetUI, {ink});
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::DressGetUI); }));
    game.logIn();
    game.reconnect(1);
    game.run(2);
    EXPECT_EQ(game.player.data.dressId, worn);
}

TEST(CharCostumes, TheCollectionIsRequestedOncePerChange) {
    TestClient game;
    // The steps in turn: the first packet asks even though nothing is owned, an identical one
    // doesn't, and then come the first costume, a second one, and a change of the worn costume and
    // the last field. Each of these asks exactly once.
    const std::vector<OwnedDress> one{{plain}}, two{{plain}, {ink}};
    struct {
        SC_DRESS_INFO packet;
        std::size_t requests;
    } steps[] = {{{0, {}, 0}, 1}, {{0, {}, 0}, 0}, {{plain, one, 1}, 1}, {{plain, two, 1}, 1}, {{snow, two, 2}, 1}};
    for (const auto& step : steps) {
        game.receive(step.packet);
        EXPECT_EQ(game.sent<CS_DRESS_OVERVIEW_INFO>().size(), step.requests);
    }
    // Nothing has changed since the last packet, but after a relogin the request must be repeated.
    eventBus().dispatch(Event::EnterGameEnd{.isRelogin = true});
    EXPECT_EQ(game.sent<CS_DRESS_OVERVIEW_INFO>().size(), 1u) << "the answer was lost with the connection";
}

TEST(CharCostumes, AnUnknownAttributeIsShownByItsNumber) {
    Character game;
    game.open("dress");
    // Attribute 14 has no name to show, so the row falls back to the number itself instead of
    // staying blank.
    game.receive(SC_DRESS_DETAIL{.dressId = plain, .property = {{14, 5}}});
    game.run(0.5);
    EXPECT_EQ(game.text("CharUI/page:dress/bottom/attList/inner/item1/atttype"), "14");
}

TEST(CharCostumes, AStarWithALostAnswerIsRequested) {
    TestClient game;
    // The costume is sent with the given number of stars out of 5.
    auto ownsWithStars = [&](int stars) { game.receive(SC_DRESS_INFO{plain, {{plain, 0, stars, 5}}, 1}); };
    ownsWithStars(1);
    game.receive(SC_DRESS_DETAIL{.dressId = plain, .power = 150, .starnum = 1});
    EXPECT_TRUE(dressInfo().getPowerInfo(plain));
    // The stored details are for one star, so they no longer fit. They are dropped and requested
    // once, and the page can't show the old power in the meantime.
    ownsWithStars(2);  // as after a reconnect
    EXPECT_FALSE(dressInfo().getPowerInfo(plain));
    EXPECT_EQ(game.sent<CS_DRESS_DETAIL>().size(), 1u);
}

TEST(CharTitles, OneIsGainedTakenOffAndWornAgain) {
    Character game;
    game.use(25511001);
    EXPECT_TRUE(game.shows("DressGetUI/center/title"));
    game.press("DressGetUI/center/btnGet");
    // Tapping the button puts the title on; the item stands for title 2.
    EXPECT_EQ(game.hero().getTitleList(), list(2));

    game.open("title");
    EXPECT_EQ(game.text(groups + "item1_0/groupName"), "江湖名望(1/4)");
    EXPECT_EQ(game.text(title + "fight"), "500");
    // Taking it off leaves the list of worn titles empty, but the title stays owned and can be
    // worn again below.
    game.press(title + "unload");
    EXPECT_TRUE(game.hero().getTitleList().empty());
    game.press(title + "wear");
    EXPECT_TRUE(game.shows(groups + "item1_2/wearSign"));
    EXPECT_FALSE(uiManager().isUIOpened(Screen::DressGetUI));  // the title isn't new

    // Discards the requests made so far, so that the check at the end sees only what the refused
    // tap sends.
    game.sent<CS_PLAYER_TITLE_USE_CHANGE>();
    master().attributes().mapId = 910;  // during a siege
    game.press(title + "unload");
    EXPECT_EQ(game.said().back(), lang(69944));
    EXPECT_TRUE(game.sent<CS_PLAYER_TITLE_USE_CHANGE>().empty());
}

TEST(CharTitles, ATitlesPopUpKeepsTheCostumeThatCameBefore) {
    // Without a delay the costume is on before the title's pop-up appears. With 2 seconds the
    // pop-up comes at about 1.7, while the answer is still pending, and must not cancel it. The
    // last check comes after about 3.4 seconds.
    for (double slow : {0.0, 2.0}) {
        Character game;
        game.use(ink);
        server::giveTitle(game.player, 2);
        game.server.switches.slow = slow;
        game.press("DressGetUI/center/btnGet");
        game.run(1);
        ASSERT_TRUE(game.shows("DressGetUI/center/title"));
        game.press("DressGetUI/center/btnGet");
        game.run(1);
        EXPECT_EQ(game.player.data.dressId, ink);
    }
}

TEST(CharTitles, EachOneFromAScrollIsInTheList) {
    Character game(60);
    // Collects the titles of all groups first, then looks up each item whose effect grants one. A
    // title missing here could be gained but never found on the page.
    std::set<int> listed;
    for (const TitleTypeRow& group : conf::title_type().rows()) {
        for (const TitleEntry& title : group.sublist) listed.insert(title.id);
    }
    for (const ItemRow& item : conf::item_data().rows()) {
        if (server::ItemEffect(item.effect) != server::ItemEffect::title) continue;
        EXPECT_TRUE(listed.contains(item.effect_param1)) << item.name;
    }
}

TEST(CharTitles, AllPicturesHaveTheSameHeight) {
    TestClient game;
    auto heightOf = [](const TitleRow& title) {
        return Image::createWithFile("title", "ui/icon/title/" + title.res + ".png")->getContentSize().height;
    };
    for (const TitleRow& title : conf::title().rows())
        EXPECT_EQ(heightOf(title), heightOf(conf::title().rows()[0])) << title.name;
}

TEST(CharTitles, AWeddingTitlePutsOnItsCostumeAndATemporaryOneExpires) {
    Character game;
    // The costume is owned beforehand, as the title can only put on what the player has.
    server::giveDressQuietly(game.player, 21010009);
    server::giveTitle(game.player, 5018);
    game.run(0.5);
    game.press("DressGetUI/center/btnGet");
    EXPECT_EQ(game.player.data.dressId, 21010009);

    std::int64_t fight = game.player.data.fight;
    server::giveTitle(game.player, 5063);
    game.run(0.2);
    EXPECT_EQ(game.text("DressGetUI/center/txtget"), lang(89218));
    // Twice one day makes two days, so the second call prolongs the title and the jump of two days
    // below ends it.
    server::giveTitle(game.player, 1813001);  // valid for a day
    server::giveTitle(game.player, 1813001);
    game.run(0.2);
    EXPECT_EQ(game.said().back(), "称号“风头正劲”的期限延长了 1 天");
    game.server.skip(2 * 86400);
    game.run(0.2);
    EXPECT_EQ(game.said().back(), "称号“风头正劲”已到期");
    // The title worn before the temporary one returns, and with it the power noted above.
    EXPECT_EQ(TitleInfo::getId(), 5018);  // the earlier title is worn again
    EXPECT_EQ(game.player.data.fight, fight);
}

TEST(CharTitles, ProlongingATitleKeepsTheWornOne) {
    Character game;
    // The first two are new, and each is put on as it comes. The third only prolongs the first, so
    // title 1 has to stay on.
    for (int titleId : {1813001, 1, 1813001}) server::giveTitle(game.player, titleId);
    game.run(0.2);
    EXPECT_EQ(TitleInfo::getId(), 1);
}

TEST(CharWardrobe, IsKeptForItsOwnCharacterOnly) {
    // A character created with this argument has ink and title 2 from the start.
    Character game(60);
    game.run(0.3);
    ASSERT_TRUE(Dress::owns(ink));
    // Back at the login, the client must forget both collections, or the next character would
    // appear to own them. They come back from the server after the login.
    eventBus().dispatch(Event::BackLogin{});
    EXPECT_FALSE(Dress::owns(ink) || titleInfo().getHaveInfo(2));
    game.logIn();
    game.run(0.3);
    EXPECT_TRUE(Dress::owns(ink));
    EXPECT_EQ(TitleInfo::getId(), 2);
}

TEST(CharWardrobe, ReportsWhatExpiredWhileThePlayerWasOffline) {
    Character game;
    server::giveDressQuietly(game.player, 21010004, 3);
    server::giveTitle(game.player, 1813001);
    game.run(0.5);
    eventBus().dispatch(Event::BackLogin{});
    // Four days pass while nobody is logged in, longer than the 3 days of the costume and the
    // single day of the title.
    game.server.skip(4 * 86400);
    game.logIn();
    game.run(1);
    // Other messages may come with the login, so only the presence of these two is checked, in
    // either order.
    EXPECT_THAT(game.said(), testing::IsSupersetOf({lang(28122, "霜华映雪"), lang(50158005, "风头正劲")}));
}
