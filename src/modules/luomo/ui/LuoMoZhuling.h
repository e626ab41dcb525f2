#pragma once

#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/luomo/LuoMoInfo.h"

class LuoMoUI;

// Practice: an ink drawing of the body with six points. Each practised level lights one. The sixth is a breakthrough,
// and leads to the next chart.
class LuoMoZhuling : public Bound {
public:
    explicit LuoMoZhuling(LuoMoUI& page) : page_(page) {}
    void build();
    void listen();
    void show(int art);
    void hide();

private:
    struct Point;
    void refreshBottomData();
    void refreshMaterialTxt();
    void refreshZhulingShow();
    void drawThread(int number);
    void setLight(int number, bool on);
    void animateNewPoint(int level);
    void refreshZhulingBtnShow();
    void practise();
    void sayWhatIsMissing();

    Control& chart() const { return layout_ == 1 ? *chart1 : *chart2; }
    DisplayObject& part(const char* name, int number) const;

    Child<Control> node{this, "."}, bottom{this, "bottom"};
    Child<Control> chart1{this, "chart1"}, chart2{this, "chart2"};
    Child<Label> stage{this, "stage"};
    Child<DisplayObject> completeicon{this, "completeicon"};
    Child<Button> btnReturn{this, "btnReturn"}, btnZhuling{this, "bottom/btnZhuling"};
    Child<ItemGrid> material{this, "bottom/material"};
    Child<Label> lblAttribute{this, "bottom/lblAttribute"}, lblPrecent{this, "bottom/lblPrecent"};
    Child<Label> rtMaterial{this, "bottom/rtMaterial"};

    LuoMoUI& page_;
    int selectIndex_ = 0, layout_ = 1;
    bool isLighting_ = false;  // during the animation of a new point; practising has to wait
};
