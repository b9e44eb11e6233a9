#!/usr/bin/env bash
# The workbench: ./tool lists its verbs. With "native" before the verb it works on the game as players have it, compiled for this machine;
# what is measured always is.
set -e
cd "$(dirname "$0")"
. tools/machine.sh
project=tools/Tools.csproj program=tools/bin/Release/net10.0/Trillium.Tools
if [ "${1:-}" = native ] || [ "${1:-}" = bench ]; then
    [ "$1" = bench ] || shift
    install_missing gcc:gcc
    publish $project tools
    program=artifacts/tools/Trillium.Tools
else
    once_changed $project tools/bin/built dotnet build $project -c Release -v q --nologo -clp:ErrorsOnly
fi
case "${1:-}" in
    bench)
        # What xdotool clicks with, the bench clicks with, too.
        install_missing xdotool:xdotool
        build_server ;;
    town) build_server ;;
    windows)
        install_missing wine:wine xdotool:xdotool import:imagemagick
        ./pack windows ;;
esac
# Those that open a window get a screen where there is none.
if [ -z "${DISPLAY:-}" ]; then
    case "${1:-}" in
        gallery|strip|friends|bench|autoplay|windows)
            install_missing Xvfb:xvfb xauth:xauth
            exec xvfb-run -a -s "-screen 0 2160x3840x24 -noreset" "$program" "$@" ;;
    esac
fi
exec "$program" "$@"
