#pragma once

#include "engine/Format.h"
#include "engine/Http.h"
#include "engine/Record.h"
#include "engine/Routine.h"
#include "integrations/kelv/Authorizers.h"

namespace Kelv {

using namespace Engine;

class KelvSDK;
class Settings;

enum class APIMethod { GET, POST, PUT, DELETE };
ENUM_NAMES(APIMethod, GET, POST, PUT, DELETE)

struct APIRequest {
    APIMethod Method = APIMethod::GET;
    std::string Host, Path;  // with one "/" between them
    std::string Body;
    Dictionary<std::string, std::string> Headers, Parameters;

    std::string BuildRequestURL() const;
};

// What has come of a request so far.
struct APIResponse {
    // Every answer is a success, whatever its code. Without one, for want of a network or of time, there is an error.
    enum class States { Active, Success, Error };
    States State = States::Active;
    int Code = 0;
    float Progress = 0;
    std::string Body;
    std::string Error = "Unknown error";
    std::vector<HttpReply::Header> Headers;

    // Those that the service wants to be kept, by name.
    Dictionary<std::string, std::string> Cookies() const;
};

// For the log, such as "404: NotFound".
template <class Codes>
std::string DescribeCode(int code) {
    std::string_view name = NameOf(static_cast<Codes>(code));
    return Format("{}: {}", code, name.empty() ? std::to_string(code) : std::string(name));
}

// How the client speaks to its service: as the application that it is, with a digest of all it says.
//
//     APIResponse response;
//     co_await _api->Post("events", text, &response);
//
// Letting go of the routine ends the request.
class APIManager : public Service {
public:
    void SetAuthorizer(std::unique_ptr<IAuthorizer> authorizer) { _authorizer = std::move(authorizer); }

    Routine Execute(APIRequest request, APIResponse* response);
    // To the service that takes events.
    Routine Post(std::string path, std::string body, APIResponse* response);
    Routine Put(std::string path, std::string body, APIResponse* response);
    Routine Get(
        std::string server, std::string path, Dictionary<std::string, std::string> parameters, APIResponse* response);

private:
    void AuthorizeRequest(APIRequest& request) const;

    Inject<Http> _http;
    Inject<KelvSDK> _sdk;
    Inject<Settings> _settings;
    std::unique_ptr<IAuthorizer> _authorizer;
};

}  // namespace Kelv
