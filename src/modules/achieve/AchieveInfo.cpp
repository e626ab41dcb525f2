/*
 * Answers questions about achievements by joining the server's data with the configured rows. Two
 * stores hold a status: overview.statusList, which setOverview replaces as a whole, and progress,
 * which is keyed by achievement. gotAchieveReward updates the entries in both, so that they agree
 * after a claim. Red dots and gold sums read the overview, while the order of a type's list comes
 * from progress.
 */
#include "modules/achieve/AchieveInfo.h"

#include "config/AwardRow.h"
#include "config/ItemDefine.h"

static constexpr std::size_t maxRecent = 10;
// Returned for an achievement without an entry in progress.
static constexpr int unknownProgress = 50;

void AchieveInfo::setOverview(const SC_ACHIEVE_DATA& packet) {
    bool hasGrown = packet.curAttrExp > overview.curAttrExp || packet.currentLv > overview.currentLv;
    // Must run before overview is replaced. The first overview is no gain, since it would be
    // compared with defaults. The level counts beside the experience: going from 90 at level 2 to
    // 10 at level 3 is a gain.
    if (hasGrown && !isDefault) overviewBeforeGain = overview;
    overview = packet;
    isDefault = false;
}

void AchieveInfo::gotAchieveReward(int achieveId) {
    if (auto* known = findIn(progress, achieveId)) known->status = ACHIEVE_STATE_GOTREWARD;
    auto* reached = findIn(overview.statusList, achieveId, &AchieveStatus::achieveId);
    if (reached) reached->status = ACHIEVE_STATE_GOTREWARD;
}

AchieveProgress AchieveInfo::getAchieveDataById(int achieveId) const {
    return valueIn(progress, achieveId, AchieveProgress{.progress = unknownProgress});
}

AchieveState AchieveInfo::getAchieveStatusById(int achieveId) const {
    auto* reached = findIn(overview.statusList, achieveId, &AchieveStatus::achieveId);
    // An achievement missing from the list counts as unfinished.
    return reached ? reached->status : ACHIEVE_STATE_UNFINISH;
}

std::vector<AchieveAttr> AchieveInfo::getAttrNameValue() const {
    if (overview.attrList.empty()) return {{UPDATE_MAX_HP}, {UPDATE_DEFENSE}, {UPDATE_ATTACK}};
    return overview.attrList;
}

// ---- lists

static int rankOf(AchieveState status) {
    if (status == ACHIEVE_STATE_CANREWARD) return 1;
    return status == ACHIEVE_STATE_UNFINISH ? 10 : 100;
}

// Claimable ones first, claimed ones last. This exchange sort is kept, because it also decides the order of equal ones.
template <class Item> static void orderByStatus(std::vector<Item>& items, auto statusOf) {
    // Ranks 10a, 10b, 1 become 1, 10b, 10a: the first pass swaps 10a with 1, which reverses the
    // equal ones. A stable sort would keep 10a before 10b.
    for (std::size_t i = 0; i < items.size(); ++i) {
        for (std::size_t j = i + 1; j < items.size(); ++j) {
            if (rankOf(statusOf(items[i])) > rankOf(statusOf(items[j]))) std::swap(items[i], items[j]);
        }
    }
}

std::vector<AchieveStatus> AchieveInfo::getRecentlyAchieveList() {
    orderByStatus(overview.statusList, [](const AchieveStatus& one) { return one.status; });
    std::vector<AchieveStatus> recent = overview.statusList;
    // Without the minimum, resize would pad a shorter list with empty entries up to ten.
    recent.resize(std::min(recent.size(), maxRecent));
    return recent;
}

std::vector<AchieveType> AchieveInfo::getShowSubCatalogList(int catalog, bool onlyClaimable) const {
    const AchieveCatalogRow* row = conf::achievement().find(catalog);
    std::vector<AchieveType> types = row ? row->sublist : std::vector<AchieveType>();
    std::erase_if(types, [&](const AchieveType& type) {
        return type.show == 0 || (onlyClaimable && !checkTypeRedDot(type.subtype));
    });
    return types;
}

std::vector<const AchieveRow*> AchieveInfo::getShowAchieveList(int typeId, bool onlyClaimable) const {
    std::vector<const AchieveRow*> rows;
    for (const AchieveRow& row : conf::achievement_con().rows()) {
        if (row.subtype != typeId) continue;
        // The filter reads the status from the overview, but the sorting below reads it from
        // progress.
        if (!onlyClaimable || getAchieveStatusById(row.id) == ACHIEVE_STATE_CANREWARD) rows.push_back(&row);
    }
    std::ranges::stable_sort(rows, {}, &AchieveRow::order);
    // Runs second, so the status outranks the configured order; its swaps can also rearrange rows
    // of equal status.
    orderByStatus(rows, [this](const AchieveRow* row) { return getAchieveDataById(row->id).status; });
    return rows;
}

int AchieveInfo::getFirstAwardTypeId(int catalog, bool onlyClaimable) const {
    for (const AchieveType& type : getShowSubCatalogList(catalog, onlyClaimable)) {
        if (checkTypeRedDot(type.subtype)) return type.subtype;
    }
    return 0;
}

// ---- red dots

bool AchieveInfo::checkRedDot() const {
    return contains(overview.statusList, ACHIEVE_STATE_CANREWARD, &AchieveStatus::status);
}

static std::vector<const AchieveRow*> rowsWith(const SC_ACHIEVE_DATA& overview, AchieveState status) {
    std::vector<const AchieveRow*> rows;
    for (const AchieveStatus& reached : overview.statusList) {
        const AchieveRow* row = conf::achievement_con().find(reached.achieveId);
        // Achievements without a configured row are left out, so the callers can use the pointers
        // without a check.
        if (row && reached.status == status) rows.push_back(row);
    }
    return rows;
}

bool AchieveInfo::checkCatalogRedDot(int catalog) const {
    return contains(rowsWith(overview, ACHIEVE_STATE_CANREWARD), catalog, &AchieveRow::type);
}

bool AchieveInfo::checkTypeRedDot(int typeId) const {
    return contains(rowsWith(overview, ACHIEVE_STATE_CANREWARD), typeId, &AchieveRow::subtype);
}

// ---- awards

Awards AchieveInfo::getRewardCfgById(int achieveId) {
    const AchieveRow* row = conf::achievement_con().find(achieveId);
    return row ? conf::awardsOf(row->award_id) : Awards();
}

static std::int64_t boundGoldOf(const AchieveRow& row, int catalog) {
    if (catalog != 0 && row.type != catalog) return 0;
    std::int64_t sum = 0;
    for (const Award& award : AchieveInfo::getRewardCfgById(row.id)) {
        // Awards of 50 and 30 such cards add up to 80; other items add nothing.
        if (award.itemTId == BINDGOLD_CARD_TID) sum += award.cnt;
    }
    return sum;
}

std::int64_t AchieveInfo::getTypeGoldCount(int catalog) {
    std::int64_t sum = 0;
    for (const AchieveRow& row : conf::achievement_con().rows()) sum += boundGoldOf(row, catalog);
    return sum;
}

std::int64_t AchieveInfo::getGotGoldNum(int catalog) const {
    std::int64_t sum = 0;
    // Sums the claimed achievements, where getTypeGoldCount sums all configured ones, claimed or
    // not.
    for (const AchieveRow* row : rowsWith(overview, ACHIEVE_STATE_GOTREWARD)) sum += boundGoldOf(*row, catalog);
    return sum;
}
