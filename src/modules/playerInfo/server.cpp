// The data that players get about each other.

#include "config/FigureRow.h"
#include "modules/bag/BagServer.h"
#include "modules/equip/EquipServer.h"
#include "modules/master/SkillServer.h"
#include "modules/mount/MountServer.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "server/Fight.h"

namespace server {

constexpr int noSuchPlayer = 50164001;

static OtherModuleData describeLine(Player& owner, const MountKind& kind) {
    const GrowthLine& line = lineOf(owner, kind.sType);
    Attributes gives = toAttributes(attributesOf(owner, kind.sType));
    OtherModuleData data{.playerId = owner.id,
                         .moduleId = kind.function,
                         .step = line.step,
                         .figure = line.figure,
                         .aptitudeNum = line.aptitudePills,
                         .growNum = line.growthPills,
                         .fight = fightPowerOf(gives),
                         .equipList = unitsOf(owner, kind.bagType)};
    for (auto [key, value] : gives) data.attrList.push_back({key, value});
    for (int skill : conf::steps(kind.stepTable).at(line.step).skill) {
        data.skillList.push_back({skill, skillLevel(owner, skill)});
    }
    return data;
}

static bool hasLine(Player* owner, const MountKind* kind) {
    return owner && kind && lineOf(*owner, kind->sType).figure;
}

// The player, online or not. If there is none, `asker` gets an error.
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

static void onCSOtherPlayerInfo(Player& asker, const CS_OTHER_PLAYER_INFO& request) {
    if (request.infoType == PLAYER_INFO_SERVER_CHAR) return sendCharacter(asker, request.playerId);
    Player* owner = asker.game.find(request.playerId);
    const MountKind* kind = MountDefine::kindWith(&MountKind::otherInfoType, request.infoType);
    if (!hasLine(owner, kind)) return asker.sayError(LANG_FUNC_NOT_OPEN);
    asker.send(SC_OTHER_MODULE_DATA{describeLine(*owner, *kind)});
}

static void onCSOtherModule(Player& asker, const CS_OTHER_MODULE& request) {
    SC_OTHER_MODULE open{request.playerId, {}};
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        if (hasLine(asker.game.find(request.playerId), &kind)) open.moduleIds.push_back(kind.function);
    }
    asker.send(open);
}

static void onCSOtherPlayerFigure(Player& asker, const CS_OTHER_PLAYER_FIGURE& request) {
    std::optional<PlayerData> other = lookFor(asker, request.playerId);
    if (other)
        asker.send(SC_OTHER_PLAYER_FIGURE{.playerId = request.playerId,
                                          .dressId = other->dressId,
                                          .arms = other->armsFigure,
                                          .wing = other->wingFigure});
}

// A player's menu shows no error if the player doesn't exist.
static void onCSOtherPlayerInfoChat(Player& asker, const CS_OTHER_PLAYER_INFO_CHAT& request) {
    if (request.type == CARD_FOR_MENU && !asker.game.find(request.playerId)) return;
    std::optional<PlayerData> other = lookFor(asker, request.playerId);
    if (!other) return;
    asker.send(SC_OTHER_PLAYER_INFO_CHAT{{request.playerId, request.type, other->playerName, other->guildName,
                                          other->level, other->vip, other->sex, other->avatar}});
}

static const Feature playerInfo("playerInfo", [](Game& game) {
    game.on(onCSOtherPlayerInfo);
    game.on(onCSOtherModule);
    game.on(onCSOtherPlayerFigure);
    game.on(onCSOtherPlayerInfoChat);
});

}
