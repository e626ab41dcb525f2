#pragma once

#include "core/dialogs/PlayerMenuUI.h"
#include "core/utils/Clock.h"
#include "platform/base/Geometry.h"
#include "protocol/GuildProtocol.h"

struct GuildSkillUpRow;  // config/GuildRow.h
struct SkillRow;         // config/SkillRow.h
struct SkillLevelText;   // config/SkillUpRow.h

// Reasons for red dots on the guild's buttons and tabs.
enum GuildFlag {
    GUILD_FLAG_REWARD = 1,    // today's welfare can be taken
    GUILD_FLAG_REQUEST_LIST,  // there are applicants
    GUILD_FLAG_SKILL,         // the player's highest guild skill can be raised
    GUILD_FLAG_IMPEACH = 8,   // the player can support an impeachment
};

namespace GuildDefine {

constexpr int GUILD_LIST_PAGENUM = 10;  // guilds on a page of the server's list
constexpr int SELF_APPLY_MAX_NUM = 30;  // unanswered applications per player
constexpr int CREATE_GUILD_GOLD_COST = 50, CREATE_GUILD_BINDGOLD_COST = 100;
constexpr int GUILD_IMPEACH_COST = 200;  // in gold, bound or not
constexpr int GUILD_TOKEN_ID = 7270001, GUILD_FEED_ID = 7190006;
constexpr int LEVEL_OF_BEASTS = 2;   // the guild's level from which beasts can be called
constexpr int REENTRY_WAIT = 14400;  // seconds between leaving a guild and entering the next one's home
constexpr int ABSENCE_TO_IMPEACH = 3 * secondsOfDay;
constexpr int APPLICATION_LIFETIME = 7200;  // seconds
constexpr int MAX_LETTERS_OF_NAME = 6, MAX_ASCII_OF_NAME = 3, MAX_LETTERS_OF_BULLETIN = 50;
// in system_param: the player's level from which a guild can be founded for bound gold
constexpr int PARAM_BOUND_FOUNDER_LEVEL = 208;

namespace TabBar {  // DUP: the list of all guilds
inline const std::string INFO = "guildInfo", MEMBER = "memberList", DUP = "guildList", GUILDBoss = "guildBoss";
}

constexpr const char* BEAST_PAINTING = "map/2050/beast.jpg";  // the guild home, where the beast stands

std::string getPositionName(int position);  // empty: no position
Color getPositionColor(int position);
const char* getPositionImage(int position);  // nullptr for all but the master and his deputies
int getPositionMaxNum(int position);         // how many members of the player's guild can have that position

}

namespace GuildUtil {

std::vector<const SkillRow*> getGuildSkillList();
int learntLevel(const SkillRow&);                                     // the player's level in this skill; 0: none
const SkillLevelText* getGuildSkillCfg(int skillId, int level);       // nullptr: no such level
const GuildSkillUpRow* getGuildSkillUpgrade(int skillId, int level);  // nullptr: no such level

// The actions with another member that the player's position allows.
std::vector<PlayerMenu> getSelfPositionMenu();

bool isRedPacketHour(std::int64_t timeOfDay);

constexpr int EXP_OF_A_PILL = 10;
// How many pills the beast can still eat until it is fully grown.
std::int64_t pillsUntilGrown(int beast, int exp);

// Removes a server's number from a player's name: "s12.Hero" becomes "Hero".
std::string delNameS(const std::string& name);

}
