/*
 * Takes down bare return addresses when a stack is captured, and looks up names only when its text
 * is wanted. Symbols then reads the symbol table from the running executable, nameAt() finds the
 * function around each address, shortened() trims its name, and onlyPassesOn() leaves out mere
 * wrappers. Where the needed headers are absent, the stack and its text are empty.
 */
#include "platform/base/CallStack.h"

#if __has_include(<execinfo.h>) && __has_include(<link.h>)

#include <cxxabi.h>
#include <execinfo.h>
#include <fstream>
#include <link.h>

namespace {

constexpr int maxDepth = 64, maxLines = 12;

// The program's own symbol table. The dynamic linker's table lacks static functions, which most handlers are.
class Symbols {
public:
    Symbols() {
        auto head = read<ElfW(Ehdr)>(0, sizeof(ElfW(Ehdr)));
        if (head.empty()) return;
        auto sections = read<ElfW(Shdr)>(head[0].e_shoff, head[0].e_shnum * sizeof(ElfW(Shdr)));
        for (const auto& section : sections) {
            // The sh_link of a symbol table is the index of the section with its names. A stripped
            // program has no such table; functions_ then stays empty, and so does the text.
            if (section.sh_type != SHT_SYMTAB || section.sh_link >= sections.size()) continue;
            functions_ = read<ElfW(Sym)>(section.sh_offset, section.sh_size);
            namesAt_ = sections[section.sh_link].sh_offset;
        }
        std::erase_if(functions_, [](const auto& symbol) { return ELF64_ST_TYPE(symbol.st_info) != STT_FUNC; });
        dl_iterate_phdr([](dl_phdr_info* program, std::size_t, void* start) {  // the first is the program itself
            *static_cast<std::uintptr_t*>(start) = program->dlpi_addr;
            return 1;
        }, &loadAddress_);
    }

    std::string nameAt(void* returnTo) {
        // A return address follows its call and may already belong to the next function, so one
        // byte is taken off. Symbol values do not include the load address.
        std::uintptr_t call = reinterpret_cast<std::uintptr_t>(returnTo) - 1 - loadAddress_;
        std::string name;
        for (const auto& function : functions_) {
            // Unsigned, so an address before the function wraps to a huge number, and one
            // comparison checks both ends.
            if (call - function.st_value >= function.st_size) continue;
            std::getline(file_.seekg(std::streamoff(namesAt_ + function.st_name)), name, '\0');
            break;
        }
        if (char* readable = abi::__cxa_demangle(name.c_str(), nullptr, nullptr, nullptr)) {
            name = readable;
            std::free(readable);
        }
        return name;
    }

private:
    template <class T> std::vector<T> read(std::size_t at, std::size_t bytes) {
        std::vector<T> items(bytes / sizeof(T));
        file_.seekg(std::streamoff(at));
        file_.read(reinterpret_cast<char*>(items.data()), std::streamsize(items.size() * sizeof(T)));
        // A short read gives nothing rather than half a table.
        return file_ ? items : std::vector<T>();
    }

    std::ifstream file_{"/proc/self/exe", std::ios::binary};
    std::vector<ElfW(Sym)> functions_;
    std::size_t namesAt_ = 0;
    std::uintptr_t loadAddress_ = 0;
};

// "void Network::handle<SC_X>(void (*)(SC_X const&))::{lambda()#1}::operator()() const" gives "Network::handle".
std::string shortened(std::string name) {
    constexpr std::string_view unnamed = "(anonymous namespace)::";
    // Must come before the brackets are dropped: "a::(anonymous namespace)::f" would turn into
    // "a::::f" and be cut to "a".
    for (std::size_t at; (at = name.find(unnamed)) != name.npos;) name.erase(at, unnamed.size());
    std::string bare;
    int depth = 0;
    for (char letter : name) {
        if (letter == '<' || letter == '(' || letter == '{' || letter == '[') ++depth;
        if (depth == 0) bare += letter;
        if (letter == '>' || letter == ')' || letter == '}' || letter == ']') --depth;
    }
    // Four colons remain where a bracketed part stood between two names. The example above is
    // "void Network::handle::::operator const" by now, and loses everything from there on.
    bare.resize(std::min(bare.size(), bare.find("::::")));
    bare.erase(bare.find_last_not_of(' ') + 1);
    if (bare.ends_with(" const")) bare.resize(bare.rfind(' '));
    bare.erase(0, bare.rfind(' ') + 1);
    bare.erase(0, bare.find_first_not_of(':'));
    return bare;
}

bool onlyPassesOn(std::string_view name) {
    for (const char* start : {"std::", "Call::", "guarded", "require", "operator", "_"}) {
        if (name.starts_with(start)) return true;
    }
    return name.empty();
}

}

// Drops its own call from the stack, so it must not be inlined.
[[gnu::noinline]] CallStack CallStack::here() {
    void* returns[maxDepth];
    int count = backtrace(returns, maxDepth);
    CallStack stack;
    // The first two entries lie in here() and in its direct caller. A shorter stack simply becomes
    // empty.
    stack.returnAddresses_.assign(returns + std::min(count, 2), returns + count);
    return stack;
}

std::string CallStack::text() const {
    // Each thread reads the table once, at its first text(), and has a file stream of its own.
    thread_local Symbols symbols;
    std::string text, before;
    int lines = 0;
    for (void* returnTo : returnAddresses_) {
        std::string name = shortened(symbols.nameAt(returnTo));
        // A function and a lambda inside it shorten to the same name and share one line, even with
        // skipped wrappers between them.
        if (onlyPassesOn(name) || name == before) continue;
        text += "    " + name + "\n";
        before = std::move(name);
        if (++lines == maxLines) break;
    }
    return text;
}

#else

CallStack CallStack::here() { return {}; }
std::string CallStack::text() const { return {}; }

#endif
