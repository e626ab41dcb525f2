#pragma once
// The phone. SdkInfo.h has its data, SdkUser.h login, payment and reports on the character, SdkUtil.h device, network,
// push and crash reports, SdkXunfei.h speech recognition.

#include <memory>

class Phone;  // platform/phone/Phone.h

Phone& phone();

namespace Sdk {
// Reads the phone's data and listens to it. Without an argument, the current phone stays: at first desktopPhone().
void init(std::unique_ptr<Phone> phone = nullptr);
}
