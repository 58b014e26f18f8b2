// Levels and the data that their rules come from, read and played for a few taps.  An input is one document:
//     {"level":{...},"GridEntityLibrary":[...],"AreaPatterns":[...]}
// Bad data may be refused, and moves may fail with a ResolutionError; nothing else may happen.
#include "game/match/MatchGameController.h"

#include <cstdlib>
#include <random>

namespace {
// Plays a JSON document as a level: Play reads the level, lets MatchContent fetch its other data
// by name through ReadPart, and taps up to four cells. A part that the document lacks is served as
// an empty object or list, so an input needs to hold only what it is about. The mutator below
// changes the parsed tree instead of the bytes, so its results still parse and get as far as the
// game.
std::optional<std::string> ReadPart(const Json& document, const std::string& name) {
    if (document.contains(name)) return document[name].dump();
    return name.starts_with("Settings/") || name.ends_with("Types") ? "{}" : "[]";
}

struct Playback : IPlayback {
    // The type behind the pointer shows only when it is thrown again; an error other than a
    // ResolutionError leaves this method.
    void OnResolutionFailed(std::exception_ptr error) override {
        try {
            std::rethrow_exception(error);
        } catch (const ResolutionError&) {}
    }
};

void Play(const Json& document) {
    RawLevelData level;
    FromJson(document.value("level", Json()), level, {.anyCase = true});
    auto content = std::make_shared<MatchContent>([&](const std::string& name) { return ReadPart(document, name); });
    Playback playback;
    MatchGameController controller(content, {.data = std::move(level), .seed = 7}, playback, false);
    controller.OnIntroHeraldFinished();
    controller.Update();
    int taps = 0;
    for (GridIndex cell : controller.level.resolver->Layout.GridIndices()) {
        // Fetched anew for each cell, since the tap and update before it may have led to another
        // stage.
        auto& model = controller.level.resolver->CurrentResolutionStage().model;
        if (!model.FindAt(cell, GridEntityRuleID::Tappable)) continue;
        controller.OnTapped(cell);
        controller.Update();
        if (++taps == 4) break;
    }
}

// ---- Changes a document as a tree ----

using Random = std::minstd_rand;

// The pointers lead into the document itself and may dangle once a list or object changes, so
// Change collects them afresh for each single change.
void CollectNodes(Json& node, std::vector<Json*>& nodes) {
    nodes.push_back(&node);
    if (node.is_structured())
        for (Json& child : node) CollectNodes(child, nodes);
}

void ChangeNumber(Json& node, Random& random) {
    static constexpr int values[] = {0, 1, -1, 2, 3, 9, 63, 64, 1000, INT_MAX, INT_MIN};
    // Half the time the number moves by -2 to 2, otherwise it takes a value from the list. Both
    // arms give a double, so an integer 5 becomes something from 3.0 to 7.0.
    node = random() % 2 ? node.get<double>() + int(random() % 5) - 2 : values[random() % std::size(values)];
}

void ChangeList(Json& list, const Json& other, Random& random) {
    // The place may be one past the end, where there is nothing to erase, so that draw appends. An
    // empty list can therefore only grow.
    std::size_t place = random() % (list.size() + 1);
    if (place == list.size() || random() % 2)
        list.push_back(other);
    else
        list.erase(place);
}

void Change(Json& document, Random& random) {
    std::vector<Json*> nodes;
    CollectNodes(document, nodes);
    Json& node = *nodes[random() % nodes.size()];
    // A copy, since the drawn node may be the changed one, lie inside it or contain it.
    Json other = *nodes[random() % nodes.size()];
    // Three times in four a number or list is changed in its own way. Otherwise the node takes the
    // other value if the types match, or once in 16 even if they do not, so a change may also do
    // nothing.
    if (node.is_number() && random() % 4)
        ChangeNumber(node, random);
    else if (node.is_array() && random() % 4)
        ChangeList(node, other, random);
    else if (node.type() == other.type() || random() % 16 == 0)
        node = other;
}
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    Json document = Json::parse(data, data + size, nullptr, false);
    if (!document.is_object()) return 0;
    try {
        Play(document);
    } catch (const DataError&) {}
    return 0;
}

extern "C" std::size_t LLVMFuzzerCustomMutator(char* data, std::size_t size, std::size_t most, unsigned seed) {
    Random random(seed);
    Json document = Json::parse(data, data + size, nullptr, false);
    if (!document.is_object()) document = Json::object({{"level", Json::object()}});
    for (int changes = 1 + random() % 4; changes > 0; --changes) Change(document, random);
    std::string text = document.dump(-1, ' ', false, Json::error_handler_t::replace);
    // A text cut to fit would no longer parse, so the input is kept as it was.
    if (text.size() > most) return size;
    return text.copy(data, text.size());
}
