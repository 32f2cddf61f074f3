find_package(Qt5 5.15 REQUIRED COMPONENTS LinguistTools)
find_package(Qt5QuickCompiler REQUIRED)

# Gives a library of resources to whoever links the screens. Nothing calls into it, so the linker would leave it out.
function(zet_link_resources library)
    set_property(TARGET zetscreens APPEND PROPERTY INTERFACE_LINK_LIBRARIES "$<LINK_LIBRARY:WHOLE_ARCHIVE,${library}>")
endfunction()

# zet_add_bundle(<name> <file>...)
#
# Makes the library qml<name> of files of the current folder, which the program finds under qrc:/<name>. The QML is
# compiled by the build, which finds syntax errors and shortens the start.
function(zet_add_bundle name)
    # Pictures have a resource file of their own, so that a change of QML does not compile them again.
    foreach(file IN LISTS ARGN)
        set(entry "<file alias=\"${file}\">${CMAKE_CURRENT_SOURCE_DIR}/${file}</file>\n")
        if(file MATCHES "(\\.qml|\\.js|\\.conf|qmldir)$")
            string(APPEND code "${entry}")
        else()
            string(APPEND pictures "${entry}")
        endif()
    endforeach()
    foreach(kind code pictures)
        set(${kind}File ${CMAKE_CURRENT_BINARY_DIR}/${name}_${kind}.qrc)
        file(CONFIGURE OUTPUT ${${kind}File} CONTENT "<RCC><qresource prefix=\"/${name}\">\n${${kind}}</qresource></RCC>\n")
    endforeach()
    qtquick_compiler_add_resources(sources ${codeFile})
    if(pictures)
        qt5_add_resources(sources ${picturesFile})
    endif()

    add_library(qml${name} STATIC ${sources})
    # Each QML file becomes a source with one array, which is compiled faster than the compiler starts.
    set_target_properties(qml${name} PROPERTIES AUTOMOC OFF AUTORCC OFF UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE 32)
    list(FILTER sources EXCLUDE REGEX "_(qml|js)\\.cpp$")
    set_source_files_properties(${sources} PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)
    target_link_libraries(qml${name} PRIVATE Qt5::Qml)
    zet_link_resources(qml${name})
endfunction()
