using Trillium.Engine;
using Trillium.Tools;

Verb[] verbs =
[
    new("gallery", "NAME... | --all | --list [--day YYYY-MM-DD] [--size 540x960]   writes pictures of the game's screens",
        args => GalleryVerb.Run(args, isStrip: false)),
    new("strip", "NAME... | --all | --list   writes film strips of its moments", args => GalleryVerb.Run(args, isStrip: true)),
    new("friends", "  writes a film strip of two players who found a team, talk and help each other, each in a window", FriendsVerb.Run),
    new("demo", "pass [--check] | daily   runs the mission pass or the daily reward by itself", DemoVerb.Run),
    new("listen", "[NAME...]   writes sounds and music to files, or what is heard in a situation of the gallery", ListenVerb.Run),
    new("bench", "[NAME...]   measures speed and sound beside their goals", BenchVerb.Run),
    new("alone", "NAME   runs a benchmark task in its own process", BenchProcess.RunTask),
    new("month", "[--days N] [--levels A_DAY] [--seed S]   simulates a player for a month and checks all amounts", MonthVerb.Run),
    new("devices", "[--lives N] [--seed S]   simulates players with two devices and bad connections", DevicesVerb.Run),
    new("town", "[--days N | --months N | --served MINUTES] [--seed S]   simulates players who share a cloud: over bad connections, through busy and "
        + "quiet months, or on a killed server",
        TownVerb.Run),
    new("monkey", "[TAPS]   tests the board with random input", MonkeyVerb.Run),
    new("windows", "packs the game for Windows and plays it under wine", WindowsVerb.Run),
    new("notices", "RESTORED FILE   writes the licences of all packages of a project", NoticesVerb.Run),
    new("icon", "FILE   writes the icon that Windows shows for the game", IconFile.Run),
    new("thumbnails", "  writes the small copies of the places for the first frame of the game", ThumbnailVerb.Run),
    new("levels", "[--sheets] [--layers] [--curve [--whole]] [--plan]   builds, checks and draws the levels, simulates players, or plans anew",
        LevelsVerb.Run),
    new("autoplay", "FIRST-LAST [--seeds N] | table [NAME...] | holiday [FEAST...] | --window [LEVELS]   plays them as a sensible player would",
        AutoplayVerb.Run),
];

// Show only warnings and errors of the game. Its other log entries would mix with the output.
Log.MinLevel = LogLevel.Warning;
var verb = verbs.FirstOrDefault(verb => verb.Name == args.FirstOrDefault());
if (verb is not null) return verb.Run(args[1..]);

Console.WriteLine("usage: ./tool VERB ...");
foreach (var each in verbs) Console.WriteLine($"  {each.Name,-13} {each.Help}");
return args.Length == 0 ? 0 : 1;
