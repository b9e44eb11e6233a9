using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>Renders short musical scores, and measures the frequencies of their notes.</summary>
public sealed class ScoreTests
{
    [Theory]
    [InlineData("D", "a4", 440)]
    [InlineData("D", "f#4", 369.99)]
    [InlineData("D", "1", 293.66)]
    [InlineData("D", "4", 587.33)]
    [InlineData("A", "1", 329.63)]
    [InlineData("Bm7", "2", 369.99)]
    [InlineData("G", "0", 392)]
    [InlineData("G/B", "0", 493.88)]
    [InlineData("D A", ". 1", 329.63)]
    public void Note_is_written_by_name_or_as_a_number_in_its_chord(string chords, string notes, double frequency)
    {
        var clip = Render("A", $"""
            A
            chords | {chords} |
            flute  | {notes} |
            """);

        Assert.Equal(frequency, MeasureFrequency(clip, 2.5, 3.5), 0.02 * frequency);
    }

    [Fact]
    public void Note_is_held_and_a_rest_is_silent()
    {
        var clip = Render("A", """
            A
            chords | D       |
            flute  | a4 - . . |
            """);

        Assert.Equal(440, MeasureFrequency(clip, 1.2, 1.8), 3.0);
        Assert.True(FindPeak(clip, 3.5, 3.9) < 0.01 * FindPeak(clip, 1, 2));
    }

    [Fact]
    public void Sections_follow_the_form_and_can_inherit_from_each_other()
    {
        var clip = Render("B A", """
            A
            chords | D  | D  |
            flute  | a4 |
            B like A
            flute  | d5 |
            """);

        Assert.Equal(16, clip.Seconds);
        Assert.Equal(587.33, MeasureFrequency(clip, 5, 7), 3.0);
        Assert.Equal(440, MeasureFrequency(clip, 13, 15), 3.0);
    }

    [Fact]
    public void Arrangement_replaces_instruments_and_adds_musicians()
    {
        var score = new Score("test", BeatsPerMinute: 60, BeatsPerBar: 3, [new("flute", Instruments.Flute, 1)], "A", """
            A
            chords | D  |
            flute  | a4 |
            """);
        var arranged = score.Arrange(new("winter")
        {
            Substitutes = { [Instruments.Flute] = Instruments.Bird },
            ExtraMusicians = [new("bells", Instruments.Glass, 1) { DefaultBars = "| d6 . . . . d6 d6 d6 |" }],
        });

        Assert.Equal("test winter", arranged.Names);
        Assert.Equal([Instruments.Bird, Instruments.Glass], arranged.Musicians.Select(musician => musician.Instrument));
        // Each entry of this bar lasts half a beat. The bar has three beats, so the last two of the eight entries are left out.
        Assert.Equal([0, 2.5], arranged.Perform(arranged.Musicians[1], arranged.ReadBars()).Select(note => Math.Round(note.Start, 1)));
    }

    static SoundClip Render(string form, string text) =>
        new Score("test", BeatsPerMinute: 60, BeatsPerBar: 4, [new("flute", Instruments.Bird, 1)], form, text).Render().First;

    /// <summary>Returns the frequency: how often the wave rises through zero in a second.</summary>
    static double MeasureFrequency(SoundClip clip, double startSeconds, double endSeconds)
    {
        var crossings = 0;
        for (var i = (int)(startSeconds * clip.Rate); i < (int)(endSeconds * clip.Rate); i++)
            if (clip.Samples[2 * i] < 0 && clip.Samples[2 * i + 2] >= 0) crossings++;
        return crossings / (endSeconds - startSeconds);
    }

    static int FindPeak(SoundClip clip, double startSeconds, double endSeconds)
    {
        var loudest = 0;
        foreach (var sample in clip.Samples[((int)(startSeconds * clip.Rate) * 2)..((int)(endSeconds * clip.Rate) * 2)])
            loudest = Math.Max(loudest, Math.Abs((int)sample));
        return loudest;
    }
}
