// The guild's mine. Ore that a member has dug waits until a mate has carried it home. Then both get an award.

#include "config/MiningRow.h"
#include "config/SystemParamRow.h"
#include "modules/chat/ChatServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/guild/GuildServer.h"
#include "modules/guildMine/GuildMineInfo.h"
#include "protocol/GuildMineProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

// The two hours of oreLifetime count only while ore waits. followMines checks fadesAt in no other
// state, so ore on its way can't fade.
constexpr std::int64_t freeDigEvery = 1800, offersEvery = 7200, oreLifetime = 7200;  // seconds
constexpr std::int64_t secondsToNextTry = 60;  // if no mate was free to carry the ore
// offersAtOnce is also the size of firstKinds in renewOffers, so the two must change together: a
// larger value would fill the rest with kind 0. maxWaiting counts only ore without a carrier.
constexpr int offersAtOnce = 4, maxWaiting = 5;

// Goes from waiting to carried to arrived and never back. The pair of owner and producedAt
// identifies it. It stays in the list until both paid flags are set, unless it fades while waiting
// or its kind leaves the config.
struct Mine {  // ore that a player has dug
    PlayerId owner{};
    GuildId guild{};  // the guild whose members see the ore
    int kind = 0;
    std::int64_t producedAt = 0;
    MineState state = MineState::waiting;
    std::int64_t fadesAt = 0, arrivesAt = 0;
    PlayerId carrier{};
    // True means that nothing is owed any more, which also holds for bots and for players who
    // can't be found on arrival.
    bool isOwnerPaid = false, isCarrierPaid = false;
    RECORD(owner, guild, kind, producedAt, state, fadesAt, arrivesAt, carrier, isOwnerPaid, isCarrierPaid)

    const MiningRow& row() const { return conf::mining_config().at(kind); }
};

// Names the ore by its key and not by a pointer, because the elements of Mines::list move when ore
// is added or erased.
struct MineCall {  // a mate comes after a while to carry the ore
    PlayerId owner{};
    std::int64_t producedAt = 0, mateComesAt = 0;
    RECORD(owner, producedAt, mateComesAt)
};

struct Mines {
    std::vector<Mine> list;
    std::vector<MineCall> calls;
    RECORD(list, calls)

    Mine* find(PlayerId owner, std::int64_t producedAt) {
        // The pointer leads into the list, so it is valid only until ore is added or erased. Code
        // that lets other handlers run in between must search again, as letMateCarry does.
        return findIf(list, [&](const Mine& one) { return one.owner == owner && one.producedAt == producedAt; });
    }
};

struct Digging {  // a player's data
    int day = 0, digs = 0, carries = 0, refreshes = 0;
    std::int64_t freeDigAt = 0, othersAt = 0, lastProduced = 0;  // othersAt: when new offers come
    std::vector<MineOffer> offers;
    // Only the counters start over. The times and offers run on, and lastProduced must not go
    // back, or newProduceTime could give out a time twice.
    void newDay() { digs = carries = refreshes = 0; }
    RECORD(day, digs, carries, refreshes, freeDigAt, othersAt, lastProduced, offers)
};

static std::vector<Mine>& mines(Game& game) { return game.world<Mines>().list; }

// ---- what there is to dig

static int rollKind(Game& game) {
    // A draw weighted by share. With shares of 50, 30 and 20 the sum is 100. A throw of 60 becomes
    // 10 after the first row and -20 after the second, so the second kind is taken.
    int all = 0;
    for (const MiningRow& kind : conf::mining_config().rows()) all += kind.share;
    int thrown = game.dice.between(1, all);
    for (const MiningRow& kind : conf::mining_config().rows()) {
        thrown -= kind.share;
        if (thrown <= 0) return kind.id;
    }
    return conf::mining_config().rows().front().id;
}

// A unique time: packets identify the player's ore by it.
static std::int64_t newProduceTime(Player& player) {
    Digging& digging = player.get<Digging>();
    // Four offers made at second 1000 get 1000, 1001, 1002 and 1003. These times can run slightly
    // ahead of the clock, so they serve as keys and not as a measure of age.
    return digging.lastProduced = std::max(player.game.now(), digging.lastProduced + 1);
}

