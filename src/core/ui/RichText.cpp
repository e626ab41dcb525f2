#include "core/ui/RichText.h"

#include "core/Platform.h"
#include "core/managers/ResourceLoader.h"
#include "core/ui/WidgetFactory.h"
#include "platform/base/Errors.h"
#include "platform/base/Utf8.h"
#include "platform/engine/Fonts.h"
#include "platform/engine/Renderer.h"

static const WidgetKind richText = widgetKind<RichText>("RichText");
static const WidgetKind richTextWithPool = widgetKind<RichText>("RichTextWithPool");

// A run of text or a picture, on one line.
struct RichText::Piece {
    int element = 0;
    Rect at;
    std::optional<engine::Text> text;
    engine::Picture picture;
    Color color;
    float underline = 0, strikeout = 0;
};

struct RichText::Laying {
    float left = 0;                                     // free on the current line
};

RichText::RichText(Skin skin) : Control(std::move(skin)) {
    touchChildren = false;
    style_.size = 12;
    width_ = getContentSize().width;
    if (!getSkin() || getSkin()->states.empty()) return;
    const StateSkin& entry = getSkin()->states.front();
    if (entry.size > 0) style_.size = entry.size;
    style_.color = entry.color;
    if (entry.stroke) style_.outline = entry.stroke, style_.outlineWidth = 1.2f;
    if (entry.align == "centre") across_ = engine::HAlign::centre;
    if (entry.align == "right") across_ = engine::HAlign::right;
    markup_ = entry.txt;
}

RichText::~RichText() = default;

void RichText::init() {
    std::string first = std::exchange(markup_, "\n");
    setString(std::move(first));
}

void RichText::onClear() {
    onClick = {};
    lines_.clear();
    Control::onClear();
}

// ---- settings

void RichText::setString(std::string markup) {
    if (markup == markup_) return;
    markup_ = std::move(markup);
    auto elements = parseMarkup(markup_);
    if (!elements) warnOnce("XML parse error :" + markup_);
    elements_ = elements ? std::move(*elements) : std::vector<RichTextElement>{{.type = "font", .txt = markup_}};
    layOut();
}

template <class T> void RichText::change(T& field, const T& value) {
    if (field == value) return;
    field = value;
    layOut();
}

void RichText::ignoreContentAdaptWithSize(bool on) { change(wraps_, !on); }
void RichText::setVerticalSpace(float space) { change(space_, space); }
void RichText::setHorizontalAlignment(engine::HAlign align) { change(across_, align); }
void RichText::setVerticalAlignment(engine::VAlign align) { change(within_, align); }
void RichText::setDefaultFontSize(float size) { change(style_.size, size); }
void RichText::setDefaultFontColor(Color color) { change(style_.color, color); }
void RichText::setMaxLine(int lines) { change(maxLine_, lines); }
void RichText::setWidth(float width) { change(width_, width); }

void RichText::setShadow(float dx, float dy, float opacity) {
    style_.shadow = Vec2{dx, dy};
    style_.shadowAlpha = std::uint8_t(std::clamp(opacity, 0.0f, 1.0f) * 255);
    layOut();
}

void RichText::enableStroke(Color color, float width) {
    style_.outline = color;
    style_.outlineWidth = width;
    layOut();
}

void RichText::removeAllElement() {
    lines_.clear();
    pressed_ = -1;
}

// ---- layout

engine::TextStyle RichText::styleOf(const RichTextElement& element) const {
    engine::TextStyle style = style_;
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
    lines_.emplace_back();
    Laying laying{width_};
    for (std::size_t i = 0; i < elements_.size(); ++i) {
        const RichTextElement& element = elements_[i];
        if (maxLine_ > 0 && int(lines_.size()) > maxLine_) break;
        if (element.type == "br") {
            lines_.emplace_back();
            laying.left = width_;
        } else if (element.type == "font") {
            addText(laying, element, int(i));
        } else {
            addPicture(laying, element, int(i));
        }
    }
    if (maxLine_ > 0 && int(lines_.size()) > maxLine_) lines_.resize(std::size_t(maxLine_));
    place();
}

void RichText::addText(Laying& laying, const RichTextElement& element, int number) {
    engine::TextStyle style = styleOf(element);
    std::string_view rest = element.txt;
    while (!rest.empty()) {
        if (maxLine_ > 0 && int(lines_.size()) > maxLine_) return;
        std::size_t end = std::min(rest.find('\n'), rest.size());
        std::string_view part = rest.substr(0, end);
        bool broken = end < rest.size(), newLine = broken;
        if (wraps_ && !part.empty()) {
            engine::Fonts::Fit fit = fonts().fit(part, style, laying.left);
            if (fit.bytes < part.size()) {
                newLine = true;
                // Nothing fits into what is left; on an empty line one character must.
                if (fit.characters == 0) fit.bytes = lines_.back().pieces.empty() ? utf8::offset(part, 1) : 0;
                part = part.substr(0, fit.bytes);
            }
        }
        if (!part.empty()) {
            auto piece = std::make_unique<Piece>();
            piece->element = number;
            piece->text.emplace(fonts());
            piece->text->set(std::string(part), style);
            piece->color = style.color;
            piece->underline = element.number("u", 0);
            piece->strikeout = element.number("s", 0);
            Size size = piece->text->size();
            piece->at = {0, 0, size.width, size.height};
            laying.left -= size.width;
            lines_.back().pieces.push_back(std::move(piece));
        }
        rest.remove_prefix(part.size());
        if (rest.starts_with('\n')) rest.remove_prefix(1);
        if (newLine && (broken || !rest.empty())) {
            lines_.emplace_back();
            laying.left = width_;
        }
    }
}

