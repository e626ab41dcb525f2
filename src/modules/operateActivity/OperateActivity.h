#pragma once
// Activities that the server describes while the game runs.

#include "protocol/AreaDefine.h"

namespace Event {
struct OperateActivityDoubleUpdate {};  // double rewards have begun or ended, or their schedule has arrived
}

namespace OperateActivity {

bool bHadDoubleInfo(AreaDefine area);  // the area's rewards are double now, and the player may go there
void jumpToFunc(AreaDefine area);      // closes the hall and opens the area's feature; tells the player why if it can't

}
