// The guide's log: a number for each GuideLogKey. The player's settings hold it as one text:
// "key::number||key::number".

#include "modules/guide/GuideInterface.h"
#include "modules/settings/Settings.h"

namespace GuideInterface {

static std::map<std::string, std::string> readGuideLog() {
    std::map<std::string, std::string> entries;
    std::string log = Settings::getSettings(SETTINGS_GUIDE_LOG).text();
    for (std::size_t start = 0, end = 0; start < log.size(); start = end + 2) {
        // After the last entry find() returns npos, which min() turns into the end of the text;
        // start then passes the size and the loop ends.
        end = std::min(log.find("||", start), log.size());
        std::string entry = log.substr(start, end - start);
        std::size_t colons = entry.find("::");
        // An entry without "::" is skipped, so the next setGuideLog() writes the text without it.
        if (colons != entry.npos) entries[entry.substr(0, colons)] = entry.substr(colons + 2);
    }
    return entries;
}

// A missing key gives an empty text, which atoi() reads as 0.
int getGuideLog(GuideLogKey key) { return std::atoi(readGuideLog()[std::to_string(key)].c_str()); }

void setGuideLog(GuideLogKey key, int value) {
    auto entries = readGuideLog();
    // The whole log is written again, with its keys sorted as text.
    entries[std::to_string(key)] = std::to_string(value);
    std::string log;
    for (const auto& [name, noted] : entries) log += (log.empty() ? "" : "||") + name + "::" + noted;
    Settings::setSettings(SETTINGS_GUIDE_LOG, log);
}

}
