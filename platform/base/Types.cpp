/*
 * Hands out 0, 1, 2 and so on, one per call.
 */
#include "platform/base/Types.h"

int nextTypeNumber() {
    static int next = 0;
    return next++;
}
