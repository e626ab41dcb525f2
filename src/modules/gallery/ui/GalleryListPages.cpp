/*
 * Builds three pages around lists of different kinds: a ranking of ten thousand rows, daily awards
 * that move into a bag, and items grouped by kind. Each page keeps its own data and redraws the
 * lists from it, so a click first changes the data and then asks for a refresh. The lists number
 * their rows from 1, while the vectors behind them count from 0, hence the many "number - 1". The
 * item pages share one small cell that shows an icon.
 */
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/ui/Fill.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"
#include "core/ui/TableView.h"
#include "core/ui/TableView2.h"
#include "modules/gallery/ui/GalleryListsUI.h"
#include "modules/item/Item.h"
#include "modules/item/ui/ItemGrid.h"

namespace {

struct Thing : Bound {
    Child<ItemGrid> thing{this, "thing"};
};
// The row number is unused, but fill() passes it. An id of 0 stands for an empty place in the bag.
void showThing(Thing& row, int itemTId, int) { row.thing->setIcon(itemTId); }

// A ranking whose rows are computed from their number, so nothing is stored for the ten thousand
// players.
class RankPage : public Panel {
public:
    using Panel::Panel;

    void onShow() {
        table->setDataCountWithEffect(players);
        // Keeps the choice of the last showing and fills the panel's own line, which no table
        // callback does.
        choose(chosen_);
    }

private:
    static constexpr int players = 10000, mine = 4862;

    // The part that a table row and the panel itself have in common. The medal and the mark belong
    // to Row alone, so the panel needs no such children.
    struct PlayerLine : Bound {
        Child<Image> head{this, "head"};
        Child<Label> rank{this, "rank"}, name{this, "name"}, guild{this, "guild"}, power{this, "power"};

        // Everything follows from the number, which must be at least 1, so a row looks the same
        // each time it is drawn. Player 1 gets the first head, guild 1 * 3 % 7 = 3 and power
        // 86420137 / 9 = 9602237; player 10000 gets 8635. The power never rises from one rank to
        // the next.
        void show(int number) {
            static constexpr const char* heads[] = {"icon.hero", "icon.mask", "icon.helmet", "icon.crown", "icon.fan"};
            static constexpr const char* guilds[] = {"听雨楼", "凌霄阁",   "烟雨江南", "天机营",
                                                     "醉仙居", "问剑山庄", "桃花坞"};
            head->setSpriteFrameByName(heads[std::size_t(number - 1) % std::size(heads)]);
            rank->setString(std::to_string(number));
            name->setString(sampleName(number));
            guild->setString(guilds[std::size_t(number) * 3 % std::size(guilds)]);
            power->setString(std::to_string(86'420'137 / (number + 8)));
        }
    };
    struct Row : PlayerLine {
        Child<Image> medal{this, "medal"};
        Child<DisplayObject> chosen{this, "chosen"};
        bool listens = false;
    };

    void build() override {
        table->setLoadEffectType(LoadEffect::rightLeft);
        table->setCallBack([this](DisplayObject& cell, int number) { showRow(cell, number); });
        table->on<Event::TableViewInitFinish>([this](const auto&) {
            // Counts the cells the table has made, not its rows.
            cells->setString("一万行，只用了 " + std::to_string(table->getAllItems().size()) + " 个格子");
        });
        for (auto [button, rank] : {std::pair{btnFirst.get(), 1}, {btnMine.get(), mine}, {btnLast.get(), players}}) {
            // The lambda outlives the loop's turn, so it holds its own copy of the rank.
            button->onClick = [this, rank = rank] {
                table->jumpToItemTop(rank);
                choose(rank);
            };
        }
    }

    // A cell serves different rows in turn, so each call must set both visible and hidden states,
    // or marks of the former row would stay. Ranks 1 to 3 show a medal, from 4 on the number
    // appears.
    void showRow(DisplayObject& cell, int number) {
        static constexpr const char* medals[] = {"qk.img.rank01", "qk.img.rank02", "qk.img.rank03"};
        Row& row = rowOf<Row>(cell);
        row.show(number);
        row.chosen->setVisible(number == chosen_);
        row.rank->setVisible(number > 3);
        row.medal->setVisible(number <= 3);
        if (number <= 3) row.medal->setSpriteFrameByName(medals[number - 1]);
        // The cell keeps its Row, so this flag makes sure that the click is bound once and not
        // again at each redraw.
        if (row.listens) return;
        row.listens = true;
        // The index is asked for at the click; a captured number would still name the row that the
        // cell showed first.
        bindClickEvent(cell, [this, &cell](const TouchRecord&) { choose(TableView::getIndex(cell)); });
    }

