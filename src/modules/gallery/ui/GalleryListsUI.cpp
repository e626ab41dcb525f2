/*
 * Lists the tabs of the window, each with its page, and makes up the player names for the samples.
 */
#include "modules/gallery/ui/GalleryListsUI.h"

std::vector<TabCnf> GalleryListsUI::getTabList() {
    return {{.pageName = "rank", .tabName = "万人榜", .page = galleryRankPage()},
            {.pageName = "awards", .tabName = "奖励", .page = galleryAwardPage()},
            {.pageName = "groups", .tabName = "图鉴", .page = galleryGroupPage()},
            {.pageName = "pager", .tabName = "游记", .page = galleryPagerPage()},
            {.pageName = "scroll", .tabName = "山河", .page = galleryScrollPage()},
            {.pageName = "chat", .tabName = "聊天", .page = galleryChatPage()},
            {.pageName = "layers", .tabName = "层叠", .page = galleryLayerPage()}};
}

// Two remainders with different steps pair the names, so they repeat only after 11 * 13 = 143
// numbers. Number 1 takes family 1 and own name 5, "叶听雨". The number must not be negative.
std::string sampleName(int number) {
    static constexpr const char* family[] = {"慕容", "叶", "上官", "萧", "欧阳", "楚",
                                             "令狐", "沈", "南宫", "苏", "独孤"};
    static constexpr const char* own[] = {"无忌", "如烟", "长风", "凝霜", "惊鸿", "听雨", "凌霄",
                                          "晚晴", "剑心", "映雪", "问天", "素心", "沧海"};
    return std::string(family[std::size_t(number) % std::size(family)]) + own[std::size_t(number) * 5 % std::size(own)];
}
