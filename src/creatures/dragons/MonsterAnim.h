#pragma once

#include "engine/core/Ref.h"

class Component_MonsterHome;
class DrawnObject;

// How a dragon moves as a whole while it works: it hops at a site, rocks over a harvest, and squeezes into a door. Its
// wings, jaw and tail are moved by its clips.
namespace MonsterAnim {

inline constexpr float k_PlayGoInside_AnimTime = 0.5f;
inline constexpr const char *k_BuildMonsterAnimName = "Build_MonsterAnim";

void PlayBuild(engine::Ref<DrawnObject> drawnObject);
void StopBuild(engine::Ref<DrawnObject> drawnObject);
void PlayHarvest(engine::Ref<DrawnObject> drawnObject);
void StopHarvest(engine::Ref<DrawnObject> drawnObject);
void PlayGoInside(engine::Ref<DrawnObject> monster, engine::Ref<Component_MonsterHome> home);
// The dragon stays outside after all, and grows back.
void StopGoInside(engine::Ref<DrawnObject> monster);

} // namespace MonsterAnim
