/*
 * Draws the realm's window: the counts, the line with its award, the cities to choose from, the
 * last gains and the drifting clouds. A tap passes touchCity() and chooseCity(), where it may lead
 * to a question or a purchase, and reaches doExplore(), which plays an effect before it sends the
 * request. The server's state then comes back through events, which redraw the line and the cities
 * and allow the next tap. At the end of a line a box replaces the cities. Claiming it holds all
 * redrawing back until endClaim(), so that the award is seen first.
 */
#include "modules/mijingexplore/ui/MijingExploreUI.h"

#include "config/ItemRow.h"
#include "core/dialogs/TipsUI.h"
#include "core/scene/MainScene.h"
#include "core/ui/Bounce.h"
#include "core/ui/Effects.h"
#include "core/ui/Flights.h"
#include "core/ui/Motions.h"
#include "core/ui/Pieces.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/Random.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/Item.h"
#include "modules/item/Tips.h"
#include "modules/operateActivity/OperateActivity.h"

#include <fmt/format.h>

static constexpr int boxEffect = 34224;
// The wait must be longer than the shrinking, or the old cities would vanish before they are
// small.
static constexpr float shrinkSeconds = 0.3f, afterShrinking = 0.38f, growSeconds = 0.2f;

static std::string cityPicture(int city) { return fmt::format("ui/mijingexplore/cityimg{}.png", city); }
static const AdventureCityRow& cityRow(int city) { return conf::adventure_city_config().at(city); }
static const MijingState& realm() { return mijingInfo().state(); }

struct MijingExploreUI::LineSlot : Bound {
    Child<Image> cityimg{this, "cityimg"};
    Child<Label> txtname{this, "txtname"};
    Child<DisplayObject> arrow{this, "arrow"}, empty{this, "empty"};
};

void MijingExploreUI::build() {
    constexpr int textAwardIntro = 71357;
    txtawardintro->setString(lang(textAwardIntro));
    // The city and the slot are templates whose skins are copied for each city and place. They
    // stay hidden, and the loops that clear their parents leave them in.
    for (DisplayObject* hidden : {static_cast<DisplayObject*>(getFinalBox.get()),
                                  static_cast<DisplayObject*>(city.get()), static_cast<DisplayObject*>(slot.get())}) {
        hidden->setVisible(false);
    }
    // Scaling works around the anchor, so this lets the box grow from its middle.
    getFinalBox->setAnchorPointInplace(0.5f, 0.5f);
    cityup->clipToBounds();
    cityup->noBoundingBox = citydown->noBoundingBox = true;
    citydown->clipToBounds();
    freerefreshnum->setHorizontalAlignment(engine::HAlign::centre);
    txtexplorenum->setHorizontalAlignment(engine::HAlign::centre);
    refresh->onClick = [this] {
        // New cities would replace the one that is just being explored, so a refresh has to wait
        // for the server's state.
        if (!isExploring_ && refreshTap_.take()) mijingInfo().onReqrefresh();
    };
    line->onClick = [] { uiManager().openUI(Screen::MijingLineUI); };
    box->onClick = [this] { showBoxTip(); };
    finalButton->onClick = [this] { openFinalBox(); };
}

void MijingExploreUI::onShow() {
    constexpr double secondsBetweenClouds = 2;
    createOneCloud();
    every(secondsBetweenClouds, [this] { createOneCloud(); });
    // Draws what is already known. The events below report changes, so without these calls a
    // window opened later would stay empty.
    refreshUI();
    refreshExploreList();
    refreshHistory();
    listen<Event::MijingDataInit>(&MijingExploreUI::refreshUI);
    listen<Event::MijingCityRefresh>(&MijingExploreUI::refreshExploreList);
    listen<Event::MijingExploreCount>(&MijingExploreUI::refreshCounts);
    listen<Event::MijingExploreResult>([this](const Event::MijingExploreResult& answer) {
        if (answer.result == Refused::no) return;
        // A refused exploration leaves the cities as they were, so no MijingCityRefresh redraws
        // them. The tapped city, hidden in doExplore(), is therefore shown again here.
        isExploring_ = false;
        citys->eachChild([this](DisplayObject& one) { one.setVisible(&one != city.get()); });
    });
    listen(&MijingExploreUI::onGain);
    listen<Event::MijingFinalState>(&MijingExploreUI::onFinalState);
    listen<Event::OperateActivityDoubleUpdate>(&MijingExploreUI::refreshBoxItem);
}

