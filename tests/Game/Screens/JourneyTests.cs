using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Tools;

namespace Trillium.Tests.Screens;

public sealed class JourneyTests : IDisposable
{
    readonly DirectoryInfo data = Directory.CreateTempSubdirectory("trillium-journey-");

    public void Dispose() => data.Delete(recursive: true);

    [Fact]
    public void After_sixty_levels_the_player_has_what_the_screens_said()
    {
        List<string> faults = [];
        using var listening = Log.Listen((level, line) =>
        {
            if (level == LogLevel.Error) faults.Add(line);
        });
        var traveller = new Traveller(data.FullName);
        traveller.PlayTo(60);

        Assert.Empty(faults);
        Assert.Equal(traveller.Coins, GameData.GetGem());
        Assert.Equal(4 * 3 + traveller.Boosters, BoosterTypeExtensions.AllBoosters.Sum(booster => booster.GetTotal()));
        Assert.Equal(traveller.Met.Count(screen => screen == "NewPackProgress"), NewPackController.GetTotalPackUnlocked());
        string[] roads =
            ["StatePiggyBankAnimation", "StarMultiple", "NewPackProgress", "NewPack", "Clear", "TimeUp", "Fail", "OpenChest", "StateRewardAnim"];
        Assert.Empty(roads.Except(traveller.Met));
    }
}
