// How settings, PK mode and guild change the look of the world.

#include "core/scene/MainScene.h"
#include "core/ui/Effects.h"
#include "modules/settings/Settings.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/others/Monster.h"
#include "qkgame/model/util/OtherPlayers.h"

namespace earlier {

// Applies the effect setting once for the map as it is now, then follows later changes. The
// listeners capture this and are bound to the scene's lifetime.
void BattleScene::listenForSettings() {
    showMapEffects();
    // Effect and title changes do their own work and then also reach maskOthers; a figure change
    // goes there directly, and other settings leave early.
    eventBus().listen<Event::SettingsUpdate>(lifetime(), [this](const Event::SettingsUpdate& update) {
        if (update.settingsId == SETTINGS_ID_MASK_EFFECT) showMapEffects();
        else if (update.settingsId == SETTINGS_ID_MASK_TITEL) refreshLooks();
        else if (update.settingsId != SETTINGS_ID_MASK_FIGURE) return;
        maskOthers();
    });
    eventBus().listen<Event::PK_MODEL_CHANGE>(lifetime(), [this](auto&) { refreshLooks(); });
    eventBus().listen<Event::GuildDataInit>(lifetime(), [this](auto&) { refreshLooks(); });
    eventBus().listen<Event::GuildDissolution>(lifetime(), [this](auto&) { refreshLooks(); });
    eventBus().listen<Event::ChangeMountFigureShowState>(
        lifetime(), [this](const Event::ChangeMountFigureShowState& change) { showOrHideFigure(change); });
}

void BattleScene::refreshLooks() {
    for (const auto& [id, object] : objects_) {
        // A monster's name colour, camp icon and bar colour depend on the player's side, so
        // updateSide redoes them.
        if (auto* hero = dynamic_cast<Hero*>(object.get())) hero->refreshLooks();
        else if (auto* monster = dynamic_cast<Monster*>(object.get())) monster->updateSide();
    }
}

// Called when one of these settings changes: hides all other players, or all but the ten who arrived first. As more
// arrive, over ten may be shown until the next call.
void BattleScene::maskOthers() {
    std::vector<Hero*> others;
    for (const auto& [id, object] : objects_) {
        auto* hero = dynamic_cast<Hero*>(object.get());
        if (hero && hero != player_.get()) others.push_back(hero);
    }
    std::ranges::sort(others, {}, &Hero::arrival);
    int max = areOthersHidden() ? 0 : BattleDefine::HERO_NUM_LIMIT;
    // The counter drops after each test: starting at 10, the first ten heroes see 10 down to 1 and
    // stay visible, the eleventh sees 0 and is masked. Starting at 0 masks everyone in the list.
    for (Hero* hero : others) hero->maskFigureAll(max-- <= 0);
}

// The event says whether a part is shown while the record stores whether it is hidden, hence the
// negations. Both the figure and the companions are refreshed, whichever part changed.
void BattleScene::showOrHideFigure(const Event::ChangeMountFigureShowState& change) {
    using Line = Event::ChangeMountFigureShowState::Line;
    if (!player_) return;
    MainPlayerVo& record = player_->getVo();
    switch (change.str_type) {
    case Line::pet: record.setIsHidePet(!change.state); break;
    case Line::extKung: record.setIsHideExtKung(!change.state); break;
    case Line::wing: record.setIsHideWing(!change.state); break;
    case Line::weapon: record.setIsHideWeapon(!change.state); break;
    }
    player_->refreshLooks();
    player_->showCompanions();
}

void BattleScene::showMapEffects() {
    bool masked = Settings::isOn(SETTINGS_ID_MASK_EFFECT);
    map_->maskSceneEffect(masked);
    if (masked) stopFlowerEffect(map_->getMapId());
    else playFlowerEffect(map_->getMapId());
}

}
