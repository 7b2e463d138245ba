// Templates and scenes in their text form.

#include "engine/core/Template.h"
#include "engine/core/Action.h"
#include "engine/core/Description.h"
#include "engine/core/Engine.h"
#include "engine/core/ObjectText.h"
#include "engine/core/Scenes.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Reads templates and a scene from text, stands them up and checks fields, references,
// inheritance, printing and error messages. A lamp component offers one field of each kind that
// the text fills, and an operation that an action in the text can call. The fixture reads the
// shared text and adds its templates and scene to the resources, from which the tests instantiate
// them by name. Mood shows that enum values are written by their names.
enum class Mood { Calm, Merry };
ENUM_NAMES(Mood, Calm, Merry)

class TemplateLamp : public Component {
public:
	float brightness = 1;
	std::string text;
	Mood mood = Mood::Calm;
	Color color;
	Ref<SceneObject> post;
	Ref<TemplateLamp> twin;
	std::vector<Ref<TemplateLamp>> others;
	// Holds a call written as text: the path of an object, then component, operation and
	// arguments.
	Action onTouch;
	int touched = 0;

	void Touch(int times) { touched += times; }

	// The names given here are the ones that the text uses; a name missing here is refused as an
	// unknown field.
	static void Describe(Description<TemplateLamp> &d) {
		d.Field("brightness", &TemplateLamp::brightness);
		d.Field("text", &TemplateLamp::text);
		d.Field("mood", &TemplateLamp::mood);
		d.Field("color", &TemplateLamp::color);
		d.Field("post", &TemplateLamp::post);
		d.Field("twin", &TemplateLamp::twin);
		d.Field("others", &TemplateLamp::others);
		d.Field("onTouch", &TemplateLamp::onTouch);
		// Needed for onTouch: an action finds the method by this name.
		d.Operation("Touch", &TemplateLamp::Touch);
	}
};
REGISTER_COMPONENT(TemplateLamp)

constexpr const char *TEXT = R"(
# Two lamps on a post.
template Post
	position: 1, 2, 3
	object Left
		TemplateLamp
			text: left\nlamp
			mood: Merry
			twin: ../Right
			post: /
			onTouch: ../Right TemplateLamp.Touch(3)
	object Right
		rotation: 90
		TemplateLamp
			enabled: false
			color: #ff8000

template TallPost like Post
	scale: 1, 2
	object Left
		TemplateLamp
			brightness: 0.5
	object Top like Lamp_Blue
	without Right

template Lamp(shade = $name, brightness = 2)
	TemplateLamp
		text: $shade lamp
		brightness: $brightness

table Lamp: shade | brightness
	Lamp_Blue
	Lamp_Red | _ | 3

scene Street
	Post
	object Second like Post
		position: 9, 0
		object Left
			TemplateLamp
				others:
					//Post/Left
					../Right
)";

class TemplateTest : public testing::Test {
protected:
	TemplateTest() {
		Engine::Start({.dataFolder = "", .picture = false, .sound = false});
		Add(TEXT);
	}
	~TemplateTest() override { Engine::Stop(); }

	// The order of names matters: TallPost comes last because it is like Post and takes in
	// Lamp_Blue, which must be among the resources by then.
	void Add(const std::string &text) {
		TemplateFile file(text, "test.txt");
		// Later ones first build on earlier ones, so each is read as it is needed.
		for (const char *name : {"Post", "Lamp_Blue", "Lamp_Red", "TallPost"})
			if (auto read = file.Read(name))
				Resources::Add("template", std::move(read));
		if (auto scene = file.Read("Street"))
			Resources::Add("scene", std::move(scene));
	}
};

TEST_F(TemplateTest, StandsUpWithItsFieldsAndReferences) {
	Ref<SceneObject> post = Instantiate("Post");
	Ref<TemplateLamp> left = post->Find("Left")->Get<TemplateLamp>();
	Ref<TemplateLamp> right = post->Find("Right")->Get<TemplateLamp>();
	EXPECT_EQ(post->Position(), Vec3(1, 2, 3));
	// The raw string holds a backslash and an n, which reading turns into a line break.
	EXPECT_EQ(left->text, "left\nlamp");
	EXPECT_EQ(left->mood, Mood::Merry);
	EXPECT_EQ(left->twin, right);
	// A lone slash is the top of the template, while ../Right starts from the object that holds
	// the lamp.
	EXPECT_EQ(left->post, post);
	// The middle byte of #ff8000 is 80, which is 128.
	EXPECT_NEAR(right->color.g, 128 / 255.0f, 1e-6f);
	EXPECT_FALSE(right->Enabled());
	left->onTouch();
	EXPECT_EQ(right->touched, 3);
	DestroyNow(right->Object());
	// Right is gone, and the action then does nothing instead of throwing.
	left->onTouch();
}

