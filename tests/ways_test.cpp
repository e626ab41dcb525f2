// Everything that a player can press or follow has an effect: a screen opens, he starts walking, or he is told why not.

#include "config/ActivityRow.h"
#include "config/CarnivalRow.h"
#include "config/DressRow.h"
#include "config/ItemRow.h"
#include "config/PromoteRow.h"
#include "config/ShopRow.h"
#include "config/StrongRow.h"
#include "config/SwordPoolRow.h"
#include "config/TaskRow.h"
#include "config/TitleRow.h"
#include "core/dialogs/CurrencyGetWayUI.h"
#include "core/frames/TabFrame.h"
#include "core/scene/MainScene.h"
#include "core/ui/RichText.h"
#include "modules/bag/BagServer.h"
#include "modules/bag/BagWindow.h"
#include "modules/battleScene/TestHud.h"
#include "modules/battleScene/entries/ButtonFace.h"
#include "modules/camp/Camp.h"
#include "modules/chat/util/ChatLinks.h"
#include "modules/dailyplay/DailyPlay.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/operateActivity/PlayAreas.h"
#include "modules/playHall/DailyPlays.h"
#include "modules/playHall/PlayHall.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/swordpool/ui/PoolGoto.h"
#include "modules/task/TaskInfo.h"
#include "qkgame/SceneEvents.h"

namespace {

constexpr int grown = 90;  // at this level everything is unlocked

// The parameter is the player's level. A test hands a way to expectSomething, which brings the
// game to rest, performs the action and fails if nothing can be noticed. googletest makes a new
// fixture, and so a new game, for each test and level.
struct EachWay : testing::TestWithParam<int> {
    std::vector<std::string> mainButtons() const {
        return buttonsIn(*uiManager().getOpenedUI(Screen::BattleUI), Screen::BattleUI.name);
    }
    std::vector<std::string> shownScreens() const {
        std::vector<std::string> open = uiManager().names();
        // The main screen is left out because it is there without any action, and names() may list
        // screens that are not open.
        std::erase_if(open, [](const std::string& name) {
            return name == Screen::BattleUI.name || !uiManager().isUIOpened(name);
        });
        return open;
    }

    // The name of the selected tab or quest in the open window; "": it has neither.
    std::string chosenPage() const {
        for (const std::string& name : shownScreens()) {
            Panel& window = *uiManager().getOpenedUI(name);
            auto* frame = dynamic_cast<TabFrame*>(&window);
            if (frame && frame->chosenTab()) return frame->chosenTab()->tabName;
            if (auto quest = window.find<Label>("page:page/mid/lblName")) return quest->getString();
        }
        return "";
    }

    // Returns a copy, so that a list taken before an action can be compared with one taken after
    // it. A changed count shows as well as a new item.
    static std::vector<std::pair<std::int64_t, std::int64_t>> thingsInBag() {
        std::vector<std::pair<std::int64_t, std::int64_t>> things;
        for (const auto& [pos, unit] : Bag::getBagByType(BagType::BAG)) things.emplace_back(unit.itemId, unit.cnt);
        return things;
    }

    // shownScreens returns its own list, so closing a window does not disturb the loop.
    void closeAll() {
        for (const std::string& name : shownScreens()) uiManager().closeSilently(name);
    }
    // The order matters. Fighting and quests that go on by themselves are stopped first, or they
    // could move the player again after goTo. Windows are closed a second time because some may
    // open on the way. The last wait lets old messages fade, or they would count as the effect of
    // the next action.
    void calmDown() {
        closeAll();
        onHook().stopOnHook();
        taskInfo().setAutoNext(false);
        game.goTo(TestWorld::village, TestWorld::square);
        game.untilIdle();
        closeAll();
        game.until([this] { return game.said().empty(); }, 10);
    }

    static bool isActing() { return !sceneProxy().getPlayerIsWait(); }

