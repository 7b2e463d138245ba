#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

namespace engine {
class TextMesh;
}

// The base of components that change with the language. They look at it when they wake and, if they poll, now and then.
class Localization_Follower : public engine::Component {
public:
	static constexpr int k_pollEveryNUpdates = 20;

	void CheckForLanguageChange();
	void UpdateForNewLanguage(const std::string &newLanguage);

	bool m_pollForLanguageUpdate = false;

protected:
	void Awake() override { CheckForLanguageChange(); }

private:
	void Update() override;
	virtual void FollowLanguage() = 0;

	int m_currentPollStep = 0;
	std::string m_thisObjectsMostRecentLanguageCode;
};

// A text in the world that follows the language. Some languages are shown by a rich text, the others by plain ones.
class Localization_TextObjectToggler : public Localization_Follower {
public:
	static constexpr const char *k_REPLACE_NUMBER_SIGN = "{#}";

	void SetText_ByLocKey(const std::string &locKey, const std::string &unlocalizedPrepend = "",
						  const std::string &unlocalizedAppend = "", const std::string &unlocalizedReplace = "");
	// Shows a text that needs no translation.
	void SetText(const std::string &text, const std::string &unlocalizedPrepend = "",
				 const std::string &unlocalizedAppend = "");
	std::string GetText() const;
	// The text object that shows, or none.
	engine::Ref<engine::SceneObject> GetActiveTextObject() const;
	bool IsScrivaneActive() const;
	bool IsCorvaTextMeshActive() const;
	void UpdateStringsBasedOnCurrentLanguage();

	static void Describe(engine::Description<Localization_TextObjectToggler> &d);

	engine::Ref<engine::TextMesh> m_scrivane;
	std::vector<engine::Ref<engine::TextMesh>> m_corvaTextObjs;

private:
	void Awake() override;
	void FollowLanguage() override;
	void Show(const std::string &text);

	std::string m_locKey;
	std::string m_unlocalizedPrepend;
	std::string m_unlocalizedAppend;
	std::string m_unlocalizedReplace;
};

// Shows its object in English only, or in all other languages.
class Localization_ObjectHiderShower : public Localization_Follower {
public:
	static void Describe(engine::Description<Localization_ObjectHiderShower> &d);

	bool m_showInEnglish = false;
	bool m_showInNonEnglish = true;

private:
	void FollowLanguage() override;
};
