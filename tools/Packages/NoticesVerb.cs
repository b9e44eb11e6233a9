using System.Text;
using System.Text.Json;
using System.Xml.Linq;

namespace Trillium.Tools;

/// <summary>Collects what the makers of libraries, of the runtime and of fonts ask to go along with their work. What a package does not bring
/// itself lies beside this file, under the name by which the package calls it.</summary>
static class NoticesVerb
{
    const string Licences = "tools/Packages/licences";

    /// <param name="words">What the restored project is made of, as the SDK has written it down, and the file for the notices.</param>
    public static int Run(string[] words)
    {
        if (words is not [var restored, var path]) return 1;
        using var file = File.OpenRead(restored);
        using var content = JsonDocument.Parse(file);
        var project = content.RootElement;
        var store = project.GetProperty("packageFolders").EnumerateObject().First().Name;

        // Each text once, after all who ask for it.
        Dictionary<string, List<string>> notices = [];
        foreach (var folder in Libraries(project).Concat(Runtimes(project)).Select(package => Path.Combine(store, package)))
        {
            var about = XDocument.Load(Directory.EnumerateFiles(folder, "*.nuspec").Single()).Descendants()
                .ToLookup(entry => entry.Name.LocalName, entry => entry.Value);
            var name = about["id"].First();
            var owner = $"{name} {about["version"].First()}, {about["copyright"].FirstOrDefault() ?? $"by {about["authors"].First()}"}";
            string[] own = [.. Directory.EnumerateFiles(folder).Where(IsNotice)];
            foreach (var text in own.Length > 0 ? own : [Licence(about["license"].First())]) Add(owner, text);
            // The letters are under another licence than the package in which they come.
            if (name == "Uno.Fonts.OpenSans") Add("Open Sans, Copyright 2020 The Open Sans Project Authors", Licence("OFL-1.1"));
        }

        var all = new StringBuilder("Trillium contains the work of others, who ask for these words.\n");
        foreach (var (text, owners) in notices) all.Append($"\n{new string('=', 80)}\n\n{string.Join('\n', owners)}\n\n{text}\n");
        File.WriteAllText(path, all.ToString());
        return 0;

        void Add(string owner, string path)
        {
            var text = File.ReadAllText(path).ReplaceLineEndings("\n").Trim();
            if (!notices.TryGetValue(text, out var owners)) notices[text] = owners = [];
            owners.Add(owner);
        }
    }

    static string Licence(string name) => Path.Combine(Licences, name + ".txt");

    static bool IsNotice(string path) =>
        Path.GetFileName(path).ToUpperInvariant() is var name && (name.StartsWith("LICENSE", StringComparison.Ordinal) || name.Contains("NOTICES"));

    /// <summary>Those of which anything is packed for the system.</summary>
    static IEnumerable<string> Libraries(JsonElement project)
    {
        var forSystem = project.GetProperty("targets").EnumerateObject().Last().Value;
        return forSystem.EnumerateObject()
            .Where(library => library.Value.GetProperty("type").GetString() == "package"
                && (Brings(library.Value, "runtime") || Brings(library.Value, "native")))
            .Select(library => project.GetProperty("libraries").GetProperty(library.Name).GetProperty("path").GetString()!);
    }

    static bool Brings(JsonElement library, string what) =>
        library.TryGetProperty(what, out var files) && files.EnumerateObject().Any(file => !file.Name.EndsWith("/_._", StringComparison.Ordinal));

    static IEnumerable<string> Runtimes(JsonElement project)
    {
        var framework = project.GetProperty("project").GetProperty("frameworks").EnumerateObject().Single().Value;
        var used = framework.GetProperty("frameworkReferences").EnumerateObject().Select(reference => reference.Name + ".Runtime.").ToList();
        return framework.GetProperty("downloadDependencies").EnumerateArray()
            .Select(pack => (Name: pack.GetProperty("name").GetString()!,
                Version: pack.GetProperty("version").GetString()!.Trim('[', ']').Split(',')[0]))
            .Where(pack => used.Any(pack.Name.StartsWith))
            .Select(pack => Path.Combine(pack.Name.ToLowerInvariant(), pack.Version));
    }
}
