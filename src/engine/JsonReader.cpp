#include "engine/Json.h"
#include "engine/JsonText.h"
#include "engine/RecordClass.h"
#include "engine/Utf8.h"

#include <algorithm>
#include <boost/json/basic_parser_impl.hpp>
#include <boost/json/stream_parser.hpp>
#include <functional>

namespace Engine {

namespace {

namespace json = boost::json;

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

// Takes the parser's events and fills what they describe. What can't be read is left out of its list or dictionary, or
// keeps its value, and reading goes on.
class Reader {
public:
    static constexpr std::size_t max_object_size = static_cast<std::size_t>(-1);
    static constexpr std::size_t max_array_size = static_cast<std::size_t>(-1);
    static constexpr std::size_t max_key_size = static_cast<std::size_t>(-1);
    static constexpr std::size_t max_string_size = static_cast<std::size_t>(-1);

    Reader(std::string_view source, const FieldType& type, void* value, const JsonReading& how)
        : _how(how), _source(source), _root{&type, value} {}

    // Whether the text held what was asked for, at least in part.
    bool HasRead() const { return _hasRead; }

    bool on_document_begin(json::error_code&) { return true; }
    bool on_document_end(json::error_code&) { return true; }
    bool on_comment_part(json::string_view, json::error_code&) { return true; }
    bool on_comment(json::string_view, json::error_code&) { return true; }

    bool on_object_begin(json::error_code&) { return Begin('{'); }
    bool on_array_begin(json::error_code&) { return Begin('['); }

    bool on_object_end(std::size_t, json::error_code&) {
        if (_skipped)
            --_skipped;
        else if (_any)
            EndAny('}');
        else if (_frames.back().IsSettled || Settle())
            _frames.pop_back();
        return true;
    }
    bool on_array_end(std::size_t, json::error_code&) {
        if (_skipped)
            --_skipped;
        else if (_any)
            EndAny(']');
        else
            _frames.pop_back();
        return true;
    }

    bool on_key_part(json::string_view part, std::size_t, json::error_code&) { return AddPart(part); }
    bool on_key(json::string_view last, std::size_t, json::error_code&) {
        WithText(last, [this](std::string_view key) {
            if (_any) {
                AppendText(Separated(), key);
                _any->Json += ':';
            } else {
                SetKey(key);
            }
        });
        return true;
    }

    bool on_string_part(json::string_view part, std::size_t, json::error_code&) { return AddPart(part); }
    bool on_string(json::string_view last, std::size_t, json::error_code&) {
        WithText(last, [this](std::string_view text) {
            if (_any)
                AppendText(Separated(), text);
            else if (Place place = Next(); place.Type && !SetText(place, text))
                Refuse(place, text);
        });
        return true;
    }

    bool on_number_part(json::string_view part, json::error_code&) { return AddPart(part); }
    bool on_int64(int64_t number, json::string_view last, json::error_code&) { return OnNumber(number, last); }
    bool on_uint64(uint64_t number, json::string_view last, json::error_code&) { return OnNumber(number, last); }
    bool on_double(double number, json::string_view last, json::error_code&) { return OnNumber(number, last); }

    bool on_bool(bool value, json::error_code&) {
        std::string_view text = value ? "true" : "false";
        if (_skipped) return true;
        if (_any) return Separated() += text, true;
        Place place = Next();
        if (!place.Type) return true;
        if (place.Type->Kind == FieldKind::Bool)
            *static_cast<bool*>(place.Field) = value;
        else if (place.Type->Kind == FieldKind::Any)
            static_cast<AnyValue*>(place.Field)->Json = text;
        else
            Refuse(place, text);
        return true;
    }

