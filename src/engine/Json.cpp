#include "engine/Json.h"

#include "engine/JsonText.h"

#include <boost/json/basic_parser_impl.hpp>
#include <boost/json/stream_parser.hpp>
#include <cstring>
#include <limits>
#include <unordered_map>

namespace Engine {

namespace {

namespace json = boost::json;

// ---- Record classes, as the reader and the writer need them

struct FlatField {
    std::string_view Name;
    size_t Offset;
    const FieldType* Type;
};

// All fields of a class, those of its bases first, with offsets from the class's own start.
struct FlatRecord {
    const RecordInfo* Info;
    std::vector<FlatField> Fields;
    std::string TypeName;  // as it travels; empty for a class that no table names

    const FlatField* Find(std::string_view name, size_t& expected) const {
        for (size_t i = 0; i < Fields.size(); ++i) {
            size_t at = expected + i < Fields.size() ? expected + i : expected + i - Fields.size();
            if (Fields[at].Name != name) continue;
            expected = at + 1;
            return &Fields[at];
        }
        auto equal = [](char a, char b) { return std::tolower((unsigned char)a) == std::tolower((unsigned char)b); };
        for (const FlatField& field : Fields)
            if (field.Name.size() == name.size() && std::equal(name.begin(), name.end(), field.Name.begin(), equal))
                return &field;
        return nullptr;
    }
};

size_t BaseOffset(const RecordInfo& record) {
    auto somewhere = reinterpret_cast<char*>(uintptr_t{1} << 20);  // only for the difference; nothing is read there
    return static_cast<size_t>(static_cast<char*>(record.ToBase(somewhere)) - somewhere);
}

void AddFields(std::vector<FlatField>& fields, const RecordInfo& record, size_t offset) {
    if (record.Base) AddFields(fields, record.Base(), offset + BaseOffset(record));
    for (const FieldInfo& field : record.Fields) fields.push_back({field.Name, offset + field.Offset, field.Type});
}

struct Registry {
    std::unordered_map<const RecordInfo*, FlatRecord> Flat;
    std::unordered_map<std::string, const RecordInfo*> ByTypeName, ByShortName;
};
Registry& Classes() {
    static Registry registry;
    return registry;
}

const FlatRecord& Flatten(const RecordInfo& record) {
    auto [found, isNew] = Classes().Flat.try_emplace(&record);
    if (isNew) {
        found->second.Info = &record;
        AddFields(found->second.Fields, record, 0);
    }
    return found->second;
}

// The older servers' names of the module that defines the replies.
std::string NormalName(std::string_view typeName) {
    std::string name(typeName);
    constexpr std::string_view old = ", Quarn.ZVK.GameServer";
    if (name.ends_with(old)) name.replace(name.size() - old.size(), old.size(), ", zvk.gameserver");
    return name;
}

const RecordInfo* FindClass(std::string_view typeName, bool isContent) {
    auto& known = isContent ? Classes().ByShortName : Classes().ByTypeName;
    auto found = known.find(isContent ? std::string(typeName) : NormalName(typeName));
    return found == known.end() ? nullptr : found->second;
}

// ---- Reading

class Reader {
public:
    static constexpr std::size_t max_object_size = static_cast<std::size_t>(-1);
    static constexpr std::size_t max_array_size = static_cast<std::size_t>(-1);
    static constexpr std::size_t max_key_size = static_cast<std::size_t>(-1);
    static constexpr std::size_t max_string_size = static_cast<std::size_t>(-1);

    Reader(const FieldType& type, void* value, const JsonReading& how) : _how(how), _root{&type, value} {}
    Reader(const RecordInfo& record, void* value, const JsonReading& how)
        : _how(how), _root{&anyRecord, value}, _rootRecord(&record) {}

    bool on_document_begin(json::error_code&) { return true; }
    bool on_document_end(json::error_code&) { return true; }
    bool on_comment_part(json::string_view, json::error_code&) { return true; }
    bool on_comment(json::string_view, json::error_code&) { return true; }

