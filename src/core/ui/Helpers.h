#pragma once
// What many screens do, in a line.
//     say(70549);                                      a text of the text table, in the middle of the screen
//     countdown(*this, *lblTime, info.endTime);        01:59:59 and on, until the screen hides
//     fill(*list, goods, [](Goods& row, const ShopRow& item, int number) { row.name->setString(item.name); });
//     if (!click.take()) return;                       at most one a second: Cooldown click{1};

#include "core/base/Panel.h"
#include "core/ui/CommonUI.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/utils/Clock.h"
#include "core/utils/Lang.h"
#include "core/utils/Time.h"

template <class... Args> void say(int text, const Args&... args) { commonUI().showCenterMsg(lang(text, args...)); }

// Shows the time left until a moment on the server's clock. A second call for a label takes the first one's place; the
// end is told once, and 0 stays. It stops when the screen hides or the label goes.
struct CountdownOptions {
    Call<std::string(double seconds)> text = Time::getHMSByTime;
    Call<void()> onEnd = {};
    int within = 0;                         // a text of the text table, with the time as its {0}
};
void countdown(Panel& screen, Label& label, ServerTime end, CountdownOptions options = {});
void countdown(Panel& screen, Label& label, double seconds, CountdownOptions options = {});     // on the client's own
void stopCountdown(Label& label);
std::string timeLeftDHM(double seconds);    // 2天06小时30分; in the last hour 30分05秒

// A grey button, which tells why when it is tapped: disable(*btnGet, [] { say(70549); });
void disable(Button& button, Call<void()> explain = {});
void enable(Button& button);

class Cooldown {
public:
    explicit Cooldown(double seconds) : seconds_(seconds) {}
    bool take();                            // false: not yet again

private:
    double seconds_;
    std::int64_t next_ = 0;                 // milliseconds on the client's clock
};

// A list with a row for each item, from the model in its layout: rows are used again, surplus ones go. Long ones come in a
// few a frame; another fill() stops the one before. Row is a struct of the nodes that it uses (Bound, core/base/Panel.h).
struct FillOptions {
    std::string model = {};                 // its name; "": the first
    int atOnce = 12;                        // made before the first frame
    bool jumpToTop = true;
    float fade = 0;                         // seconds in which a new row appears
};

template <class Row, class Item> void fill(ListView& list, std::vector<Item> items, Call<void(Row&, const Item&, int number)> show, FillOptions options = {}) {
    while (list.getItemNum() > int(items.size())) list.removeItem(true);
    auto addOne = [items = std::move(items), show, options, next = 0](ListView& list) mutable {
        if (next >= int(items.size())) return false;
        int number = ++next;
        DisplayObject* cell = list.getItem(number);
        if (!cell) {
            cell = list.insertItemModel(true, options.model).get();
            if (options.fade > 0) cell->setOpacity(0), cell->runAction(engine::fadeIn(options.fade));
        }
        show(rowOf<Row>(*cell), items[std::size_t(number - 1)], number);
        return number < int(items.size());
    };
    Call<bool(ListView&)> rest(std::move(addOne));
    bool more = true;
    for (int i = 0; i < options.atOnce && more; ++i) more = rest(list);
    list.refresh();
    if (options.jumpToTop) list.jumpToTop();
    list.frameLoad([rest, more](ListView& list) mutable {
        if (!more) return false;
        more = rest(list);
        list.refresh();
        return more;
    });
}
