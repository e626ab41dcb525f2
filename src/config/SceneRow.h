#pragma once

#include "core/utils/Conf.h"

#include <optional>

// Places are in pixels of the map's picture, from the lower left.

struct SceneNpc {
    int id = 0;
    float posx = 0, posy = 0;
    int radius = 0, vradius = 0;  // cells: how near the player must be to talk, and how near he walks up
    float talkx = 0, talky = 0;   // where the player stands to talk; 0: anywhere within vradius
    int typeeffid = 0;            // the effect that serves as its figure
    std::string npctitle;
    int dialogid = 0, is_fadein = 0;
    std::vector<int> talkaudios;
    int audio_sex = 0;  // 0: all hear the first sound; 1: women hear the second
    float cd = 0;       // seconds between two sounds
    // offsets from the NPC's feet: of the name, and of the quest mark or speech
    float name_x = 0, name_y = 122, question_x = 0, question_y = 162;
    RECORD(id, posx, posy, radius, vradius, talkx, talky, typeeffid, npctitle, dialogid, is_fadein, talkaudios,
           audio_sex, cd, name_x, name_y, question_x, question_y)
};

struct SceneExit {
    int id = 0;
    float posx = 0, posy = 0;
    int radius = 0, cid = 0;  // cells; cid: the effect that serves as its figure
    std::string title;
    int sid = 0;           // the map it leads to
    float tx = 0, ty = 0;  // where the player arrives on that map
    RECORD(id, posx, posy, radius, cid, title, sid, tx, ty)
};

struct SceneJump {
    int id = 0;
    float posx = 0, posy = 0, tx = 0, ty = 0;
    int radius = 0, cid = 0;
    int touch = 0, is_see = 1;  // touch 1: also takes players who only walk past; is_see 1: it is drawn
    RECORD(id, posx, posy, tx, ty, radius, cid, touch, is_see)
};

struct SceneEffect {
    int id = 0;
    float posx = 0, posy = 0;
    int effid = 0, eff_layer = 2;  // 1 behind the actors, 2 among them, 3 in front of them
    RECORD(id, posx, posy, effid, eff_layer)
};

struct ScenePoint {
    int id = 0;
    float posx = 0, posy = 0;
    int monster = 0;  // in monsterpoint: id in the table monster
    RECORD(id, posx, posy, monster)
};

// The content builder makes this table from the maps' texts (*.map).
struct SceneRow {
    int id = 0;
    std::string name;
    int resid = 0, mapBlockId = 0;         // its folder in map/; mapBlockId: the folder of its tiles; 0: resid
    int maptype = 0;                       // BattleDefine::MapType
    int operateType = 0;                   // the buttons that the map needs: OPERATE_CHANGE_TYPE_...
    int mapbg = 0;                         // 1: it has a distant background picture
    std::optional<int> torch_light_alpha;  // brightness outside the light of the player's torch; none: it is day
    std::string ext, music;                // the pack with its pictures; id of the table audio
    int is_safe = 0;                       // 1: players can't attack each other
    float safeposx = 0, safeposy = 0;      // where players arrive
    int lowlevel = 0, highlevel = 999;     // levels of players: the minimum, and the highest that the map suits
    int teleportflag = 1, is_shoes = 1;    // teleportflag 0: no flights to this map; is_shoes 0: none from it
    int init_direction = 4;                // the player's direction on arrival
    int des_image = 33011;                 // earlier world: the effect behind its name on arrival; 0: no name
    int isclosefullscreen = 0;             // 1: leaving it closes even full-screen windows
    std::optional<int> maxPlayerNum, maxPetNum, maxExtkungNum, maxSkillEffectNum;
    // for each skill button: how many effects of other players may show at once
    std::vector<int> exteffectnumlist{4, 3, 3, 3};
    std::vector<ScenePoint> relivepoint, monsterpoint;
    std::vector<SceneNpc> npc;
    std::vector<SceneExit> exits;
    std::vector<SceneJump> jump;
    std::vector<SceneEffect> effect;
    RECORD(id, name, resid, mapBlockId, maptype, operateType, mapbg, torch_light_alpha, ext, music, is_safe, safeposx,
           safeposy, lowlevel, highlevel, teleportflag, is_shoes, init_direction, des_image, isclosefullscreen,
           maxPlayerNum, maxPetNum, maxExtkungNum, maxSkillEffectNum, exteffectnumlist, relivepoint, monsterpoint, npc,
           exits, jump, effect)
};

namespace conf {
const Table<SceneRow>& scene();
}
