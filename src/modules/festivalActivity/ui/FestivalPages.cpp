/*
 * Runs two festival pages that live on timers. The fireworks page fills its item cells once and
 * then keeps adding random lights to its sky. The red packet page shows the time left within fixed
 * limits and renews it once a minute.
 */
#include "modules/festivalActivity/ui/FestivalPages.h"

#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/utils/Random.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/festivalActivity/Fireworks.h"
#include "modules/item/ui/ItemGrid.h"

static constexpr int shownItems[] = {1290039, 1290037, 1290036, 1290038};
static constexpr double secondsBetweenLights = 0.45;

void FestivalYanhuaUI::build() {
    int number = 0;
    // The cells are named from item1 on, in the order of the table.
    for (int item : shownItems) {
        auto& cell = *yanhua->find<ItemGrid>("item" + std::to_string(++number) + "/goods");
        cell.setIcon(item);
    }
    // Lights near the edge grow up to double size and would otherwise be drawn outside the sky.
    sky->clipToBounds();
}

void FestivalYanhuaUI::onShow() {
    countdown(*this, *countTime, ServerTime{festivals().endTime("YANHUA")}, {.text = timeLeft});
    lightUp();
    every(secondsBetweenLights, [this] { lightUp(); });
}

void FestivalYanhuaUI::lightUp() {
    int effect = YANHUA_EFFECT_ID[dice().between(0, int(std::size(YANHUA_EFFECT_ID)) - 1)];
    Ref<EffectAnimation> light =
        createAutoreleaseEffect(*sky, effect, "light" + std::to_string(dice().between(0, 9999)));
    Size room = sky->getContentSize();
    // Keeps the light's position between 10% and 90% of the width and between 30% and 80% of the
    // height.
    light->setPosition(room.width * float(0.1 + 0.8 * dice().fraction()),
                       room.height * float(0.3 + dice().fraction() / 2));
    light->setScale(float(1 + dice().fraction()));
}

static constexpr std::int64_t countdownStart = 1518623999, countdownEnd = 1519315199;
static constexpr int textTimeLeft = 100852;

void FestivalHongbaoUI::onShow() {
    std::int64_t now = gameClock().getServerTime().seconds;
    // The limits are checked only here. Outside them the label stays hidden and no timer is
    // started.
    countTime->setVisible(countdownStart <= now && now < countdownEnd);
    if (!countTime->isVisible()) return;
    showTime();
    every(60, [this] { showTime(); });
}

void FestivalHongbaoUI::showTime() {
    // The timer goes on after the end, so the rest is held at 0. For example, 90061 seconds give 1
    // day, 1 hour and 1 minute.
    std::int64_t left = std::max<std::int64_t>(0, countdownEnd - gameClock().getServerTime().seconds);
    time->setString(lang(textTimeLeft, left / secondsOfDay, left / 3600 % 24, left / 60 % 60));
}
