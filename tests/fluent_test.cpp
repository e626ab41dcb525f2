// An experienced player taps three times per second, on purpose, and each tap works. Taps are only ignored if they
// would buy, use up or answer something that he can't have read yet, or on a grey button that counts down.

#include "core/base/TouchedAt.h"
#include "core/scene/MainScene.h"
#include "modules/battleScene/TestHud.h"
#include "platform/engine/Input.h"

namespace {

constexpr double pace = 0.35;  // seconds between two taps, and from seeing a button to tapping it

// The taps follow each other at the player's pace after the script has run. ignoredTaps is the
// exact number expected, so a tap that is ignored too rarely fails the test as well.
struct TapSequence {
    const char* name;
    std::string before;  // a script
    std::vector<std::string> taps;
    int ignoredTaps = 0;
};

std::vector<std::string> often(int times, const std::string& path) { return std::vector(std::size_t(times), path); }

// These must stand above tapSequences, which is built from them: globals of one file are
// initialised in the order of their definition.
const std::string forge = "EquipUI/page:EquipStrengthUI/bottom/info/",
                  pieces = "EquipUI/page:list/list/tbEquipList/inner/", shop = "ShopUI/page:shop/",
                  radar = "BattleUI/topright/radarmap/", mails = "ChatUI/conent/",
                  mount = "MountUI/page:mount/bottom/advance/", icons = "BattleUI/bottomright/entry/",
                  skills = "BattleUI/bottomright/skill/";

const TapSequence tapSequences[] = {
    // Each tap undoes the one before.
    {"auto-fight", "", often(5, skills + "hook")},
    {"radar", "", {radar + "hideradar", radar + "showradar", radar + "hideradar", radar + "showradar"}},
    {"maps", "open MiniMapUI", often(4, "MiniMapUI/cur")},
    {"inner arts", "open LuoMoWindowUI", often(4, "LuoMoWindowUI/page:page/mid/btnShow")},
    // Each tap works at once: its button was visible before, or comes to lie under the finger.
    {"skills", "", {skills + "skill1", skills + "skill2", skills + "skill3", skills + "skill1", skills + "tab"}},
    {"tabs of a list that moves",
     "open MountUI",
     {"MountUI/left/tablist/inner/item5", "MountUI/left/tablist/inner/item6", "MountUI/left/tablist/inner/item7",
      "MountUI/left/tablist/inner/item8"}},
    {"windows and their crosses",
     "tap BattleUI/bottomright/switch; wait 1",
     {icons + "char", "CharUI/top/close", icons + "pet", "MountUI/top/close", icons + "forge", "EquipUI/top/close"}},
    {"mails",
     "server mail; server mail; wait 1; open ChatUI; wait 1; tap channeltab/6",
     {mails + "mail/inner/item1", mails + "maildetail/receive", "ShowAwardUI/btnOk", mails + "title/back",
      mails + "mail/inner/item2", mails + "maildetail/receive", "ShowAwardUI/btnOk"}},
    {"friends", "server befriend; server befriend; server befriend; wait 2; close; open FriendUI; wait 1; tap tabbar/2",
     often(3, "FriendUI/pageapply/list/inner/item1/agree")},
    {"new gear",
     "server give 9010105 1; wait 1; tap ItemFastUseUI/ui/use; wait 1; "
     "server give 9010104 1; server give 9011003 1",
     often(2, "ItemFastUseUI/ui/use")},
    {"new gear from the bag",
     "server give 9010104 1; server give 9011003 1; wait 1; close; open BagUI; wait 1; tap left/tabList/inner/item2",
     often(2, "BagUI/page:bag/use")},
    // The player pays for the same again, or chooses each time himself.
    {"forge",
     "server give 7170001 99; wait 2; close; open EquipUI",
     {forge + "btnStrength", forge + "btnStrength", forge + "btnStrength", pieces + "item2", forge + "btnStrength"}},
    {"stones that he lacks",
     "open EquipUI; wait 1; rush " + forge + "btnStrength 4",
     {forge + "btnAutoStrength", "ShopQuickBuyUI/ui/buy", forge + "btnAutoStrength"}},
    {"shop",
     "open ShopUI",
     {shop + "goodList/inner/item1/item1", shop + "right/btnBuy", shop + "goodList/inner/item1/item2",
      shop + "right/btnBuy", shop + "right/btnBuy"}},
    {"a star, and then a step", "server give 7122001 99; server line TYPE_ZQ 4; wait 1; close; open MountUI",
     often(3, mount + "advanceOneTime")},
    // Some of these taps are ignored.
    {"a run that would pay again", "server give 7170001 99; wait 2; close; open EquipUI",
     often(5, forge + "btnAutoStrength"), 2},  // it works again after a pause
    {"applications refused unread",
     "server befriend; server befriend; server befriend; wait 2; close; open FriendUI; wait 1; tap tabbar/2",
     often(3, "FriendUI/pageapply/list/inner/item1/refuse"), 2},
    {"a weaker sword", "open BagUI", {"BagUI/page:bag/use", "TipsUI/ui/yes", "TipsUI/ui/yes", "TipsUI/ui/yes"}, 2},
    {"a grey button that counts", "open BagUI", often(3, "BagUI/page:bag/tidy"), 2},
};

// Scripts can contain "server" commands, which the hand passes on through this function. It must
// be set before such a script runs. It holds a pointer to this object, so the object mustn't be
// copied or moved.
struct Fluent : TestHud {
    Fluent() : TestHud(60) {
        hand.server = [this](std::string_view words) { server.command(words); };
        run(3);
        hand.run("close");
    }

