/*
 * Stores a file as a header and its encrypted contents, and accepts contents on loading only if
 * their hash is the one in the header. Encryption happens in memory, and the unencrypted file
 * system inside does the reading and writing. The second half looks after the device's pass
 * phrase, which lies in two files: when one is missing or damaged, it is written again from the
 * other, and a new phrase is drawn only if neither has one.
 */
#include "EncryptedFileSystem.h"

#include "Cipher.h"
#include "packages/CoreDebugLayer/DebugManager.h"

#include <cstring>
#include <fcntl.h>
#include <unistd.h>

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.FileManagement.EncryptedFileSystem");

namespace {
#pragma pack(push, 1)
// Packed, these are 4 + 8 + 16 = 28 bytes. Otherwise four bytes of filler would come before
// Modified, and stored files could not be read.
struct EncryptedFileHeader {  // as it is stored; little-endian, like every platform of the game
    std::int32_t Version;
    std::int64_t Modified;  // ticks of the wall clock; also the salt of the key
    char Hash[16];          // MD5 of the plain contents
};
#pragma pack(pop)
static_assert(sizeof(EncryptedFileHeader) == 28);

// New files get version 2, while those of version 1 stay readable with their higher count. Any
// other version gives nothing, and Decrypt then returns an empty text.
std::optional<int> IterationsOf(std::int32_t version) {
    if (version == 1) return 1000;
    if (version == 2) return 1;
    return std::nullopt;
}

// The salt is the eight bytes of the number as they lie in memory, so reading needs exactly the
// ticks that were used for writing.
Cipher CipherOf(const std::string& passPhrase, std::int64_t ticks, int iterations) {
    return Cipher(passPhrase, {reinterpret_cast<const char*>(&ticks), sizeof ticks}, iterations);
}

std::string Hash(std::string_view bytes) {
    Md5 md5;
    md5.Add(bytes);
    return md5.Finish();
}
}

EncryptedFileSystem EncryptedFileSystem::Plain(const std::string& baseFolder) {
    EncryptedFileSystem files(baseFolder, "");
    files.isPlain = true;
    return files;
}

std::string EncryptedFileSystem::Encrypt(std::string_view contents, DateTime modified) const {
    if (isPlain) return std::string(contents);
    // The time is stored in the clear because Decrypt needs it to derive the key.
    EncryptedFileHeader header{.Version = 2, .Modified = modified.ticks, .Hash = {}};
    Hash(contents).copy(header.Hash, sizeof header.Hash);
    std::string stored(sizeof header + Cipher::EncryptedSize(contents.size()), 0);
    std::memcpy(stored.data(), &header, sizeof header);
    CipherOf(passPhrase, header.Modified, *IterationsOf(header.Version))
        .Encrypt(contents, stored.data() + sizeof header);
    return stored;
}

std::string EncryptedFileSystem::Decrypt(std::string_view stored, const std::string& path) const {
    if (isPlain) return std::string(stored);
    EncryptedFileHeader header;
    // An empty text stands for a failure here and below, so callers can't tell it from a file that
    // was saved empty.
    if (stored.size() < sizeof header) return {};
    std::memcpy(&header, stored.data(), sizeof header);
    auto iterations = IterationsOf(header.Version);
    if (!iterations) return {};
    // Ticks that are no date, such as -1, don't end the attempt: the key is then derived from the
    // latest date.
    bool isDate = header.Modified >= 0 && header.Modified <= DateTime::latest.ticks;
    auto cipher = CipherOf(passPhrase, isDate ? header.Modified : DateTime::latest.ticks, *iterations);
    auto contents = cipher.Decrypt(stored.substr(sizeof header));
    if (!contents) {
        debug.Error("Exception decrypting file - {}, this may be the result of tampering.", path);
        return {};
    }
    // This decides whether the key and the bytes were right, since the padding alone can fit by
    // chance.
    if (Hash(*contents) != std::string_view(header.Hash, sizeof header.Hash)) return {};
    return std::move(*contents);
}

FileResult<> EncryptedFileSystem::SaveFile(const std::string& path, std::string_view contents) const {
    return fileSystem.SaveFile(path, Encrypt(contents, DateTime::WallClockNow()));
}

