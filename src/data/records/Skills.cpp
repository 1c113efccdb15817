#include "data/records/Skills.h"

#include "data/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(SkillRecords, SkillDataModel, BuffDataModel)

}  // namespace ZVK::Shared
