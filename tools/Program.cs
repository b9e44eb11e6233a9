using Trillium.Engine;
using Trillium.Tools;

Verb[] verbs =
[
    new("gallery", "NAME... | --all | --list [--day YYYY-MM-DD] [--size 540x960]   writes pictures of the game's screens",
        words => GalleryVerb.Run(words, isStrip: false)),
    new("strip", "NAME... | --all | --list   writes film strips of its moments", words => GalleryVerb.Run(words, isStrip: true)),
    new("friends", "  writes a film strip of two players who found a team, talk and help each other, each in a window", FriendsVerb.Run),
    new("demo", "pass [--check] | daily   runs the mission pass or the daily reward by itself", DemoVerb.Run),
    new("listen", "[NAME...]   writes sounds and music to files, or what is heard in a situation of the gallery", ListenVerb.Run),
    new("bench", "[NAME...]   measures speed and sound beside their goals", BenchVerb.Run),
    new("alone", "NAME   does what the bench measures in a process of its own", Child.Answer),
    new("month", "[--days N] [--levels A_DAY] [--seed S]   lives with the game for a month and audits what it pays", MonthVerb.Run),
    new("devices", "[--lives N] [--seed S]   lets players live with one garden on two devices, over bad lines, and audits it", DevicesVerb.Run),
    new("town", "[--days N | --served MINUTES] [--seed S]   lets players live together over bad lines, or on a server that is killed, and audits",
        TownVerb.Run),
    new("monkey", "[TAPS]   plays without sense and finds out whether the board holds", MonkeyVerb.Run),
    new("windows", "packs the game for Windows and plays it under wine", WindowsVerb.Run),
    new("notices", "RESTORED FILE   writes down what the makers of all that a project is made of ask to go along with it", NoticesVerb.Run),
    new("icon", "FILE   writes the icon that Windows shows for the game", IconFile.Run),
    new("thumbnails", "  writes the small copies of the places for the first frame of the game", ThumbnailVerb.Run),
    new("levels", "[--sheets] [--layers] [--curve [--whole]] [--plan]   builds and checks the levels; draws them; lets players judge or plans them",
        LevelsVerb.Run),
    new("autoplay", "FIRST-LAST [--seeds N] | table [NAME...] | holiday [FEAST...] | --window [LEVELS]   plays them as a sensible player would",
        AutoplayVerb.Run),
];

// What the game says beside warnings would stand between the verb's own lines.
Log.Lowest = LogLevel.Warning;
var verb = verbs.FirstOrDefault(verb => verb.Name == args.FirstOrDefault());
if (verb is not null) return verb.Run(args[1..]);

Console.WriteLine("usage: ./tool VERB ...");
foreach (var each in verbs) Console.WriteLine($"  {each.Name,-13} {each.Help}");
return args.Length == 0 ? 0 : 1;
