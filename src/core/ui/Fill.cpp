/*
 * Fills a ListView or a TableView through a callback, and turns item numbers into lines of one or
 * more cells. Before a refill, the ids in the old lines' tap targets and the scroll position are
 * noted on the list. The new lines' ids are then compared with them, and equal content goes back
 * to its old position. A ListView gets a first batch of lines at once and the rest through
 * frameLoad, while a TableView calls the same callback for the cells that it makes.
 */
#include "core/ui/Fill.h"

#include "core/base/TapTarget.h"
#include "core/ui/ListView.h"
#include "core/ui/TableView.h"
#include "platform/base/Errors.h"

// Rounds up: 7 items in 3 columns need (7 + 2) / 3 = 3 lines, and 0 items need none. `columns`
// must be at least 1.
static int linesFor(int count, const FillOptions& options) { return (count + options.columns - 1) / options.columns; }

// Returns the function that fills a whole line, of one cell or several.
static ShowRow byLines(int count, ShowRow show, const FillOptions& options) {
    if (options.columns == 1) return show;
    return [count, show, columns = options.columns, name = std::string(options.cell)](DisplayObject& line, int at) {
        setTapTarget(line, 0);  // only the line's cells have an id
        for (int column = 1; column <= columns; ++column) {
            DisplayObject* cell = dynamic_cast<Control&>(line).getChild(name + std::to_string(column));
            if (!cell) fail("no " + name + std::to_string(column) + " in the line " + line.getName());
            int number = (at - 1) * columns + column;
            cell->setVisible(number <= count);
            if (number <= count) show(*cell, number);
        }
    };
}

static void showWhetherEmpty(DisplayObject& list, int count) {
    auto* around = dynamic_cast<Control*>(list.getParent());
    if (DisplayObject* word = around ? around->getChild(list.getName() + "Empty") : nullptr)
        word->setVisible(count == 0);
}

// ---- a list that is filled with the same things again keeps its position

struct LinesOf {
    // Lines, not items. It may be larger than the number of lines in `things`, since a TableView
    // has no nodes for the lines out of view.
    int count = 0;
    // By line and column: the id of the thing that is shown there
    std::map<std::pair<int, int>, std::int64_t> things;
};

static void gather(LinesOf& lines, DisplayObject& line, int number, const FillOptions& options) {
    for (int column = 1; column <= options.columns; ++column) {
        std::string name = options.cell + std::to_string(column);
        DisplayObject* cell = options.columns == 1 ? &line : dynamic_cast<Control&>(line).getChild(name);
        // A hidden cell is skipped, as it may still carry the id of an earlier filling.
        if (cell && cell->isVisible()) lines.things[{number, column}] = cell->ext<TapTarget>().thing;
    }
}

static LinesOf linesOf(ListView& list, int count, const FillOptions& options) {
    LinesOf lines{count};
    for (int number = 1; number <= list.getItemNum(); ++number) gather(lines, *list.getItem(number), number, options);
    return lines;
}

static LinesOf linesOf(TableView& table, int count, const FillOptions& options) {
    LinesOf lines{count};
    for (auto& line : table.getAllItems()) gather(lines, *line, TableView::getIndex(*line), options);
    return lines;
}

// The last content that wasn't empty, and the list's position then. Kept until the screen hides.
struct Seen : Counted {
    LinesOf lines;
    Vec2 at;
};
struct LastSeen {
    Ref<Seen> seen;
};

// Must run before the old lines are changed, because it reads the position as it is now. The first
// call only creates an empty record. Later calls store the old content unless it was empty: if a
// list shows A, then nothing, then A again, the third fill still finds A and its position.
static Ref<Seen> seenIn(ScrollView& view, LinesOf lines) {
    Ref<Seen>& seen = view.ext<LastSeen>().seen;
    if (!seen || seen->dead()) {
        seen = make<Seen>();
        if (Panel* screen = screenOf(view)) screen->scope().add(seen);
    } else if (lines.count > 0) {
        seen->lines = std::move(lines);
        seen->at = view.inner().getPosition();
    }
    return seen;
}

// The same means as many lines as before, and the same id at each place that is filled now; two
// swapped items already make a difference. Rows without ids all have 0 and would look equal, so at
// least one real id is required.
static bool isSame(const LinesOf& before, const LinesOf& now) {
    auto isThere = [&before](const auto& thing) {
        auto* found = findIn(before.things, thing.first);
        return found && *found == thing.second;
    };
    bool hasIds = std::ranges::any_of(now.things, [](const auto& thing) { return thing.second != 0; });
    return hasIds && now.count == before.count && std::ranges::all_of(now.things, isThere);
}

// ---- a ListView

struct Entrance {
    Ref<engine::Action> fading, sliding;
};

// A reused line may still be waiting or half faded in. Its actions are stopped and their end state
// is set, but only for what was animated; the exchange makes a second call harmless.
static void endEntrance(DisplayObject& line) {
    Entrance entrance = std::exchange(line.ext<Entrance>(), {});
    line.stopAction(entrance.fading);
    line.stopAction(entrance.sliding);
    if (entrance.fading) line.setOpacity(255);
    if (entrance.sliding) line.setPositionX(line.home().x);
}

