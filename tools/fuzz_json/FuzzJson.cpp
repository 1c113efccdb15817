#include "engine/Json.h"

#include <cstdio>
#include <cstdlib>

// Feeds the reader with whatever a fuzzer thinks of, and checks that what it read survives being written and read
// again. It needs clang++ and libclang-rt-14-dev:
//
//     cmake -G Ninja -B build-fuzz -DFUZZ=ON -DCMAKE_CXX_COMPILER=clang++ && ninja -C build-fuzz fuzz_json
//     mkdir -p build-fuzz/found && cd build-fuzz/found
//     ../bin/fuzz_json -jobs=3 -workers=3 -runs=4000000 . ../../tools/fuzz_json/seeds
//
// The first byte of an input says how the rest is read.

using namespace Engine;

namespace {

enum class Kind : uint8_t { Low, High = 200 };
ENUM_NAMES(Kind, Low, High)

struct Shape {
    virtual void Draw() const = 0;
    std::string Name;
    RECORD_FAMILY(Shape, Name)
};
struct Square : Shape {
    double Side = 0;
    void Draw() const override {}
    RECORD_OF(Square, Shape, Side)
};
struct Plain {
    uint64_t Big = 0;
    int8_t Small = 0;
    RECORD(Plain, Big, Small)
};
struct All {
    bool B = false;
    int32_t I = 0;
    uint16_t U = 0;
    float F = 0;
    std::string T;
    Kind E = Kind::Low;
    DateTime D;
    TimeSpan S;
    AnyValue A;
    Plain R;
    std::optional<Plain> O;
    std::optional<std::vector<int64_t>> OL;
    std::shared_ptr<All> P;
    std::vector<std::shared_ptr<Shape>> LP;
    std::vector<std::optional<float>> LO;
    std::vector<std::vector<AnyValue>> LL;
    Dictionary<std::string, std::shared_ptr<All>> M;
    Dictionary<Kind, Plain> ME;
    Dictionary<int64_t, std::vector<std::string>> MI;
    RECORD(All, B, I, U, F, T, E, D, S, A, R, O, OL, P, LP, LO, LL, M, ME, MI)
};

constexpr const RecordInfo& (*records[])() = {&Shape::Record, &Square::Record, &Plain::Record, &All::Record};

void Expect(bool isTrue, std::string_view what, std::string_view text) {
    if (isTrue) return;
    std::fprintf(stderr, "%.*s: %.*s\n", int(what.size()), what.data(), int(text.size()), text.data());
    std::abort();
}

template <class T>
void Check(std::string_view text, const JsonReading& how, TypeNames names) {
    auto value = ReadJson<T>(text, how);
    if (!value) return;
    std::string written = WriteJson(*value, names);
    JsonReading strict{.Warn = [&](std::string_view problem) { Expect(false, problem, written); }};
    auto again = ReadJson<T>(written, strict);
    Expect(again && WriteJson(*again, names) == written, "changed by reading it again", written);
}

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    AddRecords({"Fuzz", "fuzz", records});
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (!size) return 0;
    std::string_view text(reinterpret_cast<const char*>(data) + 1, size - 1);
    JsonReading how{.Warn = [](std::string_view problem) { Expect(!problem.empty(), "no problem", ""); },
        .IsContent = (*data & 1) != 0};
    TypeNames names = *data & 2 ? TypeNames::Always : TypeNames::WhereNeeded;
    switch (*data >> 2 & 3) {
        case 0:
        case 1: Check<All>(text, how, names); break;
        case 2: Check<std::vector<std::shared_ptr<Shape>>>(text, how, names); break;
        case 3:
            if (JsonValue value = JsonValue::Parse(text)) {
                std::string written = value.ToJson();
                Expect(JsonValue::Parse(written).ToJson() == written, "changed by parsing it again", written);
            }
    }
    return 0;
}
