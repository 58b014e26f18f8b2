#pragma once
class EncryptedFileSystem;

// A ZIP archive of the player's folder, decrypted, without downloaded content and without the login record, which holds
// secrets.  `./play --save` opens it.  Throws when a file can't be read.  It may be called from any thread.
std::string ZipSaveData(const EncryptedFileSystem& playerFolder);
