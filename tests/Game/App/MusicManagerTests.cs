using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class MusicManagerTests
{
    readonly Hand hand;
    readonly Sounds sounds;

    public MusicManagerTests()
    {
        var game = new Game();
        hand = new(game);
        var book = new SoundBook();
        sounds = game.Lasting.Add(new Sounds(new Mixer(), name => new(new SoundClip(name, 1000, 1, new short[1000]))));
        // Found before they are wanted, they need not be made beside the game, which takes as long as it takes.
        foreach (var name in book.Names) sounds.Find(name);
    }

    string Heard()
    {
        hand.WaitUntil(() => sounds.Music.Playing.Length == 0);
        hand.WaitUntil(() => sounds.Music.Playing.Length > 0);
        return sounds.Music.Playing;
    }

    [Fact]
    public void Places_seasons_and_events_have_their_music()
    {
        MusicManager.PlayMusicAtGame();
        Assert.Equal("MusicBG2", Heard());
        // By the pond.
        GameData.SetLevel(20);
        MusicManager.PlayMusicAtGame();
        Assert.Equal("MusicBG3", Heard());
        MusicManager.Colour(Arrangements.Winter, isOn: true);
        Assert.Equal("MusicBG3 winter", Heard());
        MusicManager.Colour(Arrangements.Ladybirds, isOn: true);
        Assert.Equal("MusicBG3 ladybirds", Heard());
        MusicManager.PlayMusicSpecialTheme("MusicBGXmas");
        MusicManager.PlayMusicAtHome();
        Assert.Equal("MusicBGXmas ladybirds", Heard());
        MusicManager.Colour(Arrangements.Ladybirds, isOn: false);
        Assert.Equal("MusicBGXmas winter", Heard());
    }
}
