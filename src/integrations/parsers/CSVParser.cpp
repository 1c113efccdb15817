#include "integrations/parsers/CSVParser.h"

#include "engine/Format.h"
#include "foundation/StringExtensions.h"
#include "integrations/parsers/JSONParser.h"

#include <charconv>
#include <cmath>
#include <fstream>
#include <iterator>
#include <stdexcept>

namespace QXT {

namespace {

std::string WriteCell(const std::string& json) {
    if (!json.empty() && (json[0] == '-' || (json[0] >= '0' && json[0] <= '9'))) {
        if (json.find_first_of(".eE") == json.npos) return json;
        return Format("{:.2f}", JsonValue::Parse(json).Number);
    }
    std::string quoted = "\"";
    auto text = ReadJson<std::string>(json);
    for (char letter : text ? *text : json) quoted += letter == '"' ? "\"\"" : std::string(1, letter);
    return quoted + "\"";
}

JsonValue TypeCell(const std::string& cell, bool allowArrayFormat) {
    JsonValue value;
    const char* end = cell.data() + cell.size();
    auto [rest, error] = std::from_chars(cell.data(), end, value.Number);
    std::string lower = ZVK::ToLower(cell);
    if (!cell.empty() && rest == end && error == std::errc() && std::isfinite(value.Number)) {
        value.What = JsonValue::Kind::Number;
    } else if (lower == "true" || lower == "false") {
        value.What = JsonValue::Kind::Bool;
        value.Number = lower == "true";
    } else if (allowArrayFormat && cell.starts_with('[') && cell.ends_with(']') && cell.size() > 1) {
        value.What = JsonValue::Kind::List;
        std::string inside = cell.substr(1, cell.size() - 2);
        for (size_t from = 0; from <= inside.size();) {
            size_t comma = std::min(inside.find(',', from), inside.size());
            value.Items.push_back(TypeCell(inside.substr(from, comma - from), false));
            from = comma + 1;
        }
    } else {
        value.What = JsonValue::Kind::Text;
        value.Text = cell;
    }
    return value;
}

void AddMember(JsonValue& object, const std::string& name, JsonValue value) {
    if (name.empty()) return;
    if (object.Find(name)) throw std::invalid_argument("\"" + name + "\" comes twice");
    object.Members.push_back({name, std::move(value)});
}

std::string ReadTable(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::invalid_argument("there is no table " + path);
    return {std::istreambuf_iterator<char>(file), {}};
}

}  // namespace

void CSVData::ProcessRaw() {
    if (raw.empty()) return;
    header = raw.front();
    values.assign(raw.begin() + 1, raw.end());
}

CSVRows CSVParser::FromCSV(std::string_view text) {
    constexpr std::string_view mark = "\xEF\xBB\xBF";  // with which spreadsheets say that it is UTF-8
    if (text.starts_with(mark)) text.remove_prefix(mark.size());
    CSVRows rows;
    std::vector<std::string> row;
    std::string cell;
    bool isQuoted = false, hasBegun = false;  // the cell, though it may be empty
    auto endCell = [&] {
        row.push_back(std::exchange(cell, {}));
        hasBegun = false;
    };
    for (size_t i = 0; i < text.size(); ++i) {
        char letter = text[i];
        bool isEnd = letter == ',' || letter == '\n';
        if (letter == '"' && isQuoted && text.substr(i + 1).starts_with('"')) {
            cell += text[++i];
        } else if (letter == '"') {
            isQuoted = !isQuoted;
            hasBegun = true;
        } else if (isEnd && !isQuoted) {
            endCell();
            if (letter == '\n') rows.push_back(std::exchange(row, {}));
        } else if (isEnd || (static_cast<unsigned char>(letter) >= ' ' && letter != '\x7f')) {
            cell += letter;
            hasBegun = true;
        }
    }
    if (hasBegun) endCell();
    if (!row.empty()) rows.push_back(std::move(row));
    return rows;
}

std::string CSVParser::ToCSV(const CSVObject& object) {
    std::string text = "key,value";
    for (const auto& [name, value] : object) text += "\n" + name + "," + WriteCell(value.Json);
    return text;
}

std::string CSVParser::ToCSV(const std::vector<CSVObject>& rows) {
    if (rows.empty()) return {};
    std::string text;
    for (const auto& [name, value] : rows.front()) text += (text.empty() ? "" : ",") + name;
    for (const CSVObject& row : rows) {
        char before = '\n';
        for (const auto& column : rows.front()) {
            const AnyValue* cell = row.Find(column.first);
            if (!cell) throw std::invalid_argument("a row has no \"" + column.first + "\"");
            text += std::exchange(before, ',') + WriteCell(cell->Json);
        }
    }
    return text;
}

std::string CSVParser::JSONtoCSV(std::string_view text) {
    if (auto rows = ReadJson<std::vector<CSVObject>>(text)) return ToCSV(*rows);
    auto object = ReadJson<CSVObject>(text);
    return object ? ToCSV(*object) : "";
}

std::string CSVParser::CSVtoJSON(std::string_view text, bool allowArrayFormat) {
    CSVData table{FromCSV(text)};
    table.ProcessRaw();
    const auto& header = table.header;
    JsonValue result;
    if (header.size() == 2 && ZVK::ToLower(header[0]) == "key" && ZVK::ToLower(header[1]) == "value") {
        result.What = JsonValue::Kind::Object;
        for (const auto& row : table.values) {
            if (row.size() < 2) throw std::invalid_argument("a key has no value");
            AddMember(result, row[0], TypeCell(row[1], allowArrayFormat));
        }
        return JSONParser::ToJSON(result, true);
    }
    result.What = JsonValue::Kind::List;
    for (const auto& row : table.values) {
        JsonValue object;
        object.What = JsonValue::Kind::Object;
        for (size_t i = 0; i < std::min(row.size(), header.size()); ++i)
            AddMember(object, header[i], TypeCell(row[i], allowArrayFormat));
        result.Items.push_back(std::move(object));
    }
    return JSONParser::ToJSON(result, true);
}

CSVRows CSVReader::ReadFromFile(const std::string& path) { return CSVParser::FromCSV(ReadTable(path)); }

std::string CSVToJSON::ParseFromFile(const std::string& path, bool allowArrayFormat) {
    return CSVParser::CSVtoJSON(ReadTable(path), allowArrayFormat);
}

}  // namespace QXT
