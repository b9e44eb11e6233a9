using System.Globalization;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Commands for testers, opened by a small button at the edge of the screen. Exists only if the game was started with --developer.</summary>
public sealed class DeveloperPanel : Canvas
{
    readonly Row rows = new("commands") { IsVertical = true, Gap = 14 };
    readonly Box content;

    public DeveloperPanel() : base("Developer")
    {
        Layer = Layers.Developer;
        Children =
        [
            content = new()
            {
                Anchor = Anchor.Fill, Active = false,
                Children =
                [
                    new BlurredBackground(),
                    new Card
                    {
                        Y = 940, Size = new(980, 1500),
                        Children =
                        [
                            new ScrollView
                            {
                                Position = new(-10, 740), Size = new(850, 1390), SpaceBefore = 10, SpaceAfter = 20,
                                Content = rows, Children = [new ScrollBar()],
                            },
                        ],
                    },
                ],
            },
            new RoundButton("kit/gear") { Anchor = Anchor.Left, X = 46, Y = 120, Zoom = 0.7f, Alpha = 0.75f, OnClick = Toggle },
        ];
        Add("Level", () => $"{GameData.LevelNumber}",
            [("-10", () => ChangeLevel(-10)), ("-1", () => ChangeLevel(-1)), ("+1", () => ChangeLevel(1)), ("+10", () => ChangeLevel(10))]);
        AddField("Any level", "Number", _ => "", [("GO", text =>
        {
            if (int.TryParse(text, CultureInfo.InvariantCulture, out var level)) SetLevel(level - 1);
        })]);
        Add("Coins", () => NumberLabel.GroupThousands(GameData.GetGem()),
            [("0", () => Stock.Coins.Set(0)), ("+1000", () => Stock.Coins.Change(1000, "developer"))]);
        Add("Level chest", () => $"{GameData.GetLevelChestRewardNext()} / {Constant.LevelsPerChest}",
            [("FILL", () => GameData.IncreaseLevelChestProgress(Constant.LevelsPerChest - GameData.GetLevelChestRewardNext()))]);
        Add("Star chest", () => $"{GameData.GetStarChestProgress()} / {Constant.StarsPerChest}",
            [("FILL", () => GameData.IncreaseStarChestProgress(Constant.StarsPerChest - GameData.GetStarChestProgress()))]);
        AddField("Presets", "Name of a preset", _ => string.Join(", ", SavePresets.GetAllSaveNames()),
        [
            ("KEEP", SavePresets.CreateSave), ("GO BACK", SavePresets.LoadSave), ("DELETE", SavePresets.RemoveSave),
        ]);
        AddField("Stored value", "key, or key=value", text => Storage.I.GetText(GetKey(text)) ?? "NO DATA!!!", [("SET", SetStoredValue)]);

        AddField("Setting", "Name of a setting", key => Game.Find<IRemoteConfiguration>()?.Get(key) ?? "as usual", []);

        AddHeading("Calendar");
        Add("Time", () => $"{TimeServerManager.I.CurrentDateTime:ddd d MMM, HH:mm}",
            [("NOW", () => TimeServerManager.I.TestOffset = default), ("+1 h", () => ShiftTime(hours: 1)), ("+1 d", () => ShiftTime(hours: 24))]);
        Add("Clock", () => TimeServerManager.I.UsesServerTime ? "of the server" : "of this device",
            [("SERVER", () => TimeServerManager.I.UsesServerTime = true), ("DEVICE", () => TimeServerManager.I.UsesServerTime = false)]);
        Add("Season", () => SpecialThemeManager.I.Season?.Name ?? "none",
            [("NONE", () => SetSeason("none")), ("XMAS", () => SetSeason("Christmas")), ("EASTER", () => SetSeason("Easter")),
                ("TODAY", () => SetSeason(""))]);
    }

    /// <summary>Null unless the game was started with --developer.</summary>
    public static DeveloperPanel? I => Game.Current.Find<DeveloperPanel>();

    /// <summary>Raised by <see cref="SetLevel"/>.</summary>
    public event Action? LevelChanged;

    /// <summary>Adds a heading for the rows that follow.</summary>
    public void AddHeading(string group) =>
        rows.Add(new Label(group, Look.Text with { Size = 38, Weight = FontWeight.ExtraBold, Top = Look.Leaf.Mid })
        {
            Size = new(790, 74), Align = TextAlign.Left,
        });

    public void Add(string name, Func<string> getValue, (string Name, Action Do)[] commands) => rows.Add(new CommandRow(name, getValue, commands));

    /// <summary>Adds a row with a text field, whose text is passed to the commands and to <paramref name="getValue"/>.</summary>
    public void AddField(string name, string prompt, Func<string, string> getValue, (string Name, Action<string> Do)[] commands)
    {
        var field = new InputField(prompt) { MaxLength = 200 };
        (string, Action)[] buttons = [.. commands.Select(each => (each.Name, (Action)(() => each.Do(field.Text))))];
        rows.Add(new CommandRow(name, () => getValue(field.Text), buttons) { Field = field });
    }

    public void CloseAndOpen(Action open)
    {
        content.Active = false;
        open();
    }

    public void Toggle() => content.Active = !content.Active;

    public void SetLevel(int level)
    {
        GameData.ForceUpdateLevel(Math.Max(0, level));
        LevelChanged?.Invoke();
    }

    void ChangeLevel(int difference) => SetLevel(GameData.GetCurrentLevel() + difference);

    static void ShiftTime(int hours) => TimeServerManager.I.TestOffset += TimeSpan.FromHours(hours);

    /// <summary>Sets the season and restarts the game, which chooses its season only at the start.</summary>
    static void SetSeason(string season)
    {
        SpecialThemeManager.TestSeason.Value = season;
        GameRestart.Start();
    }

    static string GetKey(string text) => text.Split('=', 2)[0].Trim();

    static void SetStoredValue(string text)
    {
        if (text.Split('=', 2) is [_, var value]) Storage.I.SetText(GetKey(text), value.Trim());
    }
}
