/*
 * Puts a mark on the cells of top prizes, takes it off again, and animates the number in a label.
 */
#include "modules/festivalGames/ui/PrizeMarks.h"

#include "core/ui/Image.h"

// A node award3 gives award3bestMark, the name by which removeBestMark finds the mark without a
// stored pointer.
static std::string markOf(const Control& node) { return node.getName() + "bestMark"; }

void FestivalInterface::createBestMark(Control& node, float x, float dy) {
    // Without this, marking a cell twice would stack two marks.
    removeBestMark(node);
    constexpr int overIcon = 10;
    Ref<Image> mark = Image::createWithFrame(markOf(node), "qk.img.highestgrade");
    node.addChild(mark, overIcon);
    mark->setPosition(x, node.getContentSize().height - mark->getContentSize().height + dy);
}

void FestivalInterface::removeBestMark(Control& node) { node.removeChildByName(markOf(node)); }

void FestivalInterface::playScrollNumAni(Label& label, double from, double to, double seconds, Call<void()> onTick) {
    // Ends an earlier count, which would otherwise write to the label in turn with this one.
    label.stopAllActions();
    label.runAction(engine::progress(float(seconds), float(from), float(to), [&label, onTick, to](float value) {
        // the float may differ slightly from the exact value, which is shown at the end
        bool isThere = value == float(to);
        label.setString(std::to_string(std::int64_t(std::ceil(isThere ? to : value))));
        if (onTick) onTick();
    }));
}
