#pragma once
// The client's own database: a file in a folder, and tables that grow columns as the code asks for more.

#include "platform/zr/Sqlite.h"

class ZRDB : public zr::Sqlite {
public:
    struct Column {
        std::string name, type, constraint;
    };

    static ZRDB& instance();  // the running client's; closed at first

    bool open(const std::string& fileName, const std::string& folder);  // false: it can't be opened
    const std::string& dbName() const { return dbName_; }               // of the last file opened, with its folder

    std::int64_t replace(const std::string& table, const Row& row) {
        constexpr bool replaces = true;
        return insert(table, row, replaces);
    }

    // creates the table, or its missing columns
    void checkTb(const std::string& table, const std::vector<Column>& columns);
    Rows showTb(const std::string& table);  // a row for each column, with its "name" ...
    void createTb(const std::string& table, const std::vector<Column>& columns);
    void addColumn(const std::string& table, const Column& column);

private:
    std::string dbName_;
};
