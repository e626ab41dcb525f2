// Red dots: each leads from the main screen to something that can be done, and disappears when it is done.

#include "config/ItemRow.h"
#include "config/PromoteRow.h"
#include "core/ui/Badges.h"
#include "core/ui/CommonUI.h"
#include "core/ui/ScrollView.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/convoy/Convoy.h"
#include "modules/exploration/Exploration.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/public/PublicDefine.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/TaskInfo.h"
#include "platform/base/Print.h"
#include "protocol/ExplorationProtocol.h"

namespace {

// The buttons to press in each window, when a dot has led to no further dots.
const std::multimap<std::string, std::string> buttonsToPress = {
    {"EquipUI", "page:EquipStrengthUI/bottom/info/btnStrength"},
    {"EquipUI", "page:EquipStoneUI/mid/stone/stone1/item"},
    {"EquipUI", "page:EquipStoneUI/mid/stone/stone2/item"},
    {"EquipUI", "page:EquipStoneUI/mid/stone/stone3/item"},
    {"EquipUI", "page:EquipRefineUI/mid/item1"},
    {"EquipUI", "page:EquipRefineUI/mid/item2"},
    {"EquipUI", "page:EquipRefineUI/mid/item3"},
    {"EquipUI", "page:EquipStepUI/bottom/btnStep"},
    {"EquipUI", "page:EquipComposeUI/bottom/btnCompose"},
    {"MountUI", "page:mount/bottom/advance/advanceOneTime"},
    {"MountUI", "page:mount/rightPanel/grow/aptitude/icon"},
    {"MountUI", "page:mount/rightPanel/grow/grow/icon"},
    {"MountUI", "page:mount/equipGroup/equip1"},
    {"MountUI", "page:mount/equipGroup/equip2"},
    {"MountUI", "page:mount/equipGroup/equip3"},
    {"MountUsePillUI", "operate/btnUse"},
    {"ItemAwardUI", "root/foot/btn1"},
    {"MountSkillUI", "lvup"},
    {"MountRefineUI", "page:refine/right/btnUpgrade"},
    {"CharUI", "page:skill/describe/levelup/levelup"},
    {"CharUI", "page:dress/bottom/dressDetail/upgradelayer/upgrade"},
    {"GuildSkillUI", "upgrade/levelUp"},
    {"GuildDupUI", "sweep"},
    {"GuildDupUI", "guildDupList/page/item1/fight"},
    {"GuildMineUI", "page:dragList/mineList/inner/item1/dragFree"},
    {"GuildMineUI", "page:myMineList/mineList/inner/item1/reqHelp"},
    {"GuildMineUI", "page:myMineList/mineList/inner/item1/getAward"},
    {"GuildMineUI", "page:assistList/assistList/inner/item1/assist"},
    {"AtlasWindowUI", "page:atlas/info/btnSynthesize"},
    {"RuneWindowUI", "page:page/right/bag/baglist/inner/item1"},
    {"RuneWindowUI", "page:page/right/bag/btnInlay"},
    {"DupUI", "page:DupAdvanceUI/svConnent/item1"},
    {"DupUI", "page:DupExpUI/dupList/page/item1"},
    {"DupAdvanceLevelUI", "bottom/btnFight"},
    {"ConvoyEnterPromptUI", "startescort"},
    {"BossHallUI", "page:eliteBoss/bossList/inner/item1/btnGo"},
    {"FestivalUI", "page:KICKEGG/egg/item1"},
    {"FestivalUI", "page:KICKEGG/ClickLayer"},
    {"FestivalUI", "page:KICKEGG/egg/item2"},
    {"FestivalUI", "page:KICKEGG/ClickLayer"},
    {"FestivalUI", "page:KICKEGG/egg/item3"},
    {"FestivalUI", "page:KICKEGG/ClickLayer"},
    {"FestivalUI", "page:KICKEGG/egg/item4"},
    {"FestivalUI", "page:KICKEGG/ClickLayer"},
    {"FestivalUI", "page:KICKEGG/reset/btnReset"},
    {"FestivalUI", "page:KICKEGG/chestGroup/chest1"},
    {"FestivalUI", "page:PYRAMID/bottom/once"},
    {"FestivalUI", "page:PYRAMID/skip"},
    {"FestivalUI", "page:LUCKYTURNPLATE/left/one"},
    {"FestivalUI", "page:LUCKYTURNPLATE/ClickLayer"},
    {"FestivalUI", "page:LUCKYTURNPLATE/right/chestGroup/chest1"},
    {"FestivalUI", "page:SEARCHGOLD/left/one"},
    {"FestivalUI", "page:SEARCHGOLD/skip"},
    {"FestivalUI", "page:SEARCHGOLD/right/chestGroup/chest1"},
    {"ChestRewardUI", "receive"},
    {"DailyLotteryUI", "start"},
    {"WelfareHallUI", "page:powerGiveOut/right/get"},
};

// The path starts with the window's name and goes on with the node names down to the dot. It is
// the key for counting taps, so siblings with the same name share a count. The node is a raw
// pointer into the open window, so use it only until the next tap, which may rebuild that window.
struct Dot {
    std::string path;
    DisplayObject* node;
};

Vec2 middleOf(const DisplayObject& node) { return node.convertToWorldSpace(node.centerInner()); }

// Goes up through all parents, as lists can lie within lists, and works out the node's place anew
// for each one, since scrolling an inner list has moved the node.
void bringIntoSight(const DisplayObject& node) {
    for (Control* parent = node.getParent(); parent; parent = parent->getParent()) {
        auto* list = dynamic_cast<ScrollView*>(parent);
        if (!list) continue;
        Vec2 at = list->convertToNodeSpace(middleOf(node));
        Size size = list->getContentSize();
        if (at.x > 0 && at.y > 0 && at.x < size.width && at.y < size.height) continue;
        // Moves the content by the distance from the node to the list's centre. In a list whose
        // centre is at y 150, a node at y 450 moves the content by -300.
        list->setInnerPosition(list->inner().getPosition() + list->centerInner() - at);
    }
}

// A dot is either set through commonUI() or is a visible child with one of the names below. A
// child that is missing or hidden doesn't count.
bool isMarked(Control& node) {
    if (commonUI().isRed(node)) return true;
    // Some nodes have a dot in their layout; a button for an award may shine instead.
    constexpr const char* ownMarks[] = {"red", "redFlag", "onup", "effect34024", "effect34025", "effect34027"};
    return std::ranges::any_of(ownMarks, [&](const char* name) {
        DisplayObject* mark = node.getChild(name);
        return mark && mark->isVisible();
    });
}

// Children come before their parent, so the deepest dot of a branch is listed first and is
// followed before the entry that merely sums it up. A hidden node ends the search in its whole
// branch, but one that fails isInWindow() is only left out itself.
void gatherDots(DisplayObject& node, const std::string& path, std::vector<Dot>& dots) {
    auto* control = dynamic_cast<Control*>(&node);
    if (!node.isVisible() || !control) return;
    control->eachChild([&](DisplayObject& child) { gatherDots(child, path + "/" + child.getName(), dots); });
    if (isInWindow(node) && isMarked(*control)) dots.push_back({path, &node});
}

// A player who follows red dots until there are none, or until taps on them don't change anything.
class DotFollower {
public:
    explicit DotFollower(int level) : game(level) {
        // At 22:30, no escorts, battles or hand-outs begin that would distract the player.
        constexpr std::int64_t evening = 22 * 3600 + 1800;
        // The difference is in seconds: at 10:00 it skips 81000 - 36000 = 45000. If it's later
        // than 22:30 already, nothing is skipped, as time mustn't run backwards.
        game.server.skip(std::max<std::int64_t>(0, game.server.dayStart() + evening - game.server.now()));
        game.run(3);
        GuideInterface::setGuideLog(GUIDE_GUILD_INFO, 1);  // the guild's guide covers the page at the first visit
        // Throws the exploration's dice first: the walk after a throw is longer than settle() waits.
        constexpr int max = 20;
        // Stops as soon as the dot is gone. The limit keeps a dot that never goes out from
        // blocking the test here.
        for (int throws = 0; throws < max && Exploration::isShowRedDot(); ++throws) {
            network().sendMsg(CS_EXPLORATION_ROLL{});
            game.run(0.1);
        }
    }

