#pragma once

namespace Fluvo::FirstQuestions {

// New players must answer some popups before the first level: terms, age, and permission to record how they
// play. Opens the next of these popups. False: all are answered.
bool ask();

}
