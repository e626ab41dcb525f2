/*
 * Turns the nodes of the layout into map entries, draws dotted roads between them and sends the
 * player to a tapped map. build does the work that stays the same: names, pictures, tap handlers
 * and roads. refresh brings locks, the capital's holder and the player's mark up to date and can
 * run again and again. A tap checks the level anew in onEntry, then picks the arrival point,
 * starts the journey and calls onLeave_.
 */
#include "modules/miniMap/WorldMap.h"

#include "config/SceneRow.h"
#include "core/game/BattleCodes.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "modules/attackCity/AttackCity.h"
#include "modules/master/Master.h"
#include "modules/miniMap/MapPicture.h"
#include "modules/miniMap/MiniMapInterface.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/define/BattleDefine.h"

static constexpr int textLevel = 70158, textMapNotOpen = 70157, textNeedsLevel = 21068, textFromLevel = 50144002;
static constexpr int relivePointOfJustice = 11115, relivePointOfEvil = 11116;
static constexpr float roadDotSide = 7;
static constexpr std::string_view entryPrefix = "map";

struct WorldMap::Entry : Bound {
    Child<Control> node{this, "."}, icon{this, "mapIcon"}, plate{this, "plate"}, topguild{this, "topguild"};
    Child<DisplayObject> unsafe{this, "unsafe"}, lock{this, "lock"};
    Child<Label> nametext{this, "plate/nametext"}, lvtext{this, "lvtext"}, topGuildName{this, "topguild/topGuildName"};

    // "map101" without its first three characters gives 101. std::stoi throws if no number
    // follows, so each child of mapList needs a name of this form.
    int mapId() const { return std::stoi(node->getName().substr(entryPrefix.size())); }
    const SceneRow* scene() const { return conf::scene().find(mapId()); }
    // A map without a scene row counts as locked. The level is read on each call, so the answer
    // follows the player's progress.
    bool isLocked() const { return !scene() || scene()->lowlevel > master().attributes().level; }
    void showLook(bool pressed) {
        // The highlight of a pressed entry wins over the grey of a locked one.
        icon->shader(pressed ? Shader::SHADER_TYPE_HIGHLIGHT : isLocked() ? Shader::SHADER_TYPE_GRAY : "");
        lock->setVisible(isLocked());
    }
};

void WorldMap::build(Call<void()> onLeave) {
    onLeave_ = std::move(onLeave);
    playerMark->noBoundingBox = true;
    for (const auto& node : mapList->getChildren()) buildEntry(rowOf<Entry>(*node));
    drawRoads();
}

static std::string levelsOf(const SceneRow& scene) {
    std::string from = lang(textLevel, std::max(1, scene.lowlevel));
    // The default highlevel of a SceneRow stands for no upper limit. Levels 0 to 20 show as 1-20,
    // since the lower end is raised to 1; without a limit only the lower end is shown.
    bool hasEnd = scene.highlevel < SceneRow().highlevel;
    return hasEnd ? from + "-" + lang(textLevel, scene.highlevel) : lang(textFromLevel, from);
}

void WorldMap::buildEntry(Entry& entry) {
    const SceneRow* scene = entry.scene();
    entry.plate->setVisible(scene);
    entry.lvtext->setVisible(scene);
    entry.unsafe->setVisible(scene && !scene->is_safe);
    if (scene) {
        entry.nametext->setString(scene->name);
        entry.lvtext->setString(levelsOf(*scene));
        entry.icon->add(Image::createWithFile("file", MiniMapInterface::pictureOf(*scene)))
            ->setContentSize(entry.icon->getContentSize());
    }
    entry.node->touchChildren = false;
    entry.node->on<Event::TouchEvent>([&entry](const Event::TouchEvent& event) {
        // A moving finger leaves the look alone; any phase other than began and moved takes the
        // highlight away.
        if (event.touch.etype != TouchPhase::moved) entry.showLook(event.touch.etype == TouchPhase::began);
    });
    onTap(*entry.node, [this, mapId = entry.mapId()] { onEntry(mapId); });
}

Control* WorldMap::entryOf(int mapId) const {
    return mapList->getChild<Control>(std::string(entryPrefix) + std::to_string(mapId));
}

// Two maps are connected if the one with the lower id has an exit to the other.
void WorldMap::drawRoads() {
    for (const auto& node : mapList->getChildren()) {
        const SceneRow* scene = rowOf<Entry>(*node).scene();
        if (!scene) continue;
        for (const SceneExit& exit : scene->exits) {
            // Going only from the lower to the higher id draws a road once even if both maps have
            // an exit to each other: 101 to 102 is drawn, 102 to 101 is skipped. Exits to maps
            // without an entry are skipped too.
            Control* other = exit.sid > scene->id ? entryOf(exit.sid) : nullptr;
            if (!other) continue;
            for (Vec2 at :
                 dotsAlong({node->getBoundingBox().centre(), other->getBoundingBox().centre()}, roadDotSide)) {
                Ref<Image> dot = roads->add(
                    Image::createWithFrame("dot" + std::to_string(roads->getChildrenCount()), "miniMap.road"));
                dot->setContentSize({roadDotSide, roadDotSide});
                dot->setAnchorPoint(0.5f, 0.5f);
                dot->setPosition(at);
            }
        }
    }
}

void WorldMap::refresh() {
    for (const auto& node : mapList->getChildren()) {
        Entry& entry = rowOf<Entry>(*node);
        entry.showLook(false);
        // Only the capital can show a holder. An empty name hides the plate.
        std::string holder = entry.mapId() == BattleDefine::MAP_ID_CAPITAL ? AttackCity::getHoldGuildName() : "";
        entry.topguild->setVisible(!holder.empty());
        entry.topGuildName->setString(holder);
    }
    // On a map without an entry, such as a dungeon, there is no node and the mark is hidden.
    Control* here = entryOf(master().getCurMapId());
    playerMark->setVisible(here);
    if (here) playerMark->setPosition(here->getBoundingBox().centre());
}

// On the map where the factions meet, each faction arrives at its own camp.
static Vec2 arrivalOn(const SceneRow& scene) {
    bool isEvil = master().attributes().unionId == BattleDefine::UNION_EVIL;
    const ScenePoint* camp =
        findIn(scene.relivepoint, isEvil ? relivePointOfEvil : relivePointOfJustice, &ScenePoint::id);
    // If the camp isn't among the scene's points, the safe position serves here too.
    if (scene.id == MapConsts::ZhongNanShanID && camp) return {camp->posx, camp->posy};
    return {scene.safeposx, scene.safeposy};
}

void WorldMap::onEntry(int mapId) {
    const SceneRow* scene = conf::scene().find(mapId);
    // A tap on the map the player is already on does nothing, without a message, and the window
    // stays open.
    if (mapId == master().getCurMapId()) return;
    if (!scene) return refuse(textMapNotOpen);
    if (scene->lowlevel > master().attributes().level) return refuse(textNeedsLevel, scene->lowlevel);
    Vec2 to = arrivalOn(*scene);
    bool canFly = sceneProxy().isCanFlyTo(to, mapId);
    // The move is requested either way. If flying isn't possible now, it is marked to be queued
    // while the player is busy.
    sceneProxy().playerMoveTo(mapId, to, {.fly = true, .queueWhenBusy = !canFly});
    onLeave_();
}
