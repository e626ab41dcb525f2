/*
 * Reads a game master's typed commands and carries them out on the player who sent them.
 * onCSGmCommand() checks the right, run() picks the handler by the command's first words, and the
 * handler reads its numbers from the same Command, which moves forward with each word taken. Each
 * handler returns an Answer, the number of the text that the player is told. Changes to summed
 * attributes are kept in GmBonus, which the onAttributes hook adds whenever the sum is made.
 */
#include "config/FigureRow.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/equip/EquipServer.h"
#include "modules/gm/GmServer.h"
#include "modules/master/SkillServer.h"
#include "platform/base/Number.h"
#include "protocol/GmProtocol.h"
#include "server/Fight.h"

namespace server {

// The values count up from 103310, so done is 103311 and cannotGive 103314. A new answer in the
// middle would shift the texts of those after it.
enum Answer { notAllowed = 103310, done, unknownCommand, wrongNumber, cannotGive, announcement };  // the answers' texts

constexpr std::int64_t maxAmount = 999'999'999, maxStrength = 99, fullAnger = 500;

struct GmRight {
    int gm = 0;
    RECORD(gm)
};

// Attributes from commands.
struct GmBonus {
    Attributes more;
    RECORD(more)
};

// The assignment's result goes straight into the packet, so the stored right and the one sent to
// the client are the same.
void setGameMaster(Player& player, bool is) { player.send(SC_GM_RIGHT{player.get<GmRight>().gm = is}); }

// A cursor over a command's text. It holds only a view, so the text must outlive it. Between calls
// rest_ is empty or starts with a word, never with a blank.
class Command {
public:
    explicit Command(std::string_view text) : rest_(text) { skipBlanks(); }

