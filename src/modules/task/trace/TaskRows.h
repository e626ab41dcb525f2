#pragma once
// The parts of the quest panel: its rows, and the card that replaces them during the first chapters.

#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"

#include <variant>

enum class TraceOffer { firstCharge, monsterOnHook, dropItemCheck };  // rows below the quests
using TraceEntry = std::variant<int, TraceOffer>;                     // a quest's id, or an offer

std::vector<TraceEntry> traceEntries();
void followTraceEntry(TraceEntry entry);  // does the same as a tap on the entry

struct TraceRow : Bound {
    Child<Label> lblSign{this, "lblSign"};
    Child<RichText> namelabel{this, "namelabel"}, contentlabel{this, "contentlabel"};
    Child<DisplayObject> tasklistbgnormal{this, "tasklistbgnormal"}, tasklistbgdown{this, "tasklistbgdown"};
    Child<DisplayObject> gift{this, "gift"}, mainTaskEffect{this, "mainTaskEffect"};
    Child<ItemGrid> grid{this, "grid"};
    Child<Control> pool{this, "pool"};
    Control* node = nullptr;
    TraceEntry entry;

    void show(Control& row, TraceEntry shown);
    void showPressed(bool pressed);
    bool waitsForLevel() const;

private:
    void showQuest(int taskId);
    void showOffer(TraceOffer offer);
    void showTexts(const std::string& name, const std::string& goal);
};

struct ChapterCard : Bound {
    Child<Label> pgtxt{this, "pgtxt"};
    Child<Progress> taskchapter{this, "taskchapter"};
    Child<RichText> rtDesctxt{this, "desInfo/rtDesctxt"}, contenttxt{this, "contenttxt"};
    Child<ItemGrid> good1{this, "goods/good1"}, good2{this, "goods/good2"};

    void show(int taskId);
};
