using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class MusicManagerTests
{
    readonly HandClock clock = new();
    readonly Hand hand;
    readonly Sounds sounds;

    public MusicManagerTests()
    {
        var game = new Game { Time = clock };
        hand = new(game);
        var book = new SoundBook();
        sounds = game.Lasting.Add(new Sounds(new Mixer(), name => new(new SoundClip(name, 1000, 1, new short[1000]))));
        // Found before they are wanted, they need not be made beside the game, which takes as long as it takes.
        foreach (var name in book.Names) sounds.Find(name);
    }

    string Heard()
    {
        hand.Wait(3);
        return sounds.Music.Playing;
    }

    [Fact]
    public void Each_place_has_its_music_and_an_event_colours_it()
    {
        MusicManager.PlayMusicAtGame();
        Assert.Equal("MusicBG2", Heard());
        // By the pond.
        GameData.SetLevel(20);
        MusicManager.PlayMusicAtGame();
        Assert.Equal("MusicBG3", Heard());
        var race = Features.I.Add(new Race());
        MusicManager.PlayMusicAtHome();
        Assert.Equal("MusicBG1 race", Heard());
        race.IsOver = true;
        MusicManager.RefreshCurrentMusic();
        Assert.Equal("MusicBG1", Heard());
    }

    [Fact]
    public void A_season_colours_all_music_that_no_event_colours()
    {
        clock.Date = new(2026, 12, 24);
        MusicManager.PlayMusicAtHome();
        // Home has a piece of its own then.
        Assert.Equal("MusicBGXmas", Heard());
        MusicManager.PlayMusicAtGame();
        Assert.Equal("MusicBG2 winter", Heard());
        Features.I.Add(new Race());
        MusicManager.RefreshCurrentMusic();
        Assert.Equal("MusicBG2 race", Heard());
        MusicManager.PlayMusicAt("WindingRoad", Arrangements.NewYear);
        Assert.Equal("WindingRoad newyear", Heard());
    }

    sealed class Race : Feature
    {
        public bool IsOver;
        public override Arrangement? Music => IsOver ? null : Arrangements.Race;
    }
}
