using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class JukeboxTests
{
    readonly Game game = new();
    readonly Hand hand;
    readonly Jukebox music;

    public JukeboxTests()
    {
        hand = new(game);
        var sounds = game.Lasting.Add(new Sounds(new Mixer(), name => name == "nowhere" ? null : new(new SoundClip(name, 1000, 1, new short[3000]))));
        // Found before they are wanted, they need not be made beside the game, which takes as long as it takes.
        foreach (var name in new[] { "home", "level", "winter" }) sounds.Find(name);
        music = sounds.Music;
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
    public void A_piece_goes_on_where_it_was_left()
    {
        Hear("home");
        Hear("level");
        music.Play("home");
        hand.WaitUntil(() => music.Playing == "home");

        // It was heard for two seconds.
        Assert.Equal(2, game.Lasting.Find<Sounds>()!.Mixer.Playing.Single().Position, 0.1);
    }
}
