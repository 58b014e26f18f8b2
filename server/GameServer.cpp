/*
 * Puts a World behind real sockets. The constructor opens the folder and the world, recovers or
 * makes certificates and ports, and fills the settings for a game. After that the sockets call
 * Serve, Greet and Hear, which pass calls to Dispatch while they hold the mutex. Letters that a
 * route leaves in the world go out through Deliver once the mutex is free.
 */
#include "GameServer.h"

#include "Dispatch.h"
#include "packages/FileManagement/FileSystem.h"

static constexpr auto strangerHost = "elsewhere.test";

// An existing folder keeps its permissions, because create_directories returns true only when it
// made one.
GameServer::Folder::Folder(const std::string& given) : path(given), isTemporary(given.empty()) {
    if (isTemporary) {
        path = std::filesystem::temp_directory_path() / "brevlin-server-XXXXXX";
        // mkdtemp writes the final name over the X's, in the string itself.
        if (!mkdtemp(path.data())) throw std::system_error(errno, std::generic_category(), path);
    } else if (std::filesystem::create_directories(path))
        std::filesystem::permissions(path, std::filesystem::perms::owner_all);
}

GameServer::Folder::~Folder() {
    // A destructor must not throw, so a failed removal is passed over.
    std::error_code ignored;
    if (isTemporary) std::filesystem::remove_all(path, ignored);
}

// The folder is declared before the world, so its path is ready here, and it is removed only after
// the world has closed its file.
GameServer::GameServer(const Options& options)
    : folder(options.folder),
      recordsCalls(options.recordsCalls),
      world(folder.isTemporary ? ":memory:" : folder.path + "/world.sqlite", options.content, options.features) {
    world.packs = options.packs;
    std::lock_guard lock(mutex);  // a game that knows the ports may call at once
    Certificates certificates = KeptCertificates();
    UnencryptedFileSystem files(std::filesystem::absolute(folder.path));
    settings.caFile = files.GetPath("authority.pem");
    settings.testerKey = world.testerKey;
    // A file that can't be read also counts as different, so the first start writes it and later
    // ones leave it alone.
    if (files.LoadFile(settings.caFile) != certificates.authority)
        if (auto saved = files.SaveFile(settings.caFile, certificates.authority); !saved)
            throw std::runtime_error(saved.error().ToText());
    Listen(certificates);
}

Certificates GameServer::KeptCertificates() {
    Certificates certificates;
    // They are kept in the world's database, so a world in memory issues new ones at each start.
    if (auto kept = world.Recall("certificates")) {
        FromJson(ParseJson(*kept), certificates);
    } else {
        // A wildcard stands for a single label, such as "api.", and the stranger's host lies
        // outside the domain, so it needs its own entry.
        certificates = Certificates::Issue({"*." + domain, strangerHost});
        world.Remember("certificates", PrintJson(ToJson(certificates)));
    }
    return certificates;
}

// Any ports will do when the kept ones are damaged: each game is told them at its start.
static ServerSockets::Ports ReadPorts(const std::string& kept) try {
    ServerSockets::Ports ports;
    FromJson(ParseJson(kept), ports);
    auto isPort = [](int number) { return number > 0 && number <= 0xFFFF; };
    // Both kept ports are used or neither. 0, 70000 or the same number twice leads to the
    // defaults.
    return isPort(ports.http) && isPort(ports.websockets) && ports.http != ports.websockets ? ports
                                                                                            : ServerSockets::Ports();
} catch (const DataError&) { return {}; }

void GameServer::Listen(const Certificates& certificates) {
    std::string keptPorts = world.Recall("ports").value_or("{}");
    // The handlers hold this object's address, which stays valid because a class with a mutex
    // can't be moved.
    sockets.emplace(certificates, ReadPorts(keptPorts),
                    ServerSockets::Handlers{.onCall = std::bind_front(&GameServer::Serve, this),
                                            .onWebsocket = std::bind_front(&GameServer::Greet, this),
                                            .onText = std::bind_front(&GameServer::Hear, this),
                                            .onBeat = [this](const Call& of) { (void)TellWorld("BEAT", of); },
                                            .onWebsocketEnd = [this](const Call& of) { (void)TellWorld("END", of); }});
    // The ports really in use are known only after the sockets exist. They are written only when
    // they differ from the kept text.
    if (std::string ports = PrintJson(ToJson(sockets->ports)); ports != keptPorts) world.Remember("ports", ports);

    std::string http = fmt::format("127.0.0.1:{}", sockets->ports.http);
    for (const char* name : {"api.", "cdn.", "exchange-rates."}) settings.hosts[name + domain] = http;
    settings.hosts[strangerHost] = http;
    settings.hosts["ws." + domain] = fmt::format("127.0.0.1:{}", sockets->ports.websockets);
    settings.hosts["www." + domain] = fmt::format("127.0.0.1:{}", sockets->ports.pages);
}

static Answer AnswerOf(const Trouble& trouble) {
    return {.status = trouble.status, .headers = trouble.headers, .bytes = trouble.body};
}

static void ChangeOnTheWay(Answer& answer, const Call& call, const Trouble& trouble) {
    if (!trouble.charset.empty() && !answer.type.empty()) answer.type += "; charset=" + trouble.charset;
    // The suffix goes before the closing quote: "abc" in its quotes has 5 characters, so "-gzip"
    // is inserted at 4.
    if (auto tag = answer.headers.find("ETag"); tag != answer.headers.end() && trouble.compressed)
        if (call.Header("Accept-Encoding").contains("gzip")) tag->second.insert(tag->second.size() - 1, "-gzip");
}

