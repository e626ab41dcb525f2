/*
 * Shows the board and plays each roll from the press to the last step. The server moves the player
 * at once; this screen replays it, so curPos_ lags behind the server's position until the walk is
 * over. A press sends the request, and the die is thrown once the finger is up and the answer is
 * there. Then walk() and stepTo() call each other, cell by cell, and open the chests.
 * updataPanel() drops all this for the server's state, which is why a new day's request waits
 * until the board rests.
 */
#include "modules/exploration/ui/ExplorationBattleUI.h"

#include "config/ItemRow.h"
#include "config/SystemParamRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/net/Network.h"
#include "core/scene/MainScene.h"
#include "core/ui/Effects.h"
#include "core/ui/Flights.h"
#include "core/ui/HeldGains.h"
#include "core/ui/Messages.h"
#include "core/ui/RichText.h"
#include "core/utils/Lang.h"
#include "core/utils/Random.h"
#include "modules/equip/Equip.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/NewDay.h"
#include "modules/shop/Shop.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/view/FigureShow.h"

#include <fmt/format.h>

using namespace ExplorationDefine;

static constexpr int boardMap = 8123;  // nobody enters this map: its picture is the board
static constexpr int textFreeRolls = 89364, textPrice = 89365, textGain = 89366;
// Degrees; the visible part of the arc begins at gaugeStart.
static constexpr int gaugeStep = 4, gaugeEnd = 360, gaugeStart = 280;
static constexpr int dieRolls = 34237, dieFalls = 34238;  // effects; each of the next six ids shows one side of the die
static constexpr Vec2 dieAt{300, -230};
static constexpr float figureScale = 0.7f, stepSeconds = 0.5f, leapHeight = 150;
// Chests use the depths below lastCell(), so the figure stands in front of them and the die in
// front of both.
static constexpr int figureZ = 100, dieZ = 200;

static const ExplorationRow& cellAt(int number) { return conf::exploration_data().at(number); }

void ExplorationBattleUI::build() {
    constexpr int textRulesTitle = 13067, textRules = 6377;
    constexpr bool sync = true;
    // Loaded at once, because initLayout() divides by the picture's size.
    picture_ = add(Sprite::create("picture", "map/" + std::to_string(boardMap) + "/board.jpg", sync));
    picture_->setZOrder(-2);
    board_ = add(create<Control>());
    board_->setName("board");
    board_->setZOrder(-1);
    board_->isClickThrough = true;

    constexpr int textUseMaterial = 89363, textSurely = 130254, textNoAwards = 130255;
    makeText->setString(lang(textUseMaterial));
    mustGet->setString(lang(textSurely));
    noAwards->setString(lang(textNoAwards));
    autoUse->adjustTouchBox(0, 10, 100, 10);
    awards->setItemInterval(18);
    roundbg2->setType(ProgressType::radial);
    roundbg2->setMidpoint({0.99f, 0.01f});
    maxAward1->show(Award{.itemTId = conf::systemParam(paramShownAward)});
    maxAward2->show(finalAward());
    resetGrid->show(ExplorationDefine::resetAward());

    leave->onClick = [this] { closeUI(); };
    shop->onClick = [] { Shop::onbuy(ShopTab::exploration); };
    cast->onClick = [] { EquipInterface::openEquipUI(EquipPage::step); };
    help->onClick = [this] { showHelp(lang(textRulesTitle), lang(textRules), help.get(), {45, 0}); };
    reset->onClick = [this] { askReset(); };
    autoUse->onChange = [this](bool on) { onSelect(on); };
    // Press and release are needed separately: the press sends the roll, the release lets the die
    // go.
    start->on<Event::TouchEvent>([this](const Event::TouchEvent& event) { touchStart(event); });
}