void MijingExploreUI::onHide() {
    cityup->removeAllChildren();
    citydown->removeAllChildren();
    isOpeningBox_ = false;
    // A claim can't go on showing in a closed window. If the flag stayed set, later states would
    // be stored without updating the window.
    mijingInfo().isPreFinalAward = false;
    mijingInfo().saveLocalHistroy();
}

// ---- counts, the line and its award

void MijingExploreUI::refreshUI() {
    // Runs for each new state from the server, which is what ends an exploration and accepts taps
    // again.
    isExploring_ = false;
    refreshCounts();
    refreshLine();
    refreshBoxItem();
}

void MijingExploreUI::refreshCounts() {
    constexpr int textLeft = 71351, textBuy = 71359, textFreeRefreshes = 71352, textRefreshPrice = 71363;
    // exploreDayBuyCurCount is what can still be bought, so the text needs the difference. With 4
    // of 5 left it shows 1 of 5, in white; with 0 left it turns red.
    int bought = mijingInfo().boughtToday();
    if (realm().exploreCount == 0) {
        Color color = realm().exploreDayBuyCurCount == 0 ? Color::RED : Color::WHITE;
        txtexplorenum->setString(
            getColorTxt(color, lang(textBuy, realm().exploreBuyCost, bought, realm().exploreDayBuyMaxCount)));
    } else {
        txtexplorenum->setString(getColorTxt(Color::WHITE, lang(textLeft, realm().exploreCount)));
    }
    bool isFree = realm().refreshCount > 0;
    freerefreshnum->setString(
        richLang(isFree ? textFreeRefreshes : textRefreshPrice, isFree ? realm().refreshCount : realm().refreshCost));
}

void MijingExploreUI::refreshLine() {
    constexpr float barWidth = 560;
    constexpr int emptySlots = 4;
    awardline->eachChild([this](DisplayObject& one) {
        if (&one != slot.get()) one.removeFromParent();
    });
    std::vector<int> cities = realm().lineIdList;
    bool isEmpty = cities.empty();
    // Without a route, four empty places are drawn. Their ids are 0 and must not be looked up,
    // hence the continue below.
    if (isEmpty) cities.resize(emptySlots);
    // Spreads the places evenly over the bar. Four places are 140 apart, with their middles at 70,
    // 210, 350 and 490.
    float step = barWidth / float(cities.size());
    for (std::size_t i = 0; i < cities.size(); ++i) {
        // The names count from 1; flyCityToLine() finds its target by them.
        auto node = createUIWithSkin(slot->getSkin(), "slot" + std::to_string(i + 1));
        awardline->addChild(node);
        node->setVisible(true);
        node->setPositionX(step * (float(i) + 0.5f) - node->getContentSize().width / 2);
        LineSlot& place = rowOf<LineSlot>(*node);
        // Half a step from the slot's middle, which puts the arrow on the border to the next
        // place.
        place.arrow->setPositionX(node->getContentSize().width / 2 + step / 2 -
                                  place.arrow->getContentSize().width / 2);
        place.empty->setVisible(isEmpty);
        place.cityimg->setVisible(!isEmpty);
        place.txtname->setVisible(!isEmpty);
        if (isEmpty) continue;
        // With two explored cities, places 0 and 1 are lit and the rest stay gray.
        bool isLit = int(i) < realm().curLineIndex;
        place.cityimg->setTextureAsync(cityPicture(cities[i]));
        place.txtname->setString(cityRow(cities[i]).cityname);
        place.txtname->setFontColor(isLit ? Color::GREEN : Color::WHITE);
        place.cityimg->shader(isLit ? "" : Shader::SHADER_TYPE_GRAY);
    }
}

