# Sourced by ./play and ./check: what a bare Debian machine lacks, a virtual screen, and a build when something changed.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1

say() { printf '%s\n' "$*" >&2; }

# need PACKAGE FILE...: installs the Debian package unless one of the files is there.
missing=()
need() {
    local package=$1 file
    shift
    for file in "$@"; do
        compgen -G "$file" >/dev/null && return
    done
    missing+=("$package")
}

install_missing() {
    [ ${#missing[@]} -gt 0 ] || return 0
    if ! command -v apt-get >/dev/null; then
        say "Vantoria needs these system libraries, by their Debian names: ${missing[*]}"
        return 0
    fi
    if [ "$(id -u)" != 0 ]; then
        say "Vantoria needs some system packages. Run this once, then start again:"
        say "  sudo apt-get install -y --no-install-recommends ${missing[*]}"
        exit 1
    fi
    say "Installing system packages: ${missing[*]}"
    { apt-get update && DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${missing[@]}"; } >/tmp/vantoria-apt.log 2>&1 || {
        tail -5 /tmp/vantoria-apt.log >&2
        say "Installing them failed; the whole story is in /tmp/vantoria-apt.log"
        exit 1
    }
    missing=()
}

need_dotnet() {
    if ! command -v dotnet >/dev/null || ! dotnet --list-sdks | grep -q '^10\.'; then
        say "Vantoria is built with the .NET 10 SDK, which is not here. Get it from https://dot.net and start again."
        exit 1
    fi
}

need_system() {
    local lib=/usr/lib/*-linux-gnu*
    need libgl1 "$lib/libGL.so.1"
    need libgl1-mesa-dri "$lib/dri/*_dri.so" "$lib/libgallium*.so"
    need libx11-6 "$lib/libX11.so.6"
    need libxrandr2 "$lib/libXrandr.so.2"
    need libxinerama1 "$lib/libXinerama.so.1"
    need libxcursor1 "$lib/libXcursor.so.1"
    need libxi6 "$lib/libXi.so.6"
    need libasound2 "$lib/libasound.so.2"
    [ -n "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ] || need xvfb /usr/bin/Xvfb
    install_missing
}

# Starts a virtual screen when there is none; it ends with this script.
need_display() {
    [ -z "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ] || return 0
    local number
    for number in $(seq 90 140); do
        [ -e "/tmp/.X$number-lock" ] && continue
        Xvfb ":$number" -screen 0 1080x1920x24 -nolisten tcp >/dev/null 2>&1 &
        screen=$!
        for _ in $(seq 50); do
            [ -e "/tmp/.X11-unix/X$number" ] && break
            kill -0 "$screen" 2>/dev/null || break
            sleep 0.1
        done
        if kill -0 "$screen" 2>/dev/null && [ -e "/tmp/.X11-unix/X$number" ]; then
            export DISPLAY=":$number"
            trap 'kill "$screen" 2>/dev/null || true' EXIT
            say "No display here: playing on a virtual screen (DISPLAY=$DISPLAY)."
            return 0
        fi
    done
    say "No display here, and no virtual screen could be started."
    exit 1
}

# Builds the program unless nothing changed since the last time.
build_program() {
    local program=src/Vantoria/bin/Release/net10.0/vantoria.dll stamp=build/.built
    if [ -f "$program" ] && [ -f "$stamp" ] &&
        [ -z "$(find src assets tools tests/Gallery ./*.props -newer "$stamp" -not -path '*/bin/*' -not -path '*/obj/*' -type f -print -quit)" ]; then
        return 0
    fi
    need_dotnet
    say "Building the game (the first time this also fetches its NuGet packages) ..."
    mkdir -p build
    touch build/.building
    dotnet build src/Vantoria -c Release -v q -clp:ErrorsOnly >&2
    mv build/.building "$stamp"
}
