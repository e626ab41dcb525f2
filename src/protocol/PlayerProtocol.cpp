/*
 * Connects attribute keys with the fields of PlayerData, so that code can read or change a field
 * that it knows only by its key. Two tables of member pointers, one for numbers and one for texts,
 * serve both directions: from key to field for reading and writing, and from field to key for
 * keyOf. The guild's id is in neither table and is handled separately. A key without a field is no
 * error: reading gives 0 or an empty text, and writing reports false.
 */
#include "protocol/PlayerProtocol.h"

#include <algorithm>

using P = PlayerData;

// A numeric attribute without a row here can't be read or set by its key. Each key and each field
// should have just one row, since a search yields a single one.
static constexpr std::pair<AttrKey, std::int64_t P::*> UPDATE_ATTR_LIST[] = {
    {UPDATE_HP, &P::hp},
    {UPDATE_MAX_HP, &P::maxHp},
    {UPDATE_LEVEL, &P::level},
    {UPDATE_EXP, &P::exp},
    {UPDATE_MAX_EXP, &P::maxExp},
    {UPDATE_VIP, &P::vip},
    {UPDATE_FIGHT, &P::fight},
    {UPDATE_ATTACK, &P::attack},
    {UPDATE_DEFENSE, &P::defense},
    {UPDATE_HIT, &P::hit},
    {UPDATE_EVADE, &P::evade},
    {UPDATE_CRITICAL, &P::critic},
    {UPDATE_TENACITY, &P::tenaci},
    {UPDATE_CRITICAL_DAMAGE, &P::criticalDamage},
    {UPDATE_DEEPEN_DAMAGE, &P::deepenDamage},
    {UPDATE_REDUCE_DAMAGE, &P::reduceDamage},
    {UPDATE_GOLD, &P::gold},
    {UPDATE_BIND_GOLD, &P::bindGold},
    {UPDATE_FAME, &P::fame},
    {UPDATE_HONOR, &P::honor},
    {UPDATE_FEATS, &P::feats},
    {UPDATE_LILIAN, &P::lilian},
    {UPDATE_JUNGONG, &P::jungong},
    {UPDATE_PRESTIGE, &P::prestige},
    {UPDATE_TALENT, &P::talent},
    {UPDATE_GUILD_DONATE, &P::guildDonate},
    {UPDATE_PAY_TOTAL, &P::allCharge},
    {UPDATE_PAY_TODAY, &P::dayCharge},
    {UPDATE_MOVE_SPEED, &P::moveSpeed},
    {UPDATE_MOVE_SPEED_RATE, &P::moveSpeedRate},
    {UPDATE_EVIL, &P::evil},
    {UPDATE_CHARM, &P::charm},
    {UPDATE_HONEY, &P::honey},
    {UPDATE_AVATER, &P::avatar},
    {UPDATE_ANGER, &P::anger},
    {UPDATE_ITTO, &P::itto},
    {UPDATE_BATTLE_PINK, &P::pinkTime},
    {UPDATE_PK_MODE, &P::pkMode},
    {UPDATE_FLASH, &P::flash},
    {UPDATE_FLY_LEFT_COUNT, &P::flyLeftCount},
    {UPDATE_SEX, &P::sex},
    {UPDATE_IS_RIDE, &P::isRide},
    {UPDATE_DRESS, &P::dressId},
    {UPDATE_RIDE_FIGURE, &P::rideFigure},
    {UPDATE_ARMS_FIGURE, &P::armsFigure},
    {UPDATE_PET_FIGURE, &P::petFigure},
    {UPDATE_WING_FIGURE, &P::wingFigure},
    {UPDATE_EXTKUNG_FIGURE, &P::extkungFigure},
    {UPDATE_PET_ARMS_FIGURE, &P::petArmsFigure},
    {UPDATE_PET_RIDE_FIGURE, &P::petRideFigure},
    {UPDATE_PET_WING_FIGURE, &P::petWingFigure},
    {UPDATE_CAT_FIGURE, &P::catFigure},
    {UPDATE_TIANGANG_FIGURE, &P::tiangangFigure},
    {UPDATE_ROMO_FIGURE, &P::romoFigure},
    {UPDATE_NEIKUNG_FIGURE, &P::neikungFigure},
    {UPDATE_ATTRIB_CAMP, &P::camp},
    {UPDATE_ATTRIB_UNION, &P::unionId},
    {UPDATE_GUILD_POSITION, &P::guildPosition},
    {UPDATE_CONVOY_LEVEL, &P::convoyLevel},
    {UPDATE_LUXURY_WEDDING, &P::luxuryWed},
    {UPDATE_WEDDING_TYPE, &P::marryWed},
    {UPDATE_MATE_SEX, &P::mateSex},
};

// Texts need their own table because a pointer to a string member has another type than one to a
// number.
static constexpr std::pair<AttrKey, std::string P::*> UPDATE_ATTR_LIST_TEXT[] = {
    {UPDATE_PLAYER_NAME, &P::playerName},
    {UPDATE_GUILD_NAME, &P::guildName},
    {UPDATE_MATE_NAME, &P::mateName},
    {UPDATE_PET_NAME, &P::petName},
};

// From key to field. The result is a null member pointer if the key has no row; a pointer to a
// real member never equals null, even for the first member of the class.
template <class Field, std::size_t n>
static Field P::* find(const std::pair<AttrKey, Field P::*> (&list)[n], AttrKey key) {
    auto* found = findIn(list, key, &std::pair<AttrKey, Field P::*>::first);
    return found ? found->second : nullptr;
}

// The opposite direction, chosen by the type of the second argument. A field without a row gives
// the zero key.
template <class Field, std::size_t n>
static AttrKey find(const std::pair<AttrKey, Field P::*> (&list)[n], Field P::* field) {
    auto* found = findIn(list, field, &std::pair<AttrKey, Field P::*>::second);
    return found ? found->first : AttrKey{};
}

AttrKey keyOf(std::int64_t P::* field) { return find(UPDATE_ATTR_LIST, field); }
AttrKey keyOf(std::string P::* field) { return find(UPDATE_ATTR_LIST_TEXT, field); }

// A numeric key gives an empty text too, because only the table of texts is searched.
std::string textAttribute(const PlayerData& data, AttrKey key) {
    auto field = find(UPDATE_ATTR_LIST_TEXT, key);
    return field ? data.*field : "";
}

// A result of 0 can be the real value or mean that the key is unknown or belongs to a text.
std::int64_t attribute(const PlayerData& data, AttrKey key) {
    if (key == UPDATE_GUILID_ID) return std::int64_t(data.guildId);
    auto field = find(UPDATE_ATTR_LIST, key);
    return field ? data.*field : 0;
}

// Changes just the one field: a new level, for example, leaves `exp` and `maxExp` as they were.
// The value is stored without a check of its range. False means that the key has no numeric field
// and `data` is unchanged.
bool setAttribute(PlayerData& data, AttrKey key, std::int64_t value) {
    if (key == UPDATE_GUILID_ID) {
        data.guildId = GuildId(value);
        return true;
    }
    auto field = find(UPDATE_ATTR_LIST, key);
    if (field) data.*field = value;
    return field;
}

// The type of the value selects the table, so a numeric key passed with a text returns false and
// changes nothing.
bool setAttribute(PlayerData& data, AttrKey key, const std::string& value) {
    auto field = find(UPDATE_ATTR_LIST_TEXT, key);
    if (field) data.*field = value;
    return field;
}
