/*
 * Looks up the fixed text that describes the layout of a record stored without its shape. Brackets
 * enclose a record's fields, each written as name, colon and type and closed by a comma; n is a
 * number, s a string, and an asterisk a list of what follows. A map appears as a list of records
 * with key and value, as the counts of Tallies show. The table is constant and keyed by the full
 * type name, so firstShape() needs no set-up and can be called even while other static objects are
 * being built.
 */
#include "server/Saved.h"

#include <algorithm>

namespace server {

// The first versions didn't save a record's shape. These are the shapes of their records that contain other records.
// They never change.
static constexpr std::pair<std::string_view, std::string_view> firstShapes[] = {
    {"server::Achievements", "(reached:*(achieveId:n,status:n,),)"},
    {"server::AdvanceStars", "(best:*(dupId:n,stars:n,),)"},
    {"server::ArenaRecord", "(log:*(isAttack:n,isWin:n,change:n,time:n,avatar:n,name:s,),)"},
    {"server::AtlasRecord", "(cards:*(key:n,value:(level:n,copies:n,),),)"},
    {"server::AttemptsToday", "(byFunction:*(key:n,value:(used:n,bought:n,given:n,),),)"},
    {"server::BossDeaths", "(list:*(boss:n,until:n,killer:s,),)"},
    {"server::Buffs", "(list:*(buffId:n,attackerId:n,activeTime:n,valueList:*(type:n,value:n,valueType:n,),),)"},
    {"server::CampTasks",
     "(byFaction:*(key:n,value:*(id:n,index:n,type:n,progress:n,maxprogress:n,time:(seconds:n,),refreshtime:(seconds:n,"
     "),state:n,getstate:n,),),)"},
    {"server::City",
     "(castellan:(id:n,appointTime:n,),general:(id:n,appointTime:n,),adviser:(id:n,appointTime:n,),calls:*(id:n,from:n,"
     "to:n,type:n,),)"},
    {"server::Containers",
     "(units:*(key:n,value:*(itemId:n,itemTId:n,pos:n,cnt:n,isBind:n,expTime:n,strength:n,step:n,stone:*n,power:n,"
     "refine:*(refineType:n,refineCnt:n,),refinePower:n,exp:n,refinement_lv:n,refinement_exp:n,rune:*(key:n,value:n,"
     "maxvalue:n,good:n,skill:*n,),),),)"},
    {"server::DailyTasks",
     "(runs:*(key:n,value:(level:n,finishedCycles:n,paidCycles:n,num:n,autoTime:n,isLeftOver:n,),),)"},
    {"server::Digging", "(offers:*(mineTId:n,playerId:n,produceTime:n,),)"},
    {"server::DupAwardsOwed", "(list:*(itemTId:n,cnt:n,step:n,strength:n,validTime:n,),)"},
    {"server::ExpWaves", "(waves:(today:n,best:n,gifts:*n,),)"},
    {"server::ExplorationRecord", "(awards:*(Tid:n,num:n,),)"},
    {"server::FeastBookings", "(list:*(start:n,feastType:n,host:n,announces:n,invites:n,),)"},
    {"server::Feedback", "(latest:*(type:n,content:s,),)"},
    {"server::FestivalRecord",
     "(pyramid:(draws:n,free:n,boxes:*n,unpaid:*n,unpaidGold:n,),wheel:(draws:n,free:n,boxes:*n,unpaid:*n,unpaidGold:n,"
     "),eggs:(draws:n,free:n,boxes:*n,unpaid:*n,unpaidGold:n,),digging:(draws:n,free:n,boxes:*n,unpaid:*n,unpaidGold:n,"
     "),laid:*(prize:n,isOpened:n,),)"},
    {"server::FestivalWorld", "(records:*(key:n,value:*(name:s,time:n,rewardList:*(itemId:n,cnt:n,),),),)"},
    {"server::Friends", "(friendships:*(id:n,intimacy:n,),)"},
    {"server::GrabbedPackets", "(log:*(redid:n,name:s,redtype:n,allmoney:n,money:n,),)"},
    {"server::GrowthLines",
     "(lines:*(key:n,value:(step:n,figure:n,lucky:n,clearedAt:n,aptitudePills:n,growthPills:n,),),)"},
    {"server::GuildBeasts",
     "(list:*(guild:n,day:n,kind:n,exp:n,normalCalled:n,superCalled:n,atHome:n,leavesAt:n,lastCaller:s,),"
     "wounds:*(key:n,value:(by:*(id:n,hurt:n,),lost:n,shield:n,shieldMax:n,),),)"},
    {"server::GuildHunts", "(kills:*(guild:n,time:n,),)"},
    {"server::GuildWaves", "(waves:(today:n,best:n,gifts:*n,),owed:(today:n,best:n,gifts:*n,),)"},
    {"server::Guilds",
     "(list:*(id:n,name:s,bulletin:s,level:n,funds:n,reputation:n,acceptsAll:n,members:*(id:n,position:n,joinedAt:n,"
     "contribution:n,today:n,awaySince:n,),applications:*(id:n,time:n,),impeachment:(senderId:n,endTime:n,"
     "needPlayerNum:n,list:*n,),pot:(donated:n,quests:n,feedings:n,isSent:n,),day:n,kicksToday:n,),)"},
    {"server::HangUp", "(rewards:*(itemId:n,cnt:n,),)"},
    {"server::LastDeath", "(told:(killerName:s,deathType:n,fightDiff:n,extra:n,boss1:n,boss2:n,boss3:n,),)"},
    {"server::LastTowerLog", "(list:*(playerId:n,playerName:s,killNum:n,doubleHitNum:n,score:n,),)"},
    {"server::LastWar", "(ranks:*(guildName:s,score:n,),)"},
    {"server::LotteryWorld", "(logs:*(name:s,itemId:n,num:n,),)"},
    {"server::Mailbox",
     "(mails:*(id:n,title:s,content:s,time:n,awardList:*(itemTId:n,cnt:n,step:n,strength:n,validTime:n,),state:n,),)"},
    {"server::MarketStalls",
     "(offers:*(saleId:n,ownerId:n,unit:(itemId:n,itemTId:n,pos:n,cnt:n,isBind:n,expTime:n,strength:n,step:n,stone:*n,"
     "power:n,refine:*(refineType:n,refineCnt:n,),refinePower:n,exp:n,refinement_lv:n,refinement_exp:n,rune:*(key:n,"
     "value:n,maxvalue:n,good:n,skill:*n,),),totalPrice:n,fee:n,endTime:n,),)"},
    {"server::MazeSlot", "(results:*(id:n,seconds:n,),)"},
    {"server::Mines",
     "(list:*(owner:n,guild:n,kind:n,producedAt:n,state:n,fadesAt:n,arrivesAt:n,carrier:n,isOwnerPaid:n,"
     "isCarrierPaid:n,),calls:*(owner:n,producedAt:n,mateComesAt:n,),)"},
    {"server::Online", "(over:*(seconds:n,since:n,taken:*n,),)"},
    {"server::Orders", "(byId:*(key:s,value:(player:n,item:s,delivered:n,),),)"},
    {"server::PlaceInWar",
     "(result:(winner:n,first:s,roomID:n,goods:*(goodsID:n,count:n,),tiers:n,score:n,guildScore:n,rank:n,),"
     "war:(guildName:s,roleName:s,ranks:*(guildName:s,score:n,),),)"},
    {"server::RedPackets",
     "(list:*(offer:(id:n,itype:n,sendplayerid:n,playername:s,playeravatar:n,money:n,num:n,),time:n,moneyLeft:n,"
     "guild:n,only:*n,takers:*n,shares:*(name:s,money:n,),),)"},
    {"server::Skills", "(list:*(skillId:n,cd:n,skillLevel:n,skillExp:n,),)"},
    {"server::StoredMessages",
     "(list:*(words:(content:s,contentType:n,voiceTime:n,voiceId:s,),sender:(id:n,name:s,career:n,lv:n,guildId:n,"
     "guildName:s,sex:n,headIcon:n,vipLv:n,serverID:n,platVip:n,platServerId:n,campId:n,),targetId:n,utfTime:n,),)"},
    {"server::Tallies",
     "(counts:*(key:n,value:*(key:n,value:(amounts:(today:n,yesterday:n,week:n,lastWeek:n,ever:n,best:n,),"
     "times:(today:n,yesterday:n,week:n,lastWeek:n,ever:n,best:n,),),),),)"},
    {"server::Tasks", "(accepted:*(key:n,value:(num:n,isFinish:n,),),)"},
    {"server::Titles", "(owned:*(titleId:n,endTime:n,),wornBefore:(ids:*n,),)"},
    {"server::Wardrobe", "(owned:*(dressId:n,endTime:n,level:n,maxlevel:n,),wornBefore:(ids:*n,),)"},
    {"server::WornRunes", "(slots:*(id:n,pos:n,bind:n,att:*(key:n,value:n,maxvalue:n,good:n,skill:*n,),),)"},
};

// The entries describe stored data, not the present structs, so an entry stays as it is when its
// struct changes. AttemptsToday shows the difference: its third count is called `given` here but
// `kept` in Deeds.cpp, and the map `free` is absent. Likewise the entry for Tallies names
// `counts`, but not the plain numbers `day` and `week`. As an example, "server::Online" gives
// "(over:*(seconds:n,since:n,taken:*n,),)": a list named `over`, whose records each hold two
// numbers and a list of numbers.
std::string_view firstShape(std::string_view type) {
    // The name must match in full, namespace included: "server::Tallies" is found, "Tallies" is
    // not. Renaming a listed struct therefore cuts it off from its entry, unless the caller goes
    // on asking by the old name. The last argument makes findIn() compare the first half of each
    // pair, while the result points to the whole pair.
    auto* found = findIn(firstShapes, type, &std::pair<std::string_view, std::string_view>::first);
    // An empty view means that the table has no entry, as for "server::Deliveries". No entry has
    // an empty shape, so the two cases can't be confused. The caller owns nothing: the view refers
    // to a string literal, which lasts as long as the program.
    return found ? found->second : std::string_view();
}

}
