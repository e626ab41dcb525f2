/*
 * Builds the settings from defaults and up to two JSON files, where the later file wins key by
 * key. readConfig() first moves a damaged user file away, then overlay() applies each file that
 * exists and throws at the first key or value that doesn't fit.
 */
#include "core/Config.h"

#include "platform/base/Decode.h"
#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/engine/Files.h"

#include <filesystem>

static constexpr std::uint64_t maxFileBytes = 1 << 20;

// Renames a file that isn't JSON. A file with only a wrong value stays, so that its author can correct it.
static void putAsideIfDamaged(const std::string& file) {
    std::string error;
    // The size is tested first, so a file over 1048576 bytes is put aside without being read.
    if (std::filesystem::file_size(file) <= maxFileBytes && parseJson(engine::readFile(file), &error).isObject())
        return;
    engine::moveFile(file, file + ".damaged");
    Log::problem(file + " is damaged: it is put aside as " + file + ".damaged");
}

Config readConfig(const std::string& contentFolder, const std::string& userFolder) {
    Config config;
    std::string own = userFolder + "/settings.json";
    // Only the player's file is put aside; a damaged build file makes overlay() throw.
    if (std::filesystem::is_regular_file(own)) putAsideIfDamaged(own);
    for (const std::string& file : {contentFolder + "/settings/client.json", own}) {
        if (std::filesystem::exists(file)) overlay(config, file);
    }
    return config;
}

void overlay(Config& config, const std::string& path) {
    std::string error;
    Value settings = parseJson(engine::readFile(path, maxFileBytes), &error);
    if (!error.empty() || !settings.isObject()) fail(path + ": " + (error.empty() ? "no settings" : error));
    // A copy that shrinks as fields take their keys, so whatever is left at the end is unknown.
    Value::Object given = settings.object();
    eachField(config, [&]<class F>(std::string_view name, F& field) {
        auto found = given.find(name);
        if (found == given.end()) return;
        try {
            field = decoding::from<F>(found->second, found->first);
        } catch (const Error& wrong) {
            fail(path + ": " + wrong.what());
        }
        given.erase(found);
    });
    if (!given.empty()) fail(path + ": there is no setting " + given.begin()->first);
}
