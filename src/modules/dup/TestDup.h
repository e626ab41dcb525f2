/*
 * Lets a test enter a dungeon, win it and wait for screens. Each wait runs the game until its
 * condition holds or the time is up and returns which it was, so the caller has to check it.
 */
#pragma once
// A test that plays dungeons, with a new character.

#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/dup/Dup.h"
#include "modules/dup/DupServer.h"
#include "modules/master/Master.h"

class TestDup : public TestHud {
public:
    explicit TestDup(int level = 60) : TestHud(level) { run(0.3); }

    static bool isOpen(auto screen) { return uiManager().isUIOpened(screen); }
    bool untilOpen(auto screen, double seconds = 10) {
        return until([&] { return isOpen(screen); }, seconds);
    }
    bool untilShown(const std::string& path) {
        return until([&] { return isOpen(path.substr(0, path.find('/'))) && hand.find(path).isShown(); }, 10);
    }
    bool untilInside() {
        return until(
            [&] { return Dup::CheckInDupScene() && player.where().place && !sceneProxy().playerIsChangeMapIng(); }, 10);
    }
    bool untilOutside() {
        return until([] { return !Dup::CheckInDupScene(); }, 15);
    }

    void enter(int dupId) {
        Dup::RequsetJoinDup(dupId);
        // A failed assertion leaves only enter(), and the calling test goes on.
        ASSERT_TRUE(untilInside());
        run(0.5);
    }
    void killAll() {  // in all missions
        // Ten rounds at most, one for each mission that follows, so the run may still be going on
        // afterwards.
        for (int i = 0; i < 10 && !player.currentPlay()->isOver(); ++i) {
            server.command("slay");
            run(0.1);
        }
    }
    void confirm() { hand.tap("TipsUI/ui/yes"); }
};
