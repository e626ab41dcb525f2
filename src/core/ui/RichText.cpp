/*
 * Shows markup as lines of text and pictures, parts of which can be links. setString() parses the
 * markup into elements_, layOut() breaks these into lines_ of pieces, and place() gives the pieces
 * their positions and the label its size. draw() and touch() work on the finished pieces. The
 * elements outlast a layout, so a new width or style needs no new parsing, but each such change
 * lays out the whole text again.
 */
#include "core/ui/RichText.h"

#include "core/Platform.h"
#include "core/ResourceLoader.h"
#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/base/WidgetFactory.h"
#include "core/ui/TextLooks.h"
#include "platform/base/Change.h"
#include "platform/base/Errors.h"
#include "platform/base/Utf8.h"
#include "platform/engine/Fonts.h"
#include "platform/engine/LineBreaks.h"
#include "platform/engine/Renderer.h"

static const WidgetKind richText = widgetKind<RichText>("RichText");
static const WidgetKind richTextWithPool = widgetKind<RichTextWithPool>("RichTextWithPool");

// A piece of text or a picture, within one line.
struct RichText::Piece {
    // The index in elements_. A link that is broken over two lines has two pieces with the same
    // number.
    int element = 0;
    // Measured from the label's lower left corner, with y upwards.
    Rect at;
    std::optional<engine::Text> text;
    engine::Picture picture;
    float underline = 0, strikeout = 0;
};

Skin RichTextWithPool::SYSTEMNOTIC_SKIN() {
    return std::make_shared<LayoutNode>(LayoutNode{
        .name = "richText", .type = "RichTextWithPool", .width = 24, .height = 24, .states = {{.size = 20}}});
}

RichText::RichText(Skin skin) : Control(std::move(skin)) {
    touchChildren = false;
    style_ = textStyleOf(getSkin());
    width_ = recordBox(*this).width;
    if (!getSkin()) setName("richText");
    const StateSkin* entry = textEntry(getSkin());
    if (!entry) return;
    if (!entry->align.empty()) horizontal_ = alignOf(entry->align);
    // Takes just the first line of the layout's text. It is kept unparsed until init().
    markup_ = entry->txt.substr(0, entry->txt.find_first_of("\r\n"));
}

RichText::~RichText() = default;

void RichText::init() {
    // Without this, an empty text would equal the emptied markup_, and setString() would return
    // before the first layout.
    removed_ = true;
    setString(std::exchange(markup_, {}));
}

void RichText::onClear() {
    onClick = {};
    lines_.clear();
    Control::onClear();
}

// ---- settings

void RichText::setString(std::string markup) {
    if (markup == markup_ && !removed_ && !isPooled_) return;
    markup_ = std::move(markup);
    auto elements = parseMarkup(markup_);
    if (!elements) warnOnce("XML parse error :" + markup_);
    // Markup that can't be parsed appears as plain text, tags included.
    elements_ = elements ? std::move(*elements) : std::vector<RichTextElement>{{.type = "font", .txt = markup_}};
    layOut();
}

// Lays out again only if the value differs, so callers may repeat a setting at no cost.
template <class T> void RichText::change(T& field, const T& value) {
    if (field == value) return;
    field = value;
    layOut();
}

void RichText::ignoreContentAdaptWithSize(bool on) { change(wraps_, !on); }
void RichText::setVerticalSpace(float space) { change(space_, space); }
void RichText::setHorizontalAlignment(engine::HAlign align) { change(horizontal_, align); }
void RichText::setVerticalAlignment(engine::VAlign align) { change(vertical_, align); }
void RichText::setDefaultFontSize(float size) { change(style_.size, size); }
void RichText::setDefaultFontColor(Color color) {
    if (changeTo(style_.color, color) || isPooled_) layOut();
}
void RichText::setMaxLine(int lines) {
    maxLine_ = lines;
    layOut();
}
void RichText::setWidth(float width) {
    width_ = width;
    layOut();
}

