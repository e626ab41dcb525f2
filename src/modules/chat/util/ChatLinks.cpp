/*
 * Makes the links in messages and carries out taps on them. ChatUtil::link() puts the type into
 * the markup and, if there is data, stores that in LinkRing and adds its number.
 * linkClickHandler() reads both back, fetches the data, and std::visit chooses the follow()
 * overload by the kind of data. Links without data end in the overload for std::monostate, which
 * goes by the type alone. Most targets are guarded by checks that can refuse the tap.
 */
#include "modules/chat/util/ChatLinks.h"

#include "config/ItemRow.h"
#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/utils/SharedTexts.h"
#include "modules/CrossServerArena/CrossServerArena.h"
#include "modules/arena/Arena.h"
#include "modules/boss/BossHallInterface.h"
#include "modules/camp/Camp.h"
#include "modules/catchMice/CatchMiceInterface.h"
#include "modules/convoy/Convoy.h"
#include "modules/dup/Dup.h"
#include "modules/dup/DupTeam.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildDefine.h"
#include "modules/guildMine/GuildMineInterface.h"
#include "modules/heavenBox/HeavenBox.h"
#include "modules/hundredFeedback/HundredFeedback.h"
#include "modules/item/Tips.h"
#include "modules/master/Master.h"
#include "modules/maze/MazeInterface.h"
#include "modules/openActivity/OpenActivity.h"
#include "modules/playHall/PlayHall.h"
#include "modules/presentFlower/PresentFlowerInterface.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/sdk/SdkUtil.h"
#include "modules/settings/Settings.h"
#include "modules/treasure/Treasure.h"
#include "modules/union/Union.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textNotIntoMaze = 6370, textNotIntoDungeon = 86619;
static constexpr int textGoToGuildBoss = 70722;
static constexpr int textRebateBought = 89102, textIsOver = 89103;

// ---- data of links

// Links must outlive a connection, as the messages do.
class LinkRing {
public:
    // Numbers count up from 1 and are not reused, but slots are: link 501 goes into slot 501 % 500
    // = 1 and replaces link 1. As 0 is never given out, it can stand for a missing number.
    int setLinkData(ClickType type, LinkData data) {
        ++lastId_;
        slots_[std::size_t(lastId_) % slots_.size()] = {lastId_, type, std::move(data)};
        return lastId_;
    }
    LinkData getLinkData(ClickType type, int id) const {
        // The cast makes a negative number from the markup land inside the ring as well, where it
        // then fails the comparison of ids.
        const Slot& slot = slots_[std::size_t(id) % slots_.size()];
        // The id tells whether the slot still has this link or a later one, and the type must be
        // the one it was stored with. If either differs, the caller gets std::monostate, the same
        // as for a link without data.
        return slot.id == id && slot.type == type ? slot.data : LinkData();
    }

private:
    struct Slot {
        int id = 0;
        ClickType type{};
        LinkData data;
    };
    // Both methods take the size from the vector, so this is the only number in the class to
    // change for a longer memory.
    std::vector<Slot> slots_ = std::vector<Slot>(500);
    int lastId_ = 0;
};

Markup ChatUtil::link(ClickType type, std::string_view text, LinkData data, Color color) {
    // Such a link takes no slot, so it neither expires nor pushes out another.
    if (std::holds_alternative<std::monostate>(data)) return getLinkTxt(color, text, {{ClickTypeStr, int(type)}});
    int id = kept<LinkRing>().setLinkData(type, std::move(data));
    return getLinkTxt(color, text, {{ClickTypeStr, int(type)}, {LinkDataIndexStr, id}});
}

// ---- links with data

static bool mayGoOrSay() {
    return Gate().when([] { return !EscortState::inConvoyOrGuard(); }, texts::notWhileEscorting).checkOrSay();
}

