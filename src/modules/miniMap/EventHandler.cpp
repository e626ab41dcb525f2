/*
 * Connects the maps to the rest of the client: it registers the window, the radar and an item that
 * opens the world map, and offers the functions that other modules call. Its handlers keep the
 * route and the teammates' positions in the shared MiniMapInfo, whether or not the window is open.
 * An open window then reads them from there, prompted by an event or a direct call.
 */
#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/Platform.h"
#include "core/game/BattleCodes.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/Hud.h"
#include "modules/item/GainWays.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/Master.h"
#include "modules/miniMap/MiniMapInfo.h"
#include "modules/miniMap/MiniMapUI.h"
#include "modules/miniMap/RadarMap.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "platform/engine/Files.h"
#include "platform/formats/Paths.h"
#include "protocol/MiniMapProtocol.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

static constexpr int textNoPicture = 70804;

UnionMapMaker& unionMapMaker() { return kept<UnionMapMaker>(); }

namespace MiniMapInterface {

// A closed feature is reported before a missing picture. If the window is already open, it stays
// as it is and showType has no effect.
void openMinimapUI(MINI_MAP_TYPE showType) {
    if (master().isClosedEntry(ENTRY_MIN_MAP)) return refuse(texts::functionNotOpenYet);
    if (!checkMapFileExists(master().getCurMapId())) return refuse(textNoPicture);
    if (!uiManager().isUIOpened(Screen::MiniMapUI)) uiManager().openUI(Screen::MiniMapUI, showType);
}

std::string pictureOf(const SceneRow& scene) {
    // A mapBlockId other than 0 goes first, so several scenes can share one picture: 7 with resid
    // 12 gives picture 7, 0 with resid 12 gives picture 12.
    return paths::mapPicture(scene.mapBlockId ? scene.mapBlockId : scene.resid);
}

const char* flagOf(int faction) {
    if (faction == BattleDefine::UNION_JUSTICE) return "qk.img.flagRed02";
    return faction == BattleDefine::UNION_EVIL ? "qk.img.flagBlue02" : "qk.img.flagYellow02";
}

bool checkMapFileExists(int mapId) {
    const SceneRow* scene = conf::scene().find(mapId);
    // An id without a row in the scene table counts as having no picture.
    return scene && files().exists(pictureOf(*scene));
}

std::vector<Vec2> checkAndGetTeammatePosInMultiDup() {
    if (!MapTypeUtil::isInMapType(BattleDefine::MAP_TYPE_CROSS_MUL_DUPLICATE)) return {};
    return kept<MiniMapInfo>().teammatePos;
}

void setUnionMap(Call<Ref<Control>()> create) { unionMapMaker().create = std::move(create); }

}

static void onSCUpdateTeammatePos(const SC_UPDATE_TEAMMATE_POS& update) {
    std::vector<Vec2>& places = kept<MiniMapInfo>().teammatePos;
    // Each message replaces the whole list, so a teammate who isn't in it disappears from the map.
    // The event carries no data, so the list must be complete before it is sent.
    places.clear();
    for (const TeammatePos& mate : update.posList) places.push_back({float(mate.x), float(mate.y)});
    eventBus().dispatch(Event::UpdateTeammatePosInMultiDup{});
}

static void onShowPathLine(const Event::RoleFindPath& found) {
    std::vector<Vec2>& path = kept<MiniMapInfo>().path;
    path = found.path;
    // The player's present position goes in front, so the line starts at him and not at the first
    // waypoint.
    path.insert(path.begin(), sceneProxy().getPlayerPosition().value_or(Vec2{}));
    if (auto* screen = uiManager().opened<MiniMapUI>()) screen->updatePathLine();
}

// Only the stored route is emptied here. The window removes the dots itself, on the cancel event
// or once the player stands still.
template <class E> static void onClearPathData(const E&) { kept<MiniMapInfo>().path.clear(); }

// Route and teammates are positions on the old map and would be wrong on the next one.
static void onMapChangeBegin(const Event::MapChangeBegin&) { kept<MiniMapInfo>() = {}; }

static const Feature miniMap("miniMap", [](Client& client) {
    hud().addPiece<RadarMap>();
    constexpr int useCodeOfTalisman = 16101;  // pays for a flight to another map
    useCodes().add(useCodeOfTalisman,
                   [](const BagUnit&) { MiniMapInterface::openMinimapUI(MINI_MAP_TYPE::worldType); });
    client.uiManager.add<MiniMapUI>(Screen::MiniMapUI, {.layout = "miniMap/miniMapSkin", .needCache = true},
                                    MINI_MAP_TYPE::currentType);
    client.on(onSCUpdateTeammatePos);
    client.hear(onShowPathLine);
    client.hear(onClearPathData<Event::RoleMovePathComplete>);
    client.hear(onClearPathData<Event::RoleCancelFindPath>);
    client.hear(onMapChangeBegin);
});