// The first offers have fixed kinds, later ones are random.
static void renewOffers(Player& player) {
    constexpr int firstKinds[offersAtOnce] = {3, 2, 1, 1};
    Digging& digging = player.get<Digging>();
    // Must be read before the next line, since a time of 0 is the only sign that the player has
    // never had offers.
    bool isFirst = digging.othersAt == 0;
    digging.othersAt = player.game.now() + offersEvery;
    digging.offers.clear();
    for (int first : firstKinds) {
        digging.offers.push_back({isFirst ? first : rollKind(player.game), player.id, newProduceTime(player)});
    }
}

// Renews offers that have run out before it sends them. othersAt starts at 0, so the first call
// also creates the first set.
static void tellOffers(Player& player) {
    Digging& digging = player.get<Digging>();
    if (player.game.now() >= digging.othersAt) renewOffers(player);
    player.send(SC_MINING_INFO{.digTimes = digging.digs,
                               .digRefreshTime = digging.freeDigAt,
                               .totalRefreshTime = int(freeDigEvery),
                               .refreshTime = digging.othersAt,
                               .reqRefreshTimes = std::max(0, GuildMineDefine::MAX_FREE_REFRESH() - digging.refreshes),
                               .mineList = digging.offers});
}

static void onCSMiningInfo(Player& player, const CS_MINING_INFO&) { tellOffers(player); }

// ---- what is dug

static std::string nameOf(Game& game, PlayerId id) {
    Player* player = game.find(id);
    return player ? player->data.playerName : "";
}

// Sends the whole list each time, so ore that has faded or been paid disappears by its absence.
// Paid ore must be skipped here because it stays in the world until its carrier has his award too.
static void tellOwn(Player& player) {
    SC_MY_MINING_INFO own;
    for (const Mine& mine : mines(player.game)) {
        if (mine.owner != player.id || mine.isOwnerPaid) continue;
        own.mineList.push_back(
            {mine.kind, mine.producedAt, mine.state, mine.fadesAt, mine.arrivesAt, nameOf(player.game, mine.carrier)});
    }
    player.send(own);
}

static void onCSMyMiningInfo(Player& player, const CS_MY_MINING_INFO&) { tellOwn(player); }

static MateMine asSeenByMates(Game& game, const Mine& mine) {
    Player* owner = game.find(mine.owner);
    return {.playerId = mine.owner,
            .produceTime = mine.producedAt,
            .mineTId = mine.kind,
            .state = mine.state,
            .fadeTime = mine.fadesAt,
            .conveyTime = mine.arrivesAt,
            .conveyPlayerId = mine.carrier,
            .playerSenderName = owner ? owner->data.playerName : "",
            .playerSenderAvatar = owner ? int(owner->data.avatar) : 0};
}

// Mates see ore that waits for a carrier. Ore on its way is only in the list of its carrier.
static bool isSeenBy(const Mine& mine, const Player& player) {
    // carry relies on this as well: it is what stops a player from carrying his own ore.
    if (mine.owner == player.id) return false;
    if (mine.state == MineState::waiting) return mine.guild == player.data.guildId;
    return mine.carrier == player.id && !mine.isCarrierPaid;
}

static void tellMates(Game& game, const Mine& mine, const auto& packet) {
    Guild* guild = findGuild(game, mine.guild);
    if (!guild) return;
    for (Player* mate : membersOf(game, *guild)) {
        if (mate->id != mine.owner && mate->id != mine.carrier) mate->send(packet);
    }
}

static void tellGone(Game& game, const Mine& mine) {
    tellMates(game, mine, SC_TRANS_MINING_DEL{mine.owner, mine.producedAt});
}

