/*
 * Keeps the opened activities in one list and shows the last of them, on a card whose buttons act
 * on that one. The first showing, later news and taps all end in refreshUI(), which adds on OPEN,
 * removes on FINISH, closes the card when nothing is left and otherwise draws the newest. A tap
 * also marks the notice as seen before the entry goes.
 */
#include "modules/playHall/ui/ActivityOpenUI.h"

#include "core/base/TapMeaning.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Effects.h"
#include "core/ui/SharedEffects.h"
#include "modules/playHall/PlayHallInfo.h"

static constexpr int textHasOpened = 13527;

void ActivityNotice::build() {
    addBtnEffect(*btnGo, effects::goLight);
    btnClose->adjustTouchBox(11, 7);
    txttitle->setHorizontalAlignment(engine::HAlign::centre);
}

void ActivityNotice::present(int picture, const std::string& title) {
    icon->setSpriteFrameByName("playhallicon_" + std::to_string(picture));
    txttitle->setString(title);
}

void ActivityOpenUI::build() {
    ActivityNotice::build();
    btnClose->onClick = [this] { dismiss(activityList.back()); };
    btnGo->onClick = [this] {
        // Copied first, because dismiss() takes it off the list.
        int activity = activityList.back();
        dismiss(activity);
        PlayHall::jumpToFunc(activity);
    };
}

void ActivityOpenUI::onShow(int activity, ActivityState state) {
    listen(&ActivityOpenUI::refreshUI);
    std::optional<ActivityState> now = playHallInfo().checkActicitState(activity);
    // With no state from the server, the card is shown all the same.
    if (now && now != ACTIVITY_STATE_OPEN)
        return refreshUI({activity, ACTIVITY_STATE_FINISH});  // it ended while the card waited for its turn
    if (std::string sound = PlayHallDefine::cnfOf(activity).sound; !sound.empty())
        audioEngineManager().playEffect(sound);
    refreshUI({activity, state});
}

void ActivityOpenUI::dismiss(int activity) {
    kept<Openings>().set(activity, Openings::Notice::seen);
    refreshUI({activity, ACTIVITY_STATE_FINISH});
}

void ActivityOpenUI::refreshUI(const Event::ActivityNoticeRefresh& news) {
    const ActivityRow* row = conf::activity_all().find(news.id);
    bool isNew = row && !contains(activityList, news.id);
    if (news.state == ACTIVITY_STATE_OPEN && isNew) activityList.push_back(news.id);
    if (news.state == ACTIVITY_STATE_FINISH) std::erase(activityList, news.id);
    // Must come before the use of back() below, which needs an entry.
    if (activityList.empty()) return closeUI();
    // By order of opening, not of arrival, so a list sent again leaves the shown one in place.
    std::ranges::sort(activityList, {}, [](int activity) { return kept<Openings>().placeOf(activity); });

    const ActivityRow& shown = conf::activity_all().at(activityList.back());
    present(shown.bg_res_id, richLang(textHasOpened, shown.name_c));
    setTapTarget(*this, shown.id);
    PlayHallInfo::recordActivityOpenShow(shown.id);
}
