#pragma once
// The XML behind a screen: parsed once and kept by the engine.
#include <pugixml.hpp>

struct ScreenFile {
    std::string name, text;
    pugi::xml_document document;
    std::string error;  // why there is no document

    std::ptrdiff_t Line(std::ptrdiff_t offset) const;
};

std::shared_ptr<ScreenFile> ReadScreenFile(const std::string& path);

// A column with a box for each Ref field of the class, then a button for each operation that none of them calls.
void MakePlaceholder(pugi::xml_node root, const std::string& className);
