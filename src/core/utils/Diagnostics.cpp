#include "core/utils/Diagnostics.h"

#include "core/Config.h"
#include "core/Platform.h"
#include "core/base/Stage.h"
#include "core/scene/MainScene.h"
#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/engine/Files.h"
#include "platform/engine/Fonts.h"

namespace Common {

static void print(const std::string& text) { Log::problem(text); }

void debugError(const std::string& message) {
    if (config().Debug) fail(message);
    print("debugError:" + message);
}

// ---- values

// ---- nodes

}
