#include "integrations/parsers/JSONParser.h"

namespace QXT {

std::string JSONParser::Indent(std::string_view json) {
    std::string text;
    size_t depth = 0;
    bool isQuoted = false;
    auto breakLine = [&] { text += "\n" + std::string(2 * depth, ' '); };
    for (size_t i = 0; i < json.size(); ++i) {
        char letter = json[i];
        if (isQuoted || letter == '"') {
            text += letter;
            if (letter == '\\')
                text += json[++i];
            else if (letter == '"')
                isQuoted = !isQuoted;
        } else if (letter == '{' || letter == '[') {
            text += letter;
            ++depth;
            if (json[i + 1] != '}' && json[i + 1] != ']') breakLine();
        } else if (letter == '}' || letter == ']') {
            --depth;
            if (json[i - 1] != '{' && json[i - 1] != '[') breakLine();
            text += letter;
        } else {
            text += letter;
            if (letter == ',') breakLine();
            if (letter == ':') text += ' ';
        }
    }
    return text;
}

}  // namespace QXT
