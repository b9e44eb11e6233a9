using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Trillium.Tests;

/// <summary>The guides must not mention anything that has been renamed or deleted.</summary>
public sealed partial class GuideTests
{
    static readonly string root = Path.GetFullPath(Path.Combine(GetThisFile(), "../../.."));

    /// <summary>The paths of all files, and the text of all code without its comments.</summary>
    static readonly Lazy<string> repository = new(ReadRepository);

    public static TheoryData<string> Guides =>
        [.. new[] { root, Path.Combine(root, "docs") }.SelectMany(folder => Directory.GetFiles(folder, "*.md"))
            .Select(file => Path.GetRelativePath(root, file))];

    [Theory]
    [MemberData(nameof(Guides))]
    public void Names_paths_messages_and_options_exist(string guide)
    {
        var missing = from code in Code().Matches(File.ReadAllText(Path.Combine(root, guide)))
                      from name in Split(code.Groups["code"].Value)
                      where !Regex.IsMatch(repository.Value, $@"(?<!\w){Regex.Escape(name)}(?!\w)")
                      select name;
        Assert.Empty(missing);
    }

    [Theory]
    [MemberData(nameof(Guides))]
    public void Links_lead_to_a_file_and_heading(string guide)
    {
        var file = Path.Combine(root, guide);
        var missing = from link in Link().Matches(File.ReadAllText(file))
                      let target = link.Groups["file"].Length == 0 ? file : Path.Combine(file, "..", link.Groups["file"].Value)
                      let heading = link.Groups["heading"].Value
                      where !File.Exists(target) || (heading.Length > 0 && !GetAnchors(target).Contains(heading))
                      select link.Value;
        Assert.Empty(missing);
    }

    /// <summary>Code in backticks, except for URLs and paths outside of the repository; and the scripts and options in examples.</summary>
    [GeneratedRegex(@"`(https?:|[/~%])[^`\n]*`|`(?<code>[^`\n]+)`|^ +(?<code>\./\w+)|(?<=^ +\./.*)(?<code>--\w+)", RegexOptions.Multiline)]
    private static partial Regex Code();

    [GeneratedRegex(@"\]\((?!https:)(?<file>[^)#]*)#?(?<heading>[^)]*)\)")]
    private static partial Regex Link();

    [GeneratedRegex("(?<=^#+ ).*", RegexOptions.Multiline)]
    private static partial Regex Heading();

    /// <summary>Splits a command into its words, and a message into the texts around "...", which stands for anything.</summary>
    static string[] Split(string code) =>
        code.Split(code is ['.' or '-', ..] ? " " : "...", StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    static string[] GetAnchors(string file) => [.. Heading().Matches(File.ReadAllText(file))
        .Select(heading => Regex.Replace(heading.Value.ToLowerInvariant(), @"[^\w -]", "").Replace(' ', '-'))];

    static string ReadRepository()
    {
        var files = new[] { "src", "tests", "tools", "assets" }
            .SelectMany(folder => Directory.GetFiles(Path.Combine(root, folder), "*", SearchOption.AllDirectories))
            .Where(file => !file.Contains("/bin/") && !file.Contains("/obj/"))
            .Concat(Directory.GetFiles(root).Where(file => !file.EndsWith(".md")))
            .ToArray();
        var code = files.Where(file => Path.GetExtension(file) is "" or ".cs" or ".json").SelectMany(File.ReadLines)
            .Where(line => !line.TrimStart().StartsWith("//"));
        return string.Join('\n', [.. files.Select(file => $"./{Path.GetRelativePath(root, file)}"), .. code]);
    }

    static string GetThisFile([CallerFilePath] string file = "") => file;
}
