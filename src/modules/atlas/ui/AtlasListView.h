#pragma once

#include "core/ui/Helpers.h"
#include "modules/atlas/AtlasInfo.h"

// One page of the atlas as a strip of large cards.
class AtlasListView : public Panel {
public:
    using Panel::Panel;
    void onShow(int tabId, int page);
    void updateShow(int tabId = 0, int page = 0);  // 0: no change
    unsigned uiEffect() override { return kGray; }

private:
    struct Entry;

    void build() override;
    void onHide() override { isFirstShow_ = true; }
    void rebuild();
    void refresh();
    void showEntry(Entry& entry, const AtlasRow& row);
    void showMonster(Entry& entry, const AtlasRow& row);
    void goToMonster(const AtlasRow& row);

    Child<Label> title{this, "title"};
    Child<ListView> itemscon{this, "itemscon"};
    int tab_ = YeWai, page_ = 1;
    bool isFirstShow_ = true;
    std::vector<const AtlasRow*> cards_;  // in the order of the strip
};
