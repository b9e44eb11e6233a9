using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The controls of a level, such as the pause button, the combo bar and the boosters.</summary>
public sealed class UIGame : Canvas
{
    /// <summary>Smallest combo multiplier for which a text appears beside the match. Smaller ones are too frequent.</summary>
    const int MinAnnouncedCombo = 3;

    readonly Label levelLabel;
    readonly Control pauseButton;
    FloatingComboText? comboText;
    float animalX;

    public UIGame(Action onPauseClicked) : base("Level page")
    {
        (Layer, AppearsWhole) = (Layers.BoardControls, true);
        Visible = false;
        Children =
        [
            levelLabel = new("", Look.Title(Look.Leaf, 66)) { Y = 72, AutoSize = true },
            pauseButton = new Control("Pause")
            {
                Position = new(457, 84), Size = new(106, 116), OnClick = onPauseClicked,
                Children = [new SoftShadow(), new Icon("level/button-pause"), new PressEffect()],
            },
            Combo = new() { Position = new(-10, 160) },
            Boosters = new(BoosterType.AllBoosters),
            Guests = new() { Position = new(-300, 66) },
        ];
    }

    /// <summary>Controls at the top of the canvas, which speech bubbles must not hide.</summary>
    public IEnumerable<Visual> TopControls => [levelLabel, pauseButton];

    public GuestCounter Guests { get; }
    public ComboBar Combo { get; }
    public PUUIController Boosters { get; }

    /// <summary>Resets the controls for a new level.</summary>
    public void OnLevelStarted(LevelController level, int levelNumber)
    {
        levelLabel.Text = $"LEVEL {NumberLabel.GroupThousands(levelNumber)}";
        animalX = Places.I.FindForLevel(levelNumber).AnimalPosition.X;
        foreach (var control in TopControls)
        {
            control.CompleteTweens();
            control.Alpha = 1;
        }
        comboText?.FadeOut(0);
        Guests.Reset();
        Combo.ResetNewGame(levelNumber);
        Boosters.Y = level.Scaler.BoostersY;
        Boosters.OnLevelStarted(level.Boosters);
        level.Dock.MatchCombined += (meetingPoint, delay) => OnMatchCombined(level, meetingPoint, delay);
    }

    /// <summary>Counts a match at once. Its effects start where the tiles meet on the canvas, after a delay in seconds.</summary>
    public void OnMatchCombined(LevelController level, Vector2 meetingPoint, float delay)
    {
        Combo.OnMatchCombined(meetingPoint, delay);
        level.MatchPitchStep = Combo.Step;
        if (level.Dock.IsLastMatch)
        {
            // Make way for the win animation. The combo bar stays, because the last stars are still flying to it.
            comboText?.FadeOut(0);
            foreach (var control in TopControls) control.FadeTo(0, 0.3f).After(0.1f);
            Guests.FadeOut();
            return;
        }
        if (Combo.ComboMultiplier < MinAnnouncedCombo) return;
        comboText?.FadeOut(delay);
        comboText = Add(new FloatingComboText(Combo.ComboMultiplier));
        comboText.ShowBeside(meetingPoint, delay, animalX,
            tilesRight: level.Dock.GetOutBoxTiles().Select(tile => tile.CanvasArea.Right).DefaultIfEmpty().Max());
    }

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
