/*
 * Keeps the client's copy of the player's cards and answers what the screens ask about them: what
 * can be upgraded, on which page, and with which texts. Packets go into dataList_, and
 * updateStepupData() then rebuilds the list of upgradable cards, which depends on the player's
 * level as well as on the cards. The pages come from the config tables alone and are built once.
 * The free functions read the same kept atlasInfo(), and huntCard() leads from a card to its
 * monster.
 */
#include "modules/atlas/AtlasInfo.h"

#include "config/DupRow.h"
#include "config/MonsterRow.h"
#include "config/SceneRow.h"
#include "core/ui/Helpers.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/dup/Dup.h"
#include "modules/funcOpen/Gate.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/public/PublicDefine.h"
#include "modules/task/TaskLogic.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/model/util/MapTypeUtil.h"

#include <fmt/format.h>

// The config has one entry per level, the entry of level n at index n - 1.
static int maxLevelOf(const AtlasRow& row) { return int(row.card.size()); }
static bool isLevelReached(const AtlasRow& row) { return master().attributes().level >= row.open_lvl; }

// The level is compared too, because copiesNeeded() still gives a count at the highest level, and
// spare copies would otherwise make a finished card look upgradable.
static bool hasCopiesForNext(const AtlasRow& row, const AtlasCard& card) {
    return card.level < maxLevelOf(row) && card.num >= copiesNeeded(row);
}

// ---- packets

void AtlasInfo::updateData(const std::vector<AtlasCard>& cards) {
    for (const AtlasCard& card : cards) {
        // Ids without a config row are dropped here, since other methods look up the row of each
        // stored card without checking that it exists.
        if (conf::atlas_data().find(card.id)) dataList_[card.id] = card;
    }
    updateStepupData();
}

void AtlasInfo::updateAtlasNum(const std::vector<AtlasCount>& counts) {
    for (const AtlasCount& count : counts) {
        if (!conf::atlas_data().find(count.id)) continue;
        // The card may be new to the list, so its id is set as well. Level and attributes stay as
        // they are.
        dataList_[count.id].id = count.id;
        dataList_[count.id].num = count.num;
    }
    updateStepupData();
}

// Brings the sum into a fixed order for display. An attribute that the server hasn't listed gets
// the value 0, so there are five entries after each packet.
void AtlasInfo::updateProAndPower(const SC_ATLAS_ATTRI& sum) {
    constexpr int listed[] = {ATK, DEF, MHP, CRT, STA};
    power_ = sum.power;
    proList_.clear();
    for (int type : listed) {
        auto* found = findIn(sum.attrList, type, &AtlasAttribute::type);
        proList_.push_back({type, found ? found->value : 0});
    }
}

void AtlasInfo::updateStepupData() {
    std::vector<int> now;
    for (const auto& [id, card] : dataList_) {
        const AtlasRow& row = conf::atlas_data().at(id);
        if (isLevelReached(row) && hasCopiesForNext(row, card)) now.push_back(id);
    }
    // Both lists are in ascending order of id, as the map is, so they differ only if a card has
    // joined or left.
    isUpChange_ = upList_.empty() || upList_ != now;
    upList_ = std::move(now);
}

// ---- pages

const std::vector<AtlasInfo::Page>& AtlasInfo::getPageData(int tab) {
    if (pageData_.empty()) {
        for (const AtlasRow& row : conf::atlas_data().rows()) {
            std::vector<Page>& pages = pageData_[row.type];
            // Page numbers start at 1. The list grows to the highest number met so far, so rows
            // may come in any order, and a number without rows leaves an empty page.
            if (int(pages.size()) < row.page) pages.resize(std::size_t(row.page));
            pages.at(std::size_t(row.page - 1)).push_back(&row);
        }
        // The id decides between monsters of equal level, which keeps the order of slots fixed.
        auto byLevel = [](const AtlasRow* row) { return std::pair(conf::monster().at(row->model_id).lv, row->id); };
        for (auto& [type, pages] : pageData_) {
            for (Page& page : pages) std::ranges::sort(page, {}, byLevel);
        }
    }
    return pageData_[tab];
}

const AtlasInfo::Page* AtlasInfo::getPageData(int tab, int page) {
    const std::vector<Page>& pages = getPageData(tab);
    return page >= 1 && page <= int(pages.size()) ? &pages[std::size_t(page - 1)] : nullptr;
}

// ---- cards

const AtlasCard& AtlasInfo::getCard(int cardId) const {
    // Static, because callers get a reference that must outlive the call.
    static const AtlasCard none;
    auto* found = findIn(dataList_, cardId);
    return found ? *found : none;
}

bool AtlasInfo::canLevelUpIn(int tab) const {
    return std::ranges::any_of(upList_, [tab](int id) { return conf::atlas_data().at(id).type == tab; });
}

// A card is offered from its first copy on, even if activating it takes more.
static bool isOfferedToUpgrade(const AtlasRow& row) {
    ATLAS_INFO_STATE state = getCardStateById(row);
    return state == ATLAS_INFO_STATE::CAN_ACTIVATE || state == ATLAS_INFO_STATE::CAN_LEVEL_UP;
}

