using Trillium.Engine;
using Trillium.Tools;

Verb[] verbs =
[
    new("gallery", "NAME... | --all | --list [--day YYYY-MM-DD] [--size 540x960]", "Saves pictures of screens",
        args => GalleryVerb.Run(args, isStrip: false)),
    new("strip", "NAME... | --all | --list [--day YYYY-MM-DD] [--size 540x960]", "Saves twelve frames of each animation",
        args => GalleryVerb.Run(args, isStrip: true)),
    new("friends", "", "Saves frames of two players who create a team, chat and send gifts", FriendsVerb.Run),
    new("demo", "pass [--check] | daily", "Runs the Mission Pass or the daily reward without the rest of the game", DemoVerb.Run),
    new("listen", "[NAME...]", "Saves sounds, music, or the sound of screens. Without a name, lists the sounds", ListenVerb.Run),
    new("bench", "[NAME...]", "Measures speed, memory and sound, and fails if a goal is missed", BenchVerb.Run),
    new("alone", "TASK", "Runs a single task of a benchmark. The benchmarks start it themselves", BenchProcess.RunTask),
    new("month", "[--days N] [--levels A_DAY] [--seed S] | --habits N [--seed S]",
        "Simulates a player for a month and checks all amounts, and another one with a certain habit who must miss nothing", MonthVerb.Run),
    new("devices", "[--lives PLAYERS] [--seed S]", "Simulates players with several devices and bad connections, and checks their progress",
        DevicesVerb.Run),
    new("town", "[--days N | --months N | --served MINUTES] [--seed S]",
        "Simulates players who share a cloud: over bad connections, in busy and quiet months, or on a server that is killed repeatedly",
        TownVerb.Run),
    new("monkey", "[--lives PLAYERS] [--seed S]",
        "Plays the whole game with random input, alone and with friends, and checks what must always be true", MonkeyVerb.Run),
    new("windows", "", "Packs the game for Windows and plays it under Wine", WindowsVerb.Run),
    new("notices", "PROJECT.ASSETS.JSON OUTPUT", "Writes the licences of all packages of a project to a file", NoticesVerb.Run),
    new("settings", "", "Shows mistakes in assets/configuration.json", SettingsVerb.Run),
    new("icon", "OUTPUT", "Writes the game's icon for Windows to a file", IconFile.Run),
    new("thumbnails", "", "Draws the small background pictures with which the game starts", ThumbnailVerb.Run),
    new("levels", "[--sheets] [--layers] [--curve [--whole]] [--plan]",
        "Builds and checks the levels. Can also draw them, let simulated players judge them, or plan them again", LevelsVerb.Run),
    new("autoplay", "FIRST-LAST [--seeds N] | table [NAME...] | holiday [FEAST...] | --window [LEVELS]",
        "Simulates players in levels, 3D games or the games of feasts, and shows how many are won. --window plays in a real window",
        AutoplayVerb.Run),
];

// Hide less important log entries, which would mix with the output.
Log.MinLevel = LogLevel.Warning;
var verb = verbs.FirstOrDefault(verb => verb.Name == args.FirstOrDefault());
if (verb is not null)
    try
    {
        return verb.Run(args[1..]);
    }
    catch (UsageException error)
    {
        Console.Error.WriteLine($"{error.Message}\nusage: ./tool {verb.Name} {verb.Arguments}");
        return 1;
    }

Console.WriteLine("usage: ./tool VERB ..., or ./tool native VERB ... to run natively compiled code, as players do");
foreach (var each in verbs) Console.WriteLine($"  {each.Name} {each.Arguments}\n      {each.Description}.");
return args.Length == 0 ? 0 : 1;