    bool on_null(json::error_code&) {
        if (_skipped) return true;
        if (_any) return Separated() += "null", true;
        Place place = NextSlot();
        if (!place.Type) return true;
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
        return true;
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

    // ---- Structure

    bool Begin(char bracket) {
        if (_skipped) return ++_skipped;
        if (_any) return BeginAny(bracket);
        Place place = Next();
        if (!place.Type) return ++_skipped;
        FieldKind kind = place.Type->Kind;
        if (kind == FieldKind::Any) {
            _any = static_cast<AnyValue*>(place.Field);
            _any->Json.clear();
            return BeginAny(bracket);
        }
        bool isList = bracket == '[';
        bool fits = isList ? kind == FieldKind::List
                           : kind == FieldKind::Record || kind == FieldKind::Pointer || kind == FieldKind::Map;
        if (!fits) {
            Refuse(place, isList ? "a list" : "an object");
            return ++_skipped;
        }
        if (kind == FieldKind::List || kind == FieldKind::Map) place.Type->Clear(place.Field);
        _typeName.clear();
        _frames.push_back({place});
        return true;
    }

    void SetKey(std::string_view key) {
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

    // Makes the object ready to take its members, now that its class is known. False when it has to be left out: its
    // frame is gone then.
    bool Settle() {
        Frame& frame = _frames.back();
        frame.IsSettled = true;
        const FieldType& type = *frame.At.Type;
        if (type.Kind == FieldKind::Map) return true;
        const RecordInfo& declared = type.Record();
        const RecordInfo* record = _typeName.empty() ? &declared : RecordClass::Find(_typeName, declared);
        if (type.Kind == FieldKind::Record && record) {
            frame.Object = static_cast<char*>(frame.At.Field);
            frame.Class = &RecordClass::Of(declared);
            return true;
        }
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
        if (type.Count(field) == count) return {type.Element, value};
        return {type.Element, value, &type, field};
    }

    // ---- Single values

    bool AddPart(json::string_view part) {
        _text.append(part.data(), part.size());
        return true;
    }
    // The parser gives long or escaped texts in parts.
    template <class F>
    void WithText(json::string_view last, F use) {
        if (!_skipped) {
            _at = last.data();
            if (_text.empty())
                use(std::string_view(last.data(), last.size()));
            else
                use(std::string_view(_text.append(last.data(), last.size())));
        }
        _text.clear();
    }

    template <class N>
    bool OnNumber(N number, json::string_view last) {
        WithText(last, [&](std::string_view text) {
            if (_any)
                Separated() += text;
            else if (Place place = Next(); place.Type && !SetNumber(place, number, text))
                Refuse(place, text);
        });
        return true;
    }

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
            // From the text, since the parser's own result may be off by the last bit.
            To exact = 0;
            auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), exact);
            if (error != std::errc()) exact = static_cast<To>(number);
            if (std::isfinite(exact)) to = exact;
            return std::isfinite(exact);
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
    bool BeginAny(char bracket) {
        Separated() += bracket;
        return ++_anyDepth;
    }
    void EndAny(char bracket) {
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
        // Texts with escapes lie elsewhere; the line of what came before them is known then.
        if (_how.IsContent && !std::less<>()(_at, _source.data()) &&
            std::less<>()(_at, _source.data() + _source.size()))
            problem = "line " + std::to_string(std::count(_source.data(), _at, '\n') + 1) + ": " + problem;
        _how.Warn(problem);
    }

    const JsonReading& _how;
    std::string_view _source;
    const char* _at = nullptr;  // the last text or number that came
    Place _root;
    bool _hasRead = true;
    std::vector<Frame> _frames;
    size_t _skipped = 0;       // how deep we are in something that nobody wants
    std::string _text;         // the parts of a text that have come
    std::string _key;          // of the entry of a map that comes next
    std::string _typeName;     // of the object that has just begun
    bool _isTypeName = false;  // it comes next
    AnyValue* _any = nullptr;  // the value that is being written, and how deep we are in it
    size_t _anyDepth = 0;
};

json::parse_options OptionsFor(bool isContent) {
    json::parse_options options;
    options.max_depth = 200;
    options.allow_comments = options.allow_trailing_commas = isContent;
    options.allow_invalid_utf8 = true;  // there is none left
    return options;
}

std::string Describe(std::string_view text, size_t at, const json::error_code& error) {
    auto line = std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(std::min(at, text.size())), '\n');
    return "line " + std::to_string(line + 1) + ": " + error.message();
}

JsonValue Convert(const json::value& from) {
    JsonValue value;
    switch (from.kind()) {
        case json::kind::null: break;
        case json::kind::bool_:
            value.What = JsonValue::Kind::Bool;
            value.Number = from.get_bool();
            break;
        case json::kind::string:
            value.What = JsonValue::Kind::Text;
            value.Text = json::string_view(from.get_string());
            break;
        case json::kind::array:
            value.What = JsonValue::Kind::List;
            for (auto& item : from.get_array()) value.Items.push_back(Convert(item));
            break;
        case json::kind::object:
            value.What = JsonValue::Kind::Object;
            for (auto& member : from.get_object())
                value.Members.push_back({std::string(member.key()), Convert(member.value())});
            break;
        default: value.What = JsonValue::Kind::Number; value.Number = from.to_number<double>();
    }
    return value;
}

}  // namespace

bool ReadJson(std::string_view text, const FieldType& type, void* value, const JsonReading& how, std::string* problem) {
    std::string repaired;
    if (!IsUtf8(text)) text = repaired = ToUtf8(text);
    json::basic_parser<Reader> parser(OptionsFor(how.IsContent), text, type, value, how);
    json::error_code error;
    size_t read = parser.write_some(false, text.data(), text.size(), error);
    if (!error && read < text.size()) error = json::error::extra_data;
    if (error && problem) *problem = Describe(text, read, error);
    return !error && parser.handler().HasRead();
}

JsonValue JsonValue::Parse(std::string_view text, std::string* problem) {
    std::string repaired;
    if (!IsUtf8(text)) text = repaired = ToUtf8(text);
    json::stream_parser parser({}, OptionsFor(true));
    json::error_code error;
    size_t read = parser.write_some(text.data(), text.size(), error);
    if (!error) parser.finish(error);
    if (!error && read < text.size()) error = json::error::extra_data;
    if (!error) return Convert(parser.release());
    if (problem) *problem = Describe(text, read, error);
    return {};
}

}  // namespace Engine
