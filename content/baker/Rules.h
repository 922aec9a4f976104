#pragma once

#include "content/baker/Task.h"

namespace Baker {

// How each kind of source is baked; the table that says which is which stands in main.cpp.
using Rule = void (*)(const Source& source, std::vector<Task>& tasks);

void copy(const Source& source, std::vector<Task>& tasks);
void copyXml(const Source& source, std::vector<Task>& tasks);          // unless it is broken
void bakeWithOthers(const Source& source, std::vector<Task>& tasks);   // not by itself
void leaveOut(const Source& source, std::vector<Task>& tasks);         // what only tests read
void bakeDrawing(const Source& source, std::vector<Task>& tasks);
void bakeFriend(const Source& source, std::vector<Task>& tasks);
void bakeFont(const Source& source, std::vector<Task>& tasks);
void bakeLicences(const Source& source, std::vector<Task>& tasks);
void bakeDefinition(const Source& source, std::vector<Task>& tasks);
void bakeSoilMap(const Source& source, std::vector<Task>& tasks);
void bakeDatabase(const Source& source, std::vector<Task>& tasks);
void bakeSounds(const Source& source, std::vector<Task>& tasks);
void bakePackedSounds(const Source& source, std::vector<Task>& tasks);
void bakeFilm(const Source& source, std::vector<Task>& tasks);
void bakeMusic(const Source& source, std::vector<Task>& tasks);

}
