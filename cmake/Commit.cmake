# Run by every build: writes the commit into HEADER, and leaves that file alone while the commit is the same.
execute_process(COMMAND git rev-parse HEAD OUTPUT_VARIABLE commit ERROR_QUIET)
string(SUBSTRING "${commit}00000000" 0 8 commit)
file(CONFIGURE OUTPUT ${HEADER} CONTENT "#define ZET_COMMIT \"${commit}\"\n")
