#pragma once
#include "HttpRequest.h"

// The request that follows a redirect, or nothing where the redirect itself is the caller's answer.  Credentials stay
// with their origin.  A write is repeated whole or not at all, and only at the sender's own hosts, over TLS.
std::optional<HttpRequest> FollowRedirect(HttpRequest request, int status, const std::string& location);
