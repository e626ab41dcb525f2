/*
 * Puts a label with the memory of the process and the GPU into a scene, and lets a timer on the
 * label renew the text.
 */
#include "core/ui/MemUsage.h"

#include "core/base/Scene.h"
#include "core/managers/Statistics.h"
#include "core/ui/Label.h"

static constexpr int underErrorOverlay = 9998;
static constexpr float textSize = 16, margin = 4;

static std::string figures() {
    // The fraction is dropped: 12.9 gives "12 MB".
    auto megabytes = [](double figure) { return std::to_string(int(figure)) + " MB"; };
    return megabytes(statistics().getProcessMemory()) + " + " + megabytes(statistics().getGpuMemory());
}

void showMemUsage(Scene& scene) {
    auto label = Label::createWithText("memUsage", figures(), textSize, {255, 255, 255, 255});
    label->enableStroke(Color::BLACK);
    label->setPosition(margin, margin);
    label->touchEnabled = false;
    scene.addChild(label, underErrorOverlay);
    // A Ref in the label's own timer would keep the label alive.
    label->addTimer([label = label.get()] { label->setString(figures()); }, 1);
}
