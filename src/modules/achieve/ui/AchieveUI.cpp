/*
 * Draws the achievement page and handles its claims. catalog_ and typeId_ hold the choice on the
 * left, and the refresh methods redraw both sides from achieveInfo(). Choosing a type shows what
 * is already known and asks the server for more; the answer comes back as an event that refills
 * the list in place. A claim goes from a line's button through claim() to the server, and
 * onAchieveAward() marks the line when the answer arrives. Two flags connect these steps:
 * isClaiming_ tells this page's own claim from others, and isRecentFrozen_ holds back refills of
 * the recent list meanwhile.
 */
#include "modules/achieve/ui/AchieveUI.h"

#include "core/SystemEvents.h"
#include "core/base/TapMeaning.h"
#include "core/ui/Flights.h"
#include "core/ui/Progress.h"
#include "core/utils/SharedTexts.h"
#include "modules/achieve/AchieveInfo.h"
#include "modules/achieve/ui/AchieveOverview.h"
#include "modules/item/ui/ItemGrid.h"

// The entry at index 0 belongs to catalogue 1. The length of this array also decides how many
// catalogues refreshCatalogList() adds.
static constexpr int CATALOG_TAB_NAME[] = {100906, 100907, 100908, 100909};
static constexpr int textAchievements = 100764, textNotReached = 100765, textNoneYet = 100766;
static constexpr int textOnlyClaimable = 130083;
static constexpr Color COLOR_NORMAL{199, 179, 158}, COLOR_SELECTED{255, 255, 255};
static constexpr int pointsItem = 10015;
// Must outlast the animation in stamp(), which takes 0.2 + 0.1 + 0.1 = 0.4 seconds, as the recent
// list may be refilled after this time.
static constexpr double stampSeconds = 1;

// A newly chosen list fades in; an update from the server keeps the scroll position.
static FillOptions options(bool fadesIn) {
    return fadesIn ? FillOptions{.fade = 0.3f, .step = 0.02f} : FillOptions{.jumpToTop = false};
}

WindowData AchieveWindowUI::getWindowData() {
    return {pageKind<AchieveUI>("char/CharAchieveUISkin"), lang(textAchievements)};
}

void AchieveUI::build() {
    rowOf<AchieveOverview>(*overview).build();
    none->setString(lang(textNoneYet));
    title->setString("");
    checkShowAchieve->label()->setString(lang(textOnlyClaimable));
    checkShowAchieve->onChange = [this](bool) {
        // While all catalogues are folded, refreshAchieveList() does nothing, so the new filter
        // would not reach the right side. Selecting the folded catalogue unfolds it again and
        // redraws everything.
        if (catalog_ == 0) selectCatalog(folded_);
        else refreshView();
    };
    for (ListView* list : {catalogList.get(), achieveList.get(), finishList.get()}) list->setBounceEnabled(false);
}

void AchieveUI::onShow() {
    // Each showing starts at the overview. folded_ needs no reset, because it is read only while
    // catalog_ is 0, and selectCatalog() sets both together.
    catalog_ = ACHIEVE_OVERVIEW;
    typeId_ = 0;
    isClaiming_ = isRecentFrozen_ = false;
    listen<Event::AchieveData>([this](auto&) { refreshOverview(false); });
    listen<Event::AchieveData>(&AchieveUI::refreshMarks);
    listen<Event::AchieveTypeData>([this](auto&) { refreshAchieveList(false); });
    listen<Event::AddAchieve>(&AchieveUI::onAddAchieve);
    listen(&AchieveUI::onAchieveAward);

    listen<Event::Disconnect>([this](const auto&) { isClaiming_ = isRecentFrozen_ = false; });  // no answer will come
    every(10, [this] { askForType(); });  // auto-fight may bring progress behind the window
    network().sendMsg(CS_ACHIEVE_DATA{});
    // Draws what is known already; the answer to the request above updates it through the
    // listeners.
    refreshView();
}

