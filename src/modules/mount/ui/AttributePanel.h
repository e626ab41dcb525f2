#pragma once

#include "core/base/Panel.h"
#include "core/ui/FightNumber.h"
#include "core/ui/Image.h"
#include "core/ui/ListView.h"
#include "protocol/MountProtocol.h"

class MountContentUINew;

enum class Gains { hidden, shown };  // what the next star adds to each attribute

// The power of a growth line, its seven base attributes and the special one. When the blessing has increased, the
// attributes also show what the next big step adds.
class AttributePanel : public Bound {
public:
    explicit AttributePanel(MountContentUINew& page) : page_(page) {}
    void build();
    void listen();
    void reset();

    void updateAttr();  // shows the line's power, or that of the shown big step if that isn't reached yet
    void updateAttrValue(bool show, Gains gains = Gains::hidden);  // also stops the timer of showGainsForAWhile()
    void showGainsForAWhile();

private:
    struct Row;
    void showPower(std::int64_t power);
    void updateAllAttr(Gains gains);
    const LineAttributes* targetAttributes() const;
    void fillList(bool withNext);
    void showSpecial(const LineAttributes* target);

    Child<Label> powerNum{this, "rightPanel/power/powerNum"}, addpower{this, "rightPanel/power/addpower"};
    Child<Control> panel{this, "rightPanel/allAttPanel"}, special{this, "rightPanel/allAttPanel/specialAttri"};
    Child<ListView> attriList{this, "rightPanel/allAttPanel/attriList"};
    Child<Image> specialName{this, "rightPanel/allAttPanel/specialAttri/attrName"};
    Child<Label> activation{this, "rightPanel/allAttPanel/specialAttri/activation"};
    Child<Label> specialValue{this, "rightPanel/allAttPanel/specialAttri/PreTxt"};
    Child<Label> specialAdd{this, "rightPanel/allAttPanel/specialAttri/addPreTxt"};
    Child<DisplayObject> specialArrow{this, "rightPanel/allAttPanel/specialAttri/proAddArrow"};

    MountContentUINew& page_;
    FightEffect power_;
    // Set while a request to fill the list waits; true: with the gains of the next big step.
    std::optional<bool> pendingWithNext_;
    Ref<engine::Action> revert_;
};
