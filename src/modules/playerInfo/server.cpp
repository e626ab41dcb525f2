// What one player may know of another. So that there is somebody to look at on a new server, it has a few residents.

#include "modules/equip/EquipServer.h"
#include "modules/item/Item.h"
#include "modules/mount/MountInfo.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "server/Game.h"

namespace server {

constexpr int noSuchPlayer = 4110001;

struct Resident {
    const char *name, *guild;
    Sex sex;
    int level, vip, dress;
    int set;                                      // of his equipment
    int steps[std::size(MountDefine::TAB_LIST)];  // of his growth lines; 0: he hasn't come to it
};
static constexpr Resident residents[] = {
    {"东方月初", "流云山庄", SEX_MAN, 86, 6, 21010002, 3, {5, 4, 4, 6, 4, 3}},
    {"苏浅雪", "流云山庄", SEX_WOMAN, 62, 3, 21010012, 2, {3, 1, 2, 3, 1, 0}},
    {"阿七", "", SEX_MAN, 12, 0, 21010001, 1, {1, 0, 0, 0, 0, 0}},
};

static const Resident* residentOf(PlayerId id) {
    std::uint64_t place = std::uint64_t(id) - std::uint64_t(FIRST_RESIDENT);
    return place < std::size(residents) ? &residents[place] : nullptr;
}

static int stepOf(const Resident& resident, const MountKind& kind) {
    return resident.steps[&kind - MountDefine::TAB_LIST];
}

static int figureOf(const Resident& resident, MountType type) {
    const StepRow* row = MountInfo::getMountConfig(type, stepOf(resident, MountDefine::kindOf(type)));
    return row ? row->figure : 0;
}

static PlayerData dataOf(const Resident& resident, PlayerId id) {
    std::int64_t level = resident.level, might = level * level;
    PlayerData data{.playerId = id,
                    .playerName = resident.name,
                    .sex = resident.sex,
                    .level = level,
                    .vip = resident.vip,
                    .maxHp = 1200 + 21 * might,
                    .attack = 120 + 2 * might,
                    .defense = 60 + might,
                    .hit = 20 + might / 3,
                    .evade = 20 + might / 5,
                    .critic = 20 + might / 4,
                    .tenaci = 20 + might / 6,
                    .criticalDamage = 30 * level,
                    .deepenDamage = 14 * level,
                    .reduceDamage = 9 * level,
                    .charm = 6 * level,
                    .dressId = resident.dress,
                    .armsFigure = figureOf(resident, TYPE_SB),
                    .wingFigure = figureOf(resident, TYPE_XY),
                    .guildId = GuildId(*resident.guild ? 1 : 0),
                    .guildName = resident.guild};
    data.fight = fightOf(data);
    return data;
}

static OtherModuleData lineOf(const Resident& resident, PlayerId id, const MountKind& kind, const StepRow& row) {
    std::int64_t might = 40 * row.id * row.id + 15 * kind.oldType * row.id;
    PlayerData gives{.maxHp = 10 * might,
                     .attack = might,
                     .defense = might / 2,
                     .hit = might / 6,
                     .evade = might / 8,
                     .critic = might / 7,
                     .tenaci = might / 9,
                     .deepenDamage = row.id > 3 ? 50 * row.id : 0};
    OtherModuleData line{.playerId = id,
                         .moduleId = kind.function,
                         .step = row.id,
                         .figure = row.figure,
                         .aptitudeNum = row.apti_num * 4 / 5,
                         .growNum = row.inner_alchemy_num / 2,
                         .fight = fightOf(gives)};
    for (AttrKey key : {UPDATE_ATTACK, UPDATE_DEFENSE, UPDATE_MAX_HP, UPDATE_HIT, UPDATE_EVADE, UPDATE_CRITICAL,
                        UPDATE_TENACITY, UPDATE_DEEPEN_DAMAGE}) {
        if (attribute(gives, key) > 0) line.attrList.push_back({key, attribute(gives, key)});
    }
    for (int skill : row.skill) line.skillList.push_back({skill, row.id - int(line.skillList.size())});
    for (const auto& [place, items] : Item::getItemsByType(kind.equipType)) {
        if (place > resident.set || place >= row.id) break;
        line.equipList.push_back(
            {.itemTId = items[0], .pos = place, .cnt = 1, .strength = row.id - place, .step = row.id});
    }
    return line;
}

// Whoever has that id, online or not. Where nobody has, the one who asks is told so.
static std::optional<PlayerData> lookFor(Player& asker, PlayerId id) {
    if (const Resident* resident = residentOf(id)) return dataOf(*resident, id);
    if (Player* other = asker.game.find(id)) return other->data;
    asker.sayError(noSuchPlayer);
    return {};
}

static void sendCharacter(Player& asker, PlayerId id) {
    std::optional<PlayerData> data = lookFor(asker, id);
    if (!data) return;
    const Resident* resident = residentOf(id);
    auto worn = resident ? equipmentSet(resident->set, resident->level / 7) : wornItems(*asker.game.find(id));
    asker.send(SC_OTHER_PLAYER_INFO{seenByOthers(*data, std::move(worn))});
}

// Only residents have growth lines so far.
static void onCSOtherPlayerInfo(Player& asker, const CS_OTHER_PLAYER_INFO& wish) {
    if (wish.infoType == PLAYER_INFO_SERVER_CHAR) return sendCharacter(asker, wish.playerId);
    const Resident* resident = residentOf(wish.playerId);
    auto kind = std::ranges::find(MountDefine::TAB_LIST, wish.infoType, &MountKind::otherInfoType);
    bool known = resident && kind != std::end(MountDefine::TAB_LIST);
    const StepRow* row = known ? MountInfo::getMountConfig(kind->sType, stepOf(*resident, *kind)) : nullptr;
    if (!row) return asker.sayError(LANG_FUNC_NOT_OPEN);
    asker.send(SC_OTHER_MODULE_DATA{lineOf(*resident, wish.playerId, *kind, *row)});
}

static void onCSOtherModule(Player& asker, const CS_OTHER_MODULE& wish) {
    SC_OTHER_MODULE open{wish.playerId, {}};
    const Resident* resident = residentOf(wish.playerId);
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        if (resident && stepOf(*resident, kind) > 0) open.moduleIds.push_back(kind.function);
    }
    asker.send(open);
}

static void onCSOtherPlayerFigure(Player& asker, const CS_OTHER_PLAYER_FIGURE& wish) {
    std::optional<PlayerData> other = lookFor(asker, wish.playerId);
    if (other) asker.send(SC_OTHER_PLAYER_FIGURE{wish.playerId, other->dressId, other->armsFigure, other->wingFigure});
}

static void onCSOtherPlayerInfoChat(Player& asker, const CS_OTHER_PLAYER_INFO_CHAT& wish) {
    std::optional<PlayerData> other = lookFor(asker, wish.playerId);
    if (!other) return;
    asker.send(SC_OTHER_PLAYER_INFO_CHAT{{wish.playerId, wish.type, other->playerName, other->guildName, other->level,
                                          other->vip, other->sex, other->avatar}});
}

static const Feature playerInfo("playerInfo", [](Game& game) {
    game.on(onCSOtherPlayerInfo);
    game.on(onCSOtherModule);
    game.on(onCSOtherPlayerFigure);
    game.on(onCSOtherPlayerInfoChat);
});

}
