#pragma once

#include "config/GmCommandRow.h"
#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/EditBox.h"
#include "core/ui/Label.h"
#include "core/ui/TableView.h"

// A line to type a command into, below lists of ready-made commands. A tap on one of those writes it into the line.
class GMUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    struct Choice;
    void build() override;
    void onHide() override;
    void chooseType(const std::string& name);
    void fillLine(Control& line, int number);
    std::string commandOf(const GmCommandRow& entry) const;
    void choose(const GmCommandRow& entry);
    void onSend();

    Child<RadioButtonGroup> type{this, "type"};
    Child<RadioButton> firstType{this, "type/item"};
    Child<TableView> choice{this, "choice"};
    Child<Label> input{this, "input"};
    Child<Button> send{this, "send"};

    Ref<EditBox> edit_;
    std::string defaultFormat_;
    bool listsItems_ = false;
    std::vector<std::vector<const GmCommandRow*>> lines_;
    // the chosen command decides whether client or server runs the text, even if the text was edited
    const GmCommandRow* chosen_ = nullptr;
};