    void choose(int number) {
        // chosen_ changes before the refresh, so the old row is redrawn without its mark.
        table->refreshItemByIndex(std::exchange(chosen_, number));
        table->refreshItemByIndex(number);
        // The panel has children named like those of a row, so the same code fills its own line.
        rowOf<PlayerLine>(*this).show(number);
    }

    Child<TableView> table{this, "table"};
    Child<Label> cells{this, "cells"};
    Child<Button> btnFirst{this, "btnFirst"}, btnMine{this, "btnMine"}, btnLast{this, "btnLast"};
    int chosen_ = 1;
};

class AwardPage : public Panel {
public:
    using Panel::Panel;
    void onShow() { startAgain(); }

private:
    static constexpr int days = 30, bagPlaces = 20;

    // The day is stored because it differs from the row number once an earlier award is taken.
    struct DayAwards {
        int day;
        std::vector<int> things;
    };
    struct Row : Bound {
        Child<Label> day{this, "day"}, count{this, "count"};
        Child<ListView> strip{this, "strip"};
        Child<Button> btnGet{this, "btnGet"};
    };

    // Picks every seventh item and wraps at the end of the table, which must not be empty. With
    // 100 items, first 8 and count 3 give rows 56, 63 and 70.
    static std::vector<int> someThings(int first, int count) {
        const auto& all = conf::item_data().rows();
        std::vector<int> things;
        for (int i = first; i < first + count; ++i) things.push_back(all[std::size_t(i) * 7 % all.size()].id);
        return things;
    }

    void build() override {
        btnAgain->onClick = [this] { startAgain(); };
    }

    void startAgain() {
        awards_.clear();
        // The count lies between 3 and 8: day 1 gets 8 - 5 = 3 things, day 6 gets 8 - 30 % 6 = 8.
        for (int day = 1; day <= days; ++day) awards_.push_back({day, someThings(day * 8, 8 - day * 5 % 6)});
        owned_ = someThings(0, 6);
        refresh({.atOnce = 5, .fade = 0.25f, .step = 0.06f, .slide = 160});
    }

    void take(int number) {
        const std::vector<int>& things = awards_[std::size_t(number - 1)].things;
        // things refers into awards_, so it must be copied before the erase below. The new things
        // go to the front of the bag.
        owned_.insert(owned_.begin(), things.begin(), things.end());
        awards_.erase(awards_.begin() + number - 1);
        // The later awards have moved up by one, so every button needs its new number. The list
        // stays where it was scrolled.
        refresh({.jumpToTop = false});
    }

    void refresh(FillOptions options) {
        fill(*list, awards_, [this](Row& row, const DayAwards& award, int number) {
            row.day->setString("第" + std::to_string(award.day) + "天");
            row.count->setString("共 " + std::to_string(award.things.size()) + " 件");
            row.btnGet->onClick = [this, number] { take(number); };
            row.strip->setDirectionHorizontal();
            row.strip->setBounceIfItFits(false);
            fill<Thing>(*row.strip, award.things, showThing);
        }, std::move(options));
        empty->setVisible(awards_.empty());

        title->setString("行囊（" + std::to_string(owned_.size()) + "）");
        std::vector<int> places = owned_;  // followed by empty places, which fill the last row and the visible area
        // Rounds up to whole rows of four, with at least 20 places: 6 things give 20 places, 21
        // give 24. The added places hold 0, and the title above counts only real things.
        places.resize(std::max<std::size_t>(bagPlaces, (places.size() + 3) / 4 * 4));
        fill<Thing>(*bag, std::move(places), showThing, {.columns = 4});
    }

    Child<ListView> list{this, "list"};
    Child<TableView> bag{this, "bag"};
    Child<Label> title{this, "title"}, empty{this, "empty"};
    Child<Button> btnAgain{this, "btnAgain"};
    std::vector<DayAwards> awards_;
    std::vector<int> owned_;
};

// Shows items under their kinds, with details of the chosen one. build() must have filled groups_
// before onShow() reads it.
class GroupPage : public Panel {
public:
    using Panel::Panel;

