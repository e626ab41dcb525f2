#include "core/utils/Diagnostics.h"

#include "core/Config.h"
#include "core/Platform.h"
#include "core/base/Stage.h"
#include "core/scene/MainScene.h"
#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/engine/Files.h"
#include "platform/engine/Fonts.h"

namespace Common {

static void print(const std::string& text) { Log::problem(text); }

void debugError(const std::string& message) {
    if (config().Debug) fail(message);
    print("debugError:" + message);
}

bool debugAssert(bool condition, const std::string& message) {
    if (condition) return true;
    if (config().Debug) fail(message);
    print("debugAssert:" + message);
    return false;
}

// ---- values

static void describe(const Value& table, const std::string& indent, std::string& text) {
    const std::size_t entries = table.list().size() + table.object().size();
    std::size_t done = 0;
    auto entry = [&](const std::string& key, const Value& value) {
        if (done++ > 0) text += '\n' + indent;
        text += '+' + key;
        if (!value.isList() && !value.isObject()) text += " [" + (value.isText() ? value.text() : toJson(value)) + ']';
        else describe(value, indent + (done < entries ? '|' : ' ') + std::string(key.size(), ' '), text);
    };
    for (const Value& value : table.list()) entry(std::to_string(done + 1), value);
    for (const auto& [key, value] : table.object()) entry(key, value);
}

std::string valueTree(const Value& root) {
    std::string text;
    describe(root, "", text);
    return text;
}

void print_r(const Value& root, const std::string& label) {
    if (config().Debug) print(label + " print_r\n" + valueTree(root));
}

void printTexInfo() { print(textures().summary()); }

// ---- nodes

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

void printRoleLayerChild() {
    engine::writeFile(files().writablePath() + "MapRoleLayer.txt", nodeTree(mainScene().newSceneLayer()));
}

bool CheckText(std::string_view text) { return fonts().canShow(text); }

}
