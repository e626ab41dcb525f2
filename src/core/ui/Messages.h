#pragma once
// Short messages that appear, move up and disappear. CommonUI::showCenterMsg() is for the results of the player's own
// actions.

#include "core/Kept.h"
#include "core/base/Control.h"

class Label;

// A gain or loss: "绑元 +65", "荣誉 -500". Messages that differ only in the number after "+", "×" or " -" are added up.
void showMsg(const std::string& markup);
void forgetMsgs();  // drops waiting and visible ones
void showMsgOnNode(const std::string& text, DisplayObject& node);
void showPowerUp(DisplayObject& node, std::int64_t rise);       // shows "+120" beside the node
void createFlyAddNumAction(Label& label, std::int64_t number);  // shows "+120" above the label
// Shows a result as a painted word, such as "strengthOK"
void artWordScaleInEffect(DisplayObject& node, std::string_view word);

// How messages in one place are shown: the newest at the bottom, earlier ones pushed up.
struct MessageOptions {
    Vec2 at;  // the middle of the newest message
    float seconds = 1.6f;
    std::size_t max = 5;
    float height = 44;
    bool isLeft = false;  // true: `at` is the message's left end
};
Control& showLine(Control& layer, std::vector<WeakRef<Control>>& shown, Ref<DisplayObject> text, std::string name,
                  const MessageOptions&);

// Keeps messages from covering this node, and moves those that do.
void keepClearOf(DisplayObject& obstacle);

// The visible messages of showCenterMsg(). A pop-up that they would cover can wait until isRead(), and then clear()
// them.
struct CenterLines {
    std::vector<WeakRef<Control>> shown;
    double newestAt = 0;  // in timers().now()

    bool isRead() const;
    void clear();
};
inline CenterLines& centerLines() { return kept<CenterLines>(); }
