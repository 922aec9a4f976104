#pragma once

#include "content/baker/Task.h"

namespace Baker {

// How one kind of source is baked. The table in main.cpp says which file endings have which rule.
using Rule = void (*)(const Source& source, std::vector<Task>& tasks);

void copy(const Source& source, std::vector<Task>& tasks);
void copyXml(const Source& source, std::vector<Task>& tasks);   // fails if the XML is invalid
// does nothing: the source is baked with another one
void bakeWithOthers(const Source& source, std::vector<Task>& tasks);
void leaveOut(const Source& source, std::vector<Task>& tasks);   // does nothing: only tests read it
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
