/*
 * Draws the state held in hud().shownMessages: a change event makes show() set one icon's
 * visibility and motion, and then adjustPos() centres the row. Taps and the time limit go back
 * through hud().showMessageIcon() rather than touching the button, so the shared record and the
 * view stay in step. A boss fight hides the buttons but leaves that record as it is, so the icons
 * return when the fight ends.
 */
#include "modules/battleScene/side/NewIconTipsUIManager.h"

#include "core/managers/AudioEngineManager.h"
#include "modules/battleScene/BattleScene.h"

static constexpr float iconStep = 45, chatButtonsWidth = 50;

struct MessageIconKind {
    MessageIcon icon;
    const char* node;
    bool goesAtTap = false;
    bool pulses = true;
    float goesAfter = 0;  // seconds until the icon disappears; 0: it stays
};
static constexpr MessageIconKind messageIconKinds[] = {
    {.icon = MessageIcon::newprivatechat, .node = "newprivatechat", .goesAtTap = true},
    {.icon = MessageIcon::newmail, .node = "newmail", .goesAtTap = true},
    {.icon = MessageIcon::newguild, .node = "newguild"},
    {.icon = MessageIcon::newteam, .node = "newteam", .goesAtTap = true},
    {.icon = MessageIcon::newfriend, .node = "newfriend", .goesAtTap = true},
    {.icon = MessageIcon::antiaddiction, .node = "antiaddiction"},
    {.icon = MessageIcon::attack, .node = "attack", .pulses = false},
    {.icon = MessageIcon::keep, .node = "keep", .pulses = false},
    {.icon = MessageIcon::newinvite, .node = "newinvite", .goesAfter = 60},
    {.icon = MessageIcon::fireworks, .node = "yanhua", .pulses = false},
};

// The enum value is the index, so a line in the wrong place would give an icon another one's node
// and rules. The assertion below stops such a build.
static constexpr const MessageIconKind& kindOf(MessageIcon icon) { return messageIconKinds[std::size_t(icon)]; }
static_assert(std::size(messageIconKinds) == std::size_t(MessageIcon::count) &&
                  std::ranges::all_of(messageIconKinds, [](const auto& kind) { return &kind == &kindOf(kind.icon); }),
              "each MessageIcon needs its line in messageIconKinds, in the same order");

static void onMessageIconClick(MessageIcon icon) {
    // The icon goes before its handler runs, so a handler that shows it again has the last word.
    if (kindOf(icon).goesAtTap) hud().showMessageIcon(icon, false);
    if (auto* tap = findIn(hud().messageTaps, icon)) (*tap)();
}

Button& NewIconTipsUIManager::node(MessageIcon icon) const { return *chat->find<Button>(kindOf(icon).node); }

void NewIconTipsUIManager::build() {
    for (const MessageIconKind& kind : messageIconKinds) {
        node(kind.icon).onClick = [icon = kind.icon] { onMessageIconClick(icon); };
        show(kind.icon);
    }
    adjustPos();
    listen(&NewIconTipsUIManager::onChange);
    listen<Event::BossFight>([this](const Event::BossFight& fight) {
        isBossFight_ = fight.isOn;
        for (const MessageIconKind& kind : messageIconKinds) show(kind.icon);
    });
}

// Forgets the icons, because the next character has no messages yet.
void NewIconTipsUIManager::onHide() { hud().shownMessages.clear(); }

void NewIconTipsUIManager::onChange(const Event::MessageIconChange& change) {
    // This has to come first, because the mail test below reads the visibility it sets: a mail
    // during a boss fight stays silent.
    show(change.icon);
    adjustPos();
    bool isMail = change.icon == MessageIcon::newmail && node(change.icon).isVisible();
    if (!isMail || !change.withSound || timers().now() < quietUntil_) return;
    audioEngineManager().playEffect(Sound::MAIL_COMEING);
    quietUntil_ = timers().now() + 1;  // a new mail changes two counts, but sounds once
}

void NewIconTipsUIManager::show(MessageIcon icon) {
    using namespace engine;
    Button& button = node(icon);
    button.setVisible(!isBossFight_ && hud().shownMessages.contains(icon));
    // Starts from a still button at its normal size, since a pulse may be stopped halfway and a
    // pending removal must not outlive a new call. A newinvite shown again after 30 seconds thus
    // gets a full 60 more.
    button.stopAllActions();
    button.setScale(1);
    if (!button.isVisible()) return;
    auto swell = [](float scale) { return eased(Ease::sineOut, scaleTo(0.5f, scale)); };
    if (kindOf(icon).pulses) button.runAction(repeatForever(sequence(swell(1.1f), swell(1))));
    if (kindOf(icon).goesAfter > 0)
        button.delayCall([icon] { hud().showMessageIcon(icon, false); }, kindOf(icon).goesAfter);
}

void NewIconTipsUIManager::adjustPos() {
    // Centres the row in the space right of the chat buttons. In a chat 483 wide, two icons start
    // at (483 - 50 - 90) / 2 + 50 = 221.5 and the second stands at 266.5.
    float x = (chat->getContentSize().width - chatButtonsWidth - iconStep * float(hud().shownMessages.size())) / 2 +
              chatButtonsWidth;
    for (MessageIcon icon : hud().shownMessages) {
        node(icon).setPositionX(x);
        x += iconStep;
    }
}
