// What a new player can do.

#include "config/SkillRow.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/SkillServer.h"
#include "protocol/SkillProtocol.h"
#include "server/Game.h"

namespace server {

struct Skills {
    std::vector<SkillData> list;
    int halo = 0;
    void begin(Player& player) {
        for (const SkillRow& row : conf::skill().rows()) {
            bool onButton = row.pos >= SKILL_POS_1 && row.pos <= SKILL_POS_XINFA;
            bool isHis = row.carrer == 0 || row.carrer == player.data.sex + 1;
            if (onButton && isHis) list.push_back({row.id, 0, 1, 0});
        }
    }
    RECORD(list, halo)
};

const std::vector<SkillData>& skillsOf(Player& player) { return player.get<Skills>().list; }

int skillLevel(Player& player, int skillId) {
    const std::vector<SkillData>& list = skillsOf(player);
    auto skill = std::ranges::find(list, skillId, &SkillData::skillId);
    return skill == list.end() ? 0 : skill->skillLevel;
}

bool raiseSkill(Player& player, int skillId) {
    if (!conf::skill().find(skillId)) return false;
    std::vector<SkillData>& list = player.get<Skills>().list;
    auto skill = std::ranges::find(list, skillId, &SkillData::skillId);
    if (skill == list.end()) skill = list.insert(skill, {.skillId = skillId});
    player.send(SC_PLAYER_UPDATE_SKILL{skillId, ++skill->skillLevel, skill->skillExp});
    return true;
}

static void onCSPlayerHaloSkill(Player& player, const CS_PLAYER_HALO_SKILL& wish) {
    Skills& skills = player.get<Skills>();
    if (std::ranges::find(skills.list, wish.skillId, &SkillData::skillId) == skills.list.end()) return;
    player.send(SC_PLAYER_HALO_SKILL{skills.halo = wish.skillId});
}

static const Feature skills("skills", [](Game& game) {
    game.on(onCSPlayerHaloSkill);
    game.onEnter([](Player& player) { player.send(SC_PLAYER_SKILL_LIST{player.get<Skills>().list}); });
});

}