void AchieveUI::refreshView() {
    bool isOverview = catalog_ == ACHIEVE_OVERVIEW;
    overview->setVisible(isOverview);
    mid->setVisible(!isOverview);
    achieveList->setVisible(!isOverview);
    // Runs for the other catalogues too, since it also hides the recent list and its empty text.
    refreshOverview(true);
    refreshCatalogList();
    // Needed even though refreshCatalogList() may fill this list through selectType(): when the
    // chosen type stays listed or there is no type to choose, nothing else applies the filter or
    // updates noneToClaim.
    refreshAchieveList(true);
}

// ---- catalogues and types

struct CatalogEntry : Bound {
    Child<Control> entry{this, "."};
    Child<Label> title{this, "title"};
    Child<DisplayObject> bgSelected{this, "bgSelected"};
    int catalog = 0, typeId = 0;  // only one of the two is set
};

// Rebuilds the left side from nothing: every catalogue in order, with the types of the chosen one
// directly below it. If the chosen type is no longer among them, another is selected.
void AchieveUI::refreshCatalogList() {
    bool onlyClaimable = checkShowAchieve->getSelected();
    std::vector<AchieveType> types = achieveInfo().getShowSubCatalogList(catalog_, onlyClaimable);
    catalogList->clearAllItems();
    for (int catalog = 1; catalog <= std::ssize(CATALOG_TAB_NAME); ++catalog) {
        addCatalog(catalog);
        if (catalog != catalog_) continue;
        for (const AchieveType& type : types) addType(type);
    }
    // The rows were inserted with Refresh::later, so the list is laid out once here and not for
    // each row.
    catalogList->refresh();
    catalogList->jumpToTop();
    // The filter can drop the chosen type, and selectCatalog() sets it to 0. The first type with
    // an award is then preferred, else the first one listed. If there are no types, typeId_ stays
    // as it was.
    bool isChosenListed = contains(types, typeId_, &AchieveType::subtype);
    if (!isChosenListed && !types.empty()) {
        int withAward = achieveInfo().getFirstAwardTypeId(catalog_, onlyClaimable);
        selectType(withAward != 0 ? withAward : types.front().subtype);
    }
    // selectType() has marked the rows only if it ran and changed the type; in the other cases the
    // new rows still lack their colours and red dots.
    refreshMarks();
}

void AchieveUI::addCatalog(int catalog) {
    CatalogEntry& row = rowOf<CatalogEntry>(*catalogList->insertItemModel(Refresh::later, "defaultCatalog"));
    row.catalog = catalog;
    setTapTarget(*row.entry, catalog);
    row.title->setString(lang(CATALOG_TAB_NAME[catalog - 1]));
    // The overview has no types to unfold, so it gets neither arrow.
    row.entry->getChild("arrowNormal")->setVisible(catalog != ACHIEVE_OVERVIEW && catalog != catalog_);
    row.entry->getChild("arrowSelected")->setVisible(catalog != ACHIEVE_OVERVIEW && catalog == catalog_);
    onTap(*row.entry, [this, catalog] { selectCatalog(catalog); });
}

void AchieveUI::addType(const AchieveType& type) {
    CatalogEntry& row = rowOf<CatalogEntry>(*catalogList->insertItemModel(Refresh::later, "defaultType"));
    row.typeId = type.subtype;
    setTapTarget(*row.entry, type.subtype);
    row.title->setString(type.name);
    // Captures the id by value, because the type itself lives in a local vector of
    // refreshCatalogList() that is gone before any tap.
    onTap(*row.entry, [this, typeId = type.subtype] { selectType(typeId); });
}

// Updates the selection and red dots on the existing rows without rebuilding them. It also copies
// the chosen type's name to the title on the right.
void AchieveUI::refreshMarks() {
    for (const Ref<DisplayObject>& item : catalogList->getItems()) {
        CatalogEntry& row = rowOf<CatalogEntry>(*item);
        bool isType = row.typeId != 0;
        // Catalogues are numbered from 1, so none is marked while catalog_ is 0.
        bool chosen = isType ? row.typeId == typeId_ : row.catalog == catalog_;
        row.bgSelected->setVisible(chosen);
        row.title->setColor(chosen ? COLOR_SELECTED : COLOR_NORMAL);
        if (isType && chosen) title->setString(row.title->getString());
        commonUI().setRedDot(
            *row.entry,
            isType ? achieveInfo().checkTypeRedDot(row.typeId) : achieveInfo().checkCatalogRedDot(row.catalog), -8, -8);
    }
}