    bool on_object_begin(json::error_code&) {
        if (_skipped) return ++_skipped;
        if (_raw) return Raw('{');
        Place place = Next();
        if (!place.Type) return ++_skipped;
        switch (place.Type->Kind) {
            case FieldKind::Any: return StartRaw(place, '{');
            case FieldKind::Record:
                _frames.push_back({place, &Flatten(place.Type == &anyRecord ? *_rootRecord : place.Type->Record())});
                return true;
            case FieldKind::Map:
                place.Type->Clear(place.Field);
                _frames.push_back({place});
                return true;
            case FieldKind::Pointer:
                // Its first member may name the class.
                _frames.push_back({place});
                _frames.back().IsOpen = true;
                return true;
            default: Complain(place, "an object"); return ++_skipped;
        }
    }

    bool on_object_end(std::size_t, json::error_code&) {
        if (_skipped) return EndSkipped();
        if (_raw) return EndRaw('}');
        if (_frames.back().IsOpen) Settle(_frames.back(), nullptr);
        Pop();
        return true;
    }

    bool on_array_begin(json::error_code&) {
        if (_skipped) return ++_skipped;
        if (_raw) return Raw('[');
        Place place = Next();
        if (!place.Type) return ++_skipped;
        if (place.Type->Kind == FieldKind::Any) return StartRaw(place, '[');
        if (place.Type->Kind != FieldKind::List) {
            Complain(place, "a list");
            return ++_skipped;
        }
        place.Type->Clear(place.Field);
        _frames.push_back({place});
        return true;
    }

    bool on_array_end(std::size_t, json::error_code&) {
        if (_skipped) return EndSkipped();
        if (_raw) return EndRaw(']');
        Pop();
        return true;
    }

    bool on_key_part(json::string_view part, std::size_t, json::error_code&) {
        _text.append(part.data(), part.size());
        return true;
    }
    bool on_key(json::string_view part, std::size_t, json::error_code&) {
        std::string_view key = Whole(part);
        if (!_skipped) {
            if (_raw) {
                Separate();
                AppendText(_raw->Json, key);
                _raw->Json += ':';
            } else {
                Frame& frame = _frames.back();
                frame.IsTypeName = key == "$type" && (frame.IsOpen || frame.IsFirst);
                frame.IsFirst = false;
                if (frame.IsOpen && !frame.IsTypeName) Settle(frame, nullptr);
                if (!frame.IsTypeName) {
                    if (frame.Record)
                        frame.Member = frame.Record->Find(key, frame.Expected);
                    else
                        frame.Key = key;
                }
            }
        }
        _text.clear();
        return true;
    }

    bool on_string_part(json::string_view part, std::size_t, json::error_code&) {
        _text.append(part.data(), part.size());
        return true;
    }
    bool on_string(json::string_view part, std::size_t, json::error_code&) {
        std::string_view text = Whole(part);
        if (!_skipped) {
            if (_raw) {
                Separate();
                AppendText(_raw->Json, text);
            } else if (!_frames.empty() && std::exchange(_frames.back().IsTypeName, false)) {
                if (_frames.back().IsOpen) Settle(_frames.back(), &text);
            } else if (Place place = Next(); place.Type) {
                Finish(place, SetText(place, text), text);
            }
        }
        _text.clear();
        return true;
    }

    bool on_number_part(json::string_view part, json::error_code&) {
        _text.append(part.data(), part.size());
        return true;
    }
    bool on_int64(int64_t number, json::string_view part, json::error_code&) { return OnNumber(number, part); }
    bool on_uint64(uint64_t number, json::string_view part, json::error_code&) { return OnNumber(number, part); }
    bool on_double(double number, json::string_view part, json::error_code&) { return OnNumber(number, part); }

