#pragma once

#include "core/base/Control.h"
#include "modules/mount/ui/LineModel.h"

struct IllusionRow;

// The figure of the selected illusion. Dragging it aside selects the next one.
class IllusionStage {
public:
    explicit IllusionStage(Call<void(int by)> browse) : browse_(std::move(browse)) {}
    void build(Control& place);
    void show(const IllusionRow& row);
    void leave();
    void slideBack();  // if there is no further illusion on that side

private:
    void onTouch(const TouchRecord& touch);
    void dragTo(float x);
    void release(float x);

    Call<void(int by)> browse_;
    Ref<Control> node_;
    Ref<LineModel> shown_;
    bool isBusy_ = false;  // ignores touches until the figure has appeared
    std::optional<float> dragStart_;
};
