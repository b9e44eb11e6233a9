using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The controls of a level: its number, the pause button, the combo bar and the boosters.</summary>
public sealed class UIGame : Canvas
{
    /// <summary>Shorter combos are too frequent to be announced.</summary>
    const int MinAnnouncedCombo = 3;

    readonly Label number;
    readonly Control pauseButton;
    FloatingComboText? comboText;
    float animalX;

    public UIGame(Action onExit) : base("Level page")
    {
        (Layer, AppearsWhole) = (Layers.BoardControls, true);
        Visible = false;
        Children =
        [
            number = new("", Look.Title(Look.Leaf, 66)) { Y = 72, AutoSize = true },
            pauseButton = new Control("Pause")
            {
                Position = new(457, 84), Size = new(106, 116), OnClick = onExit,
                Children = [new SoftShadow(), new Icon("level/button-pause"), new PressEffect()],
            },
            Combo = new() { Position = new(-10, 160) },
            Boosters = new(BoosterType.AllBoosters),
            Guests = new() { Position = new(-300, 66) },
        ];
    }

    /// <summary>Controls that hints must not hide.</summary>
    public IEnumerable<Visual> TopControls => [number, pauseButton];

    public GuestCounter Guests { get; }
    public ComboBar Combo { get; }
    public PUUIController Boosters { get; }

    /// <summary>Resets the controls for a new level.</summary>
    public void OnLevelStarted(LevelController level, int levelNumber)
    {
        number.Text = $"LEVEL {levelNumber}";
        animalX = Places.I.FindForLevel(levelNumber).AnimalPosition.X;
        foreach (var part in new Visual[] { number, pauseButton, Combo })
        {
            part.CompleteTweens();
            part.Alpha = 1;
        }
        comboText?.FadeOut(0);
        Guests.Reset();
        Combo.ResetNewGame(levelNumber);
        Boosters.Y = level.Scaler.BoostersY;
        Boosters.OnLevelStarted(level.Boosters);
        level.Dock.MatchCombined += (meeting, seconds) => OnMatchCombined(level, meeting, seconds);
    }

    /// <summary>Counts a match at once. Its tiles meet at a point on the canvas after this many seconds.</summary>
    public void OnMatchCombined(LevelController level, Vector2 meeting, float seconds)
    {
        Combo.OnMatchCombined(meeting, seconds);
        level.MatchStep = Combo.Step;
        if (level.Dock.IsLastMatch)
        {
            // Make way for the win animation.
            comboText?.FadeOut(0);
            foreach (var part in new Visual[] { number, pauseButton, Combo }) part.FadeTo(0, 0.3f).After(0.1f);
            Guests.FadeOut();
            return;
        }
        if (Combo.ComboIndex < MinAnnouncedCombo) return;
        comboText?.FadeOut(seconds);
        comboText = Add(new FloatingComboText(Combo.ComboIndex));
        comboText.ShowBeside(meeting, seconds, animalX,
            tilesRight: level.Dock.GetOutBoxTiles().Select(tile => tile.CanvasArea.Right).DefaultIfEmpty().Max());
    }

    /// <summary>Whether the pause button is visible: not while tiles appear or during a lesson.</summary>
    public bool HasPauseButton
    {
        get => pauseButton.Active;
        set
        {
            if (pauseButton.Active == value) return;
            pauseButton.Active = value;
            if (value) pauseButton.Appear();
        }
    }
}
