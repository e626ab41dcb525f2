/*
 * Lets a new player choose a sex and a name, and sends both to the server. The two choices share
 * the same code through choices_, and selectSex switches between them and starts the figure's drop
 * and the unrolling text. defaultName_ holds the last suggested name while the player hasn't
 * edited it; comparing it with the edit box tells whether a change of sex may replace the name.
 * onHide keeps the input as a Draft, which onShow restores for the same account and server.
 */
#include "modules/login/ui/CreatePlayerUI.h"

#include "core/Client.h"
#include "core/game/RandomName.h"
#include "core/ui/Helpers.h"
#include "core/utils/Lang.h"
#include "modules/login/LoadingLogic.h"
#include "modules/login/Login.h"
#include "modules/login/ui/Backdrop.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/master/Portrait.h"
#include "modules/public/Public.h"
#include "modules/public/SensitiveFilter.h"
#include "modules/sdk/WebLogic.h"
#include "protocol/LoginProtocol.h"
#include "protocol/Names.h"
#include "protocol/PlayerProtocol.h"

static constexpr int MAX_RANDOM = 2;  // attempts to find an allowed name
static constexpr float CREATE_TXT2_DELAY = 0.5f, CREATE_TXT2_PLAY = 0.5f;
static constexpr float CREATE_TXT3_DELAY = 0.01f, CREATE_TXT3_PLAY = 0.5f;
static constexpr int manNameEffect = 34064, womanNameEffect = 34065, motesEffect = 34067, groundEffect = 34068;
static constexpr float dropSeconds = 0.2f;
static constexpr Vec2 figurePlace{470, 112}, ledgePlace{-330, -64};  // from the layout's lower left corner
static constexpr Color notChosen{176, 170, 186};

void CreatePlayerUI::build() {
    constexpr int textStart = 130503, textTypeName = 67007;
    // The remaining parts are added later: nameLight in the loop below, the figure in addFigures.
    choices_[0] = {SEX_MAN, manLight.get(), manFace.get(), man.get(), man2.get(), man3.get()};
    choices_[1] = {SEX_WOMAN, womanLight.get(), womanFace.get(), woman.get(), woman2.get(), woman3.get()};
    showPicture(*diceFace, "ui/login/dice.png");
    for (Choice& choice : choices_) {
        showPortrait(*choice.face, choice.sex);
        // Centred on the written name and drawn behind it.
        choice.nameLight =
            addLoopingEffect(*choice.words, "nameLight", choice.sex == SEX_MAN ? manNameEffect : womanNameEffect,
                             choice.words->getChild("name")->getBoundingBox().centre(), -1);
        for (Progress* line : {choice.first, choice.second}) {
            line->setBarChangeRate({0, 1});
            line->setMidpoint({0, 1});  // the line appears from the top down
        }
    }
    starttxt->setString(lang(textStart));
    name_ = commonUI().createEditBox(*playerName, longestPlayerName, [this] { nameChanged(); });
    name_->setHorizontalAlignment(engine::HAlign::centre);
    name_->setPlaceHolder(lang(textTypeName));
    btnDice->adjustTouchBox(20);
    btnStart->setAnchorPointInplace(0.5f, 0.5f);
    btnStart->setButtonPressEffectType(PressEffect::smaller);

    btnClose->onClick = [] { Login::backLogin(); };
    btnMan->onClick = [this] { selectSex(SEX_MAN); };
    btnWoman->onClick = [this] { selectSex(SEX_WOMAN); };
    btnDice->onClick = [this] { randomName(); };
    btnStart->onClick = [this] { createPlayer(); };
}

void CreatePlayerUI::initLayout() {
    Panel::initLayout();
    right->anchorToRight();
    btnClose->anchorToLeftTop();
    heading->anchorToLeftTop();
    btnMan->anchorToLeft();
    btnWoman->anchorToLeft();
    constexpr const char* landFile = "ui/login/CreatePlayerUIBg1.jpg";
    Ref<engine::Texture> atOnce = textures().loadNow(landFile);  // otherwise the first frames would be black
    Ref<Image> land = createBackdrop("bg", landFile);
    land->setFlipX(true);  // so that the sun is behind the figure, not behind text
    addChild(land, -30);
    addFigures();
}