    // Performs the action, and returns what the player notices after it; "": nothing.
    std::string after(const std::function<void()>& action) {
        // Buttons and bag are compared with their state before the action. Windows and messages
        // are not, so calmDown must have cleared them first.
        std::vector<std::string> buttons = mainButtons();
        auto things = thingsInBag();
        action();
        // Waits up to 0.5 but ends as soon as the player acts, so that even a short action is
        // caught. The run after it gives windows and messages time to appear.
        bool acts = game.until(isActing, 0.5);
        game.run(0.2);
        std::string noticed;
        for (const std::string& name : shownScreens()) noticed += name + " ";
        for (const std::string& line : game.said()) noticed += "“" + line + "” ";
        if (acts) noticed += "(acts) ";
        if (mainButtons() != buttons) noticed += "(buttons) ";
        if (thingsInBag() != things) noticed += "(bag) ";
        return noticed;
    }

    // The action may run twice, so it must not rely on windows that its caller has opened:
    // calmDown closes them before each try.
    void expectSomething(const std::string& what, const std::function<void()>& action) {
        calmDown();
        std::string noticed = after(action);
        if (noticed.empty()) {  // a guide may just have opened a window, which took the tap
            calmDown();
            noticed = after(action);
        }
        for (const std::string& error : game.takeErrors()) ADD_FAILURE() << what << ": " << error;
        EXPECT_NE(noticed, "") << what;
        // Below the top level, being told that something is not open yet is a proper answer. At
        // that level it is a failure.
        if (GetParam() < grown) return;
        for (int notOpen : {10936, LANG_FUNC_NOT_OPEN}) {
            EXPECT_THAT(noticed, testing::Not(testing::HasSubstr(lang(notOpen)))) << what;
        }
    }

    TestHud game{GetParam()};
};

}

// Sources of items, titles and power.
TEST_P(EachWay, ThatATableNames) {
    // Keyed by the number of the way, so each number is tried once. try_emplace keeps the first
    // source: if an item and a title both lead to 12, the item's name is reported and the item is
    // passed to goFrom. Sources without an item pass null.
    std::map<int, std::pair<std::string, const ItemRow*>> ways;
    for (const ItemRow& item : conf::item_data().rows()) {
        for (const GainWay& way : Item::gainWaysOf(item)) ways.try_emplace(way.number, way.name, &item);
    }
    for (const StrongTabRow& tab : conf::stronger().rows()) {
        for (const StrongEntry& entry : tab.sublist) ways.try_emplace(entry.id, entry.name, nullptr);
    }
    for (const auto& [check, badge] : hud().stronger) {
        ways.try_emplace(conf::promote().at(int(check)).type, badge, nullptr);
    }
    for (const DressRow& dress : conf::dress_info().rows()) {
        ways.try_emplace(dress.get_path.link, dress.name, conf::item_data().find(dress.item()));
    }
    for (const TitleRow& title : conf::title().rows()) ways.try_emplace(title.getlist.link, title.name, nullptr);
    for (const AdvertisementRow& offer : conf::advertisement_push().rows()) {
        if (offer.btn_type == 1) ways.try_emplace(offer.connect, "an offer beside a purchase", nullptr);
    }
    for (const CarnivalRow& goal : conf::open_seven_day().rows()) {
        ways.try_emplace(goal.connect, lang(goal.desc), nullptr);
    }
    ways.erase(0);  // 0 means that there is no link
    for (const auto& [number, way] : ways) {
        expectSomething(way.first, [&] { gainWays().goFrom(way.second, number); });
    }
}

