/*
 * Keeps each table after its first use, in a shelf that several clients can share. Single tables
 * are found by their kind's index, families by a text key.
 */
#include "core/utils/Tables.h"

#include "platform/base/Errors.h"

const void* Tables::get(const TableKind& kind) {
    std::vector<Loaded>& known = shelf->tables;
    // Makes room for all kinds at once, so the reference below stays valid while a table loads.
    if (known.size() <= kind.index) known.resize(TableKind::count);
    Loaded& table = known[kind.index];
    if (!table) table = load(kind, kind.name);
    return table.get();
}

const void* Tables::get(const TableKind& kind, const std::string& name) {
    static thread_local std::string key;  // static, to keep its memory: the world calls this in every frame
    key.assign(kind.name).append("/").append(name);
    Loaded& table = shelf->families[key];
    // If load() throws, the place stays empty and the next call tries again.
    if (!table) table = load(kind, name);
    return table.get();
}

void Tables::loadAll() {
    for (const TableKind* kind = TableKind::first; kind; kind = kind->next) {
        if (!kind->isFamily) guarded("tables", [&] { get(*kind); });
    }
}

void Tables::reportMissingText(int id) {
    if (!missingTexts_.insert(id).second) return;
    guarded("lang", [&] { fail("error!nofound languageId=" + std::to_string(id) + ", in language config"); });
}
