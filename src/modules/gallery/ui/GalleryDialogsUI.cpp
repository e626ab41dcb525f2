/*
 * Two tabbed pages of buttons, where a press opens one kind of dialog, popup or message. Both
 * pages tie buttons to functions by name through SamplesPage. The dialogs page reports each answer
 * in a single label, while the messages page also runs countdowns and a small mailbox. The number
 * of unread letters is kept outside the page and changed in changeMail, which then sends an event;
 * the badge on the button and the dot on the tab use the same key, "gallery".
 */
#include "modules/gallery/ui/GalleryDialogsUI.h"

#include "core/Kept.h"
#include "core/dialogs/CurrencyGetWayUI.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/dialogs/WaittingUI.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/ui/Messages.h"
#include "core/ui/Rt.h"
#include "core/utils/TimeWindows.h"
#include "modules/dup/Dup.h"
#include "modules/funcOpen/Gate.h"
#include "modules/gallery/ui/SampleItems.h"
#include "modules/item/Award.h"
#include "modules/item/Item.h"
#include "modules/master/ui/PlayerSigns.h"

namespace {

// Common ground of both pages: a button is found by its name and given a function to run.
class SamplesPage : public Panel {
public:
    using Panel::Panel;

protected:
    // The name must exist in the skin, as the result of find is dereferenced unchecked.
    Button& button(const char* name) { return *find<Button>(name); }
    // The function receives the pressed button, so that a popup can be placed beside it. The name
    // is captured as a bare pointer and looked up again at each press, so it must be a literal or
    // something else that outlives the page.
    void sample(const char* name, Call<void(Button&)> show) {
        button(name).onClick = [this, name, show] { show(button(name)); };
    }
};

class DialogsPage : public SamplesPage {
public:
    using SamplesPage::SamplesPage;
    void onShow() {}

private:
    void build() override {
        answer->setHAlign();
        addQuestions();
        addPopups();
        // Confirm and cancel report through callbacks, but a tapped link arrives as an event, for
        // which the page has to listen.
        listen(&DialogsPage::onLink);
    }

    // A dialog may outlive the page that opened it.
    Call<void()> callToShow(std::string text) {
        // Captures a weak reference to the label and a copy of the text, not the page. If the
        // label is gone when the answer comes, the call does nothing.
        return [label = WeakRef<Label>(answer.get()), text] {
            if (label) label->setString(text);
        };
    }
    // Makes the call and runs it at once, to write to the label in the same way as the dialogs do.
    void onLink(const Event::TipsLinkClick& link) { callToShow("点了链接 " + std::to_string(link.clickType))(); }

    void addQuestions() {
        sample("btnAsk", [this](Button&) {
            showTips(scope(), {.text = "确定花费 " + rt::price("gold", 120) + "，将背包扩充五格吗？" + rt::br +
                                       "扩充后不能退回。",
                               .key = "gallery",
                               .confirm = callToShow("确定了"),
                               .cancel = callToShow("取消了")});
        });
        sample("btnSecond", [this](Button&) {
            std::string text = "刷新矿洞需要 " + rt::price("bindGold", 20) + "，确定刷新吗？";
            TipsUI2::showTopTips(scope(), {.text = text,
                                           .title = "刷新矿洞",
                                           .key = "galleryMine",
                                           .price = 20,
                                           .confirm = callToShow("刷新了")});
        });
        // Unlike the other questions this one has a time limit: the last two arguments are its
        // length, 10, and the button it concerns.
        sample("btnTimed", [this](Button&) {
            showTipsCooldown(scope(),
                             {.text = rt::color({143, 227, 181}, "东方月初") + " 邀请你加入队伍。",
                              .title = "组队邀请",
                              .confirm = callToShow("加入了"),
                              .cancel = callToShow("拒绝了"),
                              .yes = "加入",
                              .no = "拒绝"},
                             10, TipsButton::no);
        });
        sample("btnLinks", [](Button&) {
            showTipsOnlyConfirm(rt::link(5, "", "帮派捐献") + rt::br + rt::link(6, "", "帮派任务"), "获得帮贡");
        });
    }