// Notes the width for the next layout but doesn't start one, unlike setWidth().
void RichText::setContentSize(Size size) {
    width_ = size.width;
    Control::setContentSize(size);
}

void RichText::enableStroke(Color color, float) {
    addStroke(style_, color);
    layOut();
}

void RichText::removeAllElement() {
    lines_.clear();
    removed_ = true;  // setString() with the same text must show it again
    // The number may mean another element in the next text.
    pressed_ = -1;
}

// ---- layout

engine::TextStyle RichText::styleOf(const RichTextElement& element) const {
    engine::TextStyle style = style_;
    // The markup can ask for any size; 0 becomes 1, and 1000 becomes 200.
    style.size = std::clamp(element.number("size", style_.size), 1.0f, 200.0f);
    if (const std::string* color = element.attribute("color")) {
        try {
            style.color = Color::parseStr(*color);
        } catch (const Error& error) {
            warnOnce(error.what());
        }
    }
    return style;
}

void RichText::layOut() {
    if (dead()) return;
    removeAllElement();
    removed_ = false;
    // There must be a line from the start, as append() and addText() use lines_.back().
    lines_.emplace_back();
    for (int number = 0; number < int(elements_.size()) && !full(); ++number) {
        const RichTextElement& element = elements_[std::size_t(number)];
        // This comes before the type is looked at, so it passes over pictures and "br" without
        // text as well.
        if (isPooled_ && wraps_ && element.txt.empty()) continue;
        if (element.type == "br") lines_.emplace_back();
        else if (element.type == "font") addText(element, number);
        else addPicture(element, number);
    }
    place();
}

// Keeps the line's width and height up to date while it grows; place() relies on both.
void RichText::append(std::unique_ptr<Piece> piece) {
    Line& line = lines_.back();
    line.width += piece->at.width;
    line.height = std::max(line.height, piece->at.height);
    line.pieces.push_back(std::move(piece));
}

// A punctuation mark doesn't begin a line. It may exceed the edge instead, as half of it is empty.
static std::size_t hangingMark(std::string_view rest) {
    if (rest.empty()) return 0;
    auto [code, bytes] = utf8::first(rest);
    return engine::beginsNoLine(code) ? bytes : 0;
}

// Each round takes the text up to the next line break, shortens it to what fits, adds it as one
// piece and removes it from `rest`. All lengths are in bytes, and a cut must not fall inside a
// UTF-8 character.
void RichText::addText(const RichTextElement& element, int number) {
    engine::TextStyle style = styleOf(element);
    for (std::string_view rest = element.txt; !rest.empty() && !full();) {
        std::string_view part = rest.substr(0, rest.find('\n'));
        if (wraps_) {
            std::size_t fits = fonts().fit(part, style, room()).bytes;
            bool isNewLine = lines_.back().pieces.empty();
            if (fits == 0 && isNewLine) fits = utf8::offset(part, 1);  // or the loop wouldn't end
            fits += hangingMark(part.substr(fits));
            std::size_t end = engine::lastBreak(part, fits);
            // A word is split only if it is longer than a line
            bool isCut = end < part.size();
            // If "Hello world" may break at byte 6, the part is "Hello " and loses its space in
            // the next step. If end is 0 on a line that already has pieces, the part becomes
            // empty: nothing is added here, and the word is tried again on a new line.
            part = part.substr(0, end == 0 && isNewLine ? fits : end);
            if (isCut && part.ends_with(' ')) part.remove_suffix(1);  // not drawn; removed from `rest` below
        }
        if (!part.empty()) {
            auto piece = std::make_unique<Piece>();
            piece->element = number;
            piece->text.emplace(fonts());
            piece->text->set(std::string(part), style);
            piece->underline = element.number("u", 0);
            piece->strikeout = element.number("s", 0);
            piece->at = {0, 0, piece->text->size().width, piece->text->size().height};
            append(std::move(piece));
        }
        rest.remove_prefix(part.size());
        // Decided before the line break is removed from `rest`, so that a break at the very end of
        // the text still opens a line.
        bool endsLine = !rest.empty() || (wraps_ && room() <= 0);
        if (rest.starts_with('\n')) {  // unlike <br/>, a line break in the text gives an empty line a height
            rest.remove_prefix(1);
            if (lines_.back().pieces.empty()) lines_.back().height = fonts().lineHeight(style);
        } else if (endsLine && rest.starts_with(' ')) {  // drops a space at the line's end
            rest.remove_prefix(1);
        }
        if (endsLine) lines_.emplace_back();
    }
}

