#include "qkgame/view/StillScene.h"

#include "config/FigureRow.h"
#include "config/FrameRow.h"
#include "config/SceneRow.h"
#include "core/Platform.h"
#include "core/game/MapConsts.h"
#include "core/game/MapUtil.h"
#include "core/managers/EffectManager.h"
#include "core/ui/Label.h"
#include "core/utils/Math.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/ResManager.h"

static constexpr int shadowEffect = 33020, standing = 1;
static constexpr float headHeight = 130, nameGap = 10, nameSize = 18;

StillScene::StillScene(const PlayerData& player) : player_(player), place_{float(player.x), float(player.y)} { setName("StillScene"); }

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
        sheet->whenLoaded(tile->lifetime(), ResourceLoader::PRIORITY_MAP_FRONT, [tile = tile.get(), side](engine::Sheet& sheet) {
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

    auto wear = [&](const char* table, std::int64_t figure) {
        const FigureRow* row = figure ? conf::figure(table).find(figure) : nullptr;
        if (!row || !row->res_id) return;
        auto sprite = make<zr::FrameAnimationSprite>();
        sprite->switchTo(ResManager::getModelSet(row->res_id, ResourceLoader::PRIORITY_ROLE_FRONT), 0);
        constexpr int rightDown = 4;                    // towards the viewer; of the five drawn directions
        sprite->playAnimationInSet(standing * 10 + rightDown - 1, true);
        const FrameRow* worn = conf::frame().find(conf::figure("dress").at(player_.dressId).res_id);
        if (worn) sprite->setPosition(worn->offsetX, worn->offsetY);
        body->addNode(sprite);
    };
    wear("wing_model", player_.wingFigure);
    wear("dress", player_.dressId);
    wear("arms_model", std::max<std::int64_t>(1, player_.armsFigure));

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
