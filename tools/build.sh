# Shared by play, test and the tools under tests/: installs what is missing and builds. Source it, then call
# build FLAVOUR TARGET..., where the flavour is a preset of CMakePresets.json. The target bundle bakes the content.

ROOT=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

PACKAGES="build-essential clang clang-format libclang-rt-dev cmake ninja-build ccache mold pkg-config
    libsdl2-dev libopengl-dev libegl-dev libopenal-dev libsndfile1-dev libvorbis-dev libcurl4-openssl-dev
    libsecret-1-dev libxml2-dev libsqlite3-dev zlib1g-dev nettle-dev libminizip-dev libwebp-dev libstb-dev
    libavformat-dev libavcodec-dev libavutil-dev libswscale-dev
    librsvg2-dev libcairo2-dev libfreetype-dev libgtest-dev libbenchmark-dev
    libgl1-mesa-dri fonts-dosis fonts-sil-andika fonts-noto-cjk"

install_missing() {
    local missing command
    missing=$(comm -23 <(printf '%s\n' $PACKAGES | sort) \
        <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' $PACKAGES 2>/dev/null | sed -n 's/^installed //p' | sort))
    [ -n "$missing" ] || return 0
    echo "Installing: "$missing >&2
    command="apt-get update -qq
        DEBIAN_FRONTEND=noninteractive apt-get install -qq -y --no-install-recommends $(echo $missing)"
    if [ "$(id -u)" = 0 ]; then
        sh -c "$command" >&2
    elif command -v sudo >/dev/null && sudo true; then
        sudo sh -c "$command" >&2
    else   # Debian's installer lets some users do this only with the password of root
        su - -c "$command" >&2
    fi
}

build() {
    local flavour=$1 folder="$ROOT/build/$1"
    shift
    install_missing || return 1
    # A build folder works only where it was made. After the project was moved or copied, it starts anew.
    [ "$(sed -n 's/^CMAKE_CACHEFILE_DIR:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null)" -ef "$folder" ] ||
        rm -rf "$folder"
    # With relative paths, the cache also serves a moved project, and Ninja isn't confused by an apostrophe or "&".
    export CCACHE_BASEDIR="$ROOT" CCACHE_NOHASHDIR=1 CCACHE_ABSSTDERR=1
    [ -f "$folder/build.ninja" ] || cmake -S "$ROOT" --preset "$flavour" >&2 || return 1
    cmake --build "$folder" --target "$@" >&2 || return 1
}
