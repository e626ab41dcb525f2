/*
 * Lets the player pick a guild member for the post given to onShow and asks for confirmation
 * before sending the appointment. The choice lives in chosen_ and chosenName_, which showMembers
 * presets and choose changes. Each row's mark is derived from chosen_, so the choice survives when
 * a guild event refills the list.
 */
#include "modules/attackCity/ui/AttackCityAppointUI.h"

#include "core/dialogs/TipsUI.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/attackCity/AttackCityInfo.h"
#include "modules/guild/Guild.h"

// One row of the list. The id is kept so that choose can tell which member the row shows.
struct AttackCityAppointUI::Member : Bound {
    Child<Control> line{this, "."};
    Child<DisplayObject> panVip{this, "panVip"}, selectFlag{this, "selectFlag"};
    Child<Label> txtName{this, "txtName"}, txtPos{this, "txtPos"}, txtLv{this, "txtLv"};
    Child<Label> txtFightPower{this, "txtFightPower"}, txtContribution{this, "txtContribution"};
    PlayerId id{};
};

void AttackCityAppointUI::build() {
    constexpr std::pair<const char*, int> heads[] = {
        {"txtName", 70315}, {"txtPos", 6128}, {"txtLv", 70316}, {"txtFightPower", 70317}, {"txtContribution", 6129}};
    for (auto [node, text] : heads) find<Label>(std::string("panListTitle/") + node)->setString(lang(text));
    appoint->onClick = [this] { ask(); };
}

void AttackCityAppointUI::onShow(AttackCityDefine::Job job) {
    job_ = job;
    // Clearing the choice makes showMembers preselect the first member again each time the panel
    // opens.
    chosen_ = PlayerId::None;
    listen<Event::GuildMemberUpdate, Event::GuildMemberDelete>(&AttackCityAppointUI::showMembers);
    showMembers();
}

void AttackCityAppointUI::showMembers() {
    GuildInfo::Members members = attackCityInfo().getCanAppointMemberList();
    // Only an unset choice is replaced, so a refill does not undo the player's tap. With an empty
    // list nothing is chosen, and ask does nothing.
    if (chosen_ == PlayerId::None && !members.empty()) {
        chosen_ = members[0].id;
        chosenName_ = members[0].name;
    }
    fill(*memberList, members, [this](Member& row, const GuildMemberVo& member, int) {
        row.id = member.id;
        row.panVip->setVisible(member.vipLv > 0);
        showShortened(*row.txtName, member.name);
        row.txtPos->setString(GuildDefine::getPositionName(member.position));
        row.txtLv->setString(member.lv);
        row.txtFightPower->setString(member.fighting);
        row.txtContribution->setString(member.contribute);
        row.selectFlag->setVisible(member.id == chosen_);
        // The id and name are captured by value because the member list is local to showMembers
        // and is gone by the time of a tap.
        onTap(*row.line, [this, id = member.id, name = member.name] { choose(id, name); });
    }, {.atOnce = 1, .fade = 0.05f, .step = 0.05f});
}

void AttackCityAppointUI::choose(PlayerId id, const std::string& name) {
    chosen_ = id;
    chosenName_ = name;
    // Only the marks change here, so the rows need no refill.
    for (const Ref<DisplayObject>& row : memberList->getItems()) {
        Member& member = rowOf<Member>(*row);
        member.selectFlag->setVisible(member.id == id);
    }
}

void AttackCityAppointUI::ask() {
    constexpr int textQuestion = 6157;
    if (chosen_ == PlayerId::None) return;
    // Captures the member and post as they are when the question opens, so a later change of
    // choice cannot alter what is confirmed. Here the name appoint hides the button of the same
    // name.
    auto appoint = [this, id = chosen_, job = job_] {
        if (network().sendMsg(CS_ATTACK_CITY_APPOINT{id, job})) closeUI();
    };
    showTips(scope(), {.text = richLang(textQuestion, chosenName_, lang(AttackCityDefine::STR_JOB[job_])),
                       .validWhileSame = [id = chosen_] { return guildInfo().getMemberVo(id) != nullptr; },
                       .title = lang(texts::hint),
                       .key = "QureyAttackCity",
                       .confirm = appoint,
                       .yes = lang(texts::confirm),
                       .no = lang(texts::cancel)});
}
