/*
 * Lists the events with missed experience and sells it back, one by one or all together. Both ways
 * go through ask(), which shows the price, and on consent checks the gold, notes the purchase in
 * awaited_ and sends the request. The answer is recognised in onRetrievalChange() by the new data:
 * a purchase has succeeded if its price is gone. Event 0 means all events throughout.
 */
#include "modules/swordpool/ui/SPFindBackUI.h"

#include "core/dialogs/TipsUI.h"
#include "core/net/Network.h"
#include "core/ui/Rt.h"
#include "core/utils/SharedTexts.h"
#include "modules/master/Master.h"

struct SPFindBackUI::Cell : Bound {
    Child<Button> button{this, "."};
    Child<Label> itemtxt{this, "itemtxt"}, statustxt{this, "statustxt"};
};

void SPFindBackUI::build() {
    constexpr int textNothing = 70545;
    findback->onClick = [this] {
        // Read at the tap, so the question names the current amounts.
        const SC_ROMO_RETRIEVE_DATA& all = kept<SwordPoolInfo>().retrieval;
        ask(0, all.retrieveExp, all.money);
    };
    findback->onDisableClick = [](Button&) { refuse(textNothing); };
}

void SPFindBackUI::onShow() {
    // A purchase from an earlier opening is no longer reported.
    awaited_ = {};
    listen<Event::PoolRetrievalChange>(&SPFindBackUI::onRetrievalChange);
    updateShow();
}

void SPFindBackUI::updateShow() {
    constexpr int textPoolExp = 70514, textTimes = 70543;
    const SC_ROMO_RETRIEVE_DATA& all = kept<SwordPoolInfo>().retrieval;
    findbacktxt->setString(lang(textPoolExp, all.retrieveExp));
    findback->setState(all.retrieveExp > 0 ? Button::UI_BUTTON_NORMAL : Button::UI_BUTTON_DISABLE);
    // A copy, as the events without missed times are removed from it, while the kept data must
    // stay whole.
    std::vector<PoolRetrieval> missed = all.list;
    std::erase_if(missed, [](const PoolRetrieval& one) { return one.times <= 0; });
    empty->setVisible(missed.empty());
    fill(*list, missed, [this](Cell& cell, const PoolRetrieval& one, int) {
        const PoolEventRow* row = conf::romo_retrieve().find(one.eventId);
        cell.itemtxt->setString(row ? row->name : "");
        cell.statustxt->setString(lang(textTimes, one.times, one.exp));
        cell.statustxt->setColor(Color::GREEN);
        // Captures the entry by value, because the list it comes from ends with this method.
        cell.button->onClick = [this, one] { ask(one.eventId, one.exp, one.money); };
    }, {.jumpToTop = false, .columns = 2});
}

static std::int64_t priceOf(int eventId) {
    const SC_ROMO_RETRIEVE_DATA& missed = kept<SwordPoolInfo>().retrieval;
    if (eventId == 0) return missed.money;
    auto* one = findIn(missed.list, eventId, &PoolRetrieval::eventId);
    // An event that is no longer listed costs 0, which onRetrievalChange() takes as bought back.
    return one ? one->money : 0;
}

void SPFindBackUI::ask(int eventId, std::int64_t exp, std::int64_t money) {
    constexpr int textQuestion = 130800, textTitle = 130801;
    auto retrieve = [this, eventId, exp, money] {
        if (!master().checkGold(money)) return;
        // Noted only after the gold check, so that a refused purchase can't be reported as done.
        awaited_ = Awaited{eventId, exp};
        network().sendMsg(CS_ROMO_RETRIEVE{eventId});
    };
    showTips(scope(), {.text = richLang(textQuestion, rt::price("gold", money), exp), .validWhileSame = [eventId] {
        return priceOf(eventId);
    }, .title = lang(textTitle), .confirm = retrieve, .yes = lang(texts::ok)});
}

// The list also arrives without a purchase. An event that is still in it wasn't bought back.
void SPFindBackUI::onRetrievalChange() {
    constexpr int textRetrieved = 70558;
    // Taking the note out lets one purchase be reported only once, however often the list arrives.
    std::optional<Awaited> done = std::exchange(awaited_, {});
    if (done && priceOf(done->eventId) > 0) done = {};
    if (done) say(textRetrieved, done->exp);
    // After buying everything, the lines stay and are marked instead of being filled anew.
    if (done && done->eventId == 0) greyAll();
    else updateShow();
}

void SPFindBackUI::greyAll() {
    constexpr int textMadeUp = 70557, textPoolExp = 70514;
    constexpr Color grey{200, 200, 200};
    for (const Ref<DisplayObject>& line : list->getItems()) {
        // The list is filled in two columns, so each line holds up to two cells.
        for (const char* place : {"cell1", "cell2"}) {
            Cell& cell = rowOf<Cell>(*static_cast<Control&>(*line).getChild(place));
            cell.statustxt->setString(lang(textMadeUp));
            cell.statustxt->setColor(grey);
            // The old handler would ask again with the amounts from before the purchase.
            cell.button->onClick = {};
        }
    }
    findbacktxt->setString(lang(textPoolExp, 0));
    findback->setState(Button::UI_BUTTON_DISABLE);
}
