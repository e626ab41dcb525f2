/*
 * Draws a whole map scaled into its frame, with layers for fixed markers, reported monsters,
 * teammates and the route. show has to run first for a map, because it sets the factor between map
 * points and picture points and empties the layers. After that, showReported, showTeammates and
 * showPath each refill a layer of their own as often as needed. Labels keep clear of one another
 * through lists of the rectangles already taken.
 */
#include "modules/miniMap/MapPicture.h"

#include "config/MonsterRow.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "modules/miniMap/MiniMapInterface.h"
#include "qkgame/ResManager.h"
#include "qkgame/define/BattleDefine.h"

static constexpr int textNameAndLevel = 50144001;
static constexpr float FIRST_SHOW_CUR_MAP_FADE_TIME = 1;
static constexpr float dotSpacing = 15, widestGap = 18;
static constexpr Color groundTint{60, 50, 50};

bool showsNoMarkers(const SceneRow& scene) {
    return scene.maptype == BattleDefine::MAP_TYPE_BUEL_HUASHAN || scene.maptype == BattleDefine::MAP_TYPE_GUILD_HOME;
}

std::vector<Vec2> dotsAlong(const std::vector<Vec2>& points, float dotSide) {
    std::vector<Vec2> dots;
    for (const Vec2& point : points) {
        if (!dots.empty()) {
            // Measured from the last dot placed, not from the previous point, so a run of close
            // points still gets a dot once it has led far enough away.
            Vec2 from = dots.back(), leg = point - from;
            bool covers = std::abs(leg.x) < dotSide && std::abs(leg.y) < dotSide;
            // Compares addresses, not values, so an earlier point at the same place as the last
            // one isn't taken for it.
            if (covers && &point != &points.back()) continue;
            // A leg of 45 has 3 steps and gets dots at 15 and 30. A leg of 20 would have only 1,
            // but from 18 on there are at least 2, so it gets a dot at 10. A leg of 17 gets none.
            int steps = std::max(int(leg.length() / dotSpacing), leg.length() >= widestGap ? 2 : 1);
            for (int step = 1; step < steps; ++step) dots.push_back(from + leg * (float(step) / float(steps)));
        }
        dots.push_back(point);
    }
    return dots;
}

static void fillWithFile(Control& holder, const std::string& path) {
    holder.removeAllChildren();
    holder.add(Image::createWithFile("file", path))->setContentSize(holder.getContentSize());
}

// A darkened copy of the map fills the frame behind it.
void MapPicture::show(const SceneRow& scene) {
    const MapRecord& map = ResManager::getMapConfigData(scene.resid);
    Size room = ground->getContentSize();
    // The smaller ratio lets the map fit both ways: 2000 x 1000 in a room of 500 x 400 gives 0.25
    // and a picture of 500 x 250.
    factor_ = std::min(room.width / float(map.width), room.height / float(map.height));
    Size size{factor_ * float(map.width), factor_ * float(map.height)};
    picture->setContentSize(size);
    picture->setPosition(frame->centerInner() - Vec2{size.width, size.height} * 0.5f);
    // With the picture's size and origin, a point has the same coordinates on each layer, and a
    // layer's size can serve as the edge for markers and labels.
    for (Control* layer : {image.get(), fixed.get(), reported.get(), dots.get(), teammates.get()}) {
        layer->removeAllChildren();
        layer->setPosition(0, 0);
        layer->setContentSize(size);
    }
    fillWithFile(*ground, MiniMapInterface::pictureOf(scene));
    ground->getChild("file")->setColor(groundTint);
    fillWithFile(*image, MiniMapInterface::pictureOf(scene));
    // The picture starts invisible and fades in over the dark ground, which is there at once.
    image->getChild("file")->setOpacity(0);
    image->getChild("file")->runAction(engine::fadeIn(FIRST_SHOW_CUR_MAP_FADE_TIME));

    // Must come before the early return, or labels of the previous map would still push reported
    // ones aside.
    fixedLabels_.clear();
    if (showsNoMarkers(scene)) return;
    // Labels are placed in turn, so exits choose their places before monsters do. NPCs get a
    // marker without a label.
    for (const SceneExit& exit : scene.exits) addExit(exit);
    for (const ScenePoint& point : scene.monsterpoint)
        addMonster(*fixed, {point.monster, point.posx, point.posy}, fixedLabels_);
    for (const SceneNpc& one : scene.npc) addMarker(*fixed, *npc, {one.posx, one.posy});
}

std::optional<Vec2> MapPicture::mapPointAt(Vec2 inWindow) const {
    Vec2 at = picture->convertToNodeSpace(inWindow);
    Size size = picture->getContentSize();
    if (at.x < 0 || at.y < 0 || at.x > size.width || at.y > size.height) return {};
    // Undoes onPicture and drops the fraction: with a factor of 0.3, a tap at 100, 50 is the map
    // point 333, 166.
    return Vec2{std::trunc(at.x / factor_), std::trunc(at.y / factor_)};
}