// Files only from the package: a text may come from another player.
static bool isPackagePicture(const std::string& path) {
    return path.starts_with("ui/") && path.find("..") == path.npos && path.find('\\') == path.npos;
}

void RichText::addPicture(Laying& laying, const RichTextElement& element, int number) {
    const std::string* source = element.attribute("src");
    auto piece = std::make_unique<Piece>();
    piece->element = number;
    if (!source) return;
    if (element.type == "sf") {
        piece->picture.show(frames().frame(*source), ResourceLoader::PRIORITY_UI);
    } else if (element.type == "face") {
        engine::Frame face = frames().find("face." + *source);
        if (!face) return;
        piece->picture.show(face, ResourceLoader::PRIORITY_UI);
    } else if (element.type == "img" && isPackagePicture(*source)) {
        piece->picture.show(textures().loadNow(*source));
    } else {
        warnOnce("no picture in a text: " + element.type + " " + *source);
        return;
    }
    float scale = std::clamp(element.number("scale", 1), 0.05f, 10.0f);
    Size size = piece->picture.size();
    piece->at = {0, 0, size.width * scale, size.height * scale};
    if (wraps_ && piece->at.width > laying.left && !lines_.back().pieces.empty()) {
        lines_.emplace_back();
        laying.left = width_;
        if (maxLine_ > 0 && int(lines_.size()) > maxLine_) return;
    }
    laying.left -= piece->at.width;
    lines_.back().pieces.push_back(std::move(piece));
}

void RichText::place() {
    Size all{wraps_ ? width_ : 0, space_ * float(lines_.size() - 1)};
    for (Line& line : lines_) {
        for (auto& piece : line.pieces) {
            line.width += piece->at.width;
            line.height = std::max(line.height, piece->at.height);
        }
        if (!wraps_) all.width = std::max(all.width, line.width);
        all.height += line.height;
    }
    float top = all.height;
    for (Line& line : lines_) {
        float x = across_ == engine::HAlign::left ? 0 : (all.width - line.width) * (across_ == engine::HAlign::centre ? 0.5f : 1);
        for (auto& piece : line.pieces) {
            float below = line.height - piece->at.height;
            piece->at.x = x;
            piece->at.y = top - line.height + below * (within_ == engine::VAlign::bottom ? 0 : within_ == engine::VAlign::middle ? 0.5f : 1);
            x += piece->at.width;
        }
        top -= line.height + space_;
    }
    setContentSize(all);
    std::string where = getSkin() && !getSkin()->states.empty() ? getSkin()->states.front().valign : "";
    if (where == "top" || where == "middle") {          // the layout keeps it there whatever it says
        setPositionY(getSkin()->y + (getSkin()->height - all.height) * (where == "top" ? 1 : 0.5f));
    }
}

void RichText::adjustY() {
    require(getSkin() != nullptr, "adjustY needs a layout record");
    setPositionY(getSkin()->y - (getContentSize().height - getSkin()->height));
}

void RichText::setHAlign(std::string_view mode) {
    require(getSkin() != nullptr, "setHAlign needs a layout record");
    float free = getSkin()->width - getContentSize().width;
    if (mode.empty() || mode == "center") {
        setAnchorPoint(0, 0);
        setPositionX(getSkin()->x + free / 2);
    } else if (mode == "right") {
        setPositionX(getSkin()->x + free);
    }
}

// ---- what is seen and touched

bool RichText::picturesReady() const {
    for (const Line& line : lines_) {
        for (const auto& piece : line.pieces) if (!piece->picture.ready()) return false;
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
            if (piece->underline > 0) renderer.fill(at, {0, 0, piece->at.width, piece->underline}, piece->color);
            if (piece->strikeout > 0) renderer.fill(at, {0, piece->at.height / 2, piece->at.width, piece->strikeout}, piece->color);
        }
    }
}

const RichText::Piece* RichText::pieceAt(Vec2 own) const {
    for (const Line& line : lines_) {
        for (const auto& piece : line.pieces) {
            if (piece->at.contains(own) && elements_[std::size_t(piece->element)].attribute("touch")) return piece.get();
        }
    }
    return nullptr;
}

bool RichText::touch(TouchRecord& touch) {
    Ref<RichText> self = this;
    if (touchEnabled && isVisible()) {
        const Piece* piece = pieceAt(convertToNodeSpace(touch.p));
        if (touch.etype == TouchPhase::began) {
            pressed_ = piece ? piece->element : -1;
        } else if (touch.etype == TouchPhase::ended && piece && piece->element == std::exchange(pressed_, -1)) {
            RichTextElement element = elements_[std::size_t(piece->element)];       // a listener may set another text
            if (piece->text) element.txt = piece->text->text();
            dispatch(Event::RichClick{element, touch.p});
            if (onClick && !dead()) onClick(element);
        }
        if (!dead()) dispatch(Event::TouchEvent{touch, *this});
    }
    return touchParent;
}
