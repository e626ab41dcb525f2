/*
 * Tests which lines the pet queues, in what order, and when it may say them. Each test starts a
 * TestHud, causes events by dispatching them or by changing the game's state, and compares the
 * events in the kept PetChatInfo's queue. Some tests clear or fill that queue first, so that the
 * login greeting or small talk doesn't disturb the result.
 */
#include "core/scene/MainScene.h"
#include "core/ui/RichText.h"
#include "modules/battleScene/TestHud.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/mount/MountLogic.h"
#include "modules/petChat/PetChatInfo.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/vo/PlayerVo.h"

#include <gmock/gmock.h>

using enum PetChatEvent;

static std::vector<PetChatEvent> queued() {
    std::vector<PetChatEvent> events;
    for (const PetChatEntry& entry : kept<PetChatInfo>().chatQueue) events.push_back(entry.event);
    return events;
}

// Rounds the life up, because onLessHp rounds the percentage down. With a maximum of 250, 31
// percent gives 78, which reads as 31; rounded down to 77 it would read as 30 and count as low.
static void setLife(int percent) {
    MainPlayerVo& hero = *sceneProxy().getPlayer();
    hero.setHp((hero.getMaxHp() * percent + 99) / 100);
}

TEST(PetChat, UrgentLinesComeFirstAndNoEventSpeaksTwice) {
    TestHud game;
    eventBus().dispatch(Event::MapChangeEnd{101, 102});  // too soon after the greeting
    // Just above the limit of 30, and then dead: neither queues a warning.
    setLife(31);
    setLife(0);
    EXPECT_EQ(queued(), list(LOGINGAME));

    // The limit itself counts as low. The drop to 20 and the second GETPET come within a minute of
    // the first, so they add nothing.
    setLife(30);
    setLife(20);
    for (int i = 0; i < 2; ++i) eventBus().dispatch(Event::OpenCertainFunc{SYSFUNCDEFINE::MOUNT_PET});
    EXPECT_EQ(queued(), list(LESSHP, GETPET, LOGINGAME));

    setLife(60);  // the player recovers before the line is said
    EXPECT_EQ(queued(), list(GETPET, LOGINGAME));

    // A revival empties the whole queue before it adds its own line.
    eventBus().dispatch(Event::HeroRelive{});
    EXPECT_EQ(queued(), list(PLAYERRELIVE));
}

// Searches the node and everything below it for a RichText whose text equals one of the lines.
static bool saysAnyOf(engine::Node& node, const std::vector<PetChatEntry>& lines) {
    auto* text = dynamic_cast<RichText*>(&node);
    bool says = text && contains(lines, text->getString(), &PetChatEntry::text);
    node.eachNode([&](engine::Node& child) { says = says || saysAnyOf(child, lines); });
    return says;
}

TEST(PetChat, TheFirstPetsGreetingWaitsUntilThePetIsThere) {
    TestHud game(14);
    ASSERT_FALSE(sceneProxy().hasPet());
    kept<PetChatInfo>().clearQueue();
    eventBus().dispatch(Event::OpenCertainFunc{SYSFUNCDEFINE::MOUNT_PET});
    // Long enough for popChat to run, but mustWait holds the greeting back while there is no pet.
    game.run(2 * PetChatDefine::CHAT_QUEUE_WAIT_TIME);
    EXPECT_EQ(queued(), list(GETPET));
}

TEST(PetChat, AStepIsPraisedOnceItsWindowIsClosed) {
    TestHud game(40);
    uiManager().openUI(Screen::MountUI, "");
    // Put in directly, so the test needs no real step.
    kept<PetChatInfo>().chatQueue = {{PETSTEPUP, "stronger"}};
    game.run(2 * PetChatDefine::CHAT_QUEUE_WAIT_TIME);
    EXPECT_EQ(queued(), list(PETSTEPUP));
    uiManager().closeUI(Screen::MountUI);
    game.run(2 * PetChatDefine::CHAT_QUEUE_WAIT_TIME);
    EXPECT_TRUE(queued().empty());
}

// The quest that brings the pet sends the player to another map at once.
TEST(PetChat, TheFirstPetDoesNotGreetThePlayerOnTheWayToAnotherMap) {
    TestHud game(14);
    game.run(2);  // so that a line is due while the player flies
    game.server.command("task");
    auto isOnTheWay = [] { return sceneProxy().playerIsChangeMapIng(); };
    ASSERT_TRUE(game.until(isOnTheWay, 10));
    ASSERT_TRUE(game.until([&] { return !isOnTheWay(); }, 10));
    // The greeting survived the journey, as popChat says nothing during a change of map.
    EXPECT_EQ(queued(), list(GETPET));
    // One second more than the interval, so that popChat surely runs once.
    EXPECT_TRUE(game.until([] { return queued().empty(); }, PetChatDefine::CHAT_QUEUE_WAIT_TIME + 1));
}

TEST(PetChat, ThePetSpeaksWhenThePlayerMeetsABoss) {
    TestHud game(40);
    game.goToTheWild();
    kept<PetChatInfo>().clearQueue();
    sceneProxy().setPlayerTargetId(game.spawn(1202, {400, 0}));
    game.run(0.1);
    // A copy, because popChat erases the line from the queue when the pet says it.
    std::vector<PetChatEntry> lines = kept<PetChatInfo>().chatQueue;
    ASSERT_EQ(queued(), list(ATTACKBOSS));
    EXPECT_TRUE(game.until([&] { return saysAnyOf(mainScene(), lines); }, PetChatDefine::CHAT_QUEUE_WAIT_TIME + 1));
}
