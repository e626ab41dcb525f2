/*
 * Draws the costume page: group 1 of the list holds lines about the whole collection, and the
 * groups after it hold one suit of costumes each. onShow() loads the suits and the worn costume,
 * asks the server for the overview if none is held, starts the list and then listens. A touch
 * changes selectId_ and isOverview_, and refreshView() redraws the page from these two and from
 * dressInfo(). Power and attributes follow isOverview_, while the figure, buttons and time left
 * follow selectId_.
 */
#include "modules/unused/charWindows/pages/DressUI.h"

#include "core/Client.h"
#include "modules/dress/Dress.h"
#include "modules/dress/DressInfo.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/public/Public.h"

#include <fmt/format.h>

static constexpr int collectionGroup = 1;
static constexpr int textCollection = 70156, textProgress = 70154, textAward = 70155;
static constexpr int textCollectionAttributes = 70152, textCostumeAttributes = 69901;

// The rows of the list's first group.
static std::vector<std::string> collectionLines() {
    // Two fixed lines come first, then one for each attribute that the table gives for the owned
    // count, so the number of rows depends on that count.
    int count = dressInfo().getHaveCount();
    std::vector<std::string> lines{lang(textProgress, count, DressInfo::getMaxCount()), lang(textAward)};
    for (auto [type, value] : conf::dressCollection(count).attrib) {
        lines.push_back(fmt::format("{} +{}", Public::getAttName(type), value));
    }
    return lines;
}

void DressUI::build() {
    constexpr int textPutOn = 70165;
    WardrobePage::build();
    undress->setString(lang(textPutOn));
    undress->onClick = [this] {
        // The request leaves only if the gate passes. Nothing is redrawn here; that waits for the
        // events that onShow() listens to.
        if (Gate().entry(ENTRY_CHAR_DRESS).checkOrSay()) network().sendMsg(CS_PUT_DRESS{selectId_});
    };
}

void DressUI::onShow() {
    suits_ = DressInfo::getDressList();
    selectId_ = DressInfo::getId();
    isOverview_ = true;
    // Without a known level the request carries 0. DressOverviewRefresh then brings showFight()
    // back to draw the answer.
    if (!dressInfo().getOverviewInfo()) network().sendMsg(CS_DRESS_OVERVIEW_INFO{dressInfo().getLevel().value_or(0)});
    std::vector<int> sizes{int(collectionLines().size())};
    // The sizes must keep the order of suits_, because suitOf() turns a group back into an index:
    // group 3 gives 3 - 1 - 1 = 1, the second suit.
    for (const DressSuitRow* suit : suits_) sizes.push_back(int(suit->dress_id_list.size()));
    begin(sizes, collectionGroup);
    refreshView();
    listen<Event::PlayerDressUpdate, Event::DressRefresh>(&DressUI::refreshView);
    listen<Event::DressFightRefresh, Event::DressOverviewRefresh>(&DressUI::showFight);
}

// ---- the list

const DressSuitRow& DressUI::suitOf(int group) const { return *suits_.at(std::size_t(group - collectionGroup - 1)); }

std::string DressUI::groupName(int group) {
    if (group == collectionGroup) return lang(textCollection);
    const DressSuitRow& suit = suitOf(group);
    return fmt::format("{}({}/{})", suit.suit_name, dressInfo().countOwned(suit), suit.dress_id_list.size());
}

std::string DressUI::groupIcon(int group) {
    // The pictures count from the first suit: group 2 takes icon_1.png.
    return group == collectionGroup ? "" : fmt::format("ui/dress/icon/icon_{}.png", group - collectionGroup);
}

void DressUI::showRow(DisplayObject& cell, RowPlace place) {
    Row& row = rowOf<Row>(cell);
    auto& itemgrid = *dynamic_cast<Control&>(cell).getChild<ItemGrid>("itemgrid");
    // Rows count from 1, as sub 0 is the group's own header.
    auto index = std::size_t(place.sub - 1);
    const DressRow* costume =
        place.group == collectionGroup ? nullptr : &conf::dress_info().at(suitOf(place.group).dress_id_list.at(index));
    const OwnedDress* owned = costume ? dressInfo().getHaveInfo(costume->id) : nullptr;
    itemgrid.setVisible(costume);
    row.subchosen->setVisible(costume && costume->id == selectId_);
    row.ondress->setVisible(costume && costume->id == DressInfo::getId());
    // The mark of a timed costume is dropped once the player owns it without an end, which endTime
    // 0 stands for.
    row.ontime->setVisible(costume && !costume->time_limit.empty() && !(owned && owned->endTime == 0));
    if (!costume) return row.showName(collectionLines().at(index), true);
    row.showName(costume->name, owned);
    itemgrid.setIcon(costume->item());
    itemgrid.shader(owned ? std::string() : Shader::SHADER_TYPE_GRAY);
}

void DressUI::onRowTouched(RowPlace place, bool isOpenGroup) {
    if (isOpenGroup) return;
    isOverview_ = place.group == collectionGroup;
    // A group's header has sub 0, which max() lifts to 1, so it chooses the suit's first costume;
    // sub 3 chooses index 2. Touching the collection group leaves selectId_ alone, and the figure
    // stays.
    if (!isOverview_) selectId_ = suitOf(place.group).dress_id_list.at(std::size_t(std::max(place.sub, 1) - 1));
    refreshView();
}

// ---- what is chosen

// The player may wear a costume that isn't in the wardrobe's table, such as a uniform.
void DressUI::refreshView() {
    const DressRow* costume = conf::dress_info().find(selectId_);
    const OwnedDress* owned = dressInfo().getHaveInfo(selectId_);
    bool isWorn = selectId_ == DressInfo::getId();
    titlelist->refreshAllItems();
    // Exactly one of these three shows. Being worn is tested first, so a worn costume counts as
    // worn even if it isn't owned.
    dress->setVisible(isWorn);
    undress->setVisible(!isWorn && owned);
    nohave->setVisible(!isWorn && !owned);
    dressname->setVisible(costume);
    if (costume) {
        dressname->setSpriteFrameByName(costume->name_res);
        dressname->setFrameSize();
    }
    showFigure(selectId_);
    showFight();
    showWay(costume ? lang(costume->get_path.id) : "");
    showTimeLeft(owned ? owned->endTime : 0);
}

static EquipAttribs asAttribs(const DressProperties& properties) {
    EquipAttribs attribs;
    for (auto [key, value] : properties) attribs.push_back({key, value});
    return attribs;
}

void DressUI::showFight() {
    if (isOverview_) {
        const auto& overview = dressInfo().getOverviewInfo();
        // Until the overview arrives, the power and attributes keep what they showed before.
        if (!overview) return;
        power_.setString(overview->power);
        return showAttributes(textCollectionAttributes, asAttribs(overview->property));
    }
    const SC_DRESS_DETAIL* detail = dressInfo().getPowerInfo(selectId_);
    power_.setString(detail ? detail->power : 0);
    // Blanked after the effect was set to 0, so that an unknown power reads as empty and not as 0.
    if (!detail) power_.label->setString("");
    showAttributes(textCostumeAttributes, detail ? std::optional(asAttribs(detail->property)) : std::nullopt);
}
