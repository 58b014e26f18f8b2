/*
 * Fills settings records field by field, first from a JSON file and then from environment
 * variables, so a variable wins over the file. AppSettings also works out here where the game
 * keeps its data and which pass phrase protects it.
 */
#include "Settings.h"

#include "Build.h"
#include "engine/Resources.h"
#include "packages/FileManagement/EncryptedFileSystem.h"

#include <cstdlib>

// An underscore goes before a capital that starts a word, and a run of capitals stays together:
// dataFolder ends in DATA_FOLDER, and GMEnvironment in GM_ENVIRONMENT, since its E stands before a
// small letter.
static std::string VariableOf(const std::string& field) {
    auto isUpper = [&](std::size_t i) { return field[i] >= 'A' && field[i] <= 'Z'; };
    std::string name = "BREVLIN_";
    for (std::size_t i = 0; i < field.size(); ++i) {
        bool isBeforeLower = i + 1 < field.size() && !isUpper(i + 1);
        if (i > 0 && isUpper(i) && (isBeforeLower || !isUpper(i - 1))) name += '_';
        name += field[i];
    }
    return ToUpper(name);
}

// A misspelt environment must not give players the testers' tools of another one.
static void Read(const Json& json, const Field& field, const std::string& source) {
    try {
        FromJson(json, field.value, *field.type, {.anyCase = true});
    } catch (const DataError& error) {
        // For a secret field the error's own text is left out, so that nothing of the value can
        // reach the log.
        const std::string complaint = fmt::format("{}: {}", source, field.secret ? "it does not fit" : error.what());
        if (field.type == &fieldType<GameManagerEnvironment>) throw DataError(complaint);
        Log(LogLevel::Error, complaint);
    }
}

// The result is an object even without a file. update accepts nothing but an object, so a file
// that holds an array or a number can't become the settings.
static Json ReadFile(const Resources& resources, const std::string& resource) {
    Json file = Json::object();
    if (auto text = resources.ReadText(resource, ".json"))
        Guard(resource.c_str(), [&] { file.update(ParseJson(*text)); });
    return file;
}

// Variables could lead a player's game to a server of his own, which opens the testers' tools.  So a build for players
// takes only those that say where his files are, and what is printed.
static bool TakesVariables(const Resources& resources, const std::string& resource) {
    const Json build = ReadFile(resources, "BuildData");
    const auto environment = build.find("GMEnvironment");
    const bool isForPlayers = environment != build.end() && environment->is_string()
                              && EqualsIgnoringCase(environment->get<std::string>(), "Production");
    return !isForPlayers || resource == "AppSettings";
}

void ReadSettings(const Resources& resources, const std::string& resource, void* record, const FieldType& type) {
    Json file = ReadFile(resources, resource);
    const bool takesVariables = TakesVariables(resources, resource);
    for (const Field& field : Fields(record, type).fields) {
        if (auto found = file.find(field.name); found != file.end()) {
            Read(*found, field, resource + ".json: " + field.name);
            // What has been used is erased, so that the names left at the end are those that no
            // field has.
            file.erase(found);
        }
        std::string variable = VariableOf(field.name);
        if (const char* text = takesVariables ? std::getenv(variable.c_str()) : nullptr) {
            // Parsed without exceptions: text that is no JSON gives a discarded value, which is
            // not structured. Only arrays and objects are passed on as JSON; anything else, such
            // as 123 or true, goes on as the text it is.
            Json value = Json::parse(text, nullptr, false);
            Read(value.is_structured() ? value : Json(text), field, variable);
        }
    }
    for (auto& [name, value] : file.items())
        Log(LogLevel::Error, fmt::format("{}.json: there is no setting {}", resource, name));
}

static std::string UsersDataFolder() {
    // An empty XDG_DATA_HOME counts as unset. Without HOME the folder lies below the current
    // directory.
    if (const char* share = std::getenv("XDG_DATA_HOME"); share && *share) return share + std::string("/brevlin");
    const char* home = std::getenv("HOME");
    return (home ? home : ".") + std::string("/.local/share/brevlin");
}

std::string AppSettings::DataFolder() const {
    return FileSystem::GetCanonicalPath(dataFolder.empty() ? UsersDataFolder() : dataFolder);
}

// The key lies beside the folder and not in it: testers share the folder.
std::string AppSettings::PassPhrase() const {
    if (!passPhrase.empty()) return passPhrase;
    UnencryptedFileSystem files(DataFolder());
    std::string keyFile = DataFolder() + ".key";
    // This must be asked before KeptPassPhrase, which may draw a new key and so hide that the old
    // one was gone. The folder "Datastores" tells a lost key from a first start, which has nothing
    // to lose.
    if (!EncryptedFileSystem::HasPassPhrase(keyFile) && files.DirectoryExists("Datastores"))
        Log(LogLevel::Error,
            keyFile
                + " is missing or damaged, so the game begins as a new player.  The stored player is kept, "
                  "and comes back when that file is restored.");
    auto kept = EncryptedFileSystem::KeptPassPhrase(keyFile);
    if (!kept) throw std::runtime_error("the key of the player's files can't be read: " + kept.error().ToText());
    return *kept;
}
