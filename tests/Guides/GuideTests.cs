using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Trillium.Tests;

/// <summary>Checks that the names, paths and links in the Markdown guides exist.</summary>
public sealed partial class GuideTests
{
    static readonly string rootFolder = Path.GetFullPath(Path.Combine(GetThisFile(), "../../.."));

    /// <summary>The text in which names from the guides are searched: the file paths and the code of the repository.</summary>
    static readonly Lazy<string> repositoryText = new(ReadRepository);

    public static TheoryData<string> Guides =>
        [.. new[] { rootFolder, Path.Combine(rootFolder, "docs") }.SelectMany(folder => Directory.GetFiles(folder, "*.md"))
            .Select(file => Path.GetRelativePath(rootFolder, file))];

    [Theory]
    [MemberData(nameof(Guides))]
    public void Names_paths_messages_and_options_in_the_guides_exist(string guide)
    {
        var missing = from code in Code().Matches(File.ReadAllText(Path.Combine(rootFolder, guide)))
                      from name in Split(code.Groups["code"].Value)
                      where !IsInRepository(name)
                      select name;
        Assert.Empty(missing);
    }

    [Theory]
    [MemberData(nameof(Guides))]
    public void Links_in_the_guides_lead_to_an_existing_file_and_heading(string guide)
    {
        var file = Path.Combine(rootFolder, guide);
        var missing = from link in Link().Matches(File.ReadAllText(file))
                      let target = link.Groups["file"].Length == 0 ? file : Path.Combine(file, "..", link.Groups["file"].Value)
                      let heading = link.Groups["heading"].Value
                      where !File.Exists(target) || (heading.Length > 0 && !GetAnchors(target).Contains(heading))
                      select link.Value;
        Assert.Empty(missing);
    }

    /// <summary>Finds code in backticks, and the scripts and options in indented examples. Ignores URLs and paths outside of the
    /// repository.</summary>
    [GeneratedRegex(@"`(https?:|[/~%])[^`\n]*`|`(?<code>[^`\n]+)`|^ +(?<code>\./\w+)|(?<=^ +\./.*)(?<code>--\w+)", RegexOptions.Multiline)]
    private static partial Regex Code();

    [GeneratedRegex(@"\]\((?!https:)(?<file>[^)#]*)#?(?<heading>[^)]*)\)")]
    private static partial Regex Link();

    [GeneratedRegex("(?<=^#+ ).*", RegexOptions.Multiline)]
    private static partial Regex Heading();

    /// <summary>Splits a command into words. Splits a message at "...", which stands for any text.</summary>
    static string[] Split(string code) =>
        code.Split(code is ['.' or '-', ..] ? " " : "...", StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    static bool IsInRepository(string name) => Regex.IsMatch(repositoryText.Value, $@"(?<!\w){Regex.Escape(name)}(?!\w)");

    static string[] GetAnchors(string file) => [.. Heading().Matches(File.ReadAllText(file))
        .Select(heading => Regex.Replace(heading.Value.ToLowerInvariant(), @"[^\w -]", "").Replace(' ', '-'))];

    static string ReadRepository()
    {
        var files = new[] { "src", "tests", "tools", "assets" }
            .SelectMany(folder => Directory.GetFiles(Path.Combine(rootFolder, folder), "*", SearchOption.AllDirectories))
            .Where(file => !file.Contains("/bin/") && !file.Contains("/obj/"))
            .Concat(Directory.GetFiles(rootFolder).Where(file => !file.EndsWith(".md")))
            .ToArray();
        var code = files.Where(file => Path.GetExtension(file) is "" or ".cs" or ".json").SelectMany(File.ReadLines)
            .Where(line => !line.TrimStart().StartsWith("//"));
        return string.Join('\n', [.. files.Select(file => $"./{Path.GetRelativePath(rootFolder, file)}"), .. code]);
    }

    static string GetThisFile([CallerFilePath] string file = "") => file;
}
