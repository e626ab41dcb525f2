// Once a second, sends the players in a team's dungeon the positions of their teammates.

#include "config/SceneRow.h"
#include "core/game/MapConsts.h"
#include "protocol/MiniMapProtocol.h"
#include "server/Game.h"
#include "server/Place.h"
#include "server/Player.h"

namespace server {

// Each player gets a message of his own that leaves him out. One who is alone gets an empty list,
// which must still be sent so that markers of teammates who have left disappear. Positions are cut
// to whole units.
static void tellTeammates(Game& game) {
    for (Player* player : game.online()) {
        Place* place = player->where().place;
        if (!place || place->row.maptype != BattleDefine::MAP_TYPE_CROSS_MUL_DUPLICATE) continue;
        SC_UPDATE_TEAMMATE_POS update;
        for (Player* mate : place->players) {
            if (mate != player) update.posList.push_back({int(mate->where().at.x), int(mate->where().at.y)});
        }
        player->send(update);
    }
}

static const Feature miniMap("miniMap", [](Game& game) { game.onClock(1, tellTeammates); });

}
