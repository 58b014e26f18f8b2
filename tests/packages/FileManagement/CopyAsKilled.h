#pragma once
#include "packages/FileManagement/TemporaryFolder.h"

// The files that a kill would leave now.  The game goes on writing them from other threads: if one is replaced while it
// is copied, the copy begins anew.
inline void CopyAsKilled(const std::string& device, const std::string& copy) {
    for (std::error_code error;;) {
        std::filesystem::remove_all(copy);
        std::filesystem::copy(device, copy, std::filesystem::copy_options::recursive, error);
        if (!error) return;
        if (error != std::errc::no_such_file_or_directory || !std::filesystem::exists(device))
            throw std::filesystem::filesystem_error("cannot copy", device, copy, error);
    }
}
