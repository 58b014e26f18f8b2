#pragma once
struct UrlError : std::invalid_argument {
    using std::invalid_argument::invalid_argument;
};

// The parts of an absolute address, escaped as they travel.
struct Url {
    std::string scheme, host, path, query;  // the query with its "?"
    int port = 0;

    explicit Url(const std::string& text);  // throws UrlError
    std::string WithoutQuery() const;       // for logs: a query may carry a token
    bool IsWithin(const std::string& domain) const;
};
