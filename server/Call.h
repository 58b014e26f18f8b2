#pragma once
#include "packages/CommunicationServices/Http/HttpRequest.h"

// Thrown to end a call with an error status.  What the call has changed in the database is undone.
struct Refusal {
    int status;
    std::string reason;
};

// A request as a route sees it.  Asking for something that the request lacks refuses the call, so a route needs no
// checks of form.
struct Call : HttpRequest {
    bool isPlain = false;                      // without TLS, from a browser
    std::string player;                        // whose session it carries; empty on a route for anyone
    std::map<std::string, std::string> parts;  // of the path, by the {names} of the route's pattern

    std::string Header(const std::string& name) const;  // empty when there is none
    std::string Path() const { return Url.substr(0, Url.find('?')); }
    template<class T = std::string> T Query(const std::string& name, std::type_identity_t<T> otherwise = {}) const {
        return Convert(name, QueryValue(name), std::move(otherwise));
    }

    // The body: as a record with a Describe, or member by member.  No JSON is a 400, a wrong or missing member a 422.
    template<class T> T Read() const { return Convert("the body", JsonBody(), T{}); }
    template<class T = std::string> T Member(const std::string& name) const {
        if (MemberValue(name).is_null()) throw Refusal{422, '"' + name + "\" is missing"};
        return Member<T>(name, T{});
    }
    template<class T = std::string> T Member(const std::string& name, std::type_identity_t<T> otherwise) const {
        return Convert(name, MemberValue(name), std::move(otherwise));
    }

private:
    template<class T> static T Convert(const std::string& name, const Json& json, T value) {
        try {
            if (!json.is_null()) FromJson(json, value);
        } catch (const DataError& error) { throw Refusal{422, name + ": " + error.what()}; }
        return value;
    }
    const Json& JsonBody() const;
    Json MemberValue(const std::string& name) const;
    Json QueryValue(const std::string& name) const;

    mutable std::optional<Json> parsedBody;
};

struct Answer {
    int status = 200;
    std::string type = "";  // the media type of the body
    Json body = nullptr;    // null: none
    HttpHeaders headers = {};
    std::string bytes = "";  // the body, where it is no JSON

    static Answer Refusing(const Refusal& refusal) { return {refusal.status, "application/json", refusal.reason}; }
};

// The text that a part of an address stands for.  The game escapes characters up to U+00FF by their code, and all
// others by their UTF-8 bytes.
std::string Unescaped(std::string_view text);
