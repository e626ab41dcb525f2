/*
 * Lists the places where a currency can be had, and passes a tapped line's link number to a
 * function set from outside. showGainWay() looks the currency up in a fixed table, turns text
 * numbers into words and opens the screen. The panel then makes a button for each way from one
 * model skin and, given an anchor, moves beside it. A tap closes the panel before the link is
 * followed.
 */
#include "core/dialogs/CurrencyGetWayUI.h"

#include "core/Kept.h"
#include "core/base/Stage.h"
#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Pieces.h"
#include "core/ui/Purse.h"
#include "core/utils/SharedTexts.h"

static constexpr int textWaysTo = 50101013;
static constexpr float rowGap = 10, headHeight = 60, rowHeight = 60;

struct Way {
    int name;  // a text's number
    int link;
};
struct Currency {
    std::string_view kind;
    std::vector<Way> ways;
};

// Built at the first call and kept until the program ends, so pointers into it stay valid. Each
// kind must also be known to Purse, or showGainWay() fails.
static const std::vector<Currency>& currencies() {
    static const std::vector<Currency> all{
        {"gold", {{50101014, 106}}},                                         // 充值元宝
        {"bindGold", {{50101015, 18}, {50101016, 112}, {50101017, 84}}},     // 每日签到，在线奖励，日常活动
        {"fame", {{50101018, 26}, {50101019, 89}}},                          // 组队副本，趣味答题
        {"honor", {{50101020, 17}}},                                         // 竞技场
        {"feats", {{50101021, 95}, {50101022, 87}}},                         // 三方战场，跨服对决
        {"lilian", {{50101023, 86}}},                                        // 登塔论剑
        {"guildDonate", {{50101024, 116}, {50101025, 36}, {50101026, 90}}},  // 帮派捐献，帮派神兽，帮派矿洞
        {"exploration", {{50101027, 123}, {50101028, 88}}},                  // 秘境探险，秘境寻踪
        {"treasureMap", {{50101029, 146}}},                                  // 购买寻宝图
        {"jungong", {{50101030, 145}}},                                      // 阵营战
        {"prestige", {{50101030, 145}}},                                     // 阵营战
    };
    return all;
}

// Returns a reference to the kept function, so that assigning to the result installs the handler.
// Until then the default returns false, and go() tells the player that the function isn't open.
Call<bool(int way)>& gainWayOpener() {
    struct Go {
        Call<bool(int way)> run = [](int) { return false; };
    };
    return kept<Go>().run;
}

class CurrencyGetWayUI : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

    void onShow(const GetWays& ways) {
        clearPanel();
        title->setString(ways.title);
        title->setHAlign();
        int number = 0;
        for (const GetWay& way : ways.list) {
            auto button = create<Button>(model_);
            button->setName("btn" + std::to_string(++number));
            panel->addChild(button, 1);
            // Rows go downwards from the model's place: the first isn't moved, the third is two
            // steps lower.
            button->setPositionDelta(0, -(model_->height + rowGap) * float(number - 1));
            button->setString(way.name);
            button->label()->setHAlign();
            button->onClick = [this, link = way.linkIndex] { go(link); };
            rows_.push_back(button);
        }
        // Set before refreshPos(), which needs it. Three ways give 60 + 60 * 3 = 240.
        height_ = headHeight + rowHeight * float(number);
        fitBackground(*bg, {panel->getContentSize().width, height_});
        if (ways.anchor) refreshPos(*ways.anchor.get());
    }

private:
    void build() override {
        // Taken before the model button is removed; onShow() makes the rows from it.
        model_ = panel->getChild("callBtn")->getSkin();
        panel->removeChildByName("callBtn");
        bg->setAnchorPointInplace(0, 1);
        bg->touchEnabled = true;  // a tap between the lines doesn't close the list
    }

    void onHide() override { clearPanel(); }

    // Runs at hiding and before each filling, so that rows of an earlier list don't remain.
    void clearPanel() {
        for (auto& row : rows_) row->removeFromParent();
        rows_.clear();
    }

    // Below the anchor's lower left corner, and always inside the window.
    void refreshPos(DisplayObject& anchor) {
        Vec2 at = anchor.convertToWorldSpace({0, 0});
        float width = panel->getContentSize().width;
        if (at.x + width > stage().width()) at.x = stage().width() - width - rowGap;
        // The panel hangs from its upper edge, so this edge needs height_ below it: for three ways
        // at least 240 + 10 = 250.
        at.y = std::max(at.y, height_ + rowGap);
        panel->setAnchorPoint(0, 1);
        panel->setPosition(convertToNodeSpace(at));
    }

    // The number is passed by value, so it outlives the tapped row, which closing may remove.
    void go(int way) {
        closeUI();
        if (!gainWayOpener()(way)) refuse(texts::functionNotOpenYet);
    }

    Child<Control> panel{this, "panel"};
    Child<Image9> bg{this, "panel/bg"};
    Child<Label> title{this, "panel/titleTxt"};
    Skin model_;
    std::vector<Ref<Button>> rows_;
    float height_ = 0;  // of the visible list
};

void showCurrecyGetWayUI(std::vector<GetWay> list, std::string title, DisplayObject* anchor) {
    uiManager().openUI(Screen::CurrencyGetWayUI, GetWays{std::move(list), std::move(title), anchor});
}

void showGainWay(std::string_view currency, DisplayObject& anchor) {
    auto* known = findIn(currencies(), currency, &Currency::kind);
    const CoinKind* kind = Purse::find(currency);
    require(kind && known, "no currency " + std::string(currency));
    std::vector<GetWay> ways;
    for (const Way& way : known->ways) ways.push_back({lang(way.name), way.link});
    showCurrecyGetWayUI(std::move(ways), lang(textWaysTo, lang(kind->name)), &anchor);
}

void addCurrencyGetWayUI(UIManager& manager) {
    manager.add<CurrencyGetWayUI>(
        Screen::CurrencyGetWayUI, {.foreground = Foreground::presentation, .layout = "item/CurrencyGetWayUISkin"},
        {.list = {{"每日签到", 18}, {"在线奖励", 112}, {"日常活动", 84}}, .title = "绑元获取途径"});
}
