/*
 * Shows the mails that mailInfo() holds as a list, and one of them opened with its text and
 * attachments. show() draws what is known already and requests the list; a MailListRefresh event
 * then redraws the list and, if a mail is open, that mail too. A tap on a row records the current
 * order in order_ and opens the mail through selectMail(), which swipes reach by way of turnBy().
 * shownMail_ holds only the id of the open mail, which is looked up again when needed because the
 * list can change in between.
 */
#include "modules/chat/ui/MailPage.h"

#include "config/ChatRow.h"
#include "core/Client.h"
#include "core/ui/Effects.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/Hud.h"
#include "modules/chat/MailBatch.h"
#include "modules/chat/ui/ChatUI.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/sdk/SdkUtil.h"

#include <fmt/format.h>

static constexpr int textDays = 50616, textHours = 50617, textMinutes = 50618, textHasAttachment = 132210;
static constexpr int textNothingToDelete = 86611, textFirstMail = 10951, textLastMail = 10952;
static constexpr int maxMailLines = 9;
static constexpr std::size_t cellsInSight = 3;
// cellGap is both the space between award cells and part of the scroll step of the `next` button,
// so the two stay in line.
static constexpr float cellGap = 22, minSwipe = 40;

struct MailRow : Bound {
    Child<Control> row{this, "."};
    Child<DisplayObject> closed{this, "mailiconclose"}, opened{this, "mailiconopen"};
    Child<Label> title{this, "txtmailtitle"}, timeLeft{this, "txtmailremaindertime"};
    Child<Label> hasAttachment{this, "txtmailhasacc"};
    Child<DisplayObject> attachment{this, "mailaccflag"};
};

struct AttachmentCell : Bound {
    Child<ItemGrid> cell{this, "."};
};

static MailInfo& mailInfo() { return kept<MailInfo>(); }

void MailPage::build() {
    constexpr int textSwipeForNext = 132226, textReceiveAll = 65002, textDeleteRead = 132212, textNoMail = 132213;
    constexpr int textPostOffice = 132209, textDelete = 100011;
    window.setCaption("input/mailHint/txtcahnge", textSwipeForNext);
    window.setCaption("input/maildelete/allreceive/label", textReceiveAll);
    window.setCaption("input/maildelete/deleteallmail/alldelete", textDeleteRead);
    window.setCaption("conent/mail/nomialflag", textNoMail);
    window.setCaption("conent/maildetail/mailcontent/addresser", textPostOffice);
    window.setCaption("conent/maildetail/receive/receivetxt", texts::claim);
    window.setCaption("conent/maildetail/delete/deletetxt", textDelete);
    allreceive->onClick = [this] { receiveAll(); };
    deleteallmail->onClick = [this] { deleteAll(); };
    // With an id the request concerns the open mail; receiveAll() sends the same message without
    // one.
    receive->onClick = [this] { network().sendMsg(CS_MAIL_RECEIVE{shownMail_}); };
    remove->onClick = [this] {
        if (network().sendMsg(CS_MAIL_DELETE{{shownMail_}})) window.forceChangeChannel(ChannelType::MAIL);
    };
    next->onClick = [this] {
        // Moves by one cell and its gap: a cell 80 wide gives 102. It needs a first cell, which
        // holds because refreshAwardList() shows the button only for more than cellsInSight
        // awards.
        float step = awardList->getItem(1)->getContentSize().width + cellGap;
        awardList->setInnerPositionX(awardList->inner().getPositionX() - step, Motion::animated);
    };
    list->on<Event::ScrollEvent>([](const Event::ScrollEvent& event) {
        if (event.etype == ScrollKind::bottom) network().sendMsg(CS_MAIL_LIST{});
    });
    // Touches go to the mail's content as a whole instead of its children, so onTextTouch() gets
    // the swipes and taps.
    mailcontent->touchChildren = false;
    mailcontent->on<Event::TouchEvent>([this](const Event::TouchEvent& event) { onTextTouch(event.touch); });
    text->setMaxLine(maxMailLines);
    text->setVerticalSpace(6);
    awardList->setDirectionHorizontal();
    awardList->setItemInterval(cellGap);
}

// ---- the list

void MailPage::show() {
    shownMail_ = 0;
    // Has to precede the refresh: it hides the mail view, and with that still visible
    // refreshMailListByStep() would go on to look for an open mail with id 0.
    window.showView(*list, bar.get());
    hud().showMessageIcon(MessageIcon::newmail, false);
    refreshMailListByStep();
    // The refresh keeps the scroll position, so opening the page has to reset it.
    list->jumpToTop();
    network().sendMsg(CS_MAIL_LIST{});
    listen<Event::MailListRefresh>(&MailPage::refreshMailListByStep);
}

// The remaining time in its largest unit; empty in the last minute.
static std::string lifeLeft(const MailVo& mail) {
    double seconds = double(mail.time) + mailLifetime - double(gameClock().getServerTime().seconds);
    // The clamp covers clocks that disagree and mails past their end: a mail dated after the
    // server's time shows at most mailLifetime, an expired one shows nothing. 90000 seconds are 1
    // day and 1 hour, and only the day is shown.
    Time::DHMS left = Time::getDHMSByTime(std::clamp<double>(seconds, 0, mailLifetime));
    if (left.days > 0) return std::to_string(left.days) + lang(textDays);
    if (left.hours > 0) return std::to_string(left.hours) + lang(textHours);
    return left.minutes > 0 ? std::to_string(left.minutes) + lang(textMinutes) : "";
}

