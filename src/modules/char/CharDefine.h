#pragma once

#include "core/frames/TabFrame.h"

namespace CharDefine {

std::vector<TabCnf> tabs();  // of the character window; each is available unless the server has closed its entry

}
