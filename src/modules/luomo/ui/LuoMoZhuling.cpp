/*
 * Draws the practice chart of one inner art and asks the server for the next level. show() sets
 * the art and draws everything; hide() stops what is still moving. A click only sends a request:
 * the chart moves on when the callback event arrives, which lights the new point and then redraws
 * the chart. While that runs, isLighting_ disables the button and keeps other events from
 * redrawing the threads. build() has to come first, as it binds the node that the rest uses.
 */
#include "modules/luomo/ui/LuoMoZhuling.h"

#include "config/ItemRow.h"
#include "config/SkillRow.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/SharedEffects.h"
#include "modules/luomo/ui/LuoMoUI.h"
#include "modules/master/Bag.h"
#include "modules/master/SkillBook.h"

#include <cmath>
#include <fmt/format.h>
#include <numbers>

static constexpr int textNotEnough = 3010;
static constexpr int points = PracticeRow::levelsOfStage;
// An unlit thread waits hidden at a tenth of its length, from which the animation lets it grow.
static constexpr float growthTime = 0.3f, unlitLength = 0.1f;
static constexpr Color threads[] = {{53, 160, 122}, {47, 127, 208}, {208, 64, 47}}, unlit{150, 132, 112};

struct LuoMoZhuling::Point : Bound {
    Child<Image> on{this, "on"};
    Child<DisplayObject> off{this, "off"};
    Child<Label> name{this, "name"};
};

void LuoMoZhuling::build() {
    bind(*page_.getChild<Control>("zhuling"), "zhuling");
    for (auto [chart, file] : {std::pair(chart1.get(), "ui/luomo/chart1.png"), {chart2.get(), "ui/luomo/chart2.png"}}) {
        auto figure = Image::createWithFile("figure", file);
        figure->setContentSize(chart->getContentSize());
        chart->addChild(figure, -1);
        chart->setCascadeOpacityEnabled(true);
    }
    btnReturn->onClick = [this] { page_.switchZhulingView(false); };
    btnZhuling->onClick = [this] { practise(); };
    // The button is also disabled while a point lights up. Nothing is missing then, so the click
    // stays without an answer.
    btnZhuling->onDisableClick = [this](Button&) {
        if (!luoMoInfo().checkMaterialEnough(selectIndex_)) sayWhatIsMissing();
    };
}

void LuoMoZhuling::listen() {
    Scope& scope = page_.scope();
    auto onMaterialChange = [this] {
        if (!node->isVisible()) return;
        refreshMaterialTxt();
        refreshZhulingBtnShow();
    };
    eventBus().listen<Event::BagRefresh>(scope, [=](auto&) { onMaterialChange(); });
    eventBus().listen<Event::LuoMoInfoZhulingMaterialRefresh>(scope, [this, onMaterialChange](auto&) {
        onMaterialChange();
        // A redraw during the animation would stop the growing thread in drawThread(). Its final
        // call would be lost, and isLighting_ would stay true.
        if (!node->isVisible() || isLighting_) return;
        refreshBottomData();  // after a reconnect the level may be higher
        refreshZhulingShow();
    });
    eventBus().listen<Event::LuoMoZhulingCallbackEvent>(scope, [this](const Event::LuoMoZhulingCallbackEvent& won) {
        // The step of this event is compared with the art, so an answer for an art that was left
        // meanwhile is ignored.
        if (!node->isVisible() || won.step != selectIndex_) return;
        refreshBottomData();
        animateNewPoint(won.times);
    });
}

void LuoMoZhuling::show(int art) {
    selectIndex_ = art;
    isLighting_ = false;
    node->setVisible(true);
    refreshBottomData();
    refreshZhulingShow();
    refreshZhulingBtnShow();
}

void LuoMoZhuling::hide() {
    // Stops the delayed call of a page turn, which would otherwise redraw the chart after it was
    // closed. The loop below does the same for a growing thread.
    node->stopAllActions();
    isLighting_ = false;
    for (int number = 1; number < points; ++number) part("line", number).stopAllActions();
    node->setVisible(false);
}

