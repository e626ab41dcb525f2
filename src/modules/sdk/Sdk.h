#pragma once
// The client's side of the phone. SdkInfo.h holds what it told, SdkUser.h logs in, takes payments and tells of the
// player's character, SdkUtil.h has device, network, push and crash reports, SdkXunfei.h listens to speech.

#include <memory>

class Phone;  // platform/phone/Phone.h

Phone& phone();

namespace Sdk {
// Asks the phone about itself and listens to it. Each client begins with a desktop's; another one takes its place.
void init(std::unique_ptr<Phone> phone = nullptr);
}