// ---- markers

static Vec2 keptInside(Vec2 middle, Size size, Size room) {
    // Something 20 wide in a room of 250 has its middle kept between 10 and 240. If it is wider
    // than the room, the outer max wins and it starts at 0.
    auto kept = [](float at, float half, float end) { return std::max(half, std::min(at, end - half)); };
    return {kept(middle.x, size.width / 2, room.width), kept(middle.y, size.height / 2, room.height)};
}

// Markers lower on the map are in front.
Control& MapPicture::addMarker(Control& layer, const Control& model, Vec2 point) {
    Ref<Control> marker = create<Control>(model.getSkin());
    marker->setName(model.getName() + std::to_string(layer.getChildrenCount()));
    layer.addChild(marker, -int(onPicture(point).y));
    marker->setAnchorPoint(0.5f, 0.5f);
    marker->setPosition(keptInside(onPicture(point), model.getContentSize(), layer.getContentSize()));
    return *marker;
}

// The label is above its marker. If another label or the edge is in the way, it moves to the nearest free line.
static void addLabel(Control& layer, const Label& model, const Control& marker, const std::string& text,
                     std::vector<Rect>& taken) {
    // Markers on the map have a z of 0 or less, so labels are in front of all of them.
    constexpr int zLabels = 1;
    Ref<Label> label = create<Label>(model.getSkin());
    label->setName("label" + std::to_string(layer.getChildrenCount()));
    layer.addChild(label, zLabels);
    label->setDimensions(0, 0);
    label->setString(text);
    label->setAnchorPoint(0.5f, 0.5f);
    // Read after the text is set, because the distance between lines and the rectangle taken both
    // depend on it.
    Size size = label->getContentSize();
    // With a height of 20 the label tries 20 above, 20 below, 40 above, 40 below and 60 above. The
    // final 1 is no new try: if all five fail, the label ends up just above its marker and may
    // overlap.
    for (float lines : {1.0f, -1.0f, 2.0f, -2.0f, 3.0f, 1.0f}) {
        Vec2 middle = marker.getPosition() + Vec2{0, lines * size.height};
        label->setPosition(keptInside(middle, size, layer.getContentSize()));
        auto isInTheWay = [&](const Rect& other) { return !other.intersection(label->getBoundingBox()).empty(); };
        // A changed y means that the edge pushed the label off its line, so the next line is
        // tried. A push sideways is accepted.
        if (label->getPositionY() == middle.y && std::ranges::none_of(taken, isInTheWay)) break;
    }
    taken.push_back(label->getBoundingBox());
}

void MapPicture::addExit(const SceneExit& exit) {
    addLabel(*fixed, *jumpname, addMarker(*fixed, *gate, {exit.posx, exit.posy}), exit.title, fixedLabels_);
}

void MapPicture::addMonster(Control& layer, const DynamicMonster& marked, std::vector<Rect>& taken) {
    const MonsterRow* row = conf::monster().find(marked.rawid);
    // A monster that isn't in the table gets neither marker nor label.
    if (!row) return;
    Control& marker = addMarker(layer, *monster, {marked.posx, marked.posy});
    if (row->type == BattleDefine::MONSTER_TYPE_CITY_FLAG) {
        marker.removeAllChildren();
        marker.add(Image::createWithFrame("flag", MiniMapInterface::flagOf(marked.unionId)))
            ->setContentSize(marker.getContentSize());
    }
    addLabel(layer, *monsterinfo, marker, lang(textNameAndLevel, row->name, row->lv), taken);
}

void MapPicture::showReported(const std::vector<DynamicMonster>& monsters) {
    reported->removeAllChildren();
    // Works on a copy: reported labels avoid the fixed ones, but their own rectangles are
    // forgotten, as the next report replaces them all.
    std::vector<Rect> taken = fixedLabels_;
    for (const DynamicMonster& one : monsters) addMonster(*reported, one, taken);
}

void MapPicture::showPlayer(Vec2 at) { self->setPosition(onPicture(at)); }

void MapPicture::showTeammates(const std::vector<Vec2>& places) {
    teammates->removeAllChildren();
    for (Vec2 at : places) {
        // Places beyond the limit of two are left out.
        if (teammates->getChildrenCount() < TEAMMATE_NUM_IN_MULTI_DUP) addMarker(*teammates, *mate, at);
    }
}

void MapPicture::showPath(const std::vector<Vec2>& path) {
    dots->removeAllChildren();
    std::vector<Vec2> points;
    for (Vec2 point : path) points.push_back(onPicture(point));
    // Spacing and dot size are in picture units, so the dots are worked out there. addMarker
    // multiplies by the factor again, so it is divided out first: at 0.25, a dot at 100 is passed
    // as 400.
    for (Vec2 dot : dotsAlong(points, line->getContentSize().width)) addMarker(*dots, *line, dot * (1 / factor_));
}
