/*
 * Announces an activated or upgraded illusion: onShow picks the title and, if the news carries a
 * detail, adds the name picture, the figure and the two power numbers before it calls celebrate.
 * The attribute group follows the same condition, so news without a detail leaves it hidden.
 */
#include "modules/illusion/ui/IllusionActiveOrStepUpResultUI.h"

#include "modules/mount/MountAttributes.h"
#include "modules/mount/ui/LineModel.h"

struct IllusionActiveOrStepUpResultUI::Row : Bound {
    Child<Label> name{this, "attName"}, value{this, "attValue"}, gain{this, "addAttValue"};
    Child<DisplayObject> arrow{this, "arrow"};
};

void IllusionActiveOrStepUpResultUI::onShow(const IllusionNews& news) {
    // The row is bound without a fallback, so news.id has to be a key of the table.
    const IllusionRow& row = conf::illusion_active_cfg().at(news.id);
    ResultShowParams params{.titleNameRes = news.kind == ILLUSION_OPERATE_TYPE_ACTIVATE ? "qk.type.advancedsuccess03"
                                                                                        : "qk.type.advancedsuccess04"};
    if (news.detail) {
        params.modelNameRes = "MountName02-" + std::to_string(row.name_id);
        if (const FigureRow* figure = IllusionInfo::getModelData(row)) {
            params.effect = LineModel::lookOf(MountType(row.type), *figure);
        }
        params.curPower = news.detail->fight;
        params.upPower = news.detail->addFight;
    }
    celebrate(params);
    attrGroup->setVisible(news.detail.has_value());
    if (news.detail) showAttributes(*news.detail);
}

void IllusionActiveOrStepUpResultUI::showAttributes(const IllusionDetail& detail) {
    constexpr std::size_t rows = 5;
    for (std::size_t i = 0; i < rows; ++i) {
        // The skin must hold attr1 to attr5, since the child is dereferenced unchecked. With three
        // attributes, attr4 and attr5 are hidden and skipped before detail.attribute is indexed.
        DisplayObject& node = *attrGroup->getChild("attr" + std::to_string(i + 1));
        node.setVisible(i < detail.attribute.size());
        if (!node.isVisible()) continue;
        const LineAttribute& attribute = detail.attribute[i];
        // Gains are paired with attributes by index. This size test is what allows addAttribute[i]
        // to be read below.
        bool hasGain = i < detail.addAttribute.size() && attribute.value > 0;
        Row& row = rowOf<Row>(node);
        row.name->setString(MountAttributes::getPropertyStrByType(attribute.type));
        row.value->setString(attribute.value);
        row.arrow->setVisible(hasGain);
        row.gain->setVisible(hasGain);
        if (hasGain) row.gain->setString(detail.addAttribute[i].value);
    }
}
