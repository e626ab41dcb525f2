/*
 * Shows the story's texts in three forms: a strip on the main screen, a line as a picture, and a
 * poem whose columns unroll one after the other. A new text replaces the old one of its form; the
 * strip is kept and reused, while the picture and the poem are built anew and remove themselves.
 * These two also check ten times a second what is in the foreground, and move aside or hide. The
 * strip and the picture announce their times with an event, whereas showSong() returns its length
 * to the caller.
 */
#include "core/base/Stage.h"
#include "core/scene/MainScene.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/guide/GuideOverlays.h"
#include "modules/guide/ui/GuideArrowUI.h"

static Vec2 placeOfWords() {
    constexpr Vec2 GUIDE_WORD_POS{15, 205};  // from the middle of the lower edge
    // On a stage 1280 wide this is the point (655, 205).
    return Vec2{stage().width() / 2, 0} + GUIDE_WORD_POS;
}

// ---- the strip on the main screen

namespace {

class GuideWordTipsUI : public Control {
public:
    void setWordTips(int languageId) {
        guideWord->setString(lang(languageId));
        bg->setContentSize({guideWord->getContentSize().width + 120, 36});  // wider than the text, as its ends fade out
    }

private:
    void init() override {
        constexpr float GUIDE_WORD_FONT_SIZE = 24;
        constexpr Color GUIDE_WORD_COLOR{255, 239, 239};
        setName("guideWordTips");
        touchEnabled = false;
        setPosition(placeOfWords());
        bg = add(Image9::createWithFrame("guideWordBg", "sb_veil.message_0,56,0,56,48,44", {}));
        guideWord = add(Label::createWithText("guideWord", "", GUIDE_WORD_FONT_SIZE, GUIDE_WORD_COLOR));
        guideWord->enableStroke({0, 0, 0, 255});
        bg->setAnchorPoint(0.5f, 0.5f);
        guideWord->setAnchorPoint(0.5f, 0.5f);
    }

    Ref<Image9> bg;
    Ref<Label> guideWord;
};

}

// A delayed strip waits on the main screen's node and not on the strip, so stopping the strip's
// actions doesn't cancel a text that is still to come.
void GuideInterface::showWordTips(float duration, float delay, int languageId) {
    Panel* main = uiManager().getOpenedUI(Screen::BattleUI);
    if (!main || duration <= 0) return;
    auto showStrip = [main, duration, languageId] {
        GuideWordTipsUI* strip = main->getChild<GuideWordTipsUI>("guideWordTips");
        if (!strip) strip = main->add(create<GuideWordTipsUI>()).get();
        strip->setVisible(true);
        strip->setWordTips(languageId);
        strip->stopAllActions();  // the old text's animation would hide the new one too early
        // The strip is hidden and not removed, so the next text finds it by its name. This timer
        // must start after the old actions are stopped, or it would be stopped with them.
        strip->delayCall([strip] { strip->setVisible(false); }, duration);
    };
    if (delay > 0) main->delayCall(showStrip, delay);
    else showStrip();
    eventBus().dispatch(Event::StoryWords{delay, duration});
}

// ---- a line as a picture

void GuideInterface::showTaskwordImg(float showTime, float delay, int imageId) {
    using engine::fadeIn, engine::fadeOut;
    constexpr int belowScreens = -2;
    constexpr float fading = 0.1f;
    Control& layer = mainScene().uiLayer();
    layer.removeChildByName("taskwordImg");
    auto words = Image::createWithFile("taskwordImg", "ui/icon/guideTaskWord/" + std::to_string(imageId) + ".png");
    layer.addChild(words, belowScreens);
    words->setAnchorPoint(0.5f, 0.5f);
    words->setOpacity(0);
    // The words move aside for a conversation's speaker. Presentations hide them, as they have their own texts.
    auto makeWay = [&words = *words] {
        constexpr float besideTalk = 185;
        Foreground foreground = uiManager().foreground();
        words.setVisible(foreground != Foreground::presentation);
        words.setPosition(placeOfWords() + Vec2{foreground == Foreground::talk ? besideTalk : 0, 0});
    };
    // Called once directly, so the words have their place before the first check 0.1 seconds
    // later.
    makeWay();
    words->runAction(engine::repeatForever(engine::sequence(engine::delay(0.1f), engine::call(makeWay))));
    // Runs beside the endless check above. Removing the node at the end stops that check too, so
    // its reference to the words stays valid as long as it is used.
    words->runAction(engine::sequence(engine::delay(delay), fadeIn(fading), engine::delay(showTime), fadeOut(fading),
                                      engine::removeSelf()));
    // Both fades count as time on the screen: a showTime of 3 gives 3.2 seconds.
    eventBus().dispatch(Event::StoryWords{delay, fading + showTime + fading});
}

