/*
 * Looks features up by name in the linked list that starts at Feature::first and compares their
 * opening level with the player's.
 */
#include "modules/public/ModuleDefine.h"

#include "core/Feature.h"
#include "core/ui/CommonUI.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

static const Feature* find(std::string_view name) {
    // Null after the last feature: none has this name.
    const Feature* feature = Feature::first;
    while (feature && feature->name != name) feature = feature->next;
    return feature;
}

int ModuleDefine::getOpenLv(std::string_view name) {
    const Feature* feature = find(name);
    require(feature, "moduleName is not exist!->" + std::string(name));
    return feature->openLv;
}

bool ModuleDefine::isModuleOpened(std::string_view name) {
    const Feature* feature = find(name);
    return !feature || master().attributes().level >= feature->openLv;
}

bool ModuleDefine::checkModuleOpen(std::string_view name) {
    if (isModuleOpened(name)) return true;
    // getOpenLv() finds the feature here, because an unknown name counts as opened and has
    // returned above.
    commonUI().showCenterMsg(lang(71024, getOpenLv(name)));
    return false;
}
