/*
 * Shows one journey in two ways, as pages to turn and as a long text beside a large picture that
 * can be dragged. Both pages read the same constant table of stops and create their content once
 * in build(), so onShow() only returns them to their starting position. On the first page every
 * control merely asks for a page, and the flip event then brings the number, the arrows and the
 * strip of stops up to date.
 */
#include "core/ui/PageView.h"
#include "core/ui/RichText.h"
#include "modules/gallery/ui/GalleryListsUI.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/unused/List.h"

namespace {

// One stop fills one page, one entry of the strip and one paragraph of the tale. The three things
// match the three grids on a page.
struct Stop {
    const char *name, *text, *icon, *painting;
    int things[3];
};

constexpr Stop journey[] = {
    {"青岚谷",
     "雾起青岚，少年初试剑。谷中百草丰茂，最宜静修。",
     "icon.herb1",
     "ui/login/LoadingUIBg2.jpg",
     {18020001, 2518002, 9010101}},
    {"落霞峰", "日暮登峰，万里云海尽作金红。", "icon.sun", "ui/login/LoginUIBg.jpg", {7182001, 18020003, 9010102}},
    {"望月城", "城头一轮明月，照见千家灯火。", "icon.moon", "ui/login/LoadingUIBg3.jpg", {1290036, 17010002, 9010103}},
    {"寒玉岭",
     "积雪千年不化，岭下藏着上好的寒玉。",
     "icon.crystal",
     "ui/login/LoadingUIBg4.jpg",
     {8030003, 7170001, 9010104}},
    {"赤炎窟",
     "地火终年不息，天下名剑多出于此。",
     "icon.cauldron",
     "ui/qk/qkjpg/qk.jpg.boss01.jpg",
     {7171002, 7132001, 8010003}},
    {"翠屏山",
     "九叠翠屏，一步一景，山腰常有仙鹤来去。",
     "icon.bird",
     "ui/qk/qkjpg/qk.jpg.map03.jpg",
     {7152001, 7122001, 8020003}},
    {"天玄顶",
     "群山之巅，相传九歌在此谱成。",
     "icon.pagoda",
     "ui/login/LoadingUIBg1.jpg",
     {2518001, 18020002, 9010105}},
};

// Scales the picture evenly to the given width: one 720 wide gets scale 2 for a width of 1440, and
// its height doubles too. The anchor makes its position that of the lower left corner.
Ref<Image> painting(const std::string& path, float width) {
    auto picture = Image::createWithFile("painting", path);
    picture->setAnchorPoint(0, 0);
    picture->setScale(width / picture->getContentSize().width);
    return picture;
}

class PagerPage : public Panel {
public:
    using Panel::Panel;
    void onShow() { pages->selectUnit(1, 0); }

private:
    struct Page : Bound {
        Child<Control> place{this, "page/place"};
        Child<Label> name{this, "page/name"}, text{this, "page/text"};
        Child<ItemGrid> things[3] = {{this, "page/thing1"}, {this, "page/thing2"}, {this, "page/thing3"}};
    };
    struct StopRow : Bound {
        Child<Image> icon{this, "icon"};
        Child<Label> name{this, "name"};
        Child<DisplayObject> chosen{this, "chosen"};
    };

    void build() override {
        // The pages must exist before the loop asks for them by number.
        pages->setUnitNum(int(std::size(journey)));
        stops->setDirection(List::UI_LIST_HORIZONTAL);
        // Here number is a counter that hides the label member of the same name. It is raised
        // before use, as pages count from 1, and each click handler below keeps its own copy.
        for (int number = 0; const Stop& stop : journey) {
            Page& page = rowOf<Page>(*pages->unit(++number));
            // The picture hangs 100 below the lower edge of its place.
            page.place->add(painting(stop.painting, page.place->getContentSize().width))->setPositionY(-100);
            page.name->setString(stop.name);
            page.text->setString(stop.text);
            for (std::size_t i = 0; i < 3; ++i) page.things[i]->setIcon(stop.things[i]);

            Control& item = stops->insertItem();
            rowOf<StopRow>(item).icon->setSpriteFrameByName(stop.icon);
            rowOf<StopRow>(item).name->setString(stop.name);
            bindClickEvent(item, [this, number](const TouchRecord&) { pages->selectUnit(number, 0.3f); });
        }
        // Any flip ends up here, whichever control asked for it, so the handlers of the buttons
        // and stops need not update anything themselves.
        pages->on<Event::FlipUnitEvent>([this](const Event::FlipUnitEvent& event) { arrived(event.currentUnit); });
        btnBack->onClick = [this] { pages->prePage(); };
        btnNext->onClick = [this] { pages->nextPage(); };
    }

