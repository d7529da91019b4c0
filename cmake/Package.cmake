# The target "deb" makes a Debian package, quorvane.deb, of what "cmake --install" installs.
set(CPACK_GENERATOR DEB)
set(CPACK_PACKAGE_NAME quorvane)
if(QUORVANE_EDITION STREQUAL "HOME") # No update of the other edition: it takes its place.
    set(CPACK_PACKAGE_NAME quorvane-home)
    set(CPACK_DEBIAN_PACKAGE_CONFLICTS quorvane)
endif()
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "Supervision of homes and buildings")
set(CPACK_PACKAGE_CONTACT Quorvane)
set(CPACK_PACKAGING_INSTALL_PREFIX /usr)
set(CPACK_STRIP_FILES ON)
set(CPACK_DEBIAN_FILE_NAME quorvane.deb)
set(CPACK_DEBIAN_PACKAGE_SECTION misc)
set(CPACK_DEBIAN_PACKAGE_SHLIBDEPS ON)
# What the program loads or starts without being linked to it.
set(needed libqt6sql6-sqlite gstreamer1.0-plugins-good "pulseaudio | pipewire-pulse"
    pulseaudio-utils qt6-translations-l10n fonts-dejavu-core fonts-liberation xdg-utils
    "qt6-svg-plugins | libqt6svg6 (<< 6.7.2-5~)") # Drawings. Debian 12 has all of it in one package.
list(JOIN needed ", " CPACK_DEBIAN_PACKAGE_DEPENDS)
# Each package is newer than those before it, so that apt brings every mend to the machines of users.
file(WRITE ${CMAKE_BINARY_DIR}/PackageTime.cmake
    [[string(TIMESTAMP CPACK_DEBIAN_PACKAGE_RELEASE %Y%m%d%H%M%S UTC)]])
set(CPACK_PROJECT_CONFIG_FILE ${CMAKE_BINARY_DIR}/PackageTime.cmake)
include(CPack)

# Users may enter its folders, also when whoever makes it keeps his own files to himself.
add_custom_target(deb COMMAND umask 022 && ${CMAKE_CPACK_COMMAND} USES_TERMINAL)
add_dependencies(deb Dravolinex31)
