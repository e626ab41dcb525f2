/*
 * Fills the view of one tower floor and handles its taps. show() sets the number and the power,
 * then passes the same floor to the helpers for model, state, awards and featured award. The fight
 * button and the model both lead to fightFloor(), which gives a reason for refusing or calls
 * enter. The handlers hold a copy of the floor, so a changed state only reaches them with the next
 * show().
 */
#include "modules/dupPages/tower/FloorView.h"

#include "config/AwardRow.h"
#include "config/MonsterRow.h"
#include "core/ui/Effects.h"
#include "modules/dup/ui/AwardCells.h"
#include "modules/item/Tips.h"
#include "modules/title/TitleInfo.h"
#include "qkgame/define/ActorDefine.h"
#include "qkgame/view/ModelFrameAnimation.h"
#include "qkgame/view/render/ModelResManager.h"

static constexpr int textFloor = 70361, textDropAward = 70302;
static constexpr float feetHeight = 12;  // above the lower edge of the model's holder

void FloorView::show(const TowerFloor& floor, bool isChest) {
    dupChap->setString(lang(textFloor, floor.row->pass_id));
    // The needed power is shown under the same condition by which showAwards() offers the
    // first-pass awards.
    power->setVisible(floor.firstPassGet != 1);
    powerNum->setString(floor.row->fighting);
    danger->setVisible(!hasPower(floor.row->fighting));
    showModel(floor, isChest);
    showState(floor, isChest);
    showAwards(floor);
    showFeatured(floor, isChest);

    fight->onClick = [this, floor] { fightFloor(floor); };
    fight->onDisableClick = [this, floor](Button&) { fightFloor(floor); };  // says why the floor can't be entered
    onTap(*modelNode, [this, floor] { fightFloor(floor); });
    onTap(*passed, [] { refuse(DupText::alreadyPassed); });
}

void FloorView::fightFloor(const TowerFloor& floor) {
    // The level is tested first, so a player below it is told the level even if earlier floors are
    // missing too.
    const DupRow& row = conf::duplicate().at(floor.dupId);
    if (!hasLevelFor(row)) refuse(DupText::opensAtLevel, row.enter_lev);
    else if (floor.state == FloorState::passed) refuse(DupText::alreadyPassed);
    else if (floor.state != FloorState::current) refuse(DupText::passEarlierFirst);
    else enter(floor.dupId);
}

static Ref<DisplayObject> bossModelOf(const DupPressureRow& row, Vec2 feet) {
    using namespace BattleDefine;
    constexpr DupDefine::DefaultModel fallback = DupDefine::stressDupDefaultModel;
    int own = conf::monster().at(row.boss_id).cid;
    bool isInstalled = checkModelExt(own);
    int modelId = isInstalled ? own : fallback.modelId;
    // The table holds the scale in ten-thousandths: 15000 becomes 1.5.
    float scale = float(row.scale) / 10000;
    // The row's offset belongs to the boss's own model. The fallback model brings its own offset,
    // but keeps the row's scale.
    Vec2 offset = isInstalled ? Vec2{row.offsetX, row.offsetY} : Vec2{fallback.offsetx, fallback.offsety};
    auto boss = create<ModelFrameAnimation>("BossAnimation", modelId);
    boss->setScale(scale);
    // The model's own offset shrinks with it, the configured one doesn't: at scale 0.5, a model
    // offset of 40 counts as 20.
    boss->setPosition(feet + ModelResManager::getOffset(modelId) * scale + offset);
    boss->playAnimation(MODEL_RES_ACTION_STAND, DIRECTION_RIGHT_DOWN, Loop::yes);
    return boss;
}

void FloorView::showModel(const TowerFloor& floor, bool isChest) {
    // With the same boss the model stays as it is, so a refresh doesn't restart its animation.
    if (shownBoss_ == floor.row->boss_id) return;
    shownBoss_ = floor.row->boss_id;
    modelNode->removeAllChildren();
    modelNode->touchChildren = false;
    Vec2 feet = modelNode->bottomInner() + Vec2{0, feetHeight};
    if (!isChest) return void(modelNode->addChild(bossModelOf(*floor.row, feet)));
    auto chest = modelNode->add(Image::createWithFile("BossAnimation", "ui/icon/dup/goldBox.png"));
    chest->setAnchorPoint({0.5f, 0.15f});
    chest->setPosition(feet);
}

void FloorView::showState(const TowerFloor& floor, bool isChest) {
    bool isPassed = floor.state == FloorState::passed, isCurrent = floor.state == FloorState::current;
    bool isLocked = !isPassed && !isCurrent;
    passed->setVisible(isPassed);
    fight->setVisible(!isPassed);
    clock->setVisible(isLocked);
    // A locked floor keeps its button, but disabled, so that a tap reaches onDisableClick and gets
    // an explanation.
    fight->setState(isLocked ? Button::UI_BUTTON_DISABLE : Button::UI_BUTTON_NORMAL);
    clock->shader();
    showFightLight(*fight, isCurrent);
    setGrey(*station, !isCurrent);
    // A passed floor is grey in either form. A locked boss is grey too, while a locked chest keeps
    // its colours.
    setGrey(*modelNode, isPassed || (isLocked && !isChest));

    // The line between the floors ends at the floor to fight.
    const Skin& line = frontprogress->getSkin();
    frontprogress->setVisible(isPassed || (isCurrent && floor.dupId != DupDefine::StressDupBeginDupId));
    // If the line is 200 wide, a passed floor shows 200 and the current one 100.
    frontprogress->setContentSize({isPassed ? line->width : line->width / 2, line->height});
}

void FloorView::showAwards(const TowerFloor& floor) {
    const DupRow& row = conf::duplicate().at(floor.dupId);
    bool isFirst = floor.firstPassGet != 1;
    awardTxt->setString(lang(isFirst ? DupText::firstPassAward : textDropAward));
    awardTxt->setFontColor(isFirst ? dupYellow : Color::WHITE);
    Awards awards = conf::awardsOf(isFirst ? row.first_award : row.drop_award);
    showAwardCells(*award, "icon", doubled(awards, DupDefine::isDoubleNow(DupType::STRESS)));
}

// Shows a chest's best award above it, and for each floor the power that its best award or its title gives.
void FloorView::showFeatured(const TowerFloor& floor, bool isChest) {
    const PressureShowRow* featured = Dup::getPreShowAwardInfo(floor);
    preshow->setVisible(isChest && featured);
    if (preshow->isVisible()) {
        showHighlighted(*preshowModel, *featured);
        preshow->touchChildren = false;
        onTap(*preshow, [featured] { Item::showItemTipUI(featured->id); });
    }
    std::int64_t gain = featured ? featured->zhanli : 0;
    // The title counts only if the featured award gives no power: with zhanli 0 and a title worth
    // 500, 500 is shown.
    if (gain <= 0 && floor.row->title_id > 0) gain = titleInfo().getPowerInfo(floor.row->title_id);
    titleGroup->setVisible(gain > 0);
    titleGroup->noBoundingBox = true;
    titlePower->setString(gain);
}
