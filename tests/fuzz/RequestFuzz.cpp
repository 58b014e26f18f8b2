// Bytes that arrive at the local game server.  However they are cut into pieces they give the same requests, and no
// request makes a route fail.  "TOKEN" and "PLAYER" stand for those of a player who is logged in.
#include "server/Dispatch.h"
#include "server/RequestReader.h"
#include "server/features/Players.h"

#include <cstdlib>

static std::vector<Call> ReadInPieces(std::string_view bytes, std::size_t pieceSize) {
    RequestReader reader;
    std::vector<Call> calls;
    try {
        for (std::size_t at = 0; at < bytes.size(); at += pieceSize) {
            reader.Add(bytes.substr(at, pieceSize));
            while (auto call = reader.Take()) calls.push_back(*call);
        }
    } catch (const Refusal&) {}
    return calls;
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    static World world(":memory:", "server/content");
    static const std::string player = SamplePlayers(world)[0], token = NewSession(world, player)["session-token"];
    std::string bytes = Replaced(Replaced({data, size}, "TOKEN", token), "PLAYER", player);

    std::vector<Call> calls = ReadInPieces(bytes, bytes.size());
    if (!std::ranges::equal(calls, ReadInPieces(bytes, 1 + size / 20), {}, &Call::ToText, &Call::ToText)) std::abort();
    for (const Call& call : calls)
        if (Dispatch(world, call).status >= 500) std::abort();
    return 0;
}
