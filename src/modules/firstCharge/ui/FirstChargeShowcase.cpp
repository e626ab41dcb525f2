#include "modules/firstCharge/ui/FirstChargeShowcase.h"

#include "config/FirstChargeRow.h"
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Motions.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/item/ui/ItemGrid.h"

static constexpr const char* showcaseName = "firstChargeShow";
static constexpr float showcaseScale = 0.7f;
static constexpr Vec2 besideIcon{-74, 4};  // it is the last one of its row

static Ref<Control> makeShowcase(int itemTId) {
    auto frame = make<Control>();
    frame->setName(showcaseName);
    frame->setScale(showcaseScale);
    Ref<ItemGrid> cell = frame->add(make<ItemGrid>());
    cell->setIcon(itemTId);
    cell->onTap = [] { FirstCharge::openFirstChargeUI(); };
    frame->setContentSize(cell->getContentSize());
    frame->setAnchorPoint(0.5f, 0.5f);
    return frame;
}

// It hangs on the icon, and so goes wherever that goes.
static void onRefreshFirstChargeShow(const Event::RefreshFirstChargeShow& where) {
    auto* icon = dynamic_cast<Control*>(where.target ? where.target : BattleUIInterface::getFirstRechargeIcon());
    if (!icon) return;
    const ChargeAwards& gift = conf::first_pay_data().at(1).award;
    auto best = std::ranges::find(gift, ChargeAward::swordsPlace, &ChargeAward::best);
    bool isOffered = FirstCharge::firstChargeIconPhase() == FIRST_CHARGE_ICON_FIRST && best != gift.end();
    if (!isOffered) return icon->removeChildByName(showcaseName);
    if (icon->getChild(showcaseName)) return;
    Ref<Control> frame = icon->add(makeShowcase(best->item_id));
    frame->setPosition(icon->centerInner() + besideIcon);
    showUpAndDownAct(*frame, 4);
}

void addFirstChargeShowcase(Client& client) { client.hear(onRefreshFirstChargeShow); }
