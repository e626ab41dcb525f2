#pragma once

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/ListView.h"

// Up to four things for one, each offer so many times.
class TempletUI6 : public Panel {
public:
    using Panel::Panel;
    void onShow(int activity);

protected:
    void showActivity(int activity);

private:
    struct Line;
    void showOffers(bool enters);
    void refresh() { showOffers(false); }

    int activityId_ = 0;
    Child<Image> headbg{this, "head/topbg"};
    Child<Label> rtcd{this, "head/rtcd"};
    Child<ListView> exchangelist{this, "exchangelist"};
};

// The same in the festival's window: of the exchange that the server told last, before pictures of its own.
class FestivalExchangeUI : public TempletUI6 {
public:
    using TempletUI6::TempletUI6;
    void onShow();
};
