#pragma once

#include "engine/Dictionary.h"
#include "engine/Layouts.h"
#include "engine/Record.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// What happens in a scene of the story: blocks of commands that are carried out one after the other, as a file under
// assets/stories has them. Several blocks may run side by side. The first one begins with the scene.
//
//     { "Variables": { "IsRaining": true },
//       "Blocks": {
//         "Start": [
//           { "Portrait": ["Show", "Pyra", "Left"] },
//           ["Pyra", "Loncengnya berbunyi lagi.", "The bell rang again."],      a line that somebody says
//           { "RunBlock": "Storm" },
//           { "WaitForCond": "IsRaining" },
//           { "Call": "Finish" } ],
//         "Storm": [ … ] } }
//
// A command is named by its class, and takes its fields by name, as the list of their values in the class's order, or
// as the only value. Where a field holds something of the scene, it is named as the layout calls it.
// docs/stories.md lists the commands.

namespace Engine {
class Pictures;
}

namespace ZVK::Story {

using namespace Engine;

class Flowchart;

// A step of a block. The next one follows when its routine has come to the end.
struct Command {
    virtual Routine Run(Flowchart* flowchart) = 0;
    // The scene begins anew: forgets what it remembers of the last time.
    virtual void Reset() {}
    // What it does, for the log.
    virtual std::string GetSummary() const { return {}; }
    RECORD_FAMILY(Command)
};

// Texts between "<shout>" and "</shout>" stand between `Start` and `End` instead.
struct CustomTag {
    std::string Name, Start, End;
    RECORD(CustomTag, Name, Start, End)
};

// Carries out the blocks of one file while its object is active. It begins anew whenever that is switched on.
class Flowchart : public Component {
    COMPONENT(Flowchart, Component)
public:
    using Commands = std::vector<std::shared_ptr<Command>>;

    // Beside those that run already.
    void ExecuteBlock(const std::string& name);
    void StopAllBlocks();
    // All commands of a block, for one that waits for it.
    Routine Run(std::string name);
    Event<> Ended;  // every block has come to its end

    bool GetBooleanVariable(std::string_view name) const { return _variables.ValueOr(name, false); }
    void SetBooleanVariable(const std::string& name, bool value) { _variables[name] = value; }
    // A text with its custom tags replaced, and "{$IsRaining}" by the value of that variable.
    std::string SubstituteVariables(std::string text) const;

    // The set of scenes that this one belongs to.
    SceneObject& Set() const;
    // The object of that name in the set, also by the end of its path; null when there is none.
    SceneObject* Find(std::string_view name) const;
    const Dictionary<std::string, Commands>& Blocks();

protected:
    void OnEnable() override;
    void Update() override;

private:
    void Load();
    std::shared_ptr<Command> Read(const std::string& place, const JsonValue& node);

    std::string _file;  // its name under assets/stories
    std::vector<CustomTag> _customTags;

    Inject<Content> _content;
    Inject<Pictures> _pictures;
    Inject<RoutineRunner> _runner;
    bool _isLoaded = false;
    Dictionary<std::string, bool> _variables, _firstVariables;
    Dictionary<std::string, Commands> _blocks;
    std::vector<RoutineId> _running;
};

// Chooses between the texts of a set. The standard ones have an empty code.
class Localization : public Component {
    COMPONENT(Localization, Component)
public:
    void SetActiveLanguage(std::string code) { _activeLanguage = std::move(code); }
    const std::string& ActiveLanguage() const { return _activeLanguage; }

private:
    std::string _activeLanguage;
};

}  // namespace ZVK::Story
