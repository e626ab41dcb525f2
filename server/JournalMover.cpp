#include "server/JournalMover.h"

#include <chrono>
#include <filesystem>
#include <sqlite3.h>

namespace server {

// A failure is ignored: the next call tries again, and SQLite itself moves a journal that has grown too long.
static void moveIntoFile(const std::string& database) {
    std::error_code ignored;
    // A missing index (-shm) means that the server uses the database exclusively, as it does on a full disk.
    if (!std::filesystem::exists(database + "-shm", ignored)) return;
    sqlite3* connection = nullptr;
    if (sqlite3_open_v2(database.c_str(), &connection, SQLITE_OPEN_READWRITE, nullptr) == SQLITE_OK)
        sqlite3_exec(connection, "pragma wal_checkpoint(passive)", nullptr, nullptr, nullptr);
    sqlite3_close(connection);
}

JournalMover::JournalMover(const std::string& database, double secondsBetween)
    : thread_([this, database, pause = std::chrono::duration<double>(secondsBetween)] {
          std::unique_lock held(lock_);
          while (!wake_.wait_for(held, pause, [this] { return isEnding_; })) {
              held.unlock();
              moveIntoFile(database);
              held.lock();
          }
      }) {}

JournalMover::~JournalMover() {
    {
        std::lock_guard held(lock_);
        isEnding_ = true;
    }
    wake_.notify_one();
    thread_.join();
}

}
