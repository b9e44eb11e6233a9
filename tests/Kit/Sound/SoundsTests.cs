using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class SoundsTests
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly Sounds sounds;

    public SoundsTests()
    {
        input = new(game);
        sounds = game.Persistent.Add(new Sounds(new Mixer(), name => name switch
        {
            "tap" => new([[CreateClip("1a"), CreateClip("1b")], [CreateClip("2a"), CreateClip("2b")]]),
            "wood" => new([[CreateClip("soft")], [CreateClip("usual")], [CreateClip("hard")]], MinInterval: 0.5),
            "fanfare" => new([[CreateClip("fanfare", seconds: 3)]], DuckTime: 2),
            _ => new(CreateClip(name, seconds: 10)),
        }));
    }

    [Fact]
    public void Variants_of_a_sound_alternate_and_a_step_above_the_highest_plays_the_highest()
    {
        var playedClips = new[] { 0, 0, 1, 1, 7 }.Select(step => sounds.Play("tap", step: step)!.Clip.Name);

        Assert.Equal(["1a", "1b", "2a", "2b", "2a"], playedClips);
    }

    /// <summary>Only errors fail the gallery and the simulations, which then find misspelled names.</summary>
    [Fact]
    public void Unknown_sound_is_silent_and_logged_once_as_an_error()
    {
        var errors = new List<string>();
        using var logSubscription = Log.Capture(errors.Add, LogLevel.Error);
        var emptyLibrary = game.Persistent.Add(new Sounds(new Mixer(), _ => null));

        Assert.Null(emptyLibrary.Play("typo"));
        Assert.Null(emptyLibrary.Play("typo"));

        Assert.Contains("typo", Assert.Single(errors));
    }

    [Fact]
    public void Music_is_quieter_during_a_sound_that_ducks_it()
    {
        sounds.GetOrRender("music");
        sounds.Music.Play("music", 0.5f);
        input.Wait(1);
        var music = sounds.Mixer.PlayingVoices.Single();
        Assert.Equal(0.5f, music.Volume);

        sounds.Play("fanfare");
        input.Wait(1);
        Assert.Equal(-8, 20 * Math.Log10(music.Volume / 0.5), 0.1);
        input.Wait(3);
        Assert.Equal(0.5f, music.Volume);
    }

    [Fact]
    public void Second_sound_that_ducks_the_music_stops_the_first()
    {
        var firstVoice = sounds.Play("fanfare")!;
        input.Wait(0.5f);
        var secondVoice = sounds.Play("fanfare")!;
        input.Wait(0.5f);

        Assert.Equal((false, true), (firstVoice.IsPlaying, secondVoice.IsPlaying));
    }

    [Fact]
    public void Stronger_hit_is_louder_and_uses_another_clip()
    {
        var hits = new List<(string, float)>();
        foreach (var strength in new[] { -1, 0.5f, 2 })
        {
            var voice = sounds.Strike("wood", strength)!;
            hits.Add((voice.Clip.Name, voice.Volume));
            input.Wait(1);
        }

        Assert.Equal(["soft", "usual", "hard"], hits.Select(hit => hit.Item1));
        Assert.Equal(hits.OrderBy(hit => hit.Item2), hits);
        Assert.Equal(1, hits[^1].Item2);
    }

    [Fact]
    public void Sound_repeated_too_soon_is_not_played()
    {
        Assert.NotNull(sounds.Play("wood"));
        input.Wait(0.3f);
        Assert.Null(sounds.Play("wood"));
        Assert.NotNull(sounds.Play("tap"));
        // A sound that was not played does not delay the next one.
        input.Wait(0.3f);
        Assert.NotNull(sounds.Play("wood"));
    }

    static SoundClip CreateClip(string name, double seconds = 0.1) => new(name, 1000, 1, new short[(int)(1000 * seconds)]);
}
