#pragma once
// A model of the table "frame": actions in five drawn directions. It may play before its files are in. A model that
// nobody knows draws nothing, and an action that it lacks lets it stand; the end of such a play still comes.

#include "qkgame/view/render/AnimationRo.h"

#include <array>

struct FrameRow;

class ModelRo : public AnimationRo {
public:
    // Nothing happens where action and direction are those of the last play, unless `force` says so.
    virtual void playAnimation(int action, int dir, bool repeat, Call<void()> onEnd = {}, bool force = false);
    bool isPlaying(int action, int dir) const { return now_.action == action && now_.dir == dir; }

    float getTotalTime(int action) const;  // as it was drawn; 0: it has no such action
    zr::FrameAnimationData* getAnimationByActionAndDir(int action, int dir) const;  // null before its first play
    void addLoadedCallback(Call<void()> run, int action);  // once; that action isn't loaded for it
    int getModelId() const;                                // of the one that shows; 0: none

    bool hasStateAnimation() const override { return true; }
    void setVisible(bool visible) override;
    void setScale(float scale) override;  // in place of the table's
    void setAnimationFlip(bool flip) override;
    void setReservedForRemove(bool reserved) override;

protected:
    enum class Loads { allActions, whatIsPlayed };
    // `onDownload`: the model has taken the place of the one that stood in for it.
    ModelRo(int modelId, Loads loads, bool front, Call<void()> onDownload);
    void onClear() override;

private:
    struct Play {
        int action = 0, dir = 0;
        bool repeat = false;
        Call<void()> onEnd;
    };
    void build();
    void showRealModel();
    void start(const Play& play);
    zr::FrameAnimationSet* loadAction(int action);
    int indexOf(int action, int dir) const;
    void applyScale();

    const int realId_;
    const Loads loads_;
    const bool front_;
    Call<void()> onDownload_;
    const FrameRow* row_ = nullptr;
    std::array<Ref<zr::FrameAnimationSet>, 18> sets_;    // by action
    std::vector<std::pair<int, Call<void()>>> waiting_;  // for actions that haven't been played
    Play now_, deferred_;                                // deferred: asked for while it was hidden
    std::optional<float> scale_;
    bool flipped_ = false, reserved_ = false;
};

// Loads all its actions at once.
class ModelAnimationRo : public ModelRo {
public:
    explicit ModelAnimationRo(int modelId, bool front = false, Call<void()> onDownload = {})
        : ModelRo(modelId, Loads::allActions, front, std::move(onDownload)) {}
};

// Loads an action when it is first played, and none while it is hidden.
class SplitModelAnimationRo : public ModelRo {
public:
    explicit SplitModelAnimationRo(int modelId, bool front = false, Call<void()> onDownload = {})
        : ModelRo(modelId, Loads::whatIsPlayed, front, std::move(onDownload)) {}
};