    bool accept(std::string_view words) {  // true: the command continues with these words; skips them
        // The words must end at a blank or at the end of the text. "sys_chat" isn't taken for
        // "sys", as '_' follows, and "hpmax" isn't taken for "hp". The order of such names
        // therefore doesn't matter.
        if (!rest_.starts_with(words) || (rest_.size() > words.size() && rest_[words.size()] != ' ')) return false;
        rest_.remove_prefix(words.size());
        skipBlanks();
        return true;
    }
    // Skips the next word even if it is no number or out of range, so a caller may read several
    // values first and check them together. At the end of the text the word is empty and the
    // result is nullopt.
    std::optional<std::int64_t> number(std::int64_t min, std::int64_t max = maxAmount) {
        std::string_view word = rest_.substr(0, rest_.find(' '));
        std::optional<std::int64_t> value = numberIn<std::int64_t>(word);
        return accept(word) && value && *value >= min && *value <= max ? value : std::nullopt;
    }
    std::string rest() const { return std::string(rest_); }

private:
    // If only blanks are left, find_first_not_of gives npos, and the min turns that into removing
    // the whole rest.
    void skipBlanks() { rest_.remove_prefix(std::min(rest_.size(), rest_.find_first_not_of(' '))); }
    std::string_view rest_;
};

// One attribute that commands can name. The limits apply to the resulting value, not to the number
// typed.
struct Attribute {
    const char* word;
    AttrKey key;
    std::int64_t min = 0, max = maxAmount;
};
static constexpr Attribute attributes[] = {
    {"yuanbao", UPDATE_GOLD},
    {"rongyu", UPDATE_HONOR},
    {"shengwang", UPDATE_FAME},
    {"gongxun", UPDATE_FEATS},
    {"lilian", UPDATE_LILIAN},
    {"jungong", UPDATE_JUNGONG},
    {"guild_fame", UPDATE_GUILD_DONATE},
    {"gj", UPDATE_ATTACK},
    {"fy", UPDATE_DEFENSE},
    {"mz", UPDATE_HIT},
    {"sb", UPDATE_EVADE},
    {"bj", UPDATE_CRITICAL},
    {"jr", UPDATE_TENACITY},
    {"hpmax", UPDATE_MAX_HP, 1},
    {"hp", UPDATE_HP, 1},
    {"sd", UPDATE_MOVE_SPEED, 1},
    {"nq", UPDATE_ANGER, 0, fullAnger},
    {"lvl", UPDATE_LEVEL, 1, topLevel},
    {"exp", UPDATE_EXP},
};

enum class Change { set, add, dec };

static Answer changeAttribute(Player& player, Command& command, Change how) {
    // accept() also skips the word that matches, so the number comes next. On a mismatch it leaves
    // the command untouched for the next entry.
    auto* named = findIf(attributes, [&](const Attribute& one) { return command.accept(one.word); });
    if (!named) return unknownCommand;
    std::optional<std::int64_t> number = command.number(0);
    if (!number) return wrongNumber;
    // "add yuanbao 5 1" gives bound gold
    AttrKey key = named->key == UPDATE_GOLD && command.accept("1") ? UPDATE_BIND_GOLD : named->key;
    const PlayerData& data = player.data;
    std::int64_t before = attribute(data, key);
    std::int64_t wanted = how == Change::set ? *number : how == Change::add ? before + *number : before - *number;
    // A result out of range is moved to the limit, not refused: "dec guild_fame 1000" with 300
    // left gives -700, thus 0, and "set nq 900" gives 500.
    wanted = std::clamp(wanted, named->min, named->max);
    // Gained experience goes through gainExp() so that it can raise the level. A summed attribute
    // can't be set directly, so the difference goes into the bonus: from 100, "set gj 220" adds
    // 120, and equipment put on later still counts on top. Health is held to its maximum as well.
    if (key == UPDATE_EXP && wanted > before) player.gainExp(wanted - before, 0);
    else if (key == UPDATE_LEVEL) player.setLevel(int(wanted));
    else if (isSummed(key)) player.get<GmBonus>().more[key] += wanted - before;
    else player.set(key, key == UPDATE_HP ? std::min(wanted, data.maxHp) : wanted);
    // A changed bonus only counts once the attributes are summed again.
    refreshAttributes(player);
    return done;
}

// ITEM COUNT [expiry time]. The panel writes the current time: then the item lasts for a day.
static Answer addItem(Player& player, Command& command) {
    auto item = command.number(1), count = command.number(1);
    // A missing time counts as 0. The limit is raised here because a present-day time in seconds
    // is above maxAmount.
    auto expTime = command.rest().empty() ? 0 : command.number(0, std::numeric_limits<std::int64_t>::max());
    if (!item || !count || !expTime) return wrongNumber;
    // 0 stays 0. The panel's time has already passed when the command arrives, so it becomes a day
    // from now, while a later time is kept as typed.
    if (*expTime != 0 && *expTime <= player.game.now()) expTime = player.game.now() + secondsOfDay;
    return giveItem(player, int(*item), *count, BagSource::GM, *expTime) ? done : cannotGive;
}

// ITEM STRENGTH
static Answer equip(Player& player, Command& command) {
    auto item = command.number(1), strength = command.number(0, maxStrength);
    if (!item || !strength) return wrongNumber;
    return wearItem(player, int(*item), int(*strength), BagSource::GM) ? done : cannotGive;
}

static Answer wearDress(Player& player, Command& command) {
    auto dress = command.number(1);
    // The number must also be a row of the dress table, so an item that isn't a dress is refused
    // before anything is set.
    if (!dress || !conf::figure("dress").find(*dress)) return wrongNumber;
    player.set(UPDATE_DRESS, *dress);
    return done;
}

static Answer proclaim(Player& player, const Command& command, int show) {
    announce(player.game, {announcement, {param::text(command.rest())}, show});
    return done;
}

static Answer run(Player& player, Command command) {
    // "add item" and "add skill" must be tried before the plain "add", which would take their
    // second word for an attribute's name and answer unknownCommand.
    if (command.accept("add item")) return addItem(player, command);
    if (command.accept("add skill")) return raiseSkill(player, int(command.number(1).value_or(0))) ? done : wrongNumber;
    if (command.accept("equip")) return equip(player, command);
    if (command.accept("active dress")) return wearDress(player, command);
    if (command.accept("set")) return changeAttribute(player, command, Change::set);
    if (command.accept("add")) return changeAttribute(player, command, Change::add);
    if (command.accept("dec")) return changeAttribute(player, command, Change::dec);
    if (command.accept("clear bp")) {
        emptyBag(player);
        return done;
    }
    if (command.accept("sys")) return proclaim(player, command, SHOW_IN_SYSTEM | SHOW_IN_MARQUEE);
    if (command.accept("sys_chat")) return proclaim(player, command, SHOW_IN_SYSTEM);
    if (command.accept("sys_notice")) return proclaim(player, command, SHOW_IN_MARQUEE);
    return unknownCommand;
}

static void onCSGmCommand(Player& player, const CS_GM_COMMAND& packet) {
    // The right is checked for each command, whatever the client's button shows. The Command views
    // the packet's text and is done with it before this handler returns.
    player.tell(player.get<GmRight>().gm == 1 ? run(player, Command(packet.command)) : notAllowed);
}

static const Feature gm("gm", [](Game& game) {
    game.on(onCSGmCommand);
    game.onAttributes([](Player& player, Attributes& sum) { addTo(sum, player.get<GmBonus>().more); });
    // Tells the client on each entry, as its own copy of the right starts at 0.
    game.onEnter([](Player& player) { player.send(SC_GM_RIGHT{player.get<GmRight>().gm}); });
});

}