void MijingExploreUI::refreshBoxItem() {
    constexpr int textNoLine = 100356;
    const Award* award = mijingInfo().finalAward();
    boximg->setVisible(!award);
    linefinalaward->setVisible(award);
    bool isDouble = OperateActivity::bHadDoubleInfo(AreaDefine::ADVENTURE);
    // The sign for a doubled award sits on whichever of the two is visible: the plain box without
    // a route, the award with one.
    commonUI().showDoubleAwardIcon(*box, isDouble && !award);
    commonUI().showDoubleAwardIcon(*linefinalaward, isDouble && award);
    if (award) {
        linefinalaward->show(*award);
        Item::showName(*txtbox, award->itemTId);
    } else {
        txtbox->setString(lang(textNoLine));
        txtbox->setFontColor(Color::YELLOW);
    }
}

void MijingExploreUI::showBoxTip() {
    constexpr int textBeginFirst = 100357;
    const Award* award = mijingInfo().finalAward();
    if (award) Item::showItemTipUI(award->itemTId);
    else refuse(textBeginFirst);
}

// ---- cities, or the box at the end of the line

void MijingExploreUI::refreshExploreList() {
    constexpr int textChoose = 71361, textTakeBox = 71360;
    bool isComplete = mijingInfo().isRouteComplete();
    citys->eachChild([this](DisplayObject& one) {
        if (&one == city.get()) return;
        // A city that is on its way out must not be tapped any more.
        one.touchEnabled = false;
        one.stopAllActions();
        one.runAction(engine::scaleTo(shrinkSeconds, 0));
    });
    txtclickintro->setString(lang(isComplete ? textTakeBox : textChoose));
    // The other case is left to showFinalBox(), because hiding the cities now would cut off their
    // shrinking.
    if (!isComplete) {
        getFinalBox->setVisible(false);
        citys->setVisible(true);
        refresh->setVisible(true);
        freerefreshnum->setVisible(true);
    }
    after(afterShrinking, [this, isComplete] {
        // The old cities must be gone before new ones are added, since both are found by names
        // made from their ids. It also means that two refreshes in quick succession don't leave
        // two sets of cities.
        citys->eachChild([this](DisplayObject& one) {
            if (&one != city.get()) one.removeFromParent();
        });
        if (isComplete) showFinalBox();
        else showCities();
    });
}

void MijingExploreUI::showCities() {
    int place = 0;
    for (int id : realm().treasureList) addCity(id, ++place);
}

// Adds a city at a random height. The middle one leaves room for the hint below.
void MijingExploreUI::addCity(int id, int place) {
    constexpr float apart = 166, left = 6;
    constexpr int middle = 3;
    auto node = createUIWithSkin(city->getSkin(), "city" + std::to_string(id));
    auto& one = dynamic_cast<Control&>(*node);
    citys->addChild(node);
    one.setVisible(true);
    // Places run from 1 to 5, which gives x from 6 to 670. Heights are multiples of ten up to 90,
    // and start at 40 for the middle city.
    one.setPosition(left + apart * float(place - 1), 10.0f * float(::dice().between(place == middle ? 4 : 0, 9)));
    one.setAnchorPointInplace(0.5f, 0.5f);
    one.setScale(0);
    one.touchEnabled = true;
    one.touchChildren = false;
    one.find<Image>("cityimg")->setTextureAsync(cityPicture(id));
    one.find<Label>("txtname")->setString(cityRow(id).citynamev);
    one.on<Event::TouchEvent>(
        [this, id, &one](const Event::TouchEvent& event) { touchCity(id, one, event.touch.etype); });
    one.runAction(engine::scaleTo(growSeconds, 1));
}

// Gives nullptr if the city isn't shown, and also for the id -1 that stands for a claimed award.
Control* MijingExploreUI::cityNode(int id) const { return citys->getChild<Control>("city" + std::to_string(id)); }