    bool on_bool(bool value, json::error_code&) {
        if (_skipped) return true;
        if (_raw) return RawWord(value ? "true" : "false");
        Place place = Next();
        if (!place.Type) return true;
        place = Inside(place);
        bool isBool = place.Type->Kind == FieldKind::Bool;
        if (isBool) *static_cast<bool*>(place.Field) = value;
        if (place.Type->Kind == FieldKind::Any) isBool = SetAny(place, value ? "true" : "false");
        Finish(place, isBool, value ? "true" : "false");
        return true;
    }

    bool on_null(json::error_code&) {
        if (_skipped) return true;
        if (_raw) return RawWord("null");
        Place place = Next();
        if (!place.Type) return true;
        switch (place.Type->Kind) {
            case FieldKind::Text: static_cast<std::string*>(place.Field)->clear(); break;
            case FieldKind::Any: static_cast<AnyValue*>(place.Field)->Json.clear(); break;
            case FieldKind::Pointer:
                if (DropElement()) break;  // a list never holds null
                [[fallthrough]];
            case FieldKind::Optional:
            case FieldKind::List:
            case FieldKind::Map: place.Type->Clear(place.Field); break;
            case FieldKind::Record: break;
            default: Finish(place, false, "null");
        }
        return true;
    }

private:
    struct Place {
        const FieldType* Type = nullptr;
        void* Field = nullptr;
    };
    // An object or a list that is being read.
    struct Frame {
        Place At;
        const FlatRecord* Record = nullptr;  // null for lists and maps
        const FlatField* Member = nullptr;
        size_t Expected = 0;
        std::string Key;
        bool IsOpen = false;  // an object whose class isn't known yet
        bool IsFirst = true;  // nothing has come yet
        bool IsTypeName = false;
    };

    std::string_view Whole(json::string_view part) {
        if (_text.empty()) return {part.data(), part.size()};
        _text.append(part.data(), part.size());
        return _text;
    }

    // Where the next value goes. Nowhere for members that the record doesn't have.
    Place Next() {
        if (_frames.empty()) return _root;
        Frame& frame = _frames.back();
        if (frame.Record) {
            if (!frame.Member) return {};
            return {frame.Member->Type, static_cast<char*>(frame.At.Field) + frame.Member->Offset};
        }
        const FieldType& type = *frame.At.Type;
        if (type.Kind == FieldKind::List) return Inside({type.Element, type.Add(frame.At.Field)});
        return NextOfMap(frame, type);
    }

    // Optionals are filled through: a value that comes makes one.
    static Place Inside(Place place) {
        while (place.Type->Kind == FieldKind::Optional) place = {place.Type->Element, place.Type->Add(place.Field)};
        return place;
    }

    Place NextOfMap(Frame& frame, const FieldType& type) {
        alignas(8) char key[8] = {};
        void* address = key;
        if (type.Key->Kind == FieldKind::Text)
            address = &frame.Key;
        else if (!SetText({type.Key, key}, frame.Key)) {
            Warn("no such key: " + frame.Key);
            return {};
        }
        return {type.Element, type.AddKey(frame.At.Field, address)};
    }

    // Makes the object that stands behind a pointer, now that its class is known.
    void Settle(Frame& frame, const std::string_view* typeName) {
        const FieldType& type = *frame.At.Type;
        const RecordInfo& declared = type.Record();
        const RecordInfo* record = typeName ? FindClass(*typeName, _how.IsContent) : &declared;
        frame.IsOpen = false;
        if (!record || !record->IsA(declared) || !record->Create) {
            Warn("no " + std::string(declared.Name) + " of type " + std::string(typeName ? *typeName : "(none)"));
            Frame dropped = std::move(frame);
            _frames.pop_back();
            if (!DropElement()) type.Clear(dropped.At.Field);
            _skipped = 1;
            return;
        }
        std::shared_ptr<void> object = record->Create();
        void* asDeclared = object.get();
        for (const RecordInfo* from = record; from != &declared; from = &from->Base())
            asDeclared = from->ToBase(asDeclared);
        type.Set(frame.At.Field, object, asDeclared);
        frame.At.Field = object.get();
        frame.Record = &Flatten(*record);
    }