void ExplorationBattleUI::initLayout() {
    Panel::initLayout();
    Size window = getContentSize(), painted = picture_->getContentSize();
    // The picture fills the window without keeping its proportions. The cells must be moved by the
    // same two factors, see pointOf().
    stretch_ = {window.width / painted.width, window.height / painted.height};
    picture_->setAnchorPoint(0.5f, 0.5f);
    picture_->setPosition(centerInner());
    picture_->setScale(stretch_.x, stretch_.y);
    // The cells are counted from the middle of the picture, so the layer is a mere point in the
    // centre.
    board_->setContentSize({1, 1});
    board_->setPosition(centerInner());
    leave->anchorToLeftTop();
    gotboard->anchorToRightTop();
    rightBottom->anchorToRightBottom();
    shop->anchorToLeftTop();
    cast->anchorToLeftTop();
    bottom->anchorToBottom();
}

void ExplorationBattleUI::onShow() {
    clearState();
    isNewDay_ = false;
    // Sent after onShow(), or WindowRequests would repeat it on a new day, and the answer would interrupt a walk.
    after(0, [] { network().sendMsg(CS_EXPLORATION_INFO{}); });
    openFrameEvent();
    listen<Event::ExplorationRefresh>(&ExplorationBattleUI::updataPanel);
    listen(&ExplorationBattleUI::onRoll);
    // Only noted here. onFrame() asks for the new state when no roll is being shown.
    listen<Event::PassDay>([this](auto&) { isNewDay_ = true; });
    listen<Event::BagRefresh>([this](auto&) { showMaterial(); });
    drawGauge();
    // Restores the kept choice without running onSelect(), which could refuse it with a message.
    autoUse->setSelected(explorationInfo().isSelect, CheckBox::Tell::nobody);
    // Forced, because the count may equal the one shown before while the grid was never drawn for
    // this opening.
    showMaterial(true);
    // Shows the last known state until the answer to the request above arrives.
    updataPanel();
    commonUI().refreshCoinBarUI(*this, {"gold", "exploration"});
    // The gold would otherwise rise with the server's grant, before the die has shown where the
    // walk ends.
    holdBackGains(*this, [this] { return isMoving(); });
    if (!explorationInfo().isGuide) {
        explorationInfo().isGuide = true;
        GuideInterface::doGuide(start.get(), GUIDE_ID::EXPLORATION_GUIDE);
    }
}

void ExplorationBattleUI::onHide() {
    commonUI().removeCoinBarUI(*this);
    // While this isn't none, isMoving() stays true and a press is refused, so a roll cut off here
    // has to be ended by hand.
    dieState_ = Die::none;
    board_->stopAllActions();
    // The chests go too; chestOn() creates them again when the board is next shown.
    board_->removeAllChildren();
}

// Forgets the roll in progress and the gains of earlier ones. It changes only the state, so the
// caller has to draw afterwards.
void ExplorationBattleUI::clearState() {
    gains_.clear();
    resetGauge();
    curPos_ = roolNum_ = 0;
    flyingMaterial_ = 0;
    isWalking_ = false;
}

// ---- the board

Vec2 ExplorationBattleUI::pointOf(const ExplorationRow& cell) const {
    return {cell.xpos * stretch_.x, cell.ypos * stretch_.y};
}

// Takes over the server's state and gives up whatever roll was being shown. showMainButton() has
// to come before showFreeRolls() and showPrice(), because both read from tips whether the board is
// finished.
void ExplorationBattleUI::updataPanel() {
    curPos_ = explorationInfo().curPos;
    // The server's position already contains the steps not yet walked; keeping them would move the
    // figure twice.
    roolNum_ = 0;
    isWalking_ = false;
    removeDie();
    resetGauge();
    showChests();
    showFigure();
    showBoardAwards();
    showMainButton();
    showFreeRolls();
    showPrice();
}

static std::string chestName(int cell) { return "awardBox" + std::to_string(cell); }

