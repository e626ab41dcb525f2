#include "modules/firstCharge/ui/FirstChargeShowcase.h"

#include "config/FirstChargeRow.h"
#include "core/Client.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/item/Item.h"

static constexpr const char* showcaseName = "firstChargeShow";
static constexpr int textGift = 28101004;
static constexpr float rowStep = 75;  // it is the last one of its row

// A button like its neighbour, with the thing itself on the disc.
static Ref<Button> makeShowcase(const Control& icon, int itemTId) {
    constexpr float discSize = 80, thingSize = 50;
    Ref<Button> gift = create<Button>(icon.getSkin());
    gift->setName(showcaseName);
    gift->setVisible(true);
    gift->touchParent = false;
    auto& disc = static_cast<Image&>(*gift->getChild("icon"));
    Vec2 middle = disc.getBoundingBox().centre();
    disc.setSpriteFrameByName("skill");
    disc.setAnchorPoint(0.5f, 0.5f);
    disc.setPosition(middle);
    disc.setScale(discSize / disc.getContentSize().width);
    Ref<Image> thing = gift->add(Image::createWithFile("thing", Item::getItemIcon(itemTId)));
    thing->setContentSize({thingSize, thingSize});
    thing->setAnchorPoint(0.5f, 0.5f);
    thing->setPosition(middle);
    gift->setString(lang(textGift));
    gift->onClick = [] { FirstCharge::openFirstChargeUI(); };
    return gift;
}

// The gift lies beside its icon, perhaps beside the whole group, and both let through only the touches on themselves.
static void reachToTheLeft(Control& icon, float by) {
    for (Control* node : {&icon, icon.getParent()}) node->adjustTouchBox(by, 0, 0, 0);
}

// It hangs on the icon, and so goes wherever that goes.
static void onRefreshFirstChargeShow(const Event::RefreshFirstChargeShow& where) {
    auto* icon = dynamic_cast<Control*>(where.target ? where.target : BattleUIInterface::getFirstRechargeIcon());
    if (!icon) return;
    const ChargeAwards& gift = conf::first_pay_data().at(1).award;
    auto best = std::ranges::find(gift, ChargeAward::swordsPlace, &ChargeAward::best);
    bool isOffered = FirstCharge::firstChargeIconPhase() == FIRST_CHARGE_ICON_FIRST && best != gift.end();
    reachToTheLeft(*icon, isOffered ? rowStep : 0);
    if (!isOffered) return icon->removeChildByName(showcaseName);
    if (icon->getChild(showcaseName)) return;
    icon->add(makeShowcase(*icon, best->item_id))->setPosition(icon->centerInner() - Vec2{rowStep, 0});
}

void addFirstChargeShowcase(Client& client) { client.hear(onRefreshFirstChargeShow); }