ServerSockets::Reply GameServer::Serve(const Call& call) {
    // Declared before the lock and so destroyed after it. In the other order Deliver would lock a
    // mutex that this thread still holds.
    const Delivery after{*this};
    std::lock_guard lock(mutex);
    if (recordsCalls) calls.push_back(call);
    Trouble trouble;
    // A tester's own calls don't use up a trouble meant for the game.
    if (!call.Url.starts_with("/tester/")) trouble = world.TakeTrouble(call).value_or(trouble);

    Answer answer;
    // A trouble with a status normally keeps the call from the world. With loseAnswer the route
    // runs and its changes stay, though the game sees the status or nothing. With gone the route
    // never runs.
    if (!trouble.gone && (trouble.loseAnswer || !trouble.status)) answer = Dispatch(world, call);
    if (trouble.status) answer = AnswerOf(trouble);
    ChangeOnTheWay(answer, call, trouble);
    std::string text = ServerSockets::ResponseText(answer);
    // A HEAD answer keeps its headers, with the 4 characters of the empty line, and loses its
    // body.
    if (call.Method == "HEAD") text.resize(text.find("\r\n\r\n") + 4);
    if (trouble.cut) text.resize(text.size() / 2);

    // After complete silence the game's HTTP library would repeat the call by itself, and the game would see no fault.
    bool isUnanswered = trouble.gone || (trouble.loseAnswer && !trouble.status);
    // An interim response: the client has received something and still waits for the final answer
    // when the connection ends.
    if (isUnanswered) text = "HTTP/1.1 100 Continue\r\n\r\n";
    return {.bytes = std::move(text),
            .delaySeconds = trouble.seconds,
            .bytesPerSecond = trouble.bytesPerSecond,
            .hangsUp = trouble.cut || isUnanswered,
            .isLost = trouble.dead};
}

// ---- Websockets.  Each is a call, and so are its texts, its beats and its end.  "/echo" is for tests. ----

static bool IsEcho(const Call& handshake) { return handshake.Path() == "/echo"; }

ServerSockets::Greeting GameServer::Greet(const Call& handshake) {
    std::unique_lock lock(mutex);
    if (recordsCalls) calls.push_back(handshake);
    const std::optional<Trouble> trouble = world.TakeTrouble(handshake);
    // TellWorld locks the same mutex below, so it has to be free by then.
    lock.unlock();
    if (trouble && trouble->dead) return {.isLost = true};
    if (trouble && trouble->status) return {.refusal = ServerSockets::ResponseText(AnswerOf(*trouble))};
    if (trouble) return {trouble->body, true};
    // The world is told only of a handshake that met no trouble. An echo socket skips it and stays
    // open.
    return {.closes = !IsEcho(handshake) && TellWorld("SOCKET", handshake).status >= 300};
}

std::string GameServer::Hear(const Call& handshake, std::string text) {
    if (IsEcho(handshake)) return text;
    const Answer answer = TellWorld("TEXT", handshake, std::move(text));
    // A refusal, a failure and an answer without a body all give an empty text.
    return answer.status < 300 && !answer.body.is_null() ? PrintJson(answer.body) : "";
}

Answer GameServer::TellWorld(const char* method, const Call& handshake, std::string text) {
    if (IsEcho(handshake)) return {};
    const Delivery after{*this};
    std::lock_guard lock(mutex);
    // The copy keeps the Url and headers of the handshake, so routes match "TEXT /..." and the
    // session is checked again for each text. The body is replaced before anything parses it,
    // since JsonBody keeps its first result.
    Call call = handshake;
    call.Method = method;
    call.Body = std::move(text);
    return Dispatch(world, call);
}

void GameServer::Deliver() {
    std::vector<World::Letter> letters;
    {
        std::lock_guard lock(mutex);
        // Taking the letters empties the world's list under the mutex, so two threads can't send
        // the same letter. The sending below does without the mutex.
        letters = std::exchange(world.letters, {});
    }
    if (letters.empty() || !sockets) return;
    sockets->ChangeWebsockets([&](ServerSockets::Websocket& socket) {
        for (const World::Letter& letter : letters) {
            // The whole Url has to agree, query included, and each socket with that Url gets the
            // letter.
            if (socket.handshake.Url != letter.socket) continue;
            // A letter without text closes the socket.
            letter.text.empty() ? void(socket.closes = true) : void(socket.outgoing.push_back({letter.text}));
        }
    });
}

void GameServer::Add(Trouble trouble) {
    std::lock_guard lock(mutex);
    world.troubles.push_back(std::move(trouble));
}

void GameServer::AdvanceClock(Duration duration) {
    std::lock_guard lock(mutex);
    world.AdvanceClock(duration);
}

std::vector<Call> GameServer::TakeCalls() {
    std::lock_guard lock(mutex);
    return std::exchange(calls, {});
}

void GameServer::SendToSockets(const std::string& text, bool isBinary) {
    sockets->ChangeWebsockets([&](auto& socket) { socket.outgoing.push_back({text, isBinary}); });
}
void GameServer::CloseSockets() {
    sockets->ChangeWebsockets([](auto& socket) { socket.closes = true; });
}
void GameServer::CutSockets() {
    sockets->ChangeWebsockets([](auto& socket) { socket.isCut = true; });
}
