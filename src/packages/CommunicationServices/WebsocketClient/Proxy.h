#pragma once
struct Url;

// The HTTP proxy over which the environment wants that address to be reached, as "user:password@host:port"; empty:
// none.  These are the rules of the HTTP library, which keeps to itself what it makes of them.
std::string ProxyFor(const Url& url);
