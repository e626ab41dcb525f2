/*
 * Applies the server's mail packets to the kept MailInfo and tells the windows through events. New
 * counts make the client ask for the list, and a changed list is announced with MailListRefresh.
 * Attachments arrive on two paths: the bag reports the gained items, which MailBatch can gather,
 * and the mail response then closes the batch and shows what it holds. This relies on the server
 * granting the items before it sends its response.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/SayCode.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/Hud.h"
#include "modules/chat/ChatWindow.h"
#include "modules/chat/MailBatch.h"
#include "modules/chat/mail/MailInfo.h"
#include "modules/dress/Dress.h"
#include "modules/item/Award.h"
#include "modules/master/Bag.h"

static constexpr int textAttachmentsTaken = 100131;

struct MailTimers : NewAtLogin {
    Scope takenMessage;
};

static void onSCMailNum(const SC_MAIL_NUM& counts) {
    if (config().IsBanshu) return;
    kept<MailInfo>().setNoReadMailNum(counts.noRead);
    kept<MailInfo>().setNoGetItemNum(counts.noGetItem);
    network().sendMsg(CS_MAIL_LIST{});
}

static void onSCMailAdd(const SC_MAIL_ADD& added) {
    if (config().IsBanshu) return;
    MailInfo& info = kept<MailInfo>();
    // The sum is formed in 64 bits, so that it can't overflow an int before setNoReadMailNum
    // clamps it.
    info.setNoReadMailNum(std::int64_t(info.noReadMailNum()) + added.count);
    network().sendMsg(CS_MAIL_LIST{});
}

static void onSCMailList(const SC_MAIL_LIST& mails) {
    if (config().IsBanshu) return;
    kept<MailInfo>().addMails(mails.list);
    eventBus().dispatch(Event::MailListRefresh{});
}

static void onSCMailDelete(const SC_MAIL_DELETE& packet) {
    kept<MailInfo>().delOneMail(packet.mailId);
    eventBus().dispatch(Event::MailListRefresh{});
}

static void applyToMail(SC_MAIL_RESPONSE::Operation operation, std::int64_t mailId) {
    MailInfo& info = kept<MailInfo>();
    MailVo* mail = info.getOneMailVo(mailId);
    if (operation == SC_MAIL_RESPONSE::read) {
        if (mail) mail->state = MailState::READED;
        // The server sends no SC_MAIL_NUM after a read, so the client counts down itself. It names
        // a mail in the response only if that was still unread, so reading it twice doesn't count
        // twice. After taking or deleting, new counts do come from the server.
        info.setNoReadMailNum(info.noReadMailNum() - 1);
    } else if (operation == SC_MAIL_RESPONSE::taken) {
        if (mail) mail->state = MailState::GETED;
    } else {
        info.delOneMail(mailId);
    }
}

// If one mail was refused, the awards of the others are still shown.
static void finishTaking(bool hasTakenAny) {
    Awards gathered = kept<MailBatch>().finish();
    if (!gathered.empty()) showAwards({.awards = std::move(gathered)});
    if (!hasTakenAny) return;
    // Whether the window is open is tested when the timer fires, not now.
    timers().after(kept<MailTimers>().takenMessage, 0.2, [] {
        // the window with the awards already lists them
        if (!uiManager().isUIOpened(Screen::ShowAwardUI)) say(textAttachmentsTaken);
    });
}

// An error and mail ids can come together: with a full bag, a request for all mails may bring the
// error for one mail and the ids of the others. Both are handled.
static void onSCMailResponse(const SC_MAIL_RESPONSE& response) {
    if (response.result > 0) sayCode(response.result);
    for (std::int64_t mailId : response.mailIds) applyToMail(response.operation, mailId);
    eventBus().dispatch(Event::MailListRefresh{});
    if (response.operation == SC_MAIL_RESPONSE::taken) {
        finishTaking(!response.mailIds.empty());
    } else if (response.operation != SC_MAIL_RESPONSE::read && !response.mailIds.empty()) {
        network().sendMsg(CS_MAIL_LIST{});
    }
}

static void onBagAddUnit(const Event::BagAddUnit& gain) {
    if (gain.source != BagSource::MAIL) return;
    MailBatch& batch = kept<MailBatch>();
    Awards awards = Dress::awardsBesideOffers(gain.unitList);
    // While a batch is open, insertMailList decides what is shown now; if it returns nothing, no
    // window opens here. Without a batch, the awards are shown at once.
    if (batch.getMailFlag()) awards = batch.insertMailList(awards).value_or(Awards());
    if (!awards.empty()) showAwards({.awards = std::move(awards)});
}

static void onMailIconClick() {
    if (MailInfo::isServerMailClose()) return refuse(texts::functionNotOpen);
    ChatWindow::turnTo({ChannelType::MAIL});
}

static const Feature mail("mail", [](Client& client) {
    client.on(onSCMailNum);
    client.on(onSCMailAdd);
    client.on(onSCMailList);
    client.on(onSCMailDelete);
    client.on(onSCMailResponse);
    client.hear(onBagAddUnit);
    hud().addMessageIcon(MessageIcon::newmail, onMailIconClick);
});