// The line is made transparent at once, or it would be visible during `wait`. Its current x is
// taken as the goal, so the list must have been laid out before: with x = 50 and a slide of 200 it
// starts at 250. Without a fade there is no slide either.
static void startEntrance(DisplayObject& line, float wait, const FillOptions& options, bool slides) {
    using namespace engine;
    if (options.fade <= 0) return;
    line.setOpacity(0);
    line.ext<Entrance>().fading = line.runAction(sequence(delay(wait), fadeIn(options.fade)));
    if (!slides) return;
    float home = line.getPositionX();
    line.setPositionX(home + options.slide);
    auto way = progress(options.fade, home + options.slide, home, [&line](float x) { line.setPositionX(x); });
    line.ext<Entrance>().sliding = line.runAction(sequence(delay(wait), eased(Ease::sineOut, way)));
}

void fillRows(ListView& list, int count, ShowRow showRow, FillOptions options) {
    showWhetherEmpty(list, count);
    int lines = linesFor(count, options);
    Ref<Seen> seen = seenIn(list, linesOf(list, list.getItemNum(), options));
    ShowRow show = byLines(count, std::move(showRow), options);
    list.ext<ShowRow>() = show;  // keeps the data alive that it has captured: the rows' handlers may refer to it
    Skin model = list.model(options.model);
    // Otherwise the previous filling would go on adding its own rows.
    list.stopFrameLoad();
    // Lines of another model can't be reused.
    if (list.getItem(1) && list.getItem(1)->getSkin() != model) list.removeAllItems(Refresh::later);

    // Existing lines are filled at once: that costs little, and they must not show their old data.
    int first = std::min(lines, std::max({options.atOnce, list.getItemNum(), seen->lines.count}));
    // With 30 lines, atOnce = 12 and 20 existing lines, 20 are filled here and 10 later. If the
    // count is the same as last time, `first` covers all lines, so the old position can be
    // restored below.
    list.setItemNumBySkin(first, Refresh::later, model);
    for (int number = 1; number <= first && list.getItem(number); ++number) {
        endEntrance(*list.getItem(number));
        show(*list.getItem(number), number);
    }
    // `show` runs the caller's code, which may have destroyed the list.
    if (list.dead()) return;
    list.refresh();
    bool vertical = list.direction() == ScrollDirection::vertical, slides = vertical && options.slide != 0;
    // Only now do the lines carry their new ids, which `show` has set.
    bool stays = isSame(seen->lines, linesOf(list, lines, options));
    if (stays) list.setInnerPosition(seen->at);
    else if (options.jumpToTop) vertical ? list.jumpToTop() : list.setInnerPositionX(0);
    // Lines up to this one appear without an animation
    int alreadySeen = stays ? list.getItemNum() : options.jumpToTop ? 0 : seen->lines.count;
    for (int number = alreadySeen + 1; number <= list.getItemNum(); ++number) {
        startEntrance(*list.getItem(number), options.step * float(std::min(number - 1, options.atOnce)), options,
                      slides);
    }
    if (first == lines) return options.onDone();

    // The result tells whether to call again in a later frame, so waiting for a moving list also
    // returns true.
    Ref<Counted> filling = list.frameLoad([=](ListView& list) {
        // While the list moves, no row is added: a new row would stop the list
        if (list.inner().numberOfRunningActions() > 0) return true;
        Ref<DisplayObject> line = list.insertItemBySkin(model, Refresh::later);
        int number = list.getItemNum();
        show(*line, number);
        if (line->dead()) return false;
        list.refresh();
        startEntrance(*line, options.step * float(first), options, slides);
        if (number >= lines) options.onDone();
        return number < lines;
    });
    if (Panel* screen = screenOf(list)) screen->scope().add(filling);
}

// ---- a TableView

struct TableFilling {
    // Holds the listener for the end of the current filling. It is ended before the next one, so
    // that an old onDone isn't called for new content.
    Scope done;
};

void fillRows(TableView& table, int count, ShowRow show, FillOptions options) {
    showWhetherEmpty(table, count);
    Ref<Seen> seen = seenIn(table, linesOf(table, table.getDataCount(), options));
    int lines = linesFor(count, options);
    table.abortLoad(false);
    Scope& done = table.ext<TableFilling>().done;
    done.end();
    table.removeAllItem();  // the cells were made for the previous `show`
    table.setCallBack(byLines(count, std::move(show), options));
    // A table has nodes only for visible lines, so it must first stand at the old position before
    // the ids there can be compared. If they differ, the normal filling follows.
    if (seen->lines.count == lines && lines > 0) {
        table.setDataCountInPlace(lines);
        table.setInnerPosition(seen->at);
        if (isSame(seen->lines, linesOf(table, lines, options))) return options.onDone();
    }
    if (options.onDone) {
        // Registered before the data count is set, so that the event can't be missed. Ending
        // `done` may destroy this function along with `tell`, hence the copy; onDone comes last
        // because it may fill the table again.
        table.events().listen<Event::TableViewInitFinish>(done, [&done, tell = options.onDone](const auto&) {
            Call<void()> last = tell;
            done.end();
            last();
        });
    }
    if (!options.jumpToTop) return table.setDataCountInPlace(lines);
    table.jumpToItemTop(1);
    if (options.fade == 0) return table.setDataCount(lines);
    table.setLoadEffectType(LoadEffect::rightLeft);
    table.setDataCountWithEffect(lines);
}
