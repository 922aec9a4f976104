#pragma once

#include <istream>
#include <string>

class Player;

// Plays the lines of a script; "#" begins a comment where a word could begin, unless a number follows it.
// Answers false, with a message on the standard error, at the first line that fails.
//
// Places are shares of the screen, from its upper left corner, or a thing in an editor, "@Ducky3"; times are
// seconds.
//
//     level NAME [CHARACTER [KIND]]   a level of the game by its id or file, or the path of a loose one
//     start NAME ...                  the same, with its opening
//     screen ID [KEY=VALUE ...]       puts a screen on the stack; ID is a number or name of ScreenIds.h
//     go ID [KEY=VALUE ...]           puts it in place of all others
//     layout FILE                     an empty screen with these widgets
//     step TIME                       plays on
//     later TIME                      so much later, without a frame
//     wait SCREEN TIME                until it is on top, at most so long
//     until FIELD VALUE TIME          until the state has it, at most so long
//     tap X Y, tap #WIDGET ...        a finger, or several at once
//     stroke TIME X Y  X Y ...        one that moves
//     down, move, up FINGER X Y       as many as you like
//     follow TIME PAUSE               the hint of this level, at a player's own pace: so long for a stroke
//     fidget TIME [FOLDER]            a player who tries everything, and wins by the plans there
//     home                            from any screen back to the menu
//     onward                          from any screen to another, without the back key
//     editor NAME                     that of a level or a location
//     edit FILE OLD NEW               a text among the player's documents, by hand
//     block FILE                      among them, so that it can't be written
//     developer                       the key for developers
//     wheel NOTCHES                   of the mouse, above 0 away from the player
//     back                            the back key
//     leave, return                   the game loses the player's attention and regains it
//     close                           the player closes the window, and starts the game again
//     restart, crash                  the program ends, or is killed, and starts again
//     hide, show                      its window is made small, and comes back
//     forget                          the device runs out of memory
//     link URL                        one into the game
//     shot FILE, state                a picture; what goes on, as JSON
//     slowest                         the longest frame since the last time, in milliseconds, the most that
//                                     its thread worked in one, and the most before anything was drawn
//     ahead                           pictures are read before they are drawn, as when somebody watches
//     light MILLIONS                  fails if a frame since the last time read more pixels of pictures
//     whole TIME                      plays on; every frame is drawn in parts, and must look as drawn at once
//     hear [FILE]                     writes all that is heard to this WAV, until the next one or the end
//     drawn SHARE                     fails if more of the view was drawn anew in a frame since the last time
//     watch [hastily]                 draws every frame from now on, each to its end and when a player would
//                                     see it; or one after the other
//     same FILE                       of the player's documents: fails if it has changed since the last time
//     adopt NAME                      a level saved in the editor becomes one of content/, and is played
//     expect FIELD VALUE              fails unless the state has it
//     seed NUMBER                     other chances
//     rate NUMBER                     frames a second, of a slower machine
//     language CODE                   starts again with all texts in this one
//     config KEY=VALUE                a line of the player's config.txt, from the next start on
//     glance, sheet FILE              a small picture, and all of them on one
//     newcomer                        the first questions are asked
//     enter LEVEL                     by the game's own doors; glances at news on the way, answers them
//     win FOLDER [carelessly]         this level by its plan there, or with mistakes first and fewer ducks
//     won LEVEL DUCKS                 as if it had been won
//     won PLACE                       as if its levels and dares had been won with all ducks: "location1"
//     found ID                        a lost thing, as if it had been dug out
//     played COUNT                    levels that were tried since the first one, for advertisements
//     gone #WIDGET                    fails while it can be seen
//     hints COUNT                     so many more
//     notice TEXTKEY TIME             as the game tells something, above all screens
//     record FOLDER                   the strokes of this attempt, as the hints of its level
bool playScript(Player& player, std::istream& script, const std::string& name);