    void Pop() { _frames.pop_back(); }
    bool EndSkipped() {
        --_skipped;
        return true;
    }

    // Takes back the list element that was just added. False when the value isn't in a list.
    bool DropElement() {
        if (_frames.empty() || _frames.back().Record || _frames.back().At.Type->Kind != FieldKind::List) return false;
        _frames.back().At.Type->RemoveLast(_frames.back().At.Field);
        return true;
    }

    template <class N>
    bool OnNumber(N number, json::string_view part) {
        std::string_view text = Whole(part);
        if (!_skipped) {
            if (_raw) {
                Separate();
                _raw->Json += text;
            } else if (Place place = Next(); place.Type) {
                place = Inside(place);
                Finish(place, SetNumber(place, number, text), text);
            }
        }
        _text.clear();
        return true;
    }

    template <class N>
    static bool SetNumber(Place place, N number, std::string_view text) {
        switch (place.Type->Kind) {
            case FieldKind::Int8: return Store<int8_t>(place, number);
            case FieldKind::UInt8: return Store<uint8_t>(place, number);
            case FieldKind::Int16: return Store<int16_t>(place, number);
            case FieldKind::UInt16: return Store<uint16_t>(place, number);
            case FieldKind::Int32: return Store<int32_t>(place, number);
            case FieldKind::UInt32: return Store<uint32_t>(place, number);
            case FieldKind::Int64: return Store<int64_t>(place, number);
            case FieldKind::UInt64: return Store<uint64_t>(place, number);
            case FieldKind::Enum:
                switch (place.Type->Size) {
                    case 1: return Store<int8_t>(place, number) || Store<uint8_t>(place, number);
                    case 2: return Store<int16_t>(place, number);
                    case 4: return Store<int32_t>(place, number);
                    default: return Store<int64_t>(place, number);
                }
            // From the text, since the parser's own result may be off by the last bit.
            case FieldKind::Float: return Parse<float>(place, text) || Store<float>(place, number);
            case FieldKind::Double: return Parse<double>(place, text) || Store<double>(place, number);
            case FieldKind::Text: *static_cast<std::string*>(place.Field) = text; return true;
            case FieldKind::Any: return SetAny(place, text);
            default: return false;
        }
    }

    template <class To, class N>
    static bool Store(Place place, N number) {
        if constexpr (std::is_floating_point_v<To>) {
            *static_cast<To*>(place.Field) = static_cast<To>(number);
            return true;
        } else if constexpr (std::is_floating_point_v<N>) {
            // Whole numbers may be written as 1.0 or 1e3.
            if (!(number >= -9.2e18 && number <= 9.2e18) || number != std::floor(number)) return false;
            return Store<To>(place, static_cast<int64_t>(number));
        } else {
            if (!std::in_range<To>(number)) return false;
            *static_cast<To*>(place.Field) = static_cast<To>(number);
            return true;
        }
    }

    template <class To>
    static bool Parse(Place place, std::string_view text) {
        To number{};
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (error != std::errc() || end != text.data() + text.size()) return false;
        if constexpr (std::is_integral_v<To>) {
            return SetNumber(place, number, text);
        } else {
            *static_cast<To*>(place.Field) = number;
            return true;
        }
    }

