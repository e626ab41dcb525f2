/*
 * Measures process and texture memory on request; between calls the figures stay unchanged.
 */
#include "core/managers/Statistics.h"

#include "core/Platform.h"
#include "platform/phone/Phone.h"

static constexpr double megabyte = 1 << 20;

void Statistics::refresh() {
    process_ = getUsedMemory();
    gpu_ = double(textures().bytes()) / megabyte;
}
