using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>What stands over the tiles while a level is played: its number, the way out, the combo and the boosters.</summary>
public sealed class UIGame : Canvas
{
    /// <summary>Shorter rows of matches are too common to be called out.</summary>
    const int FirstShout = 3;

    readonly Label number;
    readonly Control exit;
    ComboShout? shout;
    float animal;

    public UIGame(Action onExit) : base("Level page")
    {
        (Layer, AppearsWhole) = (Layers.BoardControls, true);
        Visible = false;
        Children =
        [
            number = new("", Look.Title(Look.Leaf, 66)) { Y = 72, Hugs = true },
            exit = new Control("Pause")
            {
                Position = new(457, 84), Size = new(106, 116), OnClick = onExit,
                Children = [new SoftShadow(), new Icon("level/button-pause"), new PressFeel()],
            },
            Combo = new() { Position = new(-10, 160) },
            Boosters = new(BoosterType.AllBoosters),
            Guests = new() { Position = new(-300, 66) },
        ];
    }

    /// <summary>What has to stay in sight over the board.</summary>
    public IEnumerable<Visual> Head => [number, exit];

    public GuestCounter Guests { get; }
    public ComboBar Combo { get; }
    public PUUIController Boosters { get; }

    /// <summary>Takes up a level, told as the player sees it, with nothing of the last one.</summary>
    public void OnLevelStarted(LevelController level, int shownLevel)
    {
        number.Text = $"LEVEL {shownLevel}";
        animal = Places.I.OfLevel(shownLevel).Stage.X;
        foreach (var part in new Visual[] { number, exit, Combo })
        {
            part.CompleteTweens();
            part.Alpha = 1;
        }
        shout?.FallSilent(0);
        Guests.Rest();
        Combo.ResetNewGame(shownLevel);
        Boosters.Y = level.Scaler.BoostersY;
        Boosters.OnLevelStarted(level.Boosters);
        level.Dock.MatchCombined += (meeting, seconds) => OnMatchCombined(level, meeting, seconds);
    }

    /// <summary>Three tiles of the level match. They count at once, and meet at a point of the canvas after this many seconds.</summary>
    public void OnMatchCombined(LevelController level, Vector2 meeting, float seconds)
    {
        Combo.OnMatchCombined(meeting, seconds);
        level.MatchStep = Combo.Step;
        if (level.Dock.IsClosing)
        {
            // The stage belongs to the win.
            shout?.FallSilent(0);
            foreach (var part in new Visual[] { number, exit, Combo }) part.FadeTo(0, 0.3f).After(0.1f);
            Guests.FadeAway();
            return;
        }
        if (Combo.ComboIndex < FirstShout) return;
        shout?.FallSilent(seconds);
        shout = Add(new ComboShout(Combo.ComboIndex));
        shout.Call(meeting, seconds, animal, taken: level.Dock.GetOutBoxTiles().Select(tile => tile.CanvasArea.Right).DefaultIfEmpty().Max());
    }

    /// <summary>Whether there is a way out: not while tiles are dealt or a lesson is given.</summary>
    public bool HasExit
    {
        get => exit.Active;
        set
        {
            if (exit.Active == value) return;
            exit.Active = value;
            if (value) exit.Appear();
        }
    }
}
