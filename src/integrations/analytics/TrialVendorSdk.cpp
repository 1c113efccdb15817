#include "integrations/analytics/TrialVendorSdk.h"

#include "engine/Digest.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "integrations/analytics/AnalyticFormat.h"

#include <algorithm>
#include <filesystem>

namespace QXT {

TrialVendorSdk::TrialVendorSdk(const std::string& folder) : _isWriting(!folder.empty()) {
    if (!_isWriting) return;
    std::error_code ignored;  // the file tells
    std::filesystem::create_directories(folder, ignored);
    _file.open(folder + "/vendors.txt");
    if (!_file) Log::Warning("What vendors are told can't be written to {}", folder);
}

void TrialVendorSdk::Call(Vendor vendor, const std::string& call, const std::string& name, const EventPayload& values) {
    std::string line = std::string(NameOf(vendor)) + " " + call;
    if (!name.empty()) line += " " + name;
    for (const auto& [key, value] : values.GetData())
        if (key != "devKey") line += " " + key + "=" + AnalyticFormat::ToText(value);
    std::ranges::replace(line, '\n', ' ');
    if (_isWriting)
        _file << line + "\n" << std::flush;
    else
        Lines.push_back(std::move(line));
}

std::string TrialVendorSdk::AttributionId() {
    constexpr std::string_view key = "AttributionId";
    if (!_settings->Has(key)) _settings->SetText(key, RandomId());
    return _settings->GetText(key);
}

}  // namespace QXT
