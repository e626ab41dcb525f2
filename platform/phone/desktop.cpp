#include "platform/phone/Phone.h"

#include "platform/base/Log.h"

#include <SDL.h>

#include <cstdio>
#include <fcntl.h>
#include <string_view>
#include <unistd.h>

static constexpr int wifi = 1;  // as a class of network

struct DesktopPhone final : Phone {
    System system() const override { return Desktop; }

    Value call(const PhoneClass& service, const char* method, const Value& fields) override {
        static const std::pair<std::string_view, Value> answers[] = {
            {"getInfo", Value::Object{{"isPayGold", true}, {"isPayGoods", true}}},
            {"getDeviceInfo", Value::Object()},
            {"getOtherInfo", Value::Object()},
            {"isNetworkAvailable", true},
            {"getNetWorkType", wifi},
            {"hasRecordPermission", "yes"},
        };
        for (const auto& [name, answer] : answers)
            if (name == method) return answer;
        Log::detail(std::string(service.ios) + " " + method);
        if (std::string_view(method) == "setClipboard" && SDL_WasInit(SDL_INIT_VIDEO)) {
            SDL_SetClipboardText(fields["txtStr"].text().c_str());
        }
        return {};
    }
};

std::unique_ptr<Phone> desktopPhone() { return std::make_unique<DesktopPhone>(); }

double getUsedMemory() {
    char line[128] = "";  // asked each second: a stream would take memory itself
    double resident = 0;
    int file = open("/proc/self/statm", O_RDONLY | O_CLOEXEC);
    if (file < 0) return 0;
    if (::read(file, line, sizeof line - 1) > 0) std::sscanf(line, "%*f %lf", &resident);
    close(file);
    return resident * double(sysconf(_SC_PAGESIZE)) / 1e6;
}
