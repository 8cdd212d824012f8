/*
 * Wraps one SQLite connection and turns rows into JSON. The constructor opens the file, or falls
 * back to the backup and then to an empty database. Queries pass through Prepare, which binds the
 * values, and Select, which reads each column by its declared type. First and the helpers after it
 * then reduce the rows to what the templates of the header promise.
 */
#include "sandbox/core/database.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <sqlite3.h>

#include "common/files/game_file.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Sandbox {

namespace fs = std::filesystem;

static const Logger log("Zedoza.Sandbox.Database");

namespace {

fs::path Beside(const fs::path& file, const char* ending) { return file.string() + ending; }

// The server's disk is not the device's: it keeps working while the game tries out a full one.
void WriteFile(const fs::path& file, std::string_view bytes) {
    GameFile::WriteAllText(file, bytes, GameFile::WriteBehaviour::Normal);
}

// Null if the file is damaged.
std::unique_ptr<SQLite::Database> Open(const fs::path& file) try {
    // How long a statement waits for a lock held by another connection before it fails as busy.
    constexpr int patienceMs = 5000;
    auto sqlite = std::make_unique<SQLite::Database>(file.string(), SQLite::OPEN_READWRITE, patienceMs);
    if (sqlite->execAndGet("PRAGMA quick_check").getString() != "ok") return nullptr;
    // A commit outlives the process without a wait for the disk.
    sqlite->exec("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA foreign_keys = ON");
    return sqlite;
} catch (const SQLite::Exception& error) {
    // These codes mean that the contents are at fault, so the caller may replace the file. Others,
    // such as a locked database, are passed on: otherwise a good file would give way to an older
    // backup.
    const int code = error.getErrorCode();
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR) return nullptr;
    throw;
}

std::unique_ptr<SQLite::Database> BeginWith(const fs::path& file, std::string_view contents) {
    // Journals left by the former file would otherwise be taken for those of the new one.
    for (const char* journal : {"-wal", "-shm"}) fs::remove(Beside(file, journal));
    WriteFile(file, contents);
    return Open(file);
}

std::unique_ptr<SQLite::Database> OpenOrRestore(const fs::path& file) {
    if (GameFile::ExistsWithLength(file)) {
        if (auto sqlite = Open(file)) return sqlite;
        log.Error("The database is unreadable and is put aside");
        GameFile::Move(file, Beside(file, ".unreadable"));
    }
    // A backup that is damaged itself gives null here, and the empty database below takes its
    // turn.
    if (const fs::path backup = Beside(file, ".backup"); fs::exists(backup))
        if (auto sqlite = BeginWith(file, GameFile::ReadAllText(backup))) return sqlite;
    // SQLite takes a file of no bytes for a valid, empty database. It has to exist, since Open
    // does not create it.
    if (auto sqlite = BeginWith(file, "")) return sqlite;
    throw std::runtime_error("The database could not be made");
}

SQLite::Statement Prepare(SQLite::Database& sqlite, Sql sql, std::initializer_list<SqlValue> values) {
    SQLite::Statement statement(sqlite, sql.text);
    // SQLite counts parameters from 1. A value holds one of the three types, so one of the binds
    // below applies; it copies the data, so the statement may outlive the values.
    for (int index = 1; const auto& [value] : values) {
        if (const auto* number = std::get_if<std::int64_t>(&value)) statement.bind(index, *number);
        if (const auto* text = std::get_if<std::string>(&value)) statement.bind(index, *text);
        if (const auto* blob = std::get_if<Bytes>(&value))
            statement.bind(index, blob->bytes.data(), int(blob->bytes.size()));
        ++index;
    }
    return statement;
}

// Empty for a computed column.
std::string_view DeclaredType(const SQLite::Statement& statement, int index) try {
    return statement.getColumnDeclaredType(index);
} catch (const SQLite::Exception&) {
    return "";
}

// SQLite stores a BOOLEAN as an integer and JSON_TEXT as plain text, so the declaration alone
// tells them apart. A computed column, such as a count, has none and reads as an integer or as
// text.
Json Read(const SQLite::Statement& statement, int index, std::string_view type) {
    const SQLite::Column column = statement.getColumn(index);
    if (column.isNull()) return nullptr;
    if (type == "BOOLEAN") return column.getInt64() != 0;
    if (type == "JSON_TEXT") return ParseJson(column.getString());
    if (column.isInteger()) return column.getInt64();
    return column.getString();
}

}

// The file_ member is declared before sqlite_ and so is ready when OpenOrRestore reads it;
// swapping the declarations would break this.
Database::Database(fs::path file) : file_(std::move(file)), sqlite_(OpenOrRestore(file_)) {}

// Defined here because the header merely declares SQLite::Database, and deleting it needs the
// whole type.
Database::~Database() = default;

void Database::BackUp() {
    sqlite3_int64 length = 0;
    // SQLite allocates the copy, so sqlite3_free must release it. It holds what is committed but
    // still in the journal, which a copy of the file alone could lack.
    const std::unique_ptr<void, void (*)(void*)> bytes(
        sqlite3_serialize(sqlite_->getHandle(), "main", &length, 0), sqlite3_free);
    if (!bytes) throw std::runtime_error("The database could not be copied");
    WriteFile(Beside(file_, ".backup"), {static_cast<const char*>(bytes.get()), std::size_t(length)});
}

void Database::Define(Sql tables) { sqlite_->exec(tables.text); }

void Database::Transact(const std::function<bool()>& work) {
    // IMMEDIATE takes the write lock at the start, so work that reads first cannot fail later when
    // it goes on to write. SQLite does not nest transactions, so the work must not call Transact
    // again.
    SQLite::Transaction transaction(*sqlite_, SQLite::TransactionBehavior::IMMEDIATE);
    // Without the commit, or when the work throws, the destructor rolls everything back.
    if (work()) transaction.commit();
}

int Database::Change(Sql sql, Values values) { return Prepare(*sqlite_, sql, values).exec(); }

Json Database::Select(Sql sql, Values values) {
    SQLite::Statement statement = Prepare(*sqlite_, sql, values);
    std::vector<std::string_view> types;
    for (int index = 0; index < statement.getColumnCount(); ++index)
        types.push_back(DeclaredType(statement, index));

    Json rows = Json::array();
    while (statement.executeStep()) {
        // A new row is null and becomes an object with its first column. Of two columns with the
        // same name the later one wins, so a join needs aliases.
        Json& row = rows.emplace_back();
        for (int index = 0; index < statement.getColumnCount(); ++index)
            row[statement.getColumnName(index)] = Read(statement, index, types[index]);
    }
    return rows;
}

Json Database::First(Json values) { return values.empty() ? Json() : std::move(values.front()); }

// Null stands for a missing row as well as for an SQL NULL. Without rows, Number gets null from
// Row, First keeps it null, and it ends here as 0.
std::int64_t Database::NumberOf(const Json& value) { return value.is_null() ? 0 : value.get<std::int64_t>(); }

std::string Database::StringOf(const Json& value) { return value.is_null() ? "" : value.get<std::string>(); }

std::vector<std::int64_t> Database::NumbersOf(const Json& rows) {
    std::vector<std::int64_t> numbers;
    for (const Json& row : rows) numbers.push_back(NumberOf(row.front()));
    return numbers;
}

}
