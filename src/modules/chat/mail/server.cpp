// Attachments that find no room in the bag come back in a new mail.

#include "config/ItemDefine.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/chat/MailServer.h"
#include "modules/chat/TalkServer.h"
#include "protocol/MailProtocol.h"
#include "server/Awards.h"

namespace server {

constexpr int textBagIsFull = 50115015, textSentByMail = 50115016, textNothingToTake = 50115037;

struct MailTexts {
    int title, content;
};
constexpr MailTexts overflowMail{50115017, 50115018}, welcomeMail{50115019, 50115020};
constexpr MailTexts mastersLetter{50115021, 50115022}, compensationMail{50115023, 50115024};

// Ids start at 1 and aren't used again, as lastId is saved with the mails. So 0 can stand for no
// mail, and a lootId or overflowId whose mail was deleted simply finds nothing.
struct Mailbox {
    std::int64_t lastId = 0;
    // the mails with items that found no room in the bag: loot, which can be sold, and all others
    std::int64_t lootId = 0, overflowId = 0;
    std::vector<MailVo> mails;
    RECORD(lastId, lootId, overflowId, mails)

    void begin(Player& player) {
        if (player.isTestPlayer() || player.isBot()) return;
        add(player, lang(welcomeMail.title), lang(welcomeMail.content), {{BINDGOLD_CARD_TID, 200}, {ItemTId::Boot, 5}});
    }
    // Sends nothing to the client; sendMail does that. The vector may move its elements here, so a
    // MailVo pointer from find mustn't be used after a mail was added.
    void add(Player& player, std::string title, std::string content, Awards attachments) {
        mails.push_back({++lastId, std::move(title), std::move(content), player.game.now(), std::move(attachments)});
    }
    MailVo* find(std::int64_t id) { return findIn(mails, id, &MailVo::id); }
    void remove(std::int64_t id) {
        std::erase_if(mails, [id](const MailVo& mail) { return mail.id == id; });
    }
};

static void deleteMail(Player& player, std::int64_t mailId) {
    player.get<Mailbox>().remove(mailId);
    player.send(SC_MAIL_DELETE{mailId});
}

// An unread mail with attachments counts in both numbers. Three unread mails, two of them with
// attachments, give 3 and 2.
static void tellCounts(Player& player) {
    const std::vector<MailVo>& mails = player.get<Mailbox>().mails;
    player.send(SC_MAIL_NUM{int(std::ranges::count(mails, MailState::NOREAD, &MailVo::state)),
                            int(std::ranges::count_if(mails, &MailVo::awaitsTaking))});
}

// Currency in an expired mail is still paid out: it may be the price of something that the player sold.
static void deleteExpired(Player& player) {
    std::int64_t opened = player.game.openTime();  // if the server has opened anew, the first mails stay
    // The later time is stored in the mail: one from time 400 on a server opened at 1000 gets its
    // full lifetime from 1000.
    for (MailVo& mail : player.get<Mailbox>().mails) mail.time = std::max(mail.time, opened);
    bool isAny = false;
    // Walks over a copy, because deleteMail erases from the real list. The attachments can
    // therefore still be read after their mail is gone.
    for (const MailVo& mail : std::vector(player.get<Mailbox>().mails)) {
        if (mail.time + mailLifetime > player.game.now()) continue;
        isAny = true;
        deleteMail(player, mail.id);
        Awards money = mail.awaitsTaking() ? mail.awardList : Awards();
        // What goes into the bag is lost with the mail; the rest is paid out.
        std::erase_if(money, [&](const Award& award) { return goesIntoBag(player.game, award.itemTId); });
        // this source opens no window over the game
        if (!money.empty()) grant(player, money, BagSource::OTHER);
    }
    if (isAny) tellCounts(player);
}

// Players who are offline get the same treatment from tellOfMail when they enter.
static void deleteAllExpired(Game& game) {
    for (Player* player : game.online()) deleteExpired(*player);
}

void sendMail(Player& player, std::string title, std::string content, Awards attachments) {
    if (player.isBot()) return;
    // Without this, a mail could promise an attachment of which there is nothing to take. If all
    // are dropped, it is a plain letter.
    std::erase_if(attachments, [](const Award& award) { return award.cnt <= 0; });
    player.get<Mailbox>().add(player, std::move(title), std::move(content), std::move(attachments));
    tellCounts(player);
}

std::int64_t countMailed(Player& player, int itemTId) {
    std::int64_t count = 0;
    for (const MailVo& mail : player.get<Mailbox>().mails) {
        // A taken mail keeps its awardList, so without this test its items would be counted again.
        if (!mail.awaitsTaking()) continue;
        for (const Award& award : mail.awardList) count += award.itemTId == itemTId ? award.cnt : 0;
    }
    return count;
}

void mailWhatIsLeft(Player& player, int titleText, int bodyText, const Awards& left) {
    if (!left.empty()) sendMail(player, lang(titleText), lang(bodyText), mergeSame(left));
}

// Clients never reload a mail's attachments, so the mail that collects the overflow is replaced by a new one.
static void mailOverflow(Player& player, const Awards& left, bool isLoot) {
    // Auto-fight with a full bag brings new loot every minute. The player is only told again after a pause.
    constexpr std::int64_t secondsOfPause = 600;
    Mailbox& box = player.get<Mailbox>();
    // A reference, so that the assignment below changes the field in the box. Loot has its own
    // mail because onCSMailReceive can mark only a whole mail as loot.
    std::int64_t& collecting = isLoot ? box.lootId : box.overflowId;
    Awards all = left;
    bool isKnown = false;
    // A mail that was taken or deleted meanwhile isn't continued. Otherwise its attachments move
    // to the new one: 3 stones there and 4 stones and a potion now become 7 stones and a potion.
    // They are copied before deleteMail, which makes `before` invalid.
    if (const MailVo* before = box.find(collecting); before && before->awaitsTaking()) {
        // Each replacement has a new time, so the pause counts from the latest piece, not from the
        // latest message. Loot that comes every minute stays silent until 600 seconds pass without
        // any.
        isKnown = isLoot && player.game.now() - before->time < secondsOfPause;
        all.insert(all.begin(), before->awardList.begin(), before->awardList.end());
        deleteMail(player, before->id);
    }
    sendMail(player, lang(overflowMail.title), lang(overflowMail.content), mergeSame(all));
    collecting = box.lastId;
    if (!isKnown) player.tell(textSentByMail);
}

static void onCSMailList(Player& player, const CS_MAIL_LIST&) {
    player.send(SC_MAIL_LIST{.list = player.get<Mailbox>().mails});
}

// Answers even if nothing changed, but then without an id, so that the client doesn't lower its
// count of unread mails.
static void onCSMailRead(Player& player, const CS_MAIL_READ& request) {
    SC_MAIL_RESPONSE response{.operation = SC_MAIL_RESPONSE::read};
    if (MailVo* mail = player.get<Mailbox>().find(request.mailId); mail && mail->state == MailState::NOREAD) {
        mail->state = MailState::READED;
        response.mailIds = {mail->id};
    }
    player.send(response);
}

// The mail has items for the bag, and there is room for none of them.
static bool isRefused(Player& player, const MailVo& mail, bool isLoot) {
    bool needsRoom = false;
    for (Award award : mail.awardList) {
        if (!goesIntoBag(player.game, award.itemTId)) continue;
        // One piece is enough to accept the mail. What doesn't fit of the rest comes back through
        // mailOverflow.
        award.cnt = 1;
        if (hasRoom(player, award, isLoot)) return false;
        needsRoom = true;
    }
    // Still false if nothing here goes into the bag: a mail with nothing but currency can be taken
    // with a full bag.
    return needsRoom;
}

static void onCSMailReceive(Player& player, const CS_MAIL_RECEIVE& request) {
    Mailbox& box = player.get<Mailbox>();
    SC_MAIL_RESPONSE response{.operation = SC_MAIL_RESPONSE::taken};
    for (const MailVo& listed : std::vector(box.mails)) {  // a copy, as taking one mail may add or replace others
        MailVo* mail = box.find(listed.id);
        // A mailId of 0 asks for all mails, any other for that one.
        if (!mail || !mail->awaitsTaking() || (request.mailId != 0 && request.mailId != mail->id)) continue;
        const bool isLoot = mail->id == box.lootId;
        if (isRefused(player, *mail, isLoot)) {
            response.result = textBagIsFull;
            continue;
        }
        // Must come before grant. If items overflow, mailOverflow looks for its collecting mail,
        // and while this one still awaited taking, its attachments would be mailed again in
        // addition to being granted. The new mail may also invalidate `mail`, so `listed` is used
        // from here on.
        mail->state = MailState::GETED;
        response.mailIds.push_back(listed.id);
        std::vector<std::int64_t> params;
        // Tells grant that the items are loot, so that they stay sellable after the detour through
        // the mail.
        if (isLoot) params = {lootInMail};
        grant(player, listed.awardList, BagSource::MAIL, params);
    }
    // Reached with 0 only if no mail was refused either, so this doesn't hide the message about
    // the full bag.
    if (response.mailIds.empty() && response.result == 0) response.result = textNothingToTake;
    player.send(response);
    tellCounts(player);
}

static void onCSMailDelete(Player& player, const CS_MAIL_DELETE& request) {
    Mailbox& box = player.get<Mailbox>();
    SC_MAIL_RESPONSE response{.operation = SC_MAIL_RESPONSE::deleted};
    for (std::int64_t id : request.mailIds) {
        // Unread mails without attachments may be deleted too. Ids that are unknown or still have
        // something to take are left out of the response.
        if (const MailVo* mail = box.find(id); !mail || mail->awaitsTaking()) continue;
        box.remove(id);
        response.mailIds.push_back(id);
    }
    player.send(response);
    tellCounts(player);
}

// Expired mails go first, so that the counts at login don't include them. deleteExpired sends
// counts only if it deleted something, hence the second call.
static void tellOfMail(Player& player) {
    if (player.get<Mailbox>().mails.empty()) return;
    player.game.timers.addTimer([&player] {
        deleteExpired(player);
        tellCounts(player);
    }, secondsUntilClientListens, 1);
}

static void sendCompensation(Player& player) {
    Awards gifts{{BINDGOLD_CARD_TID, 300}, {STRENGTH_STONE_TID, 10}, {ItemTId::Boot, 3}, {ItemTId::Relive, 2}};
    sendMail(player, lang(compensationMail.title), lang(compensationMail.content), gifts);
}

static void fillMailbox(Player& player, int) {
    sendMail(player, lang(mastersLetter.title), lang(mastersLetter.content));
    sendCompensation(player);
}

static const Feature mail("mail", [](Game& game) {
    game.on(onCSMailList);
    game.on(onCSMailRead);
    game.on(onCSMailReceive);
    game.on(onCSMailDelete);
    game.onEnter(tellOfMail);
    game.onClock(60, deleteAllExpired);
    game.onStartAtLevel(fillMailbox);
    game.addCommand("mail", [](Player& player, const CommandArgs&) { sendCompensation(player); });
    onOverflow(game, mailOverflow);
});

}
