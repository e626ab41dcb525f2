#pragma once
// Two faint arrows at the ends of a list, each shown while a row is hidden beyond its end.

#include "core/ui/TableView.h"

inline void showScrollArrows(TableView& list, DisplayObject& up, DisplayObject& down) {
    float below = -list.inner().getPositionY();
    float above = list.inner().getContentSize().height - list.getContentSize().height - below;
    up.setVisible(above >= list.rowStep());
    down.setVisible(below >= list.rowStep());
}

inline void addScrollArrows(TableView& list, DisplayObject& up, DisplayObject& down) {
    constexpr int faint = 100;
    up.setRotation(180);
    up.setOpacity(faint);
    down.setOpacity(faint);
    list.on<Event::ScrollEvent>([&](const Event::ScrollEvent&) { showScrollArrows(list, up, down); });
    list.on<Event::TableViewInitFinish>([&](const Event::TableViewInitFinish&) { showScrollArrows(list, up, down); });
}
