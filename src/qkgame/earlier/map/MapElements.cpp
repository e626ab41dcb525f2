/*
 * Keeps what the player can see of a map in step with the view: ground tiles, NPCs, exits and
 * effects. NPCs, exits and effects are built when their place enters the show area and removed
 * when it leaves, while ground tiles stay until the whole set is cleared. The containers of these
 * objects are also the record of what is shown, so an entry that is dropped is built again by the
 * next pass that finds its place in view.
 */
#include "core/Platform.h"
#include "core/base/Stage.h"
#include "platform/engine/Files.h"
#include "platform/formats/Paths.h"
#include "qkgame/ResManager.h"
#include "qkgame/define/MapDefine.h"
#include "qkgame/earlier/map/Map.h"
#include "qkgame/earlier/map/Npc.h"
#include "qkgame/earlier/map/Portal.h"
#include "qkgame/view/map/MapBlockRo.h"
#include "qkgame/view/render/EffectAnimationRo.h"

namespace earlier {

void Map::clearMapElement() {
    blocks_.clear();
    // std::exchange empties the member before the first removal, so code that runs during
    // removeFromParent finds no half-cleared list and can't disturb this loop.
    for (const auto& [id, portal] : std::exchange(portals_, {})) portal->removeFromParent();
    effects_.clear();
    clearNpc();
}

void Map::clearNpc() {
    for (const auto& [id, npc] : std::exchange(npcs_, {})) npc->removeFromParent();
}

void Map::extDownloadCallback() {
    // Drops the null entries of tiles whose file was missing too. showMapBlock skips a key it
    // already has, so without this a newly downloaded tile would not be looked up.
    blocks_.clear();
    passes_ = 0;
    updateMap(getMapPosition());
}

// ---- the ground: on each side one row of tiles more than the screen shows

std::vector<std::string> Map::getBlockFiles() const {
    std::vector<std::string> files;
    for (const auto& [key, block] : blocks_) {
        // A null entry stands for a tile without a file, so it has no name to report.
        if (block) files.push_back(paths::mapTile(tilesId_, key.first, key.second));
    }
    return files;
}

void Map::showMapBlock() {
    if (ResManager::checkIsUseReplaceRes(row_->ext)) return;
    // The map layer moves against the view: at map position (-600, -200) the view's corner is at
    // (600, 200).
    Vec2 corner = getMapPosition() * -1, margin{blockSide_, blockSide_};
    ResManager::MapBlock first = ResManager::getBlockByPixel(ground().map(), corner - margin);
    ResManager::MapBlock last =
        ResManager::getBlockByPixel(ground().map(), corner + Vec2{stage().width(), stage().height()} + margin);
    for (int column = first.column; column <= last.column; ++column) {
        for (int row = first.row; row <= last.row; ++row) {
            // The test is for the key, not for a tile, so a missing file is looked for once and
            // not on each pass.
            if (!blocks_.contains({column, row})) addBlock(column, row);
        }
    }
}

void Map::addBlock(int column, int row) {
    // operator[] stores the key at once. If the function returns early, a null entry stays behind
    // and marks the tile as tried.
    Ref<MapBlockRo>& block = blocks_[{column, row}];
    std::string file = paths::mapTile(tilesId_, column, row);
    if (!files().exists(file)) return;  // the far background shows instead

    const MapRecord& map = ground().map();
    // The same area of the small snapshot, scaled by the ratio of the two sizes: a 256 pixel tile
    // of a map 2560 wide covers 32 pixels of a snapshot 320 wide.
    float width = blockSide_ * float(snapshot_->width()) / float(map.width);
    float height = blockSide_ * float(snapshot_->height()) / float(map.height);
    float rows = std::ceil(float(map.height) / blockSide_);
    // Columns count from 1 in the same direction in both pictures, but rows run the other way:
    // with four rows, row 1 starts at 3 * height and row 4 at 0.
    Rect piece{float(column - 1) * width, (rows - float(row)) * height, width, height};
    block = make<MapBlockRo>(file, blockSide_, snapshot_, piece);
    block->setPosition(
        {float(column - 1) * blockSide_, float(row - 1) * blockSide_ - float(ResManager::getBlockOffsetY(map))});
    block->setParent(mapLayer_.get());
    drawBlockKey(*block->getNode(), column, row);
}

// ---- NPCs and exits

Npc* Map::getNpc(int npcId) const { return findIn(npcs_, npcId); }

void Map::showNpc() {
    for (const SceneNpc& row : row_->npc) {
        Vec2 at = placeOf(row.posx, row.posy);
        bool isShown = npcs_.contains(row.id);
        // Equal values mean there is nothing to do: the NPC is shown and in view, or neither.
        // Below this line isShown alone tells whether to remove or to create.
        if (isShown == isInShowArea(at)) continue;
        if (isShown) {
            npcs_[row.id]->removeFromParent();
            npcs_.erase(row.id);
            continue;
        }
        auto npc = create<Npc>(row);
        npc->standAt(at, *names_);
        roleLayer_->addChild(npc, zOrderAt(at.y));
        npcs_[row.id] = npc;
    }
    onNpcsUpdated();
}

void Map::showPortal() {
    for (const SceneExit& row : row_->exits) {
        Vec2 at = placeOf(row.posx, row.posy);
        bool isShown = portals_.contains(row.id);
        if (isShown == isInShowArea(at)) continue;
        if (isShown) {
            portals_[row.id]->removeFromParent();
            portals_.erase(row.id);
            continue;
        }
        auto portal = create<Portal>(row, getMapSize().width);
        // The portal needs its position before addChild, because it reads its own x to place its
        // name when it comes onto the stage.
        portal->setPosition(at);
        backEffectLayer_->addChild(portal);
        portals_[row.id] = portal;
    }
}

// ---- effects

void Map::showSceneEffect() {
    constexpr int back = 1;
    // The index is part of the key, so areas may be appended to jumpAreas_ while effects are
    // shown, but not reordered. The "jump" prefix keeps these keys apart from the plain numbers of
    // the scene's own effects.
    for (std::size_t i = 0; i < jumpAreas_.size(); ++i) {
        const JumpArea& area = jumpAreas_[i];
        if (area.effectId) showEffect("jump" + std::to_string(i), area.effectId, back, area.at, false);
    }
    // Masking stops only the scene's own effects. Those of jump areas were handled above and go on
    // following the view.
    if (effectsAreMasked_) return;
    for (const SceneEffect& row : row_->effect)
        showEffect(std::to_string(row.id), row.effid, row.eff_layer, placeOf(row.posx, row.posy), true);
}

// Shows or removes one effect according to its place. It must be called again after the view
// moves, with the same key, or the effect is neither found nor removed.
void Map::showEffect(const std::string& key, int effectId, int layer, Vec2 at, bool maskable) {
    bool isShown = effects_.contains(key);
    if (isShown == isInShowArea(at)) return;
    if (isShown) {
        effects_.erase(key);
        return;
    }
    Layer* const layers[] = {backEffectLayer_.get(), roleLayer_.get(), frontEffectLayer_.get()};
    // Layers count from 1, so layer 2 is layers[1]. For another number nothing is stored, and each
    // later pass in view comes here again, hence a warning that is given once.
    if (layer < 1 || layer > 3) return warnOnce("an effect of map " + std::to_string(getMapId()) + " has no layer");
    auto effect = make<EffectAnimationRo>(effectId);
    bool isAmongRoles = layer == 2;
    // on purpose in front of nearly all figures
    effect->setParent(layers[layer - 1], isAmongRoles ? int(std::ceil(BattleDefine::MAP_ZORDER_MAX - at.y)) : 0);
    effect->setPosition(at);
    effect->playAnimation(BattleDefine::DIRECTION_UP, Loop::yes);
    effects_[key] = {effect, maskable};
}

void Map::maskSceneEffect(bool masked) {
    // The flag must change first, as showSceneEffect reads it and would otherwise skip the effects
    // that are to come back.
    effectsAreMasked_ = masked;
    if (masked) std::erase_if(effects_, [](const auto& entry) { return entry.second.maskable; });
    else showSceneEffect();
}

}