void MijingExploreUI::showFinalBox() {
    citys->setVisible(false);
    refresh->setVisible(false);
    freerefreshnum->setVisible(false);
    getFinalBox->setVisible(true);
    getFinalBox->setScale(0);
    getFinalBox->runAction(engine::scaleTo(growSeconds, 1));
}

// ---- exploring

static bool isNextInLine(int city) {
    const std::vector<int>& cities = realm().lineIdList;
    int done = realm().curLineIndex;
    return done == 0 || (done > 0 && done < int(cities.size()) && cities[std::size_t(done)] == city);
}

void MijingExploreUI::touchCity(int id, Control& node, TouchPhase phase) {
    // isExploring_ lasts until the server's state arrives. blockedUntil_ also covers the moments
    // before, when a question to buy is only just opening.
    if (isExploring_ || timers().now() < blockedUntil_) return;
    if (phase == TouchPhase::began) {
        pressedCity_ = id;
        node.stopAllActions();  // it may still grow
        node.setScale(1);
        return bubbleTouchStart(node);
    }
    if (phase != TouchPhase::out && phase != TouchPhase::ended) return;
    bubbleTouchEnd(node);
    // A tap counts if it began and ended on the same city. The exchange forgets the pressed city
    // in either case, so sliding off cancels the tap.
    bool isTapped = std::exchange(pressedCity_, 0) == id && phase == TouchPhase::ended;
    if (!isTapped) return;
    // Checked before the question about leaving the line, so that nobody confirms a loss and then
    // learns that no exploration is left.
    if (mijingInfo().isNofreeExploreNum()) return mijingInfo().reqExplore(id);  // shows that none is left
    // With fewer explored cities, a wrong one costs little.
    constexpr int minCitiesToAsk = 2;
    if (!isNextInLine(id) && realm().curLineIndex >= minCitiesToAsk) askToLeaveLine(id);
    else chooseCity(id);
}

// A city out of order would end the line, and begin a new one.
void MijingExploreUI::askToLeaveLine(int id) {
    constexpr int textLeaveLine = 50143001;
    // The question holds for the count and the cities it was asked about, and becomes void when
    // either changes.
    showTips(scope(), {.text = lang(textLeaveLine, cityRow(id).cityname, realm().curLineIndex), .validWhileSame = [] {
        return std::pair(realm().curLineIndex, realm().treasureList);
    }, .key = "mijingline", .thing = "line", .confirm = [this, id] { chooseCity(id); }});
}

void MijingExploreUI::chooseCity(int id) {
    constexpr double pause = 1.7;
    blockedUntil_ = timers().now() + pause;
    // Without an exploration left, the way leads through the purchase: onBought() calls
    // doExplore() for this city once the server has agreed.
    if (realm().exploreCount == 0) mijingInfo().onReqAddExploreCount(id);
    else doExplore(id);
}

// The effect continues even if the screen closes.
static void playOver(Vec2 at, int effect, const char* name, Call<void()> onEnd) {
    auto holder = create<Control>();
    holder->setContentSize({1, 1});
    addTemporary(mainScene().uiEffectLayer(), holder, at);
    auto light = createAutoreleaseEffect(*holder, effect, name, Loop::no, [holder = holder.get(), onEnd] {
        onEnd();
        holder->removeFromParent();
    });
    light->sprite().setPlaysWhileLoading(true);
}

void MijingExploreUI::doExplore(int id) {
    isExploring_ = true;
    // isMatch is fixed now, while the line is still the one the player saw when choosing.
    auto explore = [id, isMatch = isNextInLine(id)] {
        mijingInfo().reqExplore(id);
        // The window is looked up again because it may have closed during the effect. The request
        // has been sent by then in any case.
        auto* screen = uiManager().opened<MijingExploreUI>();
        if (!screen) return;
        screen->flyCityToLine(id, isMatch);
        // Hidden rather than removed: the gain still starts its flight from this node, and a
        // refusal makes it visible again.
        if (Control* node = screen->cityNode(id)) node->setVisible(false);
    };
    if (Control* node = cityNode(id))
        playOver(node->convertToWorldSpace({90, 73}), effects::success, "exploreSucc", explore);
    else explore();
}

