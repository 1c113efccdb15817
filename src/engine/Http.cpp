#include "engine/Http.h"

#include "engine/Format.h"

#include <curl/curl.h>
#include <filesystem>
#include <fstream>
#include <strings.h>

namespace Engine {

// In memory, once it is unpacked: a short reply may unpack to gigabytes.
constexpr size_t LongestBody = 128 << 20;

// Transfers keep it, since they may outlive the service.
struct Http::Network {
    CURLM* Handle = curl_multi_init();
    std::vector<Transfer*> Running;
    int Drafts = 0;
    ~Network() { curl_multi_cleanup(Handle); }
};

struct Http::Transfer : HttpReply {
    std::shared_ptr<Network> Home;
    HttpRequest Request;
    double Since;
    CURL* Handle = curl_easy_init();
    curl_slist* HeaderLines = nullptr;
    char Problem[CURL_ERROR_SIZE] = "";
    // A file that is still arriving. Each has a name of its own, since a new try may begin before the old one ends.
    std::string Draft;
    std::ofstream File;
    bool HasAllHeaders = false;

    Transfer(std::shared_ptr<Network> home, HttpRequest request, double since)
        : Home(std::move(home)), Request(std::move(request)), Since(since) {}
    ~Transfer() { Stop(); }
    Transfer(const Transfer&) = delete;

    void Start();
    void Stop();
    void Finish(CURLcode result);
    void Fail(std::string why) {
        Error = std::move(why);
        Stop();
    }
    void Measure();

    int StatusSoFar() const {
        long status = 0;
        curl_easy_getinfo(Handle, CURLINFO_RESPONSE_CODE, &status);
        return static_cast<int>(status);
    }
    bool IsFiled() const { return !Request.File.empty() && StatusSoFar() / 100 == 2; }

    static size_t OnHeader(const char* data, size_t, size_t size, Transfer* self);
    static size_t OnBody(const char* data, size_t, size_t size, Transfer* self);
};

void Http::Transfer::Start() {
    if (!Request.File.empty()) {
        Draft = Format("{}.{}.part", Request.File, ++Home->Drafts);
        File.open(Draft, std::ios::binary);
        if (!File) return Fail("Can't write " + Draft);
    }
    // What isn't allowed in an address travels escaped, as browsers do it.
    std::string url;
    for (char c : Request.Url) url += c > ' ' && c < 0x7f ? std::string(1, c) : Format("%{:02X}", uint8_t(c));
    for (const auto& [name, value] : Request.Headers) {
        std::string line = value.empty() ? name + ";" : name + ": " + value;
        std::erase_if(line, [](char c) { return c == '\r' || c == '\n'; });  // a value can't add headers
        HeaderLines = curl_slist_append(HeaderLines, line.c_str());
    }
    HeaderLines = curl_slist_append(HeaderLines, "Expect:");  // or large bodies wait for a leave that few servers give

    auto set = [this](CURLoption option, auto value) { curl_easy_setopt(Handle, option, value); };
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_ERRORBUFFER, Problem);
    set(CURLOPT_URL, url.c_str());
    // A proxy wouldn't find this machine's own servers.
    if (url.starts_with("http://127.0.0.1:") || url.starts_with("http://localhost:")) set(CURLOPT_PROXY, "");
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, url.starts_with("https:") ? "https" : "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    bool hasBody = !Request.Body.empty() || Request.Method == "POST" || Request.Method == "PUT";
    if (hasBody) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(Request.Body.size()));
        set(CURLOPT_POSTFIELDS, Request.Body.data());
    }
    if (Request.Method != (hasBody ? "POST" : "GET")) set(CURLOPT_CUSTOMREQUEST, Request.Method.c_str());
    set(CURLOPT_HTTPHEADER, HeaderLines);
    if (Request.File.empty()) set(CURLOPT_ACCEPT_ENCODING, "");  // every compression it can read
    set(CURLOPT_HEADERFUNCTION, &OnHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &OnBody);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_BUFFERSIZE, 512L * 1024);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // or ending it while a name is looked up would hold up the frame

    curl_multi_add_handle(Home->Handle, Handle);
    Home->Running.push_back(this);
}

