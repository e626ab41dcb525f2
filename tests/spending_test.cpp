// A tap spends once, and only on what the player has seen. A rich player taps each button twice quickly: with immediate
// answers, when the second tap may hit something else, and on a slow connection, when the first has no answer yet. Of
// the activity halls, only the page that opens first is tested.

#include "config/ItemRow.h"
#include "core/StartCheck.h"
#include "core/frames/TabFrame.h"
#include "core/ui/PopUps.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/onHook/OnHook.h"
#include "tests/EachPage.h"

namespace {

const std::set<std::string> notTried{"AccountLoginUI", "BattleUI", "TitlePageUI", "BattleDeadUI", "SettingsUI"};
// For these tryButton() doesn't compare or count the packets, but still looks for the server's
// complaint.
const std::set<std::string> spendsTwoKinds{"GuildDonateUI/donate"};
constexpr AttrKey currencies[] = {UPDATE_GOLD,   UPDATE_BIND_GOLD, UPDATE_FAME,     UPDATE_HONOR,  UPDATE_FEATS,
                                  UPDATE_LILIAN, UPDATE_JUNGONG,   UPDATE_PRESTIGE, UPDATE_TALENT, UPDATE_GUILD_DONATE};

// Buttons that may spend something: all except those that close a screen or lead to more money.
std::vector<std::string> spendingButtonsIn(DisplayObject& screen, const std::string& path) {
    std::vector<std::string> paths = buttonsIn(screen, path);
    std::erase_if(paths, [&](const std::string& one) {
        return one.find("/close") != one.npos || one.find("/coinBar/") != one.npos;
    });
    return paths;
}

using Belongings = std::map<int, std::int64_t>;  // key: an item, or the negative number of a currency

// The parameter is a range of first letters, and a test tries only the screens in it. Time has to
// pass through run(), which notes in `spent` whatever made the player poorer; tryButton() empties
// that list, taps and judges what was added.
struct Spending : testing::TestWithParam<std::pair<char, char>>, TestHud {
    Spending() : TestHud(90) {
        for (std::string_view name : declaredPackets()) names[packetId(name)] = name;
        server::enlargeBag(player, 900);
        // Sixty of each item that stacks, so that buttons which cost materials can be paid for.
        // Items that are used automatically are left out.
        for (const ItemRow& item : conf::item_data().rows()) {
            if (!item.is_autouse && item.maxnum > 1) server::giveItem(player, item.id, 60, BagSource::OTHER);
        }
        run(5);
    }

    Belongings belongings() {
        Belongings all;
        // Negative keys keep the currencies apart from the items, which share the map.
        for (AttrKey key : currencies) all[-int(key)] = attribute(player.data, key);
        for (int bag = int(BagType::BAG); bag <= int(BagType::PET_CAT_EQUIP); ++bag) {
            // Adds up an item over all its stacks and bags: 60 in one and 5 in another make 65, so
            // moving things between these bags is no loss.
            for (const BagUnit& unit : server::unitsOf(player, BagType(bag))) all[unit.itemTId] += unit.cnt;
        }
        return all;
    }

    // Records the packets that have cost the player something.
    void run(double seconds) override {
        Belongings had = belongings();
        // Goes in steps of at most 1/30 s, so that a loss is blamed only on packets of the same
        // step. For example, 0.05 s becomes one full step and one of about 0.017 s; 0 s does
        // nothing at all.
        for (constexpr double frame = 1.0 / 30; seconds > 0; seconds -= frame) {
            TestHud::run(std::min(frame, seconds));
            Belongings has = belongings();
            // An item that has gone is missing from `has`, and [] adds it as 0, so using up the
            // last one counts as a loss. Gains don't make up for it: less gold and one more item
            // is still poorer.
            bool isPoorer = std::ranges::any_of(had, [&](auto& one) { return has[one.first] < one.second; });
            had = std::move(has);
            // The exchange empties sent_ in each step, even if nothing was lost; otherwise an
            // earlier, free packet would be blamed for a later loss.
            for (std::string& packet : std::exchange(sent_, {})) {
                if (isPoorer && !isQuestion(nameOf(packet))) spent.push_back(std::move(packet));
            }
        }
    }
    // Requests for data are told by the end of their names. One sent in the same step as a
    // purchase would otherwise look like a second thing bought.
    static bool isQuestion(std::string_view name) {
        return std::ranges::any_of(std::array{"_INFO", "_DATA", "_TID", "_RANK", "_PANEL", "_LIST"},
                                   [&](const char* end) { return name.ends_with(end); });
    }
    std::string_view nameOf(const std::string& packet) const {
        Reader in(packet);
        PacketId id = 0;
        ::read(in, id);
        // Throws if the id isn't among the declared packets.
        return names.at(id);
    }

    void closeAllBut(const std::string& name) {
        onHook().stopOnHook();
        for (const std::string& other : uiManager().names()) {
            if (other != "BattleUI" && other != name && uiManager().isUIOpened(other)) uiManager().closeSilently(other);
        }
        popUps().clear();
    }
    // Page 0 keeps the page that the window opens with. Windows without tabs ignore the number.
    void open(const std::string& name, int page) {
        closeAllBut("");
        uiManager().openUI(name, {});
        run(0.5);
        auto* frame = dynamic_cast<TabFrame*>(uiManager().getOpenedUI(name));
        if (!frame || page == 0) return;
        frame->choosePage(page);
        run(0.5);
    }

