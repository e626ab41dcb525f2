/*
 * Runs the panel's actions that need no server. runFrontAction() picks a helper by the action's
 * number, and each helper reports to the player itself through a message. Only opening a function
 * can ask the panel to close.
 */
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "core/utils/ColorText.h"
#include "modules/download/Download.h"
#include "modules/funcNotice/FuncNotice.h"
#include "modules/gm/GmDefine.h"
#include "platform/base/Json.h"
#include "platform/base/Number.h"
#include "platform/engine/Director.h"
#include "platform/engine/Files.h"

#include <filesystem>

// Five packs in the first line, four in the others.
static void listPacks() {
    constexpr int textNoPacks = 103301;
    std::vector<std::string> packs = DownloadExtManager::installedExts();
    if (packs.empty()) return refuse(textNoPacks);
    auto numberOf = [](const std::string& pack) {
        // Skips the three letters of "ext". The min keeps substr from throwing on a shorter name.
        // A rest that isn't a number gives an empty optional, which sorts before every number.
        return numberIn<int>(pack.substr(std::min<std::size_t>(3, pack.size())));
    };
    std::ranges::sort(packs, {}, numberOf);  // "ext2" before "ext10"
    std::string text;
    for (std::size_t i = 0; i < packs.size(); ++i) {
        // Breaks the line after i = 4, 8, 12 and so on. Without i > 0 the first pack would stand
        // alone, as 0 % 4 is 0 too.
        text += escapeMarkup(packs[i]) + (i > 0 && i % 4 == 0 ? ",<br></br>" : ",");
    }
    commonUI().showCenterMsg(text);
}

static void setFrameRate(int rate) {
    constexpr int textFrameRate = 103302;
    config().FPS = rate;
    // The interval is in seconds. 1.0 keeps the division from being an integer one, which would
    // give 0 for each rate above 1.
    director().setAnimationInterval(1.0 / rate);
    say(textFrameRate, rate);
}

// Saves the area, the name of a folder that is used from the next start on. A damaged settings file isn't overwritten.
static void setArea(const std::string& area) {
    constexpr int textOnlyForDevelopers = 103303, textPlainNamesOnly = 103304, textCannotWrite = 103306;
    constexpr int textAreaAtNextStart = 103305;
    if (!config().IsDev) return refuse(textOnlyForDevelopers);
    // Takes an unsigned char because isalnum must not get a negative value. The test for c < 128
    // keeps letters of other alphabets out, whatever the locale. "../x" fails at its first dot.
    auto isPlain = [](unsigned char c) { return (c < 128 && std::isalnum(c)) || c == '_' || c == '-'; };
    if (area.empty() || !std::ranges::all_of(area, isPlain)) return refuse(textPlainNamesOnly);
    std::string path = files().writablePath() + "settings.json";
    try {
        // Starts from the existing settings so that the other keys in the file survive. Without a
        // file it starts from an empty value.
        Value settings = std::filesystem::exists(path) ? parseJson(engine::readFile(path)) : Value();
        settings.set("Area", area);
        engine::writeFile(path, toIndentedJson(settings));
    } catch (const Error&) {
        return refuse(textCannotWrite);
    }
    say(textAreaAtNextStart, area);
}

bool runFrontAction(FrontAction action, const std::string& text) {
    if (action == FRONT_OPEN_FUNCTION) {
        std::optional<int> function = numberIn<int>(text);
        if (function) FuncNotice::onFuncOpenNotify(SYSFUNCDEFINE(*function));
        return function.has_value();
    }
    if (action == FRONT_STOP_DOWNLOAD) DownloadExtManager::stopDownload();
    else if (action == FRONT_LIST_PACKS) listPacks();
    else if (action == FRONT_FPS_60) setFrameRate(60);
    else if (action == FRONT_FPS_45) setFrameRate(45);
    else if (action >= FRONT_AREA_FIRST && action <= FRONT_AREA_LAST) setArea(text);
    return false;
}