    bool SetText(Place place, std::string_view text) {
        place = Inside(place);
        switch (place.Type->Kind) {
            case FieldKind::Text: *static_cast<std::string*>(place.Field) = text; return true;
            case FieldKind::Any: {
                auto& json = static_cast<AnyValue*>(place.Field)->Json;
                json.clear();
                AppendText(json, text);
                return true;
            }
            case FieldKind::Date: {
                auto date = DateTime::Parse(text);
                if (date) *static_cast<DateTime*>(place.Field) = *date;
                return date.has_value();
            }
            case FieldKind::Span: {
                auto span = TimeSpan::Parse(text);
                if (span) *static_cast<TimeSpan*>(place.Field) = *span;
                return span.has_value();
            }
            case FieldKind::Enum:
                if (auto number = place.Type->Enum().NumberOf(text)) return SetNumber(place, *number, text);
                return Parse<int64_t>(place, text);
            case FieldKind::Bool:
                if (text != "true" && text != "false") return false;
                *static_cast<bool*>(place.Field) = text == "true";
                return true;
            case FieldKind::Reference:
            case FieldKind::Picture:
            case FieldKind::Pointer:
            case FieldKind::Record: return _how.Resolve && _how.Resolve(*place.Type, place.Field, text);
            case FieldKind::List:
            case FieldKind::Map:
            case FieldKind::Optional: return false;
            default: return Parse<int64_t>(place, text) || Parse<double>(place, text);
        }
    }

    static bool SetAny(Place place, std::string_view text) {
        static_cast<AnyValue*>(place.Field)->Json = text;
        return true;
    }

    // What can't be read keeps its value; a list goes without it.
    void Finish(Place place, bool isRead, std::string_view value) {
        if (isRead) return;
        Complain(place, value);
        DropElement();
    }
    void Complain(Place place, std::string_view value) {
        std::string where;
        for (const Frame& frame : _frames)
            if (frame.Record) where += '.' + std::string(frame.Member ? frame.Member->Name : "?");
        (void)place;
        Warn(where + " can't be " + std::string(value.substr(0, 100)));
    }
    void Warn(const std::string& problem) const {
        if (_how.Warn) _how.Warn(problem);
    }

    // Any values are kept as text, written again from the parser's events.
    void Separate() {
        char last = _raw->Json.empty() ? '[' : _raw->Json.back();
        if (last != '[' && last != '{' && last != ':') _raw->Json += ',';
    }
    bool StartRaw(Place place, char bracket) {
        _raw = static_cast<AnyValue*>(place.Field);
        _raw->Json = bracket;
        _rawDepth = 1;
        return true;
    }
    bool Raw(char bracket) {
        Separate();
        _raw->Json += bracket;
        ++_rawDepth;
        return true;
    }
    bool RawWord(std::string_view word) {
        Separate();
        _raw->Json += word;
        return true;
    }
    bool EndRaw(char bracket) {
        _raw->Json += bracket;
        if (--_rawDepth == 0) _raw = nullptr;
        return true;
    }

    static constexpr FieldType anyRecord{.Kind = FieldKind::Record};

    const JsonReading& _how;
    Place _root;
    const RecordInfo* _rootRecord = nullptr;  // when the root is a record of a class known only now
    std::vector<Frame> _frames;
    std::string _text;    // the parts of a key, a text or a number that came before its last one
    size_t _skipped = 0;  // how deep we are in something that nobody wants
    AnyValue* _raw = nullptr;
    size_t _rawDepth = 0;
};

json::parse_options OptionsFor(bool isContent) {
    json::parse_options options;
    options.max_depth = 200;
    options.allow_comments = options.allow_trailing_commas = isContent;
    options.allow_invalid_utf8 = true;
    return options;
}

std::string Describe(std::string_view text, size_t at, const json::error_code& error) {
    at = std::min(at, text.size());
    auto line = std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(at), '\n') + 1;
    return "line " + std::to_string(line) + ": " + error.message();
}

// ---- Writing

class Writer {
public:
    Writer(std::string& out, TypeNames names) : _out(out), _names(names) {}

