#pragma once

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/RichText.h"
#include "modules/playHall/PlayHall.h"

// A small card over the world that leads the player somewhere.
class ActivityNotice : public Panel {
public:
    using Panel::Panel;

protected:
    void build() override;
    void present(int picture, const std::string& title);  // playhallicon_<picture>

    Child<Button> btnGo{this, "ui/goto"}, btnClose{this, "ui/close"};

private:
    Child<Image> icon{this, "ui/icon"};
    Child<RichText> txttitle{this, "ui/txttitle"};
};

// Announces the activities that have opened, the latest first. After a tap or an activity's end, the next one is shown.
// If the player ignores one, the others aren't shown: after a login there may be five.
class ActivityOpenUI : public ActivityNotice {
public:
    using ActivityNotice::ActivityNotice;
    void onShow(int activity, ActivityState state);
    void onBackKey() override { closeUI(); }
    const std::vector<int>& activities() const { return activityList; }

private:
    void build() override;
    void refreshUI(const Event::ActivityNoticeRefresh& news);
    void dismiss(int activity);

    std::vector<int> activityList;  // the last one is shown
};
