// The console's picture: the panel with its output and its field, and the lists that hang below it.

#include "devtools/console/DevGui.h"
#include "devtools/console/DeveloperConsole.h"
#include "engine/graphics/Screen.h"
#include "engine/text/Utf.h"

#include <imgui.h>
#include <imgui_internal.h>
#include <imgui_stdlib.h>

#include <algorithm>
#include <cmath>

using engine::Rect;
using engine::Vec2;

namespace {

// In pixels, beside the field and beside a line of output.
constexpr float MARGIN = 5;
constexpr float BETWEEN_WINDOWS = 10;

// A field that takes the focus selects all of its text, and the next letter would replace it.
int PutCaretAtEnd(ImGuiInputTextCallbackData *field) {
	field->CursorPos = field->SelectionStart = field->SelectionEnd = field->BufTextLen;
	return 0;
}

// Visits the rows that can be seen of a list in the current window, and puts the cursor at each.
template <class F>
void ForVisibleRows(size_t count, Vec2 first, float rowHeight, F &&draw) {
	size_t row = size_t(std::max(0.0f, (ImGui::GetScrollY() - first.y) / rowHeight));
	size_t end = std::min(count, row + size_t(ImGui::GetWindowHeight() / rowHeight) + 2);
	for (; row < end; row++) {
		ImGui::SetCursorPos({first.x, first.y + rowHeight * float(row)});
		draw(row);
	}
}

} // namespace

Rect DeveloperConsole::Panel() const {
	Vec2 screen{float(engine::Screen::Width()), float(engine::Screen::Height())};
	Vec2 size{std::round(screen.x * xSizePercent), std::round(screen.y * ySizePercent)};
	return {(screen.x - size.x) / 2, std::round(size.y * (displayAmount - 1)), size.x, size.y};
}

void DeveloperConsole::OnGUI() {
	ImGuiStyle usual = ImGui::GetStyle();
	if (guiSkin)
		ImGui::GetStyle() = *guiSkin;

	Rect panel = Panel();
	DevGui::Begin("ConsoleBackground", panel, ImGuiWindowFlags_NoScrollbar | ImGuiWindowFlags_NoScrollWithMouse);
	DrawOutput({panel.width, panel.height - textFieldHeight});
	DrawField({panel.width, panel.height});
	ImGui::End();

	if (showing) {
		DevGui::KeepKeys();
		HandleKeys();
	}
	// The lists follow the end of the text, as far as the screen lets them.
	float pitch = autocompleteBoxMaxSize.x + BETWEEN_WINDOWS + autocompleteWindowPadding;
	float x = std::min(panel.x + MARGIN + ImGui::CalcTextSize(consoleText.c_str()).x + autocompleteBoxMaxSize.x / 2,
					   float(engine::Screen::Width()) - 2 * pitch - autocompleteScrollBarBuffer);
	for (int i = 0; showing && ShowsAutocomplete() && i < int(m_completion.Windows().size()); i++)
		DrawAutocompleteWindow(i, x + pitch * float(i), panel.y + panel.height);
	ImGui::GetStyle() = usual;
}

void DeveloperConsole::DrawOutput(Vec2 size) {
	float height = std::max(lineHeight * float(consoleOutput.size()), size.y);
	if (std::exchange(m_linesDrawn, consoleOutput.size()) != consoleOutput.size() && m_followsEnd)
		ImGui::SetNextWindowScroll({0, height - size.y});
	ImGui::SetCursorPos({0, 0});
	ImGui::SetNextWindowContentSize({size.x - autocompleteScrollBarBuffer, height});
	if (ImGui::BeginChild("ConsoleOutput", {size.x, size.y}, false, ImGuiWindowFlags_AlwaysVerticalScrollbar))
		ForVisibleRows(consoleOutput.size(), {MARGIN, (lineHeight - ImGui::GetFontSize()) / 2}, lineHeight,
					   [this](size_t row) { ImGui::TextUnformatted(consoleOutput[row].c_str()); });
	scrollPosition = ImGui::GetScrollY();
	m_followsEnd = scrollPosition >= height - size.y - lineHeight / 2;
	ImGui::EndChild();
}

