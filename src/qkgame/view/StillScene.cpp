/*
 * Builds a picture of a map around the player from ground tiles, the map's folk and the player's
 * figure. init() shifts the whole control according to the player's place, so everything inside it
 * is placed in the map's own pixels. addPlayer() keeps the figure, and showSkill() later plays an
 * attack on it and adds the lights to the same body.
 */
#include "qkgame/view/StillScene.h"

#include "config/SceneRow.h"
#include "config/SkillRow.h"
#include "core/Platform.h"
#include "core/game/MapConsts.h"
#include "core/game/MapUtil.h"
#include "core/managers/AudioEngineManager.h"
#include "core/managers/EffectManager.h"
#include "core/ui/Label.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/ResManager.h"
#include "qkgame/view/FigureShow.h"

static constexpr int shadowEffect = 33020;
static constexpr float headHeight = 130, nameGap = 10, nameSize = 18;
static constexpr Color ownName{255, 255, 255}, folkName{255, 224, 138};

// An attack's action, with the light that goes with it for a man and for a woman.
struct Blow {
    const char* action;
    int manLight, womanLight;
};
static constexpr Blow blows[] = {{"attack_1", 30001, 30101}, {"attack_2", 30002, 30102}, {"attack_4", 30004, 30104}};
static constexpr Blow skillBlow{"attack_5", 30005, 30105};

// The data is kept by reference and must outlive the scene. The place is copied, so later changes
// of x and y don't move the picture.
StillScene::StillScene(const PlayerData& player) : player_(player), place_{float(player.x), float(player.y)} {
    setName("StillScene");
}

void StillScene::init() {
    Control::init();
    const SceneRow* scene = conf::scene().find(player_.mapId);
    // Without the map's row the scene stays empty and figure_ stays null.
    if (!scene) return warnOnce("no map " + std::to_string(player_.mapId));
    setPosition(MapUtil::changeRolePositionToMapPostiton(scene->id, place_));
    addGround();
    addFolk(*scene);
    addPlayer();
}

// The tiles that one screen shows. "…/pic3_2.csprite" is the third from the left, the second from below.
void StillScene::addGround() {
    for (const std::string& file : ResManager::getNearMapBlockRes(int(player_.mapId), place_)) {
        int column = 0, row = 0;
        // The search runs from the end, so a "pic" in a folder's name does no harm.
        std::sscanf(file.c_str() + file.rfind("pic"), "pic%d_%d", &column, &row);
        auto tile = create<Image>();
        tile->setName("block" + std::to_string(column) + "_" + std::to_string(row));
        // With a tileScale of 2 a side is 512, and pic3_2 goes to x = 2 * 512 = 1024 and y = 512
        // less the block offset.
        float side = 256 * MapUtil::getMaskData(int(player_.mapId)).map().tileScale;
        tile->setPosition(float(column - 1) * side,
                          float(row - 1) * side -
                              ResManager::getBlockOffsetY(MapUtil::getMaskData(int(player_.mapId)).map()));
        tile->setContentSize({side, side});
        // The lowest possible order keeps the ground under the bodies, whose orders are negative
        // too.
        addChild(tile, std::numeric_limits<int>::min());
        auto sheet = frames().packed(file, ResourceLoader::PRIORITY_MAP_FRONT);
        // The callback holds a bare pointer to the tile, so it is bound to the tile's lifetime.
        sheet->whenLoaded(tile->lifetime(), ResourceLoader::PRIORITY_MAP_FRONT,
                          [tile = tile.get(), side](engine::Sheet& sheet) {
            if (sheet.record().frames.empty()) return;
            tile->setSpriteFrame({&sheet, &sheet.record().frames[0]});
            // The size is set again, so that the tile fills its square whatever size the picture
            // has.
            tile->setContentSize({side, side});
        });
    }
}

Control& StillScene::addBody(const std::string& node, Vec2 place, const std::string& name, Color nameColor) {
    auto body = create<Control>();
    body->setName(node);
    body->setPosition(place);
    // A body at y = 300 gets the order -300 and covers one at y = 500, which gets -500.
    addChild(body, -int(place.y));  // who stands lower is nearer

    auto label = Label::createWithText("name", name, nameSize);
    engine::TextStyle style = label->getStyle();
    style.heavier = 0.35f;
    style.outline = Color{36, 18, 31, 242};
    style.outlineWidth = 1.8f;
    label->setStyle(style);
    label->setFontColor(nameColor);
    label->setAnchorPoint(0.5f, 0.5f);
    // The name's middle is 130 + 10 = 140 above the feet.
    label->setPosition(0, headHeight + nameGap);
    body->addChild(label, 2);
    return *body;
}

void StillScene::addFolk(const SceneRow& scene) {
    for (const SceneNpc& npc : scene.npc) {
        auto figure = EffectManager::createEffectById("figure", npc.typeeffid, ResourceLoader::PRIORITY_ROLE_FRONT);
        figure->playAnimation(true);
        addBody("npc" + std::to_string(npc.id), {npc.posx, npc.posy}, npc.npctitle, folkName).addChild(figure);
    }
}

void StillScene::addPlayer() {
    Control& body = addBody("mainPlayer", place_, player_.playerName, ownName);
    auto shadow = EffectManager::createEffectById("shadow", shadowEffect, ResourceLoader::PRIORITY_ROLE_FRONT);
    shadow->playAnimation(true);
    // Within a body the shadow has order -1, the figure 0, the lights 1 and the name 2.
    body.addChild(shadow, -1);

    figure_ = body.add(createFigureShow()).get();
    // An arms figure of 0 would mean no weapon, so it is raised to 1.
    figure_->updateFigure(player_.dressId, std::max<std::int64_t>(1, player_.armsFigure), player_.wingFigure);
    // Moves the anchor from the middle to the lower edge, which puts the feet on the body's own
    // point.
    figure_->setAnchorPoint(0.5f, 0);
}

void StillScene::showSkill(int skillId) {
    const SkillRow* skill = conf::skill().find(skillId);
    if (!skill || !figure_) return;
    std::vector<int> lights = skill->effect_list.value_or(std::vector<int>());
    // A skill without effects of its own borrows a plain attack: attack_1, attack_2, attack_4,
    // then attack_1 again, as 3 % 3 is 0. Skills with effects don't advance the count.
    const Blow& blow = lights.empty() ? blows[blows_++ % std::size(blows)] : skillBlow;
    lights.push_back(player_.sex == SEX_MAN ? blow.manLight : blow.womanLight);
    figure_->playAction(blow.action);
    if (skill->audio_attack) audioEngineManager().playEffect(*skill->audio_attack);
    Control& body = *figure_->getParent();
    for (int effect : lights) {
        std::string name = "light" + std::to_string(effect);
        // Ended lights are only hidden, so the one left from an earlier showing is removed here,
        // and each effect is there once at most.
        body.removeChildByName(name);
        auto light = EffectManager::createEffectById(name, effect);
        light->playAnimation(figure_->getDirection(), false, [light = light.get()] { light->setVisible(false); });
        body.addChild(light, 1);
    }
}
