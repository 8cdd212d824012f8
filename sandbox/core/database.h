#pragma once

#include <concepts>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "common/files/json.h"

namespace SQLite {
class Database;
}

namespace Zedoza::Sandbox {

// A statement is a constant of the program: whatever comes from outside can only be bound to one of its "?".
struct Sql {
    consteval Sql(const char* statement) : text(statement) {}
    const char* text;
};

struct Bytes {
    std::string_view bytes;
};

struct SqlValue {
    SqlValue(std::integral auto number) : value(std::int64_t(number)) {}
    SqlValue(const char* text) : value(std::string(text)) {}
    SqlValue(std::string_view text) : value(std::string(text)) {}
    SqlValue(std::string text) : value(std::move(text)) {}
    SqlValue(Bytes bytes) : value(bytes) {}
    SqlValue(const Json& json) : value(json.dump()) {}

    std::variant<std::int64_t, std::string, Bytes> value;
};

// All that the sandbox knows, in one SQLite file. Columns are named as their values travel, so a row is often
// a reply as it stands; one that is declared BOOLEAN or JSON_TEXT reads as such. Errors are
// std::runtime_error.
class Database {
public:
    // A damaged file is put aside. In its place, or that of a lost one, comes the last backup.
    explicit Database(std::filesystem::path file);
    ~Database();

    void BackUp();

    void Define(Sql tables);

    // Keeps the changes of the work only if it answers true.
    void Transact(const std::function<bool()>& work);

    // Answers how many rows it changed.
    int Run(Sql sql, const auto&... values) { return Change(sql, {values...}); }

    // An array of objects.
    Json Rows(Sql sql, const auto&... values) { return Select(sql, {values...}); }
    // Null when there is none.
    Json Row(Sql sql, const auto&... values) { return First(Select(sql, {values...})); }

    // The first column. Without a row it reads as 0 or as empty.
    std::vector<std::int64_t> Numbers(Sql sql, const auto&... values) {
        return NumbersOf(Select(sql, {values...}));
    }
    std::int64_t Number(Sql sql, const auto&... values) { return NumberOf(First(Row(sql, values...))); }
    std::string String(Sql sql, const auto&... values) { return StringOf(First(Row(sql, values...))); }

private:
    using Values = std::initializer_list<SqlValue>;

    int Change(Sql sql, Values values);
    Json Select(Sql sql, Values values);
    static Json First(Json values);
    static std::int64_t NumberOf(const Json& value);
    static std::string StringOf(const Json& value);
    static std::vector<std::int64_t> NumbersOf(const Json& rows);

    std::filesystem::path file_;
    std::unique_ptr<SQLite::Database> sqlite_;
};

}
