using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class MusicPlayerTests
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly Sounds sounds;
    readonly MusicPlayer music;
    readonly List<string> loadedNames = [];

    public MusicPlayerTests()
    {
        input = new(game);
        sounds = game.Persistent.Add(new Sounds(new Mixer(), Load));
        // Load all music now, because loading in the background takes an unpredictable time.
        foreach (var name in new[] { "home", "level", "winter", "home winter" }) sounds.GetOrRender(name);
        music = sounds.Music;
    }

    SoundVariants? Load(string name)
    {
        loadedNames.Add(name);
        return name == "nowhere" ? null : new(new SoundClip(name, 1000, 1, new short[3000]));
    }

    void PlayAndWait(string name)
    {
        music.Play(name);
        input.Wait(2);
        Assert.Equal(name, music.CurrentPiece);
    }

    [Fact]
    public void Piece_requested_last_is_played_after_the_current_one_has_faded_out()
    {
        PlayAndWait("home");
        music.Play("level");
        input.Wait(0.5f);
        Assert.Equal("home", music.CurrentPiece);
        music.Play("winter");
        input.Wait(0.7f);
        Assert.Equal("winter", music.CurrentPiece);
        music.Play("nowhere");
        input.Wait(2);
        Assert.Equal("", music.CurrentPiece);
    }

    [Fact]
    public void Music_switched_on_again_continues_with_the_piece_requested_last()
    {
        PlayAndWait("home");
        music.IsOn = false;
        input.Wait(5);
        Assert.Equal("", music.CurrentPiece);
        music.IsOn = true;
        input.Wait();
        Assert.Equal("home", music.CurrentPiece);
        music.IsPaused = true;
        input.Wait();
        music.Play("level");
        input.Wait(3);
        Assert.Equal("", music.CurrentPiece);
        music.IsPaused = false;
        input.Wait(0.1f);
        Assert.Equal("level", music.CurrentPiece);
        music.Play("home");
        input.Wait(0.5f);
        music.IsOn = false;
        input.Wait();
        Assert.Equal("", music.CurrentPiece);
    }

    [Fact]
    public void Piece_fades_into_another_arrangement_of_itself_in_sync()
    {
        PlayAndWait("home");
        music.Play("home winter");
        for (var frame = 0; frame < 60; frame++)
        {
            input.Wait();
            Assert.Equal("home winter", music.CurrentPiece);
            Assert.Equal(2, sounds.Mixer.PlayingVoices.Count());
            Assert.Single(sounds.Mixer.PlayingVoices.Select(voice => Math.Round(voice.Position, 3)).Distinct());
        }
        music.IsOn = false;
        input.Wait();
        Assert.All(sounds.Mixer.PlayingVoices, voice => Assert.True(voice.Paused));
        music.IsOn = true;
        input.Wait(1);
        Assert.Equal(1, Assert.Single(sounds.Mixer.PlayingVoices).Volume);
    }

    [Fact]
    public void Piece_played_again_is_loaded_again_and_resumes_at_its_last_position()
    {
        PlayAndWait("home");
        PlayAndWait("level");
        loadedNames.Clear();
        sounds.GetOrRender("home");
        Assert.Equal(["home"], loadedNames);
        music.Play("home");
        input.WaitUntil(() => music.CurrentPiece == "home");

        // The piece was played for two seconds before, so it continues from there.
        Assert.Equal(2, sounds.Mixer.PlayingVoices.Single().Position, 0.1);
    }

    [Fact]
    public void Piece_can_be_loaded_in_the_background_any_number_of_times()
    {
        foreach (var name in new[] { "home", "level", "home", "level", "home" })
        {
            music.Play(name);
            Assert.True(SpinWait.SpinUntil(() => IsPlayingAfterFrame(name), 30_000));
        }

        bool IsPlayingAfterFrame(string name)
        {
            input.Wait();
            return music.CurrentPiece == name;
        }
    }
}
