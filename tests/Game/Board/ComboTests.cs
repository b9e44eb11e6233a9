using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class ComboTests
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly ComboBar comboBar = new();
    readonly StateManager screens;

    public ComboTests()
    {
        input = new(game);
        game.Root.Add(new Canvas { Children = [comboBar] });
        screens = EmptyScreen.Register(game, "Pause");
        comboBar.ResetNewGame(2);
    }

    [Theory]
    [InlineData(1, 8.9f, 9.6f)]
    [InlineData(2, 7.9f, 8.6f)]
    [InlineData(5, 5.4f, 6.1f)]
    [InlineData(9, 3.4f, 4.1f)]
    [InlineData(30, 3.4f, 4.1f)]
    public void Time_for_the_next_match_shrinks_with_the_combo_down_to_a_minimum(int matchCount, float shortWait, float longWait)
    {
        AddMatches(matchCount);
        input.Wait(shortWait);
        AddMatches();
        Assert.Equal(matchCount + 2, comboBar.ComboMultiplier);
        input.Wait(longWait);
        AddMatches();
        Assert.Equal(2, comboBar.ComboMultiplier);
    }

    [Fact]
    public void Stars_increase_with_the_combo_and_count_before_their_animation_ends()
    {
        AddMatches(3);
        Assert.Equal(1 + 2 + 3, comboBar.StarCount);
    }

    [Fact]
    public void Combo_time_stops_during_pauses_and_popups_and_in_the_background()
    {
        AddMatches(2);
        comboBar.PauseComboBar();
        input.Wait(20);
        Assert.Equal(3, comboBar.ComboMultiplier);
        comboBar.ResumeCombo();

        screens.LoadPopup(Gameplay.PausePopUp);
        input.Wait(1);
        AddMatches();
        input.Wait(20);
        Assert.Equal(4, comboBar.ComboMultiplier);
        screens.ExitPopUp();

        for (var frame = 0; frame < 200; frame++) game.Step(Clock.MaxDelta, new() { IsInBackground = true });
        Assert.Equal(4, comboBar.ComboMultiplier);
        game.RaisePaused(true);
        input.Wait(20);
        game.RaisePaused(false);
        input.Wait(3 + 6.5f);
        Assert.Equal(4, comboBar.ComboMultiplier);
        input.Wait(2);
        Assert.Equal(1, comboBar.ComboMultiplier);
    }

    [Fact]
    public void Combo_and_stars_are_reset_for_the_next_level()
    {
        AddMatches(5);
        comboBar.PauseComboBar();
        input.Wait(0.2f);
        comboBar.ResetNewGame(3);
        input.Wait(3);
        Assert.Equal((1, 0), (comboBar.ComboMultiplier, comboBar.StarCount));
        Assert.Contains(comboBar.FindAll<Label>(), label => label.Text == "0");
        AddMatches();
        input.Wait(10);
        Assert.Equal(1, comboBar.ComboMultiplier);
    }

    [Theory]
    [InlineData(3, 80, 770, 0)]
    [InlineData(20, 1000, 770, 0)]
    [InlineData(20, 400, 770, 0)]
    [InlineData(20, 500, 218, 0)]
    [InlineData(20, 272, 770, 468)]
    public void Combo_text_fits_between_the_animal_the_tiles_beside_the_dock_and_the_screen_edge(int combo, float x, float animalX, float tilesRight)
    {
        var text = game.Root.Add(new Canvas()).Add(new FloatingComboText(combo));
        text.ShowBeside(new(x, 1300), delay: 0, animalX, tilesRight);
        input.Wait(0.3f);
        var halfWidth = (text.Layout.Size.X + text.Style.StrokeWidth) / 2 * text.Scale.X;
        Assert.InRange(text.CanvasPosition.X, tilesRight + halfWidth, Canvas.DesignSize.X - halfWidth);
        Assert.True(MathF.Abs(text.CanvasPosition.X - animalX) > halfWidth + 60);
    }

    [Fact]
    public void Notes_of_a_long_combo_go_up_and_down_instead_of_staying_at_the_highest()
    {
        var pitches = new List<int>();
        for (var match = 0; match < 13; match++)
        {
            AddMatches();
            pitches.Add(comboBar.Step);
        }
        Assert.Equal([0, 1, 2, 3, 4, 5, 4, 3, 2, 3, 4, 5, 4], pitches);
    }

    [Theory]
    [InlineData(3, 3)]
    [InlineData(14, 5)]
    public void Number_of_star_sounds_is_limited(int starCount, int soundCount)
    {
        var sounds = game.Persistent.Add(new Sounds(new Mixer(), name => new(new SoundClip(name, 1000, 1, new short[9000]))));
        var counter = game.Root.Add(new Canvas()).Add(new StarCounter());
        counter.IncreaseStar(starCount, new(540, 1300), delay: 0);
        input.Wait(3);

        Assert.Equal(soundCount, sounds.Mixer.PlayingVoices.Count(voice => voice.Clip.Name == "starLand"));
        Assert.Contains(counter.FindAll<Label>(), label => label.Text == $"{starCount}");
    }

    [Fact]
    public void First_level_has_no_combos()
    {
        comboBar.ResetNewGame(1);
        AddMatches();
        Assert.Equal((1, 0), (comboBar.ComboMultiplier, comboBar.StarCount));
    }

    void AddMatches(int count = 1)
    {
        for (var i = 0; i < count; i++) comboBar.OnMatchCombined(new(540, 1300));
    }
}
