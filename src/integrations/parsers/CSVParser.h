#pragma once

#include "engine/Json.h"

namespace QXT {

using namespace Engine;

using CSVRows = std::vector<std::vector<std::string>>;
using CSVObject = Dictionary<std::string, AnyValue>;

// A table as it was read, then with its first row apart.
struct CSVData {
    CSVRows raw;
    std::vector<std::string> header = {};
    CSVRows values = {};
    void ProcessRaw();
};

// Tables of spreadsheets: as rows of texts, and as JSON that is broken into lines.
struct CSVParser {
    static CSVRows FromCSV(std::string_view text);
    // The first row's members are the header.
    static std::string ToCSV(const std::vector<CSVObject>& rows);
    static std::string ToCSV(const CSVObject& object);  // a line for each member
    // A header of "key" and "value" gives an object, any other a list of objects. With arrays allowed, "[1,2]" is one.
    // Throws when a name comes twice, or a key has no value.
    static std::string CSVtoJSON(std::string_view text, bool allowArrayFormat = false);
    static std::string JSONtoCSV(std::string_view text);  // of a list of objects, or an object; empty for anything else
};

// The same for files. These throw when there is none.
struct CSVReader {
    static CSVRows ReadFromFile(const std::string& path);
};
struct CSVToJSON {
    static std::string ParseFromFile(const std::string& path, bool allowArrayFormat = false);
};

}  // namespace QXT
