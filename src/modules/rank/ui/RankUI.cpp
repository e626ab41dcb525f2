/*
 * Shows one leaderboard at a time and is reused for all tabs. onShow sets the kind, shows a list
 * that is already loaded or requests it, and chooses a row; a list that arrives later goes through
 * onRankDataInit. Both ways end in choose(), which redraws the rows and shows the chosen player.
 * Figures change through a fade, and for player models only after the server has sent the looks.
 * Handlers look up the list anew each time, because an update or a reconnect can clear it while
 * the page is open.
 */
#include "modules/rank/ui/RankUI.h"

#include "core/frames/Painting.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/friend/FriendInterface.h"
#include "modules/master/Master.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountLogic.h"
#include "modules/mount/ui/LineModel.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "platform/formats/Paths.h"

#include <fmt/format.h>

static constexpr int textPlace = 100613, textPlayer = 70902, textGuild = 70903, textRefreshed = 130690;
static constexpr int textInspect = 70909, textBefriend = 70910, textCompare = 70911;
static constexpr int unionJustice = 1, unionNil = 0;
static constexpr int capital = 103;  // the map in the background

// Runs before any tab is shown. The handlers read kind_ when they are called, so they needn't be
// set again for another tab.
void RankUI::build() {
    txtTitleRank->setString(lang(textPlace));
    txtTitleName1->setString(lang(textPlayer));
    txtTitleName2->setString(lang(textGuild));
    myRankTitle->setString(lang(texts::ownRank));
    refreshInfo->setString(lang(textRefreshed));
    btnInfo->setString(lang(textInspect));
    btnAddFriend->setString(lang(textBefriend));
    btnCompare->setString(lang(textCompare));

    place->clipToBounds();
    Painting::createIn(*place)->showPicture(paths::mapView(capital, "fame"));
    figureShow_ = figure->add(createFigurePortrait());
    figureShow_->moveToCenter();
    figure->setScale(0.9f);  // so that wings don't cover the tabs
    fightNumber_ = createFightEffect(*fight, {.center = true});

    list->setCallBack([this](DisplayObject& cell, int number) { showRow(cell, number); });
    list->on<Event::ScrollEvent>([this](const Event::ScrollEvent& scroll) {
        if (scroll.etype == ScrollKind::bottom) addBatch();
    });
    btnInfo->onClick = [this] { inspect(); };
    btnAddFriend->onClick = [this] { befriend(); };
    disable(*btnCompare, [] { refuse(texts::functionNotOpenYet); });
    gotoJingjie->onClick = [this] {
        // Kinds that rank players have no line to open.
        if (kind_->line) MountLogic::openMountUI(*kind_->line);
    };
}

void RankUI::onShow(ViewRankType view) {
    // Must come first: the listeners, showList and choose all read it.
    kind_ = &RankDefine::kindOf(view);
    listen<Event::PlayerDataReady>([this](const Event::PlayerDataReady& looks) { onPlayerDataReady(looks); });
    listen<Event::RankDataInit>([this](const Event::RankDataInit& list) {
        if (list.type == kind_->type) onRankDataInit();  // the tab may have changed since the request
    });
    // The lists are already cleared when this arrives. Only the shown kind is requested now; the
    // others follow when their tabs are opened.
    listen<Event::RankDataUpdate>([this](const auto&) { rankInfo().reqRankData(kind_->type); });
    // A reconnect clears all lists. Open windows repeat their requests, but this one sent none if its list was already
    // loaded.
    listen<Event::EnterGameEnd>([this](const Event::EnterGameEnd& entered) {
        if (entered.isRelogin) rankInfo().reqRankData(kind_->type);
    });
    listen<Event::FriendListInit, Event::FriendAdd, Event::FriendRemove>(&RankUI::showFriendship);
    txtTitleType->setString(lang(kind_->valueName));
    myRank->setVisible(false);  // until the response arrives
    showList();
    // Needs the row count from showList. If the list is still on its way, nobody is chosen, and
    // onRankDataInit moves the choice to row 1.
    choose(rowCount_ > 0 ? 1 : 0);
}

// ---- the list

void RankUI::showList() {
    rowCount_ = 0;
    list->setDataCount(0);
    if (rankInfo().getRankTypeList(kind_->type)) refreshMyRank();
    else rankInfo().reqRankData(kind_->type);
    // Does nothing if the list was just requested; onRankDataInit then adds the first rows.
    addBatch();
}

void RankUI::addBatch() {
    const RankInfo::List* players = rankInfo().getRankTypeList(kind_->type);
    int all = players ? int(players->size()) : 0;
    if (rowCount_ >= all) return;
    // The last batch may be smaller: with batches of 20, 45 players would give 20, 40 and then 45
    // rows.
    rowCount_ = std::min(rowCount_ + RankDefine::PageItemNum, all);
    list->setDataCountInPlace(rowCount_);
}