    void addPopups() {
        sample("btnHelp", [](Button& at) {
            showHelp("竞技场规则",
                     "1. 每日可以挑战十次，零点恢复。<br/>2. 胜利得荣誉，失败也有少许。<br/>"
                     "3. 名次每晚九点结算，奖励由信件送达；十日未挑战者退出榜单。",
                     &at);
        });
        sample("btnBubble", [](Button& at) { uiManager().openUI(Screen::InfoTips2UI, {&at, "免疫一切控制效果。"}); });
        sample("btnMenu", [](Button& at) {
            using enum PlayerMenu;
            // The corner is taken inside the button and then turned into world coordinates, since
            // the menu is not laid out in the button's own space.
            showPlayerMenyUI({.at = at.convertToWorldSpace(at.innerPoint(1, 1)),
                              .playerId = PlayerId(900001),
                              .playerName = "东方月初",
                              .btnList = {CheckInfo, PrivateChat, AddFriend, CopyName},
                              .playerLv = 86,
                              .guildName = "流云山庄"});
        });
        sample("btnWays", [](Button& at) { showBindGoldGainWay(at); });
        // Eight entries of different shapes: some leave the count to its default, the sword also
        // gives the two values after it, and the stone comes twice, with 20 and with 5.
        sample("btnAwards", [](Button&) {
            showAwards({.awards = {{pill, 3},
                                   {stone, 20},
                                   {peach},
                                   {sword, 1, 3, 7},
                                   {dress},
                                   {stone, 5},
                                   {1020001, 2},
                                   {5040001, 12000}},
                        .line = "通关青云秘境"});
        });
        sample("btnChest", [](Button& at) {
            uiManager().openUI(Screen::ItemViewTipsUI, {"三胜宝箱", {{pill, 3}, {stone, 20}, {peach}}, &at});
        });
    }

    Child<Label> answer{this, "answer"};
};

class MessagesPage : public SamplesPage {
public:
    using SamplesPage::SamplesPage;

    void onShow() {
        // The first countdown is given a length, 7200 seconds. The second is given a moment on the
        // server's clock, 54 hours and 1800 seconds ahead, which is 2 days, 6 hours and 30
        // minutes. Both start afresh whenever the page is shown.
        countdown(*this, *hms, 2 * 3600.0);
        countdown(*this, *dhm, gameClock().getServerTime() + 54 * 3600 + 1800, {.text = timeLeft});
        // The text is parsed and written out again, so the label shows what the parser understood
        // and not the raw string.
        hours->setString(windowsText(parseWindows("12:00#12:30,20:00#20:30")));
        // Adds no letter, but brings the button into line with the kept count, which may differ
        // from what the skin shows.
        changeMail(0);
    }

private:
    void build() override {
        sample("btnCenter", [](Button&) { refuse(LANG_FUNC_NOT_OPEN); });
        sample("btnGain", [](Button&) { showMsg("获得 " + Item::colorName(pill, Item::getItemName(pill)) + " ×3"); });
        // Nothing in this page takes the wait away again, so it is the timeout that ends it.
        sample("btnWait", [](Button&) { waitting().add("gallery", {.delay = 0, .timeout = 3}); });
        sample("btnBanner", [](Button&) { createCDUI(71031, 10); });
        sample("btnRevive", [](Button&) { AddRevieBuff(31000, 5); });
        sample("btnTrace", [](Button&) {
            // This closes the window the button belongs to. The lambda captures nothing, so the
            // second call does not depend on the page.
            uiManager().closeUI(Screen::GalleryDialogsUI);
            uiManager().openUI(Screen::GalleryTraceUI);
        });
        sample("btnMail", [this](Button&) { changeMail(1); });
        sample("btnRead", [this](Button&) { changeMail(-1); });
        // Both this check and the next one ask for a great deal, since checkOrSay has something to
        // say only when the condition is not met.
        sample("btnLevel", [](Button&) { Gate().entry(ENTRY_SHOP).level(999).checkOrSay(); });
        sample("btnPay", [](Button&) { pay::checkOrSay("honor", 100000); });
        badges().bind(button("btnRead"), {"gallery"});
    }

    // Takes 1 for a new letter, -1 for one read and 0 to update the button alone. With one letter
    // left, reading brings the count to 0 and disables the button, which then answers with a
    // refusal; this is what keeps the count from going below zero.
    void changeMail(int by) {
        int letters = kept<GalleryMailbox>().letters += by;
        if (letters > 0) enable(button("btnRead"));
        else disable(button("btnRead"), [] { refuse("没有新的信"); });
        // Sent after the count is stored, so that listeners read the new number.
        eventBus().dispatch(Event::GalleryMail{});
    }

    Child<Label> hms{this, "hms"}, dhm{this, "dhm"}, hours{this, "hours"};
};

}

std::vector<TabCnf> GalleryDialogsUI::getTabList() {
    return {{.pageName = "dialogs",
             .tabName = "对话",
             .page = pageKind<DialogsPage>("gallery/GalleryDialogsPageSkin"),
             .showDoubleSign = [] { return true; }},
            {.pageName = "messages",
             .tabName = "提示",
             .page = pageKind<MessagesPage>("gallery/GalleryMessagesPageSkin"),
             .showRedDot = badges().test({"gallery"})}};
}
