// A record whose list misses a member loses it on every way to the server and back, without a word.

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <sstream>

namespace {

struct Token {
    std::string Text;
    int Line;
};

// Words and single signs, without comments, texts and preprocessor lines.
struct Source {
    std::vector<Token> Tokens;
    std::set<int> Excused;  // lines with a comment that says "unlisted"

    explicit Source(const std::string& text) {
        int line = 1;
        auto isWord = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
        for (size_t at = 0, end = 0; at < text.size(); line += std::count(&text[at], &text[end], '\n'), at = end) {
            auto upTo = [&](std::string_view stop, size_t from) {
                size_t found = text.find(stop, from);
                return found == text.npos ? text.size() : found + stop.size();
            };
            end = at + 1;
            if (text.compare(at, 2, "//") == 0) {
                end = upTo("\n", at) - 1;
                if (text.substr(at, end - at).find("unlisted") != text.npos) Excused.insert(line);
            } else if (text.compare(at, 2, "/*") == 0) {
                end = upTo("*/", at + 2);
            } else if (text.compare(at, 3, "R\"(") == 0) {
                end = upTo(")\"", at);
            } else if (text[at] == '#') {
                do end = upTo("\n", end);
                while (end < text.size() && text[end - 2] == '\\');
            } else if (text[at] == '"' || text[at] == '\'') {
                while (end < text.size() && text[end] != text[at]) end += text[end] == '\\' ? 2 : 1;
                end = std::min(end + 1, text.size());
            } else if (isWord(text[at])) {
                while (end < text.size() && isWord(text[end])) ++end;
                Tokens.push_back({text.substr(at, end - at), line});
            } else if (!std::isspace(static_cast<unsigned char>(text[at]))) {
                Tokens.push_back({text.substr(at, 1), line});
            }
        }
    }

    bool IsList(size_t at) const {
        const std::string& text = Tokens[at].Text;
        return (text == "RECORD" || text == "RECORD_OF" || text == "RECORD_FAMILY") && Tokens[at + 1].Text == "(";
    }

    static constexpr std::string_view Opening = "({[<", Closing = ")}]>";
    bool Opens(size_t at) const { return Opening.find(Tokens[at].Text) != Opening.npos; }

    // The place behind the bracket that closes the one at `at`.
    size_t Skip(size_t at) const {
        const std::string& open = Tokens[at].Text;
        std::string_view close = Closing.substr(Opening.find(open), 1);
        for (int depth = 0; at < Tokens.size(); ++at) {
            if (Tokens[at].Text == open) ++depth;
            if (Tokens[at].Text == close && --depth == 0) return at + 1;
        }
        return at;
    }

    // The data members declared in the class body that begins at `at`.
    std::vector<Token> Members(size_t at) const {
        static const std::set<std::string> others{
            "using", "typedef", "friend", "static", "struct", "class", "enum", "union", "template", "virtual"};
        std::vector<Token> members, names;  // found so far, and in the present declaration
        std::string first;                  // its first word
        Token last;
        bool isFunction = false;
        auto end = [&] {
            if (!isFunction && !others.count(first)) members.insert(members.end(), names.begin(), names.end());
            names.clear();
            first.clear();
            isFunction = false;
        };
        while (at < Tokens.size() && Tokens[at].Text != "}") {
            const std::string& text = Tokens[at].Text;
            if (Opens(at)) {
                isFunction |= text == "(";
                bool isBody = text == "{" && isFunction, isList = IsList(at - 1);
                at = Skip(at);
                if (isBody || isList) end();  // no semicolon follows
                continue;
            }
            if (text == ";" || text == ",") names.push_back(last);
            if (text == ";" || first == "public" || first == "protected" || first == "private") {
                end();
            } else if (text == "=") {
                while (Tokens[at + 1].Text != ";" && Tokens[at + 1].Text != ",")
                    at = Opens(at + 1) && Tokens[at + 1].Text != "<" ? Skip(at + 1) - 1 : at + 1;
            } else {
                isFunction |= text == "operator";
                if (first.empty()) first = text;
                last = Tokens[at];
            }
            ++at;
        }
        return members;
    }

    std::vector<Token> Unlisted() const {
        std::vector<Token> unlisted;
        for (size_t at = 0; at + 1 < Tokens.size(); ++at) {
            if (!IsList(at)) continue;
            std::set<std::string> listed;
            for (size_t i = at + 1, end = Skip(i); i < end; ++i) listed.insert(Tokens[i].Text);
            size_t body = at;
            for (int depth = 0; depth < 1; depth += Tokens[body].Text == "{" ? 1 : Tokens[body].Text == "}" ? -1 : 0)
                --body;
            for (const Token& member : Members(body + 1))
                if (!listed.count(member.Text) && !Excused.count(member.Line)) unlisted.push_back(member);
        }
        return unlisted;
    }
};

}  // namespace

TEST(Sources, RecordsListAllTheirMembers) {
    Source sample(R"(
        #define RECORD(Self, ...) \
            nothing
        struct Plain { int A = 0; RECORD(Plain, A) };
        struct Sample : Plain {
            enum class Kind { One, Two };
            Sample() : B(1) {}
            int B{2}, Missing1 = f(1, 2);  // a note; Other
            std::map<int, std::function<void(int)>> C = {{1, {}}}, Missing2;
            static constexpr int Size = 3;
            int Cache = 0;  // unlisted: counted anew
            bool operator==(const Sample&) const = default;
            int Sum() const { int sum = B; return sum; }
            RECORD_OF(Sample, Plain, B,
                      C)
        private:
            ZVK::Rule Missing3;
        };)");
    std::string missing;
    for (const Token& member : sample.Unlisted()) missing += member.Text + " ";
    EXPECT_EQ(missing, "Missing1 Missing2 Missing3 ");

    std::error_code none;  // the server isn't there from the start
    for (std::string folder : {"/src", "/server"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCE_DIR + folder, none)) {
            if (!file.is_regular_file()) continue;
            std::stringstream text;
            text << std::ifstream(file.path()).rdbuf();
            for (const Token& member : Source(text.str()).Unlisted())
                ADD_FAILURE() << file.path().string() << ":" << member.Line << ": " << member.Text
                              << " isn't listed in its RECORD";
        }
    }
}
