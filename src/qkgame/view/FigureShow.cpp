/*
 * Shows a small figure as a stack of frame sprites, one for each worn part, which share one
 * action, direction and loop. updateFigure() replaces the sprites, while setDirection() and
 * playAction() change the shared state; then play() hands that state to every layer. When an
 * action that plays once has ended, the figure goes back to standing.
 */
#include "qkgame/view/FigureShow.h"

#include "config/FigureRow.h"
#include "config/FrameRow.h"
#include "platform/formats/ModelActions.h"
#include "platform/zr/FrameAnimationSprite.h"
#include "qkgame/ResManager.h"
#include "qkgame/view/render/ModelResManager.h"

static constexpr Size figureSize{110, 140};
static constexpr int standing = 1;

Ref<FigureShow> createFigureShow(int priority) { return create<FigureShow>(priority); }

void FigureShow::init() {
    Control::init();
    setName("figureShow");
    setContentSize(figureSize);
    setAnchorPoint(0.5f, 0.5f);
    touchEnabled = false;
}

void FigureShow::onClear() {
    layers_.clear();
    onEnd_ = {};
    Control::onClear();
}

void FigureShow::updateFigure(std::int64_t dressId, std::int64_t armsFigure, std::int64_t wingFigure) {
    // The list is emptied first, so nothing that runs during clear() can find the old layers in
    // it.
    for (auto& layer : std::exchange(layers_, {})) layer->clear();
    const FigureRow* dress = conf::figure("dress").find(dressId);
    const FrameRow* body = dress ? conf::frame().find(dress->res_id) : nullptr;
    if (!body) return warnOnce("no dress " + std::to_string(dressId));
    // Every layer gets the offset of the costume's model, not its own, which keeps weapon and
    // wings in line with the body.
    Vec2 middle = innerPoint(0.5f, 0) + Vec2{body->offsetX, body->offsetY};
    wear("wing_model", wingFigure, middle);
    wear("dress", dressId, middle);
    wear("arms_model", armsFigure, middle);
    play();
}

// The pictures of everything that is worn have the same size.
void FigureShow::wear(const char* table, std::int64_t figure, Vec2 middle) {
    const FigureRow* row = figure ? conf::figure(table).find(figure) : nullptr;
    const FrameRow* model = row ? ModelResManager::getResFrameConfig(row->res_id) : nullptr;
    if (!model) return;
    auto layer = make<zr::FrameAnimationSprite>();
    layer->switchTo(ModelResManager::getModelSet(*model, ModelHalf::back, priority_), 0);
    layer->setPosition(middle);
    addNode(layer);
    layers_.push_back(layer);
}

void FigureShow::setDirection(int direction) {
    require(direction >= 1 && direction <= 8, "no direction " + std::to_string(direction));
    direction_ = direction;
    play();
}

void FigureShow::playAction(std::string_view action, Loop loop, Call<void()> onEnd) {
    action_ = modelActionNumber(action);
    require(action_ > 0, "no action " + std::string(action));
    loop_ = loop;
    onEnd_ = std::move(onEnd);
    play();
}

void FigureShow::play() {
    int drawn = drawnDirection(direction_);
    bool first = true;
    for (auto& layer : layers_) {
        // A direction without pictures of its own borrows those of another one, mirrored.
        layer->setFlipX(drawn != direction_);
        Call<void()> onEnd;
        // Only the first layer reports the end, or the callback would run once for each part.
        if (std::exchange(first, false) && loop_ == Loop::no)
            onEnd = [this] {
                // The state is back to standing before the caller is told, so he may start the
                // next action from his callback. Until then onEnd_ stays in the member, so a turn
                // in mid-action, which calls play() again, doesn't lose it.
                Call<void()> tell = std::exchange(onEnd_, {});
                action_ = standing;
                loop_ = Loop::yes;
                play();
                if (tell) tell();
            };
        // Each action has a block of ten numbers, and directions count from 0 within it: action 1
        // in drawn direction 3 is 1 * 10 + 3 - 1 = 12.
        layer->playAnimationInSet(action_ * 10 + drawn - 1, loop_, std::move(onEnd));
    }
}
