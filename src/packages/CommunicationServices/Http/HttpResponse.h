#pragma once
#include "HttpRequest.h"

// How an exchange ended.  That a server was reached and what it said are two verdicts.
struct HttpResponse {
    int ResultCode = 0;             // HTTP status; 0 when no complete answer came
    std::string ErrorResultString;  // "kind: details" unless all went well
    HttpHeaders Headers;
    bool NetworkSuccess = false;  // a complete answer came, whatever it says
    unsigned RoundTripTimeMilliseconds = 0;
    std::string Body;

    bool Success() const { return NetworkSuccess && ResultCode >= 200 && ResultCode <= 299; }
    std::string ToText() const;  // secrets are masked
};

struct HttpReport {
    HttpRequest Request;
    HttpResponse Response;

    std::string ToText() const;  // secrets are masked
};
