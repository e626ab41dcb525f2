#pragma once
// Which files are needed to draw somebody, or the map around him.

#include "platform/base/Geometry.h"
#include "platform/zr/FrameAnimations.h"

#include <string>
#include <vector>

// The animations that a figure's table row names, by number.
int modelActionNumber(std::string_view name);           // "stand" is 1; 0: there is no such action

namespace ResManager {

using FileList = std::vector<std::string>;

FileList getModelRes(int model, bool front = false);    // `front`: what of a mount lies before its rider
FileList getHeroModelRes(int dress);
FileList getWeaponModelRes(int figure);
FileList getWingModelRes(int figure);                   // 0: none
FileList getMountModelRes(int figure);
FileList getSwimModelRes(int sex);
FileList getShadowModelRes(int sex);
FileList getKnifeLightRes(int sex);
FileList getNearMapBlockRes(int mapId, Vec2 role);      // one screen around that place

// The model's animations, shared by all who show it.
Ref<zr::FrameAnimationSet> getModelSet(int model, int priority);

}
