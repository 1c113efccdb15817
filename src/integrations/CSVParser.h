#pragma once

#include "engine/Json.h"

namespace QXT {

using namespace Engine;

using CSVRows = std::vector<std::vector<std::string>>;

// A table as it was read, then with its first row apart.
struct CSVData {
    CSVRows raw;
    std::vector<std::string> header = {};
    CSVRows values = {};
    void ProcessRaw();
};

// Tables of spreadsheets, for tools: as rows of texts, and as JSON.
struct CSVParser {
    static CSVRows FromCSV(std::string_view text);
    // A list of objects is a table with the first one's members as its header; an object gives a line for each member.
    static std::string ToCSV(const JsonValue& value);
    // A header of "key" and "value" gives an object, any other a list of objects. With arrays allowed, "[1,2]" is one.
    // Throws when a name comes twice, or a key has no value.
    static std::string CSVtoJSON(std::string_view text, bool allowArrayFormat = false);
    static std::string JSONtoCSV(std::string_view text) { return ToCSV(JsonValue::Parse(text)); }
};

}  // namespace QXT
