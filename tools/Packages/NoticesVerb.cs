using System.Text;
using System.Text.Json;
using System.Xml.Linq;

namespace Trillium.Tools;

/// <summary>Writes a file with the licences and notices of all libraries, the runtime and fonts.</summary>
static class NoticesVerb
{
    const string LicencesFolder = "tools/Packages/licences";

    public static int Run(string[] args)
    {
        if (args is not [var projectAssetsFile, var outputFile]) throw new UsageException("Name the file to read and the one to write.");
        using var file = File.OpenRead(projectAssetsFile);
        using var content = JsonDocument.Parse(file);
        var project = content.RootElement;
        var packagesFolder = project.GetProperty("packageFolders").EnumerateObject().First().Name;

        // Write each text only once, below the names of all packages that require it.
        Dictionary<string, List<string>> notices = [];
        foreach (var folder in FindLibraries(project).Concat(FindRuntimes(project)).Select(package => Path.Combine(packagesFolder, package)))
        {
            var metadata = XDocument.Load(Directory.EnumerateFiles(folder, "*.nuspec").Single()).Descendants()
                .ToLookup(entry => entry.Name.LocalName, entry => entry.Value);
            var name = metadata["id"].First();
            var owner = $"{name} {metadata["version"].First()}, {metadata["copyright"].FirstOrDefault() ?? $"by {metadata["authors"].First()}"}";
            string[] ownNotices = [.. Directory.EnumerateFiles(folder).Where(IsNotice)];
            foreach (var notice in ownNotices.Length > 0 ? ownNotices : [GetLicencePath(metadata["license"].First())]) Add(owner, notice);
            // The font has a different licence from its package.
            if (name == "Uno.Fonts.OpenSans") Add("Open Sans, Copyright 2020 The Open Sans Project Authors", GetLicencePath("OFL-1.1"));
        }

        var output = new StringBuilder("Trillium contains third-party software under these licences.\n");
        foreach (var (notice, owners) in notices) output.Append($"\n{new string('=', 80)}\n\n{string.Join('\n', owners)}\n\n{notice}\n");
        File.WriteAllText(outputFile, output.ToString());
        return 0;

        void Add(string owner, string path)
        {
            var text = File.ReadAllText(path).ReplaceLineEndings("\n").Trim();
            if (!notices.TryGetValue(text, out var owners)) notices[text] = owners = [];
            owners.Add(owner);
        }
    }

    static string GetLicencePath(string name) => Path.Combine(LicencesFolder, name + ".txt");

    static bool IsNotice(string path) =>
        Path.GetFileName(path).ToUpperInvariant() is var name && (name.StartsWith("LICENSE", StringComparison.Ordinal) || name.Contains("NOTICES"));

    /// <summary>Returns the folders of the packages from which files are published with the program.</summary>
    static IEnumerable<string> FindLibraries(JsonElement project)
    {
        var target = project.GetProperty("targets").EnumerateObject().Last().Value;
        return target.EnumerateObject()
            .Where(library => library.Value.GetProperty("type").GetString() == "package"
                && (HasFiles(library.Value, "runtime") || HasFiles(library.Value, "native")))
            .Select(library => project.GetProperty("libraries").GetProperty(library.Name).GetProperty("path").GetString()!);
    }

    static bool HasFiles(JsonElement library, string kind) =>
        library.TryGetProperty(kind, out var files) && files.EnumerateObject().Any(file => !file.Name.EndsWith("/_._", StringComparison.Ordinal));

    static IEnumerable<string> FindRuntimes(JsonElement project)
    {
        var framework = project.GetProperty("project").GetProperty("frameworks").EnumerateObject().Single().Value;
        var usedPrefixes = framework.GetProperty("frameworkReferences").EnumerateObject().Select(reference => reference.Name + ".Runtime.").ToList();
        return framework.GetProperty("downloadDependencies").EnumerateArray()
            .Select(pack => (Name: pack.GetProperty("name").GetString()!,
                Version: pack.GetProperty("version").GetString()!.Trim('[', ']').Split(',')[0]))
            .Where(pack => usedPrefixes.Any(pack.Name.StartsWith))
            .Select(pack => Path.Combine(pack.Name.ToLowerInvariant(), pack.Version));
    }
}
