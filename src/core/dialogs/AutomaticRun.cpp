/*
 * Ends a repeated action on RunsEnd: the reason is told only during a run, and isn't stored when a
 * user action caused it.
 */
#include "core/dialogs/AutomaticRun.h"

#include "core/base/EventDispatcher.h"
#include "core/ui/Helpers.h"

void AutomaticRun::listen(Scope& shown, Call<void()> stop) {
    eventBus().listen<Event::RunsEnd>(shown, [this, stop](const Event::RunsEnd& end) {
        if (isOn_) say(end.why);
        if (!UserAction::isCurrent()) interruptedBy_ = end.why;
        stop();
    });
}

void AutomaticRun::start() {
    rememberTap();
    isOn_ = true;
    interruptedBy_ = 0;
}
