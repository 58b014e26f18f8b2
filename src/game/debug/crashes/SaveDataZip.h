#pragma once
// A ZIP archive of the player's folder, without downloaded content and without the login record, which holds secrets.
// Throws when a file can't be read.  It may be called from any thread.
std::string ZipSaveData(const std::string& playerFolder);
