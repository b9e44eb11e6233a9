using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Trillium.Tests;

/// <summary>Tests that some folders do not use certain namespaces, types and members, although the compiler would allow it.</summary>
public sealed class FolderDependencyTests
{
    static readonly string sourceFolder = Path.GetFullPath(Path.Combine(GetThisFile(), "../../../src"));

    [Theory]
    [InlineData("Game/App", "Trillium.Levels", "Trillium.Board", "Trillium.Screens", "Trillium.Ads",
        "Trillium.Tracking", "Trillium.Identity", "Trillium.Shop", "Trillium.SocialScreens", "Trillium.Sync")]
    [InlineData("Game/Levels", "Trillium.Engine", "Trillium.Kit", "Trillium.App", "Trillium.Board", "Trillium.Screens", "Trillium.Shop")]
    [InlineData("Game/Board", "Trillium.Screens", "Trillium.Ads", "Trillium.Shop", "Trillium.Events", "Trillium.SocialScreens", "Trillium.Sync")]
    [InlineData("Game/MiniGames/Host", "Trillium.App", "Trillium.Board", "Trillium.Screens", "Trillium.Shop", "HideAndSeek")]
    [InlineData("Game/MiniGames/HideAndSeek", "Trillium.App", "Trillium.Board", "Trillium.Screens", "Trillium.Shop")]
    [InlineData("Game/Object3D", "Trillium.Ads", "Trillium.Shop", "Trillium.Events", "Trillium.SocialScreens", "Trillium.Sync")]
    [InlineData("Cloud/Values", "Store", "NeighbourSchedule", "AccessRules", "Gardens", "Guilds", "Accounts", "TeamActions", "CloudClient",
        "CloudHost")]
    [InlineData("Cloud/Words", "Store", "NeighbourSchedule", "AccessRules", "Gardens", "Guilds", "Accounts", "TeamActions", "CloudClient",
        "CloudHost")]
    [InlineData("Cloud/Store", "NeighbourSchedule", "AccessRules", "Gardens", "Guilds", "Accounts", "TeamActions", "CloudClient", "CloudHost")]
    [InlineData("Cloud/Connections", "Store", "NeighbourSchedule", "AccessRules", "Gardens", "Guilds", "Accounts", "TeamActions", "CloudHost")]
    [InlineData("Cloud/Schedule", "AccessRules", "Gardens", "GiftRequests", "Guilds", "Ranks", "Accounts", "Neighbours", "TeamActions", "Speech",
        "CloudHost")]
    [InlineData("Cloud/AccessRules", "Guilds", "Ranks", "Accounts", "Neighbours", "TeamActions", "Speech", "CloudHost", "RequestHandler")]
    [InlineData("Cloud/Functions", "Neighbours", "TeamActions", "Speech", "CloudHost", "RequestHandler")]
    [InlineData("Cloud/Neighbours", "CloudHost", "RequestHandler")]
    [InlineData("Ports", "Raylib_cs", "SkiaSharp", "Svg.Skia")]
    [InlineData("Kit", "Raylib_cs")]
    [InlineData("Game", "Raylib_cs", "SkiaSharp", "Svg.Skia")]
    public void Folder_does_not_use_forbidden_namespaces_and_types(string folder, params string[] forbiddenNames)
    {
        var path = Path.Combine(sourceFolder, folder);
        var violations = from file in Directory.EnumerateFiles(path, "*.cs", SearchOption.AllDirectories)
                         where !file.Contains("/obj/")
                         let text = File.ReadAllText(file)
                         from name in forbiddenNames
                         where Regex.IsMatch(text, $@"^(?! *//).*(?<![\w.""]){Regex.Escape(name)}\b", RegexOptions.Multiline)
                         select $"{Path.GetRelativePath(sourceFolder, file)} uses {name}";
        Assert.Empty(violations);
    }

    /// <summary>The value would survive a restart of the game, for example with another account.</summary>
    [Fact]
    public void Only_the_engine_has_static_fields_that_can_change() =>
        AssertUnusedAboveEngine(@"^ +(\w+ )*static (?!readonly |event |class |partial )[^={(\n]*(;| = |\{ get; (\w+ )?set;|=> field\b).*");

    /// <summary>The system's clock can be wrong, and tests cannot move it. The game's own clock is <see cref="Engine.Game.Time"/>.</summary>
    [Fact]
    public void Only_engine_and_server_use_the_system_clock() => AssertUnusedAboveEngine(@".*\bDateTime(Offset)?\.(Now|UtcNow|Today)\b.*");

    static void AssertUnusedAboveEngine(string pattern)
    {
        var violations = from file in Directory.EnumerateFiles(sourceFolder, "*.cs", SearchOption.AllDirectories)
                         let path = Path.GetRelativePath(sourceFolder, file)
                         where !path.StartsWith("Engine") && !path.StartsWith("Server") && !path.Contains("/obj/")
                         from match in Regex.Matches(File.ReadAllText(file), pattern, RegexOptions.Multiline)
                         select $"{path}: {match.Value.Trim()}";
        Assert.True(!violations.Any(), string.Join('\n', violations));
    }

    static string GetThisFile([CallerFilePath] string file = "") => file;
}
