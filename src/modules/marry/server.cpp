// Proposals, weddings and divorces. The player who proposes pays when the other agrees. Bots always agree.

#include "config/MarryDefine.h"
#include "config/SocialRows.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/dress/DressServer.h"
#include "modules/friend/FriendServer.h"
#include "modules/marry/yinyuan/YinyuanServer.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "modules/shop/ShopServer.h"
#include "modules/title/TitleServer.h"
#include "protocol/MarryProtocol.h"
#include "server/Deeds.h"

namespace server {

using namespace MarryDefine;

constexpr int textWeddingAnnounced = 50140002, textDivorced = 50140003, textHasRingAlready = 50140004,
              textRingGiven = 50140005, textProposalMissed = 50140006, textHasRefused = 50140010,
              textHasNotAnswered = 50140011, textHasAgreedInVain = 50140012;

// A proposal that the player hasn't answered yet.
struct Proposal {
    // Null means that no proposal is open. The proposal is kept with the player who was asked, so
    // a player has at most one to answer, but may have proposed to several others.
    Player* from = nullptr;
    int weddingType = 0;
    // Holds the timer that ends the proposal. tellOfProposal ends and restarts it.
    Scope timeLimit;
};

static bool hasMate(const Player& player) { return player.data.mateRoleId != PlayerId::None; }

static SC_MATE_INFO mateOf(const Player& player) {
    const Player* mate = player.game.find(player.data.mateRoleId);
    // The avatar is 0 if the mate isn't found, as after a divorce, when the id is None.
    return {player.data.mateRoleId, mate ? int(mate->data.avatar) : 0};
}

// nullptr: the marriage has ended.
static void setMate(Player& player, const Player* mate, int weddingType) {
    // Changes one side only, so callers call it for both players. The id has to be set before
    // mateOf reads it below.
    player.data.mateRoleId = mate ? mate->id : PlayerId::None;
    player.set(UPDATE_WEDDING_TYPE, weddingType);
    player.set(UPDATE_MATE_SEX, mate ? mate->data.sex : 0);
    player.set(UPDATE_MATE_NAME, mate ? mate->data.playerName : "");
    player.deliver(mateOf(player));  // the client's windows also show the mate's avatar
}

// ---- before the proposal

static void onCSMarryEngage(Player& player, const CS_MARRY_ENGAGE& request) {
    Player* other = player.game.find(request.roleId);
    if (!other) return;
    player.send(SC_MARRY_ENGAGE{.roleId = other->id,
                                .name = other->data.playerName,
                                .sex = int(other->data.sex),
                                .headIcon = int(other->data.avatar),
                                .marryStatus = hasMate(*other),
                                .ringLv = ringLevelOf(*other),
                                .partnerId = other->data.mateRoleId});
}

static void onCSBuyRing(Player& player, const CS_BUY_RING& request) {
    Player* other = player.game.find(request.roleId);
    if (!other || !areFriends(player, *other)) return player.send(SC_PROPOSE_SELF{ProposalReply::notCloseEnough});
    // A ring that is already there costs nothing. The success message below is still sent, so a
    // client that missed the first answer can close its shop dialog.
    if (ringLevelOf(*other) > 0) {
        player.sayError(textHasRingAlready);
    } else {
        // A ring from the bag is used first; gold is taken only if there was none.
        bool isPaid = takeItem(player, MARRY_NO_WEDDING_RING_ID, 1);
        if (!isPaid) isPaid = player.pay(UPDATE_GOLD, goldPriceOf(player.game, MARRY_NO_WEDDING_RING_ID));
        if (!isPaid) return player.sayError(texts::tooLittleGold);
        giveRing(*other);
        inform(*other, textRingGiven, player.data.playerName);
    }
    player.send(SC_BUY_RING{});
}

// ---- the wedding

static AttrKey currencyOf(const WeddingCost& cost) {
    return cost.kind == WeddingCost::gold ? UPDATE_GOLD : UPDATE_BIND_GOLD;
}

// Changes nothing, so it can run both at the proposal and at the answer. The first condition that
// fails decides the reply: a married suitor without a ring hears alreadyMarried, not noRing.
static ProposalReply checkProposal(Player& suitor, Player& asked, const WeddingRow& wedding) {
    using enum ProposalReply;
    if (!isOnline(suitor) || !isOnline(asked)) return offline;
    // Both must have the level. With levels 50 and 30, the 30 is compared.
    if (std::min(suitor.data.level, asked.data.level) < MARRY_LEVEL_CONDITION()) return levelTooLow;
    if (hasMate(suitor)) return alreadyMarried;
    if (hasMate(asked)) return targetMarried;
    if (suitor.data.sex == asked.data.sex) return sameSex;
    if (intimacyOf(suitor, asked) < MARRY_FOVAR_CONDITION()) return notCloseEnough;
    if (ringLevelOf(suitor) == 0 || ringLevelOf(asked) == 0) return noRing;
    if (attribute(suitor.data, currencyOf(wedding.cost)) < wedding.cost.amount) return cannotPay;
    return ok;
}

static void answerSuitor(Player& suitor, const Player& asked, ProposalReply reply) {
    // The reply code goes only to a suitor who is online; otherwise a chat text takes its place.
    // Apart from refused and expired, a code comes here only after the asked player agreed, hence
    // the last text.
    if (isOnline(suitor)) return suitor.deliver(SC_REPLY_TARGET{reply});
    int text = reply == ProposalReply::refused   ? textHasRefused
               : reply == ProposalReply::expired ? textHasNotAnswered
                                                 : textHasAgreedInVain;
    announceSurely(suitor, {text, {param::player(asked)}});
}

static void letProposalExpire(Player& asked) {
    // Clearing the proposal first makes a second call harmless and lets a late answer find
    // nothing. The withdrawn message closes the dialog, and the refusal which the client sends on
    // closing is then ignored by onCSProposeReply.
    Player* suitor = std::exchange(asked.unsaved<Proposal>().from, nullptr);
    if (!suitor) return;
    asked.send(SC_REPLY_TARGET{ProposalReply::withdrawn});
    answerSuitor(*suitor, asked, ProposalReply::expired);
}

// The costume is given quietly, as the client presents it with the title. Other proposals to the player expire.
static void wed(Player& player, Player& mate, const WeddingRow& wedding) {
    // An accepted proposal has been cleared before the wedding, so this ends only a rival's.
    // Proposals that this player made to others stay open, and checkProposal turns them down with
    // alreadyMarried when they are accepted.
    letProposalExpire(player);
    setMate(player, &mate, wedding.id);
    for (const Award& dress : player.data.sex == SEX_MAN ? wedding.boy_award : wedding.girl_award) {
        giveDressQuietly(player, dress.itemTId);
    }
    // Wedding ids count from 1 and the array from 0: wedding 1 gives the first title.
    giveTitle(player, MARRY_TITLE_ID[wedding.id - 1]);
    did(player, {Did::marry});
}

// Neither checks nor takes payment, which the caller has to do. The command for tests uses this to
// marry for free.
static void holdWedding(Player& suitor, Player& asked, const WeddingRow& wedding) {
    wed(suitor, asked, wedding);
    wed(asked, suitor, wedding);
    announce(suitor.game, {textWeddingAnnounced, {param::player(suitor), param::player(asked)}});
}

// ---- the proposal

// Also tells the player, who may have missed the proposal in a fight or offline.
static void endUnanswered(Player& asked) {
    // Read before letProposalExpire clears it, as the message below needs the suitor's name.
    Player* suitor = asked.unsaved<Proposal>().from;
    letProposalExpire(asked);
    if (suitor) announceSurely(asked, {textProposalMissed, {param::player(*suitor)}});
}

// After a new login the player gets the full time to answer again.
static void tellOfProposal(Player& asked) {
    Proposal& proposal = asked.unsaved<Proposal>();
    if (!proposal.from) return;
    Player& suitor = *proposal.from;
    // The old timer would otherwise end the proposal too early. With a limit of 60 seconds, a
    // player who returns after 40 has until second 100, not 60.
    proposal.timeLimit.end();
    asked.game.timers.after(proposal.timeLimit, secondsForProposal, [&asked] { endUnanswered(asked); });
    asked.send(SC_PROPOSE_TARGET{.roleId = suitor.id,
                                 .intimate = intimacyOf(suitor, asked),
                                 .name = suitor.data.playerName,
                                 .weddingType = proposal.weddingType});
}

static void onCSProposeMarry(Player& suitor, const CS_PROPOSE_MARRY& request) {
    Player* asked = suitor.game.find(request.roleId);
    const WeddingRow* wedding = conf::marry_config().find(request.weddingType);
    // An unknown player or wedding type is answered as well, so that the suitor's client doesn't
    // wait in vain.
    if (!asked || !wedding) return suitor.send(SC_PROPOSE_SELF{ProposalReply::expired});
    if (auto why = checkProposal(suitor, *asked, *wedding); why != ProposalReply::ok)
        return suitor.send(SC_PROPOSE_SELF{why});

    Proposal& proposal = asked->unsaved<Proposal>();
    // the earlier proposal stays valid
    if (proposal.from == &suitor) return suitor.send(SC_PROPOSE_SELF{ProposalReply::ok});
    // The first suitor keeps his place until his proposal is answered or expires; another one has
    // to try again later.
    if (proposal.from) return suitor.send(SC_PROPOSE_SELF{ProposalReply::targetBusy});

    // Both fields are set before tellOfProposal, which builds its message from them and does
    // nothing without a suitor.
    proposal.from = &suitor;
    proposal.weddingType = wedding->id;
    suitor.send(SC_PROPOSE_SELF{ProposalReply::ok});
    tellOfProposal(*asked);
}

static void onCSProposeReply(Player& asked, const CS_PROPOSE_REPLY& reply) {
    Proposal& proposal = asked.unsaved<Proposal>();
    bool agrees = reply.answer == PROPOSAL_AGREE;
    // The id is compared because the answer may be meant for an earlier proposal, while another
    // player's is open now. A refusal of something that is gone needs no reply, but a player who
    // agrees must learn that it was too late.
    if (!proposal.from || proposal.from->id != reply.roleId) {
        if (agrees) asked.send(SC_REPLY_SELF{ProposalReply::expired});
        return;
    }
    // Taken out before anything else happens, so the proposal ends whatever the outcome. The
    // wedding type stays and is read below. The timer may still fire, but then finds no suitor.
    Player& suitor = *std::exchange(proposal.from, nullptr);
    if (!agrees) return answerSuitor(suitor, asked, ProposalReply::refused);

    const WeddingRow& wedding = conf::marry_config().at(proposal.weddingType);
    ProposalReply outcome = checkProposal(suitor, asked, wedding);  // much may have changed since the proposal
    answerSuitor(suitor, asked, outcome);
    bool isAway = outcome == ProposalReply::offline;
    // The asked player isn't told the exact reason. If the suitor lacks the money, he gets
    // cannotPay and the other gets expired.
    if (outcome != ProposalReply::ok) return asked.send(SC_REPLY_SELF{isAway ? outcome : ProposalReply::expired});

    asked.send(SC_REPLY_SELF{ProposalReply::ok});
    // The result needs no test, as checkProposal has just compared the amount.
    suitor.pay(currencyOf(wedding.cost), wedding.cost.amount);
    holdWedding(suitor, asked, wedding);
}

// ---- divorce. Both keep their rings and costumes.

static void unwed(Player& player) {
    // Must come before setMate, which empties the mate's name.
    inform(player, textDivorced, player.data.mateName);
    setMate(player, nullptr, 0);
    // Takes the titles of all wedding types, so it needn't know which wedding it was.
    for (int titleId : MARRY_TITLE_ID) takeTitle(player, titleId);
    endBond(player);
}

static void onCSDivorceApply(Player& player, const CS_DIVORCE_APPLY&) {
    // Looked up first, because unwed clears the id by which the mate is found.
    Player* mate = player.game.find(player.data.mateRoleId);
    if (!mate) return;
    unwed(player);
    unwed(*mate);
}

// ---- bots

static void agreeToProposal(Player& bot, const SC_PROPOSE_TARGET& proposal) {
    Game& game = bot.game;
    // In a lively game the bot waits 8 to 40 seconds, otherwise it answers without delay. The
    // proposal may have ended by then, so the bot answers with the suitor's id and
    // onCSProposeReply decides.
    int secondsToThink = game.lively ? game.dice.between(8, 40) : 0;
    game.timers.addTimer([&bot, suitor = proposal.roleId] {
        bot.ask(CS_PROPOSE_REPLY{PROPOSAL_AGREE, {bot.game.now()}, suitor});
    }, secondsToThink, 1);
}

static void makeReadyToMarry(Player& one, Player& other) {
    makeFriends(one, other);
    // Adds the full amount that checkProposal demands, so it suffices even for two who were
    // strangers.
    addIntimacy(one, other, MARRY_FOVAR_CONDITION());
    giveRing(one);
    giveRing(other);
}

// Two pairs of bots are married from the beginning.
static void settleCouples(Player& bot) {
    constexpr std::pair<int, int> couples[] = {{3, 4}, {9, 11}};  // counted from the first bot
    auto idOf = [](int place) { return PlayerId(std::int64_t(FIRST_BOT) + place); };
    for (auto [man, woman] : couples) {
        // Acts only at the turn of the man, so each couple is joined once. His wife must exist by
        // then, as the result of find is used without a test.
        if (bot.id != idOf(man)) continue;
        Player& wife = *bot.game.find(idOf(woman));
        makeReadyToMarry(bot, wife);
        // No wedding is held: the two get no costume or title, and nothing is announced.
        setMate(bot, &wife, 1);
        setMate(wife, &bot, 1);
    }
}

// For tests: an unmarried bot, made ready to marry the player; nullptr: the player is married, or there is none.
static Player* prepareSweetheart(Player& player) {
    if (hasMate(player)) return nullptr;
    for (Player* bot : player.game.bots()) {
        bool suits = bot->data.sex != player.data.sex && bot->data.level >= MARRY_LEVEL_CONDITION();
        // The same conditions as in checkProposal which makeReadyToMarry can't bring about.
        if (!suits || hasMate(*bot) || !isOnline(*bot)) continue;
        makeReadyToMarry(player, *bot);
        return bot;
    }
    return nullptr;
}

static void beProposedTo(Player& player, const CommandArgs&) {
    // Takes the way of a real proposal, with all its checks. The suitor is the bot here, so it
    // must also be able to pay.
    if (Player* suitor = prepareSweetheart(player)) suitor->ask(CS_PROPOSE_MARRY{player.id, 1});
}

static void marryAtOnce(Player& player, const CommandArgs&) {
    if (Player* mate = prepareSweetheart(player)) holdWedding(player, *mate, conf::marry_config().at(weddingTypes));
}

static const Feature marry("marry", [](Game& game) {
    game.on(onCSMarryEngage);
    game.on(onCSBuyRing);
    game.on(onCSProposeMarry);
    game.on(onCSProposeReply);
    game.on(onCSDivorceApply);
    game.onEnter([](Player& player) {
        // Restores what the client knows of the marriage after a login or a lost connection.
        // tellOfProposal likewise repeats an open proposal, and does nothing without one.
        if (hasMate(player)) player.send(mateOf(player));
        tellOfProposal(player);
    });

    game.onSettle(settleCouples);
    game.botsHear(agreeToProposal);
    game.addCommand("propose", beProposedTo);
    game.addCommand("marry", marryAtOnce);
});

}
