#include "engine/Json.h"
#include "engine/JsonText.h"
#include "engine/RecordClass.h"
#include "engine/Utf8.h"

#include <algorithm>
#include <boost/json/basic_parser_impl.hpp>
#include <functional>

namespace Engine {

namespace {

namespace json = boost::json;

size_t LineAt(std::string_view text, size_t at) {
    return static_cast<size_t>(std::count(text.begin(), text.begin() + std::min(at, text.size()), '\n')) + 1;
}

// Where a value goes.
struct Place {
    const FieldType* Type = nullptr;
    void* Field = nullptr;
    // Who made room for it, and takes it back when the value can't be read.
    const FieldType* MakerType = nullptr;
    void* Maker = nullptr;

    void TakeBack() const {
        if (Maker) MakerType->TakeBack(Maker);
    }
};

// Takes a number from its text, since the parser's own result may be off by the last bit. False when it is too large.
template <class To, class N>
bool StoreReal(To& to, N number, std::string_view text) {
    To exact = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), exact);
    if (error != std::errc()) exact = static_cast<To>(number);
    if (std::isfinite(exact)) to = exact;
    return std::isfinite(exact);
}

// Turns the parser's events into calls of `Self`: Open and Close with a bracket, Key, Text, Number, Bool and Null.
template <class Self>
class Handler {
public:
    static constexpr std::size_t max_object_size = static_cast<std::size_t>(-1);
    static constexpr std::size_t max_array_size = static_cast<std::size_t>(-1);
    static constexpr std::size_t max_key_size = static_cast<std::size_t>(-1);
    static constexpr std::size_t max_string_size = static_cast<std::size_t>(-1);

    bool on_document_begin(json::error_code&) { return true; }
    bool on_document_end(json::error_code&) { return true; }
    bool on_comment_part(json::string_view, json::error_code&) { return true; }
    bool on_comment(json::string_view, json::error_code&) { return true; }

    bool on_object_begin(json::error_code&) { return Call(&Self::Open, '{'); }
    bool on_object_end(std::size_t, json::error_code&) { return Call(&Self::Close, '}'); }
    bool on_array_begin(json::error_code&) { return Call(&Self::Open, '['); }
    bool on_array_end(std::size_t, json::error_code&) { return Call(&Self::Close, ']'); }
    bool on_bool(bool value, json::error_code&) { return Call(&Self::Bool, value); }
    bool on_null(json::error_code&) { return Call(&Self::Null); }

    // Long and escaped texts come in parts.
    bool on_key_part(json::string_view part, std::size_t, json::error_code&) { return AddPart(part); }
    bool on_string_part(json::string_view part, std::size_t, json::error_code&) { return AddPart(part); }
    bool on_number_part(json::string_view part, json::error_code&) { return AddPart(part); }
    bool on_key(json::string_view last, std::size_t, json::error_code&) { return Call(&Self::Key, Whole(last)); }
    bool on_string(json::string_view last, std::size_t, json::error_code&) { return Call(&Self::Text, Whole(last)); }
    bool on_int64(int64_t number, json::string_view last, json::error_code&) {
        return Call(&Self::template Number<int64_t>, number, Whole(last));
    }
    bool on_uint64(uint64_t number, json::string_view last, json::error_code&) {
        return Call(&Self::template Number<uint64_t>, number, Whole(last));
    }
    bool on_double(double number, json::string_view last, json::error_code&) {
        return Call(&Self::template Number<double>, number, Whole(last));
    }

    std::string_view Source;  // the text that is read

protected:
    size_t LineNow() const { return LineAt(Source, _at); }

private:
    template <class... Wanted, class... Given>
    bool Call(void (Self::*what)(Wanted...), Given... values) {
        (static_cast<Self*>(this)->*what)(values...);
        return true;
    }
    bool AddPart(json::string_view part) {
        if (!std::exchange(_hasParts, true)) _parts.clear();
        _parts.append(part.data(), part.size());
        return true;
    }
    std::string_view Whole(json::string_view last) {
        // What had escapes lies elsewhere; then the place of what came before has to do.
        if (std::less<>()(Source.data(), last.data()) && std::less<>()(last.data(), Source.data() + Source.size()))
            _at = static_cast<size_t>(last.data() - Source.data());
        if (!std::exchange(_hasParts, false)) return last;
        return _parts.append(last.data(), last.size());
    }

    std::string _parts;
    bool _hasParts = false;
    size_t _at = 0;  // where the last text or number stands
};

// Fills what the text describes. What can't be read is left out of its list or dictionary, or keeps its value, and
// reading goes on.
class Reader : public Handler<Reader> {
public:
    Reader(const FieldType& type, void* value, const JsonReading& how) : _how(how), _root{&type, value} {}

