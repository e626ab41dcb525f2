#pragma once

#include "core/utils/Conf.h"

#include <optional>

// What a map holds. Places are in pixels of its picture, from the lower left.

struct SceneNpc {
    int id = 0;
    float posx = 0, posy = 0;
    int radius = 0, vradius = 0;  // cells: within which one is talking to him; how near one walks up
    float talkx = 0, talky = 0;   // where one stands to talk; 0: within vradius
    int typeeffid = 0;            // the effect that is its figure
    std::string npctitle;
    int dialogid = 0, is_fadein = 0;
    std::vector<int> talkaudios;  // for men or all, for women
    int audio_sex = 0;
    float cd = 0;                                                      // seconds between two sounds
    float name_x = 0, name_y = 122, question_x = 0, question_y = 162;  // from its feet: name, and quest mark or speech
    RECORD(id, posx, posy, radius, vradius, talkx, talky, typeeffid, npctitle, dialogid, is_fadein, talkaudios,
           audio_sex, cd, name_x, name_y, question_x, question_y)
};

struct SceneExit {
    int id = 0;
    float posx = 0, posy = 0;
    int radius = 0, cid = 0;  // cells; the effect that is its figure
    std::string title;
    int sid = 0;           // the map it leads to
    float tx = 0, ty = 0;  // where one arrives on that map
    RECORD(id, posx, posy, radius, cid, title, sid, tx, ty)
};

struct SceneJump {
    int id = 0;
    float posx = 0, posy = 0, tx = 0, ty = 0;
    int radius = 0, cid = 0;
    int touch = 0, is_see = 1;  // also takes those who only walk past; is drawn
    RECORD(id, posx, posy, tx, ty, radius, cid, touch, is_see)
};

struct SceneEffect {
    int id = 0;
    float posx = 0, posy = 0;
    int effid = 0, eff_layer = 2;  // 1 behind the actors, 2 among them, 3 before them
    RECORD(id, posx, posy, effid, eff_layer)
};

struct ScenePoint {
    int id = 0;
    float posx = 0, posy = 0;
    int monster = 0;  // of the table monster, for places where they are
    RECORD(id, posx, posy, monster)
};

template <class Item> const Item* findById(const std::vector<Item>& items, int id) {
    for (const Item& item : items)
        if (item.id == id) return &item;
    return nullptr;
}

// The content builder makes this table from the maps' texts (*.map).
struct SceneRow {
    int id = 0;
    std::string name;
    int resid = 0, mapBlockId = 0;         // the picture below map/; another one whose tiles are drawn
    int maptype = 0;                       // BattleDefine::MapType
    int operateType = 0;                   // the buttons that it asks for: OPERATE_CHANGE_TYPE_...
    int mapbg = 0;                         // has a picture far behind it
    std::optional<int> torch_light_alpha;  // how bright it is beyond the hero's torch; none: it is day
    std::string ext, music;                // the pack with its pictures; id of the table audio
    int is_safe = 0;                       // 1: nobody fights here
    float safeposx = 0, safeposy = 0;      // where one arrives
    int lowlevel = 0, highlevel = 999;     // the player's, from which it admits him; up to which it suits him
    int teleportflag = 1, is_shoes = 1;    // 0: no flights lead here; none start here
    int init_direction = 4;                // in which one looks on arrival
    int des_image = 33011;                 // an effect into which its name is written when one comes there; 0: none
    int isclosefullscreen = 0;             // 1: who leaves it has even his full-screen windows closed
    std::optional<int> maxPlayerNum, maxPetNum, maxExtkungNum, maxSkillEffectNum;
    std::vector<int> exteffectnumlist{4, 3, 3, 3};  // effects of other players at once, for each skill button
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
