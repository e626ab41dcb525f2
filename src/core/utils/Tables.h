#pragma once
// The data tables of the running client, each read on its first use. Errors in a table are reported once, cell by cell;
// the client goes on with the other values and the row's defaults.

#include "core/Current.h"

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <vector>

class TableSource;  // core/utils/TableLoader.h

// A kind of table, registered before main(). The tables themselves belong to the running client.
class TableKind {
public:
    using Load = std::shared_ptr<const void> (*)(TableSource&, const std::string& name);
    TableKind(const char* name, bool isFamily, const char* fields, Load load)
        : name(name), isFamily(isFamily), fields(fields), load(load), index(count++), next(first) {
        first = this;
    }

    const char* const name;
    const bool isFamily;
    const char* const fields;
    const Load load;
    const std::size_t index;
    const TableKind* const next;

    inline static constinit const TableKind* first = nullptr;
    inline static constinit std::size_t count = 0;
};

class Tables : public Current<Tables> {
public:
    using Loaded = std::shared_ptr<const void>;
    struct Shelf {
        std::vector<Loaded> tables;              // indexed by TableKind::index
        std::map<std::string, Loaded> families;  // "<kind>/<name>"
    };

    std::function<std::string(const std::string& path)> read;  // reads a file of the content; throws if it is missing
    // The tables that have been read. Tests that use the same content share them.
    std::shared_ptr<Shelf> shelf = std::make_shared<Shelf>();

    const void* get(const TableKind&);
    const void* get(const TableKind&, const std::string& name);  // one of several tables with the same columns
    void loadAll();                                              // for a check; only those declared with TABLE
    void reportMissingText(int id);

private:
    Loaded load(const TableKind&, const std::string& name);

    std::set<int> missingTexts_;
};

inline Tables& tables() { return Tables::current(); }