// ---- the next level

void LuoMoZhuling::refreshBottomData() {
    const PracticeRow* next = luoMoInfo().nextLevel(selectIndex_);
    completeicon->setVisible(!next);
    bottom->setVisible(next);
    if (!next) return;
    lblAttribute->setString(next->name);
    // The rate is in hundredths of a percent: 500 is shown as +5%.
    lblPrecent->setString(fmt::format("+{}%", next->prob / 100));
    material->setIcon(next->item_tid);
    refreshMaterialTxt();
}

static std::string spiritText(std::int64_t spirit) {
    constexpr int textTenThousands = 13119;
    constexpr std::int64_t tenThousand = 10000;
    // Whole ten thousands only: 25000 becomes 2 of them, while exactly 10000 is still written out.
    return spirit > tenThousand ? lang(textTenThousands, spirit / tenThousand) : std::to_string(spirit);
}

void LuoMoZhuling::refreshMaterialTxt() {
    constexpr int textSpirit = 86200, textNoSpirit = 86201, textItem = 86202, textNoItem = 86203;
    const LuoMoInfo& info = luoMoInfo();
    const PracticeRow* next = info.nextLevel(selectIndex_);
    if (!next) return;
    bool isEnough = info.checkMaterialEnough(selectIndex_);
    rtMaterial->setColor(isEnough ? Color::GREEN : Color::RED);
    // A breakthrough costs items from the bag, and any other level costs spirit.
    if (next->is_break) {
        rtMaterial->setString(lang(isEnough ? textItem : textNoItem, Item::getItemConfig(next->item_tid).name,
                                   Bag::getCntByItemTId(next->item_tid), next->item_num));
    } else {
        rtMaterial->setString(
            lang(isEnough ? textSpirit : textNoSpirit, spiritText(info.getPracticeSpritNum()), next->max_vlaue));
    }
}

// ---- the chart

DisplayObject& LuoMoZhuling::part(const char* name, int number) const {
    return *chart().getChild(name + std::to_string(number));
}

