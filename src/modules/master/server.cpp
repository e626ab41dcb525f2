// The skills of players. Those in levelOfButton come with the player's level. Other features teach the rest.

#include "config/SkillRow.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/SkillServer.h"
#include "protocol/SkillProtocol.h"
#include "server/Deeds.h"
#include "server/Fight.h"

namespace server {

// The player's level from which the skill of each button is known. A position missing here is
// never taught by level.
static const std::map<int, int> levelOfButton = {
    {SKILL_POS_1, 1}, {SKILL_POS_2, 4}, {SKILL_POS_3, 8}, {SKILL_POS_4, 9}, {SKILL_POS_XINFA, 21}};

static std::vector<int> skillsAtLevel(const Player& player, std::int64_t level) {
    std::vector<int> ids;
    for (const SkillRow& row : conf::skill().rows()) {
        // A carrer of 0 fits everyone. Otherwise sex 0 matches carrer 1 and sex 1 matches carrer
        // 2.
        bool isHis = row.carrer == 0 || row.carrer == player.data.sex + 1;
        if (isHis && levelOfButton.contains(row.pos) && level >= levelOfButton.at(row.pos)) ids.push_back(row.id);
    }
    return ids;
}

struct Skills {
    std::vector<SkillData> list;
    int halo = 0;
    // Fills the list with no message to the client, because tellSkills sends the whole list on
    // entering.
    void begin(Player& player) {
        for (int id : skillsAtLevel(player, player.isTestPlayer() ? topLevel : player.data.level))
            list.push_back({.skillId = id, .skillLevel = 1});
    }
    RECORD(list, halo)
};

// Returns a copy without the skills whose row is gone from the table. The record keeps them, and
// tellSkills can look up every skill it gets with at.
std::vector<SkillData> skillsOf(Player& player) {
    std::vector<SkillData> known = player.get<Skills>().list;
    std::erase_if(known, [](const SkillData& skill) { return !conf::skill().find(skill.skillId); });
    return known;
}

int skillLevel(Player& player, int skillId) {
    auto* skill = findIn(player.get<Skills>().list, skillId, &SkillData::skillId);
    return skill ? skill->skillLevel : 0;
}

bool raiseSkill(Player& player, int skillId) {
    if (!conf::skill().find(skillId)) return false;
    std::vector<SkillData>& list = player.get<Skills>().list;
    auto skill = std::ranges::find(list, skillId, &SkillData::skillId);
    // insert may move the list's memory, so the iterator it returns replaces the old one.
    if (skill == list.end()) skill = list.insert(skill, {.skillId = skillId});
    player.send(SC_PLAYER_UPDATE_SKILL{skillId, ++skill->skillLevel, skill->skillExp});
    return true;
}

// Goes through all skills up to the new level, so a jump from 7 to 9 teaches the buttons of 8 and
// 9 alike. Known skills keep their level.
static void learnByLevel(Player& player, const Deed& deed) {
    if (deed.what != Did::level) return;
    for (int id : skillsAtLevel(player, deed.amount)) {
        if (skillLevel(player, id) == 0) raiseSkill(player, id);
    }
}

int haloOf(Player& player) { return player.get<Skills>().halo; }
void setHalo(Player& player, int skillId) {
    player.get<Skills>().halo = skillId;
    player.send(SC_PLAYER_HALO_SKILL{skillId});
}

// The halo is sent first. Otherwise the client would choose a halo when the list arrives.
static void tellSkills(Player& player) {
    // A halo of 0 stands for none and isn't sent.
    if (int halo = haloOf(player)) player.send(SC_PLAYER_HALO_SKILL{halo});
    std::vector<SkillData> skills = skillsOf(player);
    // The time left is worked out on entering and set in the copy, not in the record.
    for (SkillData& skill : skills) skill.cd = cooldownLeft(player, conf::skill().at(skill.skillId));
    player.send(SC_PLAYER_SKILL_LIST{skills});
}

static const Feature skills("skills", [](Game& game) {
    game.onDeed(learnByLevel);
    game.onEnter(tellSkills);
});

}
