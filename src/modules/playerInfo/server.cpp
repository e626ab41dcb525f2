// The data that players get about each other.

#include "config/FigureRow.h"
#include "modules/bag/BagServer.h"
#include "modules/equip/EquipServer.h"
#include "modules/master/SkillServer.h"
#include "modules/mount/MountServer.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "server/Fight.h"

namespace server {

// The id of a text: the asker sees lang(50164001).
constexpr int noSuchPlayer = 50164001;

// Callers check hasLine first. The attributes are computed once and used twice, for the fight
// value and for the list. The client compares playerId and moduleId with what its page shows and
// ignores a reply that doesn't match.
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
    // The step's configuration decides which skills are sent, and the owner's own level is added
    // to each, whatever it is.
    for (int skill : conf::steps(kind.stepTable).at(line.step).skill) {
        data.skillList.push_back({skill, skillLevel(owner, skill)});
    }
    return data;
}

// A line is open once its figure isn't 0. The null checks come first, so callers can pass the
// result of a lookup that found nothing.
static bool hasLine(Player* owner, const MountKind* kind) {
    return owner && kind && lineOf(*owner, kind->sType).figure;
}

// The player may be offline. nullptr: there is none, and `asker` was told so.
static Player* findOrSay(Player& asker, PlayerId id) {
    Player* other = asker.game.find(id);
    if (!other) asker.sayError(noSuchPlayer);
    return other;
}

static void onCSOtherPlayerInfo(Player& asker, const CS_OTHER_PLAYER_INFO& request) {
    Player* other = findOrSay(asker, request.playerId);
    if (!other) return;
    if (request.infoType == PLAYER_INFO_SERVER_CHAR)
        return asker.send(SC_OTHER_PLAYER_INFO{seenByOthers(other->data, wornItems(*other))});
    // Any other info type must belong to a line. One that matches none leaves kind null and gets
    // the same answer as a line the player hasn't opened.
    const MountKind* kind = findIn(MountDefine::TAB_LIST, request.infoType, &MountKind::otherInfoType);
    if (!hasLine(other, kind)) return asker.sayError(LANG_FUNC_NOT_OPEN);
    asker.send(SC_OTHER_MODULE_DATA{describeLine(*other, *kind)});
}

static void onCSOtherModule(Player& asker, const CS_OTHER_MODULE& request) {
    // An unknown player gives an empty list and no error, since hasLine is false for null. The ids
    // are the same `function` values that describeLine sends as moduleId.
    SC_OTHER_MODULE open{request.playerId, {}};
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        if (hasLine(asker.game.find(request.playerId), &kind)) open.moduleIds.push_back(kind.function);
    }
    asker.send(open);
}

static void onCSOtherPlayerFigure(Player& asker, const CS_OTHER_PLAYER_FIGURE& request) {
    if (const Player* other = findOrSay(asker, request.playerId))
        asker.send(SC_OTHER_PLAYER_FIGURE{.playerId = request.playerId,
                                          .dressId = other->data.dressId,
                                          .arms = other->data.armsFigure,
                                          .wing = other->data.wingFigure});
}

// A player's menu shows no error if the player doesn't exist.
static void onCSOtherPlayerInfoChat(Player& asker, const CS_OTHER_PLAYER_INFO_CHAT& request) {
    // This must come before findOrSay, which would report the error. Requests of another type go
    // on and do get it.
    if (request.type == CARD_FOR_MENU && !asker.game.find(request.playerId)) return;
    const Player* other = findOrSay(asker, request.playerId);
    if (!other) return;
    const PlayerData& data = other->data;
    // The request's type goes back in the card, because the client tells a menu's card from others
    // by it.
    asker.send(SC_OTHER_PLAYER_INFO_CHAT{{request.playerId, request.type, data.playerName, data.guildName, data.level,
                                          data.vip, data.sex, data.avatar}});
}

static const Feature playerInfo("playerInfo", [](Game& game) {
    game.on(onCSOtherPlayerInfo);
    game.on(onCSOtherModule);
    game.on(onCSOtherPlayerFigure);
    game.on(onCSOtherPlayerInfoChat);
});

}
