# Sourced by ./play and ./check, which sit in the folder above: installs what a bare Debian machine lacks,
# builds when something changed, and starts a virtual screen where there is none.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

say() { printf '%s\n' "$*" >&2; }
fail() { say "$@"; exit 1; }

need_own_files() {
    [ -n "$(find . -path ./.git -prune -o ! -writable -print -quit)" ] || return 0
    [[ $(LC_ALL=C touch . 2>&1) != *"Read-only"* ]] ||
        fail "$PWD lies on a disk that can only be read. Copy the folder to another one, and start the game there."
    fail "Some files in $PWD belong to another user, perhaps since a start with sudo. Run this once, then start again:
  sudo chown -R $(id -un) '$PWD'"
}
mkdir -p build 2>/dev/null || need_own_files

# The SDK asks for ICU otherwise; the game itself needs none.
export DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1 DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SKIP_WORKLOAD_INTEGRITY_CHECK=1
if [ ! -w "${HOME:-/nowhere}" ]; then
    export HOME=$PWD/build/home
    mkdir -p "$HOME"
    say "There is no home folder to write to; $HOME stands in."
fi

# need PACKAGE FILE...: remembers the Debian package unless one of the files is among the system's libraries.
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
        fail "Vantoria is built with the .NET 10 SDK, which is not here. Get it from https://dot.net and start again."
    # NuGet packages come over a safe line.
    need libssl3 libssl.so.3
    [ -s /etc/ssl/certs/ca-certificates.crt ] || missing+=(ca-certificates)
    need libgl1 libGL.so.1
    need libgl1-mesa-dri 'dri/*_dri.so' 'libgallium*.so'
    need libx11-6 libX11.so.6
    need libxrandr2 libXrandr.so.2
    need libxinerama1 libXinerama.so.1
    need libxcursor1 libXcursor.so.1
    need libxi6 libXi.so.6
    # The library's own package has another name in newer systems, where the old one may mean several; this one brings it everywhere.
    need alsa-utils libasound.so.2
    has_display || command -v Xvfb >/dev/null || missing+=(xvfb)
    [ ${#missing[@]} -gt 0 ] || return 0

    if ! command -v apt-get >/dev/null; then
        say "Vantoria may need these system packages, by their Debian names: ${missing[*]}"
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
Installing them failed; the whole story is in $PWD/build/install.log"
}

# The megabytes that are free; a container may have fewer than its machine.
free_memory() {
    {
        awk '/^MemAvailable/ { printf "%d\n", $2 / 1024 }' /proc/meminfo
        cat /sys/fs/cgroup/memory.max /sys/fs/cgroup/memory/memory.limit_in_bytes | awk '/^[0-9]/ { printf "%d\n", $1 / 1048576 }'
    } 2>/dev/null | sort -n | head -1
}

# build PROJECT: builds it and keeps a list of what it came from and what it made.
build() {
    need_own_files
    (
        # One build at a time. The build's servers live on, so they must not inherit the lock.
        flock -n 9 || { say "Waiting for another build ..."; flock 9; }
        if [ -f build/.built ]; then say "Building ..."
        else say "Building. The first time this takes some minutes: it fetches 250 MB of NuGet packages, draws all pictures and plays all music ..."; fi
        # One thing after another where all at once would not fit into the memory.
        thrifty=()
        [ "$(free_memory)" -gt 4500 ] 2>/dev/null || thrifty=(-m:1 -nodeReuse:false -p:UseSharedCompilation=false)
        sources >build/.sources
        if dotnet build "$1" -c Release -v q "${thrifty[@]}" >&2 9>&-; then
            { cat build/.sources; results; } >build/.built
        else
            [ -f build/.built ] || say "The game could not be built. The first time it needs the network, 2 GB of free memory and 2 GB of disk."
            exit 1
        fi
    ) 9>build/.lock
}

is_built() { [ -f build/.built ] && [ "$(sources; results 2>/dev/null)" = "$(<build/.built)" ]; }
sources() { find assets src tools/AssetBuilder ./*.props -name bin -prune -o -name obj -prune -o -type f -printf '%p %s %T@\n' | sort; }
# Folders such as net10.0/win-x64 are what "dotnet publish" leaves there.
results() { find build/assets src/Vantoria/bin/Release -type d -regex '.*/net10.0/[^/]*-[^/]*' -prune -o -type f -printf '%p %s\n' | sort; }

has_display() { [ -n "${DISPLAY:-}" ]; }

# Starts a virtual screen when there is none; it ends with this process.
need_display() {
    has_display && return
    local number
    # Apart from the terminal, since Ctrl-C must reach the game first: it saves before it ends.
    exec 8< <(exec setsid Xvfb -displayfd 1 -screen 0 1080x1920x24 -nolisten tcp 2>/dev/null </dev/null)
    local screen=$!
    read -r -t 20 number <&8 || fail "No display here, and no virtual screen could be started; \"Xvfb :99\" may say why."
    exec 8<&-
    setsid sh -c "tail --pid=$$ -f /dev/null; kill $screen" </dev/null >/dev/null 2>&1 &
    export DISPLAY=:$number
    say "No display here: playing on a virtual screen (DISPLAY=$DISPLAY). For a picture of it: ./play --shot picture.png --after 5"
}
