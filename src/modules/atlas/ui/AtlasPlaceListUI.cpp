/*
 * Lists one place name per page of the tab; a tap dispatches the row's number and name as an
 * event, then closes the panel.
 */
#include "modules/atlas/ui/AtlasPlaceListUI.h"

#include "modules/atlas/AtlasInfo.h"

void AtlasPlaceListUI::onShow(ATLAS_TAB tab) {
    struct Place : Bound {
        Child<Control> self{this, "."};
        Child<Label> lblPlace{this, "lblPlace"};
    };
    std::vector<std::string> places;
    for (const AtlasInfo::Page& page : atlasInfo().getPageData(tab)) {
        // An empty page still gets a row, so the rows after it keep their numbers.
        places.push_back(page.empty() ? "" : shortPlaceNameOf(*page.front()));
    }
    fill(*tbList, places, [this](Place& row, const std::string& place, int number) {
        row.lblPlace->setString(place);
        onTap(*row.self, [this, place, number] {
            eventBus().dispatch(Event::AtlasRefreshPlaceList{number, place});
            closeUI();
        });
    });
}
