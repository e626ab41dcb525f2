#pragma once
// A model of the table "frame": actions in five drawn directions. It may play before its files are loaded. An unknown
// model draws nothing. A model that lacks an action stands instead. But if the action should play once and then call
// `onEnd`, that is called in the next frame.

#include "platform/base/Loop.h"
#include "qkgame/define/ModelHalf.h"
#include "qkgame/view/render/AnimationRo.h"

#include <array>

struct FrameRow;

class ModelRo : public AnimationRo {
public:
    // Does nothing if action and direction are those of the last call, unless `force` is set.
    virtual void playAnimation(int action, int dir, Loop repeat, Call<void()> onEnd = {}, bool force = false);
    bool isPlaying(int action, int dir) const { return now_.action == action && now_.dir == dir; }

    float getTotalTime(int action) const;  // seconds that the action's pictures take; 0: the model lacks it
    zr::FrameAnimationData* getAnimationByActionAndDir(int action, int dir) const;  // null until the action was played
    void addLoadedCallback(Call<void()> run, int action);  // called once; doesn't load that action
    int getModelId() const;                                // the model that is shown; 0: none

    bool hasStateAnimation() const override { return true; }
    void setVisible(bool visible) override;
    void setScale(float scale) override;  // replaces the table's scale
    void setAnimationFlip(bool flip) override;
    void setReservedForRemove(bool reserved) override;

protected:
    enum class Loads { allActions, whatIsPlayed };
    // `onDownload`: the model has replaced its placeholder.
    ModelRo(int modelId, Loads loads, ModelHalf half, Call<void()> onDownload);
    void onClear() override;

private:
    struct Play {
        int action = 0, dir = 0;
        Loop repeat = Loop::no;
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
    const ModelHalf half_;
    Call<void()> onDownload_;
    const FrameRow* row_ = nullptr;
    std::array<Ref<zr::FrameAnimationSet>, 18> sets_;    // by action
    std::vector<std::pair<int, Call<void()>>> waiting_;  // callbacks for actions that haven't been played yet
    Play now_, deferred_;                                // `deferred_`: requested while the model was hidden
    std::optional<float> scale_;
    bool flipped_ = false, reserved_ = false;
};

// All its actions are in one FrameAnimationSet.
class ModelAnimationRo : public ModelRo {
public:
    explicit ModelAnimationRo(int modelId, ModelHalf half = ModelHalf::back, Call<void()> onDownload = {})
        : ModelRo(modelId, Loads::allActions, half, std::move(onDownload)) {}
};

// Loads an action when it is first played. While hidden, it loads only those with an `onEnd`.
class SplitModelAnimationRo : public ModelRo {
public:
    explicit SplitModelAnimationRo(int modelId, ModelHalf half = ModelHalf::back, Call<void()> onDownload = {})
        : ModelRo(modelId, Loads::whatIsPlayed, half, std::move(onDownload)) {}
};
