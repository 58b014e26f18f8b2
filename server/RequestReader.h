#pragma once
#include "Call.h"

// Cuts the bytes of one connection into HTTP/1.1 requests, in whatever pieces they arrive.
class RequestReader {
public:
    static constexpr std::size_t mostHeadBytes = 64 << 10, mostBodyBytes = 16 << 20;

    void Add(std::string_view bytes) { pending += bytes; }
    std::size_t PendingBytes() const { return pending.size(); }
    // The next request, once it is complete.  Throws a Refusal for what is no request; the connection is of no more use
    // then.
    std::optional<Call> Take();

private:
    std::string pending;
};
