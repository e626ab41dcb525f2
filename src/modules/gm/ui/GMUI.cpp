/*
 * Fills the command panel and sends what stands in its edit box. Choosing a tab sorts the
 * configured entries of that type into lines_, from which the table asks fillLine() for one line
 * at a time. A tap on a cell goes to choose(), which remembers the entry and writes its command
 * into the box. onSend() then lets the remembered entry decide where the text runs.
 */
#include "modules/gm/ui/GMUI.h"

#include "core/Client.h"
#include "core/ui/Image.h"
#include "core/utils/Lang.h"
#include "modules/gm/GmDefine.h"
#include "modules/item/Item.h"
#include "protocol/GmProtocol.h"

static constexpr std::size_t maxPerLine = 4, maxTyped = 30;
static constexpr float lineGap = 8;

// The widgets of one cell. The table reuses cells for other lines, so entry changes; it is null
// only until the cell is first filled.
struct GMUI::Choice : Bound {
    Child<Label> txtchoice{this, "txtchoice"}, command{this, "command"};
    Child<Image> icon{this, "icon"};
    Child<DisplayObject> select{this, "select"};
    const GmCommandRow* entry = nullptr;
};

static std::string defaultFormatOf(const std::string& type) {
    if (type == "item") return "add item %d 1 0 1 0";
    // The time is fixed when the tab is opened. The server takes a time that has passed as a wish
    // for a day from now.
    if (type == "deadlineitem") return "add item %d 1 " + std::to_string(gameClock().time()) + " 1";
    return type == "skill" ? "add skill %d" : "invalid format %d";
}

void GMUI::build() {
    constexpr int textChooseOrType = 103300;
    edit_ = commonUI().createEditBox(*input, maxTyped);
    edit_->setPlaceHolder(lang(textChooseOrType));
    // The enter key and the button share one handler.
    edit_->onEnter = send->onClick = [this] { onSend(); };
    choice->setItemInterval(lineGap);
    choice->setCallBack([this](DisplayObject& line, int number) { fillLine(static_cast<Control&>(line), number); });
    type->onChange = [this](RadioButton& tab) { chooseType(tab.getName()); };
}

// Tell::always reports the choice even if the first tab is still selected from last time;
// otherwise chooseType() wouldn't run and the lists would stay as they were.
void GMUI::onShow() { firstType->setSelected(true, RadioButton::Tell::always); }

void GMUI::onHide() { edit_->setText(""); }

void GMUI::chooseType(const std::string& name) {
    defaultFormat_ = defaultFormatOf(name);
    listsItems_ = name.ends_with("item");
    lines_.clear();
    for (const GmCommandRow& entry : conf::gm_command().rows()) {
        if (!contains(entry.types, name)) continue;
        // Starts a new line whenever the row number changes, so entries of a row must stand
        // together in the table. Rows 1, 1, 2 give a line of two and a line of one.
        if (lines_.empty() || lines_.back()[0]->row != entry.row) lines_.emplace_back();
        lines_.back().push_back(&entry);
    }
    choice->setDataCount(int(lines_.size()));
    choice->jumpToTop();
}

void GMUI::fillLine(Control& line, int number) {
    constexpr int textRunsHere = 103197;
    // The table counts lines from 1.
    const std::vector<const GmCommandRow*>& entries = lines_[std::size_t(number - 1)];
    for (std::size_t i = 0; i < maxPerLine; ++i) {
        DisplayObject& node = *line.getChild("item" + std::to_string(i + 1));
        node.setVisible(i < entries.size());
        if (i >= entries.size()) continue;
        Choice& cell = rowOf<Choice>(node);
        // Bound only once per cell, or each refill would add to the click handling. The handler
        // reads cell.entry when tapped and so gets the entry shown then.
        if (!cell.entry) bindClickEvent(node, [this, &cell](const TouchRecord&) { choose(*cell.entry); });
        const GmCommandRow& entry = *entries[i];
        cell.entry = &entry;
        cell.txtchoice->setString(lang(entry.label));
        cell.command->setString(entry.action  ? lang(textRunsHere)
                                : listsItems_ ? std::to_string(entry.value)
                                              : commandOf(entry));
        // Compares addresses: entries are rows of the configuration, not copies, so the mark is
        // found again after a change of tab.
        cell.select->setVisible(&entry == chosen_);
        cell.icon->setVisible(listsItems_);
        if (listsItems_) cell.icon->setSpriteFrameByName(Item::getItemIcon(int(entry.value)));
    }
}

std::string GMUI::commandOf(const GmCommandRow& entry) const {
    // An entry's own format comes first, then the label for an action, then the tab's default.
    // With value 8010002, "add item %d 1 0 1 0" becomes "add item 8010002 1 0 1 0".
    std::string text = !entry.format.empty() ? entry.format : entry.action ? lang(entry.label) : defaultFormat_;
    if (std::size_t place = text.find("%d"); place != text.npos) text.replace(place, 2, std::to_string(entry.value));
    return text;
}

void GMUI::choose(const GmCommandRow& entry) {
    chosen_ = &entry;
    // The length must be raised before the text is set. "add item 18010001 1 ", a ten-digit time
    // and " 1" make 32 characters, two above maxTyped.
    std::string command = commandOf(entry);
    // a ready-made command with a date may be longer than typed ones
    edit_->setMaxLength(int(std::max(maxTyped, command.size())));
    edit_->setText(command);
    // Fills the visible lines again to move the mark to the new choice.
    choice->refreshAllItems();
}

void GMUI::onSend() {
    if (!chosen_ || !chosen_->action) return void(network().sendMsg(CS_GM_COMMAND{edit_->getText()}));
    if (runFrontAction(FrontAction(chosen_->action), edit_->getText())) closeUI();
}
