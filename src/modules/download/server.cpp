// The award for the extension packs, once per character. The server can't check what the device has fetched.

#include "protocol/DownloadProtocol.h"
#include "server/Awards.h"

namespace server {

struct PackageAward {
    bool taken = false;
    RECORD(taken)
};

static void sendPackageState(Player& player) { player.send(SC_GET_PACKAGE_STATE{player.get<PackageAward>().taken}); }

static void onCSGetPackageAward(Player& player, const CS_GET_PACKAGE_AWARD&) {
    if (!player.get<PackageAward>().taken) {
        player.get<PackageAward>().taken = true;
        grant(player, awardsOf(player.game, DOWNLOAD_AWARD_ID), BagSource::OTHER);
    }
    sendPackageState(player);
}

static const Feature download("download", [](Game& game) {
    game.onEnter(sendPackageState);
    game.on(onCSGetPackageAward);
});

}
