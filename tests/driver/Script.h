#pragma once

#include <istream>
#include <string>

class Player;

// Plays the lines of a script. At the first line that fails, it prints a message to the standard error and
// returns false. "#" at the start of a word begins a comment, unless a number follows.
//
// Places are numbers from 0 to 1 across the screen, from its upper left corner, or things in an editor, such
// as "@Ducky3". Times are in seconds.
//
//     level NAME [CHARACTER [KIND]]   starts a level of the game by its id or file, or another by its path
//     start NAME ...                  the same, with everything that a level begins with
//     screen ID [KEY=VALUE ...]       opens a screen on top; ID is a number or a name from ScreenIds.h, and
//                                     ScreenArguments.h has the keys
//     go ID [KEY=VALUE ...]           opens a screen and closes all others
//     layout FILE                     shows only the widgets of this layout
//     step TIME                       plays on
//     later TIME                      moves the clock on, without a frame
//     wait SCREEN TIME                plays until this screen is on top; fails after TIME
//     until FIELD VALUE TIME          plays until the state has this value; fails after TIME
//     tap X Y, tap #WIDGET ...        taps with one finger, or with several at once
//     stroke TIME X Y  X Y ...        moves a finger along a line
//     down, move, up FINGER X Y       moves one of any number of fingers
//     follow TIME PAUSE               follows the level's hint: each stroke takes TIME, with a PAUSE after it
//     fidget TIME [FOLDER]            tries everything at random, and wins levels by the plans in FOLDER
//     home                            goes from any screen to the menu
//     onward                          goes from any screen to another one, without the back key
//     editor NAME                     opens the editor of a level or a location
//     edit FILE OLD NEW               replaces a text in one of the player's documents; fails if OLD isn't
//                                     there, so with the same NEW, it only checks that
//     block FILE                      makes sure that this document of the player can't be written
//     developer                       presses the key for developers
//     wheel NOTCHES                   turns the mouse wheel; above 0 is away from the player
//     back                            presses the back key
//     leave, return                   the window loses the focus, and gets it back
//     close                           the player closes the window, and starts the game again
//     restart, crash                  the program ends, or is killed, and starts again
//     hide, show                      the window is minimised, and comes back
//     forget                          the device runs out of memory
//     link URL                        opens a link into the game
//     shot FILE, state                saves a picture; prints the state of the game as JSON
//     slowest                         prints the largest times of a frame since the last call, in ms:
//                                     real time, processor time, and processor time before drawing;
//                                     call "watch" first, or hardly any frame is drawn
//     ahead                           reads pictures from files before they are drawn, as the real game does
//     light MILLIONS                  fails if a frame since the last call read more pixels from pictures
//     whole TIME                      plays on; fails if redrawing only what changed gives a wrong frame
//     hear [FILE]                     writes all sound to this WAV file, until the next "hear" or the end
//     drawn SHARE                     fails if a frame since the last call drew a larger share of the view
//     watch [hastily]                 draws every frame from now on, in real time or as fast as possible
//     same FILE                       fails if this document of the player has changed since the last call
//     adopt NAME                      plays a level that was saved in the editor, as if it were in content/
//     expect FIELD VALUE              fails unless the state has this value
//     seed NUMBER                     sets the seed of all random numbers
//     rate NUMBER                     sets the frames per second, as on a slower machine
//     language CODE                   starts the game again in this language
//     config KEY=VALUE                adds a line to the player's config.txt, for the next start
//     glance, sheet FILE              takes a small picture; saves all small pictures in one file
//     newcomer                        lets the game ask its first questions
//     enter LEVEL                     goes to this level as players do, with small pictures of rare screens
//     win FOLDER [carelessly]         plays this level by its plan; carelessly: mistakes first, fewer ducks
//     won LEVEL DUCKS                 marks a level as won
//     won PLACE                       marks all levels and challenges of "location1" as won, with all ducks
//     found ID                        marks a lost thing as found
//     played COUNT                    sets how many levels were tried since the first one, for advertisements
//     gone #WIDGET                    fails while this widget is visible
//     hints COUNT                     adds hints
//     notice TEXTKEY TIME             shows a notice above all screens
//     record FOLDER                   writes the strokes of this attempt as the hints of its level
bool playScript(Player& player, std::istream& script, const std::string& name);
