// The project's own sources, for tests of rules that all of them follow.
#pragma once
#include <filesystem>
#include <string>

#include "Folders.h"
#include "base/Files.h"

// visit("features/shop/Shop.h", text)
template <class F>
void ForEachSource(F visit) {
    const std::filesystem::path sources = std::filesystem::path(SOURCE_DIR) / "src";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
        const auto kind = entry.path().extension();
        if (kind == ".h" || kind == ".cpp")
            visit(std::filesystem::relative(entry.path(), sources).generic_string(), *ReadTextFile(entry.path()));
    }
}
