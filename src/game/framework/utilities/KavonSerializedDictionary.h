#pragma once
#include "base/Base.h"

// A map that data files hold as two lists of the same length: {"keyData": ["soup"], "valueData": [12]}.  Its keys may
// be of any type, and keep their order in the file when that is written by hand.
template<class TKey, class TValue> class KavonSerializedDictionary : std::map<TKey, TValue> {
    using Map = std::map<TKey, TValue>;
    struct Lists {
        std::vector<TKey> keyData;
        std::vector<TValue> valueData;
        void Describe(Fields& fields) {
            fields("keyData", keyData);
            fields("valueData", valueData);
        }
    };

public:
    using Map::at, Map::begin, Map::clear, Map::contains, Map::empty, Map::end, Map::erase, Map::find,
        Map::insert_or_assign, Map::Map, Map::operator[], Map::size;
    bool operator==(const KavonSerializedDictionary&) const = default;

    Json ToJson() const {
        Lists lists;
        for (auto& [key, value] : *this) {
            lists.keyData.push_back(key);
            lists.valueData.push_back(value);
        }
        return ::ToJson(lists);
    }
    static KavonSerializedDictionary FromJson(const Json& json) {
        Lists lists;
        ::FromJson(json.is_string() ? ParseJson(json.get<std::string>()) : json, lists);  // screens give it as a text
        KavonSerializedDictionary map;
        for (std::size_t i = 0; i < std::min(lists.keyData.size(), lists.valueData.size()); ++i)
            map.insert_or_assign(lists.keyData[i], lists.valueData[i]);
        return map;
    }
};
