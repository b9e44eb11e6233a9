using System.Runtime.CompilerServices;

namespace Trillium.Tests;

/// <summary>Tests that some folders do not use certain namespaces and types, although project references would allow it.</summary>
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
                         where text.Contains($"using {name}") || text.Contains($"{name}.")
                         select $"{Path.GetRelativePath(sourceFolder, file)} uses {name}";
        Assert.Empty(violations);
    }

    static string GetThisFile([CallerFilePath] string file = "") => file;
}