// The field has the keys for as long as the console shows. It takes ImGui a frame or two to hand them over, and what is
// typed meanwhile goes to the end of the text.
void DeveloperConsole::DrawField(Vec2 panelSize) {
	if (std::exchange(focusOnTextField, false)) {
		m_fieldNumber++;
		m_isFieldActive = false;
	}
	std::string text = consoleText, typed = showing ? engine::Input::Text() : "";
	std::erase_if(typed, [this](char character) { return disallowedChars.find(character) != std::string::npos; });
	if (m_isFieldActive) {
		// Newer versions of ImGui keep what AddInputCharacter takes for the next frame.
		for (size_t at = 0; at < typed.size();)
			ImGui::GetIO().InputQueueCharacters.push_back(
				ImWchar(std::min(engine::NextCharacter(typed, at), engine::REPLACEMENT_CHARACTER)));
	} else {
		text += typed;
	}

	ImGui::PushID(m_fieldNumber);
	ImGui::PushStyleVar(ImGuiStyleVar_FramePadding, {MARGIN, (textFieldHeight - ImGui::GetFontSize()) / 2});
	ImGui::SetCursorPos({MARGIN, panelSize.y - textFieldHeight});
	ImGui::SetNextItemWidth(panelSize.x - 2 * MARGIN);
	// The focus would end a click into a list, which is drawn after the field.
	bool wantsFocus =
		showing && !m_isFieldActive && !ImGui::IsMouseDown(ImGuiMouseButton_Left) && !ImGui::IsAnyItemActive();
	if (wantsFocus) {
		ImGui::SetWindowFocus();
		ImGui::SetKeyboardFocusHere();
	}
	int flags = !showing ? ImGuiInputTextFlags_ReadOnly : wantsFocus ? ImGuiInputTextFlags_CallbackAlways : 0;
	ImGui::InputText("##ConsoleTextField", &text, flags, PutCaretAtEnd);
	m_isFieldActive = ImGui::IsItemActive();
	ImGui::PopStyleVar();
	ImGui::PopID();
	if (text != consoleText)
		Edited(text);
}

void DeveloperConsole::DrawAutocompleteWindow(int windowIndex, float x, float y) {
	const ConsoleCompletion::Window &window = m_completion.Windows().at(size_t(windowIndex));
	const Vec2 box = autocompleteBoxMaxSize;
	float height =
		autocompleteTitleHeight + autocompleteBoxBottomPadding + autocompleteButtonHeight * float(window.names.size());
	bool isSelected = windowIndex == m_completion.SelectedWindow();
	if (isSelected && std::exchange(m_hasScrolledToSelection, false))
		ImGui::SetNextWindowScroll({0, autocompleteScrollPos[windowIndex]});
	ImGui::SetNextWindowContentSize({box.x, height - 2 * ImGui::GetStyle().WindowPadding.y});
	DevGui::Begin(windowIndex == 0 ? "Autocomplete0" : "Autocomplete1",
				  {x + autocompleteScrollBarBuffer, y, box.x + (height > box.y ? autocompleteScrollBarBuffer : 0),
				   std::min(height, box.y)});
	autocompleteScrollPos[windowIndex] = ImGui::GetScrollY();

	ImGui::SetCursorPos({(box.x - ImGui::CalcTextSize(window.title.c_str()).x) / 2, MARGIN});
	ImGui::TextUnformatted(window.title.c_str());
	std::optional<int> clicked;
	ImGui::PushStyleVar(ImGuiStyleVar_FramePadding, {MARGIN, 0});
	ForVisibleRows(window.names.size(), {0, autocompleteTitleHeight}, autocompleteButtonHeight, [&](size_t row) {
		const engine::Color &tint = autocompleteSelectedColor;
		bool isTinted = isSelected && int(row) == m_completion.SelectedEntry();
		ImGui::PushStyleColor(ImGuiCol_Text, isTinted ? ImVec4(tint.r, tint.g, tint.b, tint.a)
													  : ImGui::GetStyleColorVec4(ImGuiCol_Text));
		ImGui::PushID(int(row));
		if (ImGui::Button(window.names[row].c_str(), {box.x, autocompleteButtonHeight - 1}))
			clicked = int(row);
		ImGui::PopID();
		ImGui::PopStyleColor();
	});
	ImGui::PopStyleVar();
	ImGui::End();
	if (clicked) {
		m_completion.Select(windowIndex, *clicked);
		ApplyAutocompleteText();
	}
}

void DeveloperConsole::ScrollToDisplaySelected() {
	float top = autocompleteTitleHeight + autocompleteButtonHeight * float(m_completion.SelectedEntry());
	float visible = autocompleteBoxMaxSize.y - autocompleteTitleHeight;
	float &offset = autocompleteScrollPos[m_completion.SelectedWindow()];
	offset = std::min(std::max(offset, top + autocompleteButtonHeight - visible), top);
	m_hasScrolledToSelection = true;
}
