#include "engine/Device.h"

#include "engine/Digest.h"
#include "engine/Http.h"
#include "engine/Lifecycle.h"
#include "engine/Log.h"
#include "engine/Settings.h"

#include <SDL.h>
#include <arpa/inet.h>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <sstream>
#include <sys/socket.h>
#include <sys/timex.h>
#include <unistd.h>

namespace Engine {

namespace {

std::string FirstLocale(const char* SDL_Locale::* part) {
    std::unique_ptr<SDL_Locale, decltype(&SDL_free)> locales(SDL_GetPreferredLocales(), SDL_free);
    const char* text = locales ? locales.get()->*part : nullptr;
    return text ? text : "";
}

// Whether a way leads there. Connecting a datagram socket looks for one, and sends nothing.
template <class Address>
bool HasRoute(int family, const Address& address) {
    int probe = socket(family, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    bool isFound = connect(probe, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
    close(probe);
    return isFound;
}

// "http://[::1]:80/game" lies at "::1".
std::string HostOf(std::string_view url) {
    size_t start = url.find("://");
    if (start != url.npos) url.remove_prefix(start + 3);
    bool isBracketed = url.starts_with('[');
    if (isBracketed) url.remove_prefix(1);
    return std::string(url.substr(0, url.find_first_of(isBracketed ? "]" : ":/?#")));
}

// Takes the place of this process. Runs when everything else has ended.
void StartAnew() {
    std::ostringstream text;
    text << std::ifstream("/proc/self/cmdline").rdbuf();
    std::string line = std::move(text).str();
    std::vector<char*> arguments;
    for (size_t at = 0; at < line.size(); at = line.find('\0', at) + 1) arguments.push_back(&line[at]);
    arguments.push_back(nullptr);
    std::fflush(nullptr);
    execv("/proc/self/exe", arguments.data());
    Log::Error("The client can't start anew");
}

}  // namespace

bool Device::OpenUrl(const std::string& url) {
    for (std::string_view allowed : {"https://", "http://", "mailto:"})
        if (SDL_strncasecmp(url.c_str(), allowed.data(), allowed.size()) == 0) return Open(url);
    Log::Warning("No address to open: {}", url);
    return false;
}

bool Device::WriteMail(const std::string& address, const std::string& subject, const std::string& body) {
    std::string texts = "subject=" + EscapeUrl(subject) + "&body=" + EscapeUrl(body);
    for (size_t at; (at = texts.find('+')) != texts.npos;) texts.replace(at, 1, "%20");  // mail knows no other blank
    return OpenUrl("mailto:" + address + "?" + texts);
}

std::string FolderOfUser(const std::string& program) {
    std::unique_ptr<char, decltype(&SDL_free)> path(SDL_GetPrefPath("", program.c_str()), SDL_free);
    return path ? path.get() : "";
}

// SDL says yes before anybody has tried, so a missing mail program would go unseen.
static bool HasMailProgram() {
    std::unique_ptr<FILE, int (*)(FILE*)> answer(
        popen("xdg-mime query default x-scheme-handler/mailto 2>&-", "r"), pclose);
    return answer && std::fgetc(answer.get()) != EOF;
}

bool LinuxDevice::Open(const std::string& url) {
    if (url.starts_with("mailto:") && !HasMailProgram()) return false;
    if (SDL_OpenURL(url.c_str()) == 0) return true;
    Log::Warning("Can't open {}: {}", url, SDL_GetError());
    return false;
}

bool LinuxDevice::Copy(const std::string& text) { return SDL_SetClipboardText(text.c_str()) == 0; }
std::string LinuxDevice::Paste() {
    std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

std::string LinuxDevice::Language() { return FirstLocale(&SDL_Locale::language); }
std::string LinuxDevice::Country() { return FirstLocale(&SDL_Locale::country); }

std::string LinuxDevice::Id() {
    std::string id = _settings->GetText("device id");
    if (!id.empty()) return id;
    id = RandomId();
    _settings->SetText("device id", id);
    return id;
}

bool LinuxDevice::HasWayTo(const std::string& url) {
    std::string host = HostOf(url);
    if (host == "localhost") return true;
    sockaddr_in four{.sin_family = AF_INET, .sin_port = htons(9)};
    sockaddr_in6 six{.sin6_family = AF_INET6, .sin6_port = htons(9)};
    if (inet_pton(AF_INET, host.c_str(), &four.sin_addr) == 1) return HasRoute(AF_INET, four);
    if (inet_pton(AF_INET6, host.c_str(), &six.sin6_addr) == 1) return HasRoute(AF_INET6, six);
    // Looking up a name takes time. These addresses are set apart for examples: nobody has them, but the way there is
    // the way out.
    inet_pton(AF_INET, "198.51.100.1", &four.sin_addr);
    inet_pton(AF_INET6, "2001:db8::1", &six.sin6_addr);
    return HasRoute(AF_INET, four) || HasRoute(AF_INET6, six);
}

bool LinuxDevice::HasNetworkTime() {
    timex clock{};
    int state = adjtimex(&clock);
    return state >= 0 && state != TIME_ERROR;
}

void LinuxDevice::SetAwake(bool isAwake) { isAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

void LinuxDevice::Restart() {
    static const int isPrepared [[maybe_unused]] = std::atexit(StartAnew);
    _lifecycle->Quit();
}

}  // namespace Engine