    // Each step deals with the first dot of the window in front. A window without dots to follow
    // is closed, which brings up the one below, and the main screen without dots ends the loop.
    // Returns the paths that were tapped in vain and don't lead to a play.
    std::vector<std::string> follow() {
        // Each call starts with new patience, but plays_ and leadToPlays_ are kept from earlier
        // calls.
        idleTaps_.clear();
        for (int step = 0; step < 2000; ++step) {
            taskInfo().setAutoNext(false);
            onHook().stopOnHook();  // otherwise the walks of auto-fight would look like a tap's effect
            settle();
            std::vector<Dot> dots = dotsToFollow();
            // Only one dot per step: its tap may change the window, and then the nodes of the
            // other dots are out of date.
            if (!dots.empty()) follow(dots.front());
            else if (front() != Screen::BattleUI.name) uiManager().closeUI(front());
            else break;
        }
        std::vector<std::string> left;
        for (const auto& [path, taps] : idleTaps_) {
            if (taps >= patience && !leadToPlays_.contains(path)) left.push_back(path);
        }
        return left;
    }

    TestHud game;

private:
    // After this many taps without effect, a dot is no longer followed and is reported as left.
    static constexpr int patience = 2;

    static std::string front() {
        Panel* screen = uiManager().getFrontUI();
        return screen ? screen->getName() : Screen::BattleUI.name;
    }