    // Returns whether the button has spent something.
    bool tryButton(const std::string& name, int page, const std::string& path, bool isSlow) {
        closeAllBut(name);
        // Refilled before each try, or earlier purchases could leave too little for this button.
        // The run() below comes before spent.clear(), so nothing from these preparations is
        // counted.
        for (AttrKey key : currencies) player.set(key, 1000000);
        if (player.isDead()) player.ask(CS_PLAYER_RELIVE{});
        if (!uiManager().isUIOpened(name)) open(name, page);
        run(0.6);
        Panel* screen = uiManager().getOpenedUI(name);
        // An earlier try may have removed the button, for example by using up what it was for.
        // That counts as not spending.
        if (!screen || !contains(spendingButtonsIn(*screen, name), path)) return false;
        spent.clear();
        server.switches.slow = isSlow ? 0.6 : 0;
        hand.rush(path, 2);
        std::string log;
        for (const std::string& packet : spent) log += std::string(nameOf(packet)) + " ";
        // Compares whole packets: with immediate answers, the same purchase twice is allowed, but
        // two different ones aren't. If nothing was spent the list is empty, front() isn't called
        // and the result is true.
        bool isOneThing = std::ranges::all_of(spent, [&](auto& one) { return one == spent.front(); });
        if (!spendsTwoKinds.contains(path)) {
            EXPECT_TRUE(isOneThing) << path << ", page " << page << ": " << log;
            // Stricter on a slow line: even two equal packets fail, as the second tap came before
            // the first was answered.
            if (isSlow) EXPECT_LE(spent.size(), 1u) << path << ", page " << page << ", on a slow line: " << log;
        }
        // 0.7 outlasts the delay of 0.6, so the answers arrive before it is switched off. A loss
        // noticed only now still counts for the returned value.
        run(isSlow ? 0.7 : 0);
        server.switches.slow = 0;
        for (const std::string& error : takeErrors()) {
            EXPECT_EQ(error.find("nobody has asked for this"), error.npos)
                << path << ", page " << page << ": " << error;
        }
        return !spent.empty();
    }

    std::map<PacketId, std::string_view> names;
    std::vector<std::string> spent;
};

}

// Four ranges that together cover all letters; 'z' is the end because small letters follow the
// capitals in ASCII. A range without two spending buttons would fail the last check of the test.
INSTANTIATE_TEST_SUITE_P(Screens, Spending,
                         testing::Values(std::pair('A', 'D'), std::pair('E', 'G'), std::pair('H', 'R'),
                                         std::pair('S', 'z')));

TEST_P(Spending, TwoQuickTapsSpendOnlyOnOneThing) {
    auto [first, last] = GetParam();
    int buttonsThatSpend = 0;
    for (const std::string& name : screensInPlay(notTried)) {
        if (name[0] < first || name[0] > last) continue;
        open(name, 0);
        auto* frame = dynamic_cast<TabFrame*>(uiManager().getOpenedUI(name));
        // A window without tabs counts as one page, and open() then ignores the number.
        int pages = frame ? int(frame->tabs().size()) : 1;
        for (int page = 1; page <= pages; ++page) {
            open(name, page);
            Panel* screen = uiManager().getOpenedUI(name);
            if (!screen) continue;
            for (const std::string& path : spendingButtonsIn(*screen, name)) {
                // The slow try is made only if the button spent something with immediate answers.
                if (!tryButton(name, page, path, false)) continue;
                ++buttonsThatSpend;
                tryButton(name, page, path, true);
            }
        }
    }
    EXPECT_GT(buttonsThatSpend, 1);
}

TEST(QuickTaps, SpendNothingThatAppearedBetweenThem) {
    const std::string step = "MountUI/page:mount/bottom/advance/";
    const std::tuple<std::string, std::string, int> ways[] = {
        {"server give 19010001 1; server give 1120100 3; wait 1; close; open BagUI", "BagUI/page:bag/use", 19010001},
        {"server give 7122001 5; wait 1; close; open MountUI; wait 1; tap " + step + "autoBuy", step + "advanceOneTime",
         7122001}};
    // Each way leaves just enough for one use: the first tap has to take all of `usedUp`, and the
    // taps after it must change neither the gold nor the number of 1120100.
    for (const auto& [before, button, usedUp] : ways) {
        TestHud game(30);
        game.hand.server = [&game](std::string_view words) { game.server.command(words); };
        game.run(3);
        server::emptyBag(game.player);
        game.hand.run(before);
        game.run(2);
        auto belongings = [&] { return std::pair(game.player.data.gold, server::countItem(game.player, 1120100)); };
        auto had = belongings();
        for (int tap = 0; tap < 4; ++tap) {
            game.hand.rush(button);
            game.run(0.1);
        }
        // Without this, a button that does nothing would pass the check below.
        EXPECT_EQ(server::countItem(game.player, usedUp), 0) << button << ": by the first tap";
        EXPECT_EQ(belongings(), had) << button;
    }
}