    // Tells whether a tap on the middle of the action would reach the node: it must be shown, in
    // the window and not covered. The first part of the path names the window, the rest the node
    // in it.
    bool isInFront(const std::string& path) const {
        Control* screen = uiManager().getOpenedUI(path.substr(0, path.find('/')));
        DisplayObject* wanted = screen ? screen->find(path.substr(path.find('/') + 1)) : nullptr;
        if (!wanted || !wanted->isShown() || !isInWindow(*wanted)) return false;
        // A touch may meet a part of the button, such as its label, so the search climbs to the
        // parents. If another window covers the button, it ends at the root with null.
        DisplayObject* touched = &touchedAt(mainScene(), hand.place(path));
        while (touched && touched != wanted) touched = touched->getParent();
        return touched;
    }

    // Plays the taps as a person would: he waits for each button, needs a moment to react to a new
    // one, and taps at once where he saw it before. Returns how many taps weren't heard.
    int tapAndCountIgnored(const std::vector<std::string>& taps) {
        int ignoredTaps = 0;
        std::string seen;  // the next button, if it was in front already
        double lastTap = timers().now() - pace;
        for (std::size_t i = 0; i < taps.size(); ++i) {
            EXPECT_TRUE(until([&] { return isInFront(taps[i]); }, 3)) << taps[i];
            // If the button was in front at the last tap, at 10.00, the next tap is due at 10.35.
            // If it only appeared at 10.50, the tap comes at 10.85.
            double next = (seen == taps[i] ? lastTap : timers().now()) + pace;
            while (timers().now() < next) run(1.0 / 30);
            lastTap = timers().now();
            // Must be checked before this tap, as the tap may itself bring up or cover the next
            // button.
            seen = i + 1 < taps.size() && isInFront(taps[i + 1]) ? taps[i + 1] : "";
            ignoredTaps += !isHeard(hand.place(taps[i]));
        }
        return ignoredTaps;
    }

    // Says whether the scene took the touch, not whether a button reacted. The count is read right
    // after the press, before the release and the frames in between can change anything.
    bool isHeard(Vec2 at) {
        int touch = mainScene().touchNumber();
        input().began(finger, at);
        bool isHeard = mainScene().touchNumber() != touch;
        run(0.06);
        input().ended(finger, at);
        run(1.0 / 30);
        return isHeard;
    }

private:
    static constexpr int finger = 7;
};

}

TEST(FluentHand, IsIgnoredOnlyOnUnreadOrGreyButtons) {
    for (const TapSequence& sequence : tapSequences) {
        // A new game for each sequence, so that no purchase or open window carries over.
        Fluent game;
        game.hand.run(sequence.before);
        game.run(1.5);
        EXPECT_EQ(game.tapAndCountIgnored(sequence.taps), sequence.ignoredTaps) << sequence.name;
    }
}

TEST(FluentHand, OpensTheButtonBelowAClosedPanel) {
    Fluent game;
    game.hand.run("open PkmodeSettingsUI; wait 1");
    // The place is taken once and used for both taps. The first only closes the panel, and the
    // second reaches the button.
    Vec2 boss = game.hand.place("BattleUI/topright/activity/boss");
    EXPECT_TRUE(game.isHeard(boss));
    EXPECT_FALSE(uiManager().isUIOpened("PkmodeSettingsUI"));
    game.run(pace);
    EXPECT_TRUE(game.isHeard(boss));
    game.run(0.3);
    EXPECT_TRUE(uiManager().isUIOpened("BossHallUI"));
}

TEST(FluentHand, CanTapAtOnceBehindAWindowThatHeClosed) {
    const std::string bag = "BagUI/page:bag/";
    const std::pair<std::string, std::string> buttons[] = {
        {"server give 19010002 1; server give 19010003 1; wait 1; close; open BagUI; wait 1; tap " + bag +
             "lvItems/inner/item2/item3",
         bag + "use"},
        {"open EquipUI; wait 1; rush " + forge + "btnStrength 4", forge + "btnStrength"},
        {"open MountUI", mount + "advanceOneTime"},
        {"server give 19010002 1; server give 19010003 1; server give 19010001 1", "ItemFastUseUI/ui/use"},
    };
    for (const auto& [before, button] : buttons) {
        Fluent game;
        game.hand.run(before);
        game.run(1.5);
        Vec2 at = game.hand.place(button);
        for (int tap = 1; tap <= 6; ++tap) {
            // The place stays the same. Odd taps hit the button, which opens a window over it, and
            // even taps fall beside that window and close it. So the button is in front before
            // each odd tap only.
            EXPECT_EQ(game.isInFront(button), tap % 2 == 1) << button << " " << tap;
            EXPECT_TRUE(game.isHeard(at)) << button << " " << tap;
            game.run(pace);
        }
    }
}

TEST(FluentHand, HitsAPulsingButtonAfterANearMiss) {
    Fluent game;
    game.hand.run("server mail; wait 1");
    DisplayObject& icon = game.node("bottommid/chat/newmail");
    // Waits for the smallest size of the pulse. Measured at a larger size, the box would reach
    // further, and the first tap might not miss when the icon shrinks.
    ASSERT_TRUE(game.until([&] { return icon.getScale() < 1.01f; }));
    Rect box = icon.getTouchBox();
    // One unit above the upper edge, so just outside. The box is in the parent's space and must be
    // converted from there.
    Vec2 above = icon.getParent()->convertToWorldSpace({box.centre().x, box.maxY() + 1});
    EXPECT_TRUE(game.isHeard(above));
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ChatUI));
    // isHeard() has already run for about 0.09 seconds since the press, so both presses are about
    // one pace apart.
    game.run(pace - 0.1);
    EXPECT_TRUE(game.isHeard(above));  // the button is larger now
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ChatUI));
}
