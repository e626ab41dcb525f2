/*
 * Draws one page of a tab as a horizontal strip of cards. updateShow() chooses between rebuild(),
 * which copies the page, sorts it and scrolls to the start, and refresh(), which redraws the
 * entries in their present order. A card whose group changes therefore keeps its place until the
 * next rebuild(). Taps lead to a hunt or an upgrade request; the request alters nothing here, and
 * the strip is redrawn when atlas events arrive.
 */
#include "modules/atlas/ui/AtlasListView.h"

#include "config/MonsterRow.h"
#include "core/dialogs/TipsUI.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/Image.h"
#include "core/ui/Progress.h"
#include "core/ui/RichText.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/view/ModelFrameAnimation.h"
#include "qkgame/view/render/ModelResManager.h"

#include <fmt/format.h>

struct AtlasListView::Entry : Bound {
    Child<Control> self{this, "."}, show{this, "show"}, namecon{this, "namecon"};
    Child<RichText> name{this, "namecon/name"};
    Child<Button> shoe{this, "shoe"}, levelup{this, "levelup"};
    Child<Label> protxt{this, "property/protxt"}, nextprotxt{this, "property/nextprotxt"};
    Child<DisplayObject> nexticon{this, "property/nexticon"};
    Child<Label> leveltxt{this, "progresscon/leveltxt"}, bartxt{this, "progresscon/bartxt"},
        progresstxt{this, "progresscon/progresstxt"};
    Child<Progress> bar{this, "progresscon/bar"};
    Child<Label> btntxt1{this, "levelup/btntxt1"}, btntxt2{this, "levelup/btntxt2"};
    Child<DisplayObject> cmptips{this, "com.cmptips"};
    int monster = 0;
};

static bool isComplete(const AtlasRow& row) { return getCardStateById(row) == ATLAS_INFO_STATE::LEVEL_MAX; }

static bool canBeRaised(const AtlasRow& row) {
    ATLAS_INFO_STATE state = getCardStateById(row);
    bool mayRise = state != ATLAS_INFO_STATE::LEVEL_MAX && state != ATLAS_INFO_STATE::NOT_OPEN;
    // Holding exactly the needed number is enough: with 5 needed, 5 copies pass and 4 don't.
    return mayRise && atlasInfo().getCard(row.id).num >= copiesNeeded(row);
}

void AtlasListView::build() { itemscon->setDirectionHorizontal(); }

void AtlasListView::onShow(int tabId, int page) {
    listen<Event::AtlasUIRefresh>([this](auto&) { updateShow(); });
    listen<Event::AtlasUIUpdateNum>([this](auto&) { refresh(); });  // the hero goes on hunting behind the window
    updateShow(tabId, page);
}

void AtlasListView::updateShow(int tabId, int page) {
    if (tabId != 0) tab_ = tabId;
    if (page != 0) page_ = page;
    // onHide() sets the flag again, so each opening sorts and scrolls anew. While it is set,
    // isUpListChange() isn't called.
    if (std::exchange(isFirstShow_, false) || atlasInfo().isUpListChange()) rebuild();
    else refresh();
}

// ---- the strip: upgradable cards first, complete ones last

static int orderOf(const AtlasRow& row) {
    bool canRise = contains(atlasInfo().getCanLevelupList(), row.id);
    bool isActive = atlasInfo().getCard(row.id).level > 0;
    if (canRise) return isActive ? 2 : 1;
    if (isComplete(row)) return 5;
    return isActive ? 3 : 4;
}

void AtlasListView::rebuild() {
    constexpr float gapOfBosses = 37, gap = 5;
    const AtlasInfo::Page* page = atlasInfo().getPageData(tab_, page_);
    // Sorting works on a copy, because AtlasUI counts its slots in the page's own order.
    cards_ = page ? *page : AtlasInfo::Page();
    // The group decides first, then the id: a raisable inactive card 9 gives (1, 9) and precedes a
    // raisable active card 3 with (2, 3).
    std::ranges::sort(cards_, {}, [](const AtlasRow* row) { return std::pair(orderOf(*row), row->id); });
    title->setString(cards_.empty() ? "" : shortPlaceNameOf(*cards_.front()));
    itemscon->setItemInterval(tab_ == KuoFu ? gapOfBosses : gap);
    refresh();
    // refresh() must have filled the strip before it can scroll to the first item.
    itemscon->jumpToItemOffsetTop(1);
}

void AtlasListView::refresh() {
    fill(*itemscon, cards_, [this](Entry& entry, const AtlasRow* const& row, int) { showEntry(entry, *row); },
         {.jumpToTop = false});
}

