/*
 * Fills a list with one row for each entry of the adventure city table, showing its title, its
 * final award and its cities from left to right. onShow passes pointers to the table's rows to the
 * list, and showLine fills each list row. The cities are built from the skin of a hidden model
 * node inside the row.
 */
#include "modules/mijingexplore/ui/MijingLineUI.h"

#include "core/ui/Image.h"
#include "core/ui/Pieces.h"
#include "core/utils/Lang.h"
#include "modules/item/Item.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mijingexplore/MijingExploreInfo.h"

#include <fmt/format.h>

struct MijingLineUI::Line : Bound {
    Child<Label> txttitle{this, "txttitle"}, txtfinalbox{this, "txtfinalbox"};
    Child<Control> citys{this, "citys"}, citymode{this, "citys/citymode"};
    Child<ItemGrid> award{this, "com.img.goods2"};
};

void MijingLineUI::onShow() {
    constexpr int textIntro = 71358;
    txttopintro->setString(lang(textIntro));
    std::vector<const AdventureCityRow*> lines;
    for (const AdventureCityRow& row : conf::adventure_city_config().rows()) lines.push_back(&row);
    fill(*list, lines, [this](Line& row, const AdventureCityRow* const& line, int) { showLine(row, *line); });
}

void MijingLineUI::showLine(Line& row, const AdventureCityRow& line) {
    constexpr float room = 550;
    const Award* award = firstAwardOf(line.final_award);
    row.citymode->setVisible(false);
    // Cities from an earlier fill of this row are removed, but the model stays, because the new
    // ones take its skin.
    row.citys->eachChild([&](DisplayObject& one) {
        if (&one != row.citymode.get()) one.removeFromParent();
    });
    row.txttitle->setString(line.title);
    if (award) {
        row.award->show(*award);
        Item::showName(*row.txttitle, award->itemTId, line.title);
        Item::showName(*row.txtfinalbox, award->itemTId);
    }
    // The cities share the room evenly: five stages give a step of 110, so they stand at 0, 110,
    // 220, 330 and 440. The minimum of 1 avoids a division by zero for a line without stages.
    float step = room / float(std::max<std::size_t>(1, line.stage.size()));
    for (std::size_t i = 0; i < line.stage.size(); ++i) {
        auto node = createUIWithSkin(row.citymode->getSkin(), "city" + std::to_string(i + 1));
        row.citys->addChild(node);
        node->setVisible(true);
        node->setPositionX(step * float(i));
        auto& city = dynamic_cast<Control&>(*node);
        city.find<Image>("cityimg")->setTextureAsync(fmt::format("ui/mijingexplore/cityimg{}.png", line.stage[i]));
        // A stage is an id in the same table as the lines; without a row there, the name stays
        // empty.
        const AdventureCityRow* named = conf::adventure_city_config().find(line.stage[i]);
        city.find<Label>("txtcityname")->setString(named ? named->cityname : "");
        DisplayObject& arrow = city.need("arrow");
        // Centres the arrow in the gap before the next city. With a step of 110, a city 80 wide
        // and an arrow 20 wide, it starts at 85, and the gap from 80 to 110 has its middle at 95.
        // The last city shows no arrow.
        arrow.setPositionX((step + city.getContentSize().width - arrow.getContentSize().width) / 2);
        arrow.setVisible(i + 1 < line.stage.size());
    }
}
