#include "core/ui/ListView.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/TestHud.h"
#include "modules/feast/Feast.h"
#include "modules/item/Tips.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/view/scene/tests/Heard.h"
#include "server/Deeds.h"

TEST(Feast, ANoticeLeadsToATableWhereHeEatsHisFill) {
    TestHud game;
    game.server.command("activity 399");
    game.run(1);
    game.hand.tap("ActivityOpenUI/ui/goto");
    ASSERT_TRUE(game.untilOn(103, 200));
    ASSERT_TRUE(game.untilIdle(60));

    EXPECT_TRUE(game.shows("guideWordTips"));  // how to eat

    // It says whose feast it is.
    ActorId table = ActorId::None;
    for (int tid : {FeastDefine::Feast_Monster_Tid1, FeastDefine::Feast_Monster_Tid2}) {
        if (ActorId found = sceneProxy().getRoleIdByTemplateId(tid); found != ActorId::None) table = found;
    }
    ASSERT_NE(table, ActorId::None);
    int tid = sceneProxy().getMonsterConfig(table)->id;
    EXPECT_NE(Feast::getFeastNameStrByTid(tid), "");

    std::int64_t fame = game.player.data.fame;
    auto eaten = [&] { return server::tally(game.player, server::Did::gather, tid).ever; };
    Heard<Event::MainUIShowCollectBar> bar;
    for (int dish = 1; dish <= 3; ++dish) {
        sceneProxy().playerAutoCollect(table);
        EXPECT_TRUE(game.until([&] { return eaten() == dish; }));
        game.run(0.5);
    }
    EXPECT_EQ(bar.last->singDescribe, "品尝中");
    EXPECT_GT(game.player.data.fame, fame);
    sceneProxy().playerAutoCollect(table);
    EXPECT_TRUE(game.until([&] { return std::ranges::count(game.said(), lang(33107001)) > 0; }));
    EXPECT_EQ(eaten(), 3);
}

TEST(Feast, HeBooksTomorrowsAndFindsItAmongHis) {
    TestHud game;
    game.player.set(UPDATE_GOLD, 1000);
    uiManager().openUI(Screen::FeastUI);
    game.run(0.5);
    const std::string times = "FeastUI/panelbooktime/";
    game.hand.tap("FeastUI/gobooktime");
    EXPECT_TRUE(std::ranges::count(game.said(), lang(50329)));
    auto rowOfList = [&](const std::string& list, int number) {
        return list + "/inner/" + dynamic_cast<ListView&>(game.hand.find(list)).getItem(number)->getName();
    };
    game.hand.tap(rowOfList("FeastUI/panelbooktype/booktypelist", 2));
    game.hand.tap("FeastUI/panelbooktype/gotobooktime");
    game.run(0.3);
    game.hand.tap(times + "finish");
    EXPECT_TRUE(std::ranges::count(game.said(), lang(50330)));

    int last = dynamic_cast<ListView&>(game.hand.find(times + "booktimelist")).getItemNum();
    dynamic_cast<ListView&>(game.hand.find(times + "booktimelist")).jumpToItem(last);
    game.run(0.1);
    game.hand.tap(rowOfList(times + "booktimelist", last));
    game.hand.tap(times + "finish");
    game.run(0.3);
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.5);
    EXPECT_EQ(game.player.data.gold, 1000 - 288);
    EXPECT_TRUE(game.hand.find(rowOfList(times + "booktimelist", last) + "/itemimg2").isShown());

    game.hand.tap("FeastUI/mybook");
    game.run(0.5);
    EXPECT_EQ(game.text(rowOfList("FeastBookUI/itemlist", 1) + "/feastname"), "琼林盛宴");
    EXPECT_TRUE(game.hand.find(rowOfList("FeastBookUI/itemlist", 1) + "/flyto").isShown());
}

TEST(Feast, BookingsAreInTheOrderOfTheirHours) {
    TestClient game;
    game.receive(SC_FEAST_MY_BOOK_INFO{{{"202403051930", 2}, {"202403051930", 1}, {"202403041200", 1}, {"nonsense", 1}}});
    std::vector<std::string> order;
    for (const BookedFeast& feast : *moduleInfo<FeastInfo>().myBookList)
        order.push_back(feast.index + "/" + std::to_string(feast.feastType));
    EXPECT_EQ(order, (std::vector<std::string>{"202403041200/1", "202403051930/1", "202403051930/2"}));
}
