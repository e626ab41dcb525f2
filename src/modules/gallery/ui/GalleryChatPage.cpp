// Rich text: everything that markup can do, and a chat of two hundred lines, in which typed markup stays text.

#include "core/ui/CommonUI.h"
#include "core/ui/EditBox.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"
#include "modules/gallery/ui/GalleryListsUI.h"
#include "modules/item/Item.h"

namespace {

// Fixes the length of the chat: build adds this many lines, and send takes one away for each it
// adds.
constexpr int linesKept = 200;
constexpr Color gold{0xf1, 0xcf, 0x86}, azure{0xa9, 0xdc, 0xf5}, jade{0x8f, 0xe3, 0xb5}, rust{0xa8, 0x48, 0x0e};

// The link's name attribute is what showTapped prints, so any touchable text added here needs one
// too.
constexpr const char* samples =
    "颜色　<font color='#a52a1e'>朱砂</font> <font color='#14594a'>松绿</font> <font color='32,88,160'>靛青</font> "
    "<font color='#7a3fb0'>紫棠</font><br/>"
    "字号　<font size='16'>蝇头</font> 中楷 <font size='32'>榜书</font><br/>"
    "图片　<sf src='money.gold' scale='0.8'/> 1280　<sf src='money.jade' scale='0.8'/> 88　"
    "<img src='ui/icon/item/peach.jpg' scale='0.5'/> 3<br/>"
    "划线　<font s='2' color='#7a5430'>原价 680</font> <font u='2' color='#a52a1e'>现价 340</font><br/>"
    "链接　<font u='1' touch='1' color='#a8480e' name='望月城'>前往望月城</font><br/>"
    "折行　满了一行便自己折行，<font color='#14594a'>带颜色的字跨过行尾也不褪色</font>，图片"
    "<sf src='qk.img.star' scale='0.7'/>照样排在字里行间。";

// Only the words are escaped, for they may be typed by the player; the channel and the name become
// markup on purpose, the name as a link that carries itself as an attribute.
std::string spoken(const char* channel, Color color, const std::string& name, const std::string& words) {
    return getColorTxt(color, std::string("【") + channel + "】") + getLinkTxt(color, name, {{"name", name}}) + "：" +
           escapeMarkup(words);
}

std::string sampleLine(int number) {
    static constexpr const char* talk[] = {"有没有人一起去青云秘境？还缺两位，来了就开，奖励按贡献分。",
                                           "收强化石，价格好商量。",
                                           "今晚八点帮战，都别迟到！",
                                           "刚到望月城，请问铁匠铺怎么走？",
                                           "多谢各位，首领已经打下来了。",
                                           "寒玉岭的雪景真好看，有空都来走走。",
                                           "<font size='99'>想把字变大？</font>照原样显示。"};
    static constexpr int things[] = {9010101, 18020002, 9010105, 2518001};
    const char* words = talk[std::size_t(number) % std::size(talk)];
    if (number % 4 == 1) return spoken("帮派", jade, sampleName(number), words);
    if (number % 4 != 3) return spoken("世界", azure, sampleName(number), words);
    int thing = things[std::size_t(number) / 4 % std::size(things)];
    return getColorTxt(gold, "【系统】") + "恭喜" +
           getLinkTxt(gold, sampleName(number), {{"name", sampleName(number)}}) + "获得" +
           Item::colorName(thing, Item::getItemName(thing)) + "和<sf src='money.gold' scale='0.7'/>" +
           getColorTxt(gold, std::to_string(number * 8)) + "！";
}

class ChatPage : public Panel {
public:
    using Panel::Panel;
    // New lines are added at the end, so the latest ones are at the bottom.
    void onShow() { lines->jumpToBottom(); }

private:
    void build() override {
        // Refresh::later puts off the layout while two hundred lines go in; the one refresh after
        // the loop does it for all.
        lines->setItemInterval(10, Refresh::later);
        lines->setHideInvisible(true);
        for (int number = 1; number <= linesKept; ++number) addLine(sampleLine(number));
        lines->refresh();

        sample->setVerticalSpace(14);
        sample->setVerticalAlignment(engine::VAlign::middle);
        sample->setString(samples);
        sample->onClick = [this](const RichTextElement& link) { showTapped(link); };

        // The page holds the edit box by a weak reference only and does not keep it alive.
        input_ = commonUI().createEditBox(*words, 40).get();
        input_->setPlaceHolder("说点什么……");
        // The Enter key and the button share one handler, so both ways of sending obey the same
        // checks.
        input_->onEnter = btnSend->onClick = [this] { send(); };
    }

    void addLine(std::string markup) {
        // The row is made from the list's model, which must be a RichText: the cast to a reference
        // throws if it is not. The caller has to refresh the list afterwards.
        auto& line = dynamic_cast<RichText&>(*lines->insertItemModel(Refresh::later));
        line.setVerticalSpace(3);
        line.setVerticalAlignment(engine::VAlign::middle);
        line.setString(std::move(markup));
        line.onClick = [this](const RichTextElement& link) { showTapped(link); };
    }

    void send() {
        if (input_->getText().empty()) return;
        // One line leaves before one comes, so the length stays at linesKept. Both changes wait
        // for the refresh, and the jump must follow it to reach the new end.
        lines->removeItem(Refresh::later, 1);
        addLine(spoken("世界", azure, "我", input_->getText()));
        lines->refresh();
        lines->jumpToBottom();
        input_->setText("");
    }

    void showTapped(const RichTextElement& link) {
        // The attribute is dereferenced unchecked, so each link that can be tapped must have a
        // name, as those from spoken, sampleLine and samples do.
        tapped->setString("点到了 " + getColorTxt(rust, *link.attribute("name")));
    }

    Child<ListView> lines{this, "lines"};
    Child<RichText> sample{this, "sample"}, tapped{this, "tapped"};
    Child<Control> words{this, "words"};
    Child<Button> btnSend{this, "btnSend"};
    WeakRef<EditBox> input_;
};

}

// The class itself is local to this file; other code gets the page only through this PageKind.
PageKind galleryChatPage() { return pageKind<ChatPage>("gallery/GalleryChatPageSkin"); }
