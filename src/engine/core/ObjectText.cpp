/*
 * Writes an object tree as indented text by walking it from the top, with one more tab for each
 * level. The object's own values appear only where they differ from the defaults, while the fields
 * of its components are printed whatever they hold.
 */
#include "engine/core/ObjectText.h"

#include "engine/core/Description.h"
#include "engine/core/Layers.h"
#include "engine/core/SceneObject.h"

namespace engine {

namespace {

void Append(std::string &text, const SceneObject &object, const std::string &tabs) {
	text += tabs + "object " + object.Name() + "\n";
	auto field = [&](const char *name, const std::string &value) { text += tabs + "\t" + name + ": " + value + "\n"; };
	if (!object.IsActiveSelf())
		field("active", "no");
	// World, the default, is left out by not being in this list.
	for (const char *layer : {"Interface", "Effects"})
		if (object.Layer() == LayerByName(layer))
			field("layer", layer);
	if (object.LocalPosition() != Vec3())
		field("position", FieldType<Vec3>::Print(object.LocalPosition()));
	if (!object.LocalRotation().IsNone())
		field("rotation", FieldType<Vec3>::Print(object.LocalRotation().ToDegrees()));
	if (object.LocalScale() != Vec3(1, 1, 1))
		field("scale", FieldType<Vec3>::Print(object.LocalScale()));

	for (const Component *component : object.Components()) {
		text += tabs + "\t" + component->Type().name + "\n";
		if (!component->Enabled())
			text += tabs + "\t\tenabled: no\n";
		for (const auto &named : component->Type().fields)
			text += tabs + "\t\t" + named.name + ": " + named.access->Print(*component) + "\n";
	}
	// Children come after the components, one tab deeper than their parent's own line.
	for (size_t i = 0; i < object.ChildCount(); i++)
		Append(text, *object.Child(i), tabs + "\t");
}

} // namespace

std::string ToText(const SceneObject &object) {
	std::string text;
	Append(text, object, "");
	return text;
}

} // namespace engine
