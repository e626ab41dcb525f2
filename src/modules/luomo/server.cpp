/*
 * Holds each player's learnt arts, practised levels and spirit on the server and handles the
 * requests to learn, wear and practise. Learning and practising follow one path: check the
 * request, take the price, change the record, then refresh the attributes, which addArts()
 * computes from that record. Learning by button and by book meet in learnArt(), while
 * prepareArts() fills the record directly for a start at a given level. The Feature at the end
 * registers the handlers with the game.
 */
#include "config/ItemRow.h"
#include "config/LuoMoRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/item/NeededServer.h"
#include "modules/luomo/LuoMoServer.h"
#include "modules/master/SkillServer.h"
#include "modules/mount/MountServer.h"
#include "modules/public/PublicDefine.h"
#include "protocol/LuoMoProtocol.h"
#include "protocol/SkillProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Fight.h"

namespace server {

constexpr int textOutOfReach = 50138001;

struct InnerArts {
    std::vector<int> taken;        // the learnt arts
    std::map<int, int> practised;  // levels, by art
    std::int64_t spirit = 0;
    RECORD(taken, practised, spirit)

    bool has(int art) const { return contains(taken, art); }
    // The learnt arts in the form the client keeps: art n is bit n - 1, so arts 1 and 3 give 1 + 4
    // = 5. The 1 is widened before the shift so that high numbers fit too.
    std::int64_t mask() const {
        std::int64_t bits = 0;
        for (int art : taken) bits |= std::int64_t(1) << (art - 1);
        return bits;
    }
};

static InnerArts& artsOf(Player& player) { return player.get<InnerArts>(); }
static int loginDays(Player& player) { return int(times(player, Did::login).ever); }

// ---- attributes

static LineAttributes attributesOf(const LuoMoRow& art) {
    // Packets name an attribute by type and the attribute sums by key; this table pairs the two.
    constexpr std::pair<int, AttrKey> keys[] = {{ATK, UPDATE_ATTACK},  {DEF, UPDATE_DEFENSE},  {MHP, UPDATE_MAX_HP},
                                                {HIT, UPDATE_HIT},     {CRT, UPDATE_CRITICAL}, {AVD, UPDATE_EVADE},
                                                {STA, UPDATE_TENACITY}};
    Attributes sum = balancedAttributes(art.attack);
    LineAttributes list;
    for (auto [type, key] : keys) list.push_back({type, sum[key]});
    return list;
}

// Each level of practice adds a share of one of the art's own attributes.
static LineAttributes gainedByPractice(Player& player, const LuoMoRow& art) {
    constexpr int whole = 10000;
    LineAttributes gains = attributesOf(art);
    for (LineAttribute& gain : gains) {
        std::int64_t share = 0;
        for (int level = 1; level <= artsOf(player).practised[art.id]; ++level) {
            // The row is used unchecked, because onCSNeikungPractice() and prepareArts() raise the
            // count only after finding the row of the new level.
            const PracticeRow& row = *conf::practice(art.id, level);
            if (row.att == gain.type) share += row.prob;
        }
        // The shares are added up first and multiplied before dividing, so rounding happens once.
        // A value of 1000 with two shares of 150 gains 1000 * 300 / 10000 = 30.
        gain.value = gain.value * share / whole;
    }
    std::erase_if(gains, [](const LineAttribute& gain) { return gain.value == 0; });
    return gains;
}

// Each learnt art counts, whether it is worn or not. A number that has no row in the config is
// skipped.
static void addArts(Player& player, Attributes& sum) {
    for (int id : artsOf(player).taken) {
        const LuoMoRow* art = conf::neigong().find(id);
        if (!art) continue;
        addTo(sum, toAttributes(attributesOf(*art)));
        addTo(sum, toAttributes(gainedByPractice(player, *art)));
    }
}

// ---- packets

static void onCSNeigongInfo(Player& player, const CS_NEIGONG_INFO&) {
    const InnerArts& arts = artsOf(player);
    player.send(SC_NEIGONG_INFO{
        .days = loginDays(player), .step = int(arts.taken.size()), .taken = arts.mask(), .seen = arts.mask()});
}

static void onCSNeigongAtt(Player& player, const CS_NEIGONG_ATT& request) {
    const LuoMoRow* art = conf::neigong().find(request.step);
    if (!art) return;
    LineAttributes own = attributesOf(*art), gained = gainedByPractice(player, *art);
    player.send(SC_NEIGONG_ATT{.step = art->id,
                               .power = fightPowerOf(toAttributes(own)),
                               .property = own,
                               .extpower = fightPowerOf(toAttributes(gained)),
                               .extproperty = gained});
}

static void onCSNeikungPracticeInfo(Player& player, const CS_NEIKUNG_PRACTICE_INFO&) {
    SC_NEIKUNG_PRACTICE_INFO info{artsOf(player).spirit, {}};
    for (auto [art, times] : artsOf(player).practised) info.list.push_back({art, times});
    player.send(info);
}

void addSpirit(Player& player, std::int64_t spirit) {
    // The client is sent the new balance, not the difference. A negative amount lowers it.
    player.send(SC_NEIKUNG_PRACTICE_VALUE{artsOf(player).spirit += spirit});
}

// ---- learning and wearing

static bool isWithinReach(Player& player, const LuoMoRow& art) {
    return (art.con > 0 && art.con <= loginDays(player)) || (art.vipcon > 0 && art.vipcon <= player.data.vip) ||
           (art.item_cond > 0 && countItem(player, art.item_cond) > 0);
}

static void takeArt(Player& player, const LuoMoRow& art) {
    artsOf(player).taken.push_back(art.id);
    // Only a skill still at level 0 is raised, so one that the player already has keeps its level.
    // The refresh comes last because it must find the art in taken.
    if (skillLevel(player, art.skill) == 0) raiseSkill(player, art.skill);
    refreshAttributes(player);
}

// Changes the worn art and its halo. The figure is sent first, because the client knows the worn art by it.
static void wearArt(Player& player, int id) {
    // Number 0 means taking the art off: no row is found, the figure becomes 0 and the halo stays
    // as it is.
    const LuoMoRow* art = conf::neigong().find(id);
    player.set(UPDATE_NEIKUNG_FIGURE, art ? art->figure : 0);
    if (art) setHalo(player, art->skill);
    player.send(SC_NEIGONG_SWITCH{id});
}

// Checks no condition itself. onCSNeigongLingwu() has done so for the button, and whyNoBook() is
// registered beside readBook() for the book.
static void learnArt(Player& player, const LuoMoRow& art) {
    takeArt(player, art);
    if (haloOf(player) == 0) wearArt(player, art.id);  // a player's first art is worn at once
    did(player, {Did::innerArt, art.id, 0});
    player.send(SC_NEIGONG_LINGWU{artsOf(player).mask()});
}

static void onCSNeigongLingwu(Player& player, const CS_NEIGONG_LINGWU& request) {
    const LuoMoRow* art = conf::neigong().find(request.step);
    // Such requests are dropped without a message. Learning an art twice would list it twice in
    // taken, and addArts() would then count it double.
    if (!art || !isOpen(player, CHAR_LUOMO) || artsOf(player).has(art->id)) return;
    if (!isWithinReach(player, *art)) return player.sayError(textOutOfReach);
    if (art->item_cond > 0) takeItem(player, art->item_cond, 1);
    learnArt(player, *art);
}

static void readBook(Player& player, const ItemRow& book, std::int64_t) {
    learnArt(player, conf::neigong().at(book.effect_param1));
}

static int whyNoBook(Player& player, const ItemRow& book, std::int64_t count) {
    constexpr int textHasIt = 50138007;
    // 0 means that the book may be used. A book teaches its art once, so using several together is
    // refused with the same text as an art already learnt.
    return count > 1 || artsOf(player).has(book.effect_param1) ? textHasIt : 0;
}

// Choosing another halo also puts on its art, unless the player has taken his art off.
static void onCSPlayerHaloSkill(Player& player, const CS_PLAYER_HALO_SKILL& request) {
    auto* art = findIn(conf::neigong().rows(), request.skillId, &LuoMoRow::skill);
    if (!art || !artsOf(player).has(art->id)) return;
    if (player.data.neikungFigure != 0) wearArt(player, art->id);
    else setHalo(player, art->skill);
}

static void onCSNeigongSwitch(Player& player, const CS_NEIGONG_SWITCH& request) {
    if (request.step == 0 || artsOf(player).has(request.step)) wearArt(player, request.step);
}

// ---- practice

static bool payForLevel(Player& player, const PracticeRow& level) {
    // A breakthrough level costs items, the others spirit. With 80 spirit and a price of 100, the
    // result is false and the 80 remain.
    if (level.is_break) return takeItem(player, level.item_tid, level.item_num);
    std::int64_t& spirit = artsOf(player).spirit;
    if (spirit < level.max_vlaue) return false;
    spirit -= level.max_vlaue;
    player.send(SC_NEIKUNG_PRACTICE_VALUE{spirit});
    return true;
}

static void onCSNeikungPractice(Player& player, const CS_NEIKUNG_PRACTICE& request) {
    InnerArts& arts = artsOf(player);
    const LuoMoRow* art = conf::neigong().find(request.step);
    if (!art || !isOpen(player, LUOMO_PRACTICE) || !arts.has(art->id)) return;
    // The count is of finished levels, so the next one is count + 1: after 5 it is level 6. Past
    // the last level there is no row, and the request ends before anything is paid.
    const PracticeRow* next = conf::practice(art->id, arts.practised[art->id] + 1);
    if (!next) return;
    if (!payForLevel(player, *next)) return player.sayError(texts::noMaterial);
    int level = ++arts.practised[art->id];
    // Computed after the count was raised, so the new level is included. The gains are sent ahead
    // of SC_NEIKUNG_PRACTICE, so they are on their way before the client is told the new level.
    LineAttributes gained = gainedByPractice(player, *art);
    player.send(SC_NEIKUNG_PRACTICE_ATT{
        .step = art->id, .times = level, .extpower = fightPowerOf(toAttributes(gained)), .extproperty = gained});
    player.send(SC_NEIKUNG_PRACTICE{art->id, level});
    refreshAttributes(player);
    did(player, {Did::innerArt, art->id, level});
}

// ---- first arts and spirit

// When practice opens, the player gets enough spirit and items for the first stage, including its breakthrough.
static void giveFirstMaterials(Player& player) {
    std::int64_t spirit = 0;
    Awards items;
    for (int level = 1; level <= PracticeRow::levelsOfStage; ++level) {
        // The rows of art 1 serve as the price list, whichever arts the player has learnt.
        const PracticeRow& row = *conf::practice(1, level);
        if (row.is_break) items.push_back({row.item_tid, row.item_num});
        else spirit += row.max_vlaue;
    }
    addSpirit(player, spirit);
    grant(player, items, BagSource::OTHER);
}

static void onArtDeed(Player& player, const Deed& deed) {
    // Another login day can bring an art within reach, so the client gets the new count without
    // asking.
    if (deed.what == Did::login) onCSNeigongInfo(player, {});
    if (deed.what == Did::open && deed.target == LUOMO_PRACTICE) giveFirstMaterials(player);
}

static void prepareArts(Player& player, int level) {
    constexpr int opensAt = 31, levelsPerArt = 15;
    InnerArts& arts = artsOf(player);
    for (const LuoMoRow& art : conf::neigong().rows()) {
        // Player levels since this art's turn, which comes at 31 for art 1 and 46 for art 2. At
        // level 60 they have 29 and 14, which allows 9 and 4 practised levels, as far as rows
        // exist.
        int since = level - opensAt - levelsPerArt * (art.id - 1);
        // Ending the loop here relies on rows sorted by number: once one art is too early, so are
        // those after it.
        if (since < 0) break;
        takeArt(player, art);
        while (arts.practised[art.id] < since / 3 && conf::practice(art.id, arts.practised[art.id] + 1)) {
            ++arts.practised[art.id];
        }
        // Set anew in each pass, so the last art reached is the one worn.
        player.set(UPDATE_NEIKUNG_FIGURE, art.figure);
        if (!player.isBot()) setHalo(player, art.skill);
    }
    arts.spirit += 20 * level;
}

static Item::NeededCount neededPills(Player& player, int itemTId) {
    return conf::neededForBreaks(itemTId, [&](int art) { return artsOf(player).practised[art]; });
}

static const Feature luomo("luomo", [](Game& game) {
    game.on(onCSNeigongInfo);
    game.on(onCSNeigongAtt);
    game.on(onCSNeigongLingwu);
    game.on(onCSNeigongSwitch);
    game.on(onCSPlayerHaloSkill);
    game.on(onCSNeikungPracticeInfo);
    game.on(onCSNeikungPractice);
    game.onAttributes(addArts);
    game.onDeed(onArtDeed);
    game.onStartAtLevel(prepareArts);
    onNeed(game, neededPills);
    onUse(game, ItemEffect::innerArt, {readBook, whyNoBook});
    game.addCommand("spirit", [](Player& player, const CommandArgs& words) { addSpirit(player, words.whole()); });
});

}
