/*
 * Turns ids of figures, effects, skills and maps into lists of files, and loads or marks such
 * lists in the texture cache. A figure leads from its table row to a model, through drawnModel()
 * to the model's row, and from there through each action to its files. Effects get their
 * replacements from EffectManager instead. For a map, the screen around a point becomes a range of
 * tiles. An id without a row gives an empty list.
 */
#include "qkgame/ResManager.h"

#include "config/FigureRow.h"
#include "config/FrameRow.h"
#include "config/SceneRow.h"
#include "config/SkillRow.h"
#include "core/Config.h"
#include "core/Platform.h"
#include "core/base/Stage.h"
#include "core/game/MapUtil.h"
#include "core/managers/ExtPacks.h"
#include "core/managers/TextureCache.h"
#include "core/ui/EffectManager.h"
#include "platform/engine/Files.h"
#include "platform/formats/ModelActions.h"
#include "platform/formats/Paths.h"
#include "protocol/LoginProtocol.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/vo/FigureLookup.h"

namespace ResManager {

// The front half is one file, whatever fileNum says. The back half is one file without a part
// number if fileNum is at most 1, otherwise numbered parts: 3 gives parts 1, 2 and 3.
FileList actionFiles(int model, const FrameAction& action, ModelHalf half) {
    const bool front = half == ModelHalf::front;
    int number = modelActionNumber(action.name), count = front ? 0 : action.fileNum;
    if (count <= 1) return {paths::modelAction(model, number, front)};
    FileList files;
    for (int i = 1; i <= count; ++i) files.push_back(paths::modelAction(model, number, front, i));
    return files;
}

bool checkIsUseReplaceRes(const std::string& ext) { return config().IsExt && !ext.empty() && !extPacks().hasExt(ext); }

// Takes a single step: whether the replacement's own pack is missing isn't checked here. A model
// without a row or a replaceId comes back unchanged, so the caller must still handle an unknown
// id.
int drawnModel(int model) {
    const FrameRow* row = conf::frame().find(model);
    return row && row->replaceId && checkIsUseReplaceRes(row->ext) ? row->replaceId : model;
}

static const FrameRow* modelRow(int model) {
    const FrameRow* row = conf::frame().find(drawnModel(model));
    if (!row) warnOnce("no model " + std::to_string(model));
    return row;
}

FileList getModelRes(int model, ModelHalf half) {
    FileList all;
    if (const FrameRow* row = modelRow(model)) {
        for (const FrameAction& action : row->frame) {
            for (std::string& file : actionFiles(row->id, action, half)) all.push_back(std::move(file));
        }
    }
    return all;
}

static const FigureRow* figureRow(const char* table, int figure) {
    // Figure 0 gives null without a warning; only an id that is missing in the table warns.
    const FigureRow* row = figure ? conf::figure(table).find(figure) : nullptr;
    if (figure && !row) warnOnce("error! nofound " + std::to_string(figure) + ", in " + table + " config");
    return row;
}

// drawnModel() replaces a model whose pack is missing. getModelRes() calls it again, for the replacement.
static FileList figureFiles(const char* table, int figure) {
    const FigureRow* row = figureRow(table, figure);
    return row && row->res_id ? getModelRes(drawnModel(row->res_id)) : FileList{};
}

FileList getHeroModelRes(int dress) { return figureFiles("dress", dress); }
FileList getWeaponModelRes(int figure) { return figureFiles("arms_model", figure); }
FileList getWingModelRes(int figure) { return figureFiles("wing_model", figure); }

FileList getMountModelRes(int figure) {
    const FigureRow* row = figureRow("mount_model", figure);
    FileList all;
    auto add = [&](int model, ModelHalf half) {
        for (std::string& file : getModelRes(drawnModel(model), half)) all.push_back(std::move(file));
    };
    if (row && row->res_id) {
        add(row->res_id, ModelHalf::front);
        add(row->res_id, ModelHalf::back);
    }
    // This doesn't depend on res_id, so a row with only a stand_id still gives files. A missing
    // stand_id counts as 0.
    if (row && row->stand_id.value_or(0)) add(*row->stand_id, ModelHalf::back);
    return all;
}

FileList getSwimModelRes(int sex) { return getModelRes(drawnModel(FigureLookup::swimModelOf(sex))); }

FileList getShadowModelRes(int sex) { return getModelRes(drawnModel(FigureLookup::shadowModelOf(sex))); }

template <class Ids> static FileList effectFiles(const Ids& effects) {
    FileList files;
    for (int effect : effects) {
        // The config is looked up for the effect itself, but the file is its replacement's. An
        // effect without a config is skipped, and the others stay in the list.
        if (!EffectManager::getEffectConfig(effect)) continue;
        files.push_back(EffectManager::getEffectRes(EffectManager::getReplaceId(effect)));
    }
    return files;
}

FileList getEffectRes(int effect) { return effectFiles(std::array{effect}); }

FileList getKnifeLightRes(int sex) {
    return sex == SEX_MAN ? effectFiles(BattleDefine::MALE_KNIFE_LIGHT_EFFECT_LIST)
                          : effectFiles(BattleDefine::FEMALE_KNIFE_LIGHT_EFFECT_LIST);
}

FileList getSkillRes(int skill) {
    const SkillRow* row = conf::skill().find(skill);
    return row && row->effect_list ? effectFiles(*row->effect_list) : FileList{};
}

// ---- maps

const MapRecord& getMapConfigData(int resid) { return mapGround(resid).map(); }

MapBlock getBlockByPixel(const MapRecord& map, Vec2 pixel) {
    float side = MapConsts::BlockWidth * map.tileScale;
    auto block = [side](float at, int length) {
        // ceil() makes the count start at 1: with a side of 256, pixel 256 is still in tile 1 and
        // 257 in tile 2. The clamp lifts 0 and negative values to 1, and keeps points beyond the
        // map on its last tile.
        return std::clamp(int(std::ceil(at / side)), 1, std::max(1, int(std::ceil(float(length) / side))));
    };
    return {block(pixel.x, map.width), block(pixel.y + getBlockOffsetY(map), map.height)};
}

float getBlockOffsetY(const MapRecord& map) {
    float side = MapConsts::BlockWidth * map.tileScale, height = float(map.height);
    // For example, with height 1000, side 256 and cellHeight 30, four rows cover 1024, which is 24
    // too many, and 1000 % 30 adds 10. The result is 34, so row 1 ends at pixel 222.
    return std::ceil(height / side) * side - height + float(map.height % map.cellHeight);
}

FileList getNearMapBlockRes(int mapId, Vec2 role) {
    const SceneRow* scene = conf::scene().find(mapId);
    if (!scene || checkIsUseReplaceRes(scene->ext)) return {};
    const MapRecord& map = getMapConfigData(scene->resid);
    // The negated position of the map is the map pixel at the lower left corner of the screen.
    Vec2 corner = MapUtil::changeRolePositionToMapPostiton(mapId, role) * -1;
    MapBlock first = getBlockByPixel(map, corner);
    MapBlock last = getBlockByPixel(map, corner + Vec2{stage().width(), stage().height()});
    // The size always comes from resid, but the pictures may belong to another map.
    int tiles = scene->mapBlockId > 0 ? scene->mapBlockId : scene->resid;
    FileList blocks;
    for (int column = first.column; column <= last.column; ++column) {
        for (int row = first.row; row <= last.row; ++row) {
            std::string file = paths::mapTile(tiles, column, row);
            if (files().exists(file)) blocks.push_back(std::move(file));  // empty tiles have no file
        }
    }
    return blocks;
}

void loadRelivePlaces(int mapId) {
    const SceneRow* scene = conf::scene().find(mapId);
    if (!scene) return;
    for (const ScenePoint& place : scene->relivepoint) {
        for (const std::string& file : getNearMapBlockRes(mapId, {place.posx, place.posy})) {
            textureCache().addGTextureAsync(file, {}, ResourceLoader::PRIORITY_MAP_FRONT);
        }
    }
}

// ---- marks

std::string pictureOf(const std::string& file) {
    // Cuts off five letters and keeps the dot: a.plist becomes a.png.
    return file.ends_with(".plist") ? file.substr(0, file.size() - 5) + "png" : file;
}

void addResListMark(const FileList& list) {
    for (const std::string& file : list) {
        std::string path = pictureOf(file);
        if (!textureCache().getTexture(path)) {
            // The load may end later, so the callback keeps its own copy of the path and checks
            // only then whether a map is open.
            textureCache().addGTextureAsync(path, [path](engine::Texture&) {
                if (sceneModel().getSceneInfo()) textureCache().setGTextureMark(path);
            });
        } else if (sceneModel().getSceneInfo()) {
            textureCache().setGTextureMark(path);
        }
    }
}

void delResListMark(const FileList& list) {
    for (const std::string& file : list) textureCache().delGTextureMark(pictureOf(file));
}

}
