using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>What stands over the tiles while a level is played: its number, the way out, the combo and the boosters.</summary>
public sealed class LevelPage : Canvas
{
    const string LevelLabel = "LEVEL {0}";

    readonly Label number;
    readonly Control exit;

    public LevelPage(Action onExit) : base("Level page")
    {
        Layer = Layers.BoardControls;
        Visible = false;
        Children =
        [
            number = new("", Look.Title(Look.Leaf, 66)) { Y = 72 },
            exit = new Control("Pause")
            {
                Position = new(457, 84), Size = new(106, 116), OnClick = onExit,
                Children = [new SoftShadow(), new Icon("level/button-pause"), new PressFeel()],
            },
            Combo = new() { Position = new(-10, 160) },
            Boosters = new() { Y = 1754 },
        ];
    }

    public ComboBar Combo { get; }
    public BoosterBar Boosters { get; }

    /// <summary>Takes up a level, told as the player sees it, with nothing of the last one.</summary>
    public void OnLevelStarted(LevelController level, int shownLevel)
    {
        number.Text = string.Format(LevelLabel, shownLevel);
        Combo.ResetNewGame(shownLevel);
        Boosters.OnLevelStarted(level);
        level.Dock.MatchCombined += (_, meeting) =>
        {
            Combo.OnMatchCombined(meeting);
            level.MatchPitch = Combo.Pitch;
        };
    }

    /// <summary>Shows or hides the way out: there is none while tiles are dealt or a lesson is given.</summary>
    public void ShowExit(bool isShown) => exit.Active = isShown;
}
