#pragma once
// Which files are needed to draw somebody, or the map around him. While an extension pack is missing, the files are
// those of whoever stands in for its models and effects; its maps have none.

#include "platform/base/Geometry.h"
#include "platform/formats/Maps.h"

#include <string>
#include <vector>

struct FrameAction;

// The animations that a figure's table row names, by number.
int modelActionNumber(std::string_view name);  // "stand" is 1; 0: there is no such action

namespace ResManager {

using FileList = std::vector<std::string>;

bool checkIsUseReplaceRes(const std::string& ext);  // this pack is missing
int drawnModel(int model);                          // itself, or who stands in for it while its pack is missing

FileList actionFiles(int model, const FrameAction& action, bool front);
FileList getModelRes(int model, bool front = false);  // `front`: what of a mount lies before its rider
FileList getHeroModelRes(int dress);
FileList getWeaponModelRes(int figure);
FileList getWingModelRes(int figure);  // 0: none
FileList getMountModelRes(int figure);
FileList getSwimModelRes(int sex);
FileList getShadowModelRes(int sex);
FileList getKnifeLightRes(int sex);
FileList getEffectRes(int effect);
FileList getSkillRes(int skill);

const MapRecord& getMapConfigData(int resid);       // its measures and its ground; read once
FileList getNearMapBlockRes(int mapId, Vec2 role);  // one screen around that place

// From the lower left, which is 1, 1.
struct MapBlock {
    int column, row;
};
MapBlock getBlockByPixel(const MapRecord& map, Vec2 pixel);
std::string mapBlockFile(int tiles, MapBlock block);  // of the map whose tiles are drawn
// How far the lowest row of tiles reaches below the map:
// the top one ends with the picture, and the grid hangs from there.
float getBlockOffsetY(const MapRecord& map);

std::string pictureOf(const std::string& file);  // of a sheet's description; any other file is its own

// They stay in memory when temporary pictures go. Those that aren't there are loaded, if there is a world to stay in.
void addResListMark(const FileList& files);
void delResListMark(const FileList& files);

void loadRelivePlaces(int mapId);  // the ground where the dead come back, before all else

}