TEST_F(TemplateTest, BuildsOnOthersAndOnTables) {
	Ref<SceneObject> tall = Instantiate("TallPost");
	Ref<TemplateLamp> left = tall->Find("Left")->Get<TemplateLamp>();
	EXPECT_EQ(left->brightness, 0.5f);
	// TallPost names only the brightness of Left, so the mood still comes from Post.
	EXPECT_EQ(left->mood, Mood::Merry);
	// The text gives two numbers, and z keeps its 1.
	EXPECT_EQ(tall->LocalScale(), Vec3(1, 2, 1));
	EXPECT_FALSE(tall->Find("Right"));
	// The row names no shade, so the parameter falls back to $name, the name of the row.
	EXPECT_EQ(tall->Find("Top")->Get<TemplateLamp>()->text, "Lamp_Blue lamp");
	Ref<TemplateLamp> red = Instantiate("Lamp_Red")->Get<TemplateLamp>();
	EXPECT_EQ(red->text, "Lamp_Red lamp");
	// The underscore in the row leaves shade at its default, so that 3 lands in the second column.
	EXPECT_EQ(red->brightness, 3);
}

TEST_F(TemplateTest, AnObjectPrintsAsItsTemplate) {
	Ref<SceneObject> post = Instantiate("Post");
	post->Find("Right")->SetActive(false);
	std::string text = ToText(*post);
	// Fields at their default are printed too: nothing in the text set this brightness of 1.
	EXPECT_THAT(text, testing::StartsWith(
						  "object Post\n\tposition: 1, 2, 3\n\tobject Left\n\t\tTemplateLamp\n\t\t\tbrightness: 1\n"));
	// A single number for the rotation is a turn about z, and it is printed in full.
	EXPECT_THAT(text, HasSubstr("\tobject Right\n\t\tactive: no\n\t\trotation: 0, 0, 90\n"));
}

TEST_F(TemplateTest, AScenesPartsRefertoEachOther) {
	Ref<Template> scene = static_cast<Template *>(Resources::Get("scene", "Street").Get());
	// Gives back the first object of the scene; the second has to be looked up.
	Ref<SceneObject> post = Instantiate(scene);
	Ref<SceneObject> second = Scenes::Find("Second");
	EXPECT_EQ(second->Position(), Vec3(9, 0, 0));
	Ref<TemplateLamp> left = second->Find("Left")->Get<TemplateLamp>();
	// Two slashes start at the top of the scene and reach the lamp of the other post, while
	// ../Right stays within Second.
	EXPECT_THAT(left->others, ElementsAre(post->Find("Left")->Get<TemplateLamp>(), left->twin));
	// A single slash means the object that was built like Post and not the whole scene.
	EXPECT_EQ(left->post, second);
}

TEST_F(TemplateTest, MistakesNameFileAndLine) {
	struct {
		// Each message is only a part of the expected one. Line numbers count from 1, so the line
		// after "template Bad" is 2.
		const char *text, *message;
	} cases[] = {
		{"template Bad\n\tNoSuchThing", "test.txt:2: there is no component"},
		{"template Bad\n\tTemplateLamp\n\t\tbrightnes: 1",
		 "test.txt:3: TemplateLamp has no field \"brightnes\"; it has brightness"},
		{"template Bad\n\tTemplateLamp\n\t\tmood: Sad", "test.txt:3: mood: \"Sad\" is none of Calm, Merry"},
		{"template Bad\n\tTemplateLamp\n\t\tbrightness: much", "test.txt:3: brightness: \"much\" is no number"},
		{"template Bad\n\tTemplateLamp\n\t\tenabled: off", "test.txt:3: enabled: \"off\" is neither yes nor no"},
		{"template Bad\n\tTemplateLamp\n\t\ttwin: Nobody", "test.txt:3: twin: there is no object \"Nobody\""},
		{"template Bad\n\tTemplateLamp\n\t\tonTouch: . TemplateLamp.Tuch", "has no operation Tuch"},
		{"template Bad like Nothing", "test.txt:1: there is no template \"Nothing\""},
		{"template Bad\n\t\t\tposition: 1, 2", "test.txt:2: one tab too many"},
		{"template Bad\n\tsize: 1", "test.txt:2: size: an object has no such field"},
		{"templat Bad", "test.txt:1: a file holds templates"},
	};
	for (const auto &[text, message] : cases) {
		try {
			// The error may come from taking in the text or from reading the template, so both
			// stand inside the try.
			TemplateFile(text, "test.txt").Read("Bad");
			// Without this a text that is accepted by mistake would pass unnoticed. It does not
			// end the test, so the remaining cases still run.
			ADD_FAILURE() << "no error for " << text;
		} catch (const Exception &error) {
			EXPECT_THAT(error.what(), HasSubstr(message));
		}
	}
}

} // namespace