// A second tap folds the catalogue; the right side stays as it is.
void AchieveUI::selectCatalog(int catalog) {
    // The overview can't be folded, so a tap on it while it is open changes nothing.
    if (catalog == catalog_ && catalog == ACHIEVE_OVERVIEW) return;
    bool folds = catalog == catalog_;
    folded_ = catalog;
    catalog_ = folds ? 0 : catalog;
    // With no type chosen, refreshCatalogList() picks one for the newly opened catalogue, and
    // askForType() sends nothing until then.
    typeId_ = 0;
    if (folds) return refreshCatalogList();
    title->setString("");
    refreshView();
}

// The new id is stored first, because all three calls after it read typeId_. The list is filled at
// once with what is known; Event::AchieveTypeData later refills it without moving the scroll
// position.
void AchieveUI::selectType(int typeId) {
    if (typeId_ == typeId) return;
    typeId_ = typeId;
    askForType();
    refreshMarks();
    refreshAchieveList(true);
}

void AchieveUI::askForType() {
    if (typeId_ != 0) network().sendMsg(CS_ACHIEVE_TYPE_DATA{typeId_});
}

// ---- achievements

struct AchieveUI::Line : Bound {
    Child<Image> icon{this, "icon"};
    Child<Label> name{this, "name"}, goal{this, "goal"}, percentage{this, "progress/percentage"};
    Child<DisplayObject> progress{this, "progress"}, imgGot{this, "imgGot"};
    Child<Progress> achieveProgress{this, "progress/achieveProgress"};
    Child<ItemGrid> goods1{this, "goods1"}, goods2{this, "goods2"};
    Child<Button> get{this, "get"};
    // Lets onAchieveAward() find the line that an answer belongs to.
    int achieveId = 0;
};

void AchieveUI::refreshOverview(bool fadesIn) {
    bool isOverview = catalog_ == ACHIEVE_OVERVIEW;
    if (isOverview) rowOf<AchieveOverview>(*overview).refresh();
    std::vector<AchieveStatus> recent = achieveInfo().getRecentlyAchieveList();
    // showLine() looks up each row with at(), so ids that the table lacks must be dropped before
    // the list is filled or found to be empty.
    std::erase_if(recent, [](const AchieveStatus& one) { return !conf::achievement_con().find(one.achieveId); });
    finishList->setVisible(isOverview && !recent.empty());
    none->setVisible(isOverview && recent.empty());
    // Visibility and the overview's own part are up to date by now; only the refill waits, so that
    // a claimed line doesn't move away during its stamp.
    if (!isOverview || isRecentFrozen_) return;
    fill(*finishList, recent, [this](Line& line, const AchieveStatus& one, int) {
        // This list knows just two looks: claimable, or already taken for any other status.
        showLine(line, one.achieveId, one.status == ACHIEVE_STATE_CANREWARD ? one.status : ACHIEVE_STATE_GOTREWARD);
        line.progress->setVisible(false);
    }, options(fadesIn));
}

void AchieveUI::refreshAchieveList(bool fadesIn) {
    if (catalog_ == 0) return;
    auto rows = achieveInfo().getShowAchieveList(typeId_, checkShowAchieve->getSelected());
    // As long as no progress is known for any of these rows, their bars and claim buttons stay
    // hidden, so that no default state is shown as if it were real.
    bool hasProgress =
        std::ranges::any_of(rows, [](const AchieveRow* row) { return achieveInfo().progress.contains(row->id); });
    noneToClaim->setVisible(catalog_ != ACHIEVE_OVERVIEW && rows.empty());
    fill(*achieveList, rows, [this, hasProgress](Line& line, const AchieveRow* row, int) {
        AchieveProgress state = achieveInfo().getAchieveDataById(row->id);
        showLine(line, row->id, state.status);
        line.progress->setVisible(hasProgress);
        // Only hides the button: showLine() has just set its visibility from the status, and
        // showing it here would bring it back on taken achievements.
        if (!hasProgress) line.get->setVisible(false);
        line.achieveProgress->setPercent(state.progress);
        line.percentage->setString(std::to_string(state.progress) + "%");
    }, options(fadesIn));
}

