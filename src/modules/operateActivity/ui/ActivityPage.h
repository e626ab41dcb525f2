#pragma once
// Shared by the pages of activities that the server describes.

#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "modules/operateActivity/OperateActivityInfo.h"

// Shows the picture that the server names. If it names none or a missing one, the layout's own picture stays.
void showServersPicture(Image& image, const std::string& fileName);

// Shows the time left as the {0} of runningText, red on the last day. At the end, endText replaces it; "": the time
// stays at zero.
void showActivityTime(Panel& page, Label& label, std::int64_t end, const std::string& runningText = "{0}",
                      const std::string& endText = {});
std::string activityOverText();
std::string activityTimeText();  // "time left: {0}"

ServerTime nextMidnight();
std::string twoDigits(int number);  // "05"
