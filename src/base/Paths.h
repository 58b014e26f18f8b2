#pragma once
#include <filesystem>
#include <optional>
#include <string>

// The one check for a path that may come from outside and is to be joined to a folder.  Gives it in its shortest form,
// with "/" for each backslash.  Nothing for one that is absolute, climbs out by "..", holds a zero byte or names the
// folder itself.
std::optional<std::filesystem::path> SafeRelativePath(std::string path);