void Http::Transfer::Stop() {
    IsDone = true;
    if (!Handle) return;
    std::erase(Home->Running, this);
    curl_multi_remove_handle(Home->Handle, Handle);
    curl_easy_cleanup(std::exchange(Handle, nullptr));
    curl_slist_free_all(HeaderLines);
    File.close();
    std::error_code ignored;
    if (!Draft.empty()) std::filesystem::remove(Draft, ignored);
}

void Http::Transfer::Measure() {
    curl_off_t total = 0, received = 0;
    curl_easy_getinfo(Handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
    curl_easy_getinfo(Handle, CURLINFO_SIZE_DOWNLOAD_T, &received);
    Total = std::max<int64_t>(total, 0);
    Received = received;
}

void Http::Transfer::Finish(CURLcode result) {
    Measure();
    // A connection that ends among the headers is no error to the library.
    if (result == CURLE_OK && !HasAllHeaders) result = CURLE_GOT_NOTHING;
    if (result != CURLE_OK) return Fail(*Problem ? Problem : curl_easy_strerror(result));
    if (IsFiled()) {
        File.close();
        std::error_code problem;
        if (File) std::filesystem::rename(Draft, Request.File, problem);
        if (!File || problem) return Fail("Can't write " + Request.File);
    }
    Status = StatusSoFar();
    Stop();
}

size_t Http::Transfer::OnHeader(const char* data, size_t, size_t size, Transfer* self) {
    std::string_view line(data, size);
    while (!line.empty() && (line.back() == '\r' || line.back() == '\n')) line.remove_suffix(1);
    if (line.empty()) self->HasAllHeaders = true;  // some more may follow the body
    size_t colon = line.find(':');
    if (line.starts_with("HTTP/")) {
        self->Headers.clear();  // of the answer that led here
        self->HasAllHeaders = false;
    } else if (colon != line.npos) {
        size_t value = std::min(line.find_first_not_of(" \t", colon + 1), line.size());
        self->Headers.emplace_back(line.substr(0, colon), line.substr(value));
    }
    return size;
}

size_t Http::Transfer::OnBody(const char* data, size_t, size_t size, Transfer* self) {
    if (!self->IsFiled()) {
        if (self->Body.size() + size > LongestBody) return 0;
        self->Body.append(data, size);
    } else if (!self->File.write(data, static_cast<std::streamsize>(size))) {
        return 0;
    }
    return size;
}

const std::string* HttpReply::FindHeader(std::string_view name) const {
    for (const auto& [known, value] : Headers)
        if (known.size() == name.size() && strncasecmp(known.data(), name.data(), name.size()) == 0) return &value;
    return nullptr;
}

Http::Http() : _network(std::make_shared<Network>()) {}

std::shared_ptr<const HttpReply> Http::Send(HttpRequest request) {
    auto transfer = std::make_shared<Transfer>(_network, std::move(request), _clock->Seconds());
    transfer->Start();
    return transfer;
}

void Http::Tick() {
    if (_network->Running.empty()) return;
    // Frames that don't take their time must still leave a server some to answer.
    if (_clock->IsManual()) curl_multi_poll(_network->Handle, nullptr, 0, 5, nullptr);
    int count = 0;
    curl_multi_perform(_network->Handle, &count);
    while (CURLMsg* message = curl_multi_info_read(_network->Handle, &count)) {
        if (message->msg != CURLMSG_DONE) continue;
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        transfer->Finish(message->data.result);
    }
    for (Transfer* transfer : std::vector(_network->Running)) {
        transfer->Measure();
        int limit = transfer->Request.Timeout;
        if (limit > 0 && _clock->Seconds() - transfer->Since >= limit) transfer->Fail("Request timed out");
    }
}

std::string EscapeUrl(std::string_view text) {
    std::string escaped;
    for (char c : text) {
        bool isPlain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
                       std::string_view("-_.~").find(c) != std::string_view::npos;
        if (isPlain)
            escaped += c;
        else
            escaped += c == ' ' ? "+" : Format("%{:02X}", uint8_t(c));
    }
    return escaped;
}

std::string WriteForm(const Dictionary<std::string, std::string>& fields) {
    std::string form;
    for (const auto& [name, value] : fields)
        form += (form.empty() ? "" : "&") + EscapeUrl(name) + "=" + EscapeUrl(value);
    return form;
}

}  // namespace Engine
