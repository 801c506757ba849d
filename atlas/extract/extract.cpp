#include "atlas/extract/extract.h"

#include <sqlite3.h>

#include <cstring>

#include "atlas/open_map.h"
#include "atlas/town.h"
#include "base/files.h"

namespace atlas {

namespace {

constexpr const char* kTables[] = {
    "CREATE TABLE about (source, west, north, east, south, latitude, longitude)",
    "CREATE TABLE pieces (x, y, tile, PRIMARY KEY (x, y))",
    "CREATE TABLE buildings (id PRIMARY KEY, x, y) WITHOUT ROWID",
    "CREATE TABLE names (number INTEGER PRIMARY KEY, kind, doubt, name, x, y, reach)",
    "CREATE TABLE outlines (name, points)",
};

class Query {
public:
    Query(const std::shared_ptr<sqlite3>& database, const char* text) : database_(database.get()) {
        if (sqlite3_prepare_v2(database_, text, -1, &statement_, nullptr) != SQLITE_OK) Fail();
    }
    ~Query() { sqlite3_finalize(statement_); }
    Query(const Query&) = delete;

    // Starts again with these values; true when there is a first row.
    bool Run(const auto&... values) {
        sqlite3_reset(statement_);
        [[maybe_unused]] int place = 0;
        (Bind(++place, values), ...);
        return Next();
    }
    bool Next() {
        const int result = sqlite3_step(statement_);
        if (result != SQLITE_ROW && result != SQLITE_DONE) Fail();
        return result == SQLITE_ROW;
    }
    int Whole(int column) const { return sqlite3_column_int(statement_, column); }
    double Number(int column) const { return sqlite3_column_double(statement_, column); }
    glm::dvec2 Point(int column) const { return {Number(column), Number(column + 1)}; }
    std::string Bytes(int column) const {
        const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement_, column));
        return {bytes, bytes + sqlite3_column_bytes(statement_, column)};
    }
    [[noreturn]] void Fail() const {
        throw std::runtime_error(std::string("The map ") + sqlite3_db_filename(database_, "main") +
                                 " is damaged: remove it, or take one in again with --map.");
    }

private:
    void Bind(int place, int value) { sqlite3_bind_int(statement_, place, value); }
    void Bind(int place, double value) { sqlite3_bind_double(statement_, place, value); }
    void Bind(int place, std::string_view bytes) {
        sqlite3_bind_blob64(statement_, place, bytes.data(), bytes.size(), SQLITE_TRANSIENT);
    }

    sqlite3* database_;
    sqlite3_stmt* statement_ = nullptr;
};

std::shared_ptr<sqlite3> Connect(const std::string& name, int mode) {
    sqlite3* database = nullptr;
    const int result = sqlite3_open_v2(name.c_str(), &database, mode | SQLITE_OPEN_FULLMUTEX, nullptr);
    std::shared_ptr<sqlite3> owner(database, sqlite3_close);
    if (result != SQLITE_OK) throw std::runtime_error("The map " + name + " cannot be opened.");
    return owner;
}

void WriteNames(const std::shared_ptr<sqlite3>& database, const Gazetteer& gazetteer) {
    Query names(database, "INSERT INTO names VALUES (?, ?, ?, ?, ?, ?, ?)");
    Query outlines(database, "INSERT INTO outlines VALUES (?, ?)");
    for (int number = 0; const Gazetteer::Entry& entry : gazetteer.entries) {
        names.Run(number, int{entry.kind}, entry.doubt, entry.name, entry.point.x, entry.point.y, entry.reach);
        for (const Ring& ring : entry.outlines)
            outlines.Run(number,
                         std::string_view(reinterpret_cast<const char*>(ring.data()), ring.size() * sizeof ring[0]));
        ++number;
    }
}

}  // namespace

