#pragma once
// The data tables that the running client has read so far, each on its first use. What is wrong in a table is reported
// once, cell by cell; the client goes on with the rest and with a row's defaults.

#include "core/Current.h"

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <vector>

class TableSource;  // core/utils/TableLoader.h

// A kind of table, described before main(); the tables themselves belong to the running client.
class TableKind {
public:
    using Load = std::shared_ptr<const void> (*)(TableSource&, const std::string& name);
    TableKind(const char* name, bool family, const char* fields, Load load)
        : name(name), family(family), fields(fields), load(load), place(count++), next(first) {
        first = this;
    }

    const char* const name;
    const bool family;
    const char* const fields;
    const Load load;
    const std::size_t place;
    const TableKind* const next;

    inline static constinit const TableKind* first = nullptr;
    inline static constinit std::size_t count = 0;
};

class Tables : public Current<Tables> {
public:
    std::function<std::string(const std::string& path)> read;  // a file of the content; throws when there is none

    const void* get(const TableKind&);
    const void* get(const TableKind&, const std::string& name);  // one of several tables of the same shape
    void loadAll();                                              // so that a check finds whatever is wrong
    void missingText(int id);                                    // reported once

private:
    using Loaded = std::shared_ptr<const void>;
    Loaded load(const TableKind&, const std::string& name);

    std::vector<Loaded> tables_;              // by the kind's place
    std::map<std::string, Loaded> families_;  // "<kind>/<name>"
    std::set<int> missingTexts_;
};

inline Tables& tables() { return Tables::current(); }