    // Windows take time to open and close. Taps and searches for dots must wait until the window
    // in front counts as opened, or they would meet one that is on its way out.
    void settle() {
        game.run(0.5);
        require(game.until([] { return uiManager().isUIOpened(front()); }, 5), front() + " doesn't close");
    }

    // The faction's cities, and so the awards for them, differ from day to day.
    static bool dependsOnFactions(const std::string& path) {
        return path.starts_with("UnionUI/") || path.ends_with("/entry/union");
    }

    std::vector<Dot> dotsToFollow() {
        std::vector<Dot> dots;
        gatherDots(*uiManager().getOpenedUI(front()), front(), dots);
        std::erase_if(dots, [this](const Dot& dot) {
            // The lookup adds a count of 0 for each new path. That does no harm, as only counts
            // that reach patience are reported.
            return idleTaps_[dot.path] >= patience || plays_.contains(dot.path) || dependsOnFactions(dot.path);
        });
        // False sorts before true, so "MountUI/page:mount/equipGroup/equip1" comes before
        // "MountUI/left/tablist/inner/item5". Otherwise the player would change tabs before the
        // open page is done. The stable sort keeps the order of gatherDots() within both groups.
        auto isTab = [](const Dot& dot) { return dot.path.find("/page:") == std::string::npos; };
        std::ranges::stable_sort(dots, {}, isTab);  // dots on the page itself come before dots on tabs
        return dots;
    }

    // Looks at all dots, since dotsToFollow() drops those in plays_: a window that has only such
    // dots would seem to have none.
    bool showsAPlay() const {
        std::vector<Dot> dots;
        gatherDots(*uiManager().getOpenedUI(front()), front(), dots);
        return std::ranges::any_of(dots, [this](const Dot& dot) { return plays_.contains(dot.path); });
    }

    void tapOn(const DisplayObject& node) {
        Vec2 at = middleOf(node);
        game.hand.tap(std::to_string(int(at.x)) + "," + std::to_string(int(at.y)));
    }

    // Taps the dot, presses the known buttons if no further dots turn up, and then judges the
    // effect. What is compared later must be noted before the tap, and dot.node mustn't be used
    // after it.
    void follow(const Dot& dot) {
        const std::string screen = front(), before = possessions();
        const int mapBefore = master().getCurMapId();
        bringIntoSight(*dot.node);
        tapOn(*dot.node);
        settle();
        bool leadsOn = front() != screen && !dotsToFollow().empty();
        // Decided anew at each tap, so a dot is only excused while its latest tap led to a window
        // with a play.
        if (front() != screen && showsAPlay()) leadToPlays_.insert(dot.path);
        else leadToPlays_.erase(dot.path);
        // The lady for the escort may stand next to the player, so that he needn't walk.
        bool isOfferedALady = uiManager().isUIOpened(Screen::ConvoyEnterPromptUI);
        if (!leadsOn) pressButtonsOf(front());
        bool isSentAway = sceneProxy().playerIsAutoFindPath() || master().getCurMapId() != mapBefore;
        // The dot stood for an attempt at a dungeon, battle or escort.
        if (game.player.currentPlay() || isSentAway || isOfferedALady) {
            plays_.insert(dot.path);
            leavePlay();
        }
        // Any gain or loss gives all dots a new chance, since it may pay for what failed before.
        // Without one, the tap counts as idle unless it led to another window with dots to follow.
        if (possessions() != before) idleTaps_.clear();
        else if (front() == screen || !leadsOn) ++idleTaps_[dot.path];
    }