// The player flies if he can. Otherwise he walks, but only on the map where he is.
static void goToPlace(const PlaceLink& place) {
    Vec2 to{float(place.xPos), float(place.yPos)};
    bool isHere = place.mapId == master().getCurMapId();
    // On the player's own map a failed check needs no message, because he can still walk. For
    // another map flying is the only way, so the check that tells him the reason is used.
    bool flies = isHere ? sceneProxy().isCanFlyTo(to, place.mapId) : sceneProxy().mayFlyToOrSay(to, place.mapId);
    if (!flies && !isHere) return;
    sceneProxy().playerMoveTo(place.mapId, to, {.fly = flies});
}

static void follow(ClickType type, const PlaceLink& place, Vec2) {
    using namespace BattleDefine;
    const SceneRow* map = conf::scene().find(place.mapId);
    // A map that isn't in the table makes the tap do nothing.
    if (!map) return;
    // The type is looked at before the map, so the refusals for mazes and dungeons below don't
    // apply to TreasureMonster and PosLink.
    if (type == ClickType::TreasureMonster) {
        Treasure::treasureToMonster(place.mapId, place.xPos, place.yPos, place.mID);
    } else if (type == ClickType::PosLink) {
        if (mayGoOrSay()) goToPlace(place);
    } else if (map->maptype == MAP_TYPE_MAZE) {
        refuse(textNotIntoMaze);
    } else if (map->maptype == MAP_TYPE_DUPLICATE || map->maptype == MAP_TYPE_CROSS_MUL_DUPLICATE) {
        refuse(textNotIntoDungeon);
    } else {
        goToPlace(place);
    }
}

// This is the one overload that uses the tap's position, to place the menu.
static void follow(ClickType, const ChatSender& player, Vec2 at) { ChatUtil::showSpeakerMenu(player, at); }

static void follow(ClickType, const TeamLink& team, Vec2) {
    // The checks stop at the first that fails, so the player gets one reason at most.
    if (!mayGoOrSay() || !sceneProxy().mayFlyOrSay(0) || !Gate().entry(ENTRY_DUP_MATCH).checkOrSay()) return;
    Dup::ShowDupByType(DupType::MATCH);
    Dup::RequsetMutilPlayerDupApplyJoniTeam(team.dupid, team.id);
}

static void follow(ClickType type, const BagUnit& unit, Vec2) {
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    if (!item) return;
    // An equip link or an item with runes needs the whole unit for its tip. For the rest, the
    // item's id is enough.
    if (type == ClickType::EquipLink || !unit.rune.empty()) Item::showEquipTip({unit});
    else Item::showItemTipUI(unit.itemTId);
}

static void follow(ClickType type, const ConvoyCall& call, Vec2) {
    if (type == ClickType::ConvoyProtect_Guild) Convoy::protectConvoyAck(call);
    else Convoy::protectConvoyAck2(call);
}

static void follow(ClickType, const UnionCallLink& call, Vec2) {
    Union::reqEnterUnionBattle(GvgEntry::call, call.callId);
}

// ---- links without data

static void joinGuildBoss() {
    if (!sceneProxy().mayFlyOrSay(0)) return;
    // The question is tied to the player's guild: if guildId changes while it is open, confirming
    // would no longer lead to the guild it was asked about.
    showTips(windowInFront, {.text = lang(textGoToGuildBoss), .validWhileSame = [] {
        return master().attributes().guildId;
    }, .title = lang(texts::notice), .key = "joinGuildBoss", .confirm = GuildInterface::enterGuildHome});
}

static void openHundredFeedback() {
    // The order decides the message: a player who has bought the rebate is told so even after it
    // is over.
    if (HundredFeedback::isBought()) refuse(textRebateBought);
    else if (HundredFeedback::getIsOver()) refuse(textIsOver);
    else if (Gate().func(HUNDREDFEEDBACK).checkOrSay()) HundredFeedback::openHundredFeedbackUI();
}

