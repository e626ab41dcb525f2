#pragma once

#include "core/frames/WindowUI.h"
#include "core/ui/Button.h"
#include "core/ui/ListView.h"
#include "modules/achieve/Achieve.h"

// The page of the achievement window. On the left are the catalogues, of which the chosen one unfolds into its types;
// on the right is the overview with the latest achievements, or those of the chosen type.
class AchieveUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Line;
    void build() override;
    void refreshView();

    void refreshCatalogList();
    void addCatalog(int catalog);
    void addType(const struct AchieveType& type);
    void refreshMarks();
    void selectCatalog(int catalog);
    void selectType(int typeId);
    void askForType();

    void refreshOverview(bool fadesIn);
    void refreshAchieveList(bool fadesIn);
    void showLine(Line& line, int achieveId, int status);

    void claim(int achieveId);
    void onAchieveAward(const Event::AchieveAward& award);
    void onAddAchieve();

    Child<ListView> catalogList{this, "catalogList"}, achieveList{this, "achieveList"}, finishList{this, "finishList"};
    Child<Control> overview{this, "overview"}, mid{this, "mid"};
    Child<Label> title{this, "mid/title"}, none{this, "none"}, noneToClaim{this, "noneToClaim"};
    Child<CheckBox> checkShowAchieve{this, "checkShowAchieve"};

    int catalog_ = 0, typeId_ = 0;  // the chosen ones; 0: all catalogues are folded, no type is chosen
    int folded_ = 0;                // while all are folded: the one whose achievements are still shown
    bool isClaiming_ = false;       // a claim of this page waits for its answer
    // the latest achievements keep their order until a claimed one's stamp has been shown
    bool isRecentFrozen_ = false;
};

class AchieveWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};
