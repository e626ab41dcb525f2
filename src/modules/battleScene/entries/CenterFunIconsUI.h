#pragma once

#include "core/base/Control.h"

namespace Event {
struct CenterFunIconClick {};
}

// A row of icons in the lower middle of the window, each under a number of its own. It keeps itself centred.
class CenterFunIconsUI : public Control {
public:
    DisplayObject* getIcon(int id) const;
    void addIcon(int id, Ref<DisplayObject> icon);  // a second one of a number is ignored
    void removeIconByID(int id);
    void clearIcons();

private:
    void layOut();
    std::vector<std::pair<int, DisplayObject*>> icons_;
};