void AtlasListView::showMonster(Entry& entry, const AtlasRow& row) {
    // The figure is rebuilt only for another monster, so a mere change of counts doesn't restart
    // its animation.
    if (entry.monster != row.model_id) {
        entry.monster = row.model_id;
        int modelId = conf::monster().at(row.model_id).cid;
        float scale = float(row.scale) / 10000;
        entry.show->removeAllChildren();
        auto figure = create<ModelFrameAnimation>("monster", modelId);
        figure->setScale(scale);
        // The model's offset shrinks with the figure, but offset_y doesn't: at scale 0.5, an
        // offset of 40 counts as 20 and an offset_y of 10 stays 10.
        figure->setPosition(entry.show->bottomInner() + ModelResManager::getOffset(modelId) * scale +
                            Vec2{0, float(row.offset_y)});
        figure->playAnimation(BattleDefine::MODEL_RES_ACTION_STAND, BattleDefine::DIRECTION_DOWN, Loop::yes);
        entry.show->addChild(figure);
    }
}

static std::string attributeLine(const AtlasCard& card) {
    // Only the first attribute is shown. A card without a current one borrows the name from its
    // next level, with +0.
    if (!card.curPro.empty())
        return fmt::format("{} +{}", AtlasDefine::attributeName(card.curPro[0].type), card.curPro[0].value);
    return card.nextPro.empty() ? "" : AtlasDefine::attributeName(card.nextPro[0].type) + " +0";
}

static std::string underlined(Color color, const std::string& text) {
    // Escaping keeps characters of the name from being read as markup.
    return fmt::format("<font u='1' color='{}'>{}</font>", Color::parseC3bToColorStr(color), escapeMarkup(text));
}

void AtlasListView::showEntry(Entry& entry, const AtlasRow& row) {
    constexpr int textLevel = 46041, textTooFewCopies = 46040, textProgress = 130021, textOpensAtLevel = 71024;
    constexpr int textActivate = 100070, textRaise = 70515;
    constexpr Color grey{200, 200, 200}, green{0, 255, 0};
    constexpr float gap = 5;
    const AtlasCard& card = atlasInfo().getCard(row.id);
    bool isActive = card.level > 0, canRise = canBeRaised(row), complete = isComplete(row);

    showMonster(entry, row);
    std::string name = conf::monster().at(row.model_id).name;
    entry.name->setString(underlined(isActive ? green : grey, name));
    // Both handlers refer to the row itself, not to its pointer in cards_, so sorting doesn't
    // disturb them. The row must outlive the entry.
    onTap(*entry.namecon, [this, &row] { goToMonster(row); });
    entry.shoe->onClick = [this, &row] { goToMonster(row); };

    entry.protxt->setString(attributeLine(card));
    entry.nexticon->setVisible(!card.nextPro.empty());
    entry.nextprotxt->setString(card.nextPro.empty() ? "" : std::to_string(card.nextPro[0].value));
    // The texts must be set before this, since their widths place what follows: protxt at 10 and
    // 80 wide puts the icon at 95, and an icon 20 wide puts nextprotxt at 120.
    entry.nexticon->setPositionX(entry.protxt->getPositionX() + entry.protxt->getContentSize().width + gap);
    entry.nextprotxt->setPositionX(entry.nexticon->getPositionX() + entry.nexticon->getContentSize().width + gap);

    entry.leveltxt->setString(lang(textLevel, card.level));
    entry.progresstxt->setString(lang(textProgress));
    std::int64_t needed = copiesNeeded(row);
    // Zero needed copies would divide by zero, so they count as full. 3 of 4 give 75, and 6 of 4
    // are capped at 100.
    entry.bar->setPercent(complete || needed == 0 ? 100 : std::min(100.0, 100.0 * double(card.num) / double(needed)));
    entry.bartxt->setVisible(!complete);
    entry.bartxt->setString(fmt::format("{}/{}", card.num, needed));

    entry.levelup->setVisible(!complete);
    entry.cmptips->setVisible(complete);
    entry.btntxt1->setVisible(isActive || canRise);
    entry.btntxt1->setString(lang(isActive ? textRaise : textActivate));
    entry.btntxt2->setVisible(!isActive && !canRise);
    entry.levelup->onClick = [id = row.id] { network().sendMsg(CS_ATLAS_UPGRADE{id}); };
    entry.self->shader(isActive ? "" : Shader::SHADER_TYPE_GRAY);
    if (canRise) {
        enable(*entry.levelup);
        entry.levelup->shader();  // the button keeps its colours on a grey card
    } else {
        // The reason is looked up when the callback runs, so it follows the card's state at that
        // moment.
        disable(*entry.levelup, [&row] {
            if (getCardStateById(row) == ATLAS_INFO_STATE::NOT_OPEN) refuse(textOpensAtLevel, row.open_lvl);
            else refuse(textTooFewCopies);
        });
    }
    showBtnEffect(*entry.levelup, effects::goLight, canRise);
}

void AtlasListView::goToMonster(const AtlasRow& row) {
    constexpr int textGoThere = 46043;
    // Cards of KuoFu start the hunt at once; the others ask for confirmation first.
    if (row.type == KuoFu) return void(huntCard(row));
    showTopTips(scope(), {.text = lang(textGoThere), .title = lang(texts::hint), .confirm = [&row] { huntCard(row); }});
}
