/*
 * Keeps the player's active illusions and the details received for their stars, and combines them
 * with the tables to tell what can be activated or upgraded. An entry in infoList_ means that the
 * illusion is active, while details can exist without one. Packet methods change the maps first
 * and dispatch their event last, so that listeners read the new state. requestIllusionUpStar()
 * notes the star it asks for, and updateIllsionUpStar() uses that note to avoid counting it twice.
 */
#include "modules/illusion/IllusionInfo.h"

#include "core/net/Network.h"
#include "modules/master/Bag.h"
#include "modules/mount/MountInfo.h"

// ---- packets

static bool isOf(int type, int id) {
    const IllusionRow* row = conf::illusion_active_cfg().find(id);
    return row && row->type == type;
}

void IllusionInfo::updateIllusionInfo(const SC_ILLUSION_INFO& info) {
    // Type 0 answers for all lines, so whatever it doesn't list must go. An answer for one line
    // leaves the others alone.
    if (info.type == 0) infoList_.clear();
    for (const IllusionsOfLine& line : info.list) {
        infoList_[line.type] = line.entries;
        // Drops entries that the table doesn't know or has under another line.
        std::erase_if(infoList_[line.type], [&line](const IllusionEntry& entry) { return !isOf(line.type, entry.id); });
    }
    eventBus().dispatch(Event::IllusionInfoListRefresh{});
}

IllusionEntry* IllusionInfo::find(int type, int id) {
    auto* line = findIn(infoList_, type);
    // Points into the line's vector, so a new entry or a new list can invalidate it. Use it at
    // once and don't store it.
    return line ? findIn(*line, id, &IllusionEntry::id) : nullptr;
}

void IllusionInfo::updateIllusionActive(int type, int id) {
    if (!isOf(type, id)) return;
    // An existing entry stays as it is, so a repeated packet doesn't reset its star. A new one
    // gets its maxStarLevel from the detail.
    if (!find(type, id)) infoList_[type].push_back({id});
    eventBus().dispatch(Event::IllusionActiveRefresh{type, id});
}

// Counts a star once, even if updateCurrentDetailInfo() has already set it, or this packet comes twice.
void IllusionInfo::updateIllsionUpStar(int type, int id) {
    IllusionEntry* entry = find(type, id);
    if (!entry) return;
    auto* asked = findIn(askedStar_, id);
    // Say star 2 was requested at star 1. If the detail came first, the entry is at 2 and max(2,
    // 2) leaves it; otherwise max(1, 2) raises it. A repeated packet gives 2 again. Only without a
    // noted request is one simply added.
    int star = asked ? std::max(entry->starLevel, *asked) : entry->starLevel + 1;
    // The inner min keeps to the highest star, the outer max prevents a loss: with star 1 and
    // maxStarLevel 0, min gives 0 and the star stays 1.
    entry->starLevel = std::max(entry->starLevel, std::min(star, entry->maxStarLevel));
    eventBus().dispatch(Event::IllusionUpStarRefresh{type, id});
}

// Details also arrive for inactive illusions.
void IllusionInfo::updateCurrentDetailInfo(const IllusionDetail& detail) {
    if (IllusionEntry* entry = find(detail.type, detail.id)) {
        entry->starLevel = detail.starLevel;
        entry->maxStarLevel = detail.maxStarLevel;
    }
    // Details of earlier stars are kept, because the result screen needs the one from before the
    // rise.
    detailInfoList_[detail.id][detail.starLevel] = detail;
    latestStar_[detail.id] = detail.starLevel;
    eventBus().dispatch(Event::IllusionDetailInfoUpdate{});
}

// ---- tables

std::vector<const IllusionRow*> IllusionInfo::illusionsOf(MountType type) {
    std::vector<const IllusionRow*> rows;
    for (const IllusionRow& row : conf::illusion_active_cfg().rows()) {
        if (row.type == type) rows.push_back(&row);
    }
    // The order by id decides which illusion getDefault() picks first.
    std::ranges::sort(rows, {}, &IllusionRow::id);
    return rows;
}

const IllusionStarRow* IllusionInfo::getStarConfigByIdAndStar(int id, int star) {
    return findIf(conf::illusion_star_cfg().rows(),
                  [&](const IllusionStarRow& row) { return row.illusion_id == id && row.star == star; });
}

const FigureRow* IllusionInfo::getModelData(const IllusionRow& row) { return conf::figure(row.show).find(row.figure); }

// ---- the player's illusions

const IllusionEntry* IllusionInfo::getInfoByTypeAndId(int type, int id) const {
    // find() changes nothing, so the cast merely spares a second, const version of it.
    return const_cast<IllusionInfo*>(this)->find(type, id);
}

const IllusionDetail* IllusionInfo::getDetailInfo(int id, int star) const {
    auto* stars = findIn(detailInfoList_, id);
    return stars ? findIn(*stars, star) : nullptr;
}

const IllusionDetail* IllusionInfo::latestDetail(int id) const {
    auto* star = findIn(latestStar_, id);
    return star ? getDetailInfo(id, *star) : nullptr;
}

static bool hasAll(const std::vector<EquipMaterial>& materials) {
    // An empty list counts as fulfilled.
    return std::ranges::all_of(
        materials, [](const EquipMaterial& material) { return Bag::getCntByItemTId(material.tid) >= material.num; });
}

bool IllusionInfo::canBeActivated(const IllusionRow& row) const {
    if (getInfoByTypeAndId(row.type, row.id)) return false;
    switch (row.condition) {
    case IllusionRow::ACTIVE_CONDITION_TYPE_MATERIAL: return hasAll(row.material_list);
    case IllusionRow::ACTIVE_CONDITION_TYPE_STEP: return row.step_limit <= mountInfo()[MountType(row.type)].step;
    default: return false;
    }
}

bool IllusionInfo::canBeUpStar(const IllusionRow& row) const {
    const IllusionEntry* entry = getInfoByTypeAndId(row.type, row.id);
    if (!entry || entry->starLevel >= entry->maxStarLevel) return false;
    // At star 2 this is the row for star 3. If the table has none, there is no further star, even
    // below maxStarLevel.
    const IllusionStarRow* next = getStarConfigByIdAndStar(row.id, entry->starLevel + 1);
    return next && hasAll(next->material_list);
}

const IllusionRow& IllusionInfo::getDefault(MountType type) const {
    std::vector<const IllusionRow*> rows = illusionsOf(type);
    auto* useful = findIf(rows, [this](const IllusionRow* row) { return canBeActivated(*row) || canBeUpStar(*row); });
    // The vector is local, but it holds pointers to rows of the table, so the returned reference
    // outlives it.
    return useful ? *useful : *rows.at(0);
}

void IllusionInfo::requestIllusionUpStar(const IllusionRow& row) {
    // Noted before sending, so that the answer finds it. For an inactive illusion there is nothing
    // to note.
    if (const IllusionEntry* entry = getInfoByTypeAndId(row.type, row.id)) askedStar_[row.id] = entry->starLevel + 1;
    network().sendMsg(CS_ILLUSION_UP_STAR{row.type, row.id});
}