void RankUI::Row::show(const RankVo& player, const RankKind& kind, int unionId) {
    // notRanked is -1 and is passed on as 0.
    showRank(std::max(0, player.index));
    showShortened(*txtPlayerName, player.name);
    showShortened(*txtGuildName, player.guildName.empty() ? lang(texts::nobody) : player.guildName);
    txtFight->setString(kind.shownValue(player.value));
    for (Label* label : {txtRank.get(), txtPlayerName.get(), txtGuildName.get(), txtFight.get()})
        label->setFontColor(rankInk(player.index));
    // The union is a separate argument because a row that getMyRankVo builds has none;
    // refreshMyRank takes it from the player's attributes.
    imgCampIcon->setVisible(unionId != unionNil);
    if (unionId != unionNil)
        imgCampIcon->setSpriteFrameByName(unionId == unionJustice ? "qk.img.justice4" : "qk.img.evil4");
}

void RankUI::showRow(DisplayObject& cell, int number) {
    const RankInfo::List* players = rankInfo().getRankTypeList(kind_->type);
    // After an update the table may still have rows while the list is gone or has become shorter.
    // Such a cell keeps what it showed.
    if (!players || number > int(players->size())) return;
    const RankVo& player = (*players)[std::size_t(number - 1)];
    Row& row = rowOf<Row>(cell);
    row.show(player, *kind_, player.unionId);
    row.select(number == chosenRow_);
    row.onTapAt([this, number](Vec2 at) { onRowTapped(number, at); });
}

void RankUI::refreshMyRank() {
    Row& row = rowOf<Row>(*myRank);
    row.show(rankInfo().getMyRankVo(kind_->type), *kind_, int(master().attributes().unionId));
    myRank->setVisible(true);
}

// A list may come again, after a reconnect or with a new ranking. The scroll position and the chosen player stay.
void RankUI::onRankDataInit() {
    const RankInfo::List* players = rankInfo().getRankTypeList(kind_->type);
    if (!players) return;
    // Keeps as many rows as were shown, but at least one batch and no more than the list has: 40
    // shown rows and a new list of 30 give 30.
    rowCount_ = std::min(std::max(rowCount_, RankDefine::PageItemNum), int(players->size()));
    list->setDataCountInPlace(rowCount_);
    refreshMyRank();
    // Looks for the chosen player in the shown rows only. If he has dropped below them or left the
    // list, the choice stays at his old row number.
    auto same = std::ranges::find(players->begin(), players->begin() + rowCount_, chosenId_, &RankVo::id);
    int number = same != players->begin() + rowCount_ ? int(same - players->begin()) + 1 : chosenRow_;
    // An empty list gives 0, nobody. On the first load 0 becomes 1, and row 12 of a list that now
    // has 8 rows becomes 8.
    choose(std::clamp(number, std::min(1, rowCount_), rowCount_));
}

// ---- the chosen player

const RankVo* RankUI::chosen() const {
    // The pointer leads into the stored list, so it's valid only until that list is replaced or
    // cleared. Callers use it at once and don't keep it.
    const RankInfo::List* players = rankInfo().getRankTypeList(kind_->type);
    bool isThere = players && chosenRow_ >= 1 && chosenRow_ <= int(players->size());
    return isThere ? &(*players)[std::size_t(chosenRow_ - 1)] : nullptr;
}

void RankUI::onRowTapped(int number, Vec2 at) {
    const RankVo* player = chosen();
    // The first tap on a row chooses it; a second tap on the same row opens the menu, except on
    // the player himself.
    if (number != chosenRow_ || !player) return choose(number);
    if (player->id == master().attributes().playerId) return;
    showPlayerMenyUI(
        {.at = at, .playerId = player->id, .playerName = player->name, .btnList = {PlayerMenu::PrivateChat}});
}

void RankUI::choose(int number) {
    // Set before the refresh, since showRow compares each row's number with it to mark the chosen
    // one.
    chosenRow_ = number;
    list->refreshAllItems();
    showChosen();
}