// Finds the chest by its name or creates it on first use. The kind must be 1 to 3, since it
// selects one of three pictures; showChests() leaves out the others.
DisplayObject& ExplorationBattleUI::chestOn(const ExplorationRow& cell) {
    constexpr const char* looks[] = {"qk.img.chest08", "qk.img.chest09", "qk.img.chest10"};
    constexpr float raised = 18;
    if (DisplayObject* chest = board_->getChild(chestName(cell.id))) return *chest;
    auto chest = Sprite::createWithSpriteFrameName(looks[cell.box_type - 1], chestName(cell.id));
    chest->setAnchorPoint(0.5f, 0.5f);
    chest->setPosition(pointOf(cell) + Vec2{0, raised * std::min(stretch_.y, 0.8f)});
    // Chests further up the path lie behind nearer ones: with a last cell of 20, cell 5 gets depth
    // 15 and cell 12 gets 8.
    return *board_->addChild(chest, lastCell() - cell.id);
}

void ExplorationBattleUI::showChests() {
    constexpr int lastChest = 3;
    constexpr float overTheChest = 70;
    maxAward->setVisible(false);
    for (const ExplorationRow& cell : conf::exploration_data().rows()) {
        if (cell.box_type < 1 || cell.box_type > lastChest) continue;
        // A chest on the player's own cell counts as opened.
        bool isAhead = cell.id > curPos_;
        DisplayObject& chest = chestOn(cell);
        chest.setVisible(isAhead);
        // An opening may have been interrupted halfway, so its fading and growing are undone.
        chest.stopAllActions();
        chest.setOpacity(255);
        chest.setScale(1);
        if (cell.box_type != lastChest || !isAhead) continue;
        maxAward->setVisible(true);
        maxAward->setAnchorPoint(0.5f, 0);
        maxAward->setPosition(centerInner() + Vec2{cell.xpos * stretch_.x, (cell.ypos + overTheChest) * stretch_.y});
    }
}

// Builds the figure anew, which picks up changed clothes and also gets rid of a figure that is
// still walking.
void ExplorationBattleUI::showFigure() {
    if (figure_) figure_->removeFromParent();
    const PlayerData& hero = master().attributes();
    auto shadow = Image::createWithFile("shadow", "ui/exploration/shadow.png");
    auto figure = createFigureShow();
    figure->updateFigure(hero.dressId, hero.armsFigure);
    figure->setAnchorPoint(0.5f, 0);
    figure->setScale(figureScale);
    figure->addChild(shadow, -1);
    shadow->setAnchorPoint(0.5f, 0.5f);
    shadow->setPosition(figure->innerPoint(0.5f, 0));
    figure->setPosition(pointOf(cellAt(curPos_)));
    figure->setDirection(cellAt(curPos_).face);
    board_->addChild(figure, figureZ);
    figure_ = figure.get();
}

void ExplorationBattleUI::showBoardAwards() {
    awards->clearAllItems();
    noAwards->setVisible(explorationInfo().awardList.empty());
    for (const ExplorationItem& award : explorationInfo().awardList) addAwardLine(award.Tid, award.num);
    awards->jumpToBottom();
}

void ExplorationBattleUI::addAwardLine(int itemTId, std::int64_t count) {
    const ItemRow* item = conf::item_data().find(itemTId);
    // An item that the table doesn't know gets no line.
    if (!item) return;
    auto line = awards->insertItemModel();
    dynamic_cast<Control&>(*line).find<RichText>("txt")->setString(
        richLang(textGain, Item::colorName(itemTId, item->name), count));
}

void ExplorationBattleUI::trimAwardLines() {
    constexpr int maxLines = 3;
    if (awards->getItemNum() <= maxLines) return;
    awards->jumpToBottom();
    awards->removeItem(Refresh::now, 1);
}

