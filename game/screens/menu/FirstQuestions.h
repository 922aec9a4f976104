#pragma once

namespace Fluvo::FirstQuestions {

// The popups that new players must answer before the first level: terms, age, and permission to learn from
// how they play. Opens the next one; false: there is none.
bool ask();

}
