#pragma once

#include "engine/Dictionary.h"

#include <string>
#include <string_view>
#include <vector>

namespace ZVK {

// What stands for the bracket tags of a text, by their names. Earlier tags are filled first.
using Tags = Engine::Dictionary<std::string, std::string>;

// Fills the tags of a text: "in [day] days". A text that marks some of them as "[tag:day]" keeps its other brackets.
// The value of a tag goes into every marker that contains its name; markers without a value stay.
std::string ReplaceTag(std::string_view text, const Tags& tags);

void ReplaceAll(std::string& text, std::string_view part, std::string_view by);
// All "[…]" without brackets inside that begin so and go on, as parts of the text.
std::vector<std::string_view> FindMarkers(std::string_view text, std::string_view start);

// The pages of a text, which "/s/" divides. None for an empty one.
std::vector<std::string> GetSplitContentText(std::string_view text);

// Of ids: letters outside of ASCII stay as they are.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);

}  // namespace ZVK
