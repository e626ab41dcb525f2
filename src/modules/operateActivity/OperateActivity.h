#pragma once
// Activities that the server describes while the game runs. What it has told of them is in OperateActivityInfo.h, the
// hall that lists them in ActivityHall.h.

#include "protocol/AreaDefine.h"

namespace Event {
struct OperateActivityDoubleUpdate {};  // double rewards have begun or ended somewhere
}

namespace OperateActivity {

bool bHadDoubleInfo(AreaDefine area);  // its rewards are double now, and the player may go there
void jumpToFunc(AreaDefine area);      // closes the hall and opens that feature, or says why not

}
