// Any bytes: as a stored file, as the contents of one, and as the damage to one.
#include "packages/FileManagement/EncryptedFileSystem.h"

#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    static const EncryptedFileSystem files("", "a pass phrase");
    std::string_view bytes(data, size);
    (void)files.Decrypt(bytes, "file");

    std::string stored = files.Encrypt(bytes, DateTime{638000000000000000});
    if (files.Decrypt(stored, "file") != bytes) std::abort();
    for (std::size_t i = 0; i < size; ++i) stored[(i * 31 + size) % stored.size()] ^= data[i];
    std::string damaged = files.Decrypt(stored, "file");
    if (!damaged.empty() && damaged != bytes) std::abort();
    return 0;
}
