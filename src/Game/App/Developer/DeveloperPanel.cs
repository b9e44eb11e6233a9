using System.Globalization;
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
        AddField("Any level", "Number", _ => "", [("GO", text =>
        {
            if (int.TryParse(text, CultureInfo.InvariantCulture, out var level)) SetLevel(level - 1);
        })]);
        Add("Coins", () => Number.Group(GameData.GetGem()),
            [("0", () => Stock.Coins.Set(0)), ("+1000", () => Stock.Coins.Change(1000, "developer"))]);
        Add("Level chest", () => $"{GameData.GetLevelChestRewardNext()} / {Constant.LevelChestRewardTime}",
            [("FILL", () => GameData.IncreaseLevelChestProgress(Constant.LevelChestRewardTime - GameData.GetLevelChestRewardNext()))]);
        Add("Star chest", () => $"{GameData.GetStarChestProgress()} / {Constant.StarChestRewardTime}",
            [("FILL", () => GameData.IncreaseStarChestProgress(Constant.StarChestRewardTime - GameData.GetStarChestProgress()))]);
        AddField("Presets", "Name of a preset", _ => string.Join(", ", SavePresets.GetAllSaveNames()),
        [
            ("KEEP", SavePresets.CreateSave), ("GO BACK", SavePresets.LoadSave), ("DELETE", SavePresets.RemoveSave),
        ]);
        AddField("Stored value", "key, or key=value", text => Storage.I.Peek(KeyOf(text)) ?? "NO DATA!!!", [("SET", Poke)]);

        AddField("Setting", "Name of a setting", key => Game.Find<IRemoteConfiguration>()?.Get(key) ?? "as usual", []);

        Begin("Calendar");
        Add("Time", () => $"{TimeServerManager.I.CurrentDateTime:ddd d MMM, HH:mm}",
            [("NOW", () => TimeServerManager.I.TestOffset = default), ("+1 h", () => Travel(hours: 1)), ("+1 d", () => Travel(hours: 24))]);
        Add("Clock", () => TimeServerManager.I.UsesServers ? "of the server" : "of this device",
            [("SERVER", () => TimeServerManager.I.UsesServers = true), ("DEVICE", () => TimeServerManager.I.UsesServers = false)]);
        Add("Season", () => SpecialThemeManager.I.Season?.Name ?? "none",
            [("NONE", () => Dress("none")), ("XMAS", () => Dress("Christmas")), ("EASTER", () => Dress("Easter")), ("TODAY", () => Dress(""))]);
    }

    /// <summary>Null in a usual game. Rooms that know it add commands of their own.</summary>
    public static DeveloperPanel? I => Game.Current.Find<DeveloperPanel>();

    /// <summary>The player stands at another level: whatever shows it has to follow.</summary>
    public event Action? LevelChanged;

    /// <summary>Sets a heading over the lines that follow.</summary>
    public void Begin(string group) => rows.Add(new Label(group, Look.Text with { Size = 38, Weight = FontWeight.ExtraBold, Top = Look.Leaf.Mid })
    {
        Size = new(790, 74), Align = TextAlign.Left,
    });

    /// <summary>Adds a line: its name, what it stands at now, and what can be done about it.</summary>
    public void Add(string name, Func<string> read, (string Name, Action Do)[] commands) => rows.Add(new CommandRow(name, read, commands));

    /// <summary>The same for what a tester has to name. All of it is told what is written there.</summary>
    public void AddField(string name, string prompt, Func<string, string> read, (string Name, Action<string> Do)[] commands)
    {
        var field = new InputField(prompt) { Limit = 200 };
        (string, Action)[] told = [.. commands.Select(each => (each.Name, (Action)(() => each.Do(field.Text))))];
        rows.Add(new CommandRow(name, () => read(field.Text), told) { Field = field });
    }

    /// <summary>Makes room for what a command opens.</summary>
    public void Leave(Action open)
    {
        sheet.Active = false;
        open();
    }

    public void Toggle() => sheet.Active = !sheet.Active;

    public void SetLevel(int level)
    {
        GameData.ForceUpdateLevel(Math.Max(0, level));
        LevelChanged?.Invoke();
    }

    void Go(int levels) => SetLevel(GameData.GetCurrentLevel() + levels);

    static void Travel(int hours) => TimeServerManager.I.TestOffset += TimeSpan.FromHours(hours);

    /// <summary>The season is chosen while the game is built.</summary>
    static void Dress(string season)
    {
        SpecialThemeManager.Tried.Value = season;
        Renewal.Begin();
    }

    static string KeyOf(string text) => text.Split('=', 2)[0].Trim();

    static void Poke(string text)
    {
        if (text.Split('=', 2) is [_, var value]) Storage.I.Poke(KeyOf(text), value.Trim());
    }
}
