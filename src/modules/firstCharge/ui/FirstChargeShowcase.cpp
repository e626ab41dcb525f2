/*
 * Keeps the disc with the gift's best item in step with the offer. If there is an icon, each
 * RefreshFirstChargeShow event adds the disc, leaves it as it is, or removes it once the offer has
 * passed. Whether it is there is known only from the icon's child of that name, so the name must
 * stay the same for adding, finding and removing.
 */
#include "modules/firstCharge/ui/FirstChargeShowcase.h"

#include "config/FirstChargeRow.h"
#include "core/Client.h"
#include "core/ui/Image.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/item/Item.h"

static constexpr const char* showcaseName = "firstChargeShow";
static constexpr int zOverPicture = 55;  // above the icon, and above the light that runs around it

static Ref<Control> makeShowcase(int itemTId) {
    constexpr float discSize = 46, thingSize = 34;
    Ref<Control> showcase = create<Control>();
    showcase->setName(showcaseName);
    showcase->touchEnabled = false;  // taps reach the icon
    showcase->setContentSize({discSize, discSize});
    auto place = [&](const Ref<Image>& picture, float size) {
        showcase->addChild(picture);
        picture->setContentSize({size, size});
        picture->setAnchorPoint(0.5f, 0.5f);
        picture->moveToCenter();
    };
    place(Image::createWithFrame("disc", "skill"), discSize);
    place(Image::createWithFile("thing", Item::getItemIcon(itemTId)), thingSize);
    return showcase;
}

// The disc is a child of the icon, so that it moves along.
static void onRefreshFirstChargeShow(const Event::RefreshFirstChargeShow& where) {
    // The cast gives null both for a missing icon and for a target that isn't a Control, and the
    // event is then ignored.
    auto* icon = dynamic_cast<Control*>(where.target ? where.target : BattleUIInterface::getFirstRechargeIcon());
    if (!icon) return;
    auto* best = findIn(conf::first_pay_data().at(1).award, ChargeAward::swordsPlace, &ChargeAward::best);
    bool isOffered = FirstCharge::firstChargeIconPhase() == FIRST_CHARGE_ICON_FIRST && best;
    // This also covers an award list without an item at the sword's place, so `best` is set in the
    // lines below.
    if (!isOffered) return icon->removeChildByName(showcaseName);
    if (icon->getChild(showcaseName)) return;
    Ref<Control> showcase = makeShowcase(best->item_id);
    icon->addChild(showcase, zOverPicture);
    showcase->setAnchorPoint(0.5f, 0.5f);
    showcase->setPosition(10, icon->getContentSize().height - 16);
}

void addFirstChargeShowcase(Client& client) { client.hear(onRefreshFirstChargeShow); }
