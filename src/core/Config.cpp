#include "core/Config.h"

#include "platform/base/Decode.h"
#include "platform/base/Json.h"
#include "platform/engine/Files.h"

#include <filesystem>

Config readConfig(const std::string& content, const std::string& userFolder) {
    Config config;
    for (const std::string& file : {content + "/settings/client.json", userFolder + "/settings.json"}) {
        if (std::filesystem::exists(file)) overlay(config, file);
    }
    return config;
}

void overlay(Config& config, const std::string& path) {
    std::string error;
    Value settings = parseJson(engine::readFile(path, 1 << 20), &error);
    if (!error.empty() || !settings.isObject()) fail(path + ": " + (error.empty() ? "no settings" : error));
    Value::Object given = settings.object();
    std::string_view names = Config::fieldNames;
    auto take = [&]<class F>(F& field) {
        auto found = given.find(decoding::nextName(names));
        if (found == given.end()) return;
        try {
            field = decoding::from<F>(found->second, found->first);
        } catch (const Error& wrong) {
            fail(path + ": " + wrong.what());
        }
        given.erase(found);
    };
    config.fields([&](auto&... field) { (take(field), ...); });
    if (!given.empty()) fail(path + ": there is no setting " + given.begin()->first);
}
