#include "integrations/kelv/APIManager.h"

#include "foundation/StringExtensions.h"
#include "integrations/kelv/KelvSDK.h"
#include "integrations/kelv/Settings.h"

namespace Kelv {

std::string APIRequest::BuildRequestURL() const {
    std::string url = Host + "/" + Path.substr(Path.starts_with("/"));
    return Parameters.empty() ? url : url + "?" + WriteForm(Parameters);
}

Dictionary<std::string, std::string> APIResponse::Cookies() const {
    Dictionary<std::string, std::string> cookies;
    for (const auto& [header, value] : Headers) {
        std::string cookie = value.substr(0, value.find(';'));
        size_t equals = cookie.find('=');
        if (ZVK::ToLower(header) == "set-cookie" && equals != cookie.npos)
            cookies[cookie.substr(0, equals)] = cookie.substr(equals + 1);
    }
    return cookies;
}

void APIManager::AuthorizeRequest(APIRequest& request) const {
    request.Headers["Content-Type"] = "application/json";
    request.Headers["Authorization"] = "Bearer " + _sdk->AppToken;
    if (_authorizer && !request.Body.empty()) request.Headers["kelv-digest"] = _authorizer->BuildToken(request.Body);
}

Routine APIManager::Execute(APIRequest request, APIResponse* response) {
    *response = {};
    AuthorizeRequest(request);
    auto reply = _http->Send({.Url = request.BuildRequestURL(),
        .Method = std::string(NameOf(request.Method)),
        .Headers = request.Headers,
        .Body = request.Body,
        .Timeout = std::max(1, _settings->REQUEST_TIMEOUT_SEC)});
    while (!reply->IsDone) {
        response->Progress = reply->Progress();
        co_await NextFrame();
    }
    bool isAnswered = reply->Status != 0;
    response->State = isAnswered ? APIResponse::States::Success : APIResponse::States::Error;
    response->Code = reply->Status;
    response->Progress = 1;
    response->Body = reply->Body;
    response->Error = reply->Error;
    response->Headers = reply->Headers;
}

Routine APIManager::Post(std::string path, std::string body, APIResponse* response) {
    return Execute({.Method = APIMethod::POST, .Host = _sdk->AnalyticsURL, .Path = path, .Body = body}, response);
}
Routine APIManager::Put(std::string path, std::string body, APIResponse* response) {
    return Execute({.Method = APIMethod::PUT, .Host = _sdk->AnalyticsURL, .Path = path, .Body = body}, response);
}
Routine APIManager::Get(
    std::string server, std::string path, Dictionary<std::string, std::string> parameters, APIResponse* response) {
    return Execute({.Host = server, .Path = path, .Parameters = parameters}, response);
}

}  // namespace Kelv
