#pragma once
// Loads pictures in order of priority: lower values first, the FRONT ones before all others. A picture stays in memory
// as long as somebody holds it; the TextureCache holds those of the world.

#include "platform/base/Call.h"
#include "platform/base/Scope.h"

#include <string>

namespace engine {
class Sheet;
class Texture;
}

struct ResourceLoader {
    static constexpr int PRIORITY_HIGHEST = 0, PRIORITY_HIGH = 1, PRIORITY_COMMON = 2, PRIORITY_LOW = 3,
                         PRIORITY_LOWEST = 4;
    static constexpr int PRIORITY_HIGHEST_FRONT = -5, PRIORITY_HIGH_FRONT = -4, PRIORITY_COMMON_FRONT = -3,
                         PRIORITY_LOW_FRONT = -2, PRIORITY_LOWEST_FRONT = -1;

    static constexpr int PRIORITY_MAP = PRIORITY_HIGHEST, PRIORITY_UI_HIGH = PRIORITY_HIGH,
                         PRIORITY_UI = PRIORITY_COMMON, PRIORITY_ROLE = PRIORITY_LOW,
                         PRIORITY_SCENE_OBJ = PRIORITY_LOWEST, PRIORITY_EFFECT = PRIORITY_LOW;
    static constexpr int PRIORITY_MAP_FRONT = PRIORITY_HIGHEST_FRONT,
                         PRIORITY_UI_FRONT = PRIORITY_COMMON_FRONT,  // for widgets' pictures
        PRIORITY_ROLE_FRONT = PRIORITY_LOW_FRONT;

    static Ref<engine::Texture> loadImageSync(const std::string& path);
    // `done` is called once, also if the file is missing, and at once if the picture is loaded already.
    static void loadCSpriteAsync(Scope&, const std::string& path, int priority, Call<void(engine::Sheet&)> done);

    static void clearWorkingQueue(int priority);  // drops loads of this priority that haven't begun
    static void enableFastMode(bool on);          // for loading screens
};
