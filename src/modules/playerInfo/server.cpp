// What one player may know of another.

#include "modules/equip/EquipServer.h"
#include "modules/item/Item.h"
#include "modules/mount/MountInfo.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "server/Fight.h"

namespace server {

constexpr int noSuchPlayer = 4110001;

// The growth lines of the first residents.
struct Resident {
    int set;                                      // of their equipment
    int steps[std::size(MountDefine::TAB_LIST)];  // 0: he hasn't come to it
};
static constexpr Resident residents[] = {{3, {5, 4, 4, 6, 4, 3}}, {2, {3, 1, 2, 3, 1, 0}}, {1, {1, 0, 0, 0, 0, 0}}};

static const Resident* residentOf(PlayerId id) {
    std::uint64_t place = std::uint64_t(id) - std::uint64_t(FIRST_RESIDENT);
    return place < std::size(residents) ? &residents[place] : nullptr;
}

static int stepOf(const Resident& resident, const MountKind& kind) {
    return resident.steps[&kind - MountDefine::TAB_LIST];
}

static OtherModuleData lineOf(const Resident& resident, PlayerId id, const MountKind& kind, const StepRow& row) {
    std::int64_t might = 40 * row.id * row.id + 15 * kind.oldType * row.id;
    Attributes gives = inProportion(might);
    gives[UPDATE_DEEPEN_DAMAGE] = row.id > 3 ? 50 * row.id : 0;
    OtherModuleData line{.playerId = id,
                         .moduleId = kind.function,
                         .step = row.id,
                         .figure = row.figure,
                         .aptitudeNum = row.apti_num * 4 / 5,
                         .growNum = row.inner_alchemy_num / 2,
                         .fight = fightOf(gives)};
    for (AttrKey key : {UPDATE_ATTACK, UPDATE_DEFENSE, UPDATE_MAX_HP, UPDATE_HIT, UPDATE_EVADE, UPDATE_CRITICAL,
                        UPDATE_TENACITY, UPDATE_DEEPEN_DAMAGE}) {
        if (gives[key] > 0) line.attrList.push_back({key, gives[key]});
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
    if (Player* other = asker.game.find(id)) return other->data;
    asker.sayError(noSuchPlayer);
    return {};
}

static void sendCharacter(Player& asker, PlayerId id) {
    std::optional<PlayerData> data = lookFor(asker, id);
    if (!data) return;
    asker.send(SC_OTHER_PLAYER_INFO{seenByOthers(*data, wornItems(*asker.game.find(id)))});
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
