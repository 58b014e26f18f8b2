#pragma once

// Percent-encoding as the game server has it: characters up to U+00FF by their code, others by their UTF-8 bytes.
std::string UrlEncode(std::string_view input);
std::string UrlDecode(std::string_view input);  // throws DataError

class HttpQueryStringCollection {
public:
    HttpQueryStringCollection& Add(const std::string& name, const std::string& value);  // again: joined by commas
    std::string ToText() const;                                                         // name=value&name=value

private:
    std::vector<std::pair<std::string, std::string>> values;
};

// Addresses that come from records may have a query already.
std::string WithQuery(const std::string& url, const HttpQueryStringCollection& query);
