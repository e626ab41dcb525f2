/*
 * Lists the exchanges of one activity and sends the chosen one to the server. Both onShow methods
 * lead to showActivity, which keeps the activity's id, starts the countdown, draws the rows and
 * then listens for changes. A change of the remaining times or of the bag runs showOffers again,
 * which looks the record up afresh by the kept id.
 */
#include "modules/operateActivity/ui/TempletUI6.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/base/Shader.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/item/Item.h"
#include "modules/item/Needed.h"
#include "modules/item/ui/ExchangeRow.h"
#include "modules/master/Bag.h"
#include "modules/operateActivity/ui/ActivityPage.h"

static constexpr int textExchange = 6170, textLeft = 69904, textNoneLeft = 71660, textLacking = 49001;

struct TempletUI6::Line : ExchangeRow {
    Line() : ExchangeRow({.source = "input", .target = "output"}) {}
    Child<Label> txtname{this, "txtname"}, txtmax{this, "txtmax"};
    Child<Button> exchange{this, "exchange"};

    void show(const ExchangeGroup& group, int activity);
};

void FestivalExchangeUI::onShow() { showActivity(festivals().activityId("EXCHANGE")); }

void TempletUI6::onShow(int activity) {
    const OperateActivityRecord* record = operateActivityInfo().getActivityData(activity);
    // Without a record only the picture is skipped here; showActivity makes its own check.
    if (record) showServersPicture(*headbg, record->uiDesc.main_back_image);
    showActivity(activity);
}

void TempletUI6::showActivity(int activity) {
    activityId_ = activity;
    const OperateActivityRecord* record = operateActivityInfo().getActivityData(activity);
    // Without a record no listener is added either, so a later update doesn't fill the page.
    if (!record) return;
    bool isOpen = record->cnf.status == ACTIVITY_STATUS_OPEN;
    showActivityTime(*this, *rtcd, isOpen ? record->cnf.end_time : record->cnf.show_end_time, activityTimeText(),
                     activityOverText());
    showOffers(true);
    listen<Event::OperateActivityUpdateRemainTimes, Event::BagRefresh>(&TempletUI6::refresh);
}

void TempletUI6::showOffers(bool enters) {
    const OperateActivityRecord* record = operateActivityInfo().getActivityData(activityId_);
    if (!record) return;
    constexpr float fadeSeconds = 0.2f, secondsBetween = 0.05f;
    // On entry the list starts at the top and its rows fade in. A refresh does neither, so the
    // player keeps his place.
    fill(*exchangelist, record->itemGroup, [activity = activityId_](Line& line, const ExchangeGroup& group, int) {
        line.show(group, activity);
    }, {.jumpToTop = enters, .fade = enters ? fadeSeconds : 0, .step = enters ? secondsBetween : 0});
}

void TempletUI6::Line::show(const ExchangeGroup& group, int activity) {
    // The first reason wins: with nothing still needed and remainTimes at 0, the refusal is
    // textHasIt. 0 means that no reason was found here.
    int refusal = Item::stillNeeded(group.target.itemTId) == 0 ? Item::textHasIt
                  : group.remainTimes <= 0                     ? textNoneLeft
                                                               : 0;
    // If whyNot runs although refusal is 0, it says textLacking.
    ExchangeRow::show({.id = group.target.itemTId,
                       .sources = group.source,
                       .target = group.target,
                       .isAllowed = !refusal,
                       .take = [=] { network().sendMsg(CS_EXCHANGE_ACTIVITY_6{activity, group.target.itemTId}); },
                       .whyNot = [refusal] { refuse(refusal ? refusal : textLacking); }});
    exchange->setString(lang(textExchange));
    const ItemRow* target = conf::item_data().find(group.target.itemTId);
    txtname->setString(target ? target->name : "");
    txtname->setFontColor(qualityOf(Item::getItemColor(group.target.itemTId, group.target.step)).color);
    txtmax->setString(lang(textLeft, group.remainTimes));
    // Only a refusal greys the row, lacking items don't. The other branch removes the grey of an
    // earlier refresh.
    all->setEffect(refusal ? Shader::SHADER_EFFECT_TYPE_GRAY : Shader::SHADER_EFFECT_TYPE_NONE);
}
