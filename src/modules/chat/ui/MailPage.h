#pragma once

#include "modules/chat/mail/MailInfo.h"
#include "modules/chat/ui/ChatPage.h"

// The list of mails, and an opened mail. A swipe over its text turns to the next or previous mail.
class MailPage : public ChatPage {
public:
    using ChatPage::ChatPage;
    void build() override;
    void show() override;

private:
    void refreshMailListByStep();  // and the open mail
    void receiveAll();
    void deleteAll();

    void selectMail(std::int64_t mailId);
    void refreshMailContent(const MailVo& mail);
    void refreshAwardList(const MailVo& mail);
    void onTextTouch(const TouchRecord& touch);
    void turnBy(int steps);

    Child<ListView> list{this, "conent/mail"}, awardList{this, "conent/maildetail/awardList"};
    Child<DisplayObject> nomialflag{this, "conent/mail/nomialflag"};
    Child<DisplayObject> bar{this, "input/maildelete"}, mailHint{this, "input/mailHint"};
    Child<Button> allreceive{this, "input/maildelete/allreceive"},
        deleteallmail{this, "input/maildelete/deleteallmail"};

    Child<Control> detail{this, "conent/maildetail"}, mailcontent{this, "conent/maildetail/mailcontent"};
    Child<RichText> text{this, "conent/maildetail/mailcontent/txtmaildetailcontent"};
    Child<Label> date{this, "conent/maildetail/mailcontent/date"};
    Child<Button> receive{this, "conent/maildetail/receive"}, remove{this, "conent/maildetail/delete"};
    Child<Button> next{this, "conent/maildetail/next"};  // scrolls the awards
    Child<DisplayObject> mailgetedflag{this, "conent/maildetail/mailgetedflag"};
    Child<DisplayObject> noAwards{this, "conent/maildetail/noAwards"};

    std::int64_t shownMail_ = 0;
    std::vector<std::int64_t> order_;  // the list's order at the last tap on it, as reading changes it
    Vec2 swipeStart_;
    WeakRef<DisplayObject> btnGetMailEffect_;
};