    void Write(const FieldType& type, const void* field) {
        switch (type.Kind) {
            case FieldKind::Bool: _out += *static_cast<const bool*>(field) ? "true" : "false"; break;
            case FieldKind::Int8: Number<int8_t>(field); break;
            case FieldKind::UInt8: Number<uint8_t>(field); break;
            case FieldKind::Int16: Number<int16_t>(field); break;
            case FieldKind::UInt16: Number<uint16_t>(field); break;
            case FieldKind::Int32: Number<int32_t>(field); break;
            case FieldKind::UInt32: Number<uint32_t>(field); break;
            case FieldKind::Int64: Number<int64_t>(field); break;
            case FieldKind::UInt64: Number<uint64_t>(field); break;
            case FieldKind::Float: Number<float>(field); break;
            case FieldKind::Double: Number<double>(field); break;
            case FieldKind::Text: AppendText(_out, *static_cast<const std::string*>(field)); break;
            case FieldKind::Enum: AppendNumber(_out, EnumNumber(type, field)); break;
            case FieldKind::Date: AppendText(_out, static_cast<const DateTime*>(field)->ToText()); break;
            case FieldKind::Span: AppendText(_out, static_cast<const TimeSpan*>(field)->ToText()); break;
            case FieldKind::Any: {
                auto& json = static_cast<const AnyValue*>(field)->Json;
                _out += json.empty() ? "null" : json;
                break;
            }
            case FieldKind::Record: Object(type.Record(), field, false); break;
            case FieldKind::Pointer: {
                const void* record = type.Get(field);
                if (!record)
                    _out += "null";
                else
                    Pointed(type, record);
                break;
            }
            case FieldKind::Optional:
                if (const void* value = type.Get(field))
                    Write(*type.Element, value);
                else
                    _out += "null";
                break;
            case FieldKind::List:
                _out += '[';
                for (size_t i = 0, count = type.Count(field); i < count; ++i) {
                    if (i) _out += ',';
                    Write(*type.Element, type.At(field, i));
                }
                _out += ']';
                break;
            case FieldKind::Map:
                _out += '{';
                for (size_t i = 0, count = type.Count(field); i < count; ++i) {
                    if (i) _out += ',';
                    Key(*type.Key, type.KeyAt(field, i));
                    _out += ':';
                    Write(*type.Element, type.At(field, i));
                }
                _out += '}';
                break;
            case FieldKind::Reference:
            case FieldKind::Picture: _out += "null"; break;  // only layouts have these, and nobody writes them
        }
    }

private:
    template <class T>
    void Number(const void* field) {
        AppendNumber(_out, *static_cast<const T*>(field));
    }

    static int64_t EnumNumber(const FieldType& type, const void* field) {
        switch (type.Size) {
            case 1: return *static_cast<const int8_t*>(field);
            case 2: return *static_cast<const int16_t*>(field);
            case 4: return *static_cast<const int32_t*>(field);
            default: return *static_cast<const int64_t*>(field);
        }
    }

    void Key(const FieldType& type, const void* key) {
        if (type.Kind == FieldKind::Text) return AppendText(_out, *static_cast<const std::string*>(key));
        if (type.Kind == FieldKind::Enum) {
            std::string_view name = type.Enum().NameOf(EnumNumber(type, key));
            if (!name.empty()) return AppendText(_out, name);
        }
        _out += '"';
        Write(type, key);
        _out += '"';
    }

    void Pointed(const FieldType& type, const void* record) {
        const RecordInfo& declared = type.Record();
        const RecordInfo& actual = type.Actual ? type.Actual(record) : declared;
        if (&actual == &declared) return Object(actual, record, false);
        // The pointer is the declared class's; the fields count from the actual one's start.
        size_t offset = 0;
        for (const RecordInfo* from = &actual; from != &declared; from = &from->Base()) offset += BaseOffset(*from);
        Object(actual, static_cast<const char*>(record) - offset, true);
    }

