// Screens that open over one another, each with a different mask or effect, and the page that opens them.

#include "core/managers/AudioEngineManager.h"
#include "core/ui/Fill.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"
#include "modules/gallery/ui/GalleryListsUI.h"

namespace {

// LayerUI takes the texts, the effects and the offset from here, while lowersMusic goes to the
// manager when the screen is added.
struct SampleLayer {
    ScreenName<void(std::size_t)> screen;
    const char *name, *text, *icon;
    unsigned effects;
    bool lowersMusic;
    Vec2 offset;  // from the window's middle, so that the screens below stay visible
};

// A row's position, counted from 0, is the number of its screen. The "next" button follows this
// order, so moving a row also changes the tour.
constexpr SampleLayer layers[] = {
    {{"GalleryGrayUI"},
     "暗色遮罩",
     "点遮罩即关闭；几层相叠，只暗最上一层。",
     "icon.moon",
     UI_EFFECT_TOUCHCLOSE,
     false,
     {-180, 110}},
    {{"GalleryClearUI"},
     "透明遮罩",
     "看得见下面，却点不到；点空处关闭。",
     "icon.mirror",
     UI_EFFECT_TOUCHCLOSE_TRANSPARENT,
     false,
     {-60, 30}},
    {{"GalleryQuietUI"},
     "压低音乐",
     "纯黑遮罩，点了也不关；开着时音乐变轻。",
     "icon.zither",
     kBalckBg,
     true,
     {60, -50}},
    {{"GallerySlideUI"},
     "左侧滑入",
     "从左边滑进来，关闭时再滑回去。",
     "icon.feather",
     kSlideLeftIn | kSlideLeftOut | UI_EFFECT_TOUCHCLOSE_TRANSPARENT,
     false,
     {-200, -130}},
    {{"GalleryScaleUI"}, "由小变大", "弹出来，按“关闭”再缩回去。", "icon.firework", UI_EFFECT_MELTING, false, {0, 0}},
};

// The index is used without wrapping, so it must be below the number of rows.
void open(std::size_t layer) { uiManager().openUI(layers[layer].screen, layer); }

// One class serves every row of the table: onShow() receives the number and dresses the shared
// layout accordingly.
class LayerUI : public Panel {
public:
    using Panel::Panel;

    void onShow(std::size_t number) {
        const SampleLayer& layer = layers[number % std::size(layers)];
        bool scales = layer.effects & kScaleIn;
        // uiEffect() hands out this copy, which is 0 until onShow() has run.
        effects_ = layer.effects;
        title->setString(layer.name);
        text->setString(layer.text);
        icon->setSpriteFrameByName(layer.icon);
        box->setWinCenter();
        // The offset counts from the centre, so the box is centred first.
        box->setPositionDelta(layer.offset.x, layer.offset.y);
        close->onClick = btnShut->onClick = [this, scales] { scales ? uiManager().setUIScaleOut(*this) : closeUI(); };
        // With five rows, number 3 still shows the button because 4 < 5. Number 4 hides it, which
        // keeps open(5) from being called.
        btnNext->setVisible(number + 1 < std::size(layers));
        btnNext->onClick = [number] { open(number + 1); };
        if (scales) uiManager().setUIScaleIn(*this);
    }
    unsigned uiEffect() override { return effects_; }

private:
    Child<Control> box{this, "box"};
    Child<Label> title{this, "box/title"}, text{this, "box/text"};
    Child<Image> icon{this, "box/icon"};
    Child<Button> close{this, "box/close"}, btnShut{this, "box/btnShut"}, btnNext{this, "box/btnNext"};
    unsigned effects_ = 0;
};

// Lists the sample screens and reports on them: a tick polls the top screen and the music volume,
// and a close event adds to the history.
class LayerPage : public Panel {
public:
    using Panel::Panel;

    void onShow() {
        fill(*list, std::vector(std::begin(layers), std::end(layers)),
             [](Row& row, const SampleLayer& layer, int number) {
            row.icon->setSpriteFrameByName(layer.icon);
            row.name->setString(layer.name);
            row.text->setString(layer.text);
            // Rows are numbered from 1, the table from 0.
            row.btnOpen->onClick = [number] { open(std::size_t(number - 1)); };
        });
        listen(&LayerPage::onUIClose);
        openTimeTick();
        // Fills both labels at once instead of waiting for the first tick.
        onTick();
    }

private:
    struct Row : Bound {
        Child<Image> icon{this, "icon"};
        Child<Label> name{this, "name"}, text{this, "text"};
        Child<Button> btnOpen{this, "btnOpen"};
    };

    // The names are compared as text, not as pointers. The result is null for a screen outside the
    // table, such as the gallery's own window.
    static const SampleLayer* layerOf(std::string_view screen) {
        return findIn(layers, screen, [](const SampleLayer& layer) { return std::string_view(layer.screen.name); });
    }

    void onTick() override {
        const SampleLayer* layer = layerOf(uiManager().getTopUIName());
        // Rounding keeps a product such as 28.9999 from showing as 28%.
        top->setString(layer ? layer->name : "本窗口");
        music->setString(std::to_string(std::lround(audioEngineManager().getMusicVolume() * 100)) + "%");
    }

    void onUIClose(const Event::UIClose& event) {
        const SampleLayer* layer = layerOf(event.name);
        if (!layer) return;
        // The new entry goes in front: closing the first sample and then the second leaves the
        // second one's line on top.
        closed_ = "<sf src='" + std::string(layer->icon) + "' scale='0.5'/> " + layer->name + "<br/>" + closed_;
        closed->setVerticalAlignment(engine::VAlign::middle);
        closed->setVerticalSpace(6);
        closed->setMaxLine(4);
        closed->setString(closed_);
    }

    Child<ListView> list{this, "ways"};
    Child<Label> top{this, "top"}, music{this, "music"};
    Child<RichText> closed{this, "closed"};
    std::string closed_;  // names of the closed screens, the latest first
};

}

PageKind galleryLayerPage() { return pageKind<LayerPage>("gallery/GalleryLayerPageSkin"); }

void addGalleryLayers(UIManager& manager) {
    // All screens share one layout and one class, and differ by the number from 0 to 4 that is
    // passed along with them.
    for (std::size_t number = 0; const SampleLayer& layer : layers) {
        ScreenEntry entry{.layout = "gallery/GalleryLayerSkin", .lowersMusic = layer.lowersMusic};
        manager.add<LayerUI>(layer.screen, entry, number++);
    }
}
