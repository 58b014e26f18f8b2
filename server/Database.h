#pragma once
struct sqlite3;

// The text of one SQL statement.  Only a literal converts to it, so outside input can reach a statement only as a
// parameter.
struct Sql {
    consteval Sql(const char* text) : text(text) {}
    const char* text;
};

// An SQLite file.  Each ? of a statement takes the next parameter, and a row is a JSON object by column names:
//   db.Run("UPDATE scores SET best = ? WHERE player = ?", 120, call.player);
//   Json top = db.Rows("SELECT player, best FROM scores ORDER BY best DESC LIMIT ?", 10);
// A DateTime is stored as ISO 8601 in whole seconds, which sorts; an enum by name; a list or record as JSON text.
// Whatever fails throws.
class Database {
public:
    explicit Database(const std::string& file);  // ":memory:" keeps nothing

    int Run(Sql sql, const auto&... parameters) {  // returns how many rows it changed
        Rows(sql, parameters...);
        return ChangedRows();
    }
    Json Rows(Sql sql, const auto&... parameters) { return Execute(sql, {Parameter(parameters)...}); }
    Json Row(Sql sql, const auto&... parameters) {  // the first one, or null
        Json rows = Rows(sql, parameters...);
        return rows.empty() ? Json() : std::move(rows[0]);
    }
    bool Has(Sql sql, const auto&... parameters) { return !Rows(sql, parameters...).empty(); }
    template<class T> std::optional<T> Value(Sql sql, const auto&... parameters) {  // first column of the first row
        std::optional<T> value;
        if (Json row = Row(sql, parameters...); !row.is_null()) FromJson(row.front(), value);
        return value;
    }

    // Keeps all that `work` changes, or nothing if it throws.
    void Transaction(const std::function<void()>& work);

private:
    struct Bound {
        Json value;
    };
    static Bound Parameter(const char* text) { return {text}; }
    static Bound Parameter(DateTime time) { return {(time - Duration(time.ticks) % 1s).ToText()}; }
    template<class T> static Bound Parameter(const T& value) { return {ToJson(value)}; }

    Json Execute(Sql sql, const std::vector<Bound>& parameters);
    int ChangedRows() const;

    std::unique_ptr<sqlite3, int (*)(sqlite3*)> connection;
};
