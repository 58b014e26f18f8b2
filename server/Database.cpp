/*
 * Runs SQL on one SQLite connection and gives rows back as JSON. Run, Rows and the other templates
 * all end in Execute, which prepares a statement, checks it, binds its parameters and steps
 * through its rows. Transaction puts such calls between BEGIN and COMMIT. An SQLite error becomes
 * an exception, and one from Execute also quotes the statement.
 */
#include "Database.h"

#include <sqlite3.h>

Database::Database(const std::string& file) : connection(nullptr, &sqlite3_close) {
    sqlite3* opened = nullptr;
    int result = sqlite3_open(file.c_str(), &opened);
    // SQLite can hand out a connection even when opening fails, so it gets its owner before the
    // result is checked.
    connection.reset(opened);
    if (result != SQLITE_OK) throw std::runtime_error(file + ": " + sqlite3_errstr(result));
    sqlite3_busy_timeout(opened, 2000);  // a tester may have the file open
    // SQLite keeps the foreign key setting per connection, not in the file, so each opening sets
    // it again.
    if (sqlite3_exec(opened, "PRAGMA journal_mode = WAL; PRAGMA foreign_keys = ON", nullptr, nullptr, nullptr))
        throw std::runtime_error(file + ": " + sqlite3_errmsg(opened));
}

static int BindParameter(sqlite3_stmt* statement, int index, const Json& value) {
    if (value.is_null()) return sqlite3_bind_null(statement, index);
    if (value.is_boolean()) return sqlite3_bind_int(statement, index, value.get<bool>());
    // Integers come before other numbers, so that a large one is bound with all its 64 bits and
    // not rounded to a double.
    if (value.is_number_integer()) return sqlite3_bind_int64(statement, index, value.get<std::int64_t>());
    if (value.is_number()) return sqlite3_bind_double(statement, index, value.get<double>());
    std::string text = value.is_string() ? value.get<std::string>() : PrintJson(value);
    // SQLITE_TRANSIENT makes SQLite copy the text, which is gone when this function returns.
    return sqlite3_bind_text64(statement, index, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
}

static Json ColumnValue(sqlite3_stmt* statement, int index) {
    switch (sqlite3_column_type(statement, index)) {
    case SQLITE_NULL: return nullptr;
    case SQLITE_INTEGER: return std::int64_t(sqlite3_column_int64(statement, index));
    case SQLITE_FLOAT: return sqlite3_column_double(statement, index);
    default:
        auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, index));
        // The size is asked for after the text, so it counts the bytes of the UTF-8 form. With it,
        // a zero byte inside doesn't end the text.
        return text ? std::string(text, sqlite3_column_bytes(statement, index)) : "";
    }
}

Json Database::Execute(Sql sql, const std::vector<Bound>& parameters) {
    auto failure = [&](const char* why) { return std::runtime_error(fmt::format("{}, in: {}", why, sql.text)); };
    sqlite3_stmt* statement = nullptr;
    const char* rest = nullptr;
    if (sqlite3_prepare_v2(connection.get(), sql.text, -1, &statement, &rest) != SQLITE_OK)
        throw failure(sqlite3_errmsg(connection.get()));
    std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> finalizer(statement, &sqlite3_finalize);
    // SQLite prepares only the first statement and points rest behind it. "SELECT 1; SELECT 2" is
    // thus refused before any of it runs.
    if (!Trimmed(rest).empty()) throw failure("more than one statement");
    if (sqlite3_bind_parameter_count(statement) != std::ssize(parameters)) throw failure("wrong number of parameters");
    // SQLite counts parameters from 1, hence the increment before use.
    for (int index = 0; const Bound& parameter : parameters)
        if (int result = BindParameter(statement, ++index, parameter.value)) throw failure(sqlite3_errstr(result));

    Json rows = Json::array();
    for (int result; (result = sqlite3_step(statement)) != SQLITE_DONE;) {
        if (result != SQLITE_ROW) throw failure(sqlite3_errmsg(connection.get()));
        Json& row = rows.emplace_back(Json::object());
        for (int column = 0; column < sqlite3_column_count(statement); ++column)
            row[sqlite3_column_name(statement, column)] = ColumnValue(statement, column);
    }
    return rows;
}

// SQLite keeps this count until the next INSERT, UPDATE or DELETE, so it has to be read right
// after the statement it is about.
int Database::ChangedRows() const { return sqlite3_changes(connection.get()); }

void Database::Transaction(const std::function<void()>& work) {
    // IMMEDIATE takes the write lock now, so the work can't fail halfway for want of it. SQLite
    // refuses a BEGIN inside a transaction, so these can't be nested.
    Run("BEGIN IMMEDIATE");
    try {
        work();
        Run("COMMIT");
    } catch (...) {
        bool isStillOpen = !sqlite3_get_autocommit(connection.get());  // some errors roll back by themselves
        if (isStillOpen) Run("ROLLBACK");
        throw;
    }
}
