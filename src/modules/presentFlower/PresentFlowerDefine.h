#pragma once

#include "platform/base/Geometry.h"

namespace PresentFlowerDefine {

constexpr int Flower1ID = 17010001, Flower2ID = 17010002, Flower3ID = 17010003;  // items
constexpr int maxAtOnce = 999;

// The server and the table `flowers` number the kinds of flowers from 1.
constexpr int numberOf(int itemTId) { return itemTId - Flower1ID + 1; }
constexpr int itemOf(int number) { return Flower1ID + number - 1; }

constexpr Color flowerNumColor{255, 206, 56};
constexpr int CloseReceFlowerUITime = 15;  // seconds

}