    // Whether the text held what was asked for, at least in part.
    bool HasRead() const { return _hasRead; }

    void Open(char bracket) {
        if (_skipped) return void(++_skipped);
        if (_any) return OpenAny(bracket);
        Place place = Next();
        if (!place.Type) return void(++_skipped);
        FieldKind kind = place.Type->Kind;
        if (kind == FieldKind::Any) {
            _any = static_cast<AnyValue*>(place.Field);
            _any->Json.clear();
            return OpenAny(bracket);
        }
        bool isList = bracket == '[';
        bool fits = isList ? kind == FieldKind::List
                           : kind == FieldKind::Record || kind == FieldKind::Pointer || kind == FieldKind::Map;
        if (!fits) {
            Refuse(place, isList ? "a list" : "an object");
            return void(++_skipped);
        }
        if (kind == FieldKind::List || kind == FieldKind::Map) place.Type->Clear(place.Field);
        _typeName.clear();
        _frames.push_back({.At = place, .IsSettled = isList});
    }

    void Close(char bracket) {
        if (_skipped) return void(--_skipped);
        if (_any) return CloseAny(bracket);
        if (_frames.back().IsSettled || Settle()) _frames.pop_back();
    }

    void Key(std::string_view key) {
        if (_skipped) return;
        if (_any) {
            AppendText(Separated(), key);
            _any->Json += ':';
            return;
        }
        if (!_frames.back().IsSettled) {
            _isTypeName = key == "$type" && _typeName.empty();
            if (_isTypeName) return;
            if (!Settle()) return void(_skipped = 1);
        }
        Frame& frame = _frames.back();
        if (frame.Class)
            frame.Member = frame.Class->FindField(key, frame.Expected);
        else
            _key = key;
    }

    void Text(std::string_view text) {
        if (_skipped) return;
        if (_any) return AppendText(Separated(), text);
        if (Place place = Next(); place.Type && !SetText(place, text)) Refuse(place, text);
    }

    template <class N>
    void Number(N number, std::string_view text) {
        if (_skipped) return;
        if (_any) return void(Separated() += text);
        if (Place place = Next(); place.Type && !SetNumber(place, number, text)) Refuse(place, text);
    }

    void Bool(bool value) {
        std::string_view text = value ? "true" : "false";
        if (_skipped) return;
        if (_any) return void(Separated() += text);
        Place place = Next();
        if (!place.Type) return;
        if (place.Type->Kind == FieldKind::Bool)
            *static_cast<bool*>(place.Field) = value;
        else if (place.Type->Kind == FieldKind::Any)
            static_cast<AnyValue*>(place.Field)->Json = text;
        else
            Refuse(place, text);
    }

    void Null() {
        if (_skipped) return;
        if (_any) return void(Separated() += "null");
        Place place = NextSlot();
        if (!place.Type) return;
        if (_frames.empty()) _hasRead = false;
        switch (place.Type->Kind) {
            case FieldKind::Text: static_cast<std::string*>(place.Field)->clear(); break;
            case FieldKind::Any: static_cast<AnyValue*>(place.Field)->Json.clear(); break;
            case FieldKind::Optional:
            case FieldKind::List:
            case FieldKind::Map: place.Type->Clear(place.Field); break;
            case FieldKind::Record:
            case FieldKind::Pointer:
                if (place.Maker && place.MakerType->Kind == FieldKind::List)
                    place.TakeBack();  // lists of records never hold null
                else if (place.Type->Clear)
                    place.Type->Clear(place.Field);
                break;
            default: Refuse(place, "null");
        }
    }

private:
    // An object or a list that is being read.
    struct Frame {
        Place At;
        char* Object = nullptr;              // the record that is filled
        const RecordClass* Class = nullptr;  // its class; null for lists and maps
        const FieldInfo* Member = nullptr;   // which of its fields comes next; null for one that it doesn't have
        size_t Expected = 0;
        bool IsSettled = false;  // an object's first member may name its class; until then it isn't known
    };

