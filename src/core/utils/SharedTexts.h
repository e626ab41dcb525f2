#pragma once
// Texts that many features use, by their numbers in the text table: refuse(texts::noGold). Two numbers may have the same
// text, but one of them may be changed later.

namespace texts {

constexpr int activityNotOpen = 71659;       // 活动尚未开启
constexpr int hint = 70553;                  // 提示
constexpr int notice = 69516;                // 提示
constexpr int functionNotOpen = 10936;       // 该功能尚未开启
constexpr int functionNotOpenYet = 70549;    // 该功能暂未开放
constexpr int functionClosedForNow = 21012;  // 该功能暂时关闭，请稍后再试
constexpr int confirm = 12453;               // 确定
constexpr int yes = 70547;                   // 确定
constexpr int ok = 70548;                    // 确定
constexpr int cancel = 12454;                // 取消
constexpr int no = 70554;                    // 取消
constexpr int cannotGoFromHere = 803;        // 此处无法传送，请先回到野外或主城
constexpr int rules = 12514;                 // 规则说明
constexpr int notWhileEscorting = 12971;     // 护送途中无法进行此操作
constexpr int noGold = 901;                  // 元宝不足
constexpr int tooLittleGold = 12426;         // 元宝不足
constexpr int cannotClaimYet = 13313;        // 尚未满足领取条件
constexpr int level = 12372;                 // {0}级
constexpr int none = 70721;                  // 无
constexpr int nobody = 13729;                // 无
constexpr int congratulations = 242;         // 恭喜获得
constexpr int ownRank = 70172;               // 我的排名
constexpr int go = 100544;                   // 前往
constexpr int levelTooLow = 21022;           // 等级不足
constexpr int levelNotEnough = 12503;        // 等级不足
constexpr int unranked = 12480;              // 未上榜
constexpr int claim = 71304;                 // 领取
constexpr int seconds = 71205;               // {0}秒
constexpr int noMaterial = 10260;            // 材料不足
constexpr int activityOver = 82113;          // 活动已结束
constexpr int limited = 602;                 // 限时
constexpr int opensAtLevel = 100601;         // {0} 级开启
constexpr int stoppedByPayment = 50101049;   // 元宝到账，自动操作已停下
constexpr int closesIn = 69925;              // {0} 秒后自动关闭

}
