using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Commands for those who test the game, behind a small key at its edge. It exists only when the game was started for that.</summary>
public sealed class DeveloperPanel : Canvas
{
    readonly Row rows = new("commands") { Upright = true, Gap = 14 };
    readonly Box sheet;

    public DeveloperPanel() : base("Developer")
    {
        Layer = Layers.Developer;
        Children =
        [
            sheet = new()
            {
                Anchor = Anchor.Fill, Active = false,
                Children =
                [
                    new Veil(),
                    new Card
                    {
                        Y = 940, Size = new(980, 1500),
                        Children =
                        [
                            new ScrollView
                            {
                                Position = new(-10, 740), Size = new(850, 1390), Before = 10, After = 20,
                                Content = rows, Children = [new ScrollBar()],
                            },
                        ],
                    },
                ],
            },
            new RoundButton("kit/gear") { Anchor = Anchor.Left, X = 46, Y = 120, Zoom = 0.7f, Alpha = 0.75f, OnClick = Toggle },
        ];
        Add("Level", () => $"{GameData.GetCurrentLevel() + 1}",
            [("-10", () => Go(-10)), ("-1", () => Go(-1)), ("+1", () => Go(1)), ("+10", () => Go(10))]);
        Add("Coins", () => Number.Group(GameData.GetGem()),
            [("0", () => Stock.Coins.Set(0)), ("+1000", () => Stock.Coins.Change(1000, "developer"))]);
        Add("Level chest", () => $"{GameData.GetLevelChestRewardNext()} / {Constant.LevelChestRewardTime}",
            [("FILL", () => GameData.IncreaseLevelChestProgress(Constant.LevelChestRewardTime - GameData.GetLevelChestRewardNext()))]);
        Add("Star chest", () => $"{GameData.GetStarChestProgress()} / {Constant.StarChestRewardTime}",
            [("FILL", () => GameData.IncreaseStarChestProgress(Constant.StarChestRewardTime - GameData.GetStarChestProgress()))]);
        Add("Time", () => $"{TimeServerManager.I.CurrentDateTime:ddd d MMM, HH:mm}",
            [("NOW", () => TimeServerManager.I.TestOffset = default), ("+1 h", () => Travel(hours: 1)), ("+1 d", () => Travel(hours: 24))]);
    }

    /// <summary>Null in a usual game. Rooms that know it add commands of their own.</summary>
    public static DeveloperPanel? I => Game.Current.Find<DeveloperPanel>();

    /// <summary>Adds a line: its name, what it stands at now, and what can be done about it.</summary>
    public void Add(string name, Func<string> read, (string Name, Action Do)[] commands) => rows.Add(new CommandRow(name, read, commands));

    public void Toggle() => sheet.Active = !sheet.Active;

    static void Go(int levels) => GameData.ForceUpdateLevel(Math.Max(0, GameData.GetCurrentLevel() + levels));

    static void Travel(int hours) => TimeServerManager.I.TestOffset += TimeSpan.FromHours(hours);
}