    // Makes the object ready to take its members, now that its class is known. False when it has to be left out: its
    // frame is gone then.
    bool Settle() {
        Frame& frame = _frames.back();
        frame.IsSettled = true;
        const FieldType& type = *frame.At.Type;
        if (type.Kind == FieldKind::Map) return true;
        const RecordInfo& declared = type.Record();
        if (type.Kind == FieldKind::Record) {  // its class is fixed, whatever name it bears
            frame.Object = static_cast<char*>(frame.At.Field);
            frame.Class = &RecordClass::Of(declared);
            return true;
        }
        const RecordInfo* record = _typeName.empty() ? &declared : RecordClass::Find(_typeName, declared);
        if (!record || !record->Create) {
            Place place = frame.At;
            _frames.pop_back();
            Refuse(place, _typeName.empty() ? "an object without its $type" : _typeName);
            return false;
        }
        std::shared_ptr<void> object = record->Create();
        frame.Object = static_cast<char*>(object.get());
        frame.Class = &RecordClass::Of(*record);
        type.Set(frame.At.Field, object, frame.Object + record->OffsetOf(declared));
        return true;
    }

    // Where the next value goes; nowhere when nobody wants it. Optionals are filled through.
    Place Next() {
        Place place = NextSlot();
        while (place.Type && place.Type->Kind == FieldKind::Optional) {
            const FieldType& type = *place.Type;
            if (const void* value = type.Get(place.Field)) {
                place.Field = const_cast<void*>(value);
            } else {
                if (!place.Maker) {
                    place.MakerType = &type;
                    place.Maker = place.Field;
                }
                place.Field = type.Add(place.Field);
            }
            place.Type = type.Element;
        }
        return place;
    }

    Place NextSlot() {
        if (_isTypeName) {
            _isTypeName = false;
            return {&Detail::FieldTypeOf<std::string>, &_typeName};
        }
        if (_frames.empty()) return _root;
        Frame& frame = _frames.back();
        if (frame.Class) {
            if (!frame.Member) return {};
            return {frame.Member->Type, frame.Object + frame.Member->Offset};
        }
        const FieldType& type = *frame.At.Type;
        void* field = frame.At.Field;
        if (type.Kind == FieldKind::List) return {type.Element, type.Add(field), &type, field};

        alignas(8) char number[8] = {};
        void* key = type.Key->Kind == FieldKind::Text ? static_cast<void*>(&_key) : number;
        if (key == number && !SetText({type.Key, number}, _key)) {
            Warn("a key can't be " + _key);
            return {};
        }
        size_t count = type.Count(field);
        void* value = type.AddKey(field, key);
        if (type.Count(field) == count) {
            if (_how.IsContent) Warn(_key + " stands there twice");
            return {type.Element, value};
        }
        return {type.Element, value, &type, field};
    }

    // ---- Single values

    template <class N>
    static bool SetNumber(const Place& place, N number, std::string_view text) {
        switch (place.Type->Kind) {
            case FieldKind::Text: *static_cast<std::string*>(place.Field) = text; return true;
            case FieldKind::Any: static_cast<AnyValue*>(place.Field)->Json = text; return true;
            case FieldKind::Enum: return SetNumber({place.Type->Element, place.Field}, number, text);
            default: return WithNumber(*place.Type, place.Field, [&](auto& to) { return Store(to, number, text); });
        }
    }

    template <class To, class N>
    static bool Store(To& to, N number, std::string_view text) {
        if constexpr (std::is_floating_point_v<To>) {
            return StoreReal(to, number, text);
        } else if constexpr (std::is_floating_point_v<N>) {
            // Whole numbers may be written as 1.0 or 1e3.
            constexpr double limit = 9.2e18;
            return number > -limit && number < limit && number == std::floor(number) &&
                   Store(to, static_cast<int64_t>(number), text);
        } else {
            if (!std::in_range<To>(number)) return false;
            to = static_cast<To>(number);
            return true;
        }
    }

    template <class N>
    static bool SetParsed(const Place& place, std::string_view text) {
        N number{};
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        return error == std::errc() && end == text.data() + text.size() && SetNumber(place, number, text);
    }

    bool SetText(const Place& place, std::string_view text) {
        switch (place.Type->Kind) {
            case FieldKind::Text: *static_cast<std::string*>(place.Field) = text; return true;
            case FieldKind::Any: {
                auto& json = static_cast<AnyValue*>(place.Field)->Json;
                json.clear();
                AppendText(json, text);
                return true;
            }
            case FieldKind::Date: return SetIf(place, DateTime::Parse(text));
            case FieldKind::Span: return SetIf(place, TimeSpan::Parse(text));
            case FieldKind::Bool:
                return SetIf(place, text == "true" || text == "false" ? std::optional(text == "true") : std::nullopt);
            case FieldKind::Reference:
            case FieldKind::Picture:
            case FieldKind::Pointer:
            case FieldKind::Record: return _how.Resolve && _how.Resolve(*place.Type, place.Field, text);
            case FieldKind::List:
            case FieldKind::Map: return false;
            case FieldKind::Enum:
                if (auto number = place.Type->Enum().NumberOf(text)) return SetNumber(place, *number, text);
                [[fallthrough]];
            default:
                return SetParsed<int64_t>(place, text) || SetParsed<uint64_t>(place, text) ||
                       SetParsed<double>(place, text);
        }
    }
    template <class T>
    static bool SetIf(const Place& place, const std::optional<T>& value) {
        if (value) *static_cast<T*>(place.Field) = *value;
        return value.has_value();
    }