TEST_P(EachWay, OfUsingAnItem) {
    std::set<std::tuple<int, int, int>> seen;  // tests one item of each type
    for (const ItemRow& item : conf::item_data().rows()) {
        // is_autouse is checked first, so an item that uses itself is not recorded in seen and
        // cannot stand in for others of its type.
        if (item.is_autouse || !seen.emplace(item.type, item.uicode, item.effect).second) continue;
        // Starts from an empty bag, so that things left by earlier items neither fill it nor get
        // found instead.
        server::emptyBag(game.player);
        if (!server::giveItem(game.player, item.id, 1, BagSource::OTHER)) continue;
        game.run(0.5);
        calmDown();
        game.run(0.2);
        const BagUnit* unit = Bag::getItemByItemTId(item.id, BagType::BAG);
        if (!unit) continue;  // a pop-up has offered this blueprint, and used it on closing
        // Captures the id and not the pointer, because expectSomething runs the game before it
        // uses the item, and the bag may change meanwhile.
        expectSomething(item.name, [itemId = unit->itemId] { Bag::useItemById(itemId); });
    }
}

TEST_P(EachWay, OfTheMainScreen) {
    for (HudCorner shown : {HudCorner::skills, HudCorner::functions}) {
        // expectSomething calms the game but does not choose a corner, so this is done again
        // before each button.
        auto settle = [&] {
            calmDown();
            BattleUIInterface::switchButton(shown, Motion::none);
            game.run(0.5);  // until moved panels are back in their positions
        };
        settle();
        // The list is taken once, while the buttons on screen may change from tap to tap. That is
        // why each path is looked up again before it is tapped.
        for (const std::string& path : mainButtons()) {
            settle();
            if (contains(mainButtons(), path)) expectSomething(path, [&] { game.hand.tap(path); });
        }
    }
}

TEST_P(EachWay, OfAFoldedIcon) {
    const auto folded = FuncOpenDefine::CLASSIFY(BtnGroup::ACTIVITY);
    // Checked both ways: at 14 nothing may be folded, and the loop below does nothing; at 32, 50
    // and 90 something must be.
    EXPECT_EQ(folded.empty(), GetParam() == 14) << "only at this level all icons fit in the row";
    for (FUNCBTNDEFINE icon : folded) {
        expectSomething(FuncOpenDefine::btnInfo(icon)->btnName, [&] { openFunction(icon); });
    }
}

TEST_P(EachWay, ToACurrency) {
    for (const char* currency : {"gold", "bindGold", "fame", "honor", "feats", "lilian", "guildDonate", "exploration",
                                 "treasureMap", "jungong", "prestige"}) {
        auto open = [&] { showGainWay(currency, *uiManager().getOpenedUI(Screen::BattleUI)); };
        // Opened here just to read which ways it offers.
        open();
        game.run(0.2);
        std::vector<std::string> ways =
            buttonsIn(*uiManager().getOpenedUI(Screen::CurrencyGetWayUI), "CurrencyGetWayUI");
        EXPECT_FALSE(ways.empty()) << currency;
        for (const std::string& way : ways) {
            // The window opened above is closed by then, so the action opens it anew and waits a
            // moment before tapping.
            expectSomething(currency + way, [&] {
                open();
                game.run(0.2);
                game.hand.tap(way);
            });
        }
    }
}

TEST_P(EachWay, ToFillTheSwordPool) {
    for (const PoolEventRow& event : conf::romo_retrieve().rows()) {
        expectSomething(event.name, [&] { goToPoolEvent(event.id); });
        // The event's name must begin with the selected page: a page "Arena" fits an event "Arena
        // wins". If the window has neither tab nor quest, chosenPage gives "", with which any name
        // begins, so the check passes.
        if (GetParam() == grown) EXPECT_THAT(event.name, testing::StartsWith(chosenPage()));
    }
}

TEST_P(EachWay, OfActivities) {
    for (const ActivityRow& row : conf::activity_all().rows()) {
        expectSomething("notice of " + row.name_c, [&] { PlayHall::jumpToFunc(row.id); });
    }
    for (int id : DailyPlayDefine::DAILY_ACTIVITY_ID) {
        expectSomething("daily " + std::to_string(id), [&] { dailyPlays().go(id); });
    }
}