static void follow(ClickType type, std::monostate, Vec2) {
    // A new type of link without data needs a case here, or its taps do nothing.
    switch (type) {
    case ClickType::JoinGuildBoss: return joinGuildBoss();
    // void(...) drops a result, as a function that returns void can only return a void expression.
    case ClickType::Convoy_join: return void(Convoy::openConvoy());
    case ClickType::OpenGuildMineUI: return void(GuildMineInterface::openGuildMine("assistList"));
    case ClickType::SendFlower: return PresentFlowerInterface::createUIByChatLink();
    case ClickType::Arena: return void(Arena::openArenaUI());
    case ClickType::HeavenBox: return void(HeavenBoxInterface::gotoHeavenBox());
    case ClickType::CatchMice: return CatchMiceInterface::gotoCatchMiceMap();
    case ClickType::Maze: return MazeInterface::openMazeUI();
    case ClickType::Treasure: return Treasure::openTreasureUI();
    case ClickType::OpenHundredFeedbackUI: return openHundredFeedback();
    case ClickType::OpenFirstChargeUI: return FirstCharge::openFirstChargeUI();
    case ClickType::OpenWorldBossReveice: return OpenActivity::showOpenActivity("bossRankReward");
    case ClickType::FeedGuildBoss:
        if (Gate().entry(ENTRY_GUILD_BOSS).checkOrSay())
            GuildInterface::openGuildUIByType(GuildDefine::TabBar::GUILDBoss);
        return;
    case ClickType::OpenWorldBossUI:
        if (Gate().func(PLAYHALL_BOSS).checkOrSay()) BossHallInterface::openBossHallUI(PLAYHALL_BOSS);
        return;
    case ClickType::OpenCampUI:
        return PlayHall::checkActivityOpenShow(ACTIVITY_ID::CAMP) ? Camp::openEnterUI() : refuse(LANG_FUNC_NOT_OPEN);
    case ClickType::OpenCrossServerArena:
        if (Gate().func(CROSSSERVERARENA).checkOrSay()) CrossServerArena::openWindow();
        return;
    case ClickType::OpenGuild:
        if (Gate().func(GUILD).checkOrSay()) eventBus().dispatch(Event::GuildPanelOpen{});
        return;
    default: return;  // LinkRing has overwritten the link's data
    }
}

static int intAttribute(const RichTextElement& element, const char* name) {
    const std::string* text = element.attribute(name);
    // A missing attribute and text that isn't a number both give 0, which is neither a ClickType
    // nor the number of a stored link.
    return text ? std::atoi(text->c_str()) : 0;
}

void ChatUtil::linkClickHandler(const RichTextElement& tapped, Vec2 at) {
    auto type = ClickType(intAttribute(tapped, ClickTypeStr));
    // This type carries its address in the markup and has nothing in LinkRing, so it is handled
    // before the lookup.
    if (type == ClickType::UrlLink) {
        if (const std::string* address = tapped.attribute("linkUrl")) SdkUtil::openUrl(*address);
        return;
    }
    // getLinkData() returns a copy, so the data stays valid even if new links overwrite the slot
    // during the visit.
    LinkData data = kept<LinkRing>().getLinkData(type, intAttribute(tapped, LinkDataIndexStr));
    // A new alternative in LinkData needs its own follow(), or this call doesn't compile.
    std::visit([&](const auto& about) { follow(type, about, at); }, data);
}

void ChatUtil::showSpeakerMenu(const ChatSender& speaker, Vec2 at, bool isFriend) {
    using enum PlayerMenu;
    // If sex and headIcon are both 0, the look counts as unknown and the menu gets an empty
    // picture address. One of them is enough to build it.
    bool knowsLook = speaker.sex != 0 || speaker.headIcon != 0;
    showPlayerMenyUI({.at = at,
                      .playerId = speaker.id,
                      .playerName = speaker.name,
                      .btnList = {CheckInfo, PrivateChat, isFriend ? FriendDel : AddFriend, BlackName, CopyName,
                                  InviteGuild, PresentFlower},
                      .playerLv = speaker.lv,
                      .guildName = speaker.guildName,
                      .headIcon = knowsLook ? Settings::getSmallAvatarTextureUrl(speaker.headIcon, speaker.sex) : ""});
}