void Extract::Write(const std::filesystem::path& file, const Content& content) {
    const auto database = Connect(":memory:", SQLITE_OPEN_READWRITE);
    Query(database, "BEGIN").Run();
    for (const char* table : kTables) Query(database, table).Run();
    const auto& [source, low, high, middle] = content.about;
    Query(database, "INSERT INTO about VALUES (?, ?, ?, ?, ?, ?, ?)")
        .Run(source, low.x, low.y, high.x, high.y, middle.latitude, middle.longitude);
    Query pieces(database, "INSERT INTO pieces VALUES (?, ?, ?)");
    for (const auto& [district, tile] : content.pieces) pieces.Run(district.x, district.y, tile);
    Query buildings(database, "INSERT OR IGNORE INTO buildings VALUES (?, ?, ?)");
    for (const auto& [id, district] : content.buildings) buildings.Run(id, district.x, district.y);
    WriteNames(database, content.names);
    Query(database, "COMMIT").Run();

    sqlite3_int64 size = 0;
    const std::shared_ptr<void> bytes(sqlite3_serialize(database.get(), "main", &size, 0), sqlite3_free);
    if (!bytes) throw std::bad_alloc();
    if (!base::WriteFile(file, {static_cast<const char*>(bytes.get()), static_cast<std::size_t>(size)}))
        throw std::runtime_error("The map cannot be written into " + file.string() + ".");
}

std::shared_ptr<const Extract> Extract::Open(const std::filesystem::path& file) {
    if (!std::filesystem::exists(file)) return nullptr;
    auto extract = std::make_shared<Extract>();
    extract->database_ = Connect(std::filesystem::absolute(file), SQLITE_OPEN_READONLY);
    Query row(extract->database_, "SELECT * FROM about");
    if (!row.Run()) row.Fail();
    extract->about = {row.Bytes(0), row.Point(1), row.Point(3), {row.Number(5), row.Number(6)}};
    return extract;
}

LandData Extract::Piece(glm::ivec2 district) const {
    Query row(database_, "SELECT tile FROM pieces WHERE x = ? AND y = ?");
    const std::string tile = row.Run(Town::OnGlobe(district).x, district.y) ? row.Bytes(0) : std::string();
    try {
        return ReadOpenMap(tile, district, Town::kSide, GuessFloorsByKind);
    } catch (const std::exception&) {
        row.Fail();
    }
}

std::optional<Square> Extract::PartOf(glm::ivec2 district) const {
    district = Town::OnGlobe(district);
    glm::dvec2 corner = glm::dvec2(district) * Town::kSide;
    // The map may go on beyond the date line.
    corner.x += std::round(((about.low.x + about.high.x) / 2 - corner.x) / Globe::kEquator) * Globe::kEquator;
    const Square part{glm::max(about.low - corner, 0.), glm::min(about.high - corner, Town::kSide)};
    if (part.low.x >= part.high.x || part.low.y >= part.high.y) return {};
    if (!Query(database_, "SELECT 1 FROM pieces WHERE x = ? AND y = ?").Run(district.x, district.y)) return {};
    return part;
}

bool Extract::Covers(glm::dvec2 point) const {
    const glm::dvec2 district = glm::floor(point / Town::kSide);
    const std::optional<Square> part = PartOf(district);
    return part && part->Grown(.01f).Contains(point - district * Town::kSide);
}

std::optional<glm::ivec2> Extract::DistrictOf(const std::string& placeId) const {
    Query row(database_, "SELECT x, y FROM buildings WHERE id = ?");
    return row.Run(placeId) ? std::optional(glm::ivec2(row.Whole(0), row.Whole(1))) : std::nullopt;
}

Gazetteer Extract::Names() const {
    Gazetteer names;
    for (Query row(database_, "SELECT * FROM names ORDER BY number"); row.Next();)
        names.entries.push_back(
            {Gazetteer::Kind(row.Whole(1)), row.Whole(2), row.Bytes(3), row.Point(4), row.Number(6)});
    for (Query row(database_, "SELECT * FROM outlines"); row.Next();) {
        const std::string bytes = row.Bytes(1);
        Ring ring(bytes.size() / sizeof(glm::vec2));
        if (ring.empty() || static_cast<std::size_t>(row.Whole(0)) >= names.entries.size()) row.Fail();
        std::memcpy(static_cast<void*>(ring.data()), bytes.data(), ring.size() * sizeof ring[0]);
        names.entries[row.Whole(0)].outlines.push_back(std::move(ring));
    }
    return names;
}

}  // namespace atlas
