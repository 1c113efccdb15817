#pragma once

#include <string>

namespace ZVK {

// A number for the screen, with the decimal mark that the device writes: "1.50K", or "1,50K" on an Indonesian one.
std::string InDeviceCulture(std::string number);

}  // namespace ZVK