// Stamps the ore with the owner's present guild, which then decides who may see it, even if he
// changes guilds later. Adding may move the list's elements, so earlier pointers from Mines::find
// must not be used after it.
static void addOre(Player& owner, int kind, std::int64_t producedAt) {
    std::int64_t now = owner.game.now();
    Mine& mine = mines(owner.game).emplace_back(Mine{owner.id, owner.data.guildId, kind, producedAt});
    // Counts from the dig and not from producedAt, because an offer can be nearly two hours old
    // when it is dug.
    mine.fadesAt = now + oreLifetime;
    tellMates(owner.game, mine, SC_TRANS_MINING_ADD{{asSeenByMates(owner.game, mine)}});
}

// Checks first and changes last, so a refused dig costs nothing. Payment is the last step that can
// fail.
static SC_MINING::Result digOne(Player& player, const CS_MINING& request) {
    using enum SC_MINING::Result;
    Digging& digging = player.get<Digging>();
    Guild* guild = guildOf(player);
    if (!guild) return hasNoGuild;
    if (!isOpen(player, GUILD_MIME)) return isNotOpen;
    if (player.game.now() - guild->member(player.id)->joinedAt < secondsOfDay) return isTooNew;
    if (digging.digs >= GuildMineDefine::MAX_DIG_TIMES()) return hasNoneLeft;
    // A dug offer leaves the list, so a repeated request finds nothing and can't dig or pay twice.
    auto offer = std::ranges::find(digging.offers, request.produceTime, &MineOffer::produceTime);
    if (offer == digging.offers.end()) return isGone;
    auto waits = [&](const Mine& one) { return one.owner == player.id && one.state == MineState::waiting; };
    if (std::ranges::count_if(mines(player.game), waits) >= maxWaiting) return tooManyWait;
    if (request.pay) {
        if (!player.payBoundGoldFirst(conf::mining_config().at(offer->mineTId).dig_gold)) return hasTooLittle;
    } else {
        if (player.game.now() < digging.freeDigAt) return isNotFreeYet;
        // Only a free dig starts the wait again; a paid one leaves freeDigAt as it is.
        digging.freeDigAt = player.game.now() + freeDigEvery;
    }
    ++digging.digs;
    addOre(player, offer->mineTId, offer->produceTime);
    digging.offers.erase(offer);
    did(player, {Did::mine});
    return dug;
}

static void onCSMining(Player& player, const CS_MINING& request) {
    player.send(SC_MINING{digOne(player, request)});
    tellOffers(player);
    tellOwn(player);
}

static SC_REQ_REFRESH::Result changeOffers(Player& player, bool pays) {
    using enum SC_REQ_REFRESH::Result;
    Digging& digging = player.get<Digging>();
    if (pays) {
        if (!player.pay(UPDATE_GOLD, GuildMineDefine::REFRESH_COST())) return hasTooLittle;
    } else {
        if (digging.refreshes >= GuildMineDefine::MAX_FREE_REFRESH()) return noneIsFree;
        ++digging.refreshes;
    }
    renewOffers(player);
    return changed;
}

static void onCSReqRefresh(Player& player, const CS_REQ_REFRESH& request) {
    player.send(SC_REQ_REFRESH{changeOffers(player, request.pay != 0)});
    tellOffers(player);
}

// ---- carrying

static SC_MINING_TRANS::Result carry(Player& player, const CS_MINING_TRANS& request) {
    using enum SC_MINING_TRANS::Result;
    Game& game = player.game;
    if (!guildOf(player)) return refused;
    if (!player.isBot() && !isOpen(player, GUILD_MINE_ASSIST)) return isNotOpen;
    if (player.get<Digging>().carries >= GuildMineDefine::MAX_TRANS_TIMES()) return hasNoneLeft;
    // Only ore still on its way counts. Arrived ore whose award hasn't been fetched doesn't keep
    // him from setting out again.
    auto isHis = [&](const Mine& one) { return one.carrier == player.id && one.state == MineState::carried; };
    if (std::ranges::any_of(mines(game), isHis)) return carriesAnother;
    Mine* mine = game.world<Mines>().find(request.playerId, request.produceTime);
    if (!mine || mine->state != MineState::waiting || !isSeenBy(*mine, player)) return isGone;
    mine->state = MineState::carried;
    // Must be set before tellGone: tellMates skips the carrier, who would otherwise be told to
    // delete the row that the update below changes.
    mine->carrier = player.id;
    mine->arrivesAt = game.now() + mine->row().trans_time;
    ++player.get<Digging>().carries;
    tellGone(game, *mine);
    player.send(SC_TRANS_MINING_UPDATE{{asSeenByMates(game, *mine)}});
    if (Player* owner = game.find(mine->owner)) tellOwn(*owner);
    return setOut;
}

