using System.Runtime.CompilerServices;

namespace Trillium.Tests;

/// <summary>Who may know whom. Projects keep their floors by their references; within the game only this table does.</summary>
public sealed class HouseTests
{
    static readonly string source = Path.GetFullPath(Path.Combine(Here(), "../../../src"));

    [Theory]
    [InlineData("Game/App", "Trillium.Levels", "Trillium.Board", "Trillium.Screens", "Trillium.Ads",
        "Trillium.Tracking", "Trillium.Identity", "Trillium.Shop", "Trillium.SocialScreens")]
    [InlineData("Game/Levels", "Trillium.Engine", "Trillium.Kit", "Trillium.App", "Trillium.Board", "Trillium.Screens", "Trillium.Shop")]
    [InlineData("Game/Board", "Trillium.Screens", "Trillium.Ads", "Trillium.Shop", "Trillium.Events", "Trillium.SocialScreens")]
    [InlineData("Game/MiniGames/Host", "Trillium.App", "Trillium.Board", "Trillium.Screens", "Trillium.Shop", "HideAndSeek")]
    [InlineData("Game/MiniGames/HideAndSeek", "Trillium.App", "Trillium.Board", "Trillium.Screens", "Trillium.Shop")]
    [InlineData("Game/Object3D", "Trillium.Ads", "Trillium.Shop", "Trillium.Events", "Trillium.SocialScreens")]
    [InlineData("Cloud/Values", "Store", "NeighbourSchedule", "AccessRules", "Gardens", "Guilds", "Accounts", "TeamActions", "CloudClient",
        "CloudHost")]
    [InlineData("Cloud/Words", "Store", "NeighbourSchedule", "AccessRules", "Gardens", "Guilds", "Accounts", "TeamActions", "CloudClient",
        "CloudHost")]
    [InlineData("Cloud/Store", "NeighbourSchedule", "AccessRules", "Gardens", "Guilds", "Accounts", "TeamActions", "CloudClient", "CloudHost")]
    [InlineData("Cloud/Line", "Store", "NeighbourSchedule", "AccessRules", "Gardens", "Guilds", "Accounts", "TeamActions", "CloudHost")]
    [InlineData("Cloud/Plans", "AccessRules", "Gardens", "GiftRequests", "Guilds", "Ranks", "Accounts", "Neighbours", "TeamActions", "Speech",
        "CloudHost")]
    [InlineData("Cloud/Rights", "Guilds", "Ranks", "Accounts", "Neighbours", "TeamActions", "Speech", "CloudHost", "RequestHandler")]
    [InlineData("Cloud/Functions", "Neighbours", "TeamActions", "Speech", "CloudHost", "RequestHandler")]
    [InlineData("Cloud/Town", "CloudHost", "RequestHandler")]
    [InlineData("Ports", "Raylib_cs", "SkiaSharp", "Svg.Skia")]
    [InlineData("Kit", "Raylib_cs")]
    [InlineData("Game", "Raylib_cs", "SkiaSharp", "Svg.Skia")]
    public void A_room_does_not_know_what_stands_above_or_beside_it(string room, params string[] strangers)
    {
        var folder = Path.Combine(source, room);
        var known = from file in Directory.EnumerateFiles(folder, "*.cs", SearchOption.AllDirectories)
                    where !file.Contains("/obj/")
                    let text = File.ReadAllText(file)
                    from stranger in strangers
                    where text.Contains($"using {stranger}") || text.Contains($"{stranger}.")
                    select $"{Path.GetRelativePath(source, file)} knows {stranger}";
        Assert.Empty(known);
    }

    static string Here([CallerFilePath] string file = "") => file;
}
