using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class SoundBookTests
{
    [Theory]
    [InlineData("shuffle")]
    [InlineData("MusicBG1")]
    public void A_sound_is_always_the_same(string name) =>
        Assert.Equal(new SoundBook().Render(name)!.Samples, new SoundBook().Render(name)!.Samples);

    [Fact]
    public void Threads_that_ask_at_once_get_one_clip()
    {
        var book = new SoundBook();
        var clips = new SoundClip?[8];
        Parallel.For(0, clips.Length, i => clips[i] = book.Render("Transition"));

        Assert.Single(clips.Distinct());
    }

    [Fact]
    public void A_room_brings_its_own_sounds_and_an_unknown_name_has_none()
    {
        var book = new SoundBook(new SoundEffect("splash, plop", 50, new Tune(Instruments.Drop, "d5")));

        Assert.Same(book.Render("splash"), book.Render("plop"));
        Assert.Null(book.Render("thunder"));
    }

    [Theory]
    [InlineData("MusicBG1")]
    [InlineData("MusicBG2")]
    [InlineData("MusicBGXmas")]
    [InlineData("Christmas_Night")]
    public void Music_goes_round_without_a_seam(string name)
    {
        var clip = new SoundBook().Render(name)!;
        var end = clip.Samples[^8820..];
        var start = clip.Samples[..8820];

        Assert.True(clip.Seconds >= 60);
        Assert.True(Math.Abs(start[0] - end[^2]) <= Math.Max(SteepestStep(start), SteepestStep(end)));
    }

    [Fact]
    public void Each_step_of_the_melody_is_higher_up_to_the_last()
    {
        var pitches = Enumerable.Range(0, 11).Select(Melody.Pitch).ToList();

        Assert.Equal(1, pitches[0]);
        Assert.Equal(2, pitches[5]);
        Assert.Equal(pitches.Order().Distinct(), pitches);
        Assert.Equal(pitches[^1], Melody.Pitch(1000));
    }

    static int SteepestStep(ReadOnlySpan<short> stereo)
    {
        var steepest = 0;
        for (var i = 2; i < stereo.Length; i += 2) steepest = Math.Max(steepest, Math.Abs(stereo[i] - stereo[i - 2]));
        return steepest;
    }
}