// Fills the parts that both lists share; the callers set the progress bar afterwards. Only the
// first award has a slot, and the second slot shows the row's achievement points.
void AchieveUI::showLine(Line& line, int achieveId, int status) {
    const AchieveRow& row = conf::achievement_con().at(achieveId);
    Awards awards = AchieveInfo::getRewardCfgById(achieveId);
    line.achieveId = achieveId;
    line.icon->setTextureAsync("ui/icon/achievement/" + row.icon + ".png");
    line.name->setString(row.name);
    line.goal->setString(row.condition);
    if (awards.empty()) line.goods1->clearGrid();
    else line.goods1->show(awards.front());
    line.goods2->show(Award{pointsItem, row.achieve});

    line.imgGot->setVisible(status == ACHIEVE_STATE_GOTREWARD);
    line.get->setVisible(status != ACHIEVE_STATE_GOTREWARD);
    line.get->setString(lang(texts::claim));
    line.get->onClick = [this, achieveId] { claim(achieveId); };
    // The disabled button gets the same action, and claim() answers it with the reason for
    // refusing.
    if (status == ACHIEVE_STATE_UNFINISH) disable(*line.get, [this, achieveId] { claim(achieveId); });
    else enable(*line.get);
    commonUI().setRedDot(*line.get, status == ACHIEVE_STATE_CANREWARD);
}

// ---- claims

void AchieveUI::claim(int achieveId) {
    // Reads the status again, since it may have changed after the line was drawn.
    AchieveState status = achieveInfo().getAchieveStatusById(achieveId);
    if (status == ACHIEVE_STATE_UNFINISH) return refuse(textNotReached);
    // The flags below are set only if the message was really sent; otherwise no answer would come
    // to clear them.
    if (status != ACHIEVE_STATE_CANREWARD || !network().sendMsg(CS_ACHIEVE_AWARD{achieveId})) return;
    isClaiming_ = true;
    isRecentFrozen_ = catalog_ == ACHIEVE_OVERVIEW;
}

static void stamp(DisplayObject& mark) {
    using namespace engine;
    mark.setVisible(true);
    mark.setScale(2);
    mark.runAction(sequence(scaleTo(0.2f, 1), scaleTo(0.1f, 1.2f), scaleTo(0.1f, 1)));
}

void AchieveUI::onAchieveAward(const Event::AchieveAward& award) {
    // Any answer ends the wait. Only a claim made on this page lets the item fly to the bag; the
    // stamp appears in either case.
    bool isOwn = std::exchange(isClaiming_, false);
    if (award.rc != Granted::yes) {
        isRecentFrozen_ = false;
        return;
    }
    ListView& list = catalog_ == ACHIEVE_OVERVIEW ? *finishList : *achieveList;
    for (const Ref<DisplayObject>& item : list.getItems()) {
        Line& line = rowOf<Line>(*item);
        if (line.achieveId != award.achieveId) continue;
        line.get->setVisible(false);
        stamp(*line.imgGot);
        if (isOwn) flyItemToBag(line.goods1->getTid(), 1, line.goods1->convertToWorldSpace(line.goods1->centerInner()));
    }
    refreshMarks();
    after(stampSeconds, [this] {
        // If another claim is waiting by now, the list stays frozen and that claim's answer starts
        // its own timer. The exchange makes sure that several timers refill the list only once.
        if (!isClaiming_ && std::exchange(isRecentFrozen_, false)) refreshOverview(false);
    });
}

void AchieveUI::onAddAchieve() {
    // The new achievement may belong to the type on show, whose progress comes only on request.
    askForType();
    refreshOverview(false);
}