// Chinese numerals for 1 to 99. The digit of a single ten is left out: 12 gives 十二, 25 gives 二十五
// and 20 gives 二十.
static std::string numeral(int stage) {
    constexpr const char* digits[] = {"", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    int tens = stage / 10;
    return std::string(tens > 1 ? digits[tens % 10] : "") + (tens > 0 ? "十" : "") + digits[stage % 10];
}

void LuoMoZhuling::refreshZhulingShow() {
    constexpr int textStage = 50138004;
    const LuoMoInfo& info = luoMoInfo();
    // Chart 3 begins with level (3 - 1) * 6 + 1 = 13.
    int page = info.getCurStepLevel(selectIndex_), first = (page - 1) * points + 1;
    const PracticeRow* firstLevel = conf::practice(selectIndex_, first);
    if (!firstLevel) return;
    // Has to be set before the first part(), which looks in the chart of this layout.
    layout_ = firstLevel->layout;
    chart1->setVisible(layout_ == 1);
    chart2->setVisible(layout_ != 1);
    stage->setString(lang(textStage, getSkillConfig(conf::neigong().at(selectIndex_).skill).name, numeral(page)));

    // At level 14, the chart that begins with 13 has 14 - 13 + 1 = 2 lit points. At level 12 it
    // has none.
    int lit = info.getPracticeInfoByStep(selectIndex_) - first + 1;
    for (int number = 1; number <= points; ++number) {
        Point& point = rowOf<Point>(part("point", number));
        const PracticeRow* level = conf::practice(selectIndex_, first + number - 1);
        point.name->setString(level ? level->point : "");
        point.on->setSpriteFrameByName(fmt::format("luomo.point{}", firstLevel->color));
        setLight(number, number <= lit);
    }
    for (int number = 1; number < points; ++number) {
        // Comes first, since it resets the scale and colour that the next lines change.
        drawThread(number);
        DisplayObject& line = part("line", number);
        line.setColor(threads[std::clamp(firstLevel->color - 1, 0, 2)]);
        // Thread 1 joins points 1 and 2, so it takes two lit points to show it.
        if (number >= lit) line.setScaleX(unlitLength * line.getScaleX());
        line.setVisible(number < lit);
    }
}

void LuoMoZhuling::setLight(int number, bool on) {
    Point& point = rowOf<Point>(part("point", number));
    point.on->setVisible(on);
    point.off->setVisible(!on);
}

static Vec2 middleOf(const DisplayObject& point) {
    constexpr float half = 24;  // half the height of the point's disc, which is at the top
    Rect box = point.getBoundingBox();
    return {box.x + box.width / 2, box.y + box.height - half};
}

// The line from this point to the next: a brush stroke, and the light that fills it.
void LuoMoZhuling::drawThread(int number) {
    Vec2 from = middleOf(part("point", number)), way = middleOf(part("point", number + 1)) - from;
    for (const char* name : {"bgline", "line"}) {
        DisplayObject& line = part(name, number);
        line.stopAllActions();
        // Anchored at its left end, the line grows away from its first point when it is scaled.
        line.setAnchorPoint(0, 0.5f);
        line.setPosition(from);
        line.setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
        // Stretches the picture to the distance: for a way of (30, 40) and a picture 100 wide, the
        // scale is 50 / 100 = 0.5.
        line.setScale(std::hypot(way.x, way.y) / line.getContentSize().width, 1);
        line.setColor(unlit);
    }
}

void LuoMoZhuling::animateNewPoint(int level) {
    using namespace engine;
    if (level <= 0) return;
    // Level 12 is point 6 of its chart, and level 13 is point 1 of the next.
    int number = (level - 1) % points + 1;
    isLighting_ = true;
    refreshZhulingBtnShow();
    auto lightUp = [this, number] {
        setLight(number, true);
        createAutoreleaseEffect(static_cast<Control&>(part("point", number)), effects::sparks);
        // After the sixth point the full chart stays for a moment before the redraw. At the very
        // last level no chart follows, so there is no wait.
        bool turnsPage = number == points && luoMoInfo().nextLevel(selectIndex_);
        auto goOn = [this] {
            isLighting_ = false;
            refreshZhulingShow();
            refreshZhulingBtnShow();
        };
        if (turnsPage) node->delayCall(goOn, 1);
        else goOn();
    };
    // No thread leads to the first point.
    if (number == 1) return lightUp();
    DisplayObject& line = part("line", number - 1);
    // The full length is read from the background stroke, because the thread's own scale has been
    // cut to a tenth.
    float whole = part("bgline", number - 1).getScaleX();
    line.setVisible(true);
    line.runAction(sequence(scaleTo(growthTime, whole, 1), call(lightUp)));
}

// ---- the button

void LuoMoZhuling::refreshZhulingBtnShow() {
    const LuoMoInfo& info = luoMoInfo();
    btnZhuling->setVisible(info.nextLevel(selectIndex_));
    bool canPractise = !isLighting_ && info.checkCanPractice(selectIndex_);
    btnZhuling->setState(canPractise ? Button::UI_BUTTON_NORMAL : Button::UI_BUTTON_DISABLE);
    commonUI().setRedDot(*btnZhuling, canPractise);
    showBtnEffect(*btnZhuling, effects::claimLight, canPractise);
}

// The tip of the missing item tells where to get it.
void LuoMoZhuling::sayWhatIsMissing() {
    refuse(textNotEnough);
    material->showTip();
}

void LuoMoZhuling::practise() {
    if (!luoMoInfo().checkMaterialEnough(selectIndex_)) return sayWhatIsMissing();
    network().sendMsg(CS_NEIKUNG_PRACTICE{selectIndex_});
}
