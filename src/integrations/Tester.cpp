#include "integrations/Tester.h"

#include "engine/Scenes.h"

namespace QXT {

DEFINE_COMPONENT(Tester, FIELDS(_stage, _worldInterface, _interface, _effects, _formation), EVENTS())

void Tester::Toggle(const std::string& group) const {
    if (SceneObject* object = Object().GetScene().Find(group)) object->SetActive(!object->IsActive());
}

}  // namespace QXT