TEST_P(EachWay, ToAPlaceOfDoubleRewards) {
    // Some numbers in this range may have no place, for which playArea gives null. Areas numbered
    // above UNION_BATTLE are not visited.
    for (int area = 1; area <= int(AreaDefine::UNION_BATTLE); ++area) {
        const PlayArea* place = playArea(AreaDefine(area));
        if (place) expectSomething(lang(place->name), [&] { OperateActivity::jumpToFunc(place->area); });
    }
}

TEST_P(EachWay, OfALinkInTheChat) {
    // Pairs each type with the data put into its link. Nothing here walks through ClickType, so a
    // new type is tested only once it has a row.
    const std::pair<ClickType, LinkData> links[] = {
        {ClickType::POS, PlaceLink{TestWorld::village, 1700, 900}},
        {ClickType::PosLink, PlaceLink{103, 1110, 1400}},
        {ClickType::TreasureMonster, PlaceLink{101, 1700, 900, 1001}},
        {ClickType::PLAYER, ChatSender{.id = PlayerId(900001), .name = "柳如烟", .lv = 50}},
        {ClickType::MultiDup, TeamLink{1, 6001}},
        {ClickType::ItemLink, BagUnit{.itemTId = 7170001}},
        {ClickType::EquipLink, BagUnit{.itemTId = 9010105}},
        {ClickType::ConvoyProtect_Friend, ConvoyCall{}},
        {ClickType::ConvoyProtect_Guild, ConvoyCall{}},
        {ClickType::UnionCall, UnionCallLink{1}},
        {ClickType::JoinGuildBoss, {}},
        {ClickType::Convoy_join, {}},
        {ClickType::FeedGuildBoss, {}},
        {ClickType::OpenWorldBossUI, {}},
        {ClickType::OpenCampUI, {}},
        {ClickType::OpenCrossServerArena, {}},
        {ClickType::OpenGuild, {}},
        {ClickType::OpenGuildMineUI, {}},
        {ClickType::SendFlower, {}},
        {ClickType::Arena, {}},
        {ClickType::HeavenBox, {}},
        {ClickType::CatchMice, {}},
        {ClickType::Maze, {}},
        {ClickType::OpenHundredFeedbackUI, {}},
        {ClickType::OpenFirstChargeUI, {}},
        {ClickType::OpenWorldBossReveice, {}},
        {ClickType::Treasure, {}},
    };
    for (const auto& [type, data] : links) {
        // Goes through the markup as a message would: the link is written as text and parsed back.
        // The element is copied out, because the parsed result is gone after this line.
        RichTextElement link = parseMarkup(ChatUtil::link(type, "here", data)).value().at(0);
        expectSomething("link " + std::to_string(int(type)), [&] { ChatUtil::linkClickHandler(link, {300, 300}); });
    }
}

TEST(NpcsOfNormalMaps, CanBeTalkedToAndHaveTheirOwnWords) {
    TestHud game{90};
    Scope scope;
    int talksTo = 0;
    std::map<std::string, std::string> speakers;  // the NPC for each text, to find NPCs who say the same
    // Talking is noticed through this event, which the loop below waits for after each talkNpc.
    eventBus().listen<Event::NPCClicked>(scope, [&](const Event::NPCClicked& talk) { talksTo = talk.npcId; });
    for (const SceneRow& map : conf::scene().rows()) {
        if (map.maptype != BattleDefine::MAP_TYPE_NORMAL) continue;
        for (const SceneNpc& npc : map.npc) {
            game.goTo(map.id, {npc.posx, npc.posy});
            sceneProxy().talkNpc(map.id, npc.id);
            EXPECT_TRUE(game.until([&] { return talksTo == npc.id; }, 10)) << npc.npctitle;
            // Ends the whole test, so that text 0 is not looked up as if it were someone's words.
            ASSERT_NE(npc.dialogid, 0) << npc.npctitle;
            // emplace keeps the first speaker of a text and returns that entry. If a guard and
            // then a smith have the same words, the entry still holds the guard, and the
            // comparison fails for the smith. NPCs with the same title may share words.
            EXPECT_EQ(speakers.emplace(lang(npc.dialogid), npc.npctitle).first->second, npc.npctitle)
                << "both say the same";
        }
    }
}

