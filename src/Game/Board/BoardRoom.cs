using Trillium.App;
using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>Brings the board into the house.</summary>
public static class BoardRoom
{
    public static void Furnish(Player player)
    {
        var database = player.Offer(new LevelDatabase(Content.Folder, new(Log.Info, Log.Error))
        {
            CurrentLevel = GameData.GetCurrentLevel,
            Packs = static () =>
                new(NewPackController.GetTotalPackUnlocked(), NewPackController.GetTotalObjectUnlocked(), NewPackController.IsPriority()),
        });
        NewPackController.Tiles = [.. database.Tiles.Select(kind => new PackTile(kind.CollectionID, kind.Icon))];
        player.Lasting.Add(new MergeGameAdapter(database));
        DeveloperPanel.I?.Add("Board", () => MergeGameAdapter.I.IsInGamePlay ? "in a level" : "at home",
        [
            ("WIN", InLevel(game => game.OnWinLevel())),
            ("LOSE", InLevel(game => game.OnFailedLevel())),
            ("AGAIN", InLevel(game => game.RestartGame("", "", trackStart: false, trackEnd: false))),
        ]);
        foreach (var booster in PUSettings.All) StateManager.I.Add(booster.Shop, () => new BoosterGift(booster));
    }

    static Action InLevel(Action<MergeGameAdapter> act) => () =>
    {
        if (MergeGameAdapter.I.IsInGamePlay) act(MergeGameAdapter.I);
    };
}
