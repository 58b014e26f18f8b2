// Any text: read as JSON, into the fields of a record, and written again.
#include "packages/serialisation/Serialisation.h"

#include <cstdlib>

// Parses the input and prints it, then reads the same JSON into Everything, a record with many
// kinds of field, and writes that. Both times the first output must come out unchanged when it is
// read and written once more. A DataError ends the run quietly, while a difference aborts through
// Must.
ENUM(Shape, Round, Square = 7);

namespace {
struct Part : Described {
    // Parts own further parts, so one record can become a tree whose depth the input decides.
    std::vector<std::unique_ptr<Part>> parts;
    void Describe(Fields& fields) override { fields("parts", parts); }
};
// The comma expression registers the type while statics are initialised, before the first input
// arrives, and leaves true as the value of the constant.
const bool registered = (Types::All().Add<Part>("Vantrel.Part"), true);

struct Everything {
    bool flag = false;
    // Holds -128 to 127, so a 200 in the input does not fit.
    std::int8_t small = 0;
    std::uint64_t big = 0;
    float ratio = 0;
    double precise = 0;
    std::string text, secret;
    Shape shape = Shape::Round;
    DateTime date;
    std::optional<int> maybe;
    std::vector<std::vector<int>> lists;
    std::map<Shape, std::string> map;
    std::map<int, DateTime> dates;
    std::unique_ptr<Part> part;
    Json any;

    void Describe(Fields& fields) {
        fields("flag", flag);
        fields("small", small);
        fields("big", big);
        fields("ratio", ratio);
        fields("precise", precise);
        fields("text", text);
        fields("secret", secret).Secret();
        fields("shape", shape);
        fields("date", date);
        fields("maybe", maybe);
        fields("lists", lists);
        fields("map", map);
        fields("dates", dates);
        fields("part", part);
        fields("any", any);
    }
};

void Must(bool holds) {
    if (!holds) std::abort();
}
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    std::string_view text(data, size);
    try {
        Json json = ParseJson(text);
        std::string printed = PrintJson(json);
        // Compared with the first printing, because the input may space its text differently.
        Must(PrintJson(ParseJson(printed)) == printed);

        auto record = Deserialize<Everything>(json);
        std::string written = Serialize(record);
        Must(Serialize(Deserialize<Everything>(written)) == written);
    } catch (const DataError&) {}
    return 0;
}
