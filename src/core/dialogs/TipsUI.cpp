#include "core/dialogs/TipsUI.h"

#include "core/Kept.h"
#include "core/base/Stage.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"

#include <set>

static constexpr const char* defaultTitle = "提  示";

struct NoMoreTips { std::set<std::string> keys; };
static std::set<std::string>& confirmedForGood() {
    return kept().get<NoMoreTips>(typeNumber<NoMoreTips>(), [] { return NoMoreTips(); }).keys;
}

// Both forms; the second has a box that stops further questions.
class TipsUI : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return kTransparent; }

    void onShow(const Tips& tips) {
        if (open_) answer(&Tips::cancel);
        tips_ = tips;
        open_ = true;
        text_->setString(tips.text);
        text_->moveToSkinCenter();
        if (title_) title_->setString(tips.title.empty() ? defaultTitle : tips.title);
        yes_->setVisible(!tips.onlyConfirm);
        no_->setVisible(!tips.onlyConfirm);
        confirm_->setVisible(tips.onlyConfirm);
        for (Button* button : {yes_, confirm_}) button->setString(tips.yes.empty() ? "确  定" : tips.yes);
        no_->setString(tips.no.empty() ? "取  消" : tips.no);
        if (nomore_) nomore_->setSelected(false, true);
        if (tips.seconds > 0) countDown(int(std::ceil(tips.seconds)));
    }
    const Tips& tips() const { return tips_; }

private:
    void build() override {
        Control* root = dynamic_cast<Control*>(find("ui"));
        if (!root) root = this;
        auto button = [&](const char* name) {
            auto* found = dynamic_cast<Button*>(root->find(name));
            require(found, getName() + ": no button " + name);
            return found;
        };
        yes_ = button("yes"), no_ = button("no"), confirm_ = button("confirm");
        text_ = dynamic_cast<RichText*>(root->find("rttipcontent"));
        title_ = dynamic_cast<RichText*>(root->find("title"));
        nomore_ = dynamic_cast<CheckBox*>(root->find("nomoretip"));
        require(text_, getName() + ": no text");
        text_->setHorizontalAlignment(engine::HAlign::centre);
        if (title_) title_->setHorizontalAlignment(engine::HAlign::centre);
        yes_->onClick = confirm_->onClick = [this] { confirmed(); };
        no_->onClick = [this] { close(&Tips::cancel); };
        if (auto* close = dynamic_cast<Button*>(root->find("close"))) close->onClick = [this] { this->close(&Tips::cancel); };
    }

    void initLayout() override {
        Panel::initLayout();
        if (DisplayObject* baffle = find("ui/baffleBg")) {       // the sides of wide windows, too
            baffle->setAnchorPoint(0.5f, 0.5f);
            baffle->setContentSize(stage().winSize());
            baffle->moveToCenter();
        }
    }

    void countDown(int seconds) {
        if (seconds <= 0) return close(&Tips::timeout);
        Button& shown = tips_.onlyConfirm ? *confirm_ : *no_;
        shown.setString((tips_.onlyConfirm || tips_.no.empty() ? shown.label()->getString().substr(0, shown.label()->getString().find('(')) : tips_.no) +
                        "(" + std::to_string(seconds) + ")");
        after(1, [this, seconds] { countDown(seconds - 1); });
    }

    void confirmed() {
        if (nomore_ && nomore_->getSelected()) confirmedForGood().insert(tips_.key);
        if (tips_.staysOpen) {
            if (tips_.confirm) tips_.confirm();
        } else {
            close(&Tips::confirm);
        }
    }
    void answer(Call<void()> Tips::*with) {
        open_ = false;
        Call<void()> run = tips_.*with;
        tips_ = {};
        if (run) guarded("dialog", [&] { run(); });
    }
    // Closed first: the answer may open the next one.
    void close(Call<void()> Tips::*with) {
        Ref<TipsUI> self = this;
        Tips tips = tips_;
        open_ = false;
        closeUI();
        if (tips.*with) (tips.*with)();
    }
    void onHide() override { open_ = false, tips_ = {}; }

    Button *yes_ = nullptr, *no_ = nullptr, *confirm_ = nullptr;
    RichText *text_ = nullptr, *title_ = nullptr;
    CheckBox* nomore_ = nullptr;
    Tips tips_;
    bool open_ = false;
};

void showTips(Tips tips) {
    if (tips.nomore && confirmedForGood().contains(tips.key)) {
        if (tips.confirm) tips.confirm();
        return;
    }
    if (tips.top) uiManager().openUI(Screen::TopTipsUI, std::move(tips));
    else if (tips.nomore) uiManager().openUI(Screen::TipsUI2, std::move(tips));
    else uiManager().openUI(Screen::TipsUI, std::move(tips));
}

void showTipsOnlyConfirm(std::string text, Call<void()> confirm, std::string title) {
    showTips({.text = std::move(text), .title = std::move(title), .confirm = std::move(confirm), .onlyConfirm = true});
}

void showTopTips(Tips tips) {
    tips.top = true;
    showTips(std::move(tips));
}

void showTopTipsOnlyConfirm(std::string text, Call<void()> confirm, std::string title) {
    showTopTips({.text = std::move(text), .title = std::move(title), .confirm = std::move(confirm), .onlyConfirm = true});
}

int openTipsTag() {
    auto* open = static_cast<TipsUI*>(uiManager().getOpenedUI(Screen::TipsUI));
    return open ? open->tips().tag : 0;
}

void closeTips() { uiManager().closeUI(Screen::TipsUI); }

void addTipsUI(UIManager& manager) {
    Tips example{.text = "确定花费 <font color='#f1cf86'>120</font> 元宝，将背包扩充五格吗？<br/>扩充后不能退回。"};
    manager.add<TipsUI>(Screen::TipsUI, {.layout = "common/TipsUISkin", .needCache = true, .isAnchored = true, .zOrder = 900}, example);
    manager.add<TipsUI>(Screen::TopTipsUI, {.layout = "common/TipsUISkin", .isAnchored = true, .zOrder = 9990}, example);
    manager.add<TipsUI>(Screen::reloginUI, {.layout = "common/TipsUISkin", .isAnchored = true, .zOrder = 9980}, example);
    manager.add<TipsUI>(Screen::TipsUI2, {.needCache = true, .isAnchored = true, .zOrder = 900}, example);
}