// The figures stand on a ledge at the window's lower edge.
void CreatePlayerUI::addFigures() {
    // Limits the ground to 64, so that the ledge's y doesn't rise above 0 in a tall window. With
    // origin.y = 100 the ground is 64, the ledge is at 0, and the chart moves by -36 to follow it.
    Vec2 origin = layoutOrigin(*this), ground{origin.x, std::min(origin.y, -ledgePlace.y)};
    Ref<Image> ledge = Image::createWithFile("ledge", "ui/login/CreatePlayerUIBg2.png");
    ledge->setPosition(ground + ledgePlace);
    addChild(ledge, -20);
    feet_ = ground + figurePlace;
    chart->setPositionDelta(0, ground.y - origin.y);
    // Between the land at -30 and the ledge at -20; the figures stand in front at -10.
    chart->setZOrder(-25);
    for (Choice& choice : choices_) {
        bool isMan = choice.sex == SEX_MAN;
        choice.figure = addFigure(*this, isMan ? "skeletonNode2" : "skeletonNode1", isMan ? manSkeleton : womanSkeleton,
                                  feet_, -10);
        // Hidden until selectSex shows the chosen one.
        choice.figure->setVisible(false);
        addLoopingEffect(*choice.figure, "motes", motesEffect, {0, 0}, 1)->setScale(1.6f);
        addLoopingEffect(*choice.figure, "ground", groundEffect, {0, 0}, -1)->setScaleY(0.5f);
    }
}

namespace {

// The player's input, restored when he returns.
struct Draft {
    // A draft counts only for the account and the server it was made with.
    std::string account, name;
    // A sex of -1 means that nothing has been kept yet.
    int serverId = 0, sex = -1;
    bool isNameRandom = false;
};

}

void CreatePlayerUI::onHide() {
    const std::string name = name_->getText();
    kept<Draft>() = {master().login().account, name, master().login().serverId, sex_, name == defaultName_};
    gameResLoader().clearSkeletonResList();
}

void CreatePlayerUI::onShow() {
    defaultName_.clear();
    // No sex is chosen yet, so selectSex doesn't return early and plays the entrance even for the
    // same sex as last time.
    sex_ = -1;
    const Draft& draft = kept<Draft>();
    const LoginState& login = master().login();
    const bool isBack = draft.sex != -1 && draft.account == login.account && draft.serverId == login.serverId;
    // Comes before the name: randomName depends on sex_, and selectSex may itself fill in a random
    // name, which the draft then has to overwrite.
    selectSex(isBack ? draft.sex : dice().between(0, 1) ? SEX_MAN : SEX_WOMAN);
    if (!isBack || draft.name.empty()) randomName();
    else if (draft.isNameRandom) name_->suggest(defaultName_ = draft.name);
    else name_->setText(draft.name);
    webLogic().uploadLoginStep(LOGIN_STEP_ENTER_CREATE);
}

void CreatePlayerUI::selectSex(int sex) {
    for (Choice& choice : choices_) {
        choice.light->setVisible(choice.sex == sex);
        choice.face->getChild("picture")->setColor(choice.sex == sex ? Color{255, 255, 255} : notChosen);
    }
    // Tapping the chosen sex again restarts neither voice nor animation.
    if (sex_ == sex) return;
    sex_ = sex;
    audioEngineManager().stopEffect(voice_);
    voice_ = audioEngineManager().playEffect(sex == SEX_MAN ? Sound::CRAETE_ROLE_MALE : Sound::CRAETE_ROLE_FEMALE);
    for (Choice& choice : choices_) {
        choice.words->setVisible(choice.sex == sex);
        choice.figure->setVisible(choice.sex == sex);
        if (choice.sex != sex) continue;
        dropIn(choice);
        unroll(choice);
    }
    // True for an untouched suggestion, and also for an emptied box, as nameChanged has cleared
    // defaultName_. A typed name is kept.
    if (name_->getText() == defaultName_) randomName();
}