    // ---- Any values: kept as text, written again from the parser's events

    std::string& Separated() {
        std::string& json = _any->Json;
        if (!json.empty() && json.back() != '[' && json.back() != '{' && json.back() != ':') json += ',';
        return json;
    }
    void OpenAny(char bracket) {
        Separated() += bracket;
        ++_anyDepth;
    }
    void CloseAny(char bracket) {
        _any->Json += bracket;
        if (--_anyDepth == 0) _any = nullptr;
    }

    // ---- Faults

    void Refuse(const Place& place, std::string_view value) {
        std::string path;
        for (const Frame& frame : _frames)
            if (frame.Member) path += (path.empty() ? "" : ".") + std::string(frame.Member->Name);
        Warn((path.empty() ? "it" : path) + " can't be " + std::string(value.substr(0, 100)));
        place.TakeBack();
        if (_frames.empty()) _hasRead = false;
    }

    void Warn(std::string problem) const {
        if (!_how.Warn) return;
        if (_how.IsContent) problem = "line " + std::to_string(LineNow()) + ": " + problem;
        _how.Warn(problem);
    }

    const JsonReading& _how;
    Place _root;
    bool _hasRead = true;
    std::vector<Frame> _frames;
    size_t _skipped = 0;       // how deep we are in something that nobody wants
    std::string _key;          // of the entry of a map that comes next
    std::string _typeName;     // of the object that has just begun
    bool _isTypeName = false;  // comes next
    AnyValue* _any = nullptr;  // the value that is being written, and how deep we are in it
    size_t _anyDepth = 0;
};

// Makes a tree of the text.
class Builder : public Handler<Builder> {
public:
    JsonValue Root;

    void Open(char bracket) { _open.push_back(&Add(bracket == '{' ? JsonValue::Kind::Object : JsonValue::Kind::List)); }
    void Close(char) { _open.pop_back(); }
    void Key(std::string_view key) { _open.back()->Members.push_back({std::string(key), {}}); }
    void Text(std::string_view text) { Add(JsonValue::Kind::Text).Text = text; }
    template <class N>
    void Number(N number, std::string_view text) {
        StoreReal(Add(JsonValue::Kind::Number).Number, number, text);
    }
    void Bool(bool value) { Add(JsonValue::Kind::Bool).Number = value; }
    void Null() { Add(JsonValue::Kind::Null); }

private:
    JsonValue& Add(JsonValue::Kind kind) {
        JsonValue* place = &Root;
        if (!_open.empty()) {
            JsonValue& parent = *_open.back();
            place = parent.What == JsonValue::Kind::List ? &parent.Items.emplace_back() : &parent.Members.back().Value;
        }
        place->What = kind;
        return *place;
    }

    std::vector<JsonValue*> _open;  // the objects and lists that we are in
};

json::parse_options OptionsFor(bool isContent) {
    json::parse_options options;
    options.max_depth = 200;
    options.allow_comments = options.allow_trailing_commas = isContent;
    options.allow_invalid_utf8 = true;  // there is none left
    return options;
}

template <class H>
bool Run(json::basic_parser<H>& parser, std::string_view text, std::string* problem) {
    std::string repaired;
    if (!IsUtf8(text)) text = repaired = ToUtf8(text);
    parser.handler().Source = text;
    json::error_code error;
    size_t read = parser.write_some(false, text.data(), text.size(), error);
    if (!error && read < text.size()) error = json::error::extra_data;
    if (error && problem) *problem = "line " + std::to_string(LineAt(text, read)) + ": " + error.message();
    return !error;
}

}  // namespace

bool ReadJson(std::string_view text, const FieldType& type, void* value, const JsonReading& how, std::string* problem) {
    json::basic_parser<Reader> parser(OptionsFor(how.IsContent), type, value, how);
    std::string fault;
    if (Run(parser, text, problem ? problem : &fault)) return parser.handler().HasRead();
    if (!problem && how.Warn) how.Warn(fault);
    return false;
}

JsonValue JsonValue::Parse(std::string_view text, std::string* problem) {
    json::basic_parser<Builder> parser(OptionsFor(true));
    return Run(parser, text, problem) ? std::move(parser.handler().Root) : JsonValue();
}

}  // namespace Engine
