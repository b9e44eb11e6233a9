# What ./play, ./tool and ./check share.

command -v dotnet >/dev/null || { echo "Please install the .NET 10 SDK: there is no command dotnet" >&2; exit 1; }

# Installs the system libraries that a window needs, where a bare Debian lacks them.
# More packages may be named as arguments, each as COMMAND:PACKAGE. What Debian would add of its own accord stays away: a mail server, say.
install_missing() {
    local missing=() pair libraries as_root=env
    # Debian keeps ldconfig where only root looks for commands.
    libraries=$(PATH=$PATH:/usr/sbin:/sbin ldconfig -p)
    grep -q 'libGL\.so\.1' <<<"$libraries" || missing+=(libgl1 libgl1-mesa-dri)
    for pair in libX11:libx11-6 libXrandr:libxrandr2 libXinerama:libxinerama1 libXcursor:libxcursor1 libXi:libxi6; do
        grep -q "${pair%%:*}\.so" <<<"$libraries" || missing+=("${pair#*:}")
    done
    for pair in "$@"; do command -v "${pair%%:*}" >/dev/null || missing+=("${pair#*:}"); done
    # It compiles nothing without it.
    [[ " ${missing[*]} " != *" gcc "* ]] || missing+=(libc6-dev)
    [ ${#missing[@]} = 0 ] && return
    [ "$(id -u)" = 0 ] || as_root=sudo
    if ! { command -v apt-get && command -v $as_root; } >/dev/null; then
        echo "Please install: ${missing[*]}" >&2
        return 1
    fi
    echo "Installing ${missing[*]}"
    $as_root apt-get update -qq || true
    $as_root DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
}

# Compiles a project for this machine into artifacts/NAME, as players have it. Ordinary builds lie elsewhere, so that neither undoes the other.
publish() { # PROJECT NAME
    once_changed "$1" "artifacts/$2/built" dotnet publish "$1" -c Release --artifacts-path artifacts/native -o "artifacts/$2" -v q --nologo -clp:ErrorsOnly
}

# Runs a command that builds a project, unless none of the files it is made of has changed since the last time. MARK remembers them.
once_changed() { # PROJECT MARK COMMAND...
    local mark=$2 files
    files=$(find src assets tools/machine.sh "${1%/*}" ./*.props global.json \( -name bin -o -name obj \) -prune -o -type f -printf '%p %s %T@\n' | sort -u)
    if [ -e "$mark" ]; then
        [ "$files" != "$(<"$mark")" ] || return 0
        "${@:3}" || return
    else
        echo -n "Building, which takes one to four minutes the first time" >&2
        show_life "${@:3}" || return
    fi
    echo "$files" >"$mark"
}

# Runs a command that says nothing for long, and adds a dot to the line every few seconds.
show_life() {
    local dots result=0
    while sleep 3 && kill -0 $$ 2>/dev/null; do echo -n . >&2; done &
    dots=$!
    "$@" || result=$?
    kill $dots
    wait $dots 2>/dev/null || true
    echo >&2
    return $result
}

# The server as ./serve starts it, and as the workbench starts and kills it.
build_server() {
    once_changed src/Server/Server.csproj src/Server/bin/built dotnet build src/Server/Server.csproj -c Release -v q --nologo -clp:ErrorsOnly
}