    void onShow() {
        std::vector<int> counts;
        for (const Group& group : groups_) counts.push_back(int(group.items.size()));
        table->setData(std::move(counts), 2);
        // Needs at least two groups; each group has an item, as build() creates one only for an
        // item it then adds.
        choose(2, 1);
    }

private:
    struct Group {
        std::string kind;
        std::vector<int> items;
    };
    struct GroupRow : Bound {
        Child<Label> name{this, "name"}, count{this, "count"};
        Child<DisplayObject> arrow{this, "arrow"};
    };
    struct ItemLine : Bound {
        Child<Label> name{this, "name"};
        Child<Image> icon{this, "icon"};
        Child<DisplayObject> chosen{this, "chosen"};
    };

    const Group& group(int number) const { return groups_[std::size_t(number - 1)]; }

    void build() override {
        for (const ItemRow& item : conf::item_data().rows()) {
            if (item.itemkind.empty()) continue;
            auto* known = findIn(groups_, item.itemkind, &Group::kind);
            (known ? *known : groups_.emplace_back(item.itemkind)).items.push_back(item.id);
        }
        // The largest kinds come first, and equal ones keep the order of the item table. Row
        // numbers point into this order, so it must not change afterwards.
        std::ranges::stable_sort(groups_, std::greater(), [](const Group& group) { return group.items.size(); });
        text->setVerticalSpace(8);
        table->setCallBack([this](DisplayObject& cell, RowPlace at) {
            // A sub of 0 means the heading of a group; items count from 1.
            at.sub ? showItem(rowOf<ItemLine>(cell), at) : showGroup(rowOf<GroupRow>(cell), at.group);
        });
        table->setTouchCallBack([this](DisplayObject&, RowPlace at, bool isOpenGroup) {
            // A touch on a heading has sub 0, which becomes 1 and so chooses the group's first
            // item.
            if (!isOpenGroup) choose(at.group, std::max(1, at.sub));
        });
    }

    void showGroup(GroupRow& row, int number) {
        row.name->setString(group(number).kind);
        row.count->setString(std::to_string(group(number).items.size()) + " 种");
        row.arrow->setRotation(number == table->getSelectIndex() ? 90 : 0);
    }

    void showItem(ItemLine& row, RowPlace at) {
        int itemTId = group(at.group).items[std::size_t(at.sub - 1)];
        row.icon->setTexture(Item::getItemIcon(itemTId));
        row.name->setString(Item::getItemName(itemTId));
        row.name->setFontColor(Item::getQualityStyle(itemTId).color);
        row.chosen->setVisible(itemTId == chosen_);
    }

    void choose(int number, int sub) {
        chosen_ = group(number).items[std::size_t(sub - 1)];
        // Comes after the change of chosen_, because the rows compare with it to show or hide
        // their marks. It also turns the arrows of the headings.
        table->refreshAllItems();
        const ItemRow& item = conf::item_data().at(chosen_);
        thing->setIcon(chosen_);
        name->setString(item.name);
        name->setFontColor(Item::getQualityStyle(chosen_).ink);
        kind->setString(item.itemkind);
        text->setString(item.itemdes + "<br/>" + getColorTxt({0xa8, 0x48, 0x0e}, "每格可放 ") +
                        std::to_string(item.maxnum) + " 件");
        fill<Thing>(*others, group(number).items, showThing, {.columns = 6});
    }

    Child<TableView2> table{this, "table"};
    Child<ItemGrid> thing{this, "thing"};
    Child<Label> name{this, "name"}, kind{this, "kind"};
    Child<RichText> text{this, "text"};
    Child<ListView> others{this, "others"};
    std::vector<Group> groups_;
    int chosen_ = 0;
};

}

// These functions are the only way in from outside, as the page classes stay local to this file.
PageKind galleryRankPage() { return pageKind<RankPage>("gallery/GalleryRankPageSkin"); }
PageKind galleryAwardPage() { return pageKind<AwardPage>("gallery/GalleryAwardPageSkin"); }
PageKind galleryGroupPage() { return pageKind<GroupPage>("gallery/GalleryGroupPageSkin"); }