// Drops the figure from one screen height above its place. Its motes and ground effect are
// children of the figure and would fall with it, so they stay hidden until it has landed.
void CreatePlayerUI::dropIn(Choice& choice) {
    using namespace engine;
    auto showLights = [figure = choice.figure.get()](bool show) {
        figure->eachChild([show](DisplayObject& light) { light.setVisible(show); });
    };
    showLights(false);
    // A drop still running from an earlier choice would move the figure as well.
    choice.figure->stopAllActions();
    choice.figure->setPosition(feet_ + Vec2{0, getContentSize().height});
    choice.figure->runAction(
        sequence(eased(Ease::exponentialOut, moveTo(dropSeconds, feet_)), call([showLights] { showLights(true); })));
}

void CreatePlayerUI::unroll(Choice& choice) {
    using namespace engine;
    FrameAnimation* light = choice.nameLight.get();
    light->setVisible(true);
    light->playAnimation(Loop::no, [light] { light->setVisible(false); });
    Progress *first = choice.first, *second = choice.second;
    for (Progress* line : {first, second}) {
        line->stopAllActions();
        line->setPercent(0);
    }
    // Stops the old schedule too, or a quick change back and forth would start the lines at the
    // wrong time. The first line runs from 0.5 to 1.0 seconds, the second from 1.01 to 1.51.
    choice.words->stopAllActions();
    choice.words->runAction(sequence(
        delay(CREATE_TXT2_DELAY), call([first] { first->progressTo(CREATE_TXT2_PLAY, 100); }),
        delay(CREATE_TXT2_PLAY + CREATE_TXT3_DELAY), call([second] { second->progressTo(CREATE_TXT3_PLAY, 100); })));
}

// If each attempt gives a forbidden name, defaultName_ stays empty and so does the suggestion;
// createPlayer refuses an empty name.
void CreatePlayerUI::randomName() {
    defaultName_.clear();
    for (int i = 0; i < MAX_RANDOM && defaultName_.empty(); ++i) {
        std::string name = getRandomName(sex_);
        if (!sensitiveFilter().hasSensitiveWord(name)) defaultName_ = name;
    }
    name_->suggest(defaultName_);
}

// Names appear in formatted texts, so tags and single angle brackets are removed.
static std::string withoutMarkup(const std::string& text) {
    std::vector<std::size_t> opened;
    std::string left;
    for (char letter : text) {
        if (letter == '<') opened.push_back(left.size());
        else if (letter == '>' && !opened.empty()) {
            left.resize(opened.back());
            opened.pop_back();
        } else if (letter != '>') left += letter;
    }
    return left;
}

void CreatePlayerUI::nameChanged() {
    // An edited name is the player's own, so a change of sex must not replace it.
    defaultName_.clear();
    std::string typed = withoutMarkup(name_->getText());
    // The cleaned text has no angle brackets left, so cleaning it again would change nothing.
    if (typed != name_->getText()) name_->setText(typed);
}

void CreatePlayerUI::createPlayer() {
    constexpr int textNameMissing = 67003, textCannotBeSaid = 43;
    if (waitting().isWaiting("login")) return;  // an earlier tap is already creating the character
    const std::string name = name_->getText();
    // Also true for an empty name, where no character is found either.
    if (name.find_first_not_of(' ') == name.npos) return refuse(textNameMissing);
    if (!isValidName(name) || sensitiveFilter().hasSensitiveWord(name)) return refuse(textCannotBeSaid);
    // Tells the player itself if the name can't be shown.
    if (!Public::isShowableOrSay(name)) return;
    master().attributes().playerName = name;
    master().attributes().sex = sex_;
    // Notes which account the character is for before the request goes out.
    master().login().creatingFor = master().login().accountId;
    network().sendMsg(CS_CREATE_PLAYER{name, sex_});
    Login::waitForServer(ERROR_CODE::ENTER_GAME);
}
