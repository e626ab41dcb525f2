/*
 * Collects the paths of each pack from the tables of models, effects, scenes, UI folders and
 * sounds. Each row goes through `add`, which skips rows without a pack, fails on a pack that
 * ext_cfg doesn't list and keeps each path once, in the order of the tables.
 */
#include "modules/download/ExtLists.h"

#include "config/AudioRow.h"
#include "config/EffectRow.h"
#include "config/ExtRow.h"
#include "config/FrameRow.h"
#include "config/SceneRow.h"
#include "core/Platform.h"
#include "core/utils/Common.h"
#include "core/utils/Diagnostics.h"
#include "platform/formats/Paths.h"

std::map<std::string, std::vector<std::string>> Common::extLists(const std::string& root) {
    std::map<std::string, std::vector<std::string>> lists;
    // Creates an empty list for each pack, so that packs without resources appear too and `add`
    // can recognise unknown names.
    for (const ExtRow& pack : conf::ext_cfg().rows()) lists[pack.name];
    auto add = [&](const std::string& pack, const std::string& path) {
        if (pack.empty()) return;
        require(lists.contains(pack), path + " is in " + pack + ", which ext_cfg doesn't list");
        if (!IsInList(lists[pack], root + path)) lists[pack].push_back(root + path);
    };
    for (const FrameRow& model : conf::frame().rows()) add(model.ext, paths::modelFolder(model.id));
    for (const EffectRow& effect : conf::effect().rows()) add(effect.ext, paths::effectFolder(effect.id));
    std::map<int, std::string> packOfMap;
    for (const SceneRow& scene : conf::scene().rows()) {
        if (scene.ext.empty()) continue;
        // try_emplace keeps the first pack of a map. Two scenes with resid 10 may both name ext1,
        // but ext1 and ext2 fail.
        bool onePack = packOfMap.try_emplace(scene.resid, scene.ext).first->second == scene.ext;
        require(onePack, "same res in different ext==>>" + std::to_string(scene.resid));
        add(scene.ext, paths::mapTiles(scene.resid));
    }
    for (const UiFolderRow& folder : conf::ui().rows()) add(folder.name, "ui/" + folder.id);
    for (const AudioRow& sound : conf::audio().rows()) {
        for (const std::string& file : sound.res) add(sound.name.value_or(""), paths::sound(file));
    }
    return lists;
}