void RankUI::showChosen() {
    const RankVo* player = chosen();
    // Must be set before showFriendship, which looks up this id.
    chosenId_ = player ? player->id : PlayerId();
    bool isOther = player && player->id != master().attributes().playerId;
    for (Button* button : {btnInfo.get(), btnAddFriend.get(), btnCompare.get()}) button->setVisible(isOther);
    showFriendship();
    chosenInfo->setVisible(player);
    lvName->setVisible(player && kind_->line);
    gotoJingjie->setVisible(player && kind_->line);
    model->setVisible(player);
    model->stopAllActions();  // a pending change was meant for another tab
    // Not earlier: a tab whose list hasn't arrived must stop the old change too, because
    // showLineFigure would read a line that the new kind may not have.
    if (!player) return;
    playerName->setString(player->name);
    fightNumber_.setString(player->fight);

    // Between a player model and a line's figure, the model is hidden at once, so that nothing of
    // the old tab shows while the looks are on their way. The fade-in of changeFigure brings it
    // back.
    if (isPlayerModel_ != kind_->isPlayerModelType()) {
        isPlayerModel_ = kind_->isPlayerModelType();
        model->setOpacity(0);
    }
    figure->setVisible(kind_->isPlayerModelType());
    line->setVisible(!kind_->isPlayerModelType());
    // The looks aren't in the list. onPlayerDataReady goes on when they arrive. From here on, the
    // kind must have a line.
    if (kind_->isPlayerModelType()) return rankInfo().reqPlayerLooks(kind_->type, player->id);

    const MountKind& mount = MountDefine::kindOf(*kind_->line);
    int bigStep = MountDefine::getBigStepByStep(int(player->value));
    // Two digits for the big step: old type 2 and big step 3 give "mountname_2_03".
    levelName->setSpriteFrameByName(fmt::format("mountname_{}_{:02}", mount.oldType, bigStep));
    levelName->setFrameSize();
    for (const RankKind& kind : RankDefine::RANK_LIST) {
        if (!kind.line) continue;
        bool isLingQi = kind.type == RankType::LingQi;
        // Children are named after the type's number, as in "jingjie3", except for LingQi, whose
        // child has the number of entries in RANK_LIST.
        std::string name = fmt::format("jingjie{}", isLingQi ? int(std::size(RankDefine::RANK_LIST)) : int(kind.type));
        // Compares addresses, so kind_ must point into RANK_LIST and not to a copy.
        gotoJingjie->getChild(name)->setVisible(&kind == kind_);
    }
    // The step is captured as a number, because the list may be replaced before the fade-out ends.
    changeFigure([this, step = int(player->value)] { showLineFigure(step); });
}

// Fades the figure out, changes it, and fades it in. Weapons then float.
void RankUI::changeFigure(Call<void()> change) {
    using namespace engine;
    constexpr float outSeconds = 0.15f, inSeconds = 0.25f, floatSeconds = 1.5f, floatBy = 10;
    constexpr int faintest = 10;
    // Also ends an earlier change that is still waiting and the endless floating. After quick taps
    // on several rows, only the last change runs.
    model->stopAllActions();
    bool floats = kind_->type == RankType::Shenbing || kind_->type == RankType::PetWeapon;
    model->runAction(sequence(fadeTo(outSeconds, faintest), call([=, this] {
        change();
        // A stopped float may have left the model away from its home.
        model->setPosition(model->home());
        model->runAction(fadeIn(inSeconds));
        if (!floats) return;
        auto floatTo = [this](float height) {
            return eased(Ease::sineOut, moveTo(floatSeconds, model->home() + Vec2{0, height}));
        };
        // Moves by 10 and back, 1.5 seconds each way, until stopAllActions. It runs beside the
        // fade-in, not after it.
        model->runAction(repeatForever(sequence(floatTo(floatBy), floatTo(0))));
    })));
}

void RankUI::onPlayerDataReady(const Event::PlayerDataReady& looks) {
    // The answer may come after a switch to a growth line's tab.
    if (!kind_->isPlayerModelType()) return;
    // Captures the data itself, as the change runs only after the fade-out, when the event is
    // over.
    changeFigure([this, data = looks.data] { figureShow_->updateFigure(data.cloth, data.weapon, data.wing); });
}

void RankUI::showLineFigure(int step) {
    // Removes the previous figure; otherwise the two would stand in one place.
    line->removeAllChildren();
    ResultEffect look = LineModel::lookOf(*kind_->line, step);
    look.id2 = 0;                                             // skips the effect that plays first
    if (kind_->type == RankType::LingQi) look.scale = 0.85f;  // long swords lie flat, and would be too wide
    line->add(create<LineModel>("mountshow", look))->setPosition(line->innerPoint(0.5f, 0));
}

void RankUI::showFriendship() {
    // The disabled button still gets befriend() as its action, so a tap on it goes to
    // FriendInterface as well.
    if (FriendInterface::getFriendById(chosenId_)) disable(*btnAddFriend, [this] { befriend(); });
    else enable(*btnAddFriend);
}

void RankUI::inspect() {
    if (const RankVo* player = chosen()) openShowInfoUI(player->id);
}

void RankUI::befriend() {
    if (const RankVo* player = chosen()) FriendInterface::addFriend(player->id);
}
