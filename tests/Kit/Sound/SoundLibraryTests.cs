using Trillium.Kit;

namespace Trillium.Tests;

public sealed class SoundLibraryTests
{
    [Theory]
    [InlineData("shuffle")]
    [InlineData("MusicBG1")]
    public void Sound_is_rendered_identically_each_time(string name) =>
        Assert.Equal(new SoundLibrary().Render(name)!.First.Samples, new SoundLibrary().Render(name)!.First.Samples);

    [Fact]
    public void Concurrent_requests_for_a_sound_get_the_same_clip()
    {
        var library = new SoundLibrary();
        var sounds = new SoundVariants?[8];
        Parallel.For(0, sounds.Length, i => sounds[i] = library.Render("Transition"));

        Assert.Single(sounds.Distinct());
    }

    [Fact]
    public void Sounds_can_be_added_and_an_unknown_name_returns_null()
    {
        var library = new SoundLibrary(new SoundEffect("splash, plop", 50, new Tune(Instruments.Drop, "d5")));

        Assert.Same(library.Render("splash"), library.Render("plop"));
        Assert.Null(library.Render("thunder"));
    }

    [Theory]
    [InlineData("MusicBG1")]
    [InlineData("MusicBG2")]
    [InlineData("MusicBG3")]
    [InlineData("MusicBGXmas")]
    [InlineData("Christmas_Night")]
    [InlineData("Workshop")]
    [InlineData("WindingRoad halloween")]
    [InlineData("Picnic")]
    public void Music_loops_without_a_click(string name)
    {
        var clip = new SoundLibrary().Render(name)!.First;
        var end = clip.Samples[^8820..];
        var start = clip.Samples[..8820];

        Assert.True(clip.Seconds >= 60);
        Assert.True(Math.Abs(start[0] - end[^2]) <= Math.Max(FindMaxStep(start), FindMaxStep(end)));
    }

    /// <summary>Musicians with the same name would play the same notes.</summary>
    [Fact]
    public void Musicians_have_different_names_in_all_arrangements() => Assert.All(
        SoundLibrary.Scores.SelectMany(score => Arrangements.All.Select(score.Arrange)),
        score => Assert.Distinct(score.Musicians.Select(musician => musician.Name)));

    [Fact]
    public void Looped_sound_has_the_length_of_its_notes_and_fades_out_over_its_start()
    {
        var clip = new SoundEffect("round", 100, new Tune(Instruments.Glass, ". . . . d6")) { IsLoop = true }.Render().First;

        Assert.Equal(0.5, clip.Seconds, 0.001);
        Assert.True(clip.Samples[..1000].ToArray().Max(Math.Abs) > 1000);
    }

    [Theory]
    [InlineData("d4", 0, "d4")]
    [InlineData("a4", 1, "b4")]
    [InlineData("b4", 1, "d5")]
    [InlineData("d4", 9, "e6")]
    [InlineData("g4", 3, "g4")]
    public void Repeated_sound_climbs_the_scale_of_D_E_A_B(string key, int steps, string expected) =>
        Assert.Equal(Tuning.Key(expected), EffectScale.Raise(Tuning.Key(key), steps));

    static int FindMaxStep(ReadOnlySpan<short> stereo)
    {
        var steepest = 0;
        for (var i = 2; i < stereo.Length; i += 2) steepest = Math.Max(steepest, Math.Abs(stereo[i] - stereo[i - 2]));
        return steepest;
    }
}
