#include "core/dialogs/TipsUI.h"

#include "core/Kept.h"
#include "core/base/Stage.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "core/ui/Rt.h"

#include <set>

static constexpr const char *defaultTitle = "提  示", *defaultYes = "确  定", *defaultNo = "取  消";
static constexpr float tipSpace = 8;

struct NoMoreTips {
    std::set<std::string> keys;
};
static std::set<std::string>& confirmedForGood() { return kept<NoMoreTips>().keys; }

static bool canRemember(const Tips& tips) { return !tips.key.empty() && !tips.onlyConfirm; }

namespace {

// Both forms. The first has its nodes in "ui", with a dark ground of its own.
class TipsDialog : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return find("ui") ? kTransparent : kGray; }
    void onBackKey() override { declined(); }
    std::int64_t tag() const { return tips_.tag; }

    void onShow(const Tips& tips) {
        if (Call<void()> declined = std::exchange(tips_, {}).cancel) guarded(getName(), [&] { declined(); });
        if (dead()) return;
        tips_ = tips;
        showText();
        setTitle(tips.title.empty() ? defaultTitle : tips.title);
        parts_.yes->setVisible(!tips.onlyConfirm);
        parts_.no->setVisible(!tips.onlyConfirm);
        parts_.confirm->setVisible(tips.onlyConfirm);
        parts_.nomore->setVisible(canRemember(tips));
        parts_.nomore->setSelected(false, true);
        showCaptions("");
        if (tips.seconds > 0) countDown(int(std::ceil(tips.seconds)));
    }

private:
    struct Parts : Bound {
        Child<Button> yes{this, "yes"}, no{this, "no"}, confirm{this, "confirm"};
        Child<RichText> text{this, "rttipcontent"};
        Child<DisplayObject> title{this, "title"};
        Child<CheckBox> nomore{this, "nomoretip"};
    };

    void build() override {
        auto* ui = dynamic_cast<Control*>(find("ui"));
        parts_.bind(ui ? *ui : *this, getName());
        parts_.text->setHorizontalAlignment(engine::HAlign::centre);
        parts_.text->setVerticalAlignment(engine::VAlign::middle);
        parts_.text->setVerticalSpace(tipSpace);
        parts_.text->onClick = [this](const RichTextElement& tapped) { followLink(rt::linkOf(tapped).kind); };
        parts_.yes->onClick = parts_.confirm->onClick = [this] { confirmed(); };
        parts_.no->onClick = [this] { declined(); };
        if (auto* cross = dynamic_cast<Button*>(find("ui/close"))) cross->onClick = [this] { declined(); };
    }

    void initLayout() override {
        Panel::initLayout();
        if (DisplayObject* baffle = find("ui/baffleBg")) {  // the sides of wide windows, too
            baffle->setAnchorPoint(0.5f, 0.5f);
            baffle->setContentSize(stage().winSize());
            baffle->moveToCenter();
        }
    }

    void onHide() override { tips_ = {}; }

    void showText() {
        RichText& text = *parts_.text;
        text.setString(tips_.text);
        const LayoutNode &box = *text.getSkin(), &around = *text.getParent()->getSkin();
        text.setScale(std::min(1.0f, box.height / std::max(1.0f, text.getContentSize().height)));
        text.setAnchorPoint(0.5f, 0.5f);
        text.moveToCenter(box.x + (box.width - around.width) / 2, box.y + (box.height - around.height) / 2);
    }

    void setTitle(const std::string& title) {
        if (auto* rich = dynamic_cast<RichText*>(parts_.title.get())) {
            rich->setHorizontalAlignment(engine::HAlign::centre);
            rich->setString(title);
        } else {
            auto& label = dynamic_cast<Label&>(*parts_.title);
            label.setHAlign();
            label.setString(title);
        }
    }

    // The seconds stand on the button that time will press.
    void showCaptions(const std::string& seconds) {
        std::string yes = tips_.yes.empty() ? defaultYes : tips_.yes;
        parts_.yes->setString(yes);
        parts_.confirm->setString(yes + seconds);
        parts_.no->setString((tips_.no.empty() ? defaultNo : tips_.no) + seconds);
    }

    void countDown(int seconds) {
        if (seconds <= 0) return close(tips_.timeout);
        showCaptions("(" + std::to_string(seconds) + ")");
        after(1, [this, seconds] { countDown(seconds - 1); });
    }

    void confirmed() {
        if (canRemember(tips_) && parts_.nomore->getSelected()) confirmedForGood().insert(tips_.key);
        if (!tips_.staysOpen) return close(tips_.confirm);
        if (Call<void()> confirm = tips_.confirm) confirm();
    }

    // A notice over everything may be all that leads on: there is no way around its one answer.
    void declined() {
        if (tips_.top && tips_.onlyConfirm) confirmed();
        else close(tips_.cancel);
    }

    void followLink(int kind) {
        close([kind] { eventBus().dispatch(Event::TipsLinkClick{kind}); });
    }

    // Closed first: the answer may open the next one.
    void close(Call<void()> answer) {
        closeUI();
        if (answer) answer();
    }

    Parts parts_;
    Tips tips_;
};

}

static void ask(ScreenName<void(Tips)> screen, Tips tips) {
    if (!canRemember(tips) || !confirmedForGood().contains(tips.key)) uiManager().openUI(screen, std::move(tips));
    else if (tips.confirm) tips.confirm();
}

void showTips(Tips tips) { ask(tips.top ? Screen::TopTipsUI : Screen::TipsUI, tips); }

void showTipsOnlyConfirm(std::string text, Call<void()> confirm, std::string title) {
    showTips({.text = std::move(text), .title = std::move(title), .confirm = std::move(confirm), .onlyConfirm = true});
}

void showTipsCooldown(Tips tips, double seconds, Call<void()> timeout) {
    tips.seconds = seconds;
    tips.timeout = std::move(timeout);
    showTips(std::move(tips));
}

void showTopTips(Tips tips) {
    tips.top = true;
    showTips(std::move(tips));
}

void showTopTipsOnlyConfirm(std::string text, Call<void()> confirm, std::string title) {
    showTopTips({.text = std::move(text), .title = std::move(title), .confirm = confirm, .onlyConfirm = true});
}

void TipsUI2::showTopTips(std::string key, std::string text, std::string title, Call<void()> confirm) {
    ask(Screen::TipsUI2, {.text = std::move(text), .title = std::move(title), .key = key, .confirm = confirm});
}

std::int64_t openTipsTag() {
    auto* open = static_cast<TipsDialog*>(uiManager().getOpenedUI(Screen::TipsUI));
    return open ? open->tag() : 0;
}

void closeTips() { uiManager().closeUI(Screen::TipsUI); }

void addTipsUI(UIManager& manager) {
    constexpr const char* layout = "common/TipsUISkin";
    Tips example{.text = "确定花费 <font color='#f1cf86'>120</font> 元宝，将背包扩充五格吗？<br/>扩充后不能退回。"};
    auto over = [&](int z) {
        return ScreenEntry{.layout = layout, .isAnchored = true, .zOrder = z, .canNotCloseByKeyEsc = true};
    };
    manager.add<TipsDialog>(Screen::TipsUI, {.layout = layout, .needCache = true, .isAnchored = true, .zOrder = 900},
                            example);
    manager.add<TipsDialog>(Screen::TopTipsUI, over(9990), example);
    manager.add<TipsDialog>(Screen::reloginUI, over(9980), example);
    example.key = "bag";
    manager.add<TipsDialog>(Screen::TipsUI2, {.needCache = true, .isAnchored = true, .zOrder = 9970}, example);
}
