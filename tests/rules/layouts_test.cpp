// Each layout of the package becomes a screen in the real client, and all its pictures and widgets exist.

#include "core/Layouts.h"
#include "core/base/Panel.h"
#include "core/base/WidgetFactory.h"
#include "platform/engine/Files.h"
#include "platform/engine/Frames.h"
#include "tests/TestClient.h"

#include <filesystem>

// Walks the tree depth first. The path grows by one name per level, so a message shows where in
// the layout the node is.
static void findMissing(const LayoutNode& node, const std::string& path, std::vector<std::string>& missing) {
    if (node.type != "Container" && !WidgetKind::find(node.type))
        missing.push_back(path + "/" + node.name + ": type=" + node.type);
    for (const StateSkin& state : node.states) {
        // A state without a picture is fine; only a named one has to be among the frames.
        if (!state.img.empty() && !frames().has(state.img)) {
            missing.push_back(path + "/" + node.name + ": " + state.img);
        }
    }
    for (const LayoutNode& child : node.children) findMissing(child, path + "/" + node.name, missing);
}

TEST(Content, LayoutsBecomeScreens) {
    TestClient game;
    // The second variable uses the first, which works because declarators are initialized from
    // left to right.
    std::string index = files().find("ui/pictures.index"), folder = std::filesystem::path(index).parent_path();
    int screens = 0;
    std::vector<std::string> missing;
    for (const std::string& file : engine::listFiles(folder)) {
        if (!file.ends_with("Skin")) continue;
        Skin skin = loadLayout("ui/" + file);
        findMissing(*skin, file, missing);
        make<Panel>(skin)->clear();
        ++screens;
    }
    EXPECT_GT(screens, 10);
    // Compared only after the loop, so that one run lists what is missing from all layouts.
    EXPECT_EQ(missing, std::vector<std::string>());
}
