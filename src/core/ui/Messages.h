#pragma once
// Lines that appear, rise and go by themselves. showCenterMsg() of CommonUI is the one for what went wrong or well.

#include "core/Kept.h"
#include "core/base/Control.h"

class Label;

// What was gained: "绑元 +65". Those that end in the same "+" or "×" and a number are added up.
void showMsg(const std::string& markup);
void forgetMsgs();  // those that wait for their turn
void showMsgOnNode(const std::string& text, DisplayObject& node);
void showPowerUp(DisplayObject& node, std::int64_t rise);               // "+120" beside it
void createFlyAddNumAction(Label& label, std::int64_t number);          // the same, up from a number that has grown
void artWordScaleInEffect(DisplayObject& node, std::string_view word);  // a result as a painted word: "strengthOK"

// Lines in one place: the newest at the bottom, earlier ones pushed up.
struct MessageLines {
    Vec2 at;  // of the newest one's middle
    float seconds = 1.6f;
    std::size_t max = 5;
    float height = 44;
    bool isLeft = false;  // `at` is the left end
};
Control& showLine(Control& layer, std::vector<WeakRef<Control>>& shown, Ref<DisplayObject> text, std::string name,
                  const MessageLines&);

// Somebody who speaks, a card or a question: messages keep clear of it, those that are there already, too.
void keepClearOf(DisplayObject& standing);

// Those of showCenterMsg(). What comes by itself and would lie under them may let the newest be read, and clear them.
struct CenterLines {
    std::vector<WeakRef<Control>> shown;
    double newestAt = 0;  // on the stage's clock

    bool isRead() const;
    void clear();
};
inline CenterLines& centerLines() { return kept<CenterLines>(); }