    // Presses the buttons listed for the window, and those of each window that they open. Stops
    // when something else than this window is in front.
    void pressButtonsOf(std::string screen) {
        // Entries with the same key keep the order of the table. This matters for steps such as an
        // egg and the ClickLayer after it.
        auto [from, to] = buttonsToPress.equal_range(screen);
        for (auto button = from; button != to && front() == screen; ++button) {
            DisplayObject* node = uiManager().getOpenedUI(screen)->find(button->second);
            // The table lists the buttons of all pages of a window. Those that aren't on the page
            // shown now are passed over.
            if (!node || !node->isShown()) continue;
            tapOn(*node);
            settle();
            std::string next = front();
            // A play that has begun is left to leavePlay(), and a press that opened no window
            // needs no closing.
            if (next == screen || next == Screen::BattleUI.name || game.player.currentPlay()) continue;
            pressButtonsOf(next);
            uiManager().closeUI(next);
            settle();
        }
    }

    // Ends on the main screen with all other windows closed, so the next step starts from there.
    // Walking must have stopped, or the next tap would seem to have sent the player away.
    void leavePlay() {
        server::goHome(game.player);
        game.run(5);
        game.until([] { return !sceneProxy().playerIsAutoFindPath(); }, 30);
        for (const std::string& name : uiManager().names()) {
            if (name != Screen::BattleUI.name) uiManager().closeSilently(name);
        }
    }

    // A fingerprint that is only compared for equality. What a tap changes outside these values
    // and the two bags counts as no effect.
    std::string possessions() const {
        std::string all = std::to_string(game.player.data.fight) + " " + std::to_string(game.player.data.bindGold);
        for (BagType type : {BagType::BAG, BagType::EQUIP}) {
            for (const auto& [pos, unit] : Bag::getBagByType(type)) all += printed(unit);
        }
        return all;
    }

    // Taps without effect for each path, since the possessions last changed.
    std::map<std::string, int> idleTaps_;
    // Dots for dungeons, battles and escorts, and dots that lead to those. They stay, as the attempts aren't used up.
    std::set<std::string> plays_, leadToPlays_;
};

struct NewcomersDots : testing::TestWithParam<int> {};

}

TEST_P(NewcomersDots, CanAllBeCleared) {
    DotFollower player(GetParam());
    EXPECT_EQ(player.follow(), std::vector<std::string>());
}
INSTANTIATE_TEST_SUITE_P(Levels, NewcomersDots, testing::Values(14, 40, 90));

// One player goes through all cases. For each badge, the dot must be off with an empty bag, on
// with the item, and off again once the player has followed the dots.
TEST(RedDots, AnItemsDotDisappearsWithItsUse) {
    const std::pair<const char*, int> cases[] = {
        {"heroSkill", 2518001}, {"dress", 21010001},  {"rune", 32010003},   {"EquipRefineUI", 7160001},
        {"TYPE_ZQ", 7120001},   {"TYPE_FQ", 7210001}, {"TYPE_LC", 7150001}, {"TYPE_XY", 7180001},
        {"TYPE_SB", 7130001},   {"TYPE_LW", 7140001}, {"TYPE_LQ", 7310001}, {"TYPE_LY", 7320001},
        {"TYPE_LM", 7340001},
    };
    DotFollower player(90);
    TestHud& game = player.game;
    // Uses up what the player has from the start, so that later dots come from the items given
    // below.
    player.follow();
    for (auto [badge, itemTId] : cases) {
        // Removes what the case before left over, which could light this badge too.
        server::emptyBag(game.player);
        game.run(0.3);
        EXPECT_FALSE(badges().isOn({badge})) << badge << " without anything";
        // A rune's value is random, and the player may wear a better one by now: this one is better than all.
        if (badge == std::string("rune")) {
            server::giveUnit(game.player, {.itemTId = itemTId, .cnt = 1, .rune = {{ATK, 9999, 60}}}, BagSource::OTHER);
        } else {
            server::giveItem(game.player, itemTId, 3, BagSource::OTHER);
        }
        game.run(0.3);
        EXPECT_TRUE(badges().isOn({badge})) << badge;

        // The entry in the get-stronger list opens the same page.
        auto advice = std::ranges::find(hud().stronger, badge, [](const auto& line) { return line.second; });
        // Not each badge has such an entry. Without one, follow() starts at the main screen and
        // must find the way by the dots alone.
        if (advice != hud().stronger.end()) gainWays().go(conf::promote().at(int(advice->first)).type);
        player.follow();
        EXPECT_FALSE(badges().isOn({badge})) << badge << " after its use";
    }
}
