#pragma once

#include "engine/Canvas.h"
#include "engine/Dictionary.h"
#include "engine/Owner.h"

#include <string>
#include <vector>

namespace QXT {

using namespace Engine;

// What the social network answers.
struct SocialResult {
    bool IsCancelled = false;
    std::string Error = {}, UserId = {};
    Dictionary<std::string, std::string> Values = {};
    std::shared_ptr<Texture> Picture = {};
};

// The accounts of a social network, as its library has them.
struct ISocialNetwork {
    using Answer = Callback<const SocialResult&>;
    virtual ~ISocialNetwork() = default;
    virtual bool IsLoggedIn() const = 0;
    virtual void LogIn(const std::vector<std::string>& permissions, Answer answer) = 0;
    virtual void LogOut() = 0;
    virtual void Get(const std::string& path, Answer answer) = 0;  // such as "/me/?fields=id,name"
};

// Stands in for the library: nobody has an account there.
class TrialSocialNetwork : public Service, public ISocialNetwork {
public:
    bool IsLoggedIn() const override { return false; }
    void LogIn(const std::vector<std::string>&, Answer answer) override { Refuse(answer); }
    void LogOut() override {}
    void Get(const std::string&, Answer answer) override { Refuse(answer); }

private:
    static void Refuse(const Answer& answer) {
        answer({.IsCancelled = true, .Error = "The social network is no part of this build"});
    }
};

}  // namespace QXT
