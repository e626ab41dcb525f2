// An announcement is a text with placeholders. Its parameters become words or links. Names are escaped and inserted
// last, so that they can't become emojis or links.

#include "config/DupRow.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "config/SceneRow.h"
#include "core/ui/Helpers.h"
#include "core/utils/Common.h"
#include "modules/attackCity/AttackCity.h"
#include "modules/chat/util/ChatLinks.h"
#include "modules/chat/util/ChatUtil.h"
#include "modules/convoy/Convoy.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guildMine/GuildMineInterface.h"
#include "modules/item/Item.h"
#include "modules/master/Master.h"
#include "modules/union/Union.h"
#include "protocol/PlayerProtocol.h"

#include <charconv>
#include <fmt/format.h>

namespace {

// Ids of words that lang() looks up, except textRecruiting, which say() shows to the player at
// once.
constexpr int textGoThere = 50602, textFeed = 15865, textProtect = 100133, textSendFlower = 71702, textOfLevel = 116;
constexpr int textRecruiting = 50115006, textJustice = 100779, textEvil = 100780, textUnknownThing = 50115005;
constexpr Color monsterColor{0xff, 0x95, 0x23};

// A parameter's fields, counted from 1. A missing field is empty, or 0.
class Fields {
public:
    // With no text, a field reads as "" or 0, whether split gives no pieces or one empty piece.
    // valuesOf relies on this for a parameter that isn't there.
    explicit Fields(std::string_view text = {}) : all_(Common::split(text, chatFieldSeparator)) {}
    std::size_t count() const { return all_.size(); }
    // `place` must be at least 1, as only the upper end is checked here.
    std::string text(std::size_t place) const { return place <= all_.size() ? all_[place - 1] : ""; }
    // A number too large for int keeps just its low 32 bits: 4294967297 becomes 1. Player ids and
    // times are therefore read with asInt64.
    int asInt(std::size_t place) const { return int(asInt64(place)); }
    std::int64_t asInt64(std::size_t place) const {
        std::string field = text(place);
        // Stays 0 if the field doesn't start with a number or the number doesn't fit in 64 bits.
        // "12ab" gives 12, because from_chars stops at the first character that isn't a digit, and
        // "-1" gives -1.
        std::int64_t number = 0;
        std::from_chars(field.data(), field.data() + field.size(), number);
        return number;
    }

private:
    std::vector<std::string> all_;
};

using Values = std::vector<std::string>;

// ---- players and items

// "s1.李白" becomes "李白".
std::string withoutServerPrefix(std::string_view name) {
    // Built byte by byte. For "s1.李白", `run` is 2 when the dot comes, so "s1" is cut off again and
    // the dot is left out. The rule holds anywhere in the name: "李s1.白" becomes "李白", and "a.b.c"
    // becomes "c". A dot with no letter or digit before it stays.
    std::string shown;
    std::size_t run = 0;  // letters and digits at the end of `shown`
    for (char c : name) {
        bool endsPrefix = c == '.' && run > 0;
        // `run` counts bytes just added to `shown`, so the new size can't fall below zero.
        if (endsPrefix) shown.resize(shown.size() - run);
        else shown += c;
        // The cast is needed because isalnum is undefined for negative chars, and the bytes of
        // Chinese characters are negative where char is signed.
        run = std::isalnum(static_cast<unsigned char>(c)) ? run + 1 : 0;
    }
    return shown;
}

// Another player's name becomes a link that carries the whole ChatSender. The reader's own name is
// just underlined, in the same colour.
std::string decodePlayer(ClickType type, const ChatSender& player) {
    std::string shown = withoutServerPrefix(player.name);
    // Compares the full names, before the server prefix is cut off, since players on two servers
    // could look alike without it. The id plays no part.
    if (player.name != master().attributes().playerName)
        return ChatUtil::link(type, shown, player, ChatUtil::nameColor);
    // This string goes into the markup directly, so the name has to be escaped here.
    return fmt::format("<font color='{}' u='1'>{}</font>", Color::parseC3bToColorStr(ChatUtil::nameColor),
                       std::string(escapeMarkup(shown)));
}

// An id that isn't in the item table gives the words for an unknown thing, without a link.
// Otherwise the whole unit travels with the link, so callers must fill in what a tap should show.
std::string itemLink(const BagUnit& unit) {
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    if (!item) return lang(textUnknownThing);
    bool isEquipment = Item::isGrowthLineEquip(*item) || Item::isRoleEquip(*item);
    // The colour depends on step and strength too, not on the item alone.
    Color color = qualityOf(Item::getShownColor(item->id, unit.step, unit.strength)).color;
    return ChatUtil::link(isEquipment ? ClickType::EquipLink : ClickType::ItemLink, item->name, unit, color);
}

BagUnit unitOf(const Fields& fields) {
    // Field 2 is the step and field 3 the strength. They are named in the other order because
    // designated initialisers must follow the order of the struct.
    return {.itemTId = fields.asInt(1), .cnt = 1, .strength = fields.asInt(3), .step = fields.asInt(2)};
}

// From field 9 on come groups of a key, a value, a number of skills and that many skills. For the
// fields "1, 50, 9, 3" from place 9, the attribute has key 1 and value 50. It announces 9 skills,
// but the text ends after the first, so it gets skill 3 alone.
std::string decodeRune(const Fields& fields) {
    BagUnit unit = unitOf(fields);
    // A group needs its first three fields; a shorter rest is ignored. Each round moves `place` on
    // by at least 3, so the loop ends.
    for (std::size_t place = 9; place + 2 <= fields.count();) {
        RuneAttribute attribute{.key = fields.asInt(place), .value = fields.asInt64(place + 1), .maxvalue = 100};
        int skills = fields.asInt(place + 2);
        // Stops at the end of the text too, so a huge count from the text can't make the loop
        // long. A negative count means no skills.
        for (place += 3; skills > 0 && place <= fields.count(); --skills)
            attribute.skill.push_back(fields.asInt(place++));
        unit.rune.push_back(attribute);
    }
    return itemLink(unit);
}

std::string decodeGuildTxt(const std::string& name) {
    // A player without a guild leaves nothing behind, not even an empty coloured tag.
    return name.empty() ? Markup() : getColorTxt(ChatUtil::linkColor, name);
}

// Any other camp gives an empty text, which still uses up its placeholder.
std::string decodeCampName(int camp) { return camp == 1 ? lang(textJustice) : camp == 2 ? lang(textEvil) : ""; }

// ---- links to places and windows

std::string goThereLink(ClickType type, LinkData data = {}) {
    return ChatUtil::link(type, lang(textGoThere), std::move(data));
}

// The order of the fields must match the order of PlaceLink's members.
PlaceLink placeOf(const Fields& fields) { return {fields.asInt(1), fields.asInt(2), fields.asInt(3), fields.asInt(4)}; }

// A function that is unknown, or not open yet for the two arenas, gives an empty text. This still
// counts as a value: the placeholder disappears, and later parameters keep their numbers.
std::string decodeFunOpenLink(FunOpenType function) {
    switch (function) {
    case FunOpenType::FeedGuildBoss: return ChatUtil::link(ClickType::FeedGuildBoss, lang(textFeed));
    case FunOpenType::OpenWorldBossUI: return goThereLink(ClickType::OpenWorldBossUI);
    case FunOpenType::OpenCampUI: return goThereLink(ClickType::OpenCampUI);
    case FunOpenType::OpenCrossServerArena:
        return FuncOpen::checkSysFuncOpen(CROSSSERVERARENA) ? goThereLink(ClickType::OpenCrossServerArena) : "";
    case FunOpenType::OpenGuildMineUI: return goThereLink(ClickType::OpenGuildMineUI);
    case FunOpenType::OpenArenaUI: return FuncOpen::checkSysFuncOpen(RANK_1V1) ? goThereLink(ClickType::Arena) : "";
    case FunOpenType::Maze: return goThereLink(ClickType::Maze);
    case FunOpenType::OpenHundredFeedbackUI: return goThereLink(ClickType::OpenHundredFeedbackUI);
    case FunOpenType::OpenFirstChargeUI: return goThereLink(ClickType::OpenFirstChargeUI);
    case FunOpenType::OpenWorldBossReveice: return goThereLink(ClickType::OpenWorldBossReveice);
    }
    return "";
}

// Unlike decodeFunOpenLink, an unknown activity gives no value at all, so the next parameter moves
// up into its placeholder.
Values decodeJoinActivity(FunWayfindingType activity) {
    switch (activity) {
    case FunWayfindingType::Treasure: return {goThereLink(ClickType::Treasure)};
    case FunWayfindingType::GuildBoss: return {goThereLink(ClickType::JoinGuildBoss)};
    case FunWayfindingType::Convoy_join: return {goThereLink(ClickType::Convoy_join)};
    case FunWayfindingType::HeavenBox: return {goThereLink(ClickType::HeavenBox)};
    case FunWayfindingType::CatchMice: return {goThereLink(ClickType::CatchMice)};
    }
    return {};
}

std::string decodeHuSongProtect(ClickType type, const Fields& fields) {
    // Field 3 isn't used.
    ConvoyCall call{PlayerId(fields.asInt64(1)), fields.text(2), fields.asInt64(4), fields.asInt64(5), fields.asInt(6)};
    return ChatUtil::link(type, lang(textProtect), call);
}

// ---- teams

std::string decodeDup(int dupId) {
    const DupRow* dup = conf::duplicate().find(dupId);
    if (!dup) return lang(textUnknownThing);
    // The name and level are escaped together, because the result is inserted as markup without a
    // link around it.
    return escapeMarkup(fmt::format("{}({}{})", dup->name, dup->enter_lev, lang(textOfLevel)));
}

// Has a side effect: if the reader leads the team, decoding the announcement also tells him that
// he is recruiting. Decoding it twice says it twice.
std::string decodeJoinMutilDup(const Fields& leader, const Fields& team) {
    if (PlayerId(leader.asInt64(1)) == master().attributes().playerId) say(textRecruiting);
    // In the text the dungeon comes before the team's id.
    return goThereLink(ClickType::MultiDup, TeamLink{.id = team.asInt(2), .dupid = team.asInt(1)});
}

// ---- sieges and wars

std::string inColorOfLevel(int level, const std::string& name) {
    // Levels count from 1, while the colours count from 0. A level outside the table, such as the
    // 0 before a first upgrade, gets its name without a colour.
    if (level < 1 || level > std::ssize(AttackCity::STR_CAR_NAME_COLOR)) return escapeMarkup(name);
    return getColorTxt(AttackCity::STR_CAR_NAME_COLOR[level - 1], name);
}

// The names before and after an upgrade to that level.
Values namesOfRise(std::int64_t level, const Call<std::string(int level)>& nameAt) {
    // Clamped while it still has 64 bits, so that a huge level can't wrap around in the cast.
    // Level 2 gives the names for 1 and 2. Level 0 asks for -1 and 0, so nameAt must accept a
    // level below 1.
    int now = int(std::clamp<std::int64_t>(level, 0, 100));
    return {inColorOfLevel(now - 1, nameAt(now - 1)), inColorOfLevel(now, nameAt(now))};
}

std::string arrowTowerName(int level) {
    // Checked before indexing, since namesOfRise also asks for levels outside the table.
    bool isKnown = level >= 1 && level <= std::ssize(AttackCity::STR_LV_ARROW_TOWER);
    return isKnown ? lang(AttackCity::STR_LV_ARROW_TOWER[level - 1]) : "";
}

std::string decodeAttackCityTime(std::int64_t start) {
    // Keeps the time between 0 and 4294967295 seconds, whatever number the text holds.
    start = std::clamp<std::int64_t>(start, 0, std::numeric_limits<std::uint32_t>::max());
    return AttackCity::battleTime(start);
}

std::string decodeGuildMineReqHelp(int mineId) {
    std::optional<GuildMineName> mine = GuildMineInterface::getMineName(mineId);
    return mine ? getColorTxt(mine->color, mine->name) : lang(textUnknownThing);
}

// Field 1 goes into the link; fields 2 to 4 are the map and the position to show. On an unknown
// map the words are just the position, as "(3,4)".
std::string decodeUnionCall(const Fields& fields) {
    const SceneRow* map = conf::scene().find(fields.asInt(2));
    std::string place = fmt::format("{}({},{})", map ? map->name : "", fields.asInt(3), fields.asInt(4));
    return ChatUtil::link(ClickType::UnionCall, place, UnionCallLink{fields.asInt64(1)});
}

std::string decodeUnionJob(int office) {
    if (office == 0) return "";
    // A positive office is looked up under the reader's own union: office 2 in union 3 is position
    // 3002. A negative one is looked up as it is, and 0 means no office.
    return escapeMarkup(Union::getPositionName(office > 0 ? master().attributes().unionId * 1000 + office : office));
}

// Most kinds fill one placeholder, some two, and unknown ones none.
Values valuesOf(const ChatParam& param, const std::vector<ChatParam>& all) {
    // Some kinds take their data from other parameters, found by their place in the announcement,
    // counted from 1. A missing one reads as empty fields.
    auto fieldsAt = [&](std::size_t place) {
        return place <= all.size() ? Fields(all[place - 1].msgConent) : Fields();
    };
    Fields fields(param.msgConent);
    // Prepared for the three player kinds; the others ignore it.
    ChatSender player{.id = PlayerId(fields.asInt64(1)), .name = fields.text(2)};
    switch (param.type) {
    case ChatParamType::player:
    case ChatParamType::otherPlayer: return {decodePlayer(ClickType::PLAYER, player)};
    case ChatParamType::systemSendName:
        player.lv = fields.asInt(3);
        player.headIcon = fields.asInt(4);
        return {decodePlayer(ClickType::SystemName, player)};
    // These two kinds may contain tags and emojis. The texts of the kinds below go through
    // getColorTxt, which keeps them plain.
    case ChatParamType::markup:
    case ChatParamType::moreMarkup: return {ChatUtil::decodeSystemContent(param.msgConent)};
    case ChatParamType::string: return {getColorTxt(ChatUtil::linkColor, param.msgConent)};
    case ChatParamType::monsterName: return {getColorTxt(monsterColor, param.msgConent)};
    case ChatParamType::guild: return {decodeGuildTxt(fields.text(2))};
    case ChatParamType::campName: return {decodeCampName(fields.asInt(1))};
    case ChatParamType::item: return {itemLink(unitOf(fields))};
    case ChatParamType::rune: return {decodeRune(fields)};
    case ChatParamType::coordinate: return {goThereLink(ClickType::PosLink, placeOf(fields))};
    case ChatParamType::treasureCoordinate: return {goThereLink(ClickType::TreasureMonster, placeOf(fields))};
    case ChatParamType::funOpenLink: return {decodeFunOpenLink(FunOpenType(fields.asInt(1)))};
    case ChatParamType::joinActivity: return decodeJoinActivity(FunWayfindingType(fields.asInt(1)));
    case ChatParamType::sendFlower: return {ChatUtil::link(ClickType::SendFlower, lang(textSendFlower))};
    // Ignores its own content: the dungeon is field 1 of the third parameter, the one joinMutilDup
    // reads as well.
    case ChatParamType::dup: return {decodeDup(fieldsAt(3).asInt(1))};
    case ChatParamType::joinMutilDup: return {decodeJoinMutilDup(fieldsAt(1), fieldsAt(3))};
    case ChatParamType::huSongProtect: return {decodeHuSongProtect(ClickType::ConvoyProtect_Guild, fields)};
    case ChatParamType::huSongProtect2: return {decodeHuSongProtect(ClickType::ConvoyProtect_Friend, fields)};
    case ChatParamType::huSongItem: return {Convoy::getConvoyName(fields.asInt(1))};
    // Field 1 selects the car and field 2 is its new level. The lambda may hold `fields` by
    // reference because namesOfRise calls it before returning.
    case ChatParamType::shoneCarLv:
        return namesOfRise(fields.asInt64(2),
                           [&](int level) { return AttackCity::getCarName(fields.asInt(1), level); });
    case ChatParamType::arrowTowerLv: return namesOfRise(fields.asInt64(1), arrowTowerName);
    case ChatParamType::attackCityTime: return {decodeAttackCityTime(fields.asInt64(1))};
    case ChatParamType::guildMineReqHelp: return {decodeGuildMineReqHelp(fields.asInt(1))};
    case ChatParamType::unionCall: return {decodeUnionCall(fields)};
    case ChatParamType::unionJob: return {decodeUnionJob(fields.asInt(2))};
    }
    return {};
}

}

// Placeholders are numbered by values, not by parameters. A rise in level fills two, so with
// arrowTowerLv followed by a string, the names go to {0} and {1} and the string to {2}.
Markup ChatUtil::parseParamList(std::string_view pattern, const std::vector<ChatParam>& paramList) {
    Values values;
    for (const ChatParam& param : paramList) std::ranges::move(valuesOf(param, paramList), std::back_inserter(values));

    // Placeholders without a value stay as they are.
    for (std::size_t place = values.size(); place < 10; ++place) values.push_back(fmt::format("{{{}}}", place));
    // strArgSub gets exactly ten values, which the padding guarantees. Any after the tenth aren't
    // shown.
    const Values& v = values;
    return Markup(strArgSub(decodeSystemContent(pattern), v[0], v[1], v[2], v[3], v[4], v[5], v[6], v[7], v[8], v[9]));
}
