/*
 * Decides whether a serialized packet counts as spending. Two kinds are judged by a field of their
 * content, all others by whether their id is in one shared set. The set is filled from a list of
 * packet types on the first call and handed out by reference, so an id that a caller inserts
 * counts for every later check.
 */
#include "protocol/Spending.h"

#include "protocol/ArenaProtocol.h"
#include "protocol/AtlasProtocol.h"
#include "protocol/AttackCityProtocol.h"
#include "protocol/BagProtocol.h"
#include "protocol/CampProtocol.h"
#include "protocol/ConvoyProtocol.h"
#include "protocol/DressProtocol.h"
#include "protocol/DupProtocol.h"
#include "protocol/DupTeamProtocol.h"
#include "protocol/EquipProtocol.h"
#include "protocol/ExplorationProtocol.h"
#include "protocol/FeastProtocol.h"
#include "protocol/FestivalGamesProtocol.h"
#include "protocol/FriendProtocol.h"
#include "protocol/GuildMineProtocol.h"
#include "protocol/GuildProtocol.h"
#include "protocol/HundredFeedbackProtocol.h"
#include "protocol/IllusionProtocol.h"
#include "protocol/InvestProtocol.h"
#include "protocol/LuoMoProtocol.h"
#include "protocol/MailProtocol.h"
#include "protocol/MapProtocol.h"
#include "protocol/MarketProtocol.h"
#include "protocol/MarryProtocol.h"
#include "protocol/MijingExploreProtocol.h"
#include "protocol/MountProtocol.h"
#include "protocol/OperateActivityProtocol.h"
#include "protocol/RedPacketProtocol.h"
#include "protocol/RuneProtocol.h"
#include "protocol/ShopProtocol.h"
#include "protocol/SkillProtocol.h"
#include "protocol/SwordPoolProtocol.h"
#include "protocol/TaskProtocol.h"
#include "protocol/TreasureProtocol.h"
#include "protocol/UnionProtocol.h"
#include "protocol/WelfareHallProtocol.h"

template <Record... Packets> static std::set<PacketId> idsOf() { return {packetType<Packets>().id...}; }

std::set<PacketId>& spendingPackets() {
    // Built once, on the first call; later calls return the same set with whatever was added
    // since. The last two types are listed too, although spends() settles them by their fields
    // before it looks here.
    static std::set<PacketId> ids = idsOf<
        CS_ARENA_BUY_TIMES, CS_ARENA_CLEAR_CD, CS_ATLAS_UPGRADE, CS_ATTACK_CITY_APPLY, CS_ATTACK_CITY_STONE_CAR_LV_UP,
        CS_ATTACK_CITY_EXCHANGE, CS_ATTACK_CITY_ARROW_LV_UP, CS_ATTACK_CITY_ARROW_EXCHANGE, CS_BAG_DELETE, CS_USE_BY_ID,
        CS_USE_BY_TID, CS_SELECT_CAMP, CS_CONVOY_REFRESH, CS_DRESS_UP_STAR, CS_DUP_ADVANCE_BUY_COUNT,
        CS_DUP_ADVANCE_RESET, CS_DUP_EXP_RESET, CS_MULITDUP_BUY_STAMINA, CS_PLAYER_EQUIP_STRENGTH, CS_PUT_STONE,
        CS_STONE_UP, CS_EQUIP_REFINE, CS_EQUIP_STEP, CS_GEM_SYN, CS_ITEM_NORMAL_COMPOSE, CS_ITEM_COMPOSE, CS_MELTING,
        CS_EXPLORATION_ROLL, CS_EXPLORATION_RESET, CS_FEAST_BOOK, CS_LOTTERY, CS_LUCKY_RANDOM, CS_KICKEGG_OPENONE,
        CS_KICKEGG_OPENALL, CS_KICKEGG_RESET, CS_SEARCHGOLD_RANDOM, CS_FLOWER_WOO, CS_MINING, CS_REQ_REFRESH,
        CS_FINISH_NOW, CS_GUILD_QUIT, CS_GUILD_IMPEACH, CS_PLAYER_DONATE, CS_PLAYER_GUILD_SKILL_UP, CS_CREATE_GUILD,
        CS_GUILD_BOSSFEED, CS_GUILD_BOSSSUMMON, CS_GET_HUNDRED_FEEDBACK_AWARD, CS_ACTIVE_ILLUSION, CS_ILLUSION_UP_STAR,
        CS_INVEST, CS_INVEST2, CS_NEIGONG_LINGWU, CS_NEIKUNG_PRACTICE, CS_MAIL_DELETE, CS_SALE_ADDNEW, CS_SALE_BUY,
        CS_BUY_RING, CS_DIVORCE_APPLY, CS_RING_LVUP, CS_MIJINGEXPLORE_ADD_EXPLORE_COUNT, CS_MIJINGEXPLORE_REFRESH,
        CS_ADVANCED_STEP, CS_GROWTH_EQUIP_REFINE, CS_MOUNT_EQUIP_STEP, CS_MOUNT_EQUIP_STRENGTH, CS_EXCHANGE_ACTIVITY_6,
        CS_RUSH_GOODS, CS_REDBAG_SEND, CS_RUNE_PUT, CS_SHOP_BUY, CS_PLAYER_SKILL_UP, CS_ROMO_RETRIEVE,
        CS_TASK_ALL_FINISH, CS_DIG_TREASURE_USE, CS_DIG_TREASURE_BUY, CS_GVG_CALL_UP, CS_TALENT_UPGRADE,
        CS_TALENT_RESET, CS_WELFARE_RES, CS_EXCHANGE_ITEM, CS_PLAYER_RELIVE, CS_PROPOSE_REPLY>();
    return ids;
}

// The bytes must be those of a Packet, so callers compare the id before they choose the type.
template <Record Packet> static Packet fieldsOf(std::string_view packet) {
    Reader in(packet);
    PacketId id = 0;
    // The id precedes the fields. Reading it moves the reader on; otherwise its bytes would be
    // taken for the first field.
    read(in, id);
    return readPacket<Packet>(in);
}

bool spends(PacketId id, std::string_view packet) {
    // Both special cases must come before the lookup: their ids are in the set, so it would also
    // report a revival at home or a declined proposal as spending. Here RELIVE_AT_HOME gives false
    // and any other reliveType true.
    if (id == packetType<CS_PLAYER_RELIVE>().id)
        return fieldsOf<CS_PLAYER_RELIVE>(packet).reliveType != BattleDefine::RELIVE_AT_HOME;
    // Only PROPOSAL_AGREE gives true; any other answer passes as free.
    if (id == packetType<CS_PROPOSE_REPLY>().id) return fieldsOf<CS_PROPOSE_REPLY>(packet).answer == PROPOSAL_AGREE;
    return spendingPackets().contains(id);
}
