/*
 * Lets a test open an equipment page, tap and read its controls by paths relative to that page,
 * and change the player's equipped pieces on the server. `open` has to come before `tapOn`, `read`
 * and `shows`, because they put the stored `page` in front of their paths.
 */
#pragma once

#include "modules/bag/BagFixture.h"
#include "modules/equip/Equip.h"
#include "modules/equip/EquipServer.h"
#include "modules/master/Master.h"
#include "protocol/EquipProtocol.h"

struct ForgeGame : ItemGame {
    using ItemGame::ItemGame;
    explicit ForgeGame(const TempFolder& saved) : ItemGame(server::Game::testPlayerLevel, saved.path + "/players.db") {}

    void open(const char* pageName, std::optional<int> chosen = {}) {
        EquipInterface::openEquipUI(pageName, chosen);
        page = std::string("EquipUI/page:") + pageName + "/";
        run(1);
    }
    void tapOn(const std::string& path, double thenWait = 0.3) {
        hand.tap(page + path);
        run(thenWait);
    }
    std::string read(const std::string& path) const { return text(page + path); }
    bool shows(const std::string& path) const { return hand.find(page + path).isVisible(); }
    void choose(int row) {
        hand.tap("EquipUI/page:list/list/tbEquipList/inner/item" + std::to_string(row));
        run(0.3);
    }

    /* Changes a copy of the server's piece and then stores it, so there must be a piece at `pos`.
       The holes are opened after `change` and so go by the new values, such as the strength from
       `setStrength`. */
    void forge(int pos, const Call<void(BagUnit&)>& change) {
        BagUnit piece = *server::unitAt(player, BagType::EQUIP, pos);
        change(piece);
        server::openHoles(piece);
        server::setUnit(player, BagType::EQUIP, piece);
        run(0.1);
    }
    void setStrength(int pos, int strength) {
        forge(pos, [strength](BagUnit& piece) { piece.strength = strength; });
    }
    static const BagUnit& worn(int pos) { return *Bag::getItemByPos(BagType::EQUIP, pos); }

    std::string page;
};
