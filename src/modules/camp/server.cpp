// Joining a faction. The factions' battlefield is in battle_server.cpp.

#include "config/ItemDefine.h"
#include "core/utils/SharedTexts.h"
#include "modules/camp/CampServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/union/Union.h"
#include "modules/union/UnionServer.h"
#include "protocol/CampProtocol.h"
#include "server/Awards.h"

namespace server {

using Union::UNION_EVIL, Union::UNION_JUSTIC;

constexpr int levelOfChoice = 46;  // a character that starts above this level has a faction

static int factionOf(Player& player, CampChoice choice) {
    if (choice == CampChoice::justice) return UNION_JUSTIC;
    if (choice == CampChoice::evil) return UNION_EVIL;
    // Only the random choice is left here, as onCSSelectCamp refuses other values. The two
    // factions' numbers must be neighbours for the range to hold nothing else.
    return player.game.dice.between(UNION_JUSTIC, UNION_EVIL);
}

static void onCSSelectCamp(Player& player, const CS_SELECT_CAMP& request) {
    // The client sends the choice, so it may lie outside the enum. The test relies on justice
    // being the first value and random the last.
    bool isChoice = request.choice >= CampChoice::justice && request.choice <= CampChoice::random;
    if (!isChoice || player.data.unionId != 0 || !isOpen(player, CAMP_JOIN))
        return player.send(SC_SELECT_CAMP{Refused::yes});
    player.set(UPDATE_ATTRIB_UNION, factionOf(player, request.choice));
    noteDueCities(player);
    grant(player, {{BINDGOLD_CARD_TID, boundGoldForJoining}}, BagSource::CAMP_JOIN_AWARD);
    // Read back after the change, because only this tells the client what a random choice came to.
    player.send(SC_SELECT_CAMP{Refused::no, int(player.data.unionId)});
}

static void prepareFaction(Player& player, int level) {
    // The id decides, so the same character gets the same faction each time: 7 gives justice, 8
    // evil. At level 46 itself nothing is set, and the player chooses.
    if (level > levelOfChoice) player.set(UPDATE_ATTRIB_UNION, std::int64_t(player.id) % 2 ? UNION_JUSTIC : UNION_EVIL);
}

static const Feature camp("camp", [](Game& game) {
    game.on(onCSSelectCamp);
    game.onStartAtLevel(prepareFaction);
    addCampBattle(game);
});

}
