#pragma once
// The files needed to draw a figure, or the map around the hero. If an extension pack is missing, its models and
// effects are replaced by others, and the lists for its maps are empty.

#include "platform/base/Geometry.h"
#include "platform/formats/Maps.h"
#include "qkgame/define/ModelHalf.h"

#include <string>
#include <vector>

struct FrameAction;

namespace ResManager {

using FileList = std::vector<std::string>;

bool checkIsUseReplaceRes(const std::string& ext);  // true: this extension pack is missing
int drawnModel(int model);                          // the model itself, or its replacement while its pack is missing

FileList actionFiles(int model, const FrameAction& action, ModelHalf half);
FileList getModelRes(int model, ModelHalf half = ModelHalf::back);
// The files of what a figure wears or rides; none for figure 0.
FileList getHeroModelRes(int dress);
FileList getWeaponModelRes(int figure);
FileList getWingModelRes(int figure);
FileList getMountModelRes(int figure);
FileList getSwimModelRes(int sex);
FileList getShadowModelRes(int sex);
FileList getKnifeLightRes(int sex);
FileList getEffectRes(int effect);
FileList getSkillRes(int skill);

const MapRecord& getMapConfigData(int resid);       // the map's size and terrain; its file is read once
FileList getNearMapBlockRes(int mapId, Vec2 role);  // the tiles of one screen around `role`

// The column and row of a tile. The lower left one is 1, 1.
struct MapBlock {
    int column, row;
};
MapBlock getBlockByPixel(const MapRecord& map, Vec2 pixel);
// The tiles begin at the map's upper edge. Returns how far the lowest row reaches below the map.
float getBlockOffsetY(const MapRecord& map);

std::string pictureOf(const std::string& file);  // the picture of a .plist; any other file is returned as it is

// Loads pictures. If a map is open by then, also marks them: they stay in memory when temporary ones are released.
void addResListMark(const FileList& files);
void delResListMark(const FileList& files);

void loadRelivePlaces(int mapId);  // loads the tiles around the map's respawn points, before all others

}