// On the way there is the start button with its cost. At the end the reset button takes its place,
// and cost and gift are shown only if a reset is left. The visibility of tips also tells the price
// methods that the board is finished.
void ExplorationBattleUI::showMainButton() {
    constexpr int textGoOn = 100760, textAllDone = 100761, textNoResets = 89367;
    bool isOver = curPos_ >= lastCell(), mayReset = explorationInfo().resetCount > 0;
    start->setVisible(!isOver);
    reset->setVisible(isOver);
    tips->setVisible(isOver);
    cost->setVisible(!isOver || mayReset);
    resetAward->setVisible(isOver && mayReset);
    btnreset->stopAllActions();
    // The pulse may have been stopped at any size between 0.9 and 1.1.
    btnreset->setScale(1);
    if (!isOver) return;
    decText->setString(lang(mayReset ? textGoOn : textAllDone));
    resetsLeft->setString(mayReset ? lang(textFreeRolls, explorationInfo().resetCount) : lang(textNoResets));
    using namespace engine;
    if (mayReset) btnreset->runAction(repeatForever(sequence(scaleTo(0.5f, 1.1f), scaleTo(0.5f, 0.9f))));
}

// Must follow the same rule as the server's payRoll(), because the gold is checked with this price
// before the request. Of five materials two count, of one just that one.
static std::int64_t rollPrice(bool usesMaterial, std::int64_t materials) {
    std::int64_t spent = usesMaterial ? std::min<std::int64_t>(materials, maxMaterials) : 0;
    return conf::systemParam(SYSTEM_PARAM_ID) - spent * conf::systemParam(SYSTEM_PARAM_ID_2);
}

void ExplorationBattleUI::showPrice() {
    // After a walk curPos_ reaches the end before the buttons change, hence both signs.
    bool isOver = curPos_ >= lastCell() || tips->isVisible();
    std::int64_t price = isOver                            ? conf::systemParam(paramResetPrice)
                         : explorationInfo().rreeCount > 0 ? 0
                                                           : rollPrice(explorationInfo().isSelect, shownMaterial_);
    moneyText->setString(lang(textPrice, price));
}

void ExplorationBattleUI::showFreeRolls() {
    bool isFree = explorationInfo().rreeCount > 0 && !tips->isVisible();
    freeRolls->setVisible(isFree);
    freeRolls->setString(lang(textFreeRolls, explorationInfo().rreeCount));
    cost1->setVisible(!isFree);
    if (!isFree) showPrice();
}

// Leaves out what is still flying to `gild`.
void ExplorationBattleUI::showMaterial(bool always) {
    // With 7 in the bag and 2 in flight, 5 are shown. The roll's answer can arrive before the
    // bag's change, so the difference may be negative for a moment.
    std::int64_t count = std::max<std::int64_t>(0, Exploration::getMaterialCnt() - flyingMaterial_);
    if (shownMaterial_ == count && !always) return;
    shownMaterial_ = count;
    gild->show(Award{.itemTId = MATERIAL_ITEMTID, .cnt = count});
    gild->setCnt(std::to_string(count));
    gild->setColorEffect(count > 0);
    gild->shader(count > 0 ? "" : Shader::SHADER_TYPE_GRAY);
    // Here the change is meant to reach onSelect(), so that the kept choice is cleared as well.
    if (count == 0 && autoUse->getSelected()) autoUse->setSelected(false);
    showPrice();
}

void ExplorationBattleUI::onSelect(bool on) {
    constexpr int textNoMaterial = 6378;
    // While free rolls are left, the option may be chosen in advance without any material.
    if (on && explorationInfo().rreeCount == 0 && Exploration::getMaterialCnt() == 0) {
        refuse(textNoMaterial);
        autoUse->setSelected(false, CheckBox::Tell::nobody);
    } else {
        explorationInfo().isSelect = on;
    }
    showPrice();
}

// ---- a roll

void ExplorationBattleUI::resetGauge() {
    isCharging_ = false;
    gauge_ = Gauge::idle;
    angle_ = gaugeStart;
}

// Turns degrees into percent: 280 gives about 78, 360 gives 100.
void ExplorationBattleUI::drawGauge() { roundbg2->setPercent(angle_ / 3.6); }

void ExplorationBattleUI::touchStart(const Event::TouchEvent& event) {
    TouchPhase phase = event.touch.etype;
    if (phase == TouchPhase::began) return pressStart();
    // Sliding off the button counts as letting go. Without a roll under way, a release means
    // nothing.
    if ((phase == TouchPhase::ended || phase == TouchPhase::out) && isCharging_) gauge_ = Gauge::released;
}

