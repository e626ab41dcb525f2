#pragma once
// The numbers of guilds, and what the client knows of a guild, its members and its skills by itself.

#include "core/dialogs/PlayerMenuUI.h"
#include "core/utils/Clock.h"
#include "platform/base/Geometry.h"
#include "protocol/GuildProtocol.h"

struct GuildSkillUpRow;  // config/GuildRow.h
struct SkillRow;         // config/SkillRow.h
struct SkillLevelText;   // config/SkillUpRow.h

// What the guild's buttons and tabs have red dots for.
enum GuildFlag {
    GUILD_FLAG_REWARD = 1,    // today's welfare waits
    GUILD_FLAG_REQUEST_LIST,  // somebody wants to join
    GUILD_FLAG_SKILL,         // the member's best guild skill can be raised
    GUILD_FLAG_IMPEACH = 8,   // he may second an impeachment
};

namespace GuildDefine {

constexpr int GUILD_LIST_PAGENUM = 10;  // guilds on a page of the server's list
constexpr int SELF_APPLY_MAX_NUM = 30;  // to how many guilds one may have applied
constexpr int CREATE_GUILD_GOLD_COST = 50, CREATE_GUILD_BINDGOLD_COST = 100;
constexpr int GUILD_IMPEACH_COST = 200;  // in gold, bound or not
constexpr int GUILD_TOKEN_ID = 7270001, GUILD_FEED_ID = 7190006;
constexpr int LEVEL_OF_BEASTS = 2;                    // from which a guild calls them
constexpr int REENTRY_WAIT = 14400;                   // seconds between leaving a guild and the next one's home
constexpr int ABSENCE_TO_IMPEACH = 3 * secondsOfDay;  // seconds
constexpr int APPLICATION_LIFETIME = 7200;            // likewise
constexpr int MOST_LETTERS_OF_NAME = 6, MOST_ASCII_OF_NAME = 3, MOST_LETTERS_OF_BULLETIN = 50;
constexpr int PARAM_BOUND_FOUNDER_LEVEL = 208;  // system_param: the level from which one may found it for bound gold

// The pages of the guild's window.
namespace TabBar {
inline const std::string INFO = "guildInfo", MEMBER = "memberList", DUP = "guildList", GUILDBoss = "guildBoss";
}

constexpr const char* BEAST_PAINTING = "map/2050/beast.jpg";  // the guild's home, where the beast stands

std::string getPositionName(int position);  // empty: he has none
Color getPositionColor(int position);
const char* getPositionImage(int position);  // nullptr: only the master and his deputies have one
int getPositionMaxNum(int position);         // in the player's own guild

}

namespace GuildUtil {

std::vector<const SkillRow*> getGuildSkillList();
int learntLevel(const SkillRow&);                                     // the player's; 0: he hasn't learnt it
const SkillLevelText* getGuildSkillCfg(int skillId, int level);       // nullptr: there is no such level
const GuildSkillUpRow* getGuildSkillUpgrade(int skillId, int level);  // likewise

// The deeds that the player's own position allows him on a mate.
std::vector<PlayerMenu> getSelfPositionMenu();

bool isPotHour(std::int64_t timeOfDay);  // when the guild's red packet may be sent

// How many pills a beast of that row and experience can still be fed with.
constexpr int EXP_OF_A_PILL = 10;
std::int64_t pillsUntilGrown(int beast, int exp);

// Without the server's number, which some servers put before a player's name: "s12.Hero" is "Hero".
std::string delNameS(const std::string& name);

}
