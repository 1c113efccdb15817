#pragma once

#include "engine/Canvas.h"
#include "engine/Container.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Engine {

class Layouts;

// The application: its container, and the order of a frame. It opens no window and measures no time; whoever runs it
// gives it a device to draw on and the time that has passed, so that a test can run the real client.
class Application {
public:
    struct Setup {
        std::shared_ptr<Graphics> Device;
        std::vector<std::string> ContentFolders;
        // Where settings are kept. Without one the client keeps nothing, and rehearses.
        std::string DataFolder;
        // Heard by nobody, it leaves the device alone, and its clock moves with the frames.
        bool IsRehearsing = false;
        std::function<void(Container&)> Install;  // the game's services
        std::function<void(Layouts&)> AddTables;  // the game's components and installers
    };

    explicit Application(Setup setup);
    ~Application();

    // A frame: loads that are ready; fixed steps; services, then components; routines, tweens and animations; late
    // hooks; layout and drawing; what waits for the end of the frame; destroyed objects go.
    void Frame(double seconds);
    void Run(double seconds, double step = 1 / 60.0);  // frames until that much time has passed

    Container& Services() { return *_container; }
    template <class T>
    T& Get() {
        return *_container->Find<T>();
    }

private:
    std::shared_ptr<Container> _container;
    double _fixedTime = 0;
};

}  // namespace Engine
