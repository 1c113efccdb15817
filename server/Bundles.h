#pragma once

#include "server/GameServer.h"

#include <map>
#include <mutex>
#include <string>
#include <vector>

namespace httplib {
class Server;
struct Request;
struct Response;
}  // namespace httplib

namespace Server {

struct BundleRecipe {
    std::map<std::string, std::string> Files;  // bytes by name, such as "Backdrop_01_Tunnel.jpg"
    std::vector<std::string> DependsOn;        // other bundles
};

// All files that a client finds in its platform's folder, by name: the bundles, the manifest, and "version.txt".
std::map<std::string, std::string> PackBundles(const std::map<std::string, BundleRecipe>& recipes);
void SaveBundles(const std::map<std::string, std::string>& files, const std::string& folder);

// Gives out the folder into which the build packs the asset bundles. Without one there are none.
class BundleShelf {
public:
    explicit BundleShelf(std::string folder) : _folder(std::move(folder)) {}
    void Serve(httplib::Server& http);
    // As with the other requests of the server, for these alone.
    void SetMood(Mood mood, int requests = -1);
    int Requests(const std::string& bundle) const;

private:
    void Answer(const httplib::Request& request, httplib::Response& response);
    bool IsSilent() const;

    std::string _folder;
    mutable std::mutex _lock;
    Mood _mood = Mood::Fine;
    int _moodyRequests = 0;
    std::map<std::string, int> _asked;
};

}  // namespace Server