static void onCSMiningTrans(Player& player, const CS_MINING_TRANS& request) {
    auto result = carry(player, request);
    player.send(SC_MINING_TRANS{result, player.get<Digging>().carries});
}

// Bots get no award.
static void arrive(Game& game, Mine& mine) {
    Player *owner = game.find(mine.owner), *carrier = game.find(mine.carrier);
    // Leaves the record in the list even if both sides are settled, because followMines calls this
    // while it loops over the list. forgetPaid erases it later.
    mine.state = MineState::arrived;
    mine.isOwnerPaid = !owner || owner->isBot();
    mine.isCarrierPaid = !carrier || carrier->isBot();
    if (owner) tellOwn(*owner);
    if (carrier) carrier->send(SC_TRANS_MINING_UPDATE{{asSeenByMates(game, mine)}});
}

static void onCSFinishNow(Player& player, const CS_FINISH_NOW& request) {
    using enum SC_FINISH_NOW::Result;
    auto answer = [&](SC_FINISH_NOW::Result result) { player.send(SC_FINISH_NOW{result}); };
    Mine* mine = player.game.world<Mines>().find(request.playerId, request.produceTime);
    if (!mine || mine->carrier != player.id) return answer(isGone);
    if (mine->state != MineState::carried) return answer(isThere);
    // The price follows from the remaining time, not from the request: 360 seconds cost 1, 361
    // cost 2, and ore that is already due still costs 1.
    if (!player.pay(UPDATE_GOLD, mineFinishPrice(mine->arrivesAt - player.game.now()))) return answer(hasTooLittle);
    answer(arrived);
    arrive(player.game, *mine);
}

// ---- awards

static void forgetPaid(Game& game) {
    // Moves the elements of the list, so callers run it only after their last use of a pointer or
    // reference to ore.
    std::erase_if(mines(game), [](const Mine& one) { return one.isOwnerPaid && one.isCarrierPaid; });
}

static void onCSGetMyMining(Player& player, const CS_GET_MY_MINING& request) {
    using enum SC_GET_MY_MINING::Result;
    Mine* mine = player.game.world<Mines>().find(player.id, request.produceTime);
    // Paid ore gets the same answer as unknown ore, so a second request is refused whether or not
    // the carrier's open claim still keeps the record.
    if (!mine || mine->isOwnerPaid) return player.send(SC_GET_MY_MINING{isGone, request.produceTime});
    if (mine->state != MineState::arrived) return player.send(SC_GET_MY_MINING{isNotThere, request.produceTime});
    mine->isOwnerPaid = true;
    grant(player, mine->row().award_list, BagSource::OTHER);
    player.send(SC_GET_MY_MINING{paid, request.produceTime});
    forgetPaid(player.game);
    tellOwn(player);
}

static void onCSGetAssistAward(Player& player, const CS_GET_ASSIST_AWARD& request) {
    using enum SC_GET_ASSIST_AWARD::Result;
    auto answer = [&](SC_GET_ASSIST_AWARD::Result result) {
        player.send(SC_GET_ASSIST_AWARD{result, request.playerId, request.produceTime});
    };
    Mine* mine = player.game.world<Mines>().find(request.playerId, request.produceTime);
    if (!mine || mine->carrier != player.id || mine->isCarrierPaid) return answer(isGone);
    if (mine->state != MineState::arrived) return answer(isNotThere);
    mine->isCarrierPaid = true;
    grant(player, mine->row().trans_award, BagSource::OTHER);
    answer(paid);
    player.send(SC_TRANS_MINING_DEL{request.playerId, request.produceTime});
    forgetPaid(player.game);
}

