/*
 * Copies the statue's data, shortens the name, and looks worn parts up in the key-value list of
 * the figure.
 */
#include "qkgame/model/vo/StatueVo.h"

#include "core/utils/Common.h"

StatueVo::StatueVo(const SeenStatue& data) : data_(data) {
    data_.statueName = Common::stripServerName(data.statueName);
    setPosition({float(data.posX), float(data.posY)});
}

// The last entry with the key wins, and a part that isn't listed gives 0.
int StatueVo::figure(StatueFigure::Key key) const {
    int last = 0;
    for (const StatueFigure& pair : data_.figureList) {
        if (pair.key == key) last = pair.value;
    }
    return last;
}
