#pragma once
// A text with several colours and sizes, pictures, and links. core/utils/Markup.h describes the format:
//     font    color='#ffab3d' or '255,171,61', size='22', u='1' (underline), s='1' (struck out)
//     br      a new line
//     sf, img, face   a picture; scale='0.8'. Its src names a frame (sf), a file below ui/ (img), or an emoticon, whose
//                     frame is "face." + src (face)
// An element with touch='1' sends RichClick, with all its attributes. Text that isn't valid markup is shown as it is.

#include "core/base/Control.h"
#include "core/utils/Markup.h"
#include "platform/engine/Picture.h"
#include "platform/engine/Text.h"

namespace Event {
struct RichClick {
    const RichTextElement& elementNode;  // with only the text of the tapped line
    Vec2 p;
    Rect box;  // the tapped element, in the window
};
}

class RichText : public Control {
public:
    explicit RichText(Skin skin = nullptr);  // without a skin: white, size 12, 24 wide
    std::string_view uiType() const override { return "RichText"; }
    ~RichText() override;

    Call<void(const RichTextElement&)> onClick;

    void setString(std::string markup);
    const std::string& getString() const { return markup_; }
    std::string words() const override { return markup_; }
    void ignoreContentAdaptWithSize(bool on);  // true: the text doesn't wrap, and is as wide as its longest line
    void setVerticalSpace(float space);        // between lines
    void setHorizontalAlignment(engine::HAlign align);
    void setVerticalAlignment(engine::VAlign align);  // of texts and pictures within a line
    void setDefaultFontSize(float size);
    void setDefaultFontColor(Color color);
    void setMaxLine(int lines);                       // -1: no limit
    void enableStroke(Color color, float width = 2);  // always as wide as a label's outline: `width` is ignored
    void setWidth(float width);
    void setContentSize(Size size) override;  // the text wraps at this width after the next change

    // The number of lines. It is one too high if the last line is full, or if setMaxLine() has cut the text.
    int getLineNum() const { return int(lines_.size()); }
    void removeAllElement();

    void adjustY();                              // aligns the text's top with the layout record's box
    void setHAlign(std::string_view mode = {});  // in the record's box: centred, or "right"

    bool touch(TouchRecord&) override;
    bool picturesReady() const override;

protected:
    void init() override;
    void onClear() override;
    void draw(engine::Renderer&, const engine::Paint&) override;

    bool isPooled_ = false;  // it is a RichTextWithPool

private:
    struct Piece;
    struct Line {
        std::vector<std::unique_ptr<Piece>> pieces;
        float width = 0, height = 0;
    };

    template <class T> void change(T& field, const T& value);
    void layOut();
    bool full() const { return maxLine_ > 0 && getLineNum() > maxLine_; }
    float room() const { return width_ - lines_.back().width; }
    void append(std::unique_ptr<Piece> piece);
    void addText(const RichTextElement&, int element);
    void addPicture(const RichTextElement&, int element);
    void place();
    engine::TextStyle styleOf(const RichTextElement&) const;
    const Piece* pieceAt(Vec2 own) const;
    void click(const Piece& link, Vec2 at);

    std::string markup_;
    std::vector<RichTextElement> elements_;
    std::vector<Line> lines_;
    engine::TextStyle style_;
    float width_ = 0, space_ = 0;
    int maxLine_ = -1;
    bool wraps_ = true, removed_ = false;
    engine::HAlign horizontal_ = engine::HAlign::left;
    engine::VAlign vertical_ = engine::VAlign::bottom;
    int pressed_ = -1;  // the element that is being pressed
};

// For texts that change often; it has no pool. setString() always lays the text out, even an unchanged one. A text that
// wraps loses its pictures and line breaks.
class RichTextWithPool : public RichText {
public:
    explicit RichTextWithPool(Skin skin = nullptr) : RichText(std::move(skin)) { isPooled_ = true; }
    std::string_view uiType() const override { return "RichTextWithPool"; }

    static Skin SYSTEMNOTIC_SKIN();  // white, of size 20
};