    void Object(const RecordInfo& record, const void* place, bool isNamed) {
        const FlatRecord& flat = Flatten(record);
        _out += '{';
        bool isFirst = true;
        if ((isNamed || _names == TypeNames::Always) && !flat.TypeName.empty()) {
            _out += "\"$type\":";
            AppendText(_out, flat.TypeName);
            isFirst = false;
        }
        for (const FlatField& field : flat.Fields) {
            _out += isFirst ? "\"" : ",\"";
            _out += field.Name;
            _out += "\":";
            Write(*field.Type, static_cast<const char*>(place) + field.Offset);
            isFirst = false;
        }
        _out += '}';
    }

    std::string& _out;
    TypeNames _names;
};

// ---- Content of any shape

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
            value.Text.assign(from.get_string().data(), from.get_string().size());
            break;
        case json::kind::array:
            value.What = JsonValue::Kind::List;
            for (auto& item : from.get_array()) value.Items.push_back(Convert(item));
            break;
        case json::kind::object:
            value.What = JsonValue::Kind::Object;
            for (auto& member : from.get_object())
                value.Members.emplace_back(std::string(member.key().data(), member.key().size()),
                                           Convert(member.value()));
            break;
        default: value.What = JsonValue::Kind::Number; value.Number = from.to_number<double>();
    }
    return value;
}

}  // namespace

void AddRecords(const RecordTable& table) {
    for (auto record : table.Records) {
        const RecordInfo& info = record();
        auto& flat = const_cast<FlatRecord&>(Flatten(info));
        flat.TypeName = std::string(table.Namespace) + '.' + std::string(info.Name) + ", " + std::string(table.Module);
        Classes().ByTypeName[flat.TypeName] = &info;
        Classes().ByShortName[std::string(info.Name)] = &info;
    }
}

template <class Type>
static bool Read(std::string_view text, const Type& type, void* value, const JsonReading& how, std::string* problem) {
    json::basic_parser<Reader> parser(OptionsFor(how.IsContent), type, value, how);
    json::error_code error;
    size_t read = parser.write_some(false, text.data(), text.size(), error);
    if (!error && read < text.size() && text.find_first_not_of(" \t\r\n", read) != text.npos)
        error = json::error::extra_data;
    if (error && problem) *problem = Describe(text, read, error);
    return !error;
}

bool ReadJson(std::string_view text, const FieldType& type, void* value, const JsonReading& how, std::string* problem) {
    return Read(text, type, value, how, problem);
}
bool ReadJson(std::string_view text, const RecordInfo& record, void* value, const JsonReading& how,
              std::string* problem) {
    return Read(text, record, value, how, problem);
}

std::string WriteJson(const FieldType& type, const void* value, TypeNames names) {
    std::string out;
    Writer(out, names).Write(type, value);
    return out;
}

JsonValue JsonValue::Parse(std::string_view text, std::string* problem) {
    json::stream_parser parser({}, OptionsFor(true));
    json::error_code error;
    size_t read = parser.write_some(text.data(), text.size(), error);
    if (!error) parser.finish(error);
    if (!error && text.find_first_not_of(" \t\r\n", read) != text.npos) error = json::error::extra_data;
    if (!error) return Convert(parser.release());
    if (problem) *problem = Describe(text, read, error);
    return {};
}

const JsonValue* JsonValue::Find(std::string_view name) const {
    for (const Member& member : Members)
        if (member.first == name) return &member.second;
    return nullptr;
}

std::string JsonValue::ToJson() const {
    std::string out;
    switch (What) {
        case Kind::Null: return "null";
        case Kind::Bool: return Number ? "true" : "false";
        case Kind::Number: AppendNumber(out, Number); return out;
        case Kind::Text: AppendText(out, Text); return out;
        case Kind::List:
            for (const JsonValue& item : Items) out += (out.empty() ? "[" : ",") + item.ToJson();
            return (out.empty() ? "[" : out) + "]";
        case Kind::Object:
            for (const auto& [name, value] : Members) {
                out += out.empty() ? '{' : ',';
                AppendText(out, name);
                out += ':' + value.ToJson();
            }
            return (out.empty() ? "{" : out) + "}";
    }
    return out;
}

}  // namespace Engine
