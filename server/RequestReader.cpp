/*
 * Collects a connection's bytes and cuts complete requests off their front. Take finds the end of
 * the headers, reads them and waits for as many body bytes as they announce. Until then it removes
 * nothing, so a later Take starts over with the same request. One Add can bring several requests,
 * so Take has to be repeated until it returns nothing.
 */
#include "RequestReader.h"

#include <charconv>

static bool IsVisibleAscii(std::string_view text) {
    return !text.empty() && std::ranges::all_of(text, [](char c) { return c > ' ' && c < 0x7f; });
}

static void ReadRequestLine(const std::string& line, Call& call) {
    std::vector<std::string> words = Split(line, " ");
    // A slash in the method would shift the pieces into which Dispatch splits method and path.
    if (words.size() != 3 || !std::ranges::all_of(words, IsVisibleAscii) || words[0].contains('/')
        || !words[1].starts_with('/') || !words[2].starts_with("HTTP/1."))
        throw Refusal{400, "no HTTP request"};
    call.Method = words[0];
    call.Url = words[1];
}

static void ReadHeaderLine(const std::string& line, Call& call) {
    std::size_t colon = line.find(':');
    std::string name = line.substr(0, colon);
    // The explicit length 3 makes the zero byte one of the characters searched for; as a plain C
    // string the set would end before it.
    if (colon == std::string::npos || !IsVisibleAscii(name) || line.find_first_of("\r\n\0", 0, 3) != std::string::npos)
        throw Refusal{400, "a malformed header"};
    std::string value = Trimmed(line.substr(colon + 1));
    // A repeated header becomes one list. Two Content-Lengths of 5 give "5,5", which BodySizeOf
    // refuses.
    if (auto [header, isNew] = call.Headers.emplace(name, value); !isNew) header->second += "," + value;
}

static std::size_t BodySizeOf(const Call& call) {
    if (call.Headers.contains("Transfer-Encoding")) throw Refusal{411, "a body needs a Content-Length"};
    if (!call.Headers.contains("Content-Length")) return 0;
    std::string text = call.Header("Content-Length");
    std::size_t size = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), size);
    // "12x" stops before its end, and an empty or too large number gives an error.
    if (error != std::errc() || end != text.data() + text.size()) throw Refusal{400, "a malformed Content-Length"};
    if (size > RequestReader::mostBodyBytes) throw Refusal{413, "the body is too large"};
    return size;
}

std::optional<Call> RequestReader::Take() {
    static constexpr std::string_view emptyLine = "\r\n\r\n";
    std::string_view start = std::string_view(pending).substr(0, mostHeadBytes);
    std::size_t headSize = start.find(emptyLine);
    if (headSize == std::string::npos) {
        // The empty line must end within the first 65,536 bytes. With fewer bytes there, it may
        // still arrive.
        if (start.size() == mostHeadBytes) throw Refusal{431, "the headers are too large"};
        return std::nullopt;
    }
    Call call;
    std::vector<std::string> lines = Split(start.substr(0, headSize), "\r\n");
    ReadRequestLine(lines[0], call);
    for (const std::string& line : std::span(lines).subspan(1)) ReadHeaderLine(line, call);

    std::size_t bodyStart = headSize + emptyLine.size(), bodySize = BodySizeOf(call);
    // The headers have been checked by now, so a body that is too large is refused before it
    // arrives.
    if (pending.size() < bodyStart + bodySize) return std::nullopt;
    call.Body = pending.substr(bodyStart, bodySize);
    pending.erase(0, bodyStart + bodySize);
    return call;
}
