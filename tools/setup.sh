# Functions for ./play and ./check. They install system packages, build, and start a virtual display.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

say() { printf '%s\n' "$*" >&2; }
fail() { say "$@"; exit 1; }

need_own_files() {
    [ -n "$(find . -path ./.git -prune -o ! -writable -print -quit)" ] || return 0
    [[ $(LC_ALL=C touch . 2>&1) != *"Read-only"* ]] ||
        fail "$PWD is on a read-only disk. Copy the folder to another disk, and start the game there."
    fail "Some files in $PWD belong to another user, perhaps because the game was started with sudo. Run this once, then start again:
  sudo chown -R $(id -un) '$PWD'"
}
mkdir -p build 2>/dev/null || need_own_files

# The SDK needs ICU without this setting; the game never does.
export DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1 DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SKIP_WORKLOAD_INTEGRITY_CHECK=1
if [ ! -w "${HOME:-/nowhere}" ]; then
    export HOME=$PWD/build/home
    mkdir -p "$HOME"
    say "The home folder is not writable, so $HOME is used instead."
fi

# need PACKAGE FILE...: marks the package as missing unless one of the files is installed.
missing=()
need() {
    local package=$1 file
    shift
    for file in "$@"; do
        compgen -G "/usr/lib/*-linux-gnu*/$file" || compgen -G "/usr/lib64/$file" || compgen -G "/usr/lib/$file" && return
    done >/dev/null
    missing+=("$package")
}

need_system() {
    [[ $'\n'$(dotnet --list-sdks 2>/dev/null) == *$'\n10.'* ]] ||
        fail "Vantoria needs the .NET 10 SDK, which is not installed. Get it from https://dot.net and start again."
    # NuGet downloads packages over TLS.
    need libssl3 libssl.so.3
    [ -s /etc/ssl/certs/ca-certificates.crt ] || missing+=(ca-certificates)
    need libgl1 libGL.so.1
    need libgl1-mesa-dri 'dri/*_dri.so' 'libgallium*.so'
    need libx11-6 libX11.so.6
    need libxrandr2 libXrandr.so.2
    need libxinerama1 libXinerama.so.1
    need libxcursor1 libXcursor.so.1
    need libxi6 libXi.so.6
    # The library's own package has different names, but alsa-utils always depends on it.
    need alsa-utils libasound.so.2
    has_display || command -v Xvfb >/dev/null || missing+=(xvfb)
    [ ${#missing[@]} -gt 0 ] || return 0

    if ! command -v apt-get >/dev/null; then
        say "Vantoria may need these system packages (Debian names): ${missing[*]}"
        return 0
    fi
    local install="apt-get update && apt-get install -y --no-install-recommends ${missing[*]}"
    local root="sudo sh"
    command -v sudo >/dev/null || root="su"
    [ "$(id -u)" = 0 ] || fail "Vantoria needs some system packages. Run this once, then start again:
  $root -c '$install'"
    say "Installing system packages: ${missing[*]}"
    DEBIAN_FRONTEND=noninteractive sh -c "$install" >build/install.log 2>&1 </dev/null ||
        fail "$(tail -5 build/install.log)
The installation failed. The complete log is $PWD/build/install.log"
}

# Prints the free memory in megabytes. A container may have less than its machine.
free_memory() {
    {
        awk '/^MemAvailable/ { printf "%d\n", $2 / 1024 }' /proc/meminfo
        cat /sys/fs/cgroup/memory.max /sys/fs/cgroup/memory/memory.limit_in_bytes | awk '/^[0-9]/ { printf "%d\n", $1 / 1048576 }'
    } 2>/dev/null | sort -n | head -1
}

# build PROJECT: builds the project, and records its source files and its results.
build() {
    need_own_files
    (
        # Only one build at a time.
        flock -n 9 || { say "Waiting for another build ..."; flock 9; }
        if [ -f build/.built ]; then say "Building ..."
        else say "Building. The first time this takes some minutes: it downloads 250 MB of NuGet packages, and renders all images and sounds ..."; fi
        # With little memory, projects are built one after another.
        thrifty=()
        [ "$(free_memory)" -gt 4500 ] 2>/dev/null || thrifty=(-m:1 -nodeReuse:false -p:UseSharedCompilation=false)
        sources >build/.sources
        rm -f build/errors.log
        # The build servers keep running, so they must not inherit the lock (9>&-).
        if dotnet build "$1" -c Release -v q "${thrifty[@]}" "-flp:ErrorsOnly;LogFile=build/errors.log" >&2 9>&-; then
            { cat build/.sources; results; } >build/.built
        else
            # Mistakes in assets or code need no hint.
            [ -f build/.built ] || grep -Eqs 'error (ASSET|CS)' build/errors.log ||
                say "The build failed. The first build needs a network connection, 2 GB of free memory and 2 GB of disk space."
            exit 1
        fi
    ) 9>build/.lock
}

is_built() { [ -f build/.built ] && [ "$(sources; results 2>/dev/null)" = "$(<build/.built)" ]; }
sources() { find assets src tools/AssetBuilder ./*.props -name bin -prune -o -name obj -prune -o -type f -printf '%p %s %T@\n' | sort; }
# "dotnet publish" leaves folders such as net10.0/win-x64 there, which do not count.
results() { find build/assets src/Vantoria/bin/Release -type d -regex '.*/net10.0/[^/]*-[^/]*' -prune -o -type f -printf '%p %s\n' | sort; }

has_display() { [ -n "${DISPLAY:-}" ]; }

# Starts a virtual display if there is none. It stops together with this process.
need_display() {
    has_display && return
    local number
    # Ctrl-C must not stop the display before the game has saved.
    exec 8< <(exec setsid Xvfb -displayfd 1 -screen 0 1080x1920x24 -nolisten tcp 2>/dev/null </dev/null)
    local screen=$!
    read -r -t 20 number <&8 || fail "There is no display, and a virtual one could not be started. Run \"Xvfb :99\" to see why."
    exec 8<&-
    setsid sh -c "tail --pid=$$ -f /dev/null; kill $screen" </dev/null >/dev/null 2>&1 &
    export DISPLAY=:$number
    say "There is no display, so the game runs on a virtual one (DISPLAY=$DISPLAY). To save a screenshot: ./play --shot picture.png --after 5"
}
