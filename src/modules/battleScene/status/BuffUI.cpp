/*
 * Turns buff data into icons and texts, and lists the player's buffs in a window. Opening it or a
 * BuffRefresh fills the rows anew: a row keeps a copy of its buff, writes the description and then
 * grows to fit it. Between refreshes a timer rewrites just the descriptions once a second, so that
 * the time left counts down. getBuffConfig() and showBuffIcon() also serve the slots on the HUD.
 */
#include "modules/battleScene/status/BuffUI.h"

#include "core/ui/Helpers.h"
#include "core/ui/RichText.h"
#include "core/utils/Time.h"
#include "modules/master/BuffBook.h"
#include "modules/master/Master.h"
#include "modules/master/Portrait.h"
#include "qkgame/define/BattleDefine.h"

static constexpr int textWithTimeLeft = 71201;
static constexpr int unknownBuff = 1;   // used for unknown ids
static constexpr int TYPE_PERCENT = 2;  // a valueType: the value is in hundredths

const BuffRow& getBuffConfig(int buffId) {
    // An unknown id is reported and gets the fallback row, so callers needn't test for one. That
    // row has to exist in the table.
    if (const BuffRow* row = conf::buff_data().find(buffId)) return *row;
    warnOnce("no buff " + std::to_string(buffId));
    return conf::buff_data().at(unknownBuff);
}

void showBuffIcon(Control& holder, const BuffRow& row) {
    showPicture(holder, "ui/icon/buff/" + std::to_string(row.icon) + ".jpg");
}

// For a stacking buff the text has the sum of all its layers.
static std::string getDesByValue(const BuffRow& row, const std::vector<BuffValue>& values) {
    // Without a layer count the factor stays 1. With 3 layers, a value of 250 in hundredths
    // becomes 250 / 100 * 3 = 7.5.
    double stack = 1;
    for (const BuffValue& value : values) {
        if (row.overlying == VALUE_OVERLYING && value.type == UPDATE_BUFF_OVERLYING) stack = double(value.value);
    }
    std::string text = row.des;
    int place = 0;
    for (int key : row.valuetypelist) {
        for (const BuffValue& value : values) {
            if (value.type != key) continue;
            double number = double(value.value) / (value.valueType == TYPE_PERCENT ? 100 : 1);
            if (key != UPDATE_BUFF_OVERLYING) number *= stack;
            // Marks are numbered by the values found, not by the keys: a key without a value uses
            // up no number, so the next value found fills that mark.
            std::string mark = "{" + std::to_string(place++) + "}";
            for (std::size_t at; (at = text.find(mark)) != text.npos;)
                text.replace(at, mark.size(), numberText(number));
        }
    }
    return text;
}

std::string getBuffDesc(const BuffData& buff) {
    const BuffRow& row = getBuffConfig(buff.buffId);
    std::string text = getDesByValue(row, buff.valueList);
    bool ends =
        row.exist == BattleDefine::BUFF_EXIST_TYPE_ONLINE_TIME || row.exist == BattleDefine::BUFF_EXIST_TYPE_SVR_TIME;
    if (!ends || buff.activeTime == 0) return text;
    // The doubles let an end already past come out negative, which max() turns into 0.
    double left = double(buff.activeTime) - double(gameClock().getServerTime().seconds);
    return lang(textWithTimeLeft, text, Time::getDHMSStringByTime(std::max(0.0, left)));
}

// ---- the list

struct BuffUI::Item : Bound {
    Child<Control> item{this, "."}, bufficon{this, "icon/bufficon"};
    Child<Label> txtbuffname{this, "txtbuffname"};
    Child<RichText> rtbuffinfo{this, "rtbuffinfo"};
    BuffData buff;
    float growth = 0;  // by how much the description is taller than in the layout

    void showDescription() {
        rtbuffinfo->setString(getBuffDesc(buff));
        hangDescription();
    }
    void hangDescription() {
        rtbuffinfo->adjustY();
        rtbuffinfo->setPositionDelta(0, growth);
    }

    // The row grows downwards. Other parts keep their distance from the upper edge.
    void growWithText() {
        // Measured after the text is set. A text 64 high in a place 40 high gives 24, and a
        // shorter one gives 0, so the row doesn't shrink below its layout.
        growth = std::max(0.0f, rtbuffinfo->getContentSize().height - rtbuffinfo->getSkin()->height);
        float height = item->getSkin()->height;
        item->eachChild([&](DisplayObject& part) {
            // Sizes start from the layout record, not from the present ones, so a row filled again
            // doesn't add its growth twice. Parts as high as the row stretch with it; with 24
            // more, a smaller one at y = 50 moves to 74.
            const LayoutNode& record = *part.getSkin();
            if (record.height >= height) part.setContentSize({record.width, record.height + growth});
            else part.setPositionY(record.y + growth);
        });
        item->setContentSize({item->getContentSize().width, height + growth});
        hangDescription();
    }
};

// Taps close the window. Drags only scroll the list.
void BuffUI::build() {
    buflist->on<Event::TouchEvent>([this, dragged = false](const Event::TouchEvent& event) mutable {
        if (event.touch.etype == TouchPhase::began) dragged = false;
        else if (event.touch.etype == TouchPhase::moved) dragged = true;
        else if (event.touch.etype == TouchPhase::ended && !dragged) closeUI();
    });
}

void BuffUI::onShow() {
    refreshPanel();
    listen<Event::BuffRefresh>(&BuffUI::refreshPanel);
    every(1, [this] { updateBuffTime(); });
}

void BuffUI::refreshPanel() {
    none->setVisible(master().buffs().list().empty());
    fill(*buflist, master().buffs().list(), [](Item& item, const BuffData& buff, int) {
        const BuffRow& row = getBuffConfig(buff.buffId);
        item.buff = buff;
        showBuffIcon(*item.bufficon, row);
        item.txtbuffname->setString(row.name);
        item.showDescription();
        item.growWithText();
    }, {.jumpToTop = false});
}

void BuffUI::updateBuffTime() {
    // The growth from the last fill is kept, so the rows don't change height while the time runs.
    for (const Ref<DisplayObject>& row : buflist->getItems()) rowOf<Item>(*row).showDescription();
}
