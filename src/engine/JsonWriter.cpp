#include "engine/Json.h"
#include "engine/JsonText.h"
#include "engine/RecordClass.h"

namespace Engine {

namespace {

class Writer {
public:
    Writer(std::string& out, TypeNames names, EnumKeys keys) : _out(out), _names(names), _keys(keys) {}

    void Write(const FieldType& type, const void* field) {
        switch (type.Kind) {
            case FieldKind::Bool: _out += *static_cast<const bool*>(field) ? "true" : "false"; break;
            case FieldKind::Text: AppendText(_out, *static_cast<const std::string*>(field)); break;
            case FieldKind::Enum: Write(*type.Element, field); break;
            case FieldKind::Date: AppendText(_out, static_cast<const DateTime*>(field)->ToText()); break;
            case FieldKind::Span: AppendText(_out, static_cast<const TimeSpan*>(field)->ToText()); break;
            case FieldKind::Any: {
                auto& json = static_cast<const AnyValue*>(field)->Json;
                _out += json.empty() ? "null" : json;
                break;
            }
            case FieldKind::Record: WriteObject(type.Record(), field, false); break;
            case FieldKind::Pointer:
                if (const void* record = type.Get(field)) {
                    const RecordInfo& declared = type.Record();
                    const RecordInfo& actual =
                        type.Actual ? RecordClass::Find(type.Actual(record), declared) : declared;
                    // The pointer is the declared class's; fields count from the actual one's start.
                    WriteObject(
                        actual, static_cast<const char*>(record) - actual.OffsetOf(declared), &actual != &declared);
                } else {
                    _out += "null";
                }
                break;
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
                    WriteKey(*type.Key, type.KeyAt(field, i));
                    Write(*type.Element, type.At(field, i));
                }
                _out += '}';
                break;
            case FieldKind::Reference:
            case FieldKind::Picture: _out += "null"; break;  // only layouts have these, and nobody writes them
            default: WithNumber(type, field, [this](auto number) { return AppendNumber(_out, number), true; });
        }
    }

private:
    void WriteKey(const FieldType& type, const void* key) {
        if (type.Kind == FieldKind::Text) {
            AppendText(_out, *static_cast<const std::string*>(key));
        } else {
            std::string_view name;
            if (type.Kind == FieldKind::Enum && _keys == EnumKeys::Names)
                WithNumber(*type.Element, key, [&](auto number) {
                    name = type.Enum().NameOf(static_cast<int64_t>(number));
                    return true;
                });
            _out += '"';
            if (name.empty())
                Write(type, key);
            else
                _out += name;
            _out += '"';
        }
        _out += ':';
    }

    void WriteObject(const RecordInfo& record, const void* place, bool isNamed) {
        const RecordClass& known = RecordClass::Of(record);
        size_t start = _out.size();
        if ((isNamed || _names == TypeNames::Always) && !known.TypeName.empty()) {
            _out += ",\"$type\":";
            AppendText(_out, known.TypeName);
        }
        for (size_t i = 0; i < known.Fields.size(); ++i) {
            _out += known.Labels[i];
            Write(*known.Fields[i].Type, static_cast<const char*>(place) + known.Fields[i].Offset);
        }
        // The first member's comma makes room for the bracket.
        if (_out.size() == start)
            _out += '{';
        else
            _out[start] = '{';
        _out += '}';
    }

    std::string& _out;
    TypeNames _names;
    EnumKeys _keys;
};

}  // namespace

std::string WriteJson(const FieldType& type, const void* value, TypeNames names, EnumKeys keys) {
    std::string out;
    Writer(out, names, keys).Write(type, value);
    return out;
}

const JsonValue* JsonValue::Find(std::string_view name) const {
    for (const Member& member : Members)
        if (member.Name == name) return &member.Value;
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
