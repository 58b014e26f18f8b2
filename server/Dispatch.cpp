/*
 * Takes a call from its pattern to its answer. The order matters: matching fills call.parts, the
 * access check compares them with the player of the session, and only then does the route run.
 * Check and route share a transaction, so an exception from either undoes the database, and the
 * letters are cut back by hand.
 */
#include "Dispatch.h"

#include "features/Players.h"

static bool MatchPattern(std::string_view pattern, Call& call) {
    // An earlier pattern may have matched in part and left its names here.
    call.parts.clear();
    // The method is the first piece: "GET /players/7" gives "GET ", "players" and "7". Splitting
    // before unescaping keeps an escaped slash inside its part.
    std::vector<std::string> wanted = Split(pattern, "/"), given = Split(call.Method + " " + call.Path(), "/");
    for (std::size_t i = 0; i < wanted.size() && i < given.size(); ++i) {
        const std::string& part = wanted[i];
        if (!part.starts_with('{')) {
            if (part != given[i]) return false;
        } else if (given[i].empty()) {
            return false;
        } else if (part.ends_with("...}")) {
            // Takes all that is left: for "{path...}" the pieces "a" and "b.txt" give path =
            // "a/b.txt". The 5 taken off the length are the braces and the dots.
            std::string rest = fmt::format("{}", fmt::join(std::span(given).subspan(i), "/"));
            call.parts[part.substr(1, part.size() - 5)] = Unescaped(rest);
            return true;
        } else {
            call.parts[part.substr(1, part.size() - 2)] = Unescaped(given[i]);
        }
    }
    // The loop stops at the shorter list, so "GET /a" gets this far with the pattern "GET /a/b"
    // and fails here.
    return wanted.size() == given.size();
}

static const Route& FindRoute(const World& world, Call& call) {
    for (auto* feature : world.features)
        for (const Route& route : feature->routes)
            if (MatchPattern(route.pattern, call)) return route;
    throw Refusal{404, "no such route: " + call.Method + " " + call.Path()};
}

static void CheckAccess(World& world, Access access, Call& call) {
    if (call.isPlain && access != Access::Browser) throw Refusal{403, "not without TLS"};
    std::string credentials = call.Header("Authorization");
    std::string token = credentials.starts_with("Bearer ") ? credentials.substr(7) : "";
    if (access == Access::Tester && World::Hash(token) != World::Hash(world.testerKey))
        throw Refusal{401, "for testers only"};
    if (access == Access::Session) {
        call.player = PlayerWithToken(world, token).value_or("");
        if (call.player.empty()) throw Refusal{401, "no session"};
    }
    // This has to follow the session check, which sets the player. Without a session the player is
    // empty and no {me} fits.
    if (auto me = call.parts.find("me"); me != call.parts.end() && me->second != call.player)
        throw Refusal{403, "another player"};
}

Answer Dispatch(World& world, Call call) {
    // Letters that earlier calls left waiting lie below this mark and survive a failure of this
    // one.
    const std::size_t lettersBefore = world.letters.size();
    try {
        world.content.Refresh();
        const Route& route = FindRoute(world, call);
        Answer answer;
        world.db.Transaction([&] {
            CheckAccess(world, route.access, call);
            answer = route.answer(world, call);
        });
        // The commit is done by now; had it failed, the caller would get a 500 instead of this
        // answer.
        return answer;
    } catch (const Refusal& refusal) {
        world.letters.resize(lettersBefore);
        return Answer::Refusing(refusal);
    } catch (...) {
        world.letters.resize(lettersBefore);
        LogError(std::current_exception(), "the server's answer to " + call.Method + " " + call.Path());
        return Answer::Refusing({500, "see the server's log"});
    }
}
