/*
 * Lists the skill and buff models in one record table.
 */
#include "records/Skills.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(SkillRecords, SkillDataModel, BuffDataModel)

}  // namespace ZVK::Shared