FileResult<std::string> EncryptedFileSystem::LoadFile(const std::string& path) const {
    auto stored = fileSystem.LoadFile(path);
    // An error of the disk is passed on as one, whereas a damaged file is a success with empty
    // contents.
    return stored ? Decrypt(*stored, path) : stored;
}

static constexpr std::size_t passPhraseLength = 41;
static constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

static bool IsDrawnPassPhrase(const std::string& text) {
    return text.size() == passPhraseLength && text.find_first_not_of(letters) == std::string::npos;
}

static std::string DrawPassPhrase() {
    std::string phrase = RandomBytes(passPhraseLength);
    // There are 64 letters and 256 is a multiple of 64, so each letter is equally likely. With
    // another number of letters the remainder would favour the first ones.
    for (char& c : phrase) c = letters[(unsigned char)c % letters.size()];
    return phrase;
}

// Nothing for a phrase that is missing or damaged.
static FileResult<std::optional<std::string>> ReadPassPhrase(const std::string& path) {
    auto kept = UnencryptedFileSystem("").LoadFile(path);
    if (kept && IsDrawnPassPhrase(*kept)) return std::move(*kept);
    // Missing or damaged means that a phrase may be written here. Any other error is passed on,
    // because an intact phrase may lie behind it.
    if (kept || kept.error().IsMissing()) return std::nullopt;
    return std::unexpected(kept.error());
}

// What lies there by now is another phrase, or a damaged one: it is set aside.  Returns the phrase that holds.
static FileResult<std::string> WritePassPhrase(const std::string& phrase, const std::string& path) {
    UnencryptedFileSystem files(FileSystem::GetDirectoryName(path));
    // The empty path stands for the base folder, which is the one that holds the phrase.
    if (auto made = files.CreateDirectory(""); !made) return std::unexpected(made.error());
    if (files.FileExists(path) || files.DirectoryExists(path)) (void)files.SetAside(path);
    std::string temporary = FileSystem::NewTemporaryPath(path);
    int file = open(temporary.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    bool isWritten =
        file >= 0 && write(file, phrase.data(), phrase.size()) == (ssize_t)phrase.size() && fsync(file) == 0;
    // Unlike rename, link fails if the name exists by now, so a phrase that another process has
    // just written survives.
    bool isKept = isWritten && link(temporary.c_str(), path.c_str()) == 0;  // never over that of another game
    // Kept at once, as close and unlink may change errno.
    int error = errno;
    if (file >= 0) close(file);
    unlink(temporary.c_str());
    if (isKept) return phrase;
    // Another process was faster: its phrase is taken, so that both encrypt with the same one.
    if (isWritten && error == EEXIST)
        if (auto other = ReadPassPhrase(path); other && *other) return **other;
    return std::unexpected(FileError{path, {error, std::generic_category()}});
}

static std::string CopyOf(const std::string& keyPath) { return keyPath + ".copy"; }

// A file that can't be read counts as having no phrase here, whatever the reason.
bool EncryptedFileSystem::HasPassPhrase(const std::string& absolutePath) {
    return ReadPassPhrase(absolutePath).value_or(std::nullopt)
           || ReadPassPhrase(CopyOf(absolutePath)).value_or(std::nullopt);
}

FileResult<std::string> EncryptedFileSystem::KeptPassPhrase(const std::string& absolutePath) {
    const auto kept = ReadPassPhrase(absolutePath), copy = ReadPassPhrase(CopyOf(absolutePath));
    if (!kept) return std::unexpected(kept.error());  // the device may give it at the next start
    // The copy may hold the phrase but can't be read now. Drawing a new one would shut out the
    // files encrypted with it.
    if (!*kept && !copy) return std::unexpected(copy.error());
    // The phrase in its place goes first, then the copy, and last a new one. The last two are
    // written to the main place before anything uses them.
    const FileResult<std::string> phrase =
        *kept ? FileResult<std::string>(**kept) : WritePassPhrase(*copy ? **copy : DrawPassPhrase(), absolutePath);
    // Writes the copy if it is missing, damaged or different, but leaves alone one that couldn't
    // be read. A failure is only logged, since the phrase itself is in place.
    if (phrase && copy && *copy != *phrase)
        if (auto copied = WritePassPhrase(*phrase, CopyOf(absolutePath)); !copied)
            debug.Error("The key has no copy: {}", copied.error().ToText());
    return phrase;
}