// ---- the poem

// Adds a verse below `top`, at first with no height.
static Ref<ScissorNode> addVerse(Control& poem, int languageId, Vec2 top) {
    constexpr float size = 32, margin = 6;
    constexpr Color ink{255, 240, 194}, edge{58, 36, 24}, veil{24, 12, 20, 150};
    auto column = poem.add(create<ScissorNode>("pgSongImg" + std::to_string(poem.getChildrenCount() + 1)));
    auto verse = column->add(Label::createWithText("verse", writtenDownwards(lang(languageId)), size, ink));
    verse->enableStroke(edge);
    verse->setAnchorPoint(0, 1);
    // The verse hangs from its upper left corner, and the margin is added on both sides of the
    // column's width.
    verse->setPositionX(margin);
    Size whole{verse->getContentSize().width + 2 * margin, verse->getContentSize().height};
    column->addChild(make<LayerColor>("veil", veil, whole.width, whole.height), -1);
    column->setAnchorPoint(0.5f, 1);
    column->setPosition(top);
    // The column cuts off what lies outside it, so a height of 0 hides the verse and its veil
    // until showSong() lets it grow. The veil keeps the full size, from which showSong() reads the
    // final height.
    column->setContentSize({whole.width, 0});
    return column;
}

static constexpr const char* poemName = "song";

bool GuideInterface::isPoemShown() { return mainScene().uiEffectLayer().getChild(poemName); }

// Shows `count` verses with consecutive text ids, from right to left, and returns the seconds
// until the poem has faded out.
float GuideInterface::showSong(float startDelay, float timePer30px, float gap, float tailTime, int firstVerse,
                               int count) {
    using namespace engine;
    constexpr Vec2 fromCorner{650, 65};  // left of the main screen's buttons, above the hero's name
    constexpr float besideFigure = 260;  // a presentation shows its figure in the middle, and dims the buttons
    constexpr float between = 6, fading = 1;
    constexpr int overFireworks = 1;
    Control& layer = mainScene().uiEffectLayer();  // in front of all screens
    layer.removeChildByName(poemName);
    Ref<Control> poem = create<Control>();
    poem->setName(poemName);
    poem->touchEnabled = false;
    layer.addChild(poem, overFireworks);

    Vec2 top = Vec2{stage().width(), stage().height()} - fromCorner;
    float start = startDelay;
    for (int line = 0; line < count; ++line) {
        ScissorNode* column = addVerse(*poem, firstVerse + line, top).get();
        auto verse = column->getChild("verse");
        Size whole = column->getChild("veil")->getContentSize();
        // The column is fixed at its upper edge and grows downwards. Positions count from its
        // lower edge, so the verse must rise with the height to stay at the top.
        auto unroll = [column, verse, whole](float height) {
            column->setContentSize({whole.width, height});
            verse->setPositionY(height);
        };
        // The time is counted in begun pieces of 30: a column 100 high has 4 pieces, and at 0.2
        // seconds each it takes 0.8 seconds.
        float seconds = timePer30px * std::ceil(whole.height / 30);
        column->runAction(sequence(delay(start), progress(seconds, 0, whole.height, unroll)));
        // The next column starts when this one is complete and the gap has passed.
        start += seconds + gap;
        top.x -= whole.width + between;
    }
    auto makeWay = [&poem = *poem] {
        poem.setVisible(!uiManager().isInAWindow() && !isSomebodySpeaking());
        poem.setPositionX(uiManager().foreground() == Foreground::presentation ? besideFigure : 0);
    };
    poem->runAction(repeatForever(sequence(call(makeWay), delay(0.1f))));
    poem->setCascadeOpacityEnabled(true);
    // The loop also adds a gap after the last verse, which is taken off here. With a delay of 1,
    // two verses of 2 seconds, a gap of 0.5 and a tail of 3, start is 6 and the poem begins to
    // fade at 8.5; the caller gets 9.5.
    float whole = start - gap + tailTime;
    poem->runAction(sequence(delay(whole), fadeOut(fading), removeSelf()));
    return whole + fading;
}
