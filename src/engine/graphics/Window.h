#pragma once

#include <string>

// The system's window, with the connection to the graphics card. For the drawing alone; the game asks Screen.
namespace engine::Window {

// Without a title nobody sees it. False when the system has no way to draw; the reason is in the log.
bool Open(const std::string &title, int width, int height);
void Close();
bool IsOpen();
// False for a window that only draws, as those of tests do.
bool IsSeen();
// Counts up with each connection to the graphics card, and 0 while there was none. Names that one connection gave out
// mean nothing to the next.
unsigned Context();

// Reads the icon from a picture's file. Without one the system's icon stays.
void SetIcon(const std::string &file);
void SetSize(int width, int height);
// Takes over what the system made of the window's size.
void ReadSize(int &width, int &height);
float Dpi();
// The display's pictures a second, 0 when unknown.
int DisplayRate();
// Lets the window stand out in the task bar until the player turns to it.
void AskForAttention();
// Shows what was drawn.
void Swap();

} // namespace engine::Window