// A city that begins a new line flies to the line's first place.
void MijingExploreUI::flyCityToLine(int id, bool isMatch) {
    using namespace engine;
    constexpr float seconds = 0.5f;
    Control* from = cityNode(id);
    // Slots count from 1, so with two explored cities the next one flies to slot3.
    int place = isMatch ? std::max(0, realm().curLineIndex) + 1 : 1;
    // Held weakly, because a new state rebuilds all slots and may do so during the half second of
    // the flight.
    WeakRef<DisplayObject> target(awardline->getChild("slot" + std::to_string(place)));
    if (!from || !target) return;
    auto flyer = Sprite::create("flyCity" + std::to_string(id), cityPicture(id));
    flyer->setAnchorPoint(0.5f, 0.5f);
    Control& layer = mainScene().uiEffectLayer();
    addTemporary(layer, flyer, from->convertToWorldSpace(from->centerInner()));
    Vec2 to = layer.convertToNodeSpace(target->convertToWorldSpace(target->centerInner()));
    flyer->runAction(sequence(together(moveTo(seconds, to), scaleTo(seconds, 0.5f)), call([target] {
        if (target) bubbleClick(*target.get());
    }),
                              removeSelf()));
}

void MijingExploreUI::openFinalBox() {
    if (isOpeningBox_) return;
    isOpeningBox_ = true;
    // The place must be taken before the box is scaled to 0, as all its points then fall together
    // at its anchor.
    Vec2 at = getFinalBox->convertToWorldSpace({120, 130});
    getFinalBox->setScale(0);
    playOver(at, boxEffect, "getfinalBoxEff", [] {
        mijingInfo().reqGetFinalAward();
        if (auto* screen = uiManager().opened<MijingExploreUI>()) screen->isOpeningBox_ = false;
        else mijingInfo().isPreFinalAward = false;
    });
}

// ---- the last gains

void MijingExploreUI::refreshHistory() {
    list->clearAllItems();
    // addOneHistroy() hides this hint with the first row it adds. Gains whose item isn't in the
    // table add no row, so the hint stays if there are no others.
    listEmpty->setVisible(true);
    for (const MijingGain& gain : mijingInfo().history()) addOneHistroy(gain);
    list->jumpToBottom();
}

void MijingExploreUI::addOneHistroy(const MijingGain& gain) {
    const ItemRow* item = conf::item_data().find(gain.itemTid);
    if (!item) return;
    listEmpty->setVisible(false);
    auto row = list->insertItemModel();
    auto& text = *dynamic_cast<Control&>(*row).find<Label>("recordtxt");
    Item::showName(text, gain.itemTid, fmt::format("{}×{}", item->name, gain.num));
    // Keeps the list as long as the stored history: when a 21st row comes in, one has to go.
    if (list->getItemNum() > int(MijingExploreInfo::HISTROY_NUM)) list->removeItem(Refresh::now, 1);
    list->jumpToBottom();
}

void MijingExploreUI::onGain(const Event::MijingHistoryAdd& event) {
    constexpr double pause = 0.2;
    MijingGain gain = event.gain;
    addOneHistroy(gain);
    if (mijingInfo().isPreFinalAward) return showFinalAward(gain);
    // A doubled gain is shown as two flights of 1, a short pause apart, instead of one with the
    // full number.
    if (!mijingInfo().isDouble) return flyGain(gain, gain.num);
    flyGain(gain, 1);
    after(pause, [this, gain] { flyGain(gain, 1); });
}

void MijingExploreUI::flyGain(const MijingGain& gain, std::int64_t count) {
    Control* from = cityNode(mijingInfo().preExploreTreasureId);
    // After a claim there is no such city, so the gain comes out of the box.
    Control& start = from ? *from : *getFinalBox;
    flyItemToTarget(*record, gain.itemTid, count, start.convertToWorldSpace({70, 50}));
}

