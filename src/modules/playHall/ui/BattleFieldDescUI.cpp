#include "modules/playHall/ui/BattleFieldDescUI.h"

#include "config/ActivityRow.h"
#include "core/utils/Lang.h"
#include "modules/login/Login.h"
#include "modules/playHall/PlayHall.h"

static constexpr float growSeconds = 0.2f;

struct BattlefieldDescription {
    int battlefield, title;
    const char* picture;
};
static constexpr BattlefieldDescription descriptions[] = {
    {ACTIVITY_ID::SWORD_COMPARE, 86672, "ui/jpg/introswordcompare.jpg"},
    {ACTIVITY_ID::CAMP, 86673, "ui/jpg/introcamp.jpg"},
    {ACTIVITY_ID::GUILD_WAR, 86674, "ui/jpg/introguildwar.jpg"},
};

void BattleFieldDescUI::build() {
    btnClose->adjustTouchBox(20);
    btnClose->onClick = [this] { shrink(); };
}

void BattleFieldDescUI::onShow(int battlefield, const WeakRef<DisplayObject>& anchor) {
    auto found = std::ranges::find(descriptions, battlefield, &BattlefieldDescription::battlefield);
    bool isDescribed = found != std::end(descriptions);
    labTitle->setString(isDescribed ? lang(found->title) : "");
    labRules->setString(isDescribed ? lang(conf::activity_all().at(battlefield).activity_dec) : "");
    panDesc->setVisible(isDescribed);
    if (isDescribed) panDesc->setTexture(found->picture);
    listen<Event::Disconnect>(&BattleFieldDescUI::shrink);
    growFrom(anchor);
}

// The point about which it grows is put where the anchor is, without moving it.
void BattleFieldDescUI::growFrom(const WeakRef<DisplayObject>& anchor) {
    ui->stopAllActions();
    ui->setScale(1);
    Rect box = ui->getBoundingBox();
    Vec2 origin = box.centre();
    if (anchor) {
        Size size = anchor->getContentSize();
        origin = convertToNodeSpace(anchor->convertToWorldSpace({size.width / 2, size.height / 2}));
    }
    ui->setAnchorPoint({(origin.x - box.x) / box.width, (origin.y - box.y) / box.height});
    ui->setPosition(origin);
    ui->setScale(0);
    ui->setOpacity(0);
    ui->runAction(engine::scaleTo(growSeconds, 1));
    ui->runAction(engine::fadeTo(growSeconds, 255));
}

void BattleFieldDescUI::shrink() {
    ui->stopAllActions();
    ui->runAction(engine::scaleTo(growSeconds, 0));
    ui->runAction(engine::fadeTo(growSeconds, 0));
    DisplayObject* mask = uiManager().maskLayer(*this);
    if (mask && uiManager().isExistOnlyOneGrayMaskLayerInCurScene()) mask->runAction(engine::fadeTo(growSeconds, 0));
    after(growSeconds, [this] { closeUI(); });
}