// Allows only files of the package, as the text may come from another player.
static bool isPackagePicture(const std::string& path) {
    return path.starts_with("ui/") && path.find("..") == path.npos && path.find('\\') == path.npos;
}

// Leaves the picture empty if the type is unknown or the source is refused; addPicture() then adds
// no piece.
static void showPicture(engine::Picture& picture, const RichTextElement& element) {
    const std::string* attribute = element.attribute("src");
    std::string source = attribute ? *attribute : "";
    if (element.type == "sf") {
        picture.show(frames().frame(source), ResourceLoader::PRIORITY_UI);
    } else if (element.type == "face") {
        if (engine::Frame face = frames().find("face." + source)) picture.show(face, ResourceLoader::PRIORITY_UI);
    } else if (element.type != "img") {
        warnOnce("Error!, undefined element type=" + element.type);
    } else if (!isPackagePicture(source)) {
        warnOnce("no picture for a text: " + source);
    } else if (engine::Frame indexed = frames().find(source)) {
        picture.show(indexed, ResourceLoader::PRIORITY_UI);
    } else {
        picture.show(textures().loadNow(source));  // its size is needed at once
    }
}

void RichText::addPicture(const RichTextElement& element, int number) {
    auto piece = std::make_unique<Piece>();
    piece->element = number;
    showPicture(piece->picture, element);
    if (piece->picture.empty()) return;
    float scale = std::clamp(element.number("scale", 1), 0.05f, 10.0f);
    piece->at = {0, 0, piece->picture.size().width * scale, piece->picture.size().height * scale};
    // On an empty line a picture that is too wide stays and exceeds the edge, as a new line would
    // give it no more room.
    if (wraps_ && piece->at.width > room() && !lines_.back().pieces.empty()) lines_.emplace_back();
    // Asked again, because the line opened above counts too.
    if (full()) return;
    append(std::move(piece));
    if (wraps_ && room() <= 0) lines_.emplace_back();
}

// Goes from the top down while y grows upwards. Lines of 20 and 30 with a space of 4 make a height
// of 54: the first line's bottom is at 34, the second one's at 0.
void RichText::place() {
    Size all{wraps_ ? width_ : 0, space_ * float(lines_.size() - 1)};
    for (const Line& line : lines_) {
        if (!wraps_) all.width = std::max(all.width, line.width);
        all.height += line.height;
    }
    float across = horizontal_ == engine::HAlign::left ? 0 : horizontal_ == engine::HAlign::centre ? 0.5f : 1;
    float up = vertical_ == engine::VAlign::bottom ? 0 : vertical_ == engine::VAlign::middle ? 0.5f : 1;
    float top = all.height;
    for (Line& line : lines_) {
        // A line of 150 in a width of 200 starts at 0, 25 or 50. A hanging mark can make the line
        // wider than the label, and then x is negative unless the text is aligned left.
        float x = (all.width - line.width) * across;
        for (auto& piece : line.pieces) {
            Vec2 corner{x, top - line.height + (line.height - piece->at.height) * up};
            piece->at.x = corner.x;
            piece->at.y = corner.y;
            x += piece->at.width;
        }
        top -= line.height + space_;
    }
    // The base class's method, as the label's own would replace width_ with the measured width and
    // so spoil later wrapping.
    Control::setContentSize(all);
    if (!textEntry(getSkin())) return;
    const std::string& where = textEntry(getSkin())->valign;
    if (where == "top" || where == "middle") {  // the layout's alignment overrides the position
        Rect box = recordBox(*this);
        // For a box of 100 and a text of 60, "top" adds 40 to the box's y and "middle" adds 20.
        setPositionY(box.y + (box.height - all.height) * (where == "top" ? 1 : 0.5f));
    }
}