// Checks everything before the request is sent, and allows one roll at a time. price_ remembers
// how far the player was warned: a free roll sets it to untold, the first press after it to told,
// and a later calm press to paid.
void ExplorationBattleUI::pressStart() {
    constexpr int textNotSoFast = 50107, textPaidFromNowOn = 50124002;
    if (isWalking_ || dieState_ != Die::none) return refuse(textNotSoFast);
    // The answer or the die is still awaited; this is passed over without a message.
    if (isCharging_ || roolNum_ > 0) return;
    bool isFree = explorationInfo().rreeCount > 0;
    std::int64_t price = isFree ? 0 : rollPrice(explorationInfo().isSelect, Exploration::getMaterialCnt());
    if (!master().checkGold(price)) return;
    // After the free rolls, the first tap only says what a roll costs. Hurried taps after it don't pay either.
    bool isUnawares = price_ == Price::untold || (price_ == Price::told && mainScene().isTappingFast());
    if (!isFree && isUnawares) {
        price_ = Price::told;
        return refuse(textPaidFromNowOn, price);
    }
    // From here on paid rolls go through without the warning, until a free roll comes between.
    price_ = isFree ? Price::untold : Price::paid;
    resetGauge();
    // Stays true after the finger is lifted, until onFrame() throws the die.
    isCharging_ = true;
    network().sendMsg(CS_EXPLORATION_ROLL{explorationInfo().isSelect ? 1 : 0});
}

// The answer can come before or after the release. If the finger is still down, the gauge starts
// running; if it is already up, onFrame() sees the steps and throws the die.
void ExplorationBattleUI::onRoll(const Event::ExplorationRoll& event) {
    showFreeRolls();
    roolNum_ += event.roll.steps;
    // The press is no longer waiting, for instance because updataPanel() reset it meanwhile, so
    // nothing else would throw the die.
    if (!isCharging_ && roolNum_ > 0) throwDie();
    else if (gauge_ != Gauge::released) gauge_ = Gauge::running;  // the finger is still on the button
    flyingMaterial_ = 0;
    for (const ExplorationGain& gain : event.roll.awards) {
        if (gain.Tid == MATERIAL_ITEMTID) flyingMaterial_ += gain.num;
        // Gains of earlier rolls stay in the list. In front, the new one is found first when a
        // cell comes up again on a later board.
        gains_.insert(gains_.begin(), gain);
    }
}

bool ExplorationBattleUI::isMoving() const { return isCharging_ || isWalking_ || dieState_ != Die::none; }

// Stricter than not moving: steps may be left over, and under the open result screen the board
// must not jump back to the start.
bool ExplorationBattleUI::isResting() const {
    return !isMoving() && roolNum_ == 0 && !uiManager().isUIOpened(Screen::ExplorationAwardUI);
}

void ExplorationBattleUI::onFrame(double) {
    if (isNewDay_ && isResting()) {
        isNewDay_ = false;
        network().sendMsg(CS_EXPLORATION_INFO{});
    }
    // Idle means that the finger is down and no answer has come, so the gauge stands still.
    if (!isCharging_ || gauge_ == Gauge::idle) return;
    // Both are needed. Until the steps arrive, a released gauge keeps turning.
    if (gauge_ == Gauge::released && roolNum_ > 0) {
        isCharging_ = false;
        throwDie();
    }
    // Runs 280, 284 and so on up to 364, then starts again at 280.
    angle_ = angle_ > gaugeEnd ? gaugeStart : angle_ + gaugeStep;
    drawGauge();
}

void ExplorationBattleUI::removeDie() {
    if (die_) die_->removeFromParent();
    die_ = nullptr;
    dieState_ = Die::none;
}

static std::string sideOfDie(int side) { return fmt::format("ui/exploration/die{}.png", side); }