// Members who have left the guild can't open its mine any more, so their awards come by mail.
static void mailToFormerMembers(Game& game) {
    constexpr int textMail = 50133002, textMailBody = 50133003;
    auto mailTo = [&](PlayerId id, const Mine& mine, const Awards& awards, bool& isPaid) {
        Guild* guild = findGuild(game, mine.guild);
        Player* player = game.find(id);
        // Whoever is still in the ore's guild fetches the award himself. If the guild is gone,
        // both sides count as former members.
        if (isPaid || !player || (guild && guild->member(id))) return;
        isPaid = true;
        mailWhatIsLeft(*player, textMail, textMailBody, awards);
        tellOwn(*player);
    };
    for (Mine& mine : mines(game)) {
        if (mine.state != MineState::arrived) continue;
        mailTo(mine.owner, mine, mine.row().award_list, mine.isOwnerPaid);
        mailTo(mine.carrier, mine, mine.row().trans_award, mine.isCarrierPaid);
    }
}

// ---- mates

// Ensures that there is ore to carry.
static void addOreOfBots(Player& player) {
    constexpr int wanted = 3;
    Game& game = player.game;
    Guild* guild = guildOf(player);
    if (!guild) return;
    auto isFree = [&](const Mine& one) { return one.state == MineState::waiting && isSeenBy(one, player); };
    // Counts what this player could pick up now. If he sees one ore, up to two bots dig. Fewer are
    // added if too few bots are present and without ore of their own.
    int missing = wanted - int(std::ranges::count_if(mines(game), isFree));
    for (Player* mate : membersOf(game, *guild)) {
        if (missing <= 0) return;
        auto isHis = [&](const Mine& one) { return one.owner == mate->id; };
        bool mayDig = mate->isBot() && !guild->member(mate->id)->awaySince;
        if (!mayDig || std::ranges::any_of(mines(game), isHis)) continue;
        // Fixed for a mate and a day instead of random. An id of 7 on day 5 gives 12 % 3 = 0, so
        // kind 1.
        int kind = 1 + int((std::int64_t(mate->id) + game.openDay()) % 3);  // 1 to 3: never gold ore
        addOre(*mate, kind, newProduceTime(*mate));
        --missing;
    }
}

static void tellMateMines(Player& player) {
    SC_TRANS_MINING_INFO info{player.get<Digging>().carries, {}};
    for (const Mine& mine : mines(player.game)) {
        if (isSeenBy(mine, player)) info.transList.push_back(asSeenByMates(player.game, mine));
    }
    player.send(info);
}

static void onCSTransMiningInfo(Player& player, const CS_TRANS_MINING_INFO&) {
    addOreOfBots(player);
    tellMateMines(player);
}

// Asks one bot after another with the packet that a player would send, so the daily limit and the
// rule of one ore at a time hold for them too. If all refuse, the ore goes on waiting.
static void letMateCarry(Game& game, PlayerId owner, std::int64_t producedAt) {
    Mine* mine = game.world<Mines>().find(owner, producedAt);
    Guild* guild = mine ? findGuild(game, mine->guild) : nullptr;
    if (!guild) return;
    for (Player* mate : membersOf(game, *guild)) {
        if (!mate->isBot() || isAwayBot(*mate)) continue;
        mate->ask(CS_MINING_TRANS{owner, producedAt});
        // The request may have changed the list, so the ore is looked up again before its state
        // decides whether to go on.
        mine = game.world<Mines>().find(owner, producedAt);
        if (!mine || mine->state != MineState::waiting) return;
    }
}

