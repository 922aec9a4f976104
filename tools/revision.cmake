# Writes OUTPUT, a C++ file with the number and date of the last commit in SOURCE.
function(ask_git variable fallback)
    execute_process(COMMAND git -C ${SOURCE} ${ARGN} OUTPUT_VARIABLE answer OUTPUT_STRIP_TRAILING_WHITESPACE
        RESULT_VARIABLE result ERROR_QUIET)
    if(NOT result EQUAL 0)
        set(answer ${fallback})
    endif()
    set(${variable} ${answer} PARENT_SCOPE)
endfunction()

string(TIMESTAMP today "%Y-%m-%d" UTC)
if(EXISTS ${SOURCE}/.git)
    ask_git(number 0 rev-list --count HEAD)
    ask_git(date ${today} log -1 --format=%cs)
else()
    set(number 0)
    set(date ${today})
endif()

file(CONFIGURE OUTPUT ${OUTPUT} @ONLY CONTENT [[
#include "platform/Version.h"

namespace Fluvo {
const char* const kBuildNumber = "@number@";
const char* const kBuildDate = "@date@";
}
]])
