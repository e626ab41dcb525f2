#pragma once
// Releases the pictures of a model or an effect some seconds after its last user has gone.

#include "platform/base/Call.h"
#include "platform/base/Scope.h"

#include <map>

class AnimationRoReleaseUtil {
public:
    enum class Type { Effect = 1, Model, SplitModel };

    // An object that shows the pictures holds one of these.
    struct Use : Counted {};

    // `key` is an effect's id, or ModelResManager::modelSetKey() of a model.
    Ref<Use> addRef(Type type, int key);
    void update(float seconds);  // called once a second

private:
    struct Entry {
        WeakRef<Use> use;
        float idle = 0;  // seconds without a user
    };
    static void release(Type type, int key);

    std::map<std::pair<Type, int>, Entry> entries_;
    Scope sweep_;
    bool started_ = false;
};

AnimationRoReleaseUtil& animationRoReleaseUtil();
