/*
 * Lets the experience bar run after the player's data instead of jumping. A change sets isRunning_
 * and the highlight; from then on a frame handler moves the bar, counting shownLevel_ up at each
 * full bar, until it reaches the goal and refresh() writes the exact state. Gain texts are a
 * separate part: short-lived lines that slide up in a clipped node.
 */
#include "modules/battleScene/status/ExpBar.h"

#include "core/base/Stage.h"
#include "modules/master/PlayerDataUpdate.h"

#include <fmt/format.h>

static constexpr double shareOfTheWay = 0.11, minStep = 0.31;  // per frame
static constexpr float gainLine = 26;
static constexpr int maxGains = 3;
static constexpr Color gainColor{170, 245, 190};

static double expPercent() {
    const PlayerData& now = master().attributes();
    return std::clamp(percentOf(double(now.exp), double(now.maxExp)), 0.0, 100.0);
}

void ExpBar::build() {
    for (const char* part : {"track", "exp", "step"})
        bar->need(part).setScaleX(stage().width() / Stage::designSize.width);
    lblExp->setFontSize(18);
    lblExp->setPositionYAdd(-1);
    expNode->clipToBounds();
    expNode->setPositionX(bottommid->getPositionX() - 100);

    listen<Event::UpdateExpAction, Event::PlayerDataUpdate>(&ExpBar::updateExpShow);
    listen(&ExpBar::showAddExpTextAni);
    listen<Event::HideViewInMainUI>([this](const Event::HideViewInMainUI& covered) {
        if (!covered.flag && !screen().isRunning()) refresh();
    });
    screen().on<Event::Frame>([this](const Event::Frame&) { onUpdateExpFrame(); });
}

void ExpBar::refresh() {
    shownLevel_ = master().attributes().level;
    isRunning_ = false;
    exp->shader();
    show(expPercent());
}

void ExpBar::show(double percent) {
    exp->setPercent(percent);
    lblExp->setString(fmt::format("{:.2f}%", percent));
}

void ExpBar::updateExpShow() {
    if (shownLevel_ == master().attributes().level && exp->getPercentWithPrecision() == expPercent()) return;
    isRunning_ = true;
    exp->shader(Shader::SHADER_TYPE_HIGHLIGHT);
}

void ExpBar::onUpdateExpFrame() {
    if (!isRunning_) return;
    std::int64_t levelsToGo = master().attributes().level - shownLevel_;
    double now = exp->getPercentWithPrecision(), goal = levelsToGo > 0 ? 100 : expPercent();
    // Also covers a loss: if the value is below the bar, it is set at once and doesn't run
    // backwards.
    if (levelsToGo <= 0 && now >= goal) return refresh();
    // The step is a share of what is left, with a floor so that the end is reached. From 40 to 60
    // on the same level it is 0.11 * 20 = 2.2; one level behind it is 0.11 * (100 + 100 - 40) =
    // 17.6.
    now += std::max(shareOfTheWay * (double(levelsToGo) * 100 + goal - now), minStep);
    if (levelsToGo > 0 && now >= 100) {
        ++shownLevel_;
        now = 0;
    }
    show(std::min(now, goal));
}

void ExpBar::showAddExpTextAni(const Event::ShowAddExpText& gain) {
    using namespace engine;
    if (!screen().isRunning()) return;
    Ref<Label> line =
        expNode->add(Label::createWithText("tips" + std::to_string(++gainNumber_), gain.text, 22, gainColor));
    line->enableStroke({16, 48, 32});
    // Starts one line below the lowest place, outside the clipped node, so that it slides into
    // view.
    line->setPosition(4, -gainLine);
    line->runAction(sequence(delay(1.5f), removeSelf()));
    if (expNode->getChildrenCount() > maxGains) {
        expNode->removeChildByName("tips" + std::to_string(gainNumber_ - maxGains));
    }
    int newer = expNode->getChildrenCount();
    expNode->eachChild([&](DisplayObject& text) {
        // Stops just the previous rise, as the timed removal has to go on. With three lines the
        // oldest goes to 52, the next to 26 and the newest to 0.
        Ref<Action>& rise = text.ext<Ref<Action>>();
        text.stopAction(rise);
        rise = text.runAction(moveTo(0.3f, {4, float(--newer) * gainLine}));
    });
}
