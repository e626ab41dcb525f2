#pragma once
// The phone, by file:
//   SdkInfo.h    the phone's data
//   SdkUser.h    login, payment, reports on the character
//   SdkUtil.h    device, network, push messages, crash reports
//   SdkXunfei.h  speech recognition

#include <memory>

class Phone;  // platform/phone/Phone.h

Phone& phone();

namespace Sdk {
// Reads the phone's data and listens to it. nullptr keeps the current phone: at first, that is desktopPhone().
void init(std::unique_ptr<Phone> phone = nullptr);
}
