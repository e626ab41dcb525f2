#include "qkgame/view/StillScene.h"

#include "config/SceneRow.h"
#include "core/Platform.h"
#include "core/game/MapConsts.h"
#include "core/game/MapUtil.h"
#include "core/managers/EffectManager.h"
#include "core/ui/Label.h"
#include "core/utils/Math.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/ResManager.h"
#include "qkgame/view/FigureShow.h"

static constexpr int shadowEffect = 33020;
static constexpr float headHeight = 130, nameGap = 10, nameSize = 18;

StillScene::StillScene(const PlayerData& player) : player_(player), place_{float(player.x), float(player.y)} {
    setName("StillScene");
}

void StillScene::init() {
    Control::init();
    const SceneRow* scene = conf::scene().find(player_.mapId);
    if (!scene) return warnOnce("no map " + std::to_string(player_.mapId));
    setPosition(MapUtil::changeRolePositionToMapPostiton(scene->id, place_));
    addGround();
    addPlayer();
}

// The tiles that one screen shows. "…/pic3_2.csprite" is the third from the left, the second from below.
void StillScene::addGround() {
    for (const std::string& file : ResManager::getNearMapBlockRes(int(player_.mapId), place_)) {
        int column = 0, row = 0;
        std::sscanf(file.c_str() + file.rfind("pic"), "pic%d_%d", &column, &row);
        auto tile = create<Image>();
        tile->setName("block" + std::to_string(column) + "_" + std::to_string(row));
        float side = 256 * MapUtil::getMaskData(int(player_.mapId)).map().tileScale;
        tile->setPosition(float(column - 1) * side, float(row - 1) * side);
        tile->setContentSize({side, side});
        addChild(tile, -10);
        auto sheet = frames().packed(file, ResourceLoader::PRIORITY_MAP_FRONT);
        sheet->whenLoaded(tile->lifetime(), ResourceLoader::PRIORITY_MAP_FRONT,
            [tile = tile.get(), side](engine::Sheet& sheet) {
            if (sheet.record().frames.empty()) return;
            tile->setSpriteFrame({&sheet, &sheet.record().frames[0]});
            tile->setContentSize({side, side});
        });
    }
}

void StillScene::addPlayer() {
    auto body = create<Control>();
    body->setName("mainPlayer");
    body->setPosition(place_);
    addChild(body, 0);
    auto shadow = EffectManager::createEffectById("shadow", shadowEffect, ResourceLoader::PRIORITY_ROLE_FRONT);
    shadow->playAnimation(true);
    body->addChild(shadow, -1);

    auto figure = createFigureShow();
    figure->updateFigure(player_.dressId, std::max<std::int64_t>(1, player_.armsFigure), player_.wingFigure);
    figure->setAnchorPoint(0.5f, 0);
    body->addChild(figure);

    auto name = Label::createWithText("name", player_.playerName, nameSize);
    engine::TextStyle style = name->getStyle();
    style.heavier = 0.35f;
    style.outline = Color{36, 18, 31, 242};
    style.outlineWidth = 1.8f;
    name->setStyle(style);
    name->setAnchorPoint(0.5f, 0.5f);
    name->setPosition(0, headHeight + nameGap);
    body->addChild(name, 1);
}
