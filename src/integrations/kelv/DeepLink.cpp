/*
 * Reads the query of the launch address into two sets of parameters. LoadDeepLink empties both,
 * lets DecodeQueryParameters split the address, and copies each pair into the first set and the
 * prefixed ones into the second as well. An address that can't be split leaves both sets empty.
 */
#include "integrations/kelv/DeepLink.h"

#include "integrations/kelv/Logger.h"

namespace Kelv {

namespace {

// The pieces between separators, without empty ones.
std::vector<std::string_view> SplitAt(std::string_view text, std::string_view separators) {
    std::vector<std::string_view> pieces;
    while (!text.empty()) {
        std::string_view piece = text.substr(0, text.find_first_of(separators));
        if (!piece.empty()) pieces.push_back(piece);
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
    }
    return pieces;
}

}  // namespace

std::optional<Dictionary<std::string, std::string>> DecodeQueryParameters(std::string_view url) {
    url = url.substr(0, url.find('#'));
    // Without a "?" the search gives npos, which is cut to the size, so that nothing is left and
    // the result is empty rather than none.
    url.remove_prefix(std::min(url.find('?'), url.size()));
    url.remove_prefix(std::min(url.find_first_not_of('?'), url.size()));

    Dictionary<std::string, std::string> parameters;
    for (std::string_view pair : SplitAt(url, "&;")) {
        auto parts = SplitAt(pair, "=");
        if (parts.empty()) return {};
        std::string value;
        // A value may hold "=" itself: "a=b=c" gives "a" the value "b=c".
        for (size_t i = 1; i < parts.size(); ++i) value += (i > 1 ? "=" : "") + std::string(parts[i]);
        if (std::string* known = parameters.Find(parts[0]))
            *known += "," + value;
        else
            parameters[parts[0]] = value;
    }
    return parameters;
}

void DeepLink::LoadDeepLink() {
    UrlParameters.Clear();
    KelvParameters.Clear();
    auto parameters = DecodeQueryParameters(_absoluteUrl);
    if (!parameters) return _log->LogWarning("Unable to parse DeepLink: " + _absoluteUrl);
    for (const auto& [name, value] : *parameters) {
        UrlParameters.AddParam(name, value);
        if (name.starts_with("kelv_")) KelvParameters.AddParam(name, value);
    }
}

}  // namespace Kelv
