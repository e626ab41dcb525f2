#include "core/utils/Diagnostics.h"

#include "core/Platform.h"
#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "platform/engine/DrawNode.h"
#include "platform/engine/Files.h"

static void describe(const engine::Node& node, std::size_t depth, std::string& text) {
    text += std::string(depth * 4, ' ') + (node.nodes().empty() ? "-[" : "+[");
    text += std::to_string(depth) + ']' + node.getName() + '\n';
    for (const Ref<engine::Node>& child : node.nodes()) describe(*child, depth + 1, text);
}

std::string nodeTree(const engine::Node& root) {
    std::string text;
    describe(root, 0, text);
    return text;
}

void printNodeTree() {
    require(stage().currentScene(), "no scene yet");
    engine::writeFile(files().writablePath() + "NodeTree.txt", nodeTree(*stage().currentScene()));
}

void showPoint(engine::Node& on, Vec2 at, float size) {
    auto mark = make<engine::DrawNode>();
    mark->drawDot(at, size * 2, Color{255, 0, 0});
    mark->drawDot(at, size, Color{0, 0, 255});
    on.addNode(mark);
}