// The first upgradable card ends the search: the third card of page 2 gives {2, 3, true}. Without
// one, a search of all pages returns the last page whose first card is open to the player, and a
// search of one page returns that page, both with slot 1.
AtlasChoice AtlasInfo::getNextCanLevelUpCardInfo(int tab, int page) {
    AtlasChoice choice{.page = page};
    const std::vector<Page>& pages = getPageData(tab);
    for (int number = 1; number <= int(pages.size()); ++number) {
        if (page != 0 && number != page) continue;
        const Page& cards = pages[std::size_t(number - 1)];
        if (page == 0 && !cards.empty() && isLevelReached(*cards.front())) choice.page = number;
        auto found = std::ranges::find_if(cards, [](const AtlasRow* row) { return isOfferedToUpgrade(*row); });
        if (found != cards.end()) return {number, int(found - cards.begin()) + 1, true};
    }
    return choice;
}

AtlasCounts AtlasInfo::getCardHadAndFinishedCnt() const {
    AtlasCounts counts;
    for (const auto& [id, card] : dataList_) {
        ++counts.total;
        counts.activated += card.level > 0;
        counts.completed += card.level == maxLevelOf(conf::atlas_data().at(id));
    }
    return counts;
}

// ---- a card, for the screens

std::int64_t copiesNeeded(const AtlasRow& row) {
    if (row.card.empty()) return 0;
    // Level 0 gives 1 and so the first entry; level 15 of 15 gives 16, which is cut back to 15. A
    // row without levels has to return earlier, as the upper bound would lie below the lower one.
    int next = std::clamp(atlasInfo().getCard(row.id).level + 1, 1, maxLevelOf(row));
    return row.card[std::size_t(next - 1)].count;
}

// The player's level is checked first, so even a finished card is NOT_OPEN below it. At level 0 a
// single copy gives CAN_ACTIVATE, while getCanLevelupList() takes the card only with the full
// count.
ATLAS_INFO_STATE getCardStateById(const AtlasRow& row) {
    using enum ATLAS_INFO_STATE;
    const AtlasCard& card = atlasInfo().getCard(row.id);
    if (!isLevelReached(row)) return NOT_OPEN;
    if (card.level >= maxLevelOf(row)) return LEVEL_MAX;
    if (card.level == 0) return card.num > 0 ? CAN_ACTIVATE : NOT_ACTIVATE;
    return hasCopiesForNext(row, card) ? CAN_LEVEL_UP : NOT_LEVEL_UP;
}

static int attributeOf(const AtlasRow& row) { return row.card.empty() ? 0 : row.card.front().type; }

static std::int64_t firstValue(const std::vector<AtlasAttribute>& list) {
    return list.empty() ? 0 : list.front().value;
}

std::string getCardAttrInfoById(const AtlasRow& row) {
    constexpr int textNothingYet = 100066;
    std::string name = AtlasDefine::attributeName(attributeOf(row));
    std::int64_t value = firstValue(atlasInfo().getCard(row.id).curPro);
    return value == 0 ? lang(textNothingYet, name) : fmt::format("{} +{}", name, value);
}

std::string getCardAddAttrById(const AtlasRow& row) {
    const AtlasCard& card = atlasInfo().getCard(row.id);
    // At level 0 curPro is empty and counts as 0, so the whole first value is shown. At the
    // highest level nextPro is empty; without the check the result would be negative.
    return fmt::format("+{}", card.nextPro.empty() ? 0 : firstValue(card.nextPro) - firstValue(card.curPro));
}

static std::string placeName(int id) {
    if (const SceneRow* map = conf::scene().find(id)) return map->name;
    const DupRow* dungeon = conf::duplicate().find(id);
    return dungeon ? dungeon->name : "";
}

static std::string knownPlaceOf(const AtlasRow& row) {
    // A place on a map goes before a dungeon, and of several dungeons the first one counts.
    int place = row.point_list.map > 0 ? row.point_list.map : row.dup_id.empty() ? 0 : row.dup_id.front();
    return place > 0 ? placeName(place) : "";
}

std::string shortPlaceNameOf(const AtlasRow& row) {
    constexpr int textSomewhere = 5051;
    std::string name = knownPlaceOf(row);
    return name.empty() ? lang(textSomewhere) : name;
}

std::string getCardPlaceNameById(const AtlasRow& row) {
    constexpr int textSomewhereInTheWorld = 5052, textLevel = 46041;
    std::string name = knownPlaceOf(row);
    return name.empty() ? lang(textSomewhereInTheWorld) : name + "(" + lang(textLevel, row.open_lvl) + ")";
}

std::string getAttrSignUrlById(const AtlasRow& row) { return AtlasDefine::signOf(attributeOf(row)); }

// ---- the way to a card's monster

std::optional<Atlas::Home> Atlas::homeOfCard(int itemTId) {
    const AtlasRow* row = conf::atlas_data().find(itemTId);
    if (!row || row->point_list.map <= 0) return {};
    return Home{row->point_list.map, {row->point_list.x, row->point_list.y}};
}

// A card without a home on a map opens the dungeon window before the escort check is reached. On
// the way to a map, an escort stops the hunt with a message and the result is false.
bool huntCard(const AtlasRow& row) {
    constexpr int textOnMyWay = 46039;
    std::optional<Atlas::Home> home = Atlas::homeOfCard(row.id);
    if (!home) return Dup::ShowDupByType(DupType::MATCH, row.open_lvl);
    if (!Gate().when(std::not_fn(EscortState::inConvoyOrGuard), texts::notWhileEscorting).checkOrSay()) return false;
    bool bossMayBeAway = MapTypeUtil::isTargetInBoss(home->mapId);
    bool isOnHisWay = TaskLogic::hunt(row.model_id, home->mapId, home->point);
    if (isOnHisWay && !bossMayBeAway) say(textOnMyWay);
    return isOnHisWay;
}