    // Brings all that depends on the page in step with it. Of the seven pages, the first hides the
    // back arrow and the last hides the next arrow.
    void arrived(int page) {
        number->setString(std::to_string(page) + " / " + std::to_string(pages->unitNum()));
        btnBack->setVisible(page > 1);
        btnNext->setVisible(page < pages->unitNum());
        stops->showTopItem(page);
        // Goes through all stops, not only the new one, so that the former mark disappears.
        for (int i = 1; i <= stops->getItemCount(); ++i) {
            rowOf<StopRow>(*stops->getItemByNum(i)).chosen->setVisible(i == page);
        }
    }

    Child<PageView> pages{this, "pages"};
    Child<List> stops{this, "stops"};
    Child<Button> btnBack{this, "btnBack"}, btnNext{this, "btnNext"};
    Child<Label> number{this, "number"};
};

class ScrollPage : public Panel {
public:
    using Panel::Panel;

    void onShow() {
        // Starts in the middle of the picture, without the animation that the buttons use.
        map->setInnerPosition(placeAt(0.5f, 0.5f));
        tale->jumpToTop();
    }

private:
    void build() override {
        auto picture = map->inner().add(painting("ui/login/LoginUIBg.jpg", 1440));
        // Takes the bounding box because it includes the scale; the content size would be that of
        // the unscaled picture.
        map->setInnerContentSize({picture->getBoundingBox().width, picture->getBoundingBox().height});
        map->setDirectionBotn();
        map->on<Event::ScrollEvent>([this](const Event::ScrollEvent& event) {
            using enum ScrollKind;
            static constexpr std::pair<ScrollKind, const char*> ends[] = {{began, "拖动，看四方"},
                                                                          {left, "已到西边尽头"},
                                                                          {right, "已到东边尽头"},
                                                                          {top, "已到北边尽头"},
                                                                          {bottom, "已到南边尽头"}};
            // A kind of event that is not in the table leaves the words as they are.
            for (auto [kind, words] : ends)
                if (kind == event.etype) edge->setString(words);
        });
        // Goes to the upper left corner, while the east button goes to the lower right, so the two
        // cross the picture diagonally.
        btnWest->onClick = [this] { map->setInnerPosition(placeAt(0, 1), Motion::animated); };
        btnMiddle->onClick = [this] { map->setInnerPosition(placeAt(0.5f, 0.5f), Motion::animated); };
        btnEast->onClick = [this] { map->setInnerPosition(placeAt(1, 0), Motion::animated); };

        std::string all;
        for (const Stop& stop : journey) {
            all += "<sf src='" + std::string(stop.icon) + "' scale='0.5'/><font color='#a8480e' size='24'> " +
                   stop.name + "</font><br/>" + stop.text + "<br/>";
        }
        text->setVerticalSpace(8);
        text->setString(all);
        // The text has its size only after setString(), so the scroll area is measured from it
        // afterwards.
        tale->setInnerContentSize(text->getContentSize());
        // Positions count from below, so the text is lifted to the top edge. If the inner area is
        // 600 high and the text 400, it moves up by 200.
        text->setPositionY(tale->inner().getContentSize().height - text->getContentSize().height);
    }

    // The scroll position for a part of the picture. (0, 0) is the picture's lower left corner.
    Vec2 placeAt(float across, float up) const {
        // The picture moves against the view, so the offsets are zero or negative when it is the
        // larger one. With a view 600 wide and a picture 1440 wide, across 0 gives 0, 0.5 gives
        // -420 and 1 gives -840.
        Size view = map->getContentSize(), all = map->inner().getContentSize();
        return {(view.width - all.width) * across, (view.height - all.height) * up};
    }

    Child<ScrollView> map{this, "map"}, tale{this, "tale"};
    Child<RichText> text{this, "tale/inner/text"};
    Child<Label> edge{this, "edge"};
    Child<Button> btnWest{this, "btnWest"}, btnMiddle{this, "btnMiddle"}, btnEast{this, "btnEast"};
};

}

// Hand out the two pages without making their classes known outside.
PageKind galleryPagerPage() { return pageKind<PagerPage>("gallery/GalleryPagerPageSkin"); }
PageKind galleryScrollPage() { return pageKind<ScrollPage>("gallery/GalleryScrollPageSkin"); }