static void onCSGetAssist(Player& player, const CS_GET_ASSIST& request) {
    using enum SC_GET_ASSIST::Result;
    constexpr int textCall = 50133001;
    constexpr int mateComesAfter = 5;
    Game& game = player.game;
    const Mine* mine = game.world<Mines>().find(player.id, request.produceTime);
    bool waits = mine && mine->state == MineState::waiting;
    player.send(SC_GET_ASSIST{waits ? called : needsNobody, mine ? mine->kind : 0, request.produceTime});
    if (!waits) return;
    announceToGuild(game, mine->guild,
                    {textCall,
                     {param::player(player), param::of(ChatParamType::guildMineReqHelp, mine->kind),
                      param::link(FunOpenType::OpenGuildMineUI)}});
    game.world<Mines>().calls.push_back({player.id, request.produceTime, game.now() + mateComesAfter});
}

// ---- regular checks

struct MinesAsTold {
    std::map<PlayerId, GuildId> guilds;  // by player: the guild whose ore he was told of last
};

// Sends mates to carry ore, even for players who are offline. If no mate is free, tries again later.
static void answerCalls(Game& game) {
    std::vector<MineCall>& calls = game.world<Mines>().calls;
    for (std::size_t i = 0; i < calls.size(); ++i) {
        MineCall& call = calls[i];
        if (game.now() < call.mateComesAt) continue;
        call.mateComesAt = game.now() + secondsToNextTry;
        letMateCarry(game, call.owner, call.producedAt);
    }
    std::erase_if(calls, [&game](const MineCall& call) {
        const Mine* mine = game.world<Mines>().find(call.owner, call.producedAt);
        return !mine || mine->state != MineState::waiting;
    });
}

static void followMines(Game& game) {
    auto isOfNoKind = [](const Mine& one) { return !conf::mining_config().find(one.kind); };  // an update removed it
    // Must come first, because Mine::row looks the kind up in the config and the steps below need
    // it.
    std::erase_if(mines(game), isOfNoKind);
    // Comes before the check for faded ore. After a long stop of the server, ore that was called
    // for can thus still be fetched although its time is over.
    answerCalls(game);
    for (Mine& mine : mines(game)) {
        if (mine.state == MineState::carried && game.now() >= mine.arrivesAt) arrive(game, mine);
    }
    auto isLost = [&](const Mine& one) { return one.state == MineState::waiting && game.now() >= one.fadesAt; };
    // Copied and erased before anybody is told, so that tellOwn sends lists without the faded ore.
    std::vector<Mine> lost;
    std::ranges::copy_if(mines(game), std::back_inserter(lost), isLost);
    std::erase_if(mines(game), isLost);
    for (const Mine& mine : lost) {
        tellGone(game, mine);
        if (Player* owner = game.find(mine.owner)) tellOwn(*owner);
    }
    mailToFormerMembers(game);
    // Runs after the mail, which marks awards as paid but erases nothing while it loops.
    forgetPaid(game);
    auto& sent = game.unsaved<MinesAsTold>().guilds;
    for (Player* player : game.online()) {
        if (!lost.empty()) addOreOfBots(*player);
        Digging& digging = player->get<Digging>();
        if (digging.othersAt && game.now() >= digging.othersAt) tellOffers(*player);
        // Stores the guild only for a player not seen before. He gets no list here; one is sent
        // once his guild differs from the stored one.
        auto [known, isNew] = sent.try_emplace(player->id, player->data.guildId);
        if (known->second != player->data.guildId) {
            known->second = player->data.guildId;
            tellMateMines(*player);
        }
    }
}

static void tellNewDay(Player& player) {
    tellOffers(player);
    addOreOfBots(player);
    player.send(SC_DAILY_TRANS_TIME{player.get<Digging>().carries});
}

static const Feature guildMine("guildMine", [](Game& game) {
    game.on(onCSMiningInfo);
    game.on(onCSMining);
    game.on(onCSReqRefresh);
    game.on(onCSMyMiningInfo);
    game.on(onCSGetAssist);
    game.on(onCSGetMyMining);
    game.on(onCSTransMiningInfo);
    game.on(onCSMiningTrans);
    game.on(onCSFinishNow);
    game.on(onCSGetAssistAward);
    // Calls, fading and mail depend on this entry alone, and without it carried ore would arrive
    // only by CS_FINISH_NOW.
    game.onClock(1, followMines);
    game.onNewDay(tellNewDay);
});

}