void RichText::adjustY() { hangFromTop(*this); }

// Moves the whole label within its layout box, not the lines within the label. In a box of 200, a
// text of 120 moves by 40 for the centre and by 80 for the right. With other modes the position
// stays.
void RichText::setHAlign(std::string_view mode) {
    Rect box = recordBox(*this);
    float free = box.width - getContentSize().width;
    if (mode.empty() || mode == "center") {
        setAnchorPoint(0, 0);
        setPositionX(box.x + free / 2);
    } else if (mode == "right") {
        setPositionX(box.x + free);
    }
}

// ---- drawing and touches

bool RichText::picturesReady() const {
    for (const Line& line : lines_) {
        for (const auto& piece : line.pieces)
            if (!piece->picture.ready()) return false;
    }
    return true;
}

void RichText::draw(engine::Renderer& renderer, const engine::Paint& paint) {
    for (const Line& line : lines_) {
        for (const auto& piece : line.pieces) {
            engine::Paint at = paint;
            at.to = paint.to * Transform::move({piece->at.x, piece->at.y});
            if (!piece->text) {
                piece->picture.draw(renderer, at, {piece->at.width, piece->at.height});
                continue;
            }
            piece->text->draw(renderer, at);
            drawBars(renderer, at, *piece->text, piece->underline, piece->strikeout);
        }
    }
}

// The first piece at the point decides, and it counts only if its element has a "touch" attribute.
// The pointer is valid until the next layout.
const RichText::Piece* RichText::pieceAt(Vec2 own) const {
    for (const Line& line : lines_) {
        for (const auto& piece : line.pieces) {
            if (!piece->at.contains(own)) continue;
            return elements_[std::size_t(piece->element)].attribute("touch") ? piece.get() : nullptr;
        }
    }
    return nullptr;
}

// The touch that began on a link; only this one can click.
struct PressedBy {
    int touch = 0;
};

// A link handles its touches as a button does: the nodes around it don't get them.
bool RichText::touch(TouchRecord& touch) {
    bool isLive = enabled && touchEnabled && isVisible() && touch.etype != TouchPhase::out;
    const Piece* link = isLive ? pieceAt(convertToNodeSpace(touch.p)) : nullptr;
    int number = stage().currentScene() ? stage().currentScene()->touchNumber() : 0;
    int& pressedBy = ext<PressedBy>().touch;
    if (touch.etype == TouchPhase::began) {
        pressed_ = link ? link->element : -1;
        pressedBy = number;
    }
    // The end of a touch clears the press even if it doesn't click.
    int pressed = touch.etype == TouchPhase::ended ? std::exchange(pressed_, -1) : pressed_;
    if (!link || link->element != pressed || pressedBy != number) return Control::touch(touch);
    if (touch.etype == TouchPhase::ended) click(*link, touch.p);
    return false;
}

void RichText::click(const Piece& link, Vec2 at) {
    // Keeps the label alive if a listener removes it. A listener may also start a new layout,
    // which destroys `link`, so everything needed from it is read before dispatch().
    Ref<RichText> self = this;
    RichTextElement element = elements_[std::size_t(link.element)];  // a copy, as a listener may set another text
    // For a link broken over lines, listeners get just the part that was tapped.
    if (link.text) element.txt = link.text->text();
    Vec2 low = convertToWorldSpace({link.at.x, link.at.y});
    // Converting both corners, instead of the size alone, includes the scale of the nodes above.
    Vec2 size = convertToWorldSpace({link.at.maxX(), link.at.maxY()}) - low;
    dispatch(Event::RichClick{element, at, {low.x, low.y, size.x, size.y}});
    // Checked after dispatch(), as a listener may have closed the label.
    if (onClick && !dead()) onClick(element);
}