// The roll continues even if the effect's pictures are still loading.
static void play(Control& die, int effect, const char* name, Call<void()> onEnd) {
    auto light = createAutoreleaseEffect(die, effect, name, Loop::no, std::move(onEnd));
    light->sprite().setPlaysWhileLoading(true);
    light->setZOrder(-1);  // behind the side of the die
}

// The further the gauge had run, the longer the die spins.
void ExplorationBattleUI::throwDie() {
    using namespace engine;
    // The previous die may still be fading out, since the walk starts before it is gone.
    removeDie();
    dieState_ = Die::rolling;
    auto die = create<Control>();
    die->setName("die");
    die->setContentSize({1, 1});
    die->setPosition(dieAt.x * stretch_.x, dieAt.y * stretch_.y);
    board_->addChild(die, dieZ);
    die_ = die.get();
    createEffect(*die, dieRolls, "light", Loop::yes);
    auto side = Sprite::create("side", sideOfDie(1));
    side->setAnchorPoint(0.5f, 0.5f);
    die->addChild(side);
    side->runAction(repeatForever(rotateBy(0.4f, 360)));
    // These sides are random and only for show; letDieFall() puts up the real number.
    side->runAction(repeatForever(sequence(
        delay(0.08f), call([side = side.get()] { side->setTexture(sideOfDie(::dice().between(1, sidesOfDie))); }))));
    // In seconds: 280 degrees give 0, 340 give 2, and the largest angle, 364, gives 2.8.
    die->delayCall([this] { letDieFall(); }, float(angle_ - gaugeStart) / 30);
}

void ExplorationBattleUI::letDieFall() {
    dieState_ = Die::falling;
    die_->removeChildByName("light");
    play(*die_.get(), dieFalls, "light", [this] {
        using namespace engine;
        dieState_ = Die::fallen;
        // The number of the roll, kept within the six pictures and effects that exist.
        int number = std::clamp(roolNum_, 1, sidesOfDie);
        auto& side = *die_->getChild<Sprite>("side");
        side.stopAllActions();
        side.setRotation(0);
        side.setTexture(sideOfDie(number));
        side.runAction(sequence(scaleTo(0.12f, 1.4f), scaleTo(0.12f, 1.2f)));
        // A 3 plays effect 34238 + 3 = 34241.
        play(*die_.get(), dieFalls + number, "result", [this] {
            constexpr float stays = 0.8f, fades = 0.3f;
            // Must be none before walk(), which takes over with isWalking_ in the same call, so no
            // press slips in between.
            dieState_ = Die::none;
            die_->setCascadeOpacityEnabled(true);
            die_->runAction(sequence(delay(stays), fadeOut(fades), removeSelf()));
            walk();
        });
    });
}

// ---- on the way

const ExplorationGain* ExplorationBattleUI::gainOf(int cell) const {
    return findIn(gains_, cell, &ExplorationGain::pos);
}

// Takes one step and is called again when the step is over. It ends at the last cell or when no
// steps are left.
void ExplorationBattleUI::walk() {
    // Checked before the steps: a 4 from cell 19 of 20 leaves three unused, which updateReset()
    // clears after the result screen.
    if (curPos_ >= lastCell()) {
        const ExplorationGain* last = gainOf(lastCell());
        isWalking_ = false;
        maxAward->setVisible(false);
        if (!uiManager().isUIOpened(Screen::ExplorationAwardUI))
            uiManager().openUI(Screen::ExplorationAwardUI, last ? std::optional(*last) : std::nullopt);
        return;
    }
    isWalking_ = roolNum_ > 0;
    if (!isWalking_) return showPrice();
    --roolNum_;
    // curPos_ already names the next cell while the figure is on its way there.
    stepTo(cellAt(++curPos_));
}

