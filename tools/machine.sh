# What ./play, ./tool and ./check share.

# Installs the system libraries that a window needs, where a bare Debian lacks them.
# More packages may be named as arguments, each as COMMAND:PACKAGE.
install_missing() {
    local missing=() pair as_root=
    ldconfig -p | grep -q 'libGL\.so\.1' || missing+=(libgl1 libgl1-mesa-dri)
    for pair in libX11:libx11-6 libXrandr:libxrandr2 libXinerama:libxinerama1 libXcursor:libxcursor1 libXi:libxi6; do
        ldconfig -p | grep -q "${pair%%:*}\.so" || missing+=("${pair#*:}")
    done
    for pair in "$@"; do command -v "${pair%%:*}" >/dev/null || missing+=("${pair#*:}"); done
    [ ${#missing[@]} = 0 ] && return
    command -v apt-get >/dev/null || { echo "Please install: ${missing[*]}" >&2; return 1; }
    [ "$(id -u)" = 0 ] || as_root=sudo
    echo "Installing ${missing[*]}"
    $as_root apt-get update -qq && DEBIAN_FRONTEND=noninteractive $as_root apt-get install -y -qq "${missing[@]}" >/dev/null
}

# Builds a project into artifacts/NAME, compiled for this machine ahead of time, so that it starts at once.
publish() { # PROJECT NAME
    dotnet publish "$1" -c Release -p:PublishReadyToRun=true -o "artifacts/$2" -v q --nologo -clp:ErrorsOnly
}
