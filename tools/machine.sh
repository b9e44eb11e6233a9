# Functions for the scripts in the root folder.

command -v dotnet >/dev/null || { echo "Please install the .NET 10 SDK: there is no command dotnet" >&2; exit 1; }

# Installs the libraries that a window requires, if they are missing on a Debian system.
# Arguments are further packages, each as COMMAND:PACKAGE. Recommended packages are not installed, because they include a mail server.
install_missing() {
    local missing=() pair libraries as_root=env
    # On Debian, ldconfig is only in the path of root.
    libraries=$(PATH=$PATH:/usr/sbin:/sbin ldconfig -p)
    grep -q 'libGL\.so\.1' <<<"$libraries" || missing+=(libgl1 libgl1-mesa-dri)
    for pair in libX11:libx11-6 libXrandr:libxrandr2 libXinerama:libxinerama1 libXcursor:libxcursor1 libXi:libxi6; do
        grep -q "${pair%%:*}\.so" <<<"$libraries" || missing+=("${pair#*:}")
    done
    for pair in "$@"; do command -v "${pair%%:*}" >/dev/null || missing+=("${pair#*:}"); done
    # gcc requires it to compile anything.
    [[ " ${missing[*]} " != *" gcc "* ]] || missing+=(libc6-dev)
    [ ${#missing[@]} = 0 ] && return
    [ "$(id -u)" = 0 ] || as_root=sudo
    if ! { command -v apt-get && command -v $as_root; } >/dev/null; then
        echo "Please install: ${missing[*]}" >&2
        return 1
    fi
    echo "Installing ${missing[*]}"
    # The tests create their own databases. Keep the package from creating one that would run at every boot.
    [[ " ${missing[*]} " != *" postgresql "* ]] || $as_root install -Dm 644 /dev/stdin \
        /etc/postgresql-common/createcluster.d/trillium.conf <<<"create_main_cluster = false"
    $as_root apt-get update -qq || true
    $as_root DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
}

# Publishes a natively compiled project to artifacts/NAME. Uses separate build folders, so that it does not interfere with ordinary builds.
publish() { # PROJECT NAME
    # Delete programs that an interrupted build has left incomplete: they would not be linked again. Only complete ones are executable.
    find "artifacts/native/bin/$(basename "$1" .csproj)/release/native" -type f ! -perm -100 -delete 2>/dev/null || true
    run_if_changed "$1" "artifacts/$2/built" dotnet publish "$1" -c Release --artifacts-path artifacts/native -o "artifacts/$2" -v q --nologo -clp:ErrorsOnly
}

# Runs a command that builds a project, if the project's files have changed since the last time. MARK is the file that records them.
# Other logins cannot write to its owner's folder, so they use the existing build.
run_if_changed() { # PROJECT MARK COMMAND...
    local mark=$2 files
    files=$(find src assets tools/machine.sh "${1%/*}" ./*.props global.json \( -name bin -o -name obj \) -prune -o -type f -printf '%p %s %T@\n' | sort -u)
    [ ! -e "$mark" ] || { [ -w src ] && [ "$files" != "$(<"$mark")" ]; } || return 0
    echo -n "Building, which can take a few minutes" >&2
    show_progress "${@:3}" || return
    echo "$files" >"$mark"
}

# Runs a command and prints a dot every few seconds until it ends.
show_progress() {
    local dots result=0
    while sleep 3 && kill -0 $$ 2>/dev/null; do echo -n . >&2; done &
    dots=$!
    "$@" || result=$?
    kill $dots
    wait $dots 2>/dev/null || true
    echo >&2
    return $result
}

# Builds a project in its own folder, in a quarter of the time that native compilation takes.
build() { # PROJECT
    run_if_changed "$1" "${1%/*}/bin/built" dotnet msbuild "$1" -restore -p:Configuration=Release -v:q -nologo -clp:ErrorsOnly
}
