#include "foundation/StringExtensions.h"

namespace ZVK {

void ReplaceAll(std::string& text, std::string_view part, std::string_view by) {
    for (size_t at = 0; (at = text.find(part, at)) != text.npos; at += by.size()) text.replace(at, part.size(), by);
}

std::vector<std::string_view> FindMarkers(std::string_view text, std::string_view start) {
    std::vector<std::string_view> markers;
    for (size_t open = text.find('['); open != text.npos; open = text.find('[', open + 1)) {
        size_t end = text.find_first_of("[]", open + 1);
        if (end == text.npos) break;
        std::string_view inside = text.substr(open + 1, end - open - 1);
        if (text[end] == ']' && inside.size() > start.size() && inside.starts_with(start))
            markers.push_back(text.substr(open, end - open + 1));
    }
    return markers;
}

std::string ReplaceTag(std::string_view text, const Tags& tags) {
    std::string result(text);
    auto markers = FindMarkers(text, "tag:");
    if (markers.empty()) markers = FindMarkers(text, "");
    for (std::string_view marker : markers)
        for (const auto& [name, value] : tags)
            if (marker.find(name) != marker.npos) ReplaceAll(result, marker, value);
    return result;
}

std::vector<std::string> GetSplitContentText(std::string_view text) {
    constexpr std::string_view separator = "/s/";
    std::vector<std::string> pages;
    if (text.empty()) return pages;
    for (;;) {
        size_t end = text.find(separator);
        pages.emplace_back(text.substr(0, end));
        if (end == text.npos) return pages;
        text.remove_prefix(end + separator.size());
    }
}

std::string ToUpper(std::string_view text) {
    std::string result(text);
    for (char& letter : result)
        if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
    return result;
}

std::string ToLower(std::string_view text) {
    std::string result(text);
    for (char& letter : result)
        if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
    return result;
}

}  // namespace ZVK
