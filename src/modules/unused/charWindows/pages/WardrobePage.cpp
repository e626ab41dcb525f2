/*
 * Does the work that the wardrobe pages share: the grouped list, the figure, the power, the
 * sliding attribute panel and the time left. build() routes the list's callbacks to the virtual
 * methods of the derived page, which supply names and rows. That page then calls begin() once per
 * showing and the show methods whenever its choice changes.
 */
#include "modules/unused/charWindows/pages/WardrobePage.h"

#include "core/ui/Image.h"
#include "modules/master/Master.h"
#include "modules/public/PublicDefine.h"
#include "modules/unused/charWindows/ui/CharSheet.h"

#include <fmt/format.h>

static constexpr float slideOffset = 20, slideSeconds = 0.1f;
static constexpr AttDefine attributeLines[] = {ATK, DEF, MHP, HIT, AVD, CRT, STA};  // their names are texts 301 to 307

void WardrobePage::Row::showName(const std::string& name, bool isOwned) {
    constexpr Color white{255, 255, 255}, GRAY{150, 150, 150};
    txtisubitem->setString(name);
    txtisubitem->setFontColor(isOwned ? white : GRAY);
}

void WardrobePage::build() {
    struct Group : Bound {
        Child<Label> txtitem{this, "txtitem"};
        Child<DisplayObject> chosen{this, "chosen"};
        Child<Image> itemicon{this, "itemicon"};
    };
    power_ = createFightEffect(*power, {.center = true});
    figureShow_ = figure->add(createFigurePortrait());
    figureShow_->moveToCenter();
    titlelist->setCallBack([this](DisplayObject& cell, RowPlace place) {
        // Sub 0 is a group's header, drawn here; rows from 1 on belong to the derived page.
        if (place.sub > 0) return showRow(cell, place);
        Group& group = rowOf<Group>(cell);
        std::string icon = groupIcon(place.group);
        group.txtitem->setString(groupName(place.group));
        group.chosen->setVisible(place.group == titlelist->getSelectIndex());
        group.itemicon->setVisible(!icon.empty());
        if (!icon.empty()) group.itemicon->setTexture(icon);
    });
    titlelist->setTouchCallBack([this](DisplayObject&, RowPlace place, bool isOpen) { onRowTouched(place, isOpen); });
    property->onClick = [this] { toggleProperties(); };
    hideProperties->onClick = [this] { toggleProperties(); };
    // The panel starts transparent and 20 off its home, which matches arePropertiesShown_ being
    // false; the first toggle slides it in from there.
    propertyshow->setOpacity(0);
    propertyshow->setPositionXAdd(slideOffset);
}

void WardrobePage::begin(std::vector<int> groupSizes, int openGroup) {
    titlelist->setData(std::move(groupSizes), openGroup);
    // A fade still running from an earlier showing would go on changing the opacity beside the new
    // one.
    figureShow_->stopAllActions();
    figureShow_->setOpacity(0);
    figureShow_->runAction(engine::fadeIn(CHAR_INFO_UI_FIGURE_FADE_TIME));
}

void WardrobePage::showFigure(std::int64_t dressId) {
    figureShow_->updateFigure(dressId, master().attributes().armsFigure, master().attributes().wingFigure);
}

void WardrobePage::showAttributes(int heading, const std::optional<EquipAttribs>& attributes) {
    constexpr int beforeFirstName = 300;
    titlename->setString(lang(heading));
    int line = 0;
    // The position in attributeLines picks both the nodes and the name: MHP is third, so it goes
    // to txtproperty3 under text 303. Changing the order would put values under wrong names.
    for (AttDefine type : attributeLines) {
        auto value = propertyshow->getChild<Label>(fmt::format("txtproperty{}", ++line));
        // A layout with fewer lines ends the loop early.
        if (!value) break;
        propertyshow->getChild<Label>(fmt::format("title{}", line))->setString(lang(beforeFirstName + line));
        std::int64_t sum = 0;
        for (EquipAttrib one : attributes.value_or(EquipAttribs())) {
            if (one.type == type) sum = one.value;
        }
        // A known list that lacks this type gives "+0", an unknown list a bare "+".
        value->setString(attributes ? fmt::format("+{}", sum) : "+");
    }
}

void WardrobePage::showWay(const std::string& way) {
    constexpr int textWayToGet = 50338;
    txtget->setString(lang(textWayToGet) + way);
}

static std::string daysOrClock(double seconds) {
    constexpr int textDaysAndHours = 69921;
    Time::DHMS left = Time::getDHMSByTime(seconds);
    // Exactly one day still shows as a clock. A little under three days reads as 2 days and 23
    // hours.
    return seconds > secondsOfDay ? lang(textDaysAndHours, left.days, left.hours) : Time::getHMSByTime(seconds);
}

void WardrobePage::showTimeLeft(std::int64_t endTime) {
    activatetime->setVisible(endTime > 0);
    // Without the stop, a countdown begun for an earlier choice would keep writing to the label.
    if (endTime > 0) countdown(*this, *txtactivate, ServerTime{endTime}, {.text = daysOrClock});
    else stopCountdown(*txtactivate);
}

void WardrobePage::toggleProperties() {
    using namespace engine;
    arePropertiesShown_ = !arePropertiesShown_;
    // The goal is reckoned from home and not from the present place, so that quick repeated
    // toggles can't make the panel drift.
    Vec2 goal{propertyshow->home().x + (arePropertiesShown_ ? 0 : slideOffset), propertyshow->getPositionY()};
    property->setVisible(!arePropertiesShown_);
    // Shown at once, or the fade in couldn't be seen. The call at the end of the sequence hides
    // the panel again if it was closed.
    propertyshow->setVisible(true);
    propertyshow->stopAllActions();
    propertyshow->runAction(
        sequence(together(moveTo(slideSeconds, goal), fadeTo(slideSeconds, arePropertiesShown_ ? 255 : 0)),
                 call([this] { propertyshow->setVisible(arePropertiesShown_); })));
}