void MailPage::refreshMailListByStep() {
    nomialflag->setVisible(mailInfo().getMailList().empty());
    fill(*list, mailInfo().getMailList(), [this](MailRow& row, const MailVo& mail, int) {
        row.closed->setVisible(mail.state == MailState::NOREAD);
        row.opened->setVisible(mail.state != MailState::NOREAD);
        // An opened mail is gray once it has nothing left to take.
        row.opened->shader(mail.awaitsTaking() ? "" : Shader::SHADER_TYPE_GRAY);
        row.title->setString(mail.title);
        row.timeLeft->setString(lifeLeft(mail));
        row.hasAttachment->setString(lang(textHasAttachment));
        row.hasAttachment->setVisible(mail.awaitsTaking());
        row.attachment->setVisible(mail.awaitsTaking());
        onTap(*row.row, [this, id = mail.id] {
            order_.clear();
            for (const MailVo& listed : mailInfo().getMailList()) order_.push_back(listed.id);
            selectMail(id);
        });
    }, {.jumpToTop = false});
    if (!detail->isVisible()) return;
    if (const MailVo* mail = mailInfo().getOneMailVo(shownMail_)) refreshMailContent(*mail);
    else window.forceChangeChannel(ChannelType::MAIL);  // the mail was deleted while the player was reading it
}

void MailPage::receiveAll() {
    // Starts the batch before the request goes out, so it is ready for the replies. The count is
    // at least 1, even when noGetItemNum() is 0.
    kept<MailBatch>().begin(std::max(1, mailInfo().noGetItemNum()));
    network().sendMsg(CS_MAIL_RECEIVE{});
}

void MailPage::deleteAll() {
    std::vector<std::int64_t> done = mailInfo().getCanDelMailList();
    if (done.empty()) refuse(textNothingToDelete);
    else network().sendMsg(CS_MAIL_DELETE{done});
}

// ---- one mail

void MailPage::selectMail(std::int64_t mailId) {
    const MailVo* mail = mailInfo().getOneMailVo(mailId);
    if (!mail) return;
    shownMail_ = mailId;
    window.showView(*detail, mailHint.get(), mail->title);
    refreshMailContent(*mail);
    if (mail->state == MailState::NOREAD) network().sendMsg(CS_MAIL_READ{mailId});
}

void MailPage::refreshMailContent(const MailVo& mail) {
    // Escaped so that markup characters in the mail show as plain text.
    text->setString(escapeMarkup(mail.content));
    // Limits the time to between 0 and 2^32 seconds before it is turned into a date, so a bad
    // value can't go beyond that range.
    engine::DateTime at = gameClock().dateTime(std::clamp<std::int64_t>(mail.time, 0, 1ll << 32));
    date->setString(fmt::format("{}-{:02}-{:02} {:02}:{:02}", at.year, at.month, at.day, at.hour, at.min));
    receive->setVisible(mail.awaitsTaking());
    // The two buttons exclude each other: a mail with something left to take offers no delete
    // button.
    remove->setVisible(!mail.awaitsTaking());
    mailgetedflag->setVisible(mail.hasAward() && mail.hasGetedAward());
    // Refreshes come repeatedly, and the reference keeps them from stacking effects on the button.
    // Being weak, it turns empty if the effect is destroyed, and a new one is added.
    if (mail.awaitsTaking() && !btnGetMailEffect_)
        btnGetMailEffect_ = addBtnEffect(*receive, effects::awardLight).get();
    refreshAwardList(mail);
}

void MailPage::refreshAwardList(const MailVo& mail) {
    noAwards->setVisible(!mail.hasAward());
    // Three awards fit, so the button appears from the fourth on.
    next->setVisible(mail.awardList.size() > cellsInSight);
    fill(*awardList, mail.awardList, [isTaken = mail.hasGetedAward()](AttachmentCell& row, const Award& award, int) {
        row.cell->setColorEffect(!isTaken);
        row.cell->show(award);
        row.cell->shader(isTaken ? Shader::SHADER_TYPE_GRAY : "");
    });
}

// Survey addresses are found by the mail's title; a mail without one ignores the tap. "form"
// becomes "form?edit_requested=true", while "form?id=7" already has a query and gets
// "&edit_requested=true".
static void openSurveyOf(const MailVo& mail) {
    const MailSurveyRow* survey = conf::mail_survey().find(mail.title);
    if (!survey || survey->address.empty()) return;
    SdkUtil::openUrl(survey->address + (survey->address.find('?') == std::string::npos ? "?" : "&") +
                     "edit_requested=true");
}

void MailPage::onTextTouch(const TouchRecord& touch) {
    if (touch.etype == TouchPhase::began || touch.etype == TouchPhase::over) swipeStart_ = touch.p;
    if (touch.etype != TouchPhase::ended) return;
    float upwards = touch.p.y - swipeStart_.y;
    // From y 300 to 345 is 45 upwards and turns to the next mail. From 300 to 280 is 20, less than
    // minSwipe, and counts as a tap.
    if (std::abs(upwards) >= minSwipe) turnBy(upwards > 0 ? 1 : -1);
    else if (const MailVo* mail = mailInfo().getOneMailVo(shownMail_)) openSurveyOf(*mail);
}

void MailPage::turnBy(int steps) {
    // Drops deleted mails, so a turn can't land on one, but keeps the shown mail even if it is
    // gone, as its place is the starting point. With order 7, 8, 9, mail 8 shown and 9 deleted, 7
    // and 8 remain: a step forward gives place 2, past the end, and a step back gives place 0,
    // mail 7.
    std::erase_if(order_, [this](std::int64_t id) { return id != shownMail_ && !mailInfo().getOneMailVo(id); });
    auto place = std::ranges::find(order_, shownMail_) - order_.begin() + steps;
    if (place < 0) refuse(textFirstMail);
    else if (place >= std::ssize(order_)) refuse(textLastMail);
    else selectMail(order_[std::size_t(place)]);
}