void MijingExploreUI::showFinalAward(const MijingGain& gain) {
    uiManager().openUI(Screen::ItemAwardUI,
                       {.units = {{.itemTId = gain.itemTid, .cnt = gain.num}}, .flyToBag = true, .closeCallback = [] {
        // Reset even if the realm's window is closed by now, so that the next state is announced
        // normally again.
        mijingInfo().isPreFinalAward = false;
        if (auto* screen = uiManager().opened<MijingExploreUI>()) screen->endClaim();
    }});
}

// If the award doesn't fit into the bag, it is mailed. Then no pop-up opens, so the claim ends here.
void MijingExploreUI::onFinalState() {
    after(1, [this] {
        // With the pop-up open, its closeCallback ends the claim instead. The delay gives it time
        // to appear.
        if (mijingInfo().isPreFinalAward && !uiManager().isUIOpened(Screen::ItemAwardUI)) endClaim();
    });
}

void MijingExploreUI::endClaim() {
    mijingInfo().isPreFinalAward = false;
    // The state after the claim was stored when it arrived, so drawing it is all that is left to
    // do.
    refreshUI();
    refreshExploreList();
}

// ---- clouds behind the cities: one near, up to six far

struct MijingExploreUI::CloudKind {
    int smallest, largest;  // in tenths of the picture's size
    int quickest, slowest;  // seconds to cross the screen
    int longestFadeIn;      // seconds
    int fadeOutDivisor;     // 4: the cloud fades out in the last quarter of its way
};

void MijingExploreUI::createOneCloud() {
    constexpr int maxFarClouds = 6;
    constexpr CloudKind near{
        .smallest = 8, .largest = 10, .quickest = 15, .slowest = 20, .longestFadeIn = 3, .fadeOutDivisor = 4};
    constexpr CloudKind far{
        .smallest = 5, .largest = 8, .quickest = 25, .slowest = 35, .longestFadeIn = 4, .fadeOutDivisor = 5};
    // Adds at most one cloud per call, and a missing near one goes first. Clouds remove themselves
    // at the end of their way, which frees a place for a later call.
    if (cityup->getChildrenCount() == 0) addCloud(*cityup, near);
    else if (citydown->getChildrenCount() < maxFarClouds) addCloud(*citydown, far);
}

void MijingExploreUI::addCloud(Control& layer, const CloudKind& kind) {
    using namespace engine;
    constexpr int shortestFadeIn = 2;
    constexpr float width = 255, lowest = 120;
    constexpr int heights = 260;
    float scale = float(::dice().between(kind.smallest, kind.largest)) / 10;
    // A near cloud that takes 20 seconds fades for 20 / 4 = 5 of them, beginning after 15.
    float seconds = float(::dice().between(kind.quickest, kind.slowest)), fades = seconds / float(kind.fadeOutDivisor);
    auto cloud = Image::createWithFile("cloud" + std::to_string(++cloudIndex_), "ui/mijingexplore/cloud.png");
    cloud->setScale(scale);
    cloud->setOpacity(0);
    // Starts with its right side at the layer's edge, between 120 and 380 high, and keeps that
    // height on its way to the left.
    Vec2 from{layer.getContentSize().width - width * scale, lowest + float(::dice().between(0, heights))};
    cloud->setPosition(from);
    layer.addChild(cloud);
    cloud->runAction(fadeIn(float(::dice().between(shortestFadeIn, kind.longestFadeIn))));
    cloud->runAction(moveTo(seconds, {0, from.y}));
    // Runs alongside the movement. Rounding the delay down starts the fading a little early, so
    // the cloud is gone no later than it arrives: for 15 seconds it waits 11, fades for 3.75 and
    // is removed at 14.75.
    cloud->runAction(sequence(delay(std::floor(seconds - fades)), fadeOut(fades), removeSelf()));
}
