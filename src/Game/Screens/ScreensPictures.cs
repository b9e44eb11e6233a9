using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

public static class ScreensPictures
{
    public static void Hang(Gallery gallery)
    {
        gallery.Add("home", () => AtHome(24));
        gallery.Add("home-new", () => AtHome(1));
        gallery.Add("pause", () => InLevel("Pause"));
        gallery.Add("fail", () => InLevel("Fail"));
        gallery.Add("time-up", () => InLevel("TimeUp"));
        gallery.Add("clear", () => InLevel("Clear"));
        gallery.Add("star-multiple", () => InLevel("StarMultiple"));
        gallery.Add("piggy-filling", () => InLevel("StatePiggyBankAnimation"));
        gallery.Add("new-pack-progress", () => InLevel("NewPackProgress"));
        gallery.Add("new-pack", () => InLevel("NewPack"));
        gallery.Add("open-chest", () => AtHome(24, "OpenChest"));
        gallery.Add("level-chest", () => AtHome(24, "StateLevelChest"));
        gallery.Add("star-chest", () => AtHome(24, "StateStarChest"));
        gallery.Add("piggy-bank", () => AtHome(24, "StatePiggyBank"));
        gallery.Add("settings", () => AtHome(24, "Setting"));
    }

    static IEnumerator<Wait> AtHome(int level, string? popUp = null)
    {
        GameData.SetLevel(level - 1);
        GameData.SetGem(1250);
        GameData.SetStarChestProgress(640);
        GameData.IncreaseLevelChestProgress(3);
        PiggyBankController.IncreaseProgress(3500);
        GameData.AccumLevelChest = 0;
        StateManager.I.Begin("Home", enters: true);
        yield return Wait.Seconds(1);
        HomePopupSequence.I.End();
        if (popUp is not null) StateManager.I.LoadPopup(popUp);
        yield return Wait.Seconds(1.5f);
    }

    static IEnumerator<Wait> InLevel(string popUp)
    {
        if (NewPackController.Tiles.Count == 0) NewPackController.Tiles = [.. new Trillium.Levels.LevelDatabase(Content.Folder).Tiles.Select(kind => new PackTile(kind.CollectionID, kind.Icon))];
        GameData.SetLevel(24);
        NewPackController.SetLevelProgressUnlockPack(2);
        Player.Current.Root.Add(new Canvas { Children = [new Backdrop("glade")] });
        StateManager.I.Begin("Game", enters: true);
        LevelRoad.I.OnWinLevel();
        StateManager.I.LoadPopup(popUp);
        yield return Wait.Seconds(1.2f);
    }
}
