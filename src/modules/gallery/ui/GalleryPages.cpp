/*
 * Fills the gallery window's two tabs, one for lists and one for text. The list page pairs a table
 * that asks for each row through a callback with a list that grows by one item per press, and the
 * text page shows markup, touchable words and an input field.
 */
#include "modules/gallery/ui/GalleryPages.h"

#include "core/ui/CommonUI.h"
#include "core/ui/EditBox.h"
#include "core/utils/ColorText.h"

void GalleryListPage::build() {
    table->setCallBack([](DisplayObject& cell, int row) {
        auto& item = static_cast<Control&>(cell);
        // Set on every call, so a cell always carries the number of the row it now shows.
        static_cast<Label*>(item.getChild("name"))->setString("第 " + std::to_string(row) + " 件");
    });
    btnAdd->onClick = [this] {
        auto item = list->insertItemModel();
        // The new item is already counted, so the first one gets number 1.
        static_cast<Label*>(static_cast<Control&>(*item).getChild("name"))->setString("第 " + std::to_string(list->getItemNum()) + " 位");
        list->jumpToItemByAction(list->getItemNum());
    };
    btnClear->onClick = [this] { list->clearAllItems(); };
}

void GalleryListPage::onShow() { table->setDataCount(100000); }

void GalleryTextPage::build() {
    text->setString("恭喜<font color='#ffab3d' touch='1' id='7' u='1'>李白</font>在<font color='#63d471'>青云秘境</font>获得"
                    "<sf src='qk.img.money01'/><font color='#f1cf86' size='30'>1280</font>元宝！<br/>他说：" +
                    escapeMarkup("<font color='#ff0000'>天生我材必有用</font>"));
    text->onClick = [this](const RichTextElement& element) { tapped->setString("点到了" + element.txt); };
    commonUI().createEditBox(*name, 12)->setPlaceHolder("点此输入名字");
    LabelBMFont::createWithLabel(*big, "fight");
}

std::vector<TabCnf> GalleryWindowUI::getTabList() {
    return {{.pageName = "list", .tabName = "列表", .page = pageKind<GalleryListPage>("gallery/GalleryListPageSkin"), .showRedDot = [] { return true; }},
            {.pageName = "text", .tabName = "文字", .page = pageKind<GalleryTextPage>("gallery/GalleryTextPageSkin")}};
}
