/*
 * Shows the map to be used next and where its treasure lies, and sends the player there. initShow
 * redraws everything that can change and runs on opening and after changes to the treasure, the
 * bag or the activity. A tap that comes before the place is known waits in waitsToGo_ until
 * initShow finds the info.
 */
#include "modules/treasure/ui/TreasureUI.h"

#include "config/ActivityRow.h"
#include "config/SceneRow.h"
#include "core/Client.h"
#include "modules/master/Bag.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/treasure/Treasure.h"
#include "modules/treasure/TreasureLogic.h"

static constexpr int textMapsLeft = 100548, textPlace = 71107;

void TreasureUI::build() {
    const Awards& finds = conf::activity_all().at(ACTIVITY_ID::TREASURE).award_item;
    showIn({grid1.get(), grid2.get(), grid3.get(), grid4.get(), grid5.get()}, finds);
    constexpr float scales[] = {0.65f, 0.8f, 1};
    Control* maps[] = {map1.get(), map2.get(), map3.get()};
    for (std::size_t i = 0; i < std::size(maps); ++i) maps[i]->setScale(scales[i]);

    goButton->onClick = [this] {
        if (kept<TreasureInfo>().hasInfo) setOut();
        else waitsToGo_ = UserAction();
    };
    btnAdd->onClick = Treasure::getExtAdvanceTimes;
    closeButton->onClick = [this] {
        Treasure::showTreasureIcon(false);
        closeUI();
    };
}

void TreasureUI::onShow() {
    // A tap left over from an earlier showing must not send the player off now.
    waitsToGo_.reset();
    listen<Event::TreasureDataChangeHandler, Event::BagRefresh, Event::ActivityDataRefresh>(&TreasureUI::initShow);
    if (!kept<TreasureInfo>().hasInfo) network().sendMsg(CS_DIG_TREASURE_INFO{});
    initShow();
}

void TreasureUI::initShow() {
    bool hasMap = Treasure::getTreasureTimes() > 0;
    leftmap->setString(lang(textMapsLeft, Treasure::getTreasureTimes()));
    leftmap->setVisible(hasMap);
    goButton->setVisible(hasMap);
    showBestMap();
    showPlace();
    int multiple = Treasure::getAwardMultiple();
    doubleFlag->setVisible(multiple == 2);
    fourFlag->setVisible(multiple == 4);
    if (!waitsToGo_ || !kept<TreasureInfo>().hasInfo) return;
    // Empties waitsToGo_ before going on, so that a further refresh can't set out a second time
    // for the same tap.
    std::exchange(waitsToGo_, {})->goOn([this] { setOut(); });
}

void TreasureUI::setOut() {
    // Once the player has agreed to dig anyway, he isn't asked again. Otherwise goDigging runs
    // only from the question.
    if (kept<TreasureInfo>().digsAnyway) Treasure::goDigging();
    else askWhetherAnyway(Treasure::goDigging);
}

// The best map is used next. The lower kinds are shown beside it.
void TreasureUI::showBestMap() {
    float mapsMargin = title->getPositionX();
    int best = Treasure::getBestMap(), tier = best == TreasureDefine::TREASURE_ITEMID_3   ? 3
                                              : best == TreasureDefine::TREASURE_ITEMID_2 ? 2
                                                                                          : 1;
    Control* maps[] = {map1.get(), map2.get(), map3.get()};
    DisplayObject* titles[] = {primary.get(), middle.get(), high.get()};
    // the maps' x, by how many are shown
    constexpr float places[3][3] = {{452}, {360, 540}, {270, 420, 620}};
    for (int i = 0; i < 3; ++i) {
        bool isNext = i + 1 == tier;
        // The row is picked by the best tier. With tier 2, the first map stands at 360 and the
        // second at 540, each plus the title's x, and the third is hidden.
        maps[i]->setPositionX(places[tier - 1][i] + mapsMargin);
        maps[i]->setVisible(i < tier);
        maps[i]->getChild("open")->setVisible(!isNext);
        maps[i]->getChild("close")->setVisible(isNext);
        titles[i]->setVisible(isNext);
    }
}

void TreasureUI::showPlace() {
    const TreasureInfo& spot = kept<TreasureInfo>();
    const SceneRow* map = conf::scene().find(spot.mapId);
    bool isKnown = spot.hasInfo && map && Treasure::getTreasureTimes() > 0;
    // Question marks stand in for the place until it is known, and also when no map is left.
    desctxt->setString(isKnown ? lang(textPlace, map->name, spot.posx, spot.posy) : lang(textPlace, "?", "?", "?"));
}