void ExplorationBattleUI::stepTo(const ExplorationRow& cell) {
    using namespace engine;
    constexpr int leap = 3;
    constexpr float pause = 0.5f;
    figure_->setDirection(cell.face);
    figure_->playAction(cell.action == leap ? "jump_1" : "move", Loop::yes);
    float height = cell.action == leap ? leapHeight : 0;
    auto move = [this, from = figure_->getPosition(), to = pointOf(cell), height](float share) {
        // A curve that is 0 at both ends and highest in the middle: for a leap, 4 * 150 * 0.5 *
        // 0.5 = 150.
        figure_->setPosition(from + (to - from) * share + Vec2{0, 4 * height * share * (1 - share)});
    };
    auto arrive = [this, &cell] {
        figure_->playAction("stand", Loop::yes);
        openChest(cell);
    };
    // Half a second for the move and half for the pause, so each cell takes one second.
    figure_->runAction(
        sequence(progress(stepSeconds, 0, 1, move), call(arrive), delay(pause), call([this] { walk(); })));
}

// Lets the chest fade and sends its content flying. The chest also vanishes if the server reported
// no gain for it; then there is neither label nor flight.
void ExplorationBattleUI::openChest(const ExplorationRow& cell) {
    using namespace engine;
    constexpr float seconds = 0.5f, grown = 1.3f;
    auto chest = board_->getChild<Control>(chestName(cell.id));
    if (!chest) return;
    const ExplorationGain* gain = gainOf(cell.id);
    int kind = gain ? gain->awardType : -1;
    if (kind == 0 || kind == 2) {
        auto label =
            Image::createWithFrame("says", kind == 0 ? "qk.type.ExplorationBattle04" : "qk.type.ExplorationBattle02");
        label->setAnchorPoint(0.5f, 0.5f);
        label->setPosition(chest->centerInner() + Vec2{0, 1.5f * label->getContentSize().height});
        chest->addChild(label);
    }
    chest->setCascadeOpacityEnabled(true);
    // The chest is hidden, not removed, and gets its normal look back, because chestOn() uses it
    // again on the next board.
    chest->runAction(sequence(together(fadeOut(seconds), scaleTo(seconds, grown)), call([chest] {
        chest->setVisible(false);
        chest->setOpacity(255);
        chest->setScale(1);
        chest->removeChildByName("says");
    })));
    if (gain && conf::item_data().find(gain->Tid)) flyGain(cell, *gain);
}

void ExplorationBattleUI::flyGain(const ExplorationRow& cell, const ExplorationGain& gain) {
    bool isMaterial = gain.Tid == MATERIAL_ITEMTID;
    auto land = [screen = WeakRef(this), gain] {
        if (screen) screen->landGain(gain);  // the player may have left the board during the flight
    };
    // Material flies to its own counter, the rest to the bag. If no bag is in sight, the gain is
    // entered at once.
    DisplayObject* target = isMaterial ? gild.get() : bagInSight();
    Vec2 from = board_->convertToWorldSpace(pointOf(cell));
    if (target) flyItemToTarget(*target, gain.Tid, gain.num, from, land);
    else land();
}

void ExplorationBattleUI::landGain(const ExplorationGain& gain) {
    noAwards->setVisible(false);
    addAwardLine(gain.Tid, gain.num);
    trimAwardLines();
    if (gain.Tid != MATERIAL_ITEMTID) return;
    showMsgOnNode("+" + std::to_string(gain.num), *gild);
    // Releases the landed amount for the counter. The lower bound matters if clearState() has set
    // the sum to 0 during the flight.
    flyingMaterial_ = std::max<std::int64_t>(0, flyingMaterial_ - gain.num);
    showMaterial();
}

// ---- at the end

void ExplorationBattleUI::askReset() {
    constexpr int textNoResetLeft = 50124001;
    if (explorationInfo().resetCount == 0) return refuse(textNoResetLeft);
    Exploration::askReset();
}

// Called when the result screen closes. Shows the finished board with its reset button, without
// asking the server.
void ExplorationBattleUI::updateReset() {
    clearState();
    // Has to follow clearState(), which sets the position to 0; the buttons below would otherwise
    // offer a roll.
    curPos_ = lastCell();
    drawGauge();
    showMaterial(true);
    removeDie();
    showMainButton();
    showFreeRolls();
    showPrice();
}
