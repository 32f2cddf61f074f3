# A kiosk is one folder. All that goes into it is the component "program", but for the modules of vendors' libraries.
if(CMAKE_INSTALL_PREFIX_INITIALIZED_TO_DEFAULT)
    set_property(CACHE CMAKE_INSTALL_PREFIX PROPERTY VALUE /opt/zet-iiko)
endif()

# zet_install_once(<file>...)
#
# Installs files that then belong to the restaurant or its back office, so one that is there already stays as it is.
# Each keeps its path, which is relative to the current source folder.
function(zet_install_once)
    foreach(file ${ARGN})
        cmake_path(GET file PARENT_PATH folder)
        string(CONFIGURE [[
            if(EXISTS "$ENV{DESTDIR}${CMAKE_INSTALL_PREFIX}/@file@")
                message(STATUS "Keeping: $ENV{DESTDIR}${CMAKE_INSTALL_PREFIX}/@file@")
            else()
                file(INSTALL "@CMAKE_CURRENT_SOURCE_DIR@/@file@" DESTINATION "${CMAKE_INSTALL_PREFIX}/@folder@")
            endif()
        ]] code @ONLY)
        install(CODE "${code}" COMPONENT program)
    endforeach()
endfunction()

# zet_install_unit(<file>)
#
# Installs a unit of systemd with the kiosk's folder in place of @prefix@. `cmake --install --prefix` may still change
# that folder, so it is filled in only then.
function(zet_install_unit file)
    install(CODE "set(unit \"${file}\")\nset(source \"${CMAKE_CURRENT_SOURCE_DIR}\")" CODE [[
        get_filename_component(prefix "${CMAKE_INSTALL_PREFIX}" ABSOLUTE)
        message(STATUS "Installing: $ENV{DESTDIR}${prefix}/${unit}")
        configure_file("${source}/${unit}" "$ENV{DESTDIR}${prefix}/${unit}" @ONLY NO_SOURCE_PERMISSIONS)
    ]] COMPONENT program)
endfunction()
