#pragma once

#include "core/base/Panel.h"
#include "core/ui/RichText.h"
#include "core/ui/ScrollView.h"

// The server's notice. Opening the page marks it as seen.
class GameNoticeUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    Child<ScrollView> view{this, "content"};
    Child<DisplayObject> nothing{this, "nothing"};
    Child<RichText> text{this, "content/inner/content"};
};