// Searches depth first and returns the first visible control with a guide arrow, or null. A hidden
// control ends the search in its branch, so an arrow inside a closed panel does not count.
static Control* pointedAt(DisplayObject& node) {
    auto* control = dynamic_cast<Control*>(&node);
    if (!control || !node.isVisible()) return nullptr;
    if (GuideInterface::getGuideArrow(control)) return control;
    Control* found = nullptr;
    control->eachChild([&](DisplayObject& child) {
        if (!found) found = pointedAt(child);
    });
    return found;
}

TEST(EachGuide, BeginsWithSomethingToTapOrLetsTheStoryGoOn) {
    struct Opening {
        int quest, levelBefore;
    };
    // Holds plain numbers, so it outlives the client that loaded the tables. That client is gone
    // before the first TestHud starts.
    std::vector<Opening> openings;
    {
        TestClient client;  // loads the tables
        const std::vector<TaskRow>& quests = conf::task().rows();
        for (const TaskGuideRow& row : conf::guide().rows()) {
            auto quest = std::ranges::find(quests, row.id, &TaskRow::id);
            // The level comes from the row just before the quest, so the table must list quests in
            // the order in which they are played.
            if (row.function_open) openings.push_back({row.id, std::prev(quest)->level});
        }
    }
    for (auto [quest, levelBefore] : openings) {
        TestHud game{levelBefore};
        // Moves the story on by at most three commands. If the wanted quest is still not the main
        // one, the assertion below ends the test.
        for (int handed = 0; handed < 3 && taskInfo().getMainTaskId() != quest; ++handed) {
            game.server.command("task");
            game.run(0.2);
        }
        ASSERT_EQ(taskInfo().getMainTaskId(), quest);

        auto holdsTheStory = [] { return guideInfo().isGuide(); };
        auto arrow = [] { return pointedAt(mainScene().uiLayer()); };
        auto isGiftShown = [] { return uiManager().isUIOpened(Screen::NewFirstChargeUI); };
        auto hasAChoice = [] { return uiManager().isUIOpened(Screen::CampJoinUI); };
        // The player is not stuck if the guide has let go, an arrow points at something, or a
        // window waits for him to close it or choose. Each part is asked afresh on every call.
        auto goesOn = [&] { return !holdsTheStory() || arrow() || isGiftShown() || hasAChoice(); };
        EXPECT_TRUE(game.until(goesOn, 30)) << quest;
        if (isGiftShown()) {
            game.hand.tap("NewFirstChargeUI/top/btnClose");
            EXPECT_TRUE(game.until([&] { return !holdsTheStory(); }, 1));
        }
        // Looked up only after the gift is closed, since closing it can change what the arrow
        // points at.
        Control* button = arrow();
        if (!button || !holdsTheStory()) continue;
        std::string before = uiManager().getTopUIName();
        Vec2 at = button->convertToWorldSpace(button->centerInner());
        // tap also takes a position as text, cut to whole numbers: a centre at (412.6, 88.2)
        // becomes "412,88".
        game.hand.tap(std::to_string(int(at.x)) + "," + std::to_string(int(at.y)));
        game.run(1);
        // Another window on top, or an arrow that has moved or gone, shows that the tap worked.
        // The old button is compared by address and not used, as the tap may have destroyed it.
        EXPECT_TRUE(uiManager().getTopUIName() != before || arrow() != button) << quest;
    }
}

// Some tests compare the level with 14 or grown, so a change here must be matched in them.
INSTANTIATE_TEST_SUITE_P(Levels, EachWay, testing::Values(14, 32, 50, grown));
