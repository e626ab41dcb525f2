/*
 * Throws or logs a developer's error, depending on the Debug setting at the time of the call.
 */
#include "core/utils/Diagnostics.h"

#include "core/Config.h"
#include "platform/base/Errors.h"
#include "platform/base/Log.h"

void Common::debugError(const std::string& message) {
    if (config().Debug) fail(message);
    Log::problem("debugError:" + message);
}
