#pragma once

#include "core/frames/TabFrame.h"
#include "modules/char/ui/CharShapePreviewUI.h"

// All pages except the skills share one preview of the player's figure.
class CharUI : public FrameBigTabUI {
public:
    using FrameBigTabUI::FrameBigTabUI;
    void onShow(const std::string& pageName, std::optional<int> chosen);
    // null until a page with the preview was shown
    CharShapePreviewUI* getShapePreviewUI() const { return shapePreview_.get(); }
    static CharShapePreviewUI& previewBeside(const Panel& page);

private:
    std::vector<TabCnf> getTabList() override;
    void setPageVisible(int index, bool visible, const std::any& argument) override;
    void addEvents() override;
    void refreshView() override;
    void showRedDots();

    WeakRef<CharShapePreviewUI> shapePreview_;
};
