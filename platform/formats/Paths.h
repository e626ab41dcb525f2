#pragma once
// Where the files of the content package are. The content builder writes them, the client loads them.

#include <string>

namespace paths {

inline constexpr const char* pictureIndex = "ui/pictures.index";  // a PictureIndex

inline std::string table(const std::string& name) { return "config/" + name + ".table"; }
inline std::string sound(const std::string& name) { return "sound/" + name + ".ogg"; }

inline std::string effectFolder(int effect) { return "effect/" + std::to_string(effect); }
inline std::string effect(int effect) { return effectFolder(effect) + "/" + std::to_string(effect) + ".csprite"; }

// model/3005/300501.csprite is action 1 of model 3005; 300521.csprite is the part of a mount that is drawn in front of
// its rider. `part`: from 1, if the action has several files.
inline std::string modelFolder(int model) { return "model/" + std::to_string(model); }
inline std::string modelAction(int model, int action, bool isFront, int part = 0) {
    std::string code = (isFront ? "2" : action < 10 ? "0" : "") + std::to_string(action);
    std::string ending = part ? "_" + std::to_string(part) : "";
    return modelFolder(model) + "/" + std::to_string(model) + code + ending + ".csprite";
}

// A map's folder has its walk grid, its tiles, a small picture of the whole map, and views of places on it.
inline std::string mapFile(int map, const std::string& name) { return "map/" + std::to_string(map) + "/" + name; }
inline std::string mapGround(int map) { return mapFile(map, std::to_string(map) + ".m"); }
inline std::string mapPicture(int map) { return mapFile(map, std::to_string(map) + ".jpg"); }
inline std::string mapView(int map, const std::string& name) { return mapFile(map, name + ".jpg"); }
inline std::string mapTiles(int map) { return mapFile(map, "front"); }
inline std::string mapTile(int map, int column, int row) {  // 256 x 256 pixels; both count from 1 at the lower left
    return mapTiles(map) + "/pic" + std::to_string(column) + "_" + std::to_string(row) + ".csprite";
}
inline std::string mapBackground(int map) { return "map/mapbg/" + std::to_string(map) + ".jpg"; }

}
