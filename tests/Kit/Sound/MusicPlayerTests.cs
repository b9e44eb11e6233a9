using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class JukeboxTests
{
    readonly Game game = new();
    readonly Hand hand;
    readonly Sounds sounds;
    readonly Jukebox music;
    readonly List<string> made = [];

    public JukeboxTests()
    {
        hand = new(game);
        sounds = game.Lasting.Add(new Sounds(new Mixer(), Make));
        // Found before they are wanted, they need not be made beside the game, which takes as long as it takes.
        foreach (var name in new[] { "home", "level", "winter", "home last" }) sounds.Find(name);
        music = sounds.Music;
    }

    SoundVariants? Make(string name)
    {
        made.Add(name);
        return name == "nowhere" ? null : new(new SoundClip(name, 1000, 1, new short[3000]));
    }

    void Hear(string name)
    {
        music.Play(name);
        hand.Wait(2);
        Assert.Equal(name, music.Playing);
    }

    [Fact]
    public void The_last_wish_is_played_when_the_old_piece_has_faded()
    {
        Hear("home");
        music.Play("level");
        hand.Wait(0.5f);
        Assert.Equal("home", music.Playing);
        music.Play("winter");
        hand.Wait(0.7f);
        Assert.Equal("winter", music.Playing);
        music.Play("nowhere");
        hand.Wait(2);
        Assert.Equal("", music.Playing);
    }

    [Fact]
    public void Switched_off_it_waits_and_goes_on_with_what_is_wanted_by_then()
    {
        Hear("home");
        music.IsOn = false;
        hand.Wait(5);
        Assert.Equal("", music.Playing);
        music.IsOn = true;
        hand.Wait();
        Assert.Equal("home", music.Playing);
        music.IsPaused = true;
        hand.Wait();
        music.Play("level");
        hand.Wait(3);
        Assert.Equal("", music.Playing);
        music.IsPaused = false;
        hand.Wait(0.1f);
        Assert.Equal("level", music.Playing);
        music.Play("home");
        hand.Wait(0.5f);
        music.IsOn = false;
        hand.Wait();
        Assert.Equal("", music.Playing);
    }

    [Fact]
    public void A_piece_crosses_into_another_form_of_itself_without_a_break()
    {
        Hear("home");
        music.Play("home last");
        for (var frame = 0; frame < 60; frame++)
        {
            hand.Wait();
            Assert.Equal("home last", music.Playing);
            Assert.Equal(2, sounds.Mixer.Playing.Count());
            Assert.Single(sounds.Mixer.Playing.Select(voice => Math.Round(voice.Position, 3)).Distinct());
        }
        music.IsOn = false;
        hand.Wait();
        Assert.All(sounds.Mixer.Playing, voice => Assert.True(voice.Paused));
        music.IsOn = true;
        hand.Wait(1);
        Assert.Equal(1, Assert.Single(sounds.Mixer.Playing).Volume);
    }

    [Fact]
    public void A_piece_that_was_left_is_made_anew_and_goes_on_where_it_was()
    {
        Hear("home");
        Hear("level");
        made.Clear();
        sounds.Find("home");
        Assert.Equal(["home"], made);
        music.Play("home");
        hand.WaitUntil(() => music.Playing == "home");

        // It was heard for two seconds.
        Assert.Equal(2, sounds.Mixer.Playing.Single().Position, 0.1);
    }
}
