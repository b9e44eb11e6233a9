#!/usr/bin/env bash
# Runs the developer tools. ./tool lists them. "./tool native VERB" uses natively compiled code, as players do; "bench" always does.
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
    build $project
fi
case "${1:-}" in
    bench)
        # The benchmarks use the X libraries that come with xdotool.
        install_missing xdotool:xdotool
        build src/Server/Server.csproj ;;
    town) build src/Server/Server.csproj ;;
    windows)
        install_missing wine:wine xdotool:xdotool import:imagemagick
        ./pack windows ;;
esac
# Start a virtual display for verbs that open a window, if there is no display.
if [ -z "${DISPLAY:-}" ]; then
    case "${1:-}" in
        gallery|strip|friends|bench|autoplay|windows)
            install_missing Xvfb:xvfb xauth:xauth
            exec xvfb-run -a -s "-screen 0 2160x3840x24 -noreset" "$program" "$@" ;;
    esac
fi
exec "$program" "$@"
