#pragma once

#include "integrations/kelv/EventBody.h"

namespace Kelv {

class Logger;

// What the address says by which the game was opened, such as "sixlanterns://open?kelv_cid=spring&utm=mail".
class DeepLink : public Service {
public:
    explicit DeepLink(std::string absoluteUrl = {}) : _absoluteUrl(std::move(absoluteUrl)) {}

    void LoadDeepLink();

    Params UrlParameters, KelvParameters;  // all, and those that name themselves "kelv_"

private:
    Inject<Logger> _log;
    std::string _absoluteUrl;
};

// Values of one name are joined by commas. Nothing of it is decoded. None when one has no name.
std::optional<Dictionary<std::string, std::string>> DecodeQueryParameters(std::string_view url);

}  // namespace Kelv
